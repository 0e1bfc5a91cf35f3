/*
 * Keeps the started routines and the delayed calls in two lists and moves them on whenever the
 * frame loop calls AfterFrame, AfterFixedStep or AtEndOfFrame. Advance runs a routine to its next
 * wait and Rest records that wait; later passes in AdvanceRested ask IsRested whether it is over.
 * A routine that ends or is stopped goes through End, which drops its body and at once advances
 * the routines that waited for it. An entry without a body counts as ended, but stays listed until
 * no pass is running. Both lists take ids from one rising counter and only append, so they stay
 * sorted and can be searched by bisection.
 */
#include "engine/scene/Routines.h"

#include "engine/base/Fields.h"
#include "engine/base/Flow.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <vector>

/// Runs a coroutine and the routines it awaits, innermost first.
class CoroutineBody : public Resumable
{
public:
    // The routine must not be empty, since its frame is used here. The promise keeps a pointer to
    // m_place, so this object must stay at its address; MakeResumable therefore builds it directly
    // in its shared_ptr.
    explicit CoroutineBody(Routine routine) : m_routine(std::move(routine))
    {
        m_place.innermost = m_routine.m_frame;
        m_routine.m_frame.promise().place = &m_place;
    }
    Wait Resume() override
    {
        // Each wait overwrites this through the promise's place, so it is still Done afterwards
        // only if the outermost coroutine ran to its end.
        m_place.wait = Wait::Done();
        // A failure that is already set here comes from IsConditionMet; the coroutine is then not
        // resumed again.
        if (!m_place.failure) m_place.innermost.resume();
        // Inner failures are rethrown in the awaiting coroutine first, so only what the outermost
        // one didn't catch arrives here.
        if (m_place.failure) std::rethrow_exception(std::exchange(m_place.failure, nullptr));
        return m_place.wait;
    }
    /// Whether the routine may go on. If its condition throws an exception, the routine ends.
    bool IsConditionMet() override
    {
        try {
            return (*m_place.condition)();
        } catch (...) {
            // Returning true makes the pass call Advance, so that Resume throws the stored
            // exception inside Advance's try block and not in the middle of the pass.
            m_place.failure = std::current_exception();
            return true;
        }
    }

private:
    Routine m_routine;
    Routine::Place m_place;
};

namespace Routines {
namespace {

struct Entry
{
    uint64_t id;
    Ref<Component> owner;
    std::string name;
    std::shared_ptr<Resumable> body; // empty once the routine has ended
    Flow::Scope scope;
    Wait wait;
    // On the clock of Time::Now() for Seconds and of Time::RealSinceStart() for RealSeconds; other
    // waits leave it as it was.
    double wakeTime = 0.0;
    int restedInFrame = 0;
    // The pass that was current when the wait began. A pass skips entries with its own number or a
    // later one, so a routine that End has advanced during a loop isn't resumed again by the same
    // loop.
    uint64_t restedInPass = 0;
    bool hasBegun = true; // false while the routine waits for its owner's object to be activated
    // True while Resume is on the call stack. It keeps End from freeing a running coroutine and
    // passes from entering it twice.
    bool isRunning = false;
    bool isStopped = false;
};
using EntryPtr = std::shared_ptr<Entry>;

struct DelayedCall
{
    uint64_t id;
    Ref<Component> owner;
    std::string method; // name of the method, or of the action
    double time;
    float repeatSeconds;
    // If set, this is called instead of the method.
    Action action = {};
};

struct State
{
    std::vector<EntryPtr> entries;
    std::vector<DelayedCall> calls; // delayed calls, in order of their ids
    uint64_t lastId = 0;
    uint64_t pass = 0; // how many loops over the routines have begun so far
    int depth = 0;     // how many loops over the routines are running; routines are only removed while there are none
};
State& Get()
{
    // Never deleted, so it can still be used while static objects are destroyed at exit.
    static State* state = new State;
    return *state;
}

void Advance(const EntryPtr& entry);

/// Frees the routine's locals and resumes the routine that awaits it.
void End(const EntryPtr& entry)
{
    // For a running routine this mark is all that happens now: Advance sees it once Resume
    // returns, and calls End again.
    entry->isStopped = true;
    // a routine that has ended itself is still running here: it is freed when it reaches its next wait
    if (entry->isRunning || !entry->body) return;
    {
        // destructors of the routine's locals may need the log scope in which they were made
        Flow::Within flow(entry->scope);
        // The entry's body is already empty when the destructors run, so one that stops or asks
        // about this routine finds it ended. Declared after the flow, the body is also destroyed
        // before the flow is left.
        std::shared_ptr<Resumable> body = std::move(entry->body);
        entry->body.reset();
    }
    // Collected before the first one advances, since a resumed routine may start others and so
    // change the list.
    std::vector<EntryPtr> waiting;
    for (const EntryPtr& other : Get().entries)
        if (other->body && other->wait.kind == Wait::Kind::Routine && other->wait.routine == entry->id)
            waiting.push_back(other);
    for (const EntryPtr& other : waiting)
        if (!other->isRunning && other->body) Advance(other);
}

// Records the wait and when it began. For example, Seconds(0.5) at Now() = 12.0 gives a wakeTime
// of 12.5.
void Rest(Entry& entry, Wait wait)
{
    entry.wait = wait;
    entry.restedInFrame = Time::FrameCount();
    entry.restedInPass = Get().pass;
    if (wait.kind == Wait::Kind::Seconds) entry.wakeTime = Time::Now() + wait.seconds;
    if (wait.kind == Wait::Kind::RealSeconds) entry.wakeTime = Time::RealSinceStart() + wait.seconds;
}

// Resumes the routine until it stops at a wait that isn't already over. The entry must still have
// its body.
void Advance(const EntryPtr& entry)
{
    entry->hasBegun = true;
    bool isWaitOver = true;
    while (isWaitOver && !entry->isStopped) {
        Wait wait;
        {
            Flow::Within flow(entry->scope);
            entry->isRunning = true;
            try {
                wait = entry->body->Resume();
            } catch (const std::exception& failure) {
                Log::Exception(failure.what(), "in the routine " +
                                                   (entry->name.empty() ? "of " : entry->name + " of ") +
                                                   (entry->owner ? entry->owner->Object().Path() : "(destroyed)"));
            }
            entry->isRunning = false;
            // The routine may have changed its log scope; it gets the same one back when it is
            // next resumed.
            entry->scope = Flow::CurrentScope();
        }
        if (wait.kind == Wait::Kind::Done) entry->isStopped = true;
        Rest(*entry, wait);
        // No End would wake a routine that awaits an already ended one, and passes never resume
        // this kind of wait, so it must go on here at once.
        isWaitOver = wait.kind == Wait::Kind::Routine && !Routines::IsRunning(RoutineHandle(wait.routine));
    }
    if (entry->isStopped) End(entry);
}

bool IsRested(Entry& entry, Wait::Kind phase)
{
    // A routine that was started on an inactive object begins in the first NextFrame pass that
    // finds the object active.
    if (!entry.hasBegun) return phase == Wait::Kind::NextFrame && entry.owner && entry.owner->Object().IsActive();
    const Wait::Kind kind = entry.wait.kind;
    // Fixed-step and end-of-frame waits ignore the frame number, so a routine can go on in several
    // fixed steps of one frame.
    if (phase != Wait::Kind::NextFrame) return kind == phase;
    // Even Seconds(0) lasts until a later frame, and a condition isn't tested in the frame in
    // which the wait began.
    if (entry.restedInFrame >= Time::FrameCount()) return false;
    switch (kind) {
    case Wait::Kind::NextFrame:
        return true;
    case Wait::Kind::Seconds:
        return Time::Now() >= entry.wakeTime;
    case Wait::Kind::RealSeconds:
        return Time::RealSinceStart() >= entry.wakeTime;
    case Wait::Kind::Until:
        return entry.body->IsConditionMet();
    default:
        return false;
    }
}

void AdvanceRested(Wait::Kind phase)
{
    State& state = Get();
    uint64_t pass = ++state.pass;
    ++state.depth;
    // The count is taken once, so routines added during the pass aren't visited. Indexes are used
    // because an added entry may move the vector's memory.
    for (size_t i = 0, count = state.entries.size(); i < count; ++i) {
        EntryPtr entry = state.entries[i];
        if (!entry->body || entry->isStopped || entry->isRunning || entry->restedInPass >= pass) continue;
        if (IsRested(*entry, phase)) Advance(entry);
    }
    // Only the outermost pass removes entries, otherwise the indexes of the loops around it would
    // shift. The order is kept, which FindEntry needs.
    if (--state.depth == 0) std::erase_if(state.entries, [](const EntryPtr& entry) { return !entry->body; });
}

// Returns null for a routine that was removed, and for an empty handle, since ids start at 1.
EntryPtr FindEntry(RoutineHandle handle)
{
    const auto& entries = Get().entries; // the routines are sorted by their ids
    auto found = std::lower_bound(entries.begin(), entries.end(), handle.Id(),
                                  [](const EntryPtr& entry, uint64_t id) { return entry->id < id; });
    return found != entries.end() && (*found)->id == handle.Id() ? *found : nullptr;
}

template <class Matches> void StopWhere(Matches matches)
{
    std::vector<EntryPtr> stopping;
    for (const EntryPtr& entry : Get().entries)
        if (entry->body && matches(*entry)) stopping.push_back(entry);
    // marks all routines as stopped before the first one ends; otherwise, a routine that awaits that one would continue
    for (const EntryPtr& entry : stopping) entry->isStopped = true;
    // If a marked routine waits for the one that ends here, End passes it to Advance, which skips
    // its loop and ends it. Its own turn then finds no body and does nothing.
    for (const EntryPtr& entry : stopping) End(entry);
}

void RunDelayedCall(uint64_t id)
{
    auto& calls = Get().calls;
    auto found = std::lower_bound(calls.begin(), calls.end(), id, [](auto& call, uint64_t at) { return call.id < at; });
    if (found == calls.end() || found->id != id) return; // an earlier call has cancelled this one
    // A copy, since the called code may add or cancel calls and so move or erase the listed one.
    DelayedCall call = *found;
    if (call.repeatSeconds > 0.0f && call.owner)
        found->time += call.repeatSeconds;
    else
        calls.erase(found);
    if (call.owner.IsDestroyed()) return;
    Guarded([&] { call.action ? call.action() : void(call.owner->Call(call.method)); },
            [&] {
                return "in the delayed call " + call.method +
                       (call.owner ? " of " + call.owner->Object().Path() : std::string());
            });
}

void RunDelayedCalls()
{
    // the calls that are due now; those that are added while they run wait for the next frame
    std::vector<std::pair<double, uint64_t>> due;
    for (const DelayedCall& call : Get().calls)
        if (call.time <= Time::Now()) due.emplace_back(call.time, call.id);
    // Sorts by time, then by id, so calls due at the same time run in the order in which they were
    // added.
    std::sort(due.begin(), due.end());
    for (const auto& [time, id] : due) RunDelayedCall(id);
}

EntryPtr Add(Component& owner, std::shared_ptr<Resumable> body, std::string name)
{
    State& state = Get();
    auto entry = std::make_shared<Entry>();
    entry->id = ++state.lastId;
    entry->owner = owner;
    entry->name = std::move(name);
    entry->body = std::move(body);
    entry->scope = Flow::CurrentScope();
    state.entries.push_back(entry);
    return entry;
}

}
}

bool RoutineHandle::IsRunning() const { return Routines::IsRunning(*this); }
void RoutineHandle::Stop() { Routines::Stop(*this); }

std::shared_ptr<Resumable> MakeResumable(Routine routine)
{
    return std::make_shared<CoroutineBody>(std::move(routine));
}

// On an inactive object, the routine is only listed and begins later. Otherwise it may already
// have ended when its handle is returned.
RoutineHandle Routines::Start(Component& owner, Routine routine, std::string name)
{
    if (!routine || owner.IsDestroyed()) return {};
    EntryPtr entry = Add(owner, MakeResumable(std::move(routine)), std::move(name));
    entry->hasBegun = owner.Object().IsActive();
    if (entry->hasBegun) Advance(entry);
    return RoutineHandle(entry->id);
}

/// Whether the routine may start. A fight's routines start even on an inactive object, since they belong to the step
/// that starts them.
static bool MayStart(const Component& owner, const std::string& name)
{
    if (!owner.IsDestroyed() && owner.Object().IsActive()) return true;
    Log::Warning("a routine " + name + " can't start on " + owner.Object().Path() + ", which is not active");
    return false;
}

/// A shared_ptr that doesn't own the routine: its heap does.
static std::shared_ptr<Resumable> Borrow(Ptr<StepRoutine> routine) { return {std::shared_ptr<void>(), routine.Get()}; }

RoutineHandle Routines::Start(Component& owner, std::shared_ptr<Resumable> body, std::string name)
{
    if (!MayStart(owner, name)) return {};
    EntryPtr entry = Add(owner, std::move(body), std::move(name));
    Advance(entry);
    return RoutineHandle(entry->id);
}

RoutineHandle Routines::Start(Component& owner, Ptr<StepRoutine> routine, std::string name)
{
    return Start(owner, Borrow(routine), std::move(name));
}

// Only records the wait, since the routine has already run up to it. A wait in seconds is counted
// from this call.
RoutineHandle Routines::Continue(Component& owner, Ptr<StepRoutine> routine, Wait wait, std::string name)
{
    if (!MayStart(owner, name)) return {};
    EntryPtr entry = Add(owner, Borrow(routine), std::move(name));
    Rest(*entry, wait);
    return RoutineHandle(entry->id);
}

bool Routines::IsRunning(RoutineHandle handle)
{
    EntryPtr entry = FindEntry(handle);
    return entry && entry->body && !entry->isStopped;
}
// A routine that awaits this one continues within this call, unless this one is still running.
void Routines::Stop(RoutineHandle handle)
{
    if (EntryPtr entry = FindEntry(handle)) End(entry);
}
void Routines::Stop(Component& owner, std::string_view name)
{
    StopWhere([&](Entry& entry) { return entry.owner.Serial() == owner.Serial() && entry.name == name; });
}
void Routines::StopAll(Component& owner)
{
    StopWhere([&](Entry& entry) { return entry.owner.Serial() == owner.Serial(); });
}
void Routines::StopBegun(Component& owner)
{
    StopWhere([&](Entry& entry) { return entry.hasBegun && entry.owner.Serial() == owner.Serial(); });
}
int Routines::Count(const Component& owner)
{
    return static_cast<int>(std::count_if(Get().entries.begin(), Get().entries.end(), [&](const EntryPtr& entry) {
        return entry->body && !entry->isStopped && entry->owner.Serial() == owner.Serial();
    }));
}

void Routines::CallLater(Component& owner, std::string_view method, float seconds, float repeatSeconds)
{
    // Looked up now so that a wrong name is reported where the call is requested; the call itself
    // goes by name again.
    const Method* found = FieldsOf(owner).FindMethod(method);
    if (!found || found->argumentCount > 0) {
        Log::Error("nothing named " + std::string(method) + " can be called later on " + owner.Object().Path());
        return;
    }
    Get().calls.push_back({++Get().lastId, owner, std::string(method), Time::Now() + seconds, repeatSeconds});
}
void Routines::CallLater(Ref<Component> owner, std::string_view name, const Action& call, float seconds)
{
    Get().calls.push_back({++Get().lastId, owner, std::string(name), Time::Now() + seconds, 0.0f, call});
}
// A call that doesn't repeat is no longer pending while it runs, since it is removed first.
bool Routines::IsCallPending(const Component& owner, std::string_view method)
{
    return std::any_of(Get().calls.begin(), Get().calls.end(), [&](const DelayedCall& call) {
        return call.owner.Serial() == owner.Serial() && call.method == method;
    });
}
void Routines::CancelCalls(const Component& owner, std::string_view method)
{
    std::erase_if(Get().calls, [&](const DelayedCall& call) {
        return call.owner.Serial() == owner.Serial() && call.method == method;
    });
}
void Routines::CancelCalls(const Component& owner)
{
    std::erase_if(Get().calls, [&](const DelayedCall& call) { return call.owner.Serial() == owner.Serial(); });
}

void Routines::AfterFrame()
{
    // Calls come first, so routines resumed in this frame already see their effects.
    RunDelayedCalls();
    AdvanceRested(Wait::Kind::NextFrame);
}
void Routines::AfterFixedStep() { AdvanceRested(Wait::Kind::FixedStep); }
void Routines::AtEndOfFrame() { AdvanceRested(Wait::Kind::EndOfFrame); }
