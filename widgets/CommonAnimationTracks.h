#pragma once
#include "stage/Event.h"
#include "stage/Fields.h"
#include "stage/Graphic.h"
#include "stage/Group.h"
#include "stage/Picture.h"
#include "stage/Script.h"
#include "stage/Tween.h"
#include <memory>

// Where the places of a track apply
enum class CASpace { TransformSelf, TransformWorld, RectTransformSelf };
CHOICES(CASpace, TransformSelf, TransformWorld, RectTransformSelf)

// Leads one property of an object from key to key. Fewer than two keys are shown, and have ended at once.
struct CommonAnimationBase : std::enable_shared_from_this<CommonAnimationBase> {
    METHODS(endAction, Init, GetSpeed, GetAnimationListCount, GetCurrentStartIndex, PlayAnimation, PlayEndAction)
    virtual ~CommonAnimationBase() = default;

    bool pingPong = false; // Each time it plays, it goes the other way.
    bool foward = true;
    bool autoPlay = false;    // plays when the object is shown, unless the component plays everything then
    float playTime = 1;       // for all its keys
    float delayTime = 0;      // in real time
    Ease ease = Ease::Linear; // between two keys
    Event<> endAction;

    virtual void Init(Ref<Object> object); // puts it to the key where it begins
    virtual int GetAnimationListCount() const = 0;
    float GetSpeed() const { return float(GetAnimationListCount() - 1) / playTime; } // keys in a second
    int GetCurrentStartIndex() const { return foward ? 0 : GetAnimationListCount() - 2; }
    virtual void PlayAnimation(int startIndex, float progress) = 0; // between that key and the next one
    virtual void TakeAway() { }                                     // what it added to the object for its time
    void PlayEndAction()
    {
        TakeAway();
        endAction();
    }
    virtual bool HasWay() const = 0; // There are keys that differ.

protected:
    Ref<Object> currentSceneObject;
};

template <class Key> struct CommonAnimationTrack : CommonAnimationBase {
    virtual std::vector<Key>& Keys() = 0;

    int GetAnimationListCount() const override { return int(AllKeys().size()); }
    void Init(Ref<Object> object) override
    {
        CommonAnimationBase::Init(object);
        if (const std::vector<Key>& keys = Keys(); !keys.empty())
            Show(foward ? keys.front() : keys.back());
    }
    void PlayAnimation(int startIndex, float progress) override
    {
        const Key& from = Keys().at(startIndex);
        const Key& to = Keys().at(size_t(startIndex) + 1);
        Show(progress >= 1 ? to : Mix(from, to, Eased(ease, progress)));
    }
    bool HasWay() const override
    {
        const std::vector<Key>& keys = AllKeys();
        if (keys.size() != 2)
            return keys.size() > 2;
        float difference = 0;
        const Tween::Value from = Tween::ToValue(keys[0]), to = Tween::ToValue(keys[1]);
        for (size_t i = 0; i < from.size(); ++i)
            difference += (to[i] - from[i]) * (to[i] - from[i]);
        return difference > 1e-10f;
    }

protected:
    virtual void Show(const Key& key) = 0;

private:
    const std::vector<Key>& AllKeys() const { return const_cast<CommonAnimationTrack*>(this)->Keys(); }
};

struct CommonAnimationPoint : CommonAnimationTrack<Vec3> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, caSpace, pointList)
    CASpace caSpace = CASpace::TransformSelf;
    std::vector<Vec3> pointList;
    std::vector<Vec3>& Keys() override { return pointList; }
    void Show(const Vec3& point) override;
};

struct CommonAnimationAngle : CommonAnimationTrack<Vec3> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, angleList)
    std::vector<Vec3> angleList; // as many turns as the numbers say
    std::vector<Vec3>& Keys() override { return angleList; }
    void Show(const Vec3& angles) override { currentSceneObject->SetAngles(angles); }
};

struct CommonAnimationScale : CommonAnimationTrack<Vec3> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, scaleList)
    std::vector<Vec3> scaleList;
    std::vector<Vec3>& Keys() override { return scaleList; }
    void Show(const Vec3& scale) override { currentSceneObject->SetScale(scale); }
};

struct CommonAnimationColor : CommonAnimationTrack<Color> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, colorList)
    STATE(graphic)
    std::vector<Color> colorList;
    std::vector<Color>& Keys() override { return colorList; }
    void Init(Ref<Object> object) override;
    void Show(const Color& color) override;

private:
    Ref<Graphic> graphic;
};

// Fades the object with all that lies below it. A group that was added for it is taken off again, however it ends.
struct CommonAnimationAlpha : CommonAnimationTrack<float> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, alphaList)
    STATE(cg, hadCanvas)
    std::vector<float> alphaList;
    std::vector<float>& Keys() override { return alphaList; }
    void Init(Ref<Object> object) override;
    void Show(const float& opacity) override;
    void TakeAway() override;

private:
    Ref<Group> cg;
    bool hadCanvas = false;
};

struct CommonAnimationSize : CommonAnimationTrack<Vec2> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, sizeList)
    std::vector<Vec2> sizeList;
    std::vector<Vec2>& Keys() override { return sizeList; }
    void Show(const Vec2& size) override { currentSceneObject->SetAreaSize(size); }
};

struct CommonAnimationFillAmount : CommonAnimationTrack<float> {
    FIELDS(pingPong, foward, autoPlay, playTime, delayTime, ease, fillAmountList)
    STATE(image)
    std::vector<float> fillAmountList;
    std::vector<float>& Keys() override { return fillAmountList; }
    void Init(Ref<Object> object) override;
    void Show(const float& filled) override;

private:
    Ref<Picture> image;
};

// The tracks of a component. They are shared, since what plays goes on when the list changes:
//     pop->scaleAnimationList[0].playTime = 0.5f;
template <class T> class Tracks {
public:
    T& operator[](int index) const { return *all.at(index); }
    T& Add(T track = {}) { return *all.emplace_back(std::make_shared<T>(std::move(track))); }
    void clear() { all.clear(); }
    size_t size() const { return all.size(); }
    bool empty() const { return all.empty(); }

    std::vector<std::shared_ptr<T>> all;
};

template <class T> struct Value<Tracks<T>> {
    static void Copy(void* to, const void* from) // A copied object has tracks of its own.
    {
        Tracks<T> copies;
        for (const std::shared_ptr<T>& track : static_cast<const Tracks<T>*>(from)->all)
            for (T& copy = copies.Add(); const Field& field : FieldsOf<T>())
                field.type->copy(field.In(&copy), field.In(track.get()));
        *static_cast<Tracks<T>*>(to) = std::move(copies);
    }
    static constexpr Type type {
        .kind = Type::List,
        .wants = "a list",
        .copy = Copy,
        .item = &Value<T>::type,
        .count = [](const void* list) { return static_cast<const Tracks<T>*>(list)->size(); },
        .at = [](void* list, size_t index) -> void* { return &(*static_cast<Tracks<T>*>(list))[int(index)]; },
        .resize =
            [](void* list, size_t count) {
                Tracks<T>& tracks = *static_cast<Tracks<T>*>(list);
                tracks.all.resize(std::min(count, tracks.size()));
                while (tracks.size() < count)
                    tracks.Add();
            },
    };
};

// Modules name a track where it stands:  pop:PlayOneByAnimation(pop.scaleAnimationList[1])
template <> struct LuaReader<std::shared_ptr<CommonAnimationBase>> {
    static std::shared_ptr<CommonAnimationBase> Read(lua_State* lua, int at);
};
