/*
 * Leads a child through the first road by fixed steps: hear, look at the map, open and close it,
 * and turn three times. Game15Teaching lays out the road, and the steps share its map. No model is
 * kept: each step waits for a tap on one given object through LetTap, and then goes on by itself.
 * So the mixing at the start and the tiles set for the steps must fit together.
 */
#include "games/game15/Game15Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "games/framework/SingleGameManager.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game15Teaching, BaseTeaching)
COMPONENT(Game15Step, BaseTeachingStep)
COMPONENT(Game15Step1, Game15Step)
COMPONENT(Game15Step2, Game15Step)
COMPONENT(Game15Step3, Game15Step)
COMPONENT(Game15Step4, Game15Step)
COMPONENT(Game15Step5, Game15Step)
COMPONENT(Game15Step6, Game15Step)
COMPONENT(Game15Step7, Game15Step)

void Game15Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    constexpr int game = 15, twice = 1, once = 3; // the tiles that want so many taps
    const Json roads = SingleGameManager::GetGameJsonDataByGameId("Game15MapDataConfig", std::to_string(game)).value();
    const GameMapModel size = GameMap(game).GetTargetMapData(roads[0]["map"].TryGetInt("MapId", 1));
    const Game15Model whole(roads[0], size.mapRow, size.mapColumn);
    // Clicks instead of MixUp give the same road each time. Four quarter turns are a full circle:
    // tile 1 has had two and wants two more, tile 3 has had three and wants one. That makes three
    // taps, one for each of the steps 5 to 7.
    Game15Model mixed = whole;
    for (const int tile : { twice, twice, once, once, once })
        mixed.Click(tile);
    map->MapInit(whole, mixed, size);
    map->MapEnterAnim();
}

void Game15Step::LetTap(std::string_view voice, Ref<Object> piece, std::function<void()> deed)
{
    UiEventListener::Get(piece)->onClick.Set(this, [this, deed = std::move(deed)](Ref<Object>) {
        // The listener is there before the sentence ends, so an early tap counts. The flag is not
        // set back: a step takes one tap, and a second can't run the deed again.
        if (std::exchange(isTapped, true))
            return;
        Finger->SetActive(false);
        AudioManager::PlayCommon("GameClick");
        deed();
    });
    SayThen(voice, [this, piece] {
        Finger->SetWorldAt(piece->WorldAt());
        Finger->SetActive(!isTapped); // It may have been quicker than the sentence.
    });
}

void Game15Step::LetTurn(std::string_view voice, std::function<void()> turned)
{
    LetTap(voice, map->TileAt(tile), [this, turned = std::move(turned)] {
        constexpr float turning = 0.4f;
        map->ClickRotate({ tile });
        // What follows waits until the tile has had time to turn, so the next step does not begin
        // in the middle of it.
        Execute(turning, turned);
    });
}

void Game15Step::ClickItem()
{
    HOTFIX();
    const Ref<Object> piece = map->TileAt(tile);
    // Goes the way of a real tap, isTapped included, so it needs the listener that LetTurn has set
    // on this tile.
    UiEventListener::Get(piece)->onClick(piece);
}

void Game15Step1::Started()
{
    HOTFIX();
    SayThen("Game15_1");
}

void Game15Step2::Started()
{
    HOTFIX();
    map->ShowTargetMap(true);
    SayThen("Game15_2", [this] {
        map->ShowTargetMap(false);
        Next();
    });
}

void Game15Step3::Started()
{
    HOTFIX();
    LetTap("Game15_3", TargetImg, [this] {
        // The map stays open into the next step, where a tap on the same button closes it.
        map->ShowTargetMap(true);
        Next();
    });
}

void Game15Step4::Started()
{
    HOTFIX();
    LetTap("Game15_4", TargetImg, [this] {
        map->ShowTargetMap(false);
        Next();
    });
}

void Game15Step5::Started()
{
    HOTFIX();
    LetTurn("Game15_5", [this] { Next(); });
}

void Game15Step6::Started()
{
    HOTFIX();
    LetTurn("Game15_6", [this] { Next(); });
}

void Game15Step7::Started()
{
    HOTFIX();
    LetTurn("Game15_7", [this] {
        map->Run([this] {
            constexpr float looking = 1;
            ShowAnswer(Answer::Right, map->object);
            Execute(looking, [this] { teaching->OpenSettle(); });
        });
    });
}
