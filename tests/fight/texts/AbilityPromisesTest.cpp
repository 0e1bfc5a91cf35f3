// Players choose wrestlers by the texts of their abilities, so each number in the texts is compared with a fight.
#include "engine/data/Texts.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/texts/AbilityTexts.h"
#include "game/arena/BareFight.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "support/Promises.h"

#include <gtest/gtest.h>

#include <set>

namespace {

// One point in a wrestler's career: the stars choose the master definition that is copied, while
// rank and overdrive go into the initialisation.
struct Place
{
    eRarity stars;
    int rank, overdrive;
};

/// Sets the character up as if it had always had this rank and level.
void Stand(CharacterDetails& fighter, const Place& place)
{
    const CharacterDetails& original =
        *Warehouse::Current().m_CharMasterCollection.GetCharacter(fighter.m_eNames, place.stars);
    // Overwrites just the CharacterDefinition part of the fighter, so members that
    // CharacterDetails itself adds are not replaced by this assignment.
    static_cast<CharacterDefinition&>(fighter) = original;
    // Emptied first, because the loop appends: without this, the fighter could hold ranks twice.
    // The ranks come from ForCopy, not from a plain copy.
    fighter.m_characterRankList.clear();
    for (const CharacterRank& rank : original.m_characterRankList)
        fighter.m_characterRankList.push_back(rank.ForCopy());
    fighter.InitCharacterDetailsForRankAndLevel(place.rank, 0, place.overdrive);
}

// This text is also the key by which the test skips repeats, so two abilities that agree in stars,
// kind, trigger and origin count as one.
std::string NameOf(const AbilityBase& ability, const Place& place)
{
    return EnumText(place.stars) + " " + EnumText(ability.m_eAbility) + " " + EnumText(ability.m_eTriggerType) +
           (ability.m_IsDefaultPassiveAbility ? " by overdrive" : "");
}

std::vector<std::string> Sentences(const AbilityView& view)
{
    std::vector<std::string> sentences;
    // The language is a global setting, and English stays set after the loop because it comes
    // last.
    for (const char* language : {"German", "English"}) {
        Texts::SetLanguage(language);
        sentences.push_back(GameTexts::GetAbilityDesc(view));
    }
    return sentences;
}

/// Starts the ability, waits for its end, and returns what it has changed.
Promises::Changes Try(BareFight& fight, AbilityBase& ability)
{
    Promises::Changes changes;
    // A passive ability has begun with the fight, so the values during it are compared with those after its end.
    if (ability.isPassive) {
        const Promises::Figures with = Promises::Look();
        ability.StopAbility(true);
        // The look after the stop stands for "before", so a bonus that ends with the ability is
        // reported as a gain, not as a loss.
        changes.Compare(Promises::Look(), with);
        return changes;
    }
    HealthManager &mine = *fight.Fighter(1).m_healthManager, &theirs = *fight.Fighter(2).m_healthManager;
    EnergySystem& energy = *fight.Fighter(2).MyEnergySystem();
    const Promises::Figures before = Promises::Look();
    const auto halve = [&] {
        // At half, a value has room to move both ways: a heal would not show at full health.
        for (HealthManager* health : {&mine, &theirs}) health->m_CurrentHealth = health->m_FullHealth * 0.5f;
        energy.m_energy = energy.m_maxEnergy * 0.5f;
    };
    halve();
    ability.StartAbilityForced(1);
    // Where the ability grants temporary health, that amount is reported in place of the general
    // comparison.
    if (mine.m_AbilityTemporaryMaxHealth > 0.0f)
        changes.amounts.emplace_back("health beyond the full one", mine.m_AbilityTemporaryMaxHealth);
    else
        changes.Compare(before, Promises::Look());
    // The start may have changed health or energy at once. Setting them back to half means that
    // the sums below contain just what happens while the ability runs.
    halve();
    int frames = 0;
    // The limit of 3600 frames, one minute at 60 frames a second, keeps an ability that doesn't
    // end from hanging the test.
    for (; ability.IsActive() && frames < 60 * 60; ++frames) fight.RunFrames();
    changes.amounts.emplace_back("seconds", frames / 60.0);
    changes.amounts.emplace_back("own health", mine.m_CurrentHealth - mine.m_FullHealth * 0.5f);
    changes.amounts.emplace_back("opponent's health", theirs.m_CurrentHealth - theirs.m_FullHealth * 0.5f);
    // Measured in points of the full bar: energy that falls from half to 30% gives -20.
    changes.percent.emplace_back("opponent's energy", 100.0f * energy.m_energy / energy.m_maxEnergy - 50.0f);
    return changes;
}

}

TEST(AbilityPromises, AreKept)
{
    std::set<std::string> known;
    for (const Place& place : {Place{eRarity::STAR_1, 0, 0}, {eRarity::STAR_3, 3, 0}, {eRarity::STAR_5, 4, 1}})
        for (const auto& [key, original] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
            if (original->m_characterRarity != place.stars) continue;
            BareFight fight(EnumText(original->m_eNames), "Polar");
            CharacterDetails& fighter = *fight.Fighter(1).m_CharacterDetailsRef;
            // Both sides get the same place, and before the bell, because passive abilities begin
            // with the fight.
            for (int player : {1, 2}) Stand(*fight.Fighter(player).m_CharacterDetailsRef, place);
            ASSERT_TRUE(fight.RunToBell());
            for (const auto& ability : CharacterAbilities::GetAllAbilities(fighter)) {
                const std::string name = NameOf(*ability, place);
                // Wrestlers share abilities, so a combination is tried with the first wrestler who
                // has it.
                if (!known.insert(name).second) continue;
                // Read before the trial, which stops or starts the ability and changes the
                // fighters.
                const std::vector<std::string> sentences = Sentences({.ability = *ability, .character = fighter});
                const Promises::Changes changes = Try(fight, *ability);
                for (const std::string& sentence : sentences)
                    EXPECT_EQ(Promises::Broken(sentence, changes), "") << EnumText(fighter.m_eNames) + " " + name;
            }
        }
    // Without this, the test would also pass if the loops found nothing to compare.
    EXPECT_GT(known.size(), 20u);
}
