#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include <algorithm>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

class Json;

// Assessments as their tables have them, and what comes of the answers. Texts are ids.
namespace Tests {

struct Question {
    FIELDS(id, text, options, isAnswer)
    int id = 0;
    std::string text;
    std::vector<std::string> options;
    std::vector<int> isAnswer; // 1: this option earns a point
};
struct Section {
    FIELDS(name, questions, rule, stars)
    std::string name;
    std::vector<Question> questions;
    int rule = 0;           // the number of the table for its stars
    std::vector<int> stars; // by its points
};
struct Suggestion {
    FIELDS(title, suggestion)
    std::string title, suggestion;
    bool operator==(const Suggestion&) const = default;
};

struct Model {
    FIELDS(id, name, icon, picture, color, duration, introductions, theoryIcons, theoryTexts, details, sections, head,
        moreTestCount, moreTestPool, timesBaseValue, timesValue, serverVerified, scoreSections, expressions, smileFaces,
        textResults, explanations, suggestions, popular, recommended, age)
    int id = 0;
    bool popular = false, recommended = false;
    int age = 0; // for children of this AgeType; 0: for all
    std::string name, icon, picture;
    Color color;
    std::string duration;
    std::vector<std::string> introductions, theoryIcons, theoryTexts;
    std::string details;
    std::vector<Section> sections;
    std::string head;
    int moreTestCount = 0;
    std::vector<int> moreTestPool; // others that its report offers

    int timesBaseValue = 0, timesValue = 0; // how many are said to have taken it: from the start, by the server
    bool serverVerified = false;            // The server's last list named it.

    // What decides which result it is: the whole score, else the first expression that is true, else the section with
    // the most stars.
    std::vector<std::vector<int>> scoreSections; // the scores of each result
    std::vector<std::string> expressions;        // over the scores of the sections; then one result more
    std::vector<int> smileFaces;                 // by the whole score; none: the result is told in words
    std::vector<std::string> textResults, explanations;
    std::vector<std::vector<Suggestion>> suggestions;

    int QuestionCount() const;
    int ResultOf(const std::vector<int>& scores, const std::vector<int>& stars) const; // of the sections
};

// What a table's entry past its end is, too: its last one.
template <class T> T Lookup(const std::vector<T>& table, int index)
{
    if (index < 0)
        throw std::out_of_range("index");
    return table.empty() ? T() : table[std::min(size_t(index), table.size() - 1)];
}

std::vector<Model> ReadModels(const Json& tests, const Json& questions, const Json& rules);

// A result. The server keeps it as text, and gives it back.
struct Report {
    FIELDS(id, userID, head, textResult, smileFaceResult, questionSectionReportResults, explanation, suggestions,
        millisecondTimeStamp)
    struct Answer {
        FIELDS(id, selectedOption)
        int id = 0;
        std::string selectedOption;
        bool operator==(const Answer&) const = default;
    };
    struct SectionReport {
        FIELDS(name, starCount, starCountMaxValue, questions)
        std::string name;
        int starCount = 0, starCountMaxValue = 0;
        std::vector<Answer> questions;
        bool operator==(const SectionReport&) const = default;
    };
    int id = 0;
    std::string userID, head;
    std::string textResult; // none: it has smiling faces
    int smileFaceResult = 0;
    std::vector<SectionReport> questionSectionReportResults;
    std::string explanation;
    std::vector<Suggestion> suggestions;
    int64_t millisecondTimeStamp = 0; // when its day began
    bool operator==(const Report&) const = default;

    std::string Write() const;
    static std::optional<Report> Read(const std::string& text); // none: there is none, or it is damaged
};

// `chosen`: the option of each question, in their order; −1: none
Report Judge(const Model& model, const std::vector<int>& chosen);
}
