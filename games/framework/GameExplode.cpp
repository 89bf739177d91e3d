/*
 * Builds a ring of copies of one template piece that fly outward while they shrink and fade.
 * Showing the object runs Init, and the end of the first piece's flight hides the object again.
 */
#include "games/framework/GameExplode.h"
#include <numbers>

COMPONENT(GameExplode, Component)

void GameExplode::Init()
{
    // Pieces are kept from one burst to the next. Only another itemNum rebuilds them; a new radius
    // or playTime alone changes nothing.
    if (int(cas.size()) == itemNum)
        return;
    for (const Ref<CommonAnimationNew>& piece : cas)
        piece->object->Destroy();
    cas.clear();
    for (int i = 0; i < itemNum; ++i) {
        // With 8 pieces the step is 45 degrees: piece 0 flies along (1, 0), piece 2 along (0, 1).
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / float(itemNum);
        const Vec3 way { std::cos(angle), std::sin(angle) };
        const Ref<CommonAnimationNew> piece = caIt->object->Copy(object)->Find<CommonAnimationNew>();
        piece->object->SetLocalAt(way * smallRadius);
        CommonAnimationPoint& point = piece->pointAnimationList[0];
        CommonAnimationScale& scale = piece->scaleAnimationList[0];
        CommonAnimationAlpha& alpha = piece->alphaAnimationList[0];
        point.pointList = { way * smallRadius, way * radius };
        scale.scaleList = { { 1, 1, 1 }, { 0, 0, 0 } };
        alpha.alphaList = { 1, 0 };
        point.playTime = scale.playTime = alpha.playTime = playTime;
        piece->isAutoPlay = true; // each time the burst is shown
        piece->object->SetActive(true);
        cas.push_back(piece);
    }
    // All pieces share one playTime, so the end of the first stands for the whole ring.
    if (!cas.empty())
        cas[0]->pointAnimationList[0].endAction.Set(this, [this] { object->SetActive(false); });
}
