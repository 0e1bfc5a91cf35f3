// The cost of the roster: reading a large one when the game starts, dealing a fighter's cards, and checking whether an
// event of the fight starts the fighter's abilities.
#include "engine/data/JsonRecords.h"
#include "fight/FightTypes.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/controller/ControlsScript.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "support/RealFight.h"

#include <benchmark/benchmark.h>

static Json RosterOf(size_t count)
{
    std::vector<CharacterDefinition> characters;
    for (int round = 0; characters.size() < count; ++round)
        for (const auto& [key, original] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
            if (characters.size() == count) break;
            CharacterDefinition& another = characters.emplace_back(*original);
            // Removes the synergy (a bonus for a team) that every wrestler gets when the roster is read.
            another.m_SynergyList.pop_back();
            another.m_IsAuthority = round == 0 && original->m_IsAuthority;
            another.m_eNames = static_cast<eCharacterNames>(static_cast<int>(key.characterNames) + 1000 * round);
        }
    return ToJson(characters);
}

static void Roster_LoadTwoThousand(benchmark::State& state)
{
    RegisterFightTypes();
    const Warehouse& tables = Warehouse::Current();
    const std::string text = RosterOf(2000).Write();
    for (auto _ : state) {
        std::vector<CharacterDefinition> characters;
        if (!FromJson(*Json::Parse(text), characters)) state.SkipWithError("it can't be read");
        CharMasterCollection roster;
        roster.SetDefinitions(std::move(characters));
        roster.InitializeData(tables.m_CharRankConfigCollection, tables.m_synergyCollection);
        if (roster.CharacterDictionary().size() != 2000) state.SkipWithError("somebody is missing");
    }
}
BENCHMARK(Roster_LoadTwoThousand)->Unit(benchmark::kMillisecond);

static void Roster_DealDeck(benchmark::State& state)
{
    RealFight fight;
    const CharacterDetails &fighter = *fight.Fighter(1).m_CharacterDetailsRef,
                           &opponent = *fight.Fighter(2).m_CharacterDetailsRef;
    for (auto _ : state) {
        Heap heap;
        const Ptr<Deck> deck = PlayerDeck::GetDeckForKey(heap, fighter, {.checkMatch = true, .opponent = &opponent});
        if (deck->m_cardDict.empty()) state.SkipWithError("there are no cards");
    }
}
BENCHMARK(Roster_DealDeck)->Unit(benchmark::kMicrosecond);

/// The checks for abilities in a step in which both fighters hit each other.
static void Roster_TriggerAbilities(benchmark::State& state)
{
    RealFight fight;
    // runs the fight until the bell, without changing the fighters' abilities
    static_cast<BareFight&>(fight).RunToBell();
    for (auto _ : state)
        for (int player : {1, 2})
            for (eAbilityTriggerType event : {eAbilityTriggerType::TAP_SUCCESS, eAbilityTriggerType::HIT_SUCCESS})
                CharacterAbilities::CheckForAbilityTriggers(*fight.Fighter(player).m_CharacterDetailsRef, player,
                                                            event);
}
BENCHMARK(Roster_TriggerAbilities)->Unit(benchmark::kMicrosecond);
