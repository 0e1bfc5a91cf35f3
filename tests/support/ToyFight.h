// A small fight with a few classes of its own, run by the game's KRN. It has everything that may go wrong when a fight
// is rewound: cards that are played and replaced, wounds that heal, chairs that break, fighters who are stunned and get
// up, and random numbers, delays, routines and sines from Det. New random inputs are made for each drawn frame.
#pragma once

#include "engine/base/Heap.h"
#include "fight/controller/ControlsScript.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

class KRN;

/// A card. When it is played, a stronger one takes its place in the hand.
struct ToyCard : HeapObject
{
    std::string key;
    int damage = 0;
    Ptr<ToyCard> madeFrom;
    void Describe(Fields& f) override;
};

/// A wound, which takes strength from its fighter until it has healed.
struct ToyWound : HeapObject
{
    float secondsLeft = 0.0f;
    float strengthPerSecond = 0.0f;
    void Describe(Fields& f) override;
};

/// A chair, which breaks after a few blows and disappears.
struct ToyChair : Component
{
    int blowsLeft = 0;
    void Describe(Fields& f) override;
};

class ToyFighter : public ControlsScript
{
public:
    float x = 0.0f;
    float health = 100.0f;
    int hits = 0;
    bool isStunned = false;
    bool isBroken = false;                                // true: the object's state can't be written
    std::function<bool()> givesUp = [] { return false; }; // called at the end of each step; true ends the fight

    float strength = 100.0f;
    Ref<ToyChair> chair; // the chair in the fighter's hands
    std::vector<Ptr<ToyCard>> hand;
    std::map<std::string, int> timesPlayed;
    std::vector<Ptr<ToyWound>> wounds;

    Ref<ToyFighter> opponent;
    Heap* heap = nullptr;

    void DealCards();
    void DoFixedUpdate() override;
    void DeterminismEndOfStep() override;
    void TakeHit();
    void ResetStun();
    void DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const override;
    void Describe(Fields& f) override;

private:
    void Heal();
    void TakeChair();
    void StrikeWithChair();
    void PlayCard();
};

class ToyFight
{
public:
    /// Sets the fight up. If a test has prepared a run (see ArmedRun.h), it begins.
    ToyFight();
    /// Ends the fight and clears the ring.
    ~ToyFight();

    /// Runs drawn frames, with as many fixed steps as their time needs.
    void RunFrames(int count, float seconds = 0.02f);

    /// Runs fixed steps without drawn frames, and returns the hash after each.
    std::vector<uint64_t> RunSteps(int count);
    /// Hash of the fight's state, as a run logs it.
    uint64_t Hash() const;

    Ref<ToyFighter> p1, p2;
    int hits() const { return p1->hits + p2->hits; }

private:
    void AddPlayer(int player);

    Heap m_heap;
    Ref<KRN> m_hub;
};
