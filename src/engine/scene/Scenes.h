// Scenes by name: builds, loads and leaves them, and keeps objects that survive a change of scene.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A scene, which owns its root objects.
class Scene
{
public:
    explicit Scene(std::string name) : m_name(std::move(name)) {}
    ~Scene();
    const std::string& Name() const { return m_name; }
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return m_roots; }
    bool IsLoaded() const { return m_isLoaded; }

private:
    friend class SceneObject;
    friend class Moments;
    friend struct SceneDirector;
    void DestroyRoots();
    std::string m_name;
    std::vector<std::unique_ptr<SceneObject>> m_roots;
    bool m_isLoaded = false;
};

enum class LoadMode : int
{
    Single,
    Additive
};

/// A scene that is being loaded. Shared between the loader and the code that asked for it.
struct SceneLoad
{
    std::string name;
    LoadMode mode = LoadMode::Single;
    bool isDone = false;
    bool hasFailed = false; // the scene doesn't exist, or its builder failed
};

namespace Scenes {

/// Creates a scene's content over any number of frames. Objects that it creates land in that scene.
using Builder = std::function<Routine(Scene&)>;
void Register(std::string name, Builder builder);
bool Exists(std::string_view name);

/// Loads a scene. In single mode, every other scene is left once the new one is complete, at the end of a frame.
std::shared_ptr<SceneLoad> Load(std::string_view name, LoadMode mode = LoadMode::Single);
void Unload(std::string_view name);
void UnloadAll();
Scene& Active();
Scene* Find(std::string_view name);
/// Moves an object, with everything below it, to the scene that survives every load.
void KeepAcrossLoads(SceneObject& object);

/// Raised after everything in the scene was created and activated.
Event<Scene&, LoadMode>& Loaded();
Event<Scene&>& Unloaded();

/// Finds active objects only, in every scene; null if there is none. A path such as "Ring/Ropes" may begin anywhere in
/// a tree, "/Ring/Ropes" only at its top.
SceneObject* FindObject(std::string_view nameOrPath);
SceneObject* FindWithTag(std::string_view tag); // At rest: nothing calls this yet
const std::vector<std::unique_ptr<Scene>>& All();
template <class T> T* FindComponent(bool withInactive = false)
{
    for (const auto& scene : All())
        for (const auto& root : scene->Roots())
            if (T* found = root->GetInChildren<T>(withInactive)) return found;
    return nullptr;
}
template <class T> std::vector<T*> FindComponents(bool withInactive = false)
{
    std::vector<T*> found;
    for (const auto& scene : All())
        for (const auto& root : scene->Roots())
            for (T* match : root->GetAllInChildren<T>(withInactive)) found.push_back(match);
    return found;
}

}
