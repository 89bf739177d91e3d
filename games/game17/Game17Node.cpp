/*
 * Lets pieces fall in several streams at once and turns taps and landings into right or wrong
 * actions. RoundStart starts one Drop routine for each stream; Drop waits for room, gets a way
 * from the shared controller, takes a piece from GetItem and lets it fall. The piece then reports
 * through onTapped or onLanded. Pieces and effects are pooled: whatever is inactive counts as free
 * and is used again. The routine handles stay in streams, so that leaving the scene can stop them
 * before the remaining pieces fly off.
 */
#include "games/game17/Game17Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"

COMPONENT(Game17Node, SingleGameBase)

static void CheckRound(const Game17Round& round, const TableCheck&)
{
    // Streams leaves out an entry that cannot be used, so equal sizes mean that each listed kind
    // got its stream.
    Want(!round.meteoriteType.empty() && Game17Controller::Streams(round).size() == round.meteoriteType.size(),
        "each kind, 1 to 5, wants its meteoriteRefresh, and from how many to how many seconds it falls");
    for (const float seconds : round.meteoriteRefresh)
        WantBetween("meteoriteRefresh", seconds, 0.3, 30);
}
static const Table rounds { "Game17_*PassConfig", ColumnsOf<Game17Round>(), CheckEach<Game17Round, CheckRound> };

void Game17Node::RoundStart()
{
    HOTFIX();
    for (const Game17Controller::Stream& stream : Game17Controller::Streams(Round()))
        streams.push_back(Start(Drop(stream)));
}

std::string Game17Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount) * 5);
}

// Whoever is still there flies up.
void Game17Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        return callback();
    constexpr float leaving = 0.45f;
    // The exchange empties the member as well, or the next round would add its handles to stopped
    // ones.
    for (const RoutineRef stream : std::exchange(streams, {}))
        Stop(stream);
    for (const std::vector<Ref<Game17Item>>& kind : items)
        for (const Ref<Game17Item>& item : kind)
            if (item->isFalling)
                item->FlyAway({ 0, 2400 }, leaving);
    After(leaving, std::move(callback));
}

Routine Game17Node::Drop(Game17Controller::Stream stream)
{
    constexpr float below = 60, seen = 2.5f, apart = 1;
    const float sentence = gameRoot->IsEnableFailure() ? 0 : 150; // With a countdown it has gone by now.
    // First the child hears what the game wants.
    WAIT(While([this] { return isUnknown; }));
    WAIT(Seconds(stream.delay));
    while (true) {
        WAIT(When([this] { return Clock::now >= hasRoom; }));
        // hasRoom is shared by all streams and moved on before the next wait, so no other stream
        // takes the same moment. A Crowd of 2 keeps starts half a second apart.
        hasRoom = Clock::now + double(apart / Round().Crowd());
        std::optional<Game17Controller::Way> way;
        // No way may be free just now; the stream then asks again every 0.2 seconds.
        while (!(way = controller.NextWay(Clock::now, stream.seconds, stream.kind)))
            WAIT(Seconds(0.2f));
        const Ref<Game17Item> item = GetItem(stream.kind);
        const float sky = itemParent->Area().max.y - below, ground = itemParent->ToOwn(targetPosY->WorldAt()).y;
        // Nobody sees it behind the bar and the sentence: that part of its way is left out.
        const float free = itemParent->ToOwn(Vec3 { 0, SafeAreaYMax() - sentence }).y - item->object->Area().max.y;
        const float top = std::min(sky, free);
        // The time shrinks with the distance, so the speed stays that of the whole way. With sky
        // 1000, ground -1000 and top 800 it takes 1800 / 2000, or 0.9 of the seconds.
        item->Fall({ way->from, top }, { way->to, ground }, stream.seconds * (top - ground) / (sky - ground));
        if (item->IsThorn())
            InRound(seen, [this] { Explain("Game17Thorn", "30021017040"); });
        else if (item->Left().size() > 1 && streams.size() < 3)
            InRound(seen + 1, [this] { Explain("Game17All", "30021017050"); });
        // The period counts from this start, so a piece that had to wait delays the later ones of
        // its stream too.
        WAIT(Seconds(stream.period));
    }
}

Ref<Game17Item> Game17Node::GetItem(int kind)
{
    HOTFIX(kind);
    std::vector<Ref<Game17Item>>& all = items.at(kind);
    const auto free = std::ranges::find_if(all, [](const Ref<Game17Item>& item) { return !item->object->IsActive(); });
    if (free != all.end())
        return *free;
    const Ref<Game17Item> made = itemTf.at(kind)->object->Copy(itemParent)->Find<Game17Item>();
    // Handlers are added only when a piece is made; adding them again on reuse would report each
    // tap twice.
    made->onTapped.Add<&Game17Node::OnTapped>(this);
    made->onLanded.Add<&Game17Node::OnLanded>(this);
    if (made->IsThorn())
        made->object->SetIndex(0); // behind what may be tapped
    return all.emplace_back(made);
}

void Game17Node::OnTapped(Ref<Game17Item> item, Ref<Object> balloon)
{
    HOTFIX(item, balloon);
    if (!Interactable || !item->isFalling)
        return;
    if (item->IsThorn()) {
        ShowWrong(item->object);
        PlayTempSound("GameVoice_12");
        lightScreen->SetActive(true);
        return WrongAction(1, -1);
    }
    item->Pop(balloon);
    // Each balloon is one right action: a piece with three gives three of them, and the third also
    // sends it home.
    if (item->Left().empty()) {
        item->GoHome(NextStar());
        LetFinish(Game17Item::home);
        PlayBeside("GameRight");
        liangliang->Feel(Mood::Glad);
    }
    RightAction(1, -1);
}

// Each that goes home lights one of the stars.
Ref<Object> Game17Node::NextStar()
{
    constexpr Color light { 1, 0.92f, 0.55f };
    // Needs at least one star. After the last star it begins again with the first, larger: of 5
    // stars the seventh piece gets the second one, at size 1.8 instead of 1.5.
    const Ref<Object> star = stars.at(saved % int(stars.size()));
    const float size = 1.5f + 0.3f * float(saved / int(stars.size()));
    ++saved;
    After(Game17Item::home * 0.8f, [=] {
        star->Find<Picture>()->SetColor(light);
        star->SetSize(Vec2 { 60, 60 } * size);
    });
    return star;
}

void Game17Node::ShowEffect(int kind, Vec3 at)
{
    std::vector<Ref<Object>>& made = shownEffects.at(kind);
    auto free = std::ranges::find_if(made, [](const Ref<Object>& one) { return !one->IsActive(); });
    // Inserting may move the vector's contents, so free is taken anew from the result.
    if (free == made.end())
        free = made.insert(free, effects.at(kind)->Copy(itemParent));
    (*free)->SetWorldAt(at);
    (*free)->SetActive(true);
}

void Game17Node::GetExplode(int explodeType, Vec3 pos)
{
    HOTFIX(explodeType, pos);
    ShowEffect(explodeType == 1 ? 0 : 1, pos);
}

void Game17Node::GetBlaster(Vec3 pos)
{
    HOTFIX(pos);
    ShowEffect(2, pos);
}

void Game17Node::OnLanded(Ref<Game17Item> item)
{
    HOTFIX(item);
    constexpr float shown = 0.6f, sinking = 0.4f;
    // A thorn that lands is no mistake, nor is a piece that lands while no input counts. Either
    // leaves towards the side it is on.
    if (item->IsThorn() || !Interactable)
        return item->FlyAway({ item->object->At().x < 0 ? -700.f : 700.f, 200 }, 2 * sinking);
    ShowMissed(item->object);
    WrongAction(1, -1);
    After(shown, [=] {
        ScaleTo(item, 0, sinking);
        item->FlyAway({}, sinking);
    });
}
