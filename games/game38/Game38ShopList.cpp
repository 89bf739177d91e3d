/*
 * Shows lines of goods on a panel, one copied row for each, and animates them. Show opens the
 * panel, leaves time to read and closes it by itself. Check opens it, judges the bought rows one
 * after the other and then uncovers the forgotten ones; it leaves the panel open, so its caller
 * decides when to call Close.
 */
#include "games/game38/Game38ShopList.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(Game38ShopList, Component)

constexpr float opening = 0.3f;

std::vector<Ref<Object>> Game38ShopList::Open(const Game38Board& board, const Lines& shown)
{
    constexpr float base = 300;
    UIUtils::DestroyChildren(lines);
    object->SetActive(true);
    ScaleTo(panel, 1, opening).With(Ease::Pop).From(0.f);
    // One or two rows get the height of three, so a short list isn't blown up.
    const float height = lines->Size().y / float(std::max<size_t>(shown.size(), 3));
    std::vector<Ref<Object>> rows;
    for (size_t i = 0; i < shown.size(); ++i) {
        const Ref<Object> row = rows.emplace_back(line->Copy(lines));
        // Centres the rows around 0, with the first at the largest y: two rows stand at +0.5 and
        // -0.5 heights.
        row->SetAt({ 0, height * (float(shown.size() - 1) / 2 - float(i)) });
        row->SetScale(height / base);
        row->Child("Divider")->SetActive(i > 0);
        row->Child("Picture")->Find<Picture>()->SetSprite(board.SpriteOf(shown[i].good));
        row->Child("Count")->Find<Label>()->SetText(fmt::format("×{}", shown[i].count));
        row->SetActive(true);
    }
    return rows;
}

Routine Game38ShopList::Show(Ref<Game38Board> board, Lines wanted)
{
    HOTFIX_ROUTINE(board, wanted);
    constexpr float first = 1.5f, each = 1; // about as long as they are spoken
    Open(*board, wanted);
    // Three lines stay for 0.3 + 1.5 + 3 = 4.8 seconds. The routine ends when closing starts, not
    // when it is done.
    WAIT(Seconds(opening + first + each * float(wanted.size())));
    Close([] {});
}

// A right basket is ticked while the list unrolls: the shopper wants to go home. What is wrong is looked at line by
// line, and what was forgotten comes last.
Routine Game38ShopList::Check(Ref<Game38Board> board, Lines bought, Lines missing)
{
    HOTFIX_ROUTINE(board, bought, missing);
    constexpr Color red { 1, 0, 0 };
    constexpr float remembering = 0.7f;
    // Forgotten goods don't count here, so a basket with only a part of the list still gets the
    // quick times.
    const bool isRight = std::ranges::all_of(bought, &Game38Controller::Line::isRight);
    // One right line with nothing missing takes about 0.3 + 0.15 + 0.1 = 0.55 seconds; two lines
    // with a wrong one take about 0.7 + 2 * 1 + 0.6 = 3.3.
    const float looking = isRight ? 0 : 0.4f, judged = isRight ? 0.15f : 0.6f, end = isRight ? 0.1f : 0.6f;
    const float loud = isRight && missing.empty() ? 0.5f : 1; // Then praise is heard meanwhile.
    if (!isRight)
        AudioManager::Instance()->PlayTempSound("game38_checkresult", "Game/SingleGame/SingleGame38");
    // Bought lines come first, so that rows[i] belongs to bought[i], and the rows from
    // bought.size() on are the missing ones.
    Lines all = bought;
    all.insert(all.end(), missing.begin(), missing.end());
    const std::vector<Ref<Object>> rows = Open(*board, all);
    // The missing rows are laid out with the others but hidden, so nothing has to move when they
    // appear.
    for (size_t i = bought.size(); i < rows.size(); ++i)
        rows[i]->SetActive(false);
    WAIT(Seconds(opening + looking));
    for (size_t i = 0; i < bought.size(); ++i) {
        const Ref<Object> mark = rows[i]->Child(bought[i].isRight ? "Right" : "Wrong");
        const Ref<Picture> picture = rows[i]->Child("Picture")->Find<Picture>();
        ScaleTo(picture, 1, opening).With(Ease::Pop).From(0.7f);
        WAIT(Seconds(looking));
        if (!bought[i].isRight) {
            const Sprite pale(picture->GetSprite().Name() + "_gray");
            picture->SetSprite(pale);
            // Where there is no gray sprite of that name, the picture is hidden.
            picture->object->SetActive(!pale.IsMissing());
            rows[i]->Child("Count")->Find<Label>()->SetColor(red);
        }
        mark->SetActive(true);
        ScaleTo(mark, 1, opening).With(Ease::Pop).From(0.f);
        AudioManager::Instance()->PlayBeside(bought[i].isRight ? "GameRight" : "GameWrong", 1, loud);
        liangliang->Feel(bought[i].isRight ? Mood::Glad : Mood::Sorry);
        WAIT(Seconds(judged));
    }
    for (size_t i = bought.size(); i < rows.size(); ++i) {
        WAIT(Seconds(opening));
        rows[i]->SetActive(true);
        rows[i]->Child("Missed")->SetActive(true);
        ScaleTo(rows[i]->Child("Picture"), 1, opening).With(Ease::Pop).From(0.f);
        liangliang->Feel(Mood::Thinking);
        WAIT(Seconds(remembering));
    }
    WAIT(Seconds(end));
}

void Game38ShopList::Close(std::function<void()> then)
{
    HOTFIX(then);
    constexpr float closing = 0.2f;
    // The callback is run in either case: at once if the panel is already closed, otherwise after
    // it has shrunk and been switched off.
    if (!object->IsActive())
        return then();
    ScaleTo(panel, 0, closing).With(Ease::In).Then(this, [this, then = std::move(then)] {
        object->SetActive(false);
        then();
    });
}
