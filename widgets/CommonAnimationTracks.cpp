/*
 * Puts the values of a track on an object. Init() looks up the part that the track works on and
 * shows the key where it begins; after that PlayAnimation() mixes two keys and passes the result
 * to Show(). Init() therefore has to come first. The reader at the end lets Lua hand over a track.
 */
#include "widgets/CommonAnimationTracks.h"
#include "stage/lua/Lua.h"

void CommonAnimationBase::Init(Ref<Object> object) { currentSceneObject = object; }

void CommonAnimationPoint::Show(const Vec3& point)
{
    switch (caSpace) {
    case CASpace::TransformSelf:
        return currentSceneObject->SetLocalAt(point);
    case CASpace::TransformWorld:
        return currentSceneObject->SetWorldAt(point);
    case CASpace::RectTransformSelf:
        return currentSceneObject->SetAt(point.Flat());
    }
}

void CommonAnimationColor::Init(Ref<Object> object)
{
    graphic = object->Find<Graphic>();
    CommonAnimationTrack::Init(object);
}

void CommonAnimationColor::Show(const Color& color)
{
    // Without a Graphic on the object the track runs on and shows nothing.
    if (graphic)
        graphic->SetColor(color);
}

void CommonAnimationAlpha::Init(Ref<Object> object)
{
    const Ref<Group> there = object->Find<Group>();
    // A group found at the first Init() differs from the empty cg and counts as the object's own.
    // One that Show() added equals cg at the next Init(), so hadCanvas stays false and TakeAway()
    // still removes it.
    hadCanvas = there && (hadCanvas || there != cg); // Played twice at once, it is still its own.
    cg = there;
    CommonAnimationTrack::Init(object);
}

void CommonAnimationAlpha::Show(const float& opacity)
{
    if (!cg) {
        cg = currentSceneObject->Add<Group>();
        hadCanvas = false;
    }
    cg->SetOpacity(opacity);
}

void CommonAnimationAlpha::TakeAway()
{
    if (cg && !hadCanvas)
        cg->Destroy();
}

void CommonAnimationFillAmount::Init(Ref<Object> object)
{
    image = object->Find<Picture>();
    CommonAnimationTrack::Init(object);
}

void CommonAnimationFillAmount::Show(const float& filled)
{
    if (image)
        image->SetFilled(filled);
}

template <class... T> static bool IsTrack(const Type* type) { return ((type == &Value<T>::type) || ...); }

std::shared_ptr<CommonAnimationBase> LuaReader<std::shared_ptr<CommonAnimationBase>>::Read(lua_State* lua, int at)
{
    using Track = std::shared_ptr<CommonAnimationBase>;
    if (const std::any* given = FindInBox(lua, at)) // by the app
        if (const Track* track = std::any_cast<Track>(given))
            return *track;
    const Place place = PlaceFromLua(lua, at);
    // The place is cast to the base below without a further check, so only these types may pass.
    if (!IsTrack<CommonAnimationPoint, CommonAnimationAngle, CommonAnimationScale, CommonAnimationColor,
            CommonAnimationAlpha, CommonAnimationSize, CommonAnimationFillAmount>(place.type))
        throw Misfit("wants a track of an animation, not " + Describe(lua, at));
    // This needs a track that a shared_ptr already owns, as Tracks makes them; the caller then
    // shares it with the list.
    return static_cast<CommonAnimationBase*>(place.at)->shared_from_this();
}
