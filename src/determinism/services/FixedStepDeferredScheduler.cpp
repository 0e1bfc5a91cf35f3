/*
 * Keeps delayed actions in a list with the step in which each is due. Schedule and the two
 * TryDefer methods add entries, and Tick moves the due ones to _running and runs them in order.
 * The fight's beginning is also remembered in _fightLiveRequest, which a rewind doesn't touch, so
 * Tick can add it again if its entry was lost. HandToEngine empties the list when the run ends.
 */
#include "determinism/services/FixedStepDeferredScheduler.h"

#include "determinism/services/StepCount.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <climits>

void FixedStepDeferredScheduler::Entry::Describe(Fields& f)
{
    MEMBERS(f, Owner, Key, Do, DueFrame, BeginsFight, Cancelled);
}

void FixedStepDeferredScheduler::Describe(Fields& f)
{
    MEMBERS(f, FightLiveRequestedRel, FightLiveFiredRel, _entries);
    SKIPPED(f, FightLiveFired, FightLiveRequested, _fixedFrame, _roundBeganAt, _fixedDeltaTime, _fightLiveOffsetFrames,
            _timerFallback, _running, _fightLiveRequest);
}

FixedStepDeferredScheduler::FixedStepDeferredScheduler(std::function<int()> fixedFrame,
                                                       std::function<int()> roundBeganAt, float fixedDeltaTime,
                                                       int fightLiveOffsetFrames,
                                                       std::shared_ptr<IDeferredScheduler> timerFallback)
    : _fixedFrame(std::move(fixedFrame)), _roundBeganAt(std::move(roundBeganAt)),
      _fixedDeltaTime(fixedDeltaTime > 0.0f ? fixedDeltaTime : 0.02f), _fightLiveOffsetFrames(fightLiveOffsetFrames),
      _timerFallback(std::move(timerFallback))
{
    ASSERT(_fixedFrame && _roundBeganAt, "the scheduler needs frames to count");
}

int FixedStepDeferredScheduler::DueFrame(float seconds) const
{
    // Added in 64 bits and capped, so a huge delay becomes INT_MAX instead of overflowing to a
    // step in the past.
    int64_t frame = int64_t{StepCount(seconds, _fixedDeltaTime)} + _fixedFrame();
    return static_cast<int>(std::min<int64_t>(frame, INT_MAX));
}

int FixedStepDeferredScheduler::SinceRoundBegan() const
{
    int began = _roundBeganAt();
    return began < 0 ? -1 : _fixedFrame() - began;
}

void FixedStepDeferredScheduler::Schedule(Ref<Component> owner, std::string_view key, const Action& action,
                                          float seconds)
{
    // With a fallback, timers never enter _entries, and Cancel, CancelAll and IsScheduled ask the
    // fallback as well.
    if (_timerFallback) return _timerFallback->Schedule(owner, key, action, seconds);
    if (!action) return;
    Cancel(owner, key);
    _entries.push_back({owner, std::string(key), action, DueFrame(seconds)});
}

bool FixedStepDeferredScheduler::TryDeferOnFixedStep(Ref<Component> owner, const Action& action, float seconds)
{
    // False tells the caller that the action wasn't taken and that it has to delay it in another
    // way.
    if (!action || _timerFallback) return false;
    // Has no key and cancels nothing, so one owner can have several such actions waiting.
    _entries.push_back({owner, {}, action, DueFrame(seconds)});
    return true;
}

template <class Matches> void FixedStepDeferredScheduler::CancelWhere(Matches matches)
{
    // Waiting entries can be erased, but Tick may be looping over _running, so there they are only
    // marked and then skipped.
    std::erase_if(_entries, matches);
    for (Entry& entry : _running)
        if (matches(entry)) entry.Cancelled = true;
}

void FixedStepDeferredScheduler::Cancel(Ref<Component> owner, std::string_view key)
{
    if (_timerFallback) return _timerFallback->Cancel(owner, key);
    CancelWhere([&](const Entry& entry) { return entry.Owner.Serial() == owner.Serial() && entry.Key == key; });
}

void FixedStepDeferredScheduler::CancelAll(Ref<Component> owner)
{
    if (_timerFallback) return _timerFallback->CancelAll(owner);
    if (owner) CancelWhere([&](const Entry& entry) { return entry.Owner.Serial() == owner.Serial(); });
}

bool FixedStepDeferredScheduler::IsScheduled(Ref<Component> owner, std::string_view key) const
{
    if (_timerFallback) return _timerFallback->IsScheduled(owner, key);
    // Looks only at waiting entries: an action that the current step has picked up no longer
    // counts as scheduled.
    return std::any_of(_entries.begin(), _entries.end(),
                       [&](const Entry& entry) { return entry.Owner.Serial() == owner.Serial() && entry.Key == key; });
}

bool FixedStepDeferredScheduler::TryDeferToFightLiveFrame(std::string_view key, const Action& action)
{
    if (!action) return false;
    FightLiveRequestedRel = SinceRoundBegan();
    int round = _roundBeganAt();
    // The next step is the earliest possible. With round 150 and an offset of 90, a request at
    // frame 200 is due at 240, and one at frame 300 is due at 301. Before a round the offset isn't
    // used.
    int dueFrame = _fixedFrame() + 1;
    if (round >= 0) dueFrame = std::max(dueFrame, round + _fightLiveOffsetFrames);
    // If a step runs again that has asked for the fight's beginning before, the earlier request is removed.
    CancelWhere([&](const Entry& entry) { return entry.BeginsFight && entry.Key == key; });
    _entries.push_back({nullptr, std::string(key), action, dueFrame, true});

    // Worked out before the request is stored, so that listeners hear only of the first request
    // and not of its repetitions after a rewind.
    bool isFirst = FightLiveFiredRel < 0 && !_fightLiveRequest;
    _fightLiveRequest = {round, _entries.back()};
    if (isFirst) FightLiveRequested(FightLiveRequestedRel);
    return true;
}

FixedStepDeferredScheduler::Entry* FixedStepDeferredScheduler::FindFightLive()
{
    // Searches from the newest entry back. _fightLiveRequest must be set, which both callers check
    // first.
    auto found = std::find_if(_entries.rbegin(), _entries.rend(),
                              [&](const Entry& entry) { return entry.Key == _fightLiveRequest->Pending.Key; });
    return found == _entries.rend() ? nullptr : &*found;
}

bool FixedStepDeferredScheduler::AdvanceFightLive(int dueFrame)
{
    // Refuses if nothing was requested, if the fight has already begun, or if the wanted step
    // isn't in the future.
    if (!_fightLiveRequest || FightLiveFiredRel >= 0 || _fixedFrame() >= dueFrame) return false;
    Entry& requested = _fightLiveRequest->Pending;
    // Rewinding the fight may have restored the entry for the fight's beginning as it was before its step was changed.
    // So the entry's own step is compared, if there is an entry.
    const Entry* pending = FindFightLive();
    if (dueFrame >= (pending ? pending->DueFrame : requested.DueFrame)) return false;
    // Changes the remembered request along with the waiting entries; otherwise a later rewind
    // would bring back the old step.
    requested.DueFrame = dueFrame;
    for (Entry& entry : _entries)
        if (entry.Key == requested.Key) entry.DueFrame = dueFrame;
    return true;
}

/// Rewinding the fight to a step before the request for the fight's beginning removes that request. This function adds
/// it again, since no other code repeats it.
void FixedStepDeferredScheduler::PutBackLostFightLive()
{
    if (!_fightLiveRequest || FightLiveFiredRel >= 0 || FindFightLive()) return;
    // A request belongs to its round. One from an earlier round, or from before any round, isn't
    // added again.
    if (_fightLiveRequest->Round < 0 || _fightLiveRequest->Round != _roundBeganAt()) return;
    _entries.push_back(_fightLiveRequest->Pending);
    ++FightLiveRearms;
}

void FixedStepDeferredScheduler::Tick(int frame)
{
    // Comes before the search for due entries, so a beginning that was lost and is due now still
    // runs in this step.
    PutBackLostFightLive();
    auto isDue = [frame](const Entry& entry) { return frame >= entry.DueFrame; };
    if (std::none_of(_entries.begin(), _entries.end(), isDue)) return;
    // Due actions leave _entries before the first of them runs. Whatever they schedule therefore
    // waits for a later Tick, and _entries may change freely during the loop.
    std::copy_if(_entries.begin(), _entries.end(), std::back_inserter(_running), isDue);
    std::erase_if(_entries, isDue);
    // Each entry is marked Cancelled just before it runs, so that HandToEngine, if the action
    // itself ends the run, doesn't give it to the engine a second time. Actions whose owner was
    // destroyed are dropped.
    for (Entry& entry : _running)
        if (!std::exchange(entry.Cancelled, true) && !entry.Owner.IsDestroyed()) Run(entry);
    _running.clear();
}

void FixedStepDeferredScheduler::Run(Entry& entry)
{
    auto run = [&] {
        if (!entry.BeginsFight) return entry.Do();
        // Set before the action, so that AdvanceFightLive and PutBackLostFightLive already see the
        // fight as begun. If the action throws, the value stays but FightLiveFired isn't raised.
        FightLiveFiredRel = SinceRoundBegan();
        entry.Do();
        FightLiveFired(FightLiveFiredRel);
    };
    Guarded(run, [&] {
        return "in the deferred action " + entry.Key + (entry.Owner ? " of " + entry.Owner->Object().Path() : "");
    });
}

void FixedStepDeferredScheduler::HandToEngine()
{
    auto hand = [&](const Entry& entry) {
        // The remaining steps as seconds: due at 150, at frame 140 and with steps of 0.02 s,
        // leaves 0.2 s. Overdue entries get 0.
        float seconds = static_cast<float>(std::max(entry.DueFrame - _fixedFrame(), 0)) * _fixedDeltaTime;
        if (!entry.Cancelled) Routines::CallLater(entry.Owner, entry.Key, entry.Do, seconds);
    };
    for (Entry& entry : _running) {
        hand(entry);
        // Tick may still be looping over _running, so its entries are marked instead of erased,
        // and it then skips those handed over here.
        entry.Cancelled = true;
    }
    for (const Entry& entry : _entries) hand(entry);
    _entries.clear();
}
