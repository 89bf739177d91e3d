/*
 * Writes numbers into labels by a format and lets them roll towards a value over time. The rolls
 * run on one TextRoller at the scene's root instead of the label's own object, so they go on when
 * the label is gone. While a roll runs, a number is mixed for the frame and Written() puts it into
 * the format. The rest sizes a label's object by its text and swaps plain spaces for unbreakable
 * ones.
 */
#include "widgets/TextUtils.h"
#include "stage/Scene.h"
#include "stage/Script.h"
#include <fmt/format.h>

// As ":F1", ":D2" or ":N0" has it, with so many digits
static std::string Written(float number, const std::string& form)
{
    const char kind = form.size() > 1 ? form[1] : '\0';
    const int digits = form.size() > 2 ? std::clamp(std::atoi(form.c_str() + 2), 0, 20) : kind == 'D' ? 1 : 2;
    // The sign stands apart, so that the zeros fill up digits alone: -5 with D2 gives -05.
    if (kind == 'D')
        return fmt::format("{}{:0{}}", number <= -1 ? "-" : "", std::abs(std::llround(number)), digits);
    if (kind != 'F' && kind != 'N')
        return fmt::format("{}", number);
    std::string text = fmt::format("{:.{}f}", number, digits);
    // The commas go in from the point leftwards, and first steps over a minus: -123456.00 becomes
    // -123,456.00, with no comma after the sign.
    if (kind == 'N') // 12,345.60
        for (size_t end = std::min(text.find('.'), text.size()), first = number<0; end> first + 3;)
            text.insert(end -= 3, 1, ',');
    return text;
}

static std::string Written(std::string format, float number)
{
    // A place that is not closed is left as it stands. For {0:F1} the inner form is :F1, so 3.14
    // gives 3.1.
    for (size_t from = 0; (from = format.find("{0", from)) != format.npos;) {
        const size_t to = format.find('}', from);
        if (to == format.npos)
            break;
        const std::string text = Written(number, format.substr(from + 2, to - from - 2));
        format.replace(from, to + 1 - from, text);
        from += text.size();
    }
    return format;
}

namespace {
class TextRoller : public Component {
public:
    static TextRoller& Instance() // outlives the screens
    {
        const Ref<TextRoller> there = Scene::Root()->Find<TextRoller>();
        return there ? *there : *Scene::Root()->Add<TextRoller>();
    }

    // seconds below 0: in 51 frames, however long they take
    Routine Roll(Ref<Label> text, float from, float to, bool isWhole, float seconds, std::string format,
        std::function<void()> end)
    {
        // The label is asked for at each step, since it may go during the roll.
        const auto show = [&](float number) {
            if (text)
                text->SetText(Written(format, isWhole ? std::trunc(number) : number));
        };
        if (seconds != 0)
            show(from); // What stood there before is not seen any more.
        for (float part = seconds == 0 ? 1 : 0; part < 1;) {
            WAIT(NextFrame());
            // With 2 seconds and frames of 0.05 a frame adds 0.025, which makes about 40 steps.
            part += seconds < 0 ? 0.02f : Clock::step / seconds;
            // The last step takes the target itself, not a mix that overshot.
            show(part < 1 ? Mix(from, to, part) : to);
        }
        if (end)
            end();
    }
};
}
COMPONENT(TextRoller, Component)

static void Roll(
    Ref<Label> text, float from, float to, bool isWhole, float seconds, std::string format, std::function<void()> end)
{
    TextRoller& roller = TextRoller::Instance();
    roller.Start(roller.Roll(text, from, to, isWhole, seconds, std::move(format), std::move(end)));
}

void TextUtils::NumRollAnimation(Ref<Label> text, float number, std::string format, std::function<void()> end)
{
    Roll(text, 0, number, false, -1, std::move(format), std::move(end));
}

void TextUtils::NumRollAnimation(
    Ref<Label> text, float number, float seconds, std::string format, std::function<void()> end)
{
    // A value below 0 would choose the roll by frames, so it is held at 0.
    Roll(text, 0, number, false, std::max(seconds, 0.f), std::move(format), std::move(end));
}

void TextUtils::NumRollAnimation(
    Ref<Label> text, float from, float to, float seconds, std::string format, std::function<void()> end)
{
    Roll(text, from, to, true, std::max(seconds, 0.f), std::move(format), std::move(end));
}

void TextUtils::SetPreferredSize(Ref<Label> text, bool setPreferredWidth, bool setPreferredHeight)
{
    if (!text)
        return;
    Vec2 size = text->object->Size();
    if (setPreferredWidth)
        size.x = text->PreferredWidth();
    if (setPreferredHeight)
        size.y = text->PreferredHeight();
    text->object->SetSize(size);
}

COMPONENT(TextNonBreakingSpace, Component)

void TextNonBreakingSpace::Created()
{
    const Ref<Label> text = Find<Label>();
    const auto join = [text] {
        std::string joined = text->Text();
        // The bytes put in hold no plain space, so the search can go on from the same place.
        for (size_t at = joined.find(' '); at != joined.npos; at = joined.find(' ', at))
            joined.replace(at, 1, no_breaking_space);
        text->SetText(joined);
    };
    text->onChange.Add(this, join);
    join();
}

CALLS(TextUtils::SetPreferredSize)
