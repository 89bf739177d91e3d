#pragma once
#include "stage/Component.h"
#include <array>

// One thing in the scene: a place in the tree and on the screen, and components that give it a look and a behaviour.
//
// Its place is told relative to its parent: the part of the parent's rectangle between the two anchors, the object's
// own size beyond that part, and where its pivot stands. With equal anchors (the usual case) `size` is simply its size
// and `at` the way from the anchor to the pivot.
class Object final : public Thing {
public:
    FIELDS(name, isActive, at, size, anchorMin, anchorMax, pivot, angles, scale, depth)
    METHODS(New, Path, Parent, Children, Child, SetParent, Index, SetIndex, SetActive, IsShown, Copy, Destroy, WorldAt,
        SetWorldAt)

    static Ref<Object> New(std::string name, Ref<Object> parent); // parent: none keeps it out of the scene for now
    // A copy with the state of now: components, children, and references that point inside the copy.
    Ref<Object> Copy(Ref<Object> parent);
    // From here on it has left its parent, layouts and look-ups, and references to it read as absent.
    void Destroy();

    std::string name;
    std::string Path() const; // "Sheet/Title"

    // ---- The tree ----
    Ref<Object> Parent() const { return parent; }
    std::vector<Ref<Object>> Children() const; // as they are now; the list may change while one goes through it
    int ChildCount() const { return int(children.size()); }
    Object& ChildAt(int index) const { return *children.at(index); }
    void SetParent(Ref<Object> parent, bool staysInPlace = false); // as the last child; staysInPlace: on the screen
    int Index() const;                              // among its parent's children; later ones lie above earlier ones
    void SetIndex(int index);                       // −1: last
    Ref<Object> Child(std::string_view path) const; // "Title" or "Sheet/Title"; hidden ones too

    // ---- Components ----
    template <class T> Ref<T> Add() { return static_cast<T*>(Add(infoOf<T>)); }
    Component* Add(const ClassInfo& info);
    std::vector<Ref<Component>> Components() const { return { components.begin(), components.end() }; } // in order
    int ComponentCount() const { return int(components.size()); }
    Component& ComponentAt(int index) const { return *components.at(index); }
    template <class T> Ref<T> Find() const { return static_cast<T*>(Find(infoOf<T>)); }
    template <class T> std::vector<Ref<T>> FindAll() const;
    enum Hidden { WithoutHidden, WithHidden };
    template <class T> Ref<T> FindBelow(Hidden hidden = WithoutHidden) const; // this object first, then depth first
    template <class T> std::vector<Ref<T>> FindAllBelow(Hidden hidden = WithoutHidden) const;
    template <class T> Ref<T> FindAbove() const; // this object first, then its parents
    Component* Find(const ClassInfo& info) const;

    // ---- Active ----
    bool IsActive() const { return isActive; } // its own switch
    bool IsShown() const { return isShown; }   // its own and those of all above
    void SetActive(bool active);
    uint32_t Era() const { return era; } // Grows each time when it is hidden; what was begun before then ends.

    // ---- Place, as it is told ----
    Vec2 At() const { return at; }
    Vec2 Size() const { return size; }
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    Vec3 Angles() const { return angles; }
    Vec3 Scale() const { return scale; }
    void SetAt(Vec2 value) { Set(at, value); }
    void SetSize(Vec2 value) { Set(size, value); }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 value) { Set(pivot, value); }
    void SetAngles(Vec3 value) { Set(angles, value); }
    void SetAngle(float z) { SetAngles({ angles.x, angles.y, z }); }
    void SetScale(Vec3 value) { Set(scale, value); }
    void SetScale(float value) { SetScale({ value, value, value }); }
    // The edges, as distances from the anchors' lower left and upper right corner
    Vec2 EdgeMin() const { return at - size * pivot; }
    Vec2 EdgeMax() const { return at + size * (Vec2 { 1, 1 } - pivot); }
    void SetEdges(Vec2 min, Vec2 max);
    void Stretch(); // over the whole parent

    // ---- Place, as it comes out ----
    const Rect& Area() const;    // the own rectangle in the own space, whose origin is the pivot
    void SetAreaSize(Vec2 size); // whatever the anchors are
    Vec3 LocalAt() const;        // the pivot in the parent's space
    void SetLocalAt(Vec3 local);
    const Matrix& World() const; // from the own space to the screen's
    Vec3 WorldAt() const { return World().at; }
    void SetWorldAt(Vec3 world);
    Vec3 WorldScale() const;
    Vec3 WorldAngles() const;
    void SetWorldAngles(Vec3 angles);
    std::array<Vec3, 4> Corners() const; // in the world: lower left, upper left, upper right, lower right
    Vec3 ToWorld(Vec3 own) const { return World() * own; }
    Vec3 ToOwn(Vec3 world) const { return World().Inverse() * world; }
    // Where a point of the screen meets the object's own plane, however it is turned.
    Vec2 OnPlane(Vec2 screen) const;

    // Its place was written by other means than the calls above.
    void Touch();

    // For scripts, templates and the tree dump
    static std::span<const Field> Fields() { return FieldsOf<Object>(); }

private:
    friend class Component;
    friend struct Scene;
    friend struct Painter;
    Object() = default;
    ~Object() override;

    template <class T> void Set(T& field, const T& value)
    {
        if (field == value)
            return;
        field = value;
        Touch();
    }
    using Twins = std::vector<std::pair<RefBase, RefBase>>; // the original, its copy
    void MarkStale();
    void Place() const;
    Matrix Local() const;
    void UpdateShown();
    void Detach();
    void Leave();
    void CopyInto(Object& copy, Twins& twins) const;
    template <class F> static bool Walk(const Object* from, const ClassInfo& info, Hidden hidden, F&& found);

    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<Component*> components;

    uint32_t era = 0;
    Vec2 at, size { 100, 100 }, anchorMin { 0.5f, 0.5f }, anchorMax { 0.5f, 0.5f }, pivot { 0.5f, 0.5f };
    Vec3 angles, scale { 1, 1, 1 };
    float depth = 0;

    bool isActive = true;
    bool isShown = false;
    bool isDestroyed = false;
    bool isTouched = false;      // Stands in the scene's list of what moved.
    mutable bool isStale = true; // area and world must be worked out; all below is stale too.
    mutable Rect area;
    mutable Matrix world;
};

template <class F> bool Object::Walk(const Object* from, const ClassInfo& info, Hidden hidden, F&& found)
{
    if (hidden == WithoutHidden && !from->isActive)
        return false;
    for (Component* component : from->components)
        if (component->Info().Is(info) && found(component))
            return true;
    for (size_t i = 0; i < from->children.size(); ++i)
        if (Walk(from->children[i], info, hidden, found))
            return true;
    return false;
}

template <class T> std::vector<Ref<T>> Object::FindAll() const
{
    std::vector<Ref<T>> all;
    for (Component* component : components)
        if (component->Info().Is(infoOf<T>))
            all.push_back(static_cast<T*>(component));
    return all;
}

template <class T> Ref<T> Object::FindBelow(Hidden hidden) const
{
    Ref<T> first;
    Walk(this, infoOf<T>, hidden, [&](Component* component) { return first = static_cast<T*>(component), true; });
    return first;
}

template <class T> std::vector<Ref<T>> Object::FindAllBelow(Hidden hidden) const
{
    std::vector<Ref<T>> all;
    Walk(this, infoOf<T>, hidden,
        [&](Component* component) { return all.push_back(static_cast<T*>(component)), false; });
    return all;
}

template <class T> Ref<T> Object::FindAbove() const
{
    for (const Object* object = this; object; object = object->parent)
        if (Component* component = object->Find(infoOf<T>))
            return static_cast<T*>(component);
    return nullptr;
}

template <class T> Ref<T> Component::Find() const { return object->Find<T>(); }
