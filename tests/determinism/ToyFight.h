// A fight of a few classes on the real hub, small enough to follow: two fighters walk, hit, are stunned and get up,
// with random numbers, delays, routines and sines from Det. Its inputs are made up anew each drawn frame.
#pragma once

#include "engine/base/Heap.h"
#include "fight/engine/ControlsScript.h"

#include <cstdint>
#include <vector>

class IDeterminismSnapshot;
class KRN;

class ToyFighter : public ControlsScript
{
public:
    float x = 0.0f;
    float health = 100.0f;
    int hits = 0;
    bool isStunned = false;
    bool isBroken = false; // its state can't be written

    Ref<ToyFighter> opponent;
    Heap* heap = nullptr;

    void DoFixedUpdate() override;
    void TakeHit();
    void ResetStun();
    void DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const override;
    void Describe(Fields& f) override;
};

class ToyFight
{
public:
    /// Sets the fight up, which begins a run where one is armed.
    ToyFight();
    /// Ends it and clears the ring.
    ~ToyFight();

    /// Drawn frames; the fixed steps come as time asks for them.
    void RunFrames(int count, float seconds = 0.02f);

    /// Steps without a frame around them, each with the same input. Gives a hash of the state after each.
    std::vector<uint64_t> RunSteps(int count);
    /// All that changes from step to step.
    void Capture(IDeterminismSnapshot& snapshot);

    Ref<ToyFighter> p1, p2;
    int hits() const { return p1->hits + p2->hits; }

private:
    void AddPlayer(int player);

    Heap m_heap;
    Ref<KRN> m_hub;
};
