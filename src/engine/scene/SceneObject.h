// A named object in a scene's tree. Its parent, or its scene, owns it; it owns its children and components.
#pragma once

#include "engine/base/MadeClass.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/scene/ComponentCast.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Scene;

class SceneObject final : public Tracked
{
public:
    /// Creates an object at the root of the active scene, or as the last child of `parent`.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    /// A deep copy with "(Clone)" behind its name; shares references to assets and to objects outside the original.
    static SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr, bool keepName = false);
    ~SceneObject() override;

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::string& Tag() const { return m_tag; }
    void SetTag(std::string tag) { m_tag = std::move(tag); }
    /// One of Layers; cameras use it to choose what to draw.
    int Layer() const { return m_layer; }
    void SetLayer(int layer, bool withChildren = false);

    // --- The tree
    SceneObject* Parent() const { return m_parent; }
    Scene& InScene() const { return *m_scene; }
    int ChildCount() const { return static_cast<int>(m_children.size()); }
    SceneObject& Child(int index) const { return *m_children[static_cast<size_t>(index)]; }
    /// Moves the object below another one, or, if `parent` is null, to the root of its scene.
    void SetParent(SceneObject* parent, bool keepWorldPose = true);
    void MoveToRootOf(Scene& scene);
    int SiblingIndex() const;
    void SetSiblingIndex(int index); // At rest: a list whose rows change places
    /// Sorts the children. Those that compare equal keep their order.
    void SortChildren(const std::function<bool(const SceneObject&, const SceneObject&)>& comesFirst);
    /// How often any object was moved within a tree. Cached orders of objects are out of date when this number has
    /// changed.
    static uint32_t MoveCount();
    bool IsBelow(const SceneObject& ancestor) const; // also true if `ancestor` is the object itself
    /// Finds an object by its path, such as "Spine/Chest/Head", even if it is inactive. Null if there is none.
    SceneObject* Find(std::string_view path) const;
    /// Finds an object by its name anywhere below.
    SceneObject* FindDeep(std::string_view name) const;
    std::string Path() const;

    // Whether the object itself is set active, and whether all its ancestors are, too.
    bool IsSetActive() const { return m_isSetActive; }
    bool IsActive() const { return m_isActive; }
    void SetActive(bool active);

    // --- Components
    template <class T> T& Add()
    {
        static_cast<void>(MadeClass::isListed<T>);
        T* added = new T;
        AddComponent(added, []() -> Component* { return new T; });
        return *added;
    }
    Component& AddComponent(std::unique_ptr<Component> component);
    template <class T> T* Get() const
    {
        for (const auto& component : m_components)
            if (T* found = ComponentCast<T>(component.get())) return found;
        return nullptr;
    }
    template <class T> std::vector<T*> GetAll() const
    {
        std::vector<T*> found;
        for (const auto& component : m_components)
            if (T* match = ComponentCast<T>(component.get())) found.push_back(match);
        return found;
    }
    template <class T> T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T> T* GetInParents() const
    {
        for (const SceneObject* at = this; at; at = at->m_parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    /// Searches the object itself first, then everything below it, depth first.
    template <class T> T* GetInChildren(bool withInactive = false) const
    {
        if (!withInactive && !m_isActive) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : m_children)
            if (T* found = child->GetInChildren<T>(withInactive)) return found;
        return nullptr;
    }
    template <class T> std::vector<T*> GetAllInChildren(bool withInactive = false) const
    {
        std::vector<T*> found;
        CollectInChildren(found, withInactive);
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_components; }

    /// Calls the method on every component that lists it; does nothing if none does.
    void Send(std::string_view method);
    void Send(std::string_view method, const Argument& argument);

    // --- Pose
    const Pose& LocalPose() const { return m_local; }
    void SetLocalPose(const Pose& pose);
    Vec3 LocalPosition() const { return m_local.position; }
    void SetLocalPosition(Vec3 position);
    void SetLocalX(float x) { SetLocalPosition({x, m_local.position.y, m_local.position.z}); }
    void SetLocalY(float y) { SetLocalPosition({m_local.position.x, y, m_local.position.z}); }
    Quat LocalRotation() const { return m_local.rotation; }
    void SetLocalRotation(Quat rotation);
    Vec3 LocalScale() const { return m_local.scale; }
    void SetLocalScale(Vec3 scale);
    Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
    void SetPosition(Vec3 position);
    Quat Rotation() const;
    void SetRotation(Quat rotation);
    /// The scale in the world. It is exact unless an ancestor is both turned and scaled unevenly.
    Vec3 WorldScale() const;
    const Mat4& LocalToWorld() const;
    Mat4 WorldToLocal() const;
    Vec3 ToWorld(Vec3 localPoint) const;
    Vec3 ToLocal(Vec3 worldPoint) const;
    /// The direction in which the object faces (local z), in world space.
    Vec3 Forward() const { return Rotation() * Vec3(0.0f, 0.0f, 1.0f); }
    Vec3 Up() const { return Rotation() * Vec3(0.0f, 1.0f, 0.0f); }
    Vec3 Right() const { return Rotation() * Vec3(1.0f, 0.0f, 0.0f); }
    /// Turns to face a point of the world, upright.
    void LookAt(Vec3 worldPoint) { SetRotation(TurnTowards(worldPoint - Position())); }

    /// Destroys the object before the frame is drawn. Until then, it works as before.
    void Destroy();
    /// Destroys the object after `seconds` of scaled time, even if it is inactive.
    void DestroyAfter(float seconds);
    /// Destroys the object at once: every Ref to it reads as absent when this returns. Its memory is freed at the end
    /// of the frame.
    void DestroyNow();

private:
    friend class Scene;
    friend class Component;
    friend class Moments;
    SceneObject(std::string name, Scene& scene, SceneObject* parent);
    template <class T> void CollectInChildren(std::vector<T*>& found, bool withInactive) const
    {
        if (!withInactive && !m_isActive) return;
        for (const auto& component : m_components)
            if (T* match = ComponentCast<T>(component.get())) found.push_back(match);
        for (const auto& child : m_children) child->CollectInChildren(found, withInactive);
    }
    void AddComponent(Component* component, Component* (*makeSame)());
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> Detach();
    void MoveToScene(Scene& scene);
    void PoseChanged();
    void UpdateActivity();

    std::string m_name;
    std::string m_tag;
    Scene* m_scene;
    SceneObject* m_parent;
    std::vector<std::unique_ptr<SceneObject>> m_children;
    std::vector<std::unique_ptr<Component>> m_components;
    int m_layer = 0;
    bool m_isSetActive = true;
    bool m_isActive = false;
    bool m_isGoing = false; // whether the object's destruction has begun
    Pose m_local;
    mutable Mat4 m_localToWorld{1.0f};
    mutable bool m_isWorldStale = true; // if set, the world poses of everything below are out of date, too
};

template <class T> T* Component::Get() const { return Object().Get<T>(); }
