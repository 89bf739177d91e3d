#include "for-modules/OtherNames.h"
#include "framework/TextureTools.h"
#include "games/game15/Game15Node.h"
#include "widgets/CommonAnimationNew.h"

OTHER_NAMES(Game15Node) = {
    { "Game15Node.HidderTargetMap", [](Ref<Game15Node> game) { game->ShowTargetMap(false); } },
    { "Game15Node.ShowAngerImg", [](Ref<Game15Node> game) { game->map->CurrentStartItem()->SetAngerImg(); } },
    { "Game15MapManager.MapExitAnim", [](Ref<Game15MapManager> map, Then then) { map->Start(map->Leave(then)); } },
};
OTHER_NAMES(Game15MapManager) = {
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
