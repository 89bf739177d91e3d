#include "for-modules/OtherNames.h"
#include "framework/TextureTools.h"
#include "games/game15/Game15Node.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

OTHER_NAMES(Game15Node) = {
    // Both may be told what was tapped.
    { "Game15Node.ShowTargetMap",
        [](Ref<Game15Node> game, std::optional<Ref<Object>>) {
            const Ref<Object> button = game->BtnTarget->object;
            UiEventListener::Get(button)->onClick(button);
        } },
    { "Game15Node.HidderTargetMap",
        [](Ref<Game15Node> game, std::optional<Ref<Object>>) { game->ShowTargetMap(false); } },
    { "Game15Node.ShowAngerImg", [](Ref<Game15Node> game) { game->map->CurrentStartItem()->SetAngerImg(); } },
    { "Game15MapManager.MapInit", // another road, as the round wants it
        [](Ref<Game15MapManager> map) { map->object->FindAbove<Game15Node>()->LoadRoundScene(); } },
    { "Game15MapManager.MapExitAnim", // The duckling runs to its treasure first. After a failure all stays.
        [](Ref<Game15MapManager> map, bool isSuccess, Then then) {
            isSuccess ? map->Run([map, then] { map->Start(map->Leave(then)); }) : then();
        } },
};
OTHER_NAMES(Game15MapManager) = {
    { "Game15MapManager.MapEnterAnim",
        [](Ref<Game15MapManager> map, Then then) {
            map->MapEnterAnim();
            map->After(map->board->pointAnimationList[0].playTime, std::move(then));
        } },
    { "Game15MapManager.SetTatgetAnim", // The map that shows the road whole goes to its place when closed, or open.
        [](Ref<Game15MapManager> map, int place) { map->TargetMapAnim->PlayPoint(place); } },
};
OTHER_NAMES(Game15ItemView) = {
    // What stands on a tile: the duckling, or its treasure
    { "Game15ItemView.ShowStartEndImg", [](Ref<Game15ItemView> tile) { tile->_onGroundImage->SetActive(true); } },
    { "Game15ItemView.ShowEndImg", [](Ref<Game15ItemView> tile) { tile->OnEndImage->SetActive(true); } },
    { "Game15ItemView.SetOnGroundSprite",
        [](Ref<Game15ItemView> tile, Sprite look) { tile->_onGroundImage->Find<Picture>()->SetSprite(look); } },
    { "Game15ItemView.SetOnEndSprite",
        [](Ref<Game15ItemView> tile, Sprite look) { tile->OnEndImage->Find<Picture>()->SetSprite(look); } },
    { "Game15ItemView.GetItemSize", [](Ref<Game15ItemView> tile) { return tile->object->Area().Size(); } },
    { "Game15Utils.ImageCutClip", // its pieces, row by row
        [](Sprite picture, int rows, int columns) {
            std::vector<Sprite> pieces;
            MiscUtils::ImageCutClip(picture, rows, columns, pieces);
            return pieces;
        } },
};
