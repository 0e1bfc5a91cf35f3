// How a character's rank and other values change the abilities that the character's table gives.
#include "fight/FightTypes.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/DynamicAbility.h"
#include "support/DataFiles.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <tuple>

namespace {

using Kind = eCharacterAbility;
using Category = eAbilityCategoryType;

// Every test gets a new character at rank index 3 of 0 to 6, so a value that runs from 10 to 14
// over the ranks comes out as 10 + 4 * 3/6 = 12.
class SetUpOfAbilities : public testing::Test
{
protected:
    void SetUp() override
    {
        character->m_characterRankList.resize(7);
        character->m_currentRank = 3; // half way from the lowest to the highest rank
        character->m_characterRarity = eRarity::STAR_4;
        // With this at zero, the Param1 values expected below are the rank's share alone.
        character->m_AbilityParam = 0.0f;
    }
    // The same range goes into the duration and the first parameter, so a test can tell which of
    // the two a change reaches. The passive value 0.7 lies outside all ranges used here, so it
    // shows when it is taken instead. Only Init has run on the result; the tests call the further
    // steps themselves.
    Ptr<AbilityBase> Make(Category category, float min, float max)
    {
        const AbilityDefinition definition{.m_eAbility = Kind::DAMAGE,
                                           .m_eAbilityType = category,
                                           .m_duration = min,
                                           .m_durationMax = max,
                                           .m_AbilityParam1 = min,
                                           .m_AbilityParam1Max = max,
                                           .m_AbilityParamPassive = 0.7f};
        Ptr<AbilityBase> ability = heap.Make<AbilityBase>(definition);
        ability->Init(*character);
        return ability;
    }

    // Has to stay above the character: members are built in this order, and the character is made
    // from this heap.
    Heap heap;
    Ptr<CharacterDetails> character = heap.Make<CharacterDetails>();
};

}

TEST_F(SetUpOfAbilities, TheyGrowWithRankAndSkill)
{
    // the character's skill, from 0 to 1: this much makes abilities last 1.25 s longer, and those that bring energy
    // 1.25 s shorter
    character->m_AbilityDuration = 0.75f;
    // The rank gives both categories 12 s; the skill then makes 12 + 1.25 = 13.25 and 12 - 1.25 =
    // 10.75.
    for (auto [category, seconds] : {std::pair(Category::DAMAGE, 13.25f), std::pair(Category::ENERGY_GAIN, 10.75f)}) {
        const Ptr<AbilityBase> ability = Make(category, 10.0f, 14.0f);
        ability->ModifyAbilityParams();
        EXPECT_FLOAT_EQ(ability->Duration(), seconds);
        EXPECT_FLOAT_EQ(ability->Param1(), 12.0f);
    }
}

TEST_F(SetUpOfAbilities, PassiveOnesLastForTheFight)
{
    // Both ends of the range are 0, so the 0.7 expected below can come only from the passive
    // value.
    const Ptr<AbilityBase> ability = Make(Category::CRITICAL_RATE, 0.0f, 0.0f);
    ability->m_AbilityPassivePersistent = true;
    // The passive values go in first, because the two general steps after this must not replace
    // them with values from the rank or the stars.
    ability->SetVariablesPassiveAbility_Revamp(true);
    ability->ModifyAbilityParams();
    // One star halves the chance of a triggered ability in the next test, but a passive one keeps
    // its 100.
    ability->SetProbabilities(eRarity::STAR_1);
    EXPECT_EQ(ability->Param1(), 0.7f);
    EXPECT_EQ(ability->Probability(), 100.0f);
    EXPECT_TRUE(ability->IsWithoutEnd());
    ability->AdjustSynergyDuration(2.0f); // this ability has no duration that could be extended
    // -1 marks a duration without end and has to stay exactly that; doubled, it would be -2.
    EXPECT_EQ(ability->Duration(), -1.0f);
}

TEST_F(SetUpOfAbilities, ProbabilityComesFromTheEventTheStarsAndTheRank)
{
    const Ptr<AbilityBase> ability = Make(Category::DAMAGE, 1.0f, 1.0f);
    // The ability is reused, so each call sets both the trigger and the side before it asks for
    // the chance. SetProbabilities works the chance out afresh and doesn't build on the one
    // before.
    const auto probabilityFor = [&](eAbilityTriggerType trigger, eRarity rarity, bool isOpponents) {
        ability->m_eTriggerType = trigger;
        ability->m_triggerOnOppSuccess = isOpponents;
        ability->SetProbabilities(rarity);
        return ability->Probability();
    };
    using Trigger = eAbilityTriggerType;
    EXPECT_FLOAT_EQ(probabilityFor(Trigger::SHARED_SP_SUCCESS, eRarity::STAR_4, false), 75.0f);
    // One star in place of four gives half the chance: 75 * 0.5 = 37.5.
    EXPECT_FLOAT_EQ(probabilityFor(Trigger::SHARED_SP_SUCCESS, eRarity::STAR_1, false), 37.5f);
    EXPECT_FLOAT_EQ(probabilityFor(Trigger::BLOCK_SUCCESS, eRarity::STAR_4, true), 8.25f);
    // the probability for supers is the same as for signature moves
    EXPECT_FLOAT_EQ(probabilityFor(Trigger::INIT_SUPER, eRarity::STAR_4, false), 87.5f);
    EXPECT_FLOAT_EQ(probabilityFor(Trigger::STACKS, eRarity::STAR_4, false), 100.0f);
    // This works on the 100 that the STACKS call above has left, so any increase would go past the
    // limit.
    ability->AdjustSynergyProbability(2.0f);
    EXPECT_FLOAT_EQ(ability->Probability(), 100.0f); // at most 100 percent
}

TEST_F(SetUpOfAbilities, PowerFollowsWhatItGrowsWith)
{
    using Power = eAbilityPowerTriggerType;
    const Ptr<AbilityBase> ability = Make(Category::DAMAGE, 1.0f, 1.0f);
    ability->isPowerAbility = true;
    // The update runs after the kind and the limit are set and before the count is read, because
    // it works out the count from them.
    const auto countFor = [&](Power power, int most, auto update) {
        ability->m_eAbilityPowerTriggerType = power;
        ability->powerCountMax = most;
        update();
        return ability->PowerCount();
    };
    EXPECT_EQ(countFor(Power::HEALTH_LOW, 5, [&] { ability->updatePowerHealth(0.1f); }), 5);
    // the number of energy bars is rounded, and halves go to the even number
    EXPECT_EQ(countFor(Power::ENERGY_HIGH, 4, [&] { ability->updatePowerEnergy(5.0f, 10.0f); }), 2);
    EXPECT_EQ(countFor(Power::COMBO_HIGH, 3, [&] { ability->updatePowerCombo(10.0f); }), 3);
    // The count isn't simply the limit: index 0 gives 3 although 4 are allowed, and index 9 gives
    // 0, not a negative number.
    EXPECT_EQ(countFor(Power::EPISODE_DIFFICULTY_LOW, 4, [&] { ability->updatePowerDifficultyIndex(0); }), 3);
    EXPECT_EQ(countFor(Power::EPISODE_DIFFICULTY_LOW, 3, [&] { ability->updatePowerDifficultyIndex(9); }), 0);
}

class AbilityTables : public testing::Test
{
protected:
    // GoogleTest runs this before each test of the fixture, so the registration has to bear being
    // repeated in one process.
    void SetUp() override { RegisterFightTypes(); }
};

TEST_F(AbilityTables, KnowEveryCategoryAndMakeAbilities)
{
    const AbilityCollection& abilities = AbilityCollection::Current();
    // Value 0 is passed over, and the numbers up to MAX must have no gaps. A category added
    // without details fails here, and the message gives its number.
    for (int i = 1; i < static_cast<int>(Category::MAX); ++i)
        EXPECT_TRUE(AbilityCategoryDetails::Current().Find(static_cast<Category>(i))) << i;
    EXPECT_EQ(abilities.GetCategoryType(Kind::STUN_LOW_HEALTH), Category::STUN);
    // Bleeding from player 1 falls on player 2, while regeneration stays with player 1.
    EXPECT_EQ(AbilityBase::GetAbilityPlayer(Category::HEALTH_BLEED, 1), 2);
    EXPECT_EQ(AbilityBase::GetAbilityPlayer(Category::HEALTH_REGEN, 1), 1);
    Heap heap;
    EXPECT_FALSE(abilities.GetAbility(Kind::NONE, heap));
    // No character has been applied, so this is the duration as the table gives it.
    EXPECT_EQ(abilities.GetAbility(Kind::HEALTH_BLEED, heap)->Duration(), 10.0f);
}

TEST_F(AbilityTables, TellTheChanceOfCriticalsFromTheirDamage)
{
    using enum eEnhancementType;
    const auto isRaised = [](eEnhancementType enhancement, Category category) {
        // Only the category of each entry is compared, so the amounts in the table can change
        // without breaking this test.
        const auto raised = AbilityCategoryDetails::Current().GetAbilityParamsFromEnhancement(enhancement);
        return std::ranges::count(raised, category, &AbilityCategoryParams::eAbilCategoryType) > 0;
    };
    // Each row tells which of the two enhancements must raise the category. CRITICAL_ALL belongs
    // to both, so the two lists overlap.
    for (const auto& [category, ofChance, ofDamage] : {std::tuple(Category::CRITICAL_RATE, true, false),
                                                       {Category::CRITICAL_DAMAGE, false, true},
                                                       {Category::CRITICAL_ALL, true, true}}) {
        EXPECT_EQ(isRaised(ENHANCE_ABIL_CRITICAL_RATE, category), ofChance) << static_cast<int>(category);
        EXPECT_EQ(isRaised(ENHANCE_ABIL_CRITICAL_DAMAGE, category), ofDamage) << static_cast<int>(category);
    }
}

TEST_F(AbilityTables, KeepThePackagedOneWhereTheNewOneIsDamaged)
{
    // Returns a number and keeps no pointer, since the next Reload can replace the definition. A
    // missing definition gives -1, which equals neither 0.25 nor 0.5 and so fails the comparison.
    const auto damageOf = [](std::string_view text) {
        DataFiles files;
        files.Deliver("AbilityFiles/AbilitiesConfig.txt", text);
        AbilityCollection::Reload();
        const AbilityDefinition* definition = AbilityCollection::Current().GetDefinition(Kind::DAMAGE);
        return definition ? definition->m_AbilityParam1 : -1.0f;
    };
    // Has to equal the damage in the packaged table; a change there must be repeated here.
    const float packaged = 0.25f;
    // The four cases are a text that breaks off, an object without the list, an ability number
    // that isn't accepted, and a list of the wrong type.
    for (std::string_view broken :
         {"{\"m_ListAbilities\": [{\"m_eAb", "{}",
          "{\"m_ListAbilities\": [{\"m_eAbility\": 9999, \"m_eAbilityType\": 1}]}", "{\"m_ListAbilities\": 7}"})
        EXPECT_EQ(damageOf(broken), packaged) << broken;
    EXPECT_EQ(damageOf(R"({"m_ListAbilities": [{"m_eAbility": 1, "m_eAbilityType": 1, "m_AbilityParam1": 0.5}]})"),
              0.5f);
    // The collection is shared by the whole process, so the 0.5 must not stay behind for later
    // tests.
    AbilityCollection::Reload();
}

TEST(DynamicAbilities, ArePackedIntoAText)
{
    DynamicAbility abilities;
    abilities.LoadData("122^182^02^11^52^32^12^01^122^182^0"); // the third item isn't complete
    // Stops the test on a wrong size, as the indexing below would otherwise go out of range.
    ASSERT_EQ(abilities.m_abilityGroupList.size(), 2u);
    EXPECT_EQ(abilities.m_abilityGroupList[0].m_ability, Kind::HEALTH_BLEED);
    EXPECT_EQ(abilities.m_abilityGroupList[0].m_abilityTrigger, eAbilityTriggerType::PASSIVE);
    EXPECT_TRUE(abilities.m_abilityGroupList[1].m_onOppSuccess);
    // Packing gives back the complete items character by character; the unfinished third one,
    // "1^122^182^0", is dropped.
    EXPECT_EQ(abilities.PackData(), "122^182^02^11^52^32^12^0");
}
