/*
 * Puts on screen what the rules hold: an article with its price, the money, and the belt that
 * brings and takes the article. The rules have to be dealt before Offer, which makes one piece for
 * each face value in the same order, so that an index means the same piece here and there. Pieces
 * stay at scale 0 until ShowMoney or RideIn lets them appear. A tap only raises onTapped; whoever
 * listens changes the rules and calls ShowSelection.
 */
#include "games/game25/Game25Shop.h"
#include "framework/UIUtils.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Touch.h"
#include "stage/Tween.h"
#include <fmt/format.h>

COMPONENT(Game25Shop, Component)

constexpr float farAway = 1440; // where the article comes from and goes to: two parts of the belt
constexpr Vec2 hanging { 0, 84 }, behindRoof { 0, 330 }; // the price, and where it waits

// ---- What there is to buy ----

void Game25Shop::Offer()
{
    HOTFIX();
    const int count = int(definedMerchandisesTextures.size());
    constexpr int cheap = 2000, patience = 1000; // draws: none of them may be dear
    // Up to 2000 fen the first draw will do. Above that it draws until the article is in dear, and
    // after 1000 draws keeps the last.
    for (int draw = 0; count > 1 && draw < patience; ++draw) {
        article = (article + Random::Between(1, count - 1)) % count; // never the same twice
        if (rules.TargetPrice <= cheap || std::ranges::count(dear, article) > 0)
            break;
    }
    picture->SetSprite(definedMerchandisesTextures.at(count > 1 ? article : 0));
    const int fen = rules.TargetPrice;
    price->SetText(fen % 100 ? fmt::format("￥{:.1f}", float(fen) / 100) : fmt::format("￥{}", fen / 100));

    UIUtils::DestroyChildren(moneyContainer);
    moneys.clear();
    // The old pieces are destroyed, and with them the release that would free the finger.
    finger = none;
    for (int i = 0; i < std::ssize(rules.FaceValues); ++i) {
        const Ref<Object> made = moneyTemplate->Copy(moneyContainer);
        made->SetScale(0);
        made->SetActive(true);
        const Ref<Touch> touch = Touch::On(made);
        touch->onPress.Add(this, [this, i](const TouchEvent& event) {
            // The first finger holds all pieces until it is lifted, even if its own piece could
            // not be taken.
            if (finger != none)
                return;
            finger = event.finger;
            if (moneys[i]->Interactable && Clock::now >= moneys[i]->movesUntil) // Small children tap twice.
                onTapped(i);
        });
        touch->onRelease.Add(this, [this](const TouchEvent& event) {
            if (event.finger == finger)
                finger = none;
        });
        moneys.push_back(made->Find<Game25Money>());
        moneys.back()->Init(rules.FaceValues[i]);
    }
}

void Game25Shop::Cheer()
{
    HOTFIX();
    const Ref<Object> piece = picture->object;
    for (const float delay : { 0.f, 0.36f })
        Sequence(ScaleTo(piece, { 1.08f, 0.9f, 1 }, 0.08f),
            Together(ScaleTo(piece, { 0.96f, 1.06f, 1 }, 0.1f), MoveTo(piece, { 0, 60 }, 0.14f)),
            MoveTo(piece, {}, 0.12f).With(Ease::InQuad), ScaleTo(piece, 1, 0.06f))
            .After(delay);
}

void Game25Shop::ShowMoney()
{
    HOTFIX();
    for (const Ref<Game25Money>& money : moneys)
        money->Appear(true);
}

void Game25Shop::ShowSelection()
{
    HOTFIX();
    constexpr int inRow = 4;
    constexpr Vec2 apart { 108, 78 };
    int lying = 0;
    for (size_t i = 0; i < moneys.size(); ++i) {
        const bool isChosen = rules.Selected[i];
        // Four in a row: the first lies at x -162, the sixth at -54 and one row down, y -78.
        const Vec2 place { apart.x * (float(lying % inRow) - float(inRow - 1) / 2), -apart.y * float(lying / inRow) };
        // Only chosen pieces take a place, so the others close up when one goes back; that is why
        // chosen ones are shown anew each time.
        lying += isChosen;
        if (moneys[i]->selected != isChosen || isChosen)
            moneys[i]->Show(isChosen, counter->ToWorld(Vec3 { place.x, place.y }));
    }
}

Ref<Object> Game25Shop::Next() const
{
    HOTFIX();
    const int piece = rules.Next();
    return piece == Game25Controller::none ? nullptr : moneys.at(piece)->object;
}

// ---- The belt ----

// The belt goes with what lies on it. It has no end: one part looks like the other.
void Game25Shop::Place(float x)
{
    constexpr float part = 720;
    merchandise->SetAt({ x, 0 });
    // The belt jumps back by whole parts: x 1440 gives 0, and -800 gives -80.
    conveyor->SetAt({ std::fmod(x, part), 0 });
}

void Game25Shop::RideIn(std::function<void()> then)
{
    HOTFIX(then);
    const auto place = [this](float x) { Place(x); };
    Place(farAway);
    sign->SetAt(hanging + behindRoof);
    ShowMoney();
    Sequence(Animate(this, farAway, -100.f, 0.6f, place).With(Ease::Linear), Animate(this, -100.f, 0.f, 0.2f, place),
        MoveTo(sign, hanging - Vec2 { 0, 50 }, 0.2f))
        .Then(this, [this, then = std::move(then)] { // The price can be read while it still swings.
            MoveTo(sign, hanging, 0.15f);
            then();
        });
}

void Game25Shop::RideOut(std::function<void()> then)
{
    HOTFIX(then);
    const auto place = [this](float x) { Place(x); };
    for (const Ref<Game25Money>& money : moneys)
        money->Appear(false);
    MoveTo(sign, hanging + behindRoof, 0.3f).With(Ease::In);
    // The article leaves at -1440 and RideIn starts at 1440; the belt stands at 0 for both, so the
    // change doesn't show on it.
    Sequence(Animate(this, 0.f, 100.f, 0.15f, place), Animate(this, 100.f, -farAway, 0.5f, place).With(Ease::InQuad))
        .Then(this, std::move(then));
}
