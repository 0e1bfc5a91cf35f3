/*
 * Calls the handlers of components and carries out destruction in stages. Wake puts a component
 * among the newcomers, StartNewcomers gives it its OnStarted, and ForAll calls it in each phase,
 * in sorted order. Being in a list isn't enough to be called: the component's flags decide. What
 * is destroyed gets its last handlers first and then waits among the dead until EndOfFrame, so
 * that the plain pointers in the lists and in running phases stay valid until then.
 */
#include "engine/scene/Moments.h"

#include "engine/base/TypeName.h"
#include "engine/base/program/Guarded.h"
#include "engine/base/program/TimeScope.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

namespace {

// An entry with its sort key. Equal orders are decided by the serial: order 0 with serial 7 comes
// before order 0 with serial 9, and both come before order 1 with serial 3.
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

struct Lists
{
    // components that are called in each frame, in this order; those that were deactivated leave the list at the end of
    // the frame
    std::vector<Listed> listed;
    std::vector<Listed> newcomers; // components that were activated since the last phase began
    std::vector<Listed> unstarted; // listed components that haven't had their OnStarted yet
    // for each running phase, the components that it calls: one phase may run inside another
    std::vector<std::vector<Component*>> rounds;
    // How many phases are running, one inside another; also the index in rounds for the next one.
    size_t depth = 0;
    // References instead of pointers, since a target may be destroyed in another way before its
    // turn.
    std::vector<AnyRef> doomed;
    std::vector<std::unique_ptr<SceneObject>> deadObjects;
    std::vector<std::unique_ptr<Component>> deadComponents;
    std::vector<std::unique_ptr<Scene>> deadScenes;
    // While this is above 0, EndOfFrame frees nothing.
    int memoryHolds = 0;
};
Lists& Kept()
{
    static Lists* state = new Lists;
    return *state;
}

// Runs one handler under Guarded, with a text that tells where it happened. A handler may destroy
// its own component, so the text asks for the object's path only if the component isn't destroyed.
template <class Function> void GuardedMoment(Component& component, Function function)
{
    Guarded([&] { function(component); },
            [&] {
                std::string where = component.IsDestroyed() ? "(destroyed)" : component.Object().Path();
                return "in " + where + " (" + TypeName(typeid(component)) + ")";
            });
}

// Goes down the tree, parents before children. The result is a copy, so handlers may change the
// tree while the caller goes through it.
void Collect(SceneObject& object, std::vector<Component*>& into)
{
    for (const auto& component : object.Components()) into.push_back(component.get());
    for (int i = 0; i < object.ChildCount(); ++i) Collect(object.Child(i), into);
}

// Moves the newcomers into the sorted list. Only they are sorted, then both sorted parts are
// merged: orders 0, 5 with newcomers 3, 1 become 0, 5, 1, 3 with the border at 2, and then 0, 1,
// 3, 5. The newcomers also join those that wait for OnStarted.
void AdmitNewcomers()
{
    Lists& state = Kept();
    if (state.newcomers.empty()) return;
    std::sort(state.newcomers.begin(), state.newcomers.end());
    auto middle = static_cast<std::ptrdiff_t>(state.listed.size());
    state.listed.insert(state.listed.end(), state.newcomers.begin(), state.newcomers.end());
    std::inplace_merge(state.listed.begin(), state.listed.begin() + middle, state.listed.end());
    state.unstarted.insert(state.unstarted.end(), state.newcomers.begin(), state.newcomers.end());
    state.newcomers.clear();
}

/// Calls the function for components that are listed when the phase begins. Phases may nest, since a fixed step can run
/// at any time.
template <class Function> void ForAll(Function function)
{
    Lists& state = Kept();
    AdmitNewcomers();
    if (state.rounds.size() == state.depth) state.rounds.emplace_back();
    // Taken out of rounds while in use, since a nested phase may enlarge rounds and so move its
    // elements. It is put back at the end to reuse its memory.
    std::vector<Component*> round = std::move(state.rounds[state.depth]);
    round.clear();
    // The loop below needs this copy, because a nested phase may insert into the list.
    for (const Listed& listed : state.listed) round.push_back(listed.component);
    ++state.depth;
    for (Component* component : round) GuardedMoment(*component, function);
    --state.depth;
    state.rounds[state.depth] = std::move(round);
}

}

/// All components below the objects in the order in which they are called: by execution order, then down the tree.
std::vector<Component*> Moments::AllBelow(const std::vector<SceneObject*>& roots)
{
    std::vector<Component*> all;
    for (SceneObject* root : roots) Collect(*root, all);
    auto comesFirst = [](const Component* a, const Component* b) { return a->m_order < b->m_order; };
    // A stable sort keeps the order of the tree among equals: 0, 0, -1 becomes -1, 0, 0 with the
    // two zeros as they were.
    if (!std::is_sorted(all.begin(), all.end(), comesFirst)) std::stable_sort(all.begin(), all.end(), comesFirst);
    return all;
}

// Marks all objects before it wakes the first component, so that handlers find the whole tree
// active. Children that are switched off themselves stay inactive with all below them, and Wake
// turns their components away.
void Moments::Activate(const std::vector<SceneObject*>& roots)
{
    auto mark = [](auto&& self, SceneObject& object) -> void {
        object.m_isActive = true;
        for (const auto& child : object.m_children)
            if (child->m_isSetActive) self(self, *child);
    };
    for (SceneObject* root : roots) mark(mark, *root);
    for (Component* component : AllBelow(roots)) Wake(*component);
}

// Clears the marks of the whole tree before the first handler runs. Routines are stopped even for
// components that weren't activated, for which Sleep does nothing.
void Moments::Deactivate(SceneObject& root)
{
    auto mark = [](auto&& self, SceneObject& object) -> void {
        object.m_isActive = false;
        for (const auto& child : object.m_children)
            if (child->m_isActive) self(self, *child);
    };
    mark(mark, root);
    for (Component* component : AllBelow({&root})) {
        if (component->m_object->m_isActive) continue; // a handler has activated the object again
        Sleep(*component);
        Routines::StopBegun(*component);
    }
}

// Brings a component as far as its state allows. OnCreated needs only an active object, so a
// disabled component gets it too; OnActivated also needs the component to be enabled. Each flag is
// set before its handler runs, so that a nested call doesn't repeat the handler.
void Moments::Wake(Component& component)
{
    auto mayWake = [&] { return !component.m_isGoing && component.m_object->m_isActive; };
    if (!mayWake()) return;
    if (!component.m_wasCreated) {
        component.m_wasCreated = true;
        GuardedMoment(component, [](Component& created) { created.OnCreated(); });
        // OnCreated may have destroyed the component or deactivated its object.
        if (!mayWake()) return;
    }
    if (!component.m_isEnabled || component.m_wasActivated) return;
    component.m_wasActivated = true;
    Listed entry{component.m_order, component.Serial(), &component};
    // A component that was deactivated and activated again in the same frame is still listed, and
    // a second entry would have it called twice in each phase.
    if (!component.m_isListed)
        Kept().newcomers.push_back(entry);
    else if (!component.m_wasStarted)
        Kept().unstarted.push_back(entry); // the component was inactive when the others got their OnStarted
    component.m_isListed = true;
    GuardedMoment(component, [](Component& activated) { activated.OnActivated(); });
}

// Leaves the component in the lists, which may be in use; phases skip it by its flag, and
// EndOfFrame removes the entry.
void Moments::Sleep(Component& component)
{
    if (!component.m_wasActivated) return;
    component.m_wasActivated = false;
    GuardedMoment(component, [](Component& deactivated) { deactivated.OnDeactivated(); });
}

void Moments::StartNewcomers()
{
    // OnStarted may activate more components, which also start before the phase begins.
    for (AdmitNewcomers(); !Kept().unstarted.empty(); AdmitNewcomers()) {
        // The list is taken away before the loop, since an OnStarted may add to it by waking other
        // components.
        std::vector<Listed> starting = std::exchange(Kept().unstarted, {});
        std::sort(starting.begin(), starting.end());
        for (const Listed& listed : starting) {
            Component& component = *listed.component;
            // A component that was deactivated before its turn is dropped here, and Wake lists it
            // again later. One that came back in the meantime can have two entries; the second is
            // skipped.
            if (!component.m_wasActivated || component.m_wasStarted) continue;
            component.m_wasStarted = true;
            GuardedMoment(component, [](Component& started) { started.OnStarted(); });
        }
    }
}

void Moments::FixedStep()
{
    TimeScope scope("Components");
    ForAll([](Component& component) {
        // A component activated since StartNewcomers, for example by BeforeFixedStep, is listed
        // but not started. It has to wait for its OnStarted.
        if (component.m_wasActivated && component.m_wasStarted) component.OnFixedStep();
    });
}
void Moments::Frame()
{
    TimeScope scope("Components");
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
        // Unlike the phases of a frame, this also reaches components that haven't had their
        // OnStarted yet; the same goes for Focus and Quit.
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

void Moments::DestroyLater(const Tracked& target) { Kept().doomed.emplace_back(&target); }

/// Calls the component's last handlers. This happens only once, even if they destroy the component again.
void Moments::CallLastHandlers(Component& component)
{
    // From here on, Wake refuses the component, so no handler can bring it back.
    component.m_isGoing = true;
    Routines::StopAll(component);
    // A component that never had its OnCreated gets no OnDestroyed either.
    if (std::exchange(component.m_wasCreated, false))
        GuardedMoment(component, [](Component& destroyed) { destroyed.OnDestroyed(); });
}

// Destroys an object with all below it: every OnDeactivated comes before the first OnDestroyed.
// The object is detached last, so the handlers still find it in its place in the tree, and its
// memory stays until EndOfFrame.
void Moments::DestroyNow(SceneObject& object)
{
    // A handler may destroy the object again while this is under way.
    if (object.IsDestroyed() || object.m_isGoing) return;
    object.m_isGoing = true;
    if (object.m_isActive) Deactivate(object);
    for (Component* component : AllBelow({&object}))
        if (component->m_object->IsBelow(object))
            CallLastHandlers(*component); // a handler may have moved some objects elsewhere; their components live on
    Forget(object);
    Kept().deadObjects.push_back(object.Detach());
}

// Runs after the last handlers, since these may have asked for new delayed calls. It follows the
// tree as they left it, so objects that were moved elsewhere are spared.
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
    // Takes the component off the list first, so that its own handlers can't destroy it a second time.
    std::unique_ptr<Component> dead = std::move(*self);
    siblings.erase(self);
    // Set before Sleep, so that OnDeactivated can't activate the component again.
    component.m_isGoing = true;
    Sleep(component);
    CallLastHandlers(component);
    Routines::CancelCalls(component);
    component.ForgetRefs();
    Kept().deadComponents.push_back(std::move(dead));
}

// Only takes over the scene; EndOfFrame frees it.
void Moments::DestroyScene(std::unique_ptr<Scene> scene) { Kept().deadScenes.push_back(std::move(scene)); }

void Moments::DestroyDoomed()
{
    // Handlers may doom more objects, which go into the emptied list and are destroyed in the next
    // round, until none are left.
    while (!Kept().doomed.empty()) {
        std::vector<AnyRef> doomed = std::move(Kept().doomed);
        Kept().doomed.clear();
        for (AnyRef& ref : doomed) {
            // If this is null, both casts give null and the entry is skipped.
            Tracked* target = ref.Target();
            if (auto* object = dynamic_cast<SceneObject*>(target))
                DestroyNow(*object);
            else if (auto* component = dynamic_cast<Component*>(target))
                DestroyNow(*component);
        }
    }
}

void Moments::EndOfFrame()
{
    DestroyDoomed();
    Lists& state = Kept();
    // Clearing m_isListed lets Wake list the component anew when it is activated again.
    auto hasLeft = [](Listed& listed) {
        if (listed.component->m_wasActivated) return false;
        listed.component->m_isListed = false;
        return true;
    };
    // Has to happen before the dead are freed, because the entries are plain pointers to
    // components.
    std::erase_if(state.listed, hasLeft);
    std::erase_if(state.newcomers, hasLeft);
    std::erase_if(state.unstarted, hasLeft);
    if (state.memoryHolds > 0) return;
    auto scenes = std::move(state.deadScenes); // scenes are freed last, since objects point to their scene
    // Local variables are destroyed in reverse order: components, then objects, then scenes. The
    // kept lists are already empty by then, so whatever a destructor adds to them waits for the
    // next call.
    auto objects = std::move(state.deadObjects);
    auto components = std::move(state.deadComponents);
    state.deadObjects.clear();
    state.deadComponents.clear();
    state.deadScenes.clear();
}

void Moments::HoldMemory(int change) { Kept().memoryHolds += change; }
