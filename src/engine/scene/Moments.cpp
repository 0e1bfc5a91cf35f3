#include "engine/scene/Moments.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

namespace {

struct Listed
{
    int order;
    uint32_t serial;
    Component* component;
    bool operator<(const Listed& other) const
    {
        return order != other.order ? order < other.order : serial < other.serial;
    }
};

struct State
{
    std::vector<Listed> listed;                  // sorted; those deactivated meanwhile leave at the end of the frame
    std::vector<Listed> newcomers;               // activated since the last phase began
    std::vector<Listed> unstarted;               // those of them that wait for OnStarted
    std::vector<std::vector<Component*>> rounds; // one buffer per nested phase, kept for the next time
    size_t depth = 0;
    std::vector<AnyRef> doomed;
    std::vector<std::unique_ptr<SceneObject>> deadObjects;
    std::vector<std::unique_ptr<Component>> deadComponents;
    int memoryHolds = 0;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

/// An absent reference ends only this component's moment.
template <class Function> void Guarded(Component& component, Function function)
{
    try {
        function();
    } catch (const Missing& missing) {
        std::string where = component.IsDestroyed() ? "(destroyed)" : component.Object().Path();
        Log::Exception(missing.what(), "in " + where + " (" + TypeName(typeid(component)) + ")");
    }
}

void Collect(SceneObject& object, std::vector<Component*>& into)
{
    for (const auto& component : object.Components()) into.push_back(component.get());
    for (int i = 0; i < object.ChildCount(); ++i) Collect(object.Child(i), into);
}
std::vector<Component*> AllBelow(SceneObject& root)
{
    std::vector<Component*> all;
    Collect(root, all);
    return all;
}

void AdmitNewcomers()
{
    State& state = Get();
    if (state.newcomers.empty()) return;
    std::sort(state.newcomers.begin(), state.newcomers.end());
    auto middle = static_cast<std::ptrdiff_t>(state.listed.size());
    state.listed.insert(state.listed.end(), state.newcomers.begin(), state.newcomers.end());
    std::inplace_merge(state.listed.begin(), state.listed.begin() + middle, state.listed.end());
    state.unstarted.insert(state.unstarted.end(), state.newcomers.begin(), state.newcomers.end());
    state.newcomers.clear();
}

/// Calls those listed when the round begins; phases may nest, since a fixed step can be called from anywhere.
template <class Function> void ForAll(Function function)
{
    State& state = Get();
    AdmitNewcomers();
    if (state.rounds.size() == state.depth) state.rounds.emplace_back();
    std::vector<Component*> round = std::move(state.rounds[state.depth]);
    round.clear();
    for (const Listed& listed : state.listed) round.push_back(listed.component);
    ++state.depth;
    for (Component* component : round) Guarded(*component, [&] { function(*component); });
    --state.depth;
    state.rounds[state.depth] = std::move(round);
}

}

void Moments::Activate(SceneObject& root)
{
    auto mark = [](auto&& self, SceneObject& object) -> void {
        object.m_isActive = true;
        for (const auto& child : object.m_children)
            if (child->m_isSetActive) self(self, *child);
    };
    mark(mark, root);
    for (Component* component : AllBelow(root)) Wake(*component);
}

void Moments::Deactivate(SceneObject& root)
{
    auto mark = [](auto&& self, SceneObject& object) -> void {
        object.m_isActive = false;
        for (const auto& child : object.m_children)
            if (child->m_isActive) self(self, *child);
    };
    mark(mark, root);
    for (Component* component : AllBelow(root)) {
        if (component->m_object->m_isActive) continue; // a handler switched it on again
        Sleep(*component);
        Routines::StopAll(*component);
    }
}

void Moments::Wake(Component& component)
{
    auto mayWake = [&] { return !component.IsDestroyed() && component.m_object->m_isActive; };
    if (!mayWake()) return;
    if (!component.m_wasCreated) {
        component.m_wasCreated = true;
        Guarded(component, [&] { component.OnCreated(); });
        if (!mayWake()) return;
    }
    if (!component.m_isEnabled || component.m_wasActivated) return;
    component.m_wasActivated = true;
    Listed entry{component.ExecutionOrder(), component.Serial(), &component};
    if (!component.m_isListed)
        Get().newcomers.push_back(entry);
    else if (!component.m_wasStarted)
        Get().unstarted.push_back(entry); // it was switched off when the others started
    component.m_isListed = true;
    Guarded(component, [&] { component.OnActivated(); });
}

void Moments::Sleep(Component& component)
{
    if (!component.m_wasActivated) return;
    component.m_wasActivated = false;
    Guarded(component, [&] { component.OnDeactivated(); });
}

void Moments::StartNewcomers()
{
    // Starting one may activate others, which also start before the phase begins.
    for (AdmitNewcomers(); !Get().unstarted.empty(); AdmitNewcomers()) {
        std::vector<Listed> starting = std::exchange(Get().unstarted, {});
        std::sort(starting.begin(), starting.end());
        for (const Listed& listed : starting) {
            Component& component = *listed.component;
            if (!component.m_wasActivated || component.m_wasStarted) continue;
            component.m_wasStarted = true;
            Guarded(component, [&] { component.OnStarted(); });
        }
    }
}

void Moments::FixedStep()
{
    ForAll([](Component& component) {
        if (component.m_wasActivated && component.m_wasStarted) component.OnFixedStep();
    });
}
void Moments::Frame()
{
    ForAll([](Component& component) {
        if (component.m_wasActivated && component.m_wasStarted) component.OnFrame();
    });
}
void Moments::LateFrame()
{
    ForAll([](Component& component) {
        if (component.m_wasActivated && component.m_wasStarted) component.OnLateFrame();
    });
}
void Moments::Pause(bool isPaused)
{
    ForAll([&](Component& component) {
        if (component.m_wasActivated) component.OnPause(isPaused);
    });
}
void Moments::Focus(bool hasFocus)
{
    ForAll([&](Component& component) {
        if (component.m_wasActivated) component.OnFocus(hasFocus);
    });
}
void Moments::Quit()
{
    ForAll([](Component& component) {
        if (component.m_wasActivated) component.OnQuit();
    });
}

void Moments::DestroyLater(const Tracked& target) { Get().doomed.emplace_back(&target); }

void Moments::DestroyNow(SceneObject& object)
{
    if (object.IsDestroyed() || object.m_isGoing) return;
    object.m_isGoing = true;
    if (object.m_isActive) Deactivate(object);
    for (Component* component : AllBelow(object)) {
        Routines::StopAll(*component);
        if (component->m_wasCreated && !component->IsDestroyed())
            Guarded(*component, [&] { component->OnDestroyed(); });
    }
    Forget(object);
    Get().deadObjects.push_back(object.Detach());
}

void Moments::Forget(SceneObject& root)
{
    for (const auto& component : root.m_components) {
        Routines::CancelCalls(*component);
        component->ForgetRefs();
    }
    for (const auto& child : root.m_children) Forget(*child);
    root.ForgetRefs();
}

void Moments::DestroyNow(Component& component)
{
    auto& siblings = component.m_object->m_components;
    auto self = std::find_if(siblings.begin(), siblings.end(), [&](auto& other) { return other.get() == &component; });
    if (component.IsDestroyed() || self == siblings.end()) return;
    // It leaves the list first, so that its own moments can't destroy it a second time.
    std::unique_ptr<Component> dead = std::move(*self);
    siblings.erase(self);
    Sleep(component);
    Routines::StopAll(component);
    Routines::CancelCalls(component);
    if (component.m_wasCreated) Guarded(component, [&] { component.OnDestroyed(); });
    component.ForgetRefs();
    Get().deadComponents.push_back(std::move(dead));
}

void Moments::EndOfFrame()
{
    State& state = Get();
    while (!state.doomed.empty()) {
        std::vector<AnyRef> doomed = std::move(state.doomed);
        state.doomed.clear();
        for (AnyRef& ref : doomed) {
            Tracked* target = ref.Target();
            if (auto* object = dynamic_cast<SceneObject*>(target))
                DestroyNow(*object);
            else if (auto* component = dynamic_cast<Component*>(target))
                DestroyNow(*component);
        }
    }
    auto hasLeft = [](Listed& listed) {
        if (listed.component->m_wasActivated) return false;
        listed.component->m_isListed = false;
        return true;
    };
    std::erase_if(state.listed, hasLeft);
    std::erase_if(state.newcomers, hasLeft);
    std::erase_if(state.unstarted, hasLeft);
    if (state.memoryHolds > 0) return;
    auto objects = std::move(state.deadObjects);
    auto components = std::move(state.deadComponents);
    state.deadObjects.clear();
    state.deadComponents.clear();
}

void Moments::HoldMemory(int change) { Get().memoryHolds += change; }
