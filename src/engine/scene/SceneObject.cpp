/*
 * Maintains the tree of objects in a scene: creating, moving, finding and copying them, and
 * tracking their activity and poses. Each object is owned by a list, either its parent's children
 * or its scene's roots, and changes hands by being detached from one list and inserted into
 * another. After a move or a switch, UpdateActivity compares the object's state with what its
 * surroundings allow and leaves the handlers to Moments. World matrices are cached and only
 * computed when asked for, so each change of pose just marks the objects below as stale.
 */
#include "engine/scene/SceneObject.h"

#include "engine/base/Fields.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/Log.h"
#include "engine/scene/Moments.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <unordered_map>

SceneObject::SceneObject(std::string name, Scene& scene, SceneObject* parent)
    : m_name(std::move(name)), m_scene(&scene), m_parent(parent)
{}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    Scene& scene = parent ? *parent->m_scene : Scenes::Active();
    auto& siblings = parent ? parent->m_children : scene.m_roots;
    siblings.push_back(std::unique_ptr<SceneObject>(new SceneObject(std::move(name), scene, parent)));
    SceneObject& created = *siblings.back();
    // Set directly, without Moments, since the new object has no components yet whose handlers
    // would have to be called.
    created.m_isActive = parent ? parent->m_isActive : scene.m_isLoaded;
    if (parent) created.m_layer = parent->m_layer;
    return created;
}

// The list that owns this object. It follows from m_parent and m_scene, so code that moves an
// object must detach it before changing these and insert it afterwards.
std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const
{
    return m_parent ? m_parent->m_children : m_scene->m_roots;
}

// One counter for all objects, raised by each detaching and sorting. Code that remembers its value
// can tell that the order of objects may have changed.
static uint32_t moveCount = 0;
uint32_t SceneObject::MoveCount() { return moveCount; }

// The result is the object's only owner: dropping it destroys the object. m_parent and m_scene
// still name the old place.
std::unique_ptr<SceneObject> SceneObject::Detach()
{
    ++moveCount;
    auto& siblings = Siblings();
    auto self = siblings.begin() + SiblingIndex();
    std::unique_ptr<SceneObject> detached = std::move(*self);
    siblings.erase(self);
    return detached;
}

void SceneObject::SetLayer(int layer, bool withChildren)
{
    m_layer = layer;
    if (!withChildren) return;
    for (const auto& child : m_children) child->SetLayer(layer, true);
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose)
{
    if (parent == m_parent) return;
    // IsBelow also holds for the object itself, so this covers making an object its own parent.
    ASSERT(!parent || !parent->IsBelow(*this), "an object can't move below itself");
    // Read before the move, since they are computed through the old parent.
    Vec3 position = Position(), scale = WorldScale();
    Quat rotation = Rotation();

    std::unique_ptr<SceneObject> self = Detach();
    m_parent = parent;
    // Without a parent the object stays in its scene, and Siblings then gives that scene's roots.
    if (parent && parent->m_scene != m_scene) MoveToScene(*parent->m_scene);
    Siblings().push_back(std::move(self));
    // Needed even if the local pose stays the same, since the cached matrix was made with the old
    // parent.
    PoseChanged();
    if (keepWorldPose) {
        SetRotation(rotation);
        Vec3 parentScale = parent ? parent->WorldScale() : Vec3(1.0f);
        // Divides the parent's share out: a world scale of 6 below a parent of 2 gives a local
        // scale of 3. Where the parent's scale is 0, the axis keeps its world value.
        for (int axis = 0; axis < 3; ++axis)
            if (parentScale[axis] != 0.0f) scale[axis] /= parentScale[axis];
        SetLocalScale(scale);
        SetPosition(position);
    }

    // Comes last, so that handlers called by it find the new parent and the final pose.
    UpdateActivity();
}

void SceneObject::MoveToRootOf(Scene& scene)
{
    // Makes the object a root of its present scene first, so that only the move from one list of
    // roots to another remains.
    SetParent(nullptr);
    if (&scene == m_scene) return;
    std::unique_ptr<SceneObject> self = Detach();
    MoveToScene(scene);
    scene.m_roots.push_back(std::move(self));
    UpdateActivity();
}

// Changes only the scene pointers of the whole subtree; the caller moves the object between the
// owning lists.
void SceneObject::MoveToScene(Scene& scene)
{
    m_scene = &scene;
    for (const auto& child : m_children) child->MoveToScene(scene);
}

int SceneObject::SiblingIndex() const
{
    const auto& siblings = Siblings();
    auto self = std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == this; });
    return static_cast<int>(self - siblings.begin());
}

// The index counts without the object itself: in A B C D, moving A to 2 gives B C A D. Indexes out
// of range lead to the first or last place.
void SceneObject::SetSiblingIndex(int index)
{
    auto& siblings = Siblings();
    std::unique_ptr<SceneObject> self = Detach();
    index = std::clamp(index, 0, static_cast<int>(siblings.size()));
    siblings.insert(siblings.begin() + index, std::move(self));
}

void SceneObject::SortChildren(const std::function<bool(const SceneObject&, const SceneObject&)>& comesFirst)
{
    ++moveCount;
    std::stable_sort(m_children.begin(), m_children.end(), [&](auto& a, auto& b) { return comesFirst(*a, *b); });
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const
{
    for (const SceneObject* at = this; at; at = at->m_parent)
        if (at == &ancestor) return true;
    return false;
}

// Follows names separated by slashes. If several children share a name, each is tried in turn: for
// "a/b", a first "a" without a "b" doesn't end the search.
SceneObject* SceneObject::Find(std::string_view path) const
{
    size_t slash = path.find('/');
    for (const auto& child : m_children) {
        if (child->m_name != path.substr(0, slash)) continue;
        if (slash == std::string_view::npos) return child.get();
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

// Searches everything below a child before its next sibling, so a deep match can come before a
// shallower one.
SceneObject* SceneObject::FindDeep(std::string_view name) const
{
    for (const auto& child : m_children) {
        if (child->m_name == name) return child.get();
        if (SceneObject* found = child->FindDeep(name)) return found;
    }
    return nullptr;
}

std::string SceneObject::Path() const { return m_parent ? m_parent->Path() + "/" + m_name : m_name; }

void SceneObject::SetActive(bool active)
{
    if (m_isSetActive == active) return;
    m_isSetActive = active;
    UpdateActivity();
}

// Calls Moments only when the effective state differs from m_isActive. An object is active only if
// it is switched on itself, isn't going, and its parent is active or, for a root, its scene is
// loaded.
void SceneObject::UpdateActivity()
{
    bool isActive = m_isSetActive && !m_isGoing && (m_parent ? m_parent->m_isActive : m_scene->m_isLoaded);
    if (isActive && !m_isActive)
        Moments::Activate({this});
    else if (!isActive && m_isActive)
        Moments::Deactivate(*this);
}

Component& SceneObject::AddComponent(std::unique_ptr<Component> component)
{
    Component& added = *component;
    added.m_object = this;
    // The object and the order are set before Wake, so that handlers called from there can rely on
    // them.
    added.m_order = added.ExecutionOrder();
    m_components.push_back(std::move(component));
    Moments::Wake(added);
    return added;
}

// Takes ownership of the pointer.
void SceneObject::AddComponent(Component* component, Component* (*makeSame)())
{
    component->m_makeSame = makeSame;
    AddComponent(std::unique_ptr<Component>(component));
}

void SceneObject::Send(std::string_view method) { Send(method, Argument()); }
void SceneObject::Send(std::string_view method, const Argument& argument)
{
    std::vector<Ref<Component>> receivers; // a copy of the list, since a handler may add or remove components
    receivers.reserve(m_components.size());
    for (const auto& component : m_components) receivers.emplace_back(component.get());
    for (Ref<Component>& receiver : receivers)
        if (receiver) receiver->Call(method, argument);
}

void SceneObject::Destroy() { Moments::DestroyLater(*this); }
void SceneObject::DestroyAfter(float seconds)
{
    // The call has no owner, so it doesn't depend on any component of the object.
    Routines::CallLater(nullptr, "destroy " + m_name, Action(this, &SceneObject::Destroy), seconds);
}
void SceneObject::DestroyNow() { Moments::DestroyNow(*this); }

// --- Copies

namespace {

/// For each object and component of the original, by its serial number: the copy.
using Twins = std::unordered_map<uint32_t, Tracked*>;

// Copies the original's parts into an existing, inactive object and notes each pair in twins.
// References still point to the original's parts afterwards; Copy redirects them once all twins
// are known.
void CopyTree(const SceneObject& original, SceneObject& copy, Twins& twins)
{
    twins[original.Serial()] = &copy;
    copy.SetLayer(original.Layer());
    copy.SetTag(original.Tag());
    copy.SetLocalPose(original.LocalPose());
    for (const auto& component : original.Components()) {
        Component& source = *component;
        std::unique_ptr<Component> twin = source.MakeSame();
        if (!twin) {
            Log::Error(std::string("a component class that nobody registered can't be copied: ") +
                       TypeName(typeid(source)));
            continue;
        }
        CopyFields(FieldsOf(source), static_cast<Described*>(twin.get()), static_cast<Described*>(&source));
        // Fields and the enabled state are filled in before AddComponent, which wakes the
        // component.
        twin->SetEnabled(source.IsEnabled());
        twins[source.Serial()] = twin.get();
        copy.AddComponent(std::move(twin));
    }
    for (int i = 0; i < original.ChildCount(); ++i) {
        SceneObject& child = SceneObject::Create(original.Child(i).Name(), &copy);
        // Sets only the child's own switch; the child stays inactive as long as the root of the
        // copy is.
        child.SetActive(original.Child(i).IsSetActive());
        CopyTree(original.Child(i), child, twins);
    }
}

/// Calls the function for all references that the components of the object and its children hold.
void ForEachRefBelow(SceneObject& object, const std::function<void(AnyRef&)>& function)
{
    for (const auto& component : object.Components())
        for (const Field& field : FieldsOf(*component).All()) {
            // Plain fields of other kinds can't hold references and are passed over.
            const bool mayHoldRefs = !field.type->isPlain || field.type->kind == FieldKind::Ref;
            if (mayHoldRefs && !field.isSkipped)
                ForEachRef(*field.type, field.In(static_cast<Described*>(component.get())), function);
        }
    for (int i = 0; i < object.ChildCount(); ++i) ForEachRefBelow(object.Child(i), function);
}

}

SceneObject& SceneObject::Copy(const SceneObject& original, SceneObject* parent, bool keepName)
{
    SceneObject& copy = Create(keepName ? original.m_name : original.m_name + "(Clone)", parent);
    // Inactive until the copy is complete, so that no component starts beside incomplete ones.
    copy.m_isSetActive = copy.m_isActive = false;
    Twins twins;
    CopyTree(original, copy, twins);
    // References to the original's parts now refer to those of the copy.
    ForEachRefBelow(copy, [&](AnyRef& ref) {
        // A reference from one part of the original to another now leads to the matching part of
        // the copy. References to anything outside the original have no twin and stay as they are.
        auto twin = ref.IsSet() ? twins.find(ref.Serial()) : twins.end();
        if (twin != twins.end()) ref = AnyRef(twin->second);
    });
    // Activates the finished tree in one go, if its surroundings are active. If the original is
    // switched off, this changes nothing.
    copy.SetActive(original.m_isSetActive);
    return copy;
}

// --- Pose

void SceneObject::PoseChanged()
{
    // Below a stale object everything is stale already, since computing a child's matrix first
    // refreshes all its ancestors. Without this rule, stopping here would leave outdated matrices
    // below.
    if (m_isWorldStale) return;
    m_isWorldStale = true;
    for (const auto& child : m_children) child->PoseChanged();
}

void SceneObject::SetLocalPose(const Pose& pose)
{
    m_local = pose;
    PoseChanged();
}
void SceneObject::SetLocalPosition(Vec3 position)
{
    m_local.position = position;
    PoseChanged();
}
void SceneObject::SetLocalRotation(Quat rotation)
{
    m_local.rotation = rotation;
    PoseChanged();
}
void SceneObject::SetLocalScale(Vec3 scale)
{
    m_local.scale = scale;
    PoseChanged();
}

// Goes up only as far as the nearest ancestor whose matrix is still valid, and refreshes the stale
// ones on the way back.
const Mat4& SceneObject::LocalToWorld() const
{
    if (m_isWorldStale) {
        m_localToWorld = m_parent ? m_parent->LocalToWorld() * ToMatrix(m_local) : ToMatrix(m_local);
        m_isWorldStale = false;
    }
    return m_localToWorld;
}

// Inverted anew on each call. A scale of 0 on some axis leaves no inverse.
Mat4 SceneObject::WorldToLocal() const { return glm::inverse(LocalToWorld()); }
Vec3 SceneObject::ToWorld(Vec3 localPoint) const { return Vec3(LocalToWorld() * Vec4(localPoint, 1.0f)); }
Vec3 SceneObject::ToLocal(Vec3 worldPoint) const { return Vec3(WorldToLocal() * Vec4(worldPoint, 1.0f)); }

void SceneObject::SetPosition(Vec3 position) { SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position); }
// Multiplied along the parents instead of being read from the matrix, so scale doesn't distort it.
Quat SceneObject::Rotation() const { return m_parent ? m_parent->Rotation() * m_local.rotation : m_local.rotation; }
void SceneObject::SetRotation(Quat rotation)
{
    // Solves parent * local = rotation for the local rotation.
    SetLocalRotation(m_parent ? glm::inverse(m_parent->Rotation()) * rotation : rotation);
}
// A product for each axis that ignores rotations: (2, 1, 1) above (1, 3, 1) gives (2, 3, 1), even
// if the child is turned.
Vec3 SceneObject::WorldScale() const { return m_parent ? m_parent->WorldScale() * m_local.scale : m_local.scale; }
