// The cost of abilities in a match: a hit between fighters with thirty running abilities each, and one step of them.
#include "Allocations.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"
#include "support/RealFight.h"

#include <benchmark/benchmark.h>

namespace {

// Brings a fight to the bell, then starts thirty abilities for each fighter. Both benchmarks build
// it before their loop, so none of this is part of the measured time.
class MatchWithAbilities
{
public:
    MatchWithAbilities()
    {
        m_fight.RunToBell();
        // Kinds count from 1: i = 0 starts kind 1 and i = 22 starts kind 23. The remaining seven,
        // i = 23 to 29, start kinds 1 to 7 a second time.
        for (int player : {1, 2})
            for (int i = 0; i < abilities; ++i) Start(player, static_cast<eCharacterAbility>(i % kinds + 1));
    }
    CharacterDetails& Character(int player) { return *m_fight.Fighter(player).m_CharacterDetailsRef; }
    HealthManager& Health(int player) { return *m_fight.Fighter(player).m_healthManager; }

private:
    // Number of running abilities of each fighter, and number of different kinds among them, such as changes of damage,
    // energy and health.
    static constexpr int abilities = 30, kinds = 23;

    void Start(int player, eCharacterAbility kind)
    {
        CharacterDetails& character = Character(player);
        const Ptr<AbilityBase> ability = AbilityCollection::Current().GetAbility(kind, character.AbilityHeap());
        ability->Init(character);
        // Set after Init, so that Init can't replace the value, and before the ability starts.
        ability->m_durationLerped = 1.0e6f;
        character.m_MyCharAbilities.push_back(ability);
        ability->StartAbilityForced(player);
    }

    RealFight m_fight;
};

}

static void HitWithAbilities(benchmark::State& state)
{
    MatchWithAbilities match;
    Heap heap;
    const Ptr<MoveInfo> move = heap.Make<MoveInfo>();
    HealthManager& health = match.Health(2);
    // Read after the setup, so that the counter shows only what the hits allocate, averaged over
    // the iterations.
    const long before = CountAllocations();
    for (auto _ : state) {
        float damage = 1.0f;
        health.DamageMe(damage, move, nullptr, false, true, false, false);
        // Without this the damage would add up over the iterations, and later hits would meet a
        // fighter with less and less health.
        health.m_CurrentHealth = health.m_FullHealth;
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(HitWithAbilities)->Unit(benchmark::kMicrosecond);

static void StepOfAbilities(benchmark::State& state)
{
    MatchWithAbilities match;
    const Time::StepScope step;
    // One iteration updates both fighters, so the reported time covers sixty started abilities.
    for (auto _ : state)
        for (int player : {1, 2}) {
            CharacterAbilities::AbilitiesUpdate_Revamp(match.Character(player), player);
            match.Health(player).DeterminismFixedTick();
        }
}
BENCHMARK(StepOfAbilities)->Unit(benchmark::kMicrosecond);
