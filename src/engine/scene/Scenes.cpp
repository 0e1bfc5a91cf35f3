/*
 * Keeps the list of scenes and takes a new one through building, entry and removal. Load starts a
 * routine on a director object in the kept scene; that routine adds an unloaded scene, waits for
 * its builder, then enters it, which in single mode removes the loaded others before the new roots
 * are activated. One shared State holds the list and the active scene, and while a builder runs it
 * redirects new objects to the scene under construction. The searches at the end walk the same
 * list.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/program/Log.h"
#include "engine/scene/Loop.h"
#include "engine/scene/LoopClock.h"
#include "engine/scene/Moments.h"
#include "engine/scene/Routines.h"

#include <algorithm>
#include <map>

/// The component that loads scenes. It lives in the scene that is kept across all loads.
struct SceneDirector : Component
{
    static std::unique_ptr<Scene> Make(std::string name, bool isLoaded);
    static void Remove(Scene& scene);
    static void Clear(Scene& scene) { scene.DestroyRoots(); }
    static void Enter(Scene& scene, LoadMode mode);
    static Routine Run(std::shared_ptr<SceneLoad> load, Scenes::Builder builder);
};

namespace {

struct State
{
    std::vector<std::unique_ptr<Scene>> scenes; // all scenes; the first one is kept across all loads
    std::map<std::string, Scenes::Builder, std::less<>> builders;
    Scene* active = nullptr;
    Scene* building = nullptr; // the scene whose builder is running, which receives all new objects
    bool hadFirstScene = false;
    Event<Scene&, LoadMode> loaded;
    Event<Scene&> unloaded;
};
State& Get()
{
    // Built through `made`, because calling Get() in here would re-enter the initialiser. The
    // state is left on the heap, so it is still there while other statics are destroyed at exit.
    static State* state = [] {
        auto* made = new State;
        // The kept scene has to be first: entering, unloading and KeepAcrossLoads recognise it by
        // its position alone.
        made->scenes.push_back(SceneDirector::Make("Kept", true));
        // An unnamed scene gives objects a home before the first load. It counts as loaded, so the
        // first single load removes it.
        made->scenes.push_back(SceneDirector::Make("", true));
        made->active = made->scenes.back().get();
        return made;
    }();
    return *state;
}

/// Runs a builder's routine so that everything it creates belongs to its scene.
class BuilderBody : public Resumable
{
public:
    BuilderBody(Scene& scene, Routine builder, std::shared_ptr<SceneLoad> load)
        : m_scene(scene), m_builder(MakeResumable(std::move(builder))), m_load(std::move(load))
    {}
    Wait Resume() override
    {
        // Set for each resume rather than for the whole build, since other code runs between two
        // waits and its objects belong elsewhere. The destructor puts the outer scene back even
        // when the builder throws.
        struct Restore
        {
            Scene* outer;
            ~Restore() { Get().building = outer; }
        } restore{std::exchange(Get().building, &m_scene)};
        try {
            return m_builder->Resume();
        } catch (...) {
            m_load->hasFailed = true;
            throw;
        }
    }
    bool IsConditionMet() override { return m_builder->IsConditionMet(); }

private:
    Scene& m_scene;
    std::shared_ptr<Resumable> m_builder;
    std::shared_ptr<SceneLoad> m_load;
};

SceneDirector& Director()
{
    static Ref<SceneDirector> director;
    // The Ref reads as absent once the object was destroyed, for example by UnloadAll, and then a
    // new director is made. It is moved to the kept scene because a single load would otherwise
    // destroy it while it runs that load.
    if (!director) {
        SceneObject& object = SceneObject::Create("Scenes");
        Scenes::KeepAcrossLoads(object);
        director = object.Add<SceneDirector>();
    }
    return *director;
}

}

Scene::~Scene() { DestroyRoots(); }

void Scene::DestroyRoots()
{
    // Leaves out an object that is being destroyed already, and whose handlers have led to this call.
    auto isStaying = [](const std::unique_ptr<SceneObject>& root) { return !root->m_isGoing; };
    // Searches afresh in each round, since handlers may change the roots. Roots A, B, C go in the
    // order C, B, A.
    for (;;) {
        auto last = std::find_if(m_roots.rbegin(), m_roots.rend(), isStaying);
        if (last == m_roots.rend()) return;
        (*last)->DestroyNow();
    }
}

std::unique_ptr<Scene> SceneDirector::Make(std::string name, bool isLoaded)
{
    auto scene = std::make_unique<Scene>(std::move(name));
    scene->m_isLoaded = isLoaded;
    return scene;
}

void SceneDirector::Remove(Scene& scene)
{
    // The leading `::` is needed: plain Get would find the component's member template.
    State& state = ::Get();
    // The objects go while the scene is still listed and loaded, so their last handlers can find
    // it. The event follows while the scene itself still exists.
    scene.DestroyRoots();
    scene.m_isLoaded = false;
    state.unloaded.Raise(scene);
    if (state.active == &scene) state.active = state.scenes.front().get();
    // Looked up only after the handlers above have run, as they may have changed the list and made
    // an earlier iterator invalid.
    auto self =
        std::find_if(state.scenes.begin(), state.scenes.end(), [&](auto& other) { return other.get() == &scene; });
    Moments::DestroyScene(std::move(*self));
    state.scenes.erase(self);
}

void SceneDirector::Enter(Scene& scene, LoadMode mode)
{
    State& state = ::Get();
    if (mode == LoadMode::Single) {
        // Gathered first because Remove erases from the list. Index 0 is the kept scene, and the
        // new scene isn't marked as loaded yet, so neither is among them; scenes still being built
        // stay as well.
        std::vector<Scene*> leaving;
        for (size_t i = 1; i < state.scenes.size(); ++i)
            if (state.scenes[i]->m_isLoaded) leaving.push_back(state.scenes[i].get());
        // Switched before the old scenes go, so that Remove doesn't fall back to the kept scene
        // and objects created by last handlers land in the new one.
        state.active = &scene;
        LoopClock::EnterScene();
        for (Scene* left : leaving) Remove(*left);
    }
    scene.m_isLoaded = true;
    // A separate list, so handlers that add or move roots during activation don't disturb the loop
    // over them.
    std::vector<SceneObject*> roots;
    for (const auto& root : scene.m_roots)
        if (root->IsSetActive() && !root->IsActive()) roots.push_back(root.get());
    Moments::Activate(roots);
    state.loaded.Raise(scene, mode);
    if (!std::exchange(state.hadFirstScene, true)) Loop::AfterFirstScene().Raise();
}

// Both parameters are taken by value, because the coroutine outlives the call to Load and the
// registered builder may be replaced meanwhile.
Routine SceneDirector::Run(std::shared_ptr<SceneLoad> load, Scenes::Builder builder)
{
    State& state = ::Get();
    state.scenes.push_back(Make(load->name, false));
    // Stays valid across the waits even if the list grows, as the list holds pointers.
    Scene& scene = *state.scenes.back();
    co_await Routines::Start(Director(), std::make_shared<BuilderBody>(scene, builder(scene), load),
                             "build " + load->name);
    // The code that asked for the new scene finishes its frame in the old one.
    if (state.hadFirstScene && load->mode == LoadMode::Single) co_await EndOfFrame();
    Enter(scene, load->mode);
    // Set last: whoever polls it finds the scene active and the loaded handlers finished.
    load->isDone = true;
}

// Registering a name again replaces its builder.
void Scenes::Register(std::string name, Builder builder) { Get().builders[std::move(name)] = std::move(builder); }
bool Scenes::Exists(std::string_view name) { return Get().builders.find(name) != Get().builders.end(); }

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name, LoadMode mode)
{
    auto load = std::make_shared<SceneLoad>();
    load->name = name;
    load->mode = mode;
    auto builder = Get().builders.find(name);
    if (builder == Get().builders.end()) {
        Log::Error("there is no scene named " + std::string(name));
        // Marked as done too, so that code waiting for the load doesn't wait forever.
        load->isDone = load->hasFailed = true;
        return load;
    }
    if (!Get().hadFirstScene) Loop::BeforeFirstScene().Raise();
    Director().StartRoutine(SceneDirector::Run(load, builder->second));
    return load;
}

void Scenes::Unload(std::string_view name)
{
    // Find sees loaded scenes only, so an unknown name or a scene still being built is left alone.
    Scene* scene = Find(name);
    if (scene && scene != Get().scenes.front().get()) SceneDirector::Remove(*scene);
}

void Scenes::UnloadAll()
{
    // Objects that survive loads go last: the others may still use them in their last handlers.
    auto& scenes = Get().scenes;
    while (scenes.size() > 1) SceneDirector::Remove(*scenes.back());
    // The kept scene loses its objects but stays in the list.
    SceneDirector::Clear(*scenes.front());
}

Scene& Scenes::Active() { return Get().building ? *Get().building : *Get().active; }

Scene* Scenes::Find(std::string_view name)
{
    for (const auto& scene : Get().scenes)
        if (scene->IsLoaded() && scene->Name() == name) return scene.get();
    return nullptr;
}

void Scenes::KeepAcrossLoads(SceneObject& object) { object.MoveToRootOf(*Get().scenes.front()); }

Event<Scene&, LoadMode>& Scenes::Loaded() { return Get().loaded; }
Event<Scene&>& Scenes::Unloaded() { return Get().unloaded; }
const std::vector<std::unique_ptr<Scene>>& Scenes::All() { return Get().scenes; }

/// Searches the active objects of every scene, depth first, until `matches` returns true.
static SceneObject* Search(const std::function<bool(SceneObject&)>& matches)
{
    // Takes itself as `self` because a lambda can't name itself. An inactive object hides its
    // whole subtree.
    auto below = [&](auto&& self, SceneObject& object) -> SceneObject* {
        if (!object.IsActive()) return nullptr;
        if (matches(object)) return &object;
        for (int i = 0; i < object.ChildCount(); ++i)
            if (SceneObject* found = self(self, object.Child(i))) return found;
        return nullptr;
    };
    for (const auto& scene : Scenes::All())
        for (const auto& root : scene->Roots())
            if (SceneObject* found = below(below, *root)) return found;
    return nullptr;
}

/// Whether the object's path ends with `path`. Compares the names from the last one up the tree.
static bool EndsPath(const SceneObject& object, std::string_view path)
{
    // For "Ring/Ropes" the object must be named "Ropes" and its parent "Ring"; what lies above
    // doesn't matter. "/Ring/Ropes" shrinks to "/Ring", whose slash at 0 demands an object without
    // a parent. Without a slash, npos + 1 wraps to 0 and the whole text is compared.
    size_t slash = path.rfind('/');
    if (object.Name() != path.substr(slash + 1)) return false;
    if (slash == std::string_view::npos) return true;
    return slash == 0 ? !object.Parent() : object.Parent() && EndsPath(*object.Parent(), path.substr(0, slash));
}

SceneObject* Scenes::FindObject(std::string_view nameOrPath)
{
    return Search([&](SceneObject& object) { return EndsPath(object, nameOrPath); });
}

SceneObject* Scenes::FindWithTag(std::string_view tag)
{
    return Search([&](SceneObject& object) { return object.Tag() == tag; });
}
