#pragma once
#include "framework/BundleManager.h"
#include "pages/evaluation/EvaQuestions.h"
#include "stage/Event.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Picture.h"
#include "stage/Sound.h"

class SequenceAnimation;

// One of the answers to choose from
class EvaQuestionAnswer : public Component {
public:
    FIELDS(answerText, picture, SeletedImage, readImage)
    METHODS(SetData, SetRead, SetChosen)
    STATE(Value, isRight)

    void SetData(std::string_view text, const Sprite& seen); // seen: none for those who read
    void SetRead(bool isRead);                               // It stands out while it is being read aloud.
    void SetChosen();

    int Value = 0; // its place among the answers
    bool isRight = false;

private:
    Ref<Label> answerText;
    Ref<Picture> picture;
    Ref<Object> SeletedImage, readImage;
};

// A question with its answers. It is read aloud, again at a tap on a speaker or the picture, and by itself to a child
// that waits.
class EvaQuestion : public Component {
public:
    FIELDS(sheet, questionText, picture, spoken, speakers, replay, answerParent, AnswerTemplate, voice)
    METHODS(SetData, PlayAudio, StopAudio, SlideIn, SlideOut, onAnswer, AnswerClick, ClearAnswers)
    STATE(entity, pictures, answers, reading, index, isFromWeb, IsChoose)

    void Created() override;
    void SetData(const EvaQuestionEntity& question = {}); // none: nothing changes
    void PlayAudio();
    void StopAudio();
    void SlideIn();
    void SlideOut();
    bool LeavesRoomFor(const Object& asker) const; // below it, head and all; what is only heard has an asker of its own

    Event<size_t> onAnswer;

private:
    void GoOnReading(); // where it was stopped
    Routine ReadAloud();
    Routine Read(std::string clip);
    void ShowSpeaking(bool isSpeaking);
    void ClearAnswers();
    void AnswerClick(size_t option);

    EvaQuestionEntity entity;
    Ref<Object> sheet; // the paper behind it
    Ref<Label> questionText;
    Ref<Picture> picture;
    SpriteBundle pictures;
    Ref<Object> spoken; // in place of a picture
    std::vector<Ref<SequenceAnimation>> speakers;
    std::vector<Ref<Object>> replay;
    Ref<Object> answerParent, AnswerTemplate;
    Ref<Sound> voice;
    std::vector<Ref<EvaQuestionAnswer>> answers;
    RoutineRef reading;
    size_t index = 0;       // of the clip that is read: those of the question, then those of the answers
    bool isFromWeb = false; // what is heard now
    bool IsChoose = true;   // No answer counts: it is answered, or not there yet.
};
