/*
 * Keeps the tree of objects, shows and hides them with their components, copies and ends whole
 * branches, and works out where each one lies on the screen. Setters only store a value and mark
 * the branch as stale; area and world are worked out when they are asked for, parents before
 * children. Changes go out by two ways: Scene::isRearranged for the tree itself, Scene::moved for
 * places alone. Whether an object is shown is stored, so a change of parent or switch has to end
 * in UpdateShown.
 */
#include "stage/Object.h"
#include "stage/Log.h"
#include "stage/Scene.h"
#include <limits>
#include <stdexcept>

static const struct EnlistObject {
    EnlistObject()
    {
        infoOf<Object>.name = "Object";
        infoOf<Object>.fields = Object::Fields();
        infoOf<Object>.methods = Object::MethodTable<Object>();
    }
} enlistObject;

Object::~Object() = default;

Ref<Object> Object::New(std::string name, Ref<Object> parent)
{
    Object* object = new Object;
    object->name = std::move(name);
    if (parent)
        object->SetParent(parent);
    return object;
}

// The topmost object is left out: below a root, Sheet and its child Title give "Sheet/Title",
// while the root alone gives its own name.
std::string Object::Path() const { return parent && parent->parent ? parent->Path() + "/" + name : name; }

// ---- The tree ----

std::vector<Ref<Object>> Object::Children() const { return { children.begin(), children.end() }; }

// Only unhooks. The caller still has to see to isShown: SetParent does so at its end, Destroy by
// way of Leave.
void Object::Detach()
{
    if (!parent)
        return;
    std::erase(parent->children, this);
    parent = nullptr;
    Scene::isRearranged = true;
}

void Object::SetParent(Ref<Object> target, bool staysInPlace)
{
    Object* to = target.Get();
    // Tested before anything is changed, so a throw leaves the tree as it was. A ring would keep
    // the walks up the parents from ending.
    for (const Object* above = to; above; above = above->parent)
        if (above == this)
            throw std::logic_error("an object cannot lie below itself");
    if (IsGone())
        return;
    const Matrix before = staysInPlace ? World() : Matrix();
    Detach();
    if (to) {
        parent = to;
        to->children.push_back(this);
        Scene::isRearranged = true;
    }
    MarkStale();
    if (staysInPlace) {
        const Vec3 above = to ? to->WorldScale() : Vec3 { 1, 1, 1 };
        // The lengths of the three axes are the scale in the world. Below a parent's scale of 4, a
        // length of 2 leaves 0.5 as the own scale.
        scale = { before.x.Length() / above.x, before.y.Length() / above.y, before.z.Length() / above.z };
        SetWorldAngles(AnglesOf(before));
        SetWorldAt(before.at);
    }
    // The scale was written past Set, and without staysInPlace no setter ran at all, so the move
    // is announced here.
    Touch();
    UpdateShown();
}

int Object::Index() const
{
    return parent ? int(std::ranges::find(parent->children, this) - parent->children.begin()) : 0;
}

void Object::SetIndex(int index)
{
    if (!parent)
        return;
    std::vector<Object*>& row = parent->children;
    std::erase(row, this);
    // Counted after the object was taken out: with three children last is 2, and both −1 and 5 put
    // it there.
    const int last = int(row.size());
    row.insert(row.begin() + (index < 0 || index > last ? last : index), this);
    Scene::isRearranged = true;
    parent->Touch(); // A layout may put its children elsewhere now.
}

Ref<Object> Object::Child(std::string_view path) const
{
    const std::string_view first = path.substr(0, path.find('/'));
    for (Object* child : children) {
        if (child->name != first)
            continue;
        if (first.size() == path.size())
            return child;
        // Siblings may share a name. If the rest of the path is not found below this one, the next
        // of that name is tried.
        if (const Ref<Object> found = child->Child(path.substr(first.size() + 1)))
            return found;
    }
    return nullptr;
}

// ---- Components ----

Component* Object::Add(const ClassInfo& info)
{
    if (!info.make)
        throw std::logic_error("no component can be made of " + std::string(info.name));
    Component* component = info.make();
    component->object = this;
    component->info = &info;
    components.push_back(component);
    Scene::isRearranged = true;
    if (isShown)
        component->Enable();
    return component;
}

Component* Object::Find(const ClassInfo& info) const
{
    for (Component* component : components)
        if (component->info->Is(info))
            return component;
    return nullptr;
}

// ---- Active ----

void Object::SetActive(bool active)
{
    if (isActive == active || IsGone())
        return;
    isActive = active;
    UpdateShown();
}

// Callbacks may do anything, so each list is gone through by index, and each object looks again at what holds now.
void Object::UpdateShown()
{
    // The parent's stored isShown stands for all above it, so a parent must be brought up to date
    // before its children.
    const bool shown = !isDestroyed && isActive && (parent ? parent->isShown : this == Scene::Root().Get());
    if (isShown == shown)
        return;
    isShown = shown;
    Scene::isRearranged = true;
    if (!shown)
        ++era;
    // A callback may hide or show this object again. That inner call then does the work for the
    // new state, and this loop stops at the changed isShown.
    for (size_t i = 0; i < components.size() && isShown == shown; ++i) {
        if (shown)
            components[i]->Enable();
        else
            components[i]->Disable();
    }
    for (size_t i = 0; i < children.size() && isShown == shown; ++i)
        children[i]->UpdateShown();
}

// ---- End ----

void Object::Destroy()
{
    if (isDestroyed)
        return;
    Detach();
    Leave();
}

void Object::Leave()
{
    if (isDestroyed)
        return;
    // Set first: UpdateShown then hides the whole branch while everything is still in place, and a
    // callback that calls Destroy again gets nowhere. The children leave before the object itself
    // joins goneObjects.
    isDestroyed = true;
    UpdateShown();
    for (size_t i = 0; i < components.size(); ++i)
        components[i]->Leave();
    for (size_t i = 0; i < children.size(); ++i)
        children[i]->Leave();
    Forget();
    Scene::goneObjects.push_back(this);
}

// ---- Copies ----

Ref<Object> Object::Copy(Ref<Object> target)
{
    Object* copy = new Object;
    Twins twins;
    CopyInto(*copy, twins);
    std::ranges::sort(twins, {}, &std::pair<RefBase, RefBase>::first);

    // A reference to something outside the copied branch has no twin and stays as it is. One to a
    // child of the original becomes one to the copy's child.
    const auto turn = [&](RefBase& ref) {
        const auto twin = std::ranges::lower_bound(twins, ref, {}, &std::pair<RefBase, RefBase>::first);
        if (ref && twin != twins.end() && twin->first == ref)
            ref = twin->second;
    };
    // Goes into records and lists to find references at any depth. Lists are passed over by
    // comparing kinds, so a kind that can hold references must not be ordered before Thing.
    const auto turnAll = [&](auto& self, const Type& type, void* value) -> void {
        if (type.kind == Type::Thing)
            turn(*static_cast<RefBase*>(value));
        else if (type.kind == Type::Record)
            for (const Field& field : type.fields())
                self(self, *field.type, field.In(value));
        else if (type.kind == Type::List && type.item->kind >= Type::Thing)
            for (size_t i = 0; i < type.count(value); ++i)
                self(self, *type.item, type.at(value, i));
    };
    const auto finish = [&](auto& self, Object& object) -> void {
        for (Component* component : object.components) {
            for (const ClassInfo* info = component->info; info; info = info->base)
                for (const Field& field : info->fields)
                    turnAll(turnAll, *field.type, field.In(component));
            component->Changed();
        }
        for (Object* child : object.children)
            self(self, *child);
    };
    finish(finish, *copy);
    // Comes last, since the copy may be shown here and its components enabled, which should meet
    // finished references.
    if (target)
        copy->SetParent(target);
    return copy;
}

void Object::CopyInto(Object& copy, Twins& twins) const
{
    twins.emplace_back(Ref(const_cast<Object*>(this)), Ref(&copy));
    for (const Field& field : Fields())
        field.type->copy(field.In(&copy), field.In(this));
    for (Component* component : components) {
        Component* twin = copy.Add(*component->info);
        twins.emplace_back(Ref(component), Ref(twin));
        for (const ClassInfo* info = component->info; info; info = info->base)
            for (const Field& field : info->fields)
                field.type->copy(field.In(twin), field.In(component));
    }
    for (const Object* child : children) {
        Object* twin = new Object;
        twin->parent = &copy;
        copy.children.push_back(twin);
        child->CopyInto(*twin, twins);
    }
}

// ---- Place ----

void Object::MarkStale()
{
    if (isStale)
        return; // So is all below.
    isStale = true;
    for (Object* child : children)
        child->MarkStale();
}

void Object::Touch()
{
    // Done for hidden objects too, since their place may be asked for. isTouched keeps a shown one
    // from being listed twice; Painter::Update takes it back.
    MarkStale();
    if (isTouched || !isShown)
        return; // What is shown later is put in place then.
    isTouched = true;
    Scene::moved.push_back(this);
}

Matrix Object::Local() const
{
    Matrix local;
    if (angles != Vec3())
        local = Turned(angles);
    local.x = local.x * scale.x;
    local.y = local.y * scale.y;
    local.z = local.z * scale.z;
    return local;
}

void Object::Place() const
{
    if (!parent) {
        area = { -size * pivot, size * (Vec2 { 1, 1 } - pivot) };
        world = Local();
        world.at = { at, depth };
        isStale = false;
        return;
    }
    // Goes up to the nearest ancestor that is up to date. So no object is fresh below a stale
    // parent, which MarkStale relies on when it stops early.
    if (parent->isStale)
        parent->Place();
    const Rect& around = parent->area;
    // With a parent 400 wide, anchors at 0.25 and 0.75 and a size of 20, the whole is 220 wide;
    // pivot 0.5 then makes the area go from −110 to 110.
    const Vec2 whole = size + around.Size() * (anchorMax - anchorMin);
    area = { -whole * pivot, whole * (Vec2 { 1, 1 } - pivot) };
    const Vec2 anchor = around.At(anchorMin + (anchorMax - anchorMin) * pivot);
    Matrix local = Local();
    local.at = { anchor + at, depth };
    world = parent->world * local;
    isStale = false;
}

const Rect& Object::Area() const
{
    if (isStale)
        Place();
    return area;
}

const Matrix& Object::World() const
{
    if (isStale)
        Place();
    return world;
}

void Object::SetAnchors(Vec2 min, Vec2 max)
{
    Set(anchorMin, min);
    Set(anchorMax, max);
}

void Object::SetEdges(Vec2 min, Vec2 max)
{
    // The size comes first, as the next line reckons with it. Edges 10 and 60 with pivot 0.5 give
    // size 50 and at 35, from which EdgeMin gets 10 again.
    Set(size, max - min);
    Set(at, min + size * pivot);
}

void Object::Stretch()
{
    SetAnchors({ 0, 0 }, { 1, 1 });
    SetEdges({}, {});
}

void Object::SetAreaSize(Vec2 whole)
{
    const Vec2 around = parent ? parent->Area().Size() : Vec2();
    // The part between the anchors is taken off: for 300 inside a parent of 400 with anchors 0 and
    // 1, size becomes −100.
    SetSize(whole - around * (anchorMax - anchorMin));
}

Vec3 Object::LocalAt() const
{
    if (!parent)
        return { at, depth };
    return { parent->Area().At(anchorMin + (anchorMax - anchorMin) * pivot) + at, depth };
}

void Object::SetLocalAt(Vec3 local)
{
    Set(depth, local.z);
    Set(at, parent ? local.Flat() - parent->Area().At(anchorMin + (anchorMax - anchorMin) * pivot) : local.Flat());
}

void Object::SetWorldAt(Vec3 point) { SetLocalAt(parent ? parent->ToOwn(point) : point); }

Vec3 Object::WorldScale() const
{
    Vec3 all = scale;
    for (const Object* above = parent; above; above = above->parent)
        all = all * above->scale;
    return all;
}

static Matrix TurnOf(const Object* object)
{
    Matrix turn;
    for (; object; object = object->Parent().Get())
        turn = Turned(object->Angles()) * turn;
    return turn;
}

Vec3 Object::WorldAngles() const { return AnglesOf(TurnOf(this)); }
// The parents' turn is taken off: below one turned by 30 around z, a wanted 90 becomes 60.
void Object::SetWorldAngles(Vec3 wanted) { SetAngles(AnglesOf(TurnOf(parent).Inverse() * Turned(wanted))); }

std::array<Vec3, 4> Object::Corners() const
{
    // World() has to come before area is read, because it refreshes both.
    const Matrix& m = World();
    const Rect& r = area;
    return { m * Vec3 { r.min.x, r.min.y }, m * Vec3 { r.min.x, r.max.y }, m * Vec3 { r.max.x, r.max.y },
        m * Vec3 { r.max.x, r.min.y } };
}

Vec2 Object::OnPlane(Vec2 screen) const
{
    const Matrix& m = World();
    const Vec2 way = screen - m.at.Flat();
    // Solves way = x · m.x + y · m.y for x and y, leaving depth out. With scale 2, origin at 10
    // and a point at 30, way is 20 and area 4, so x is 20 · 2 / 4 = 10.
    const float area = m.x.x * m.y.y - m.x.y * m.y.x;
    if (std::abs(area) < 1e-9f) // Seen from its edge: no point of the screen meets it.
        return { std::numeric_limits<float>::infinity(), std::numeric_limits<float>::infinity() };
    return { (way.x * m.y.y - way.y * m.y.x) / area, (way.y * m.x.x - way.x * m.x.y) / area };
}
