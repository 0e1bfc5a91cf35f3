// Runs a fight's delayed actions at the start of fixed steps, in the order in which they were scheduled. It also knows
// the step from which both fighters may move, which must be the same on both devices in lockstep.
#pragma once

#include "determinism/services/IDeferredScheduler.h"
#include "engine/base/Event.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class FixedStepDeferredScheduler final : public IDeferredScheduler
{
public:
    // how often a rewind has removed the fight's beginning from the delayed actions, so that it had to be added again
    static inline int FightLiveRearms = 0;

    // The step in which the fight has asked for its beginning, counted from the round's start. -1: it hasn't asked yet,
    // or it asked before the round.
    int FightLiveRequestedRel = -1;
    int FightLiveFiredRel = -1;
    Event<int> FightLiveFired;
    Event<int> FightLiveRequested;

    /// If `timerFallback` is given, that scheduler runs all delayed actions by time. Only the fight's beginning is then
    /// still counted in steps.
    FixedStepDeferredScheduler(std::function<int()> fixedFrame, std::function<int()> roundBeganAt, float fixedDeltaTime,
                               int fightLiveOffsetFrames, std::shared_ptr<IDeferredScheduler> timerFallback = {});

    void Schedule(Ref<Component> owner, std::string_view key, const Action& action, float seconds) override;
    void Cancel(Ref<Component> owner, std::string_view key) override;
    bool IsScheduled(Ref<Component> owner, std::string_view key) const override;
    void CancelAll(Ref<Component> owner) override;
    [[nodiscard]] bool TryDeferToFightLiveFrame(std::string_view key, const Action& action) override;
    [[nodiscard]] bool TryDeferOnFixedStep(Ref<Component> owner, const Action& action, float seconds) override;

    void Tick(int frame);
    /// Moves the fight's beginning to an earlier step. Returns false if it can't be moved, or if the given step isn't
    /// earlier.
    bool AdvanceFightLive(int dueFrame);
    /// Called when the run ends in the middle of a fight: gives the waiting actions to the engine.
    void HandToEngine();

    int Pending() const { return static_cast<int>(_entries.size()); }
    bool TimersOnFixedStep() const { return !_timerFallback; }
    void Describe(Fields& f) override;

private:
    struct Entry
    {
        Ref<Component> Owner; // empty if the action never had an owner
        std::string Key;
        Action Do;
        int DueFrame = 0;
        bool BeginsFight = false;
        bool Cancelled = false; // true if the action was cancelled, or is being run

        void Describe(Fields& f);
    };
    struct FightLiveRequest
    {
        int Round = -1;
        Entry Pending;
    };

    template <class Matches> void CancelWhere(Matches matches);
    int DueFrame(float seconds) const;
    int SinceRoundBegan() const;
    Entry* FindFightLive();
    void PutBackLostFightLive();
    void Run(Entry& entry);

    std::function<int()> _fixedFrame;
    std::function<int()> _roundBeganAt;
    float _fixedDeltaTime;
    int _fightLiveOffsetFrames;
    std::shared_ptr<IDeferredScheduler> _timerFallback;
    std::vector<Entry> _entries;
    std::vector<Entry> _running; // the actions that the current step runs
    // The fight's request to let both fighters move from a certain step on. It is made between two steps, so it stays
    // when the fight is rewound.
    std::optional<FightLiveRequest> _fightLiveRequest;
};
