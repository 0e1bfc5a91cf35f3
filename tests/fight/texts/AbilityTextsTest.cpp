/*
 * Checks the sentences that describe abilities and their triggers. The tests build an ability from
 * one fixed definition, put it with a character into a view, and compare the resulting text,
 * mostly without its colour markup. Bonuses set on the character must show in the numbers, while
 * switches in the view turn bonuses off, make numbers vague or name another ability. Two tests go
 * through whole enumerations, so a new ability or trigger without a text makes them fail.
 */
#include "fight/texts/AbilityTexts.h"

#include "fight/FightTypes.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/kinds/eMyButton.h"
#include "roster/CharacterDetails.h"

#include <gmock/gmock.h>

using namespace GameTexts;
using enum eCharacterAbility;
using testing::AnyOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// The fixed numbers return in the expected texts: 0.2 as 20%, 5 as the seconds, 80 as the chance
// and TAP_SWIPE_SUCCESS as "A STRIKE". Only the kind varies, and its category is looked up to
// match.
AbilityDefinition Definition(eCharacterAbility kind)
{
    AbilityDefinition definition;
    definition.m_eAbility = kind;
    definition.m_eAbilityType = AbilityCollection::Current().GetCategoryType(kind);
    definition.m_AbilityParam1 = 0.2f;
    definition.m_duration = 5.0f;
    definition.m_probability = 80.0f;
    definition.m_eTriggerType = eAbilityTriggerType::TAP_SWIPE_SUCCESS;
    return definition;
}

/// The text without its markup for colours.
std::string Plain(std::string text)
{
    // The search starts again after each removal, so "[b]20%[-]" first becomes "20%[-]" and then
    // "20%".
    for (size_t begin = text.find('['); begin != text.npos; begin = text.find('['))
        text.erase(begin, text.find(']', begin) + 1 - begin);
    return text;
}

class AbilityTexts : public testing::Test
{
protected:
    AbilityTexts() { RegisterFightTypes(); }
    std::string Desc(eCharacterAbility kind) const
    {
        AbilityBase ability(Definition(kind));
        return Plain(GetGameplayAbilityDesc({ability, character}, false));
    }
    // GoogleTest builds a new fixture for each test, so bonuses set on this character don't reach
    // the next test.
    CharacterDetails character;
};

}

TEST_F(AbilityTexts, EveryAbilityHasANameAndWholeSentences)
{
    for (int i = 1; i < static_cast<int>(MAX); ++i) {
        auto kind = static_cast<eCharacterAbility>(i);
        if (kind == PLACEHOLDER_1 || kind == ENERGY_GAIN_ALL) continue;
        AbilityBase ability(Definition(kind));
        AbilityView view{ability, character};
        // The three forbidden parts are signs of a text that failed: a key shown in place of its
        // text, a placeholder that wasn't filled, and a value missing before the full stop.
        for (const std::string& text :
             {GetGameplayAbilityName(kind), GetGameplayAbilityDesc(view, false), GetGameplayAbilityDesc(view, true),
              GetGameplayAbilityPassiveDesc(view), GetGameplayAbilityTriggerDesc(view),
              GetGameplayAbilityTriggerDesc(view, false)})
            EXPECT_THAT(text, Not(AnyOf(HasSubstr("_ABILITY_"), HasSubstr("{"), HasSubstr(": .")))) << EnumText(kind);
        // An ability may leave one of the two descriptions empty, but not both.
        EXPECT_NE(GetGameplayAbilityDesc(view, false) + GetGameplayAbilityPassiveDesc(view), "") << EnumText(kind);
    }
}

TEST_F(AbilityTexts, ShowWhatTheTeamAdds)
{
    EXPECT_EQ(Desc(DAMAGE), "More damage: 20% for 5 seconds.");
    EXPECT_EQ(Desc(STUN), "Stun for 5 seconds.");
    character.m_DamageClassBonus = 100.0f;
    // The base is 100 × 0.2 = 20, and 55 is 2.75 times that. The same factor turns 100 × 0.5 into
    // 137.5, shown as 138 in the next test.
    EXPECT_EQ(Desc(HEALTH_BLEED), "Bleeding: takes 55 health over 5 seconds.");
    character.m_EnergyAbilityBoostSynergy = 1.2f;
    character.m_AbilityDurationSynergy = 1.5f; // with a longer duration, the ability gives more in total
    // Both bonuses multiply the amount, 0.2 × 1.2 × 1.5 = 0.36, but only the second one the time,
    // 5 × 1.5 = 7.5.
    EXPECT_EQ(Desc(ENERGY_GAIN), "More energy: 36% over 7.5 seconds.");
    AbilityBase ability(Definition(ENERGY_GAIN));
    // The fourth value of the view switches the bonuses off, though the character still has them.
    EXPECT_EQ(Plain(GetGameplayAbilityDesc({ability, character, true, false}, false)),
              "More energy: 20% over 5 seconds.");
    character.m_AbilityProbabilitySynergy = 1.1f;
    // 80 × 1.1 = 88. The flag in the next call just leaves out the ability's name.
    EXPECT_EQ(Plain(GetGameplayAbilityTriggerDesc({ability, character})), "88% chance of MORE ENERGY on A STRIKE.");
    EXPECT_EQ(Plain(GetGameplayAbilityTriggerDesc({ability, character}, false)), "88% chance on A STRIKE.");
    character.m_AbilityProbabilitySynergy = 1.5f;
    // 80 × 1.5 would be 120, so the chance is capped.
    EXPECT_THAT(GetGameplayAbilityTriggerDesc({ability, character}), HasSubstr("100%"));
}

TEST_F(AbilityTexts, NumbersMayStayVague)
{
    AbilityBase ability(Definition(INFECTION));
    // The fifth value of the view hides the exact duration, while the percentage stays.
    EXPECT_EQ(Plain(GetGameplayAbilityDesc({ability, character, true, true, false}, false)),
              "Infection: 20% for a few seconds.");
    EXPECT_EQ(GetGameplayAbilityValue(0.125f, true), "12.5%");
    // Here the input is a factor, of which the change is shown: 0.9 is 10% less. The value above
    // is a fraction, and the chance below is a percentage already.
    EXPECT_EQ(GetGameplayAbilityValuePercent(0.9f, true), "-10%");
    EXPECT_EQ(GetGameplayAbilityChance(35.0f, true), "35%");
    EXPECT_EQ(GetGameplayAbilityValueHealth(100.0f, 0.5f, true, true), "138");
}

TEST_F(AbilityTexts, ADrawnAbilityIsToldAsWhatItWasDrawnFor)
{
    AbilityBase ability(Definition(DAMAGE));
    // The ability does DAMAGE, but the view names RANDOM_BUFF, so the text keeps the duration and
    // doesn't reveal the kind or its 20%.
    EXPECT_EQ(Plain(GetGameplayAbilityDesc({ability, character, true, true, true, RANDOM_BUFF}, false)),
              "Surprise buff for 5 seconds.");
    EXPECT_EQ(GetGameplayAbilityTriggerName(eAbilityTriggerType::PARRY_SUCCESS, true, eMyButton::NONE),
              "an opponent's parry");
}

TEST_F(AbilityTexts, EveryTriggerHasAName)
{
    using Trigger = eAbilityTriggerType;
    // MAX is included, unlike in the loop over the abilities, because it too must give an empty
    // name and not a wrong one.
    for (int i = 0; i <= static_cast<int>(Trigger::MAX); ++i)
        for (const bool isOpponents : {false, true}) {
            const auto trigger = static_cast<eAbilityTriggerType>(i);
            const std::string name = GetGameplayAbilityTriggerName(trigger, isOpponents, eMyButton::NONE);
            const bool isNone = trigger == Trigger::NONE || trigger == Trigger::DO_NOT_USE ||
                                trigger == Trigger::STACKS || trigger == Trigger::MAX;
            EXPECT_EQ(name.empty(), isNone) << EnumText(trigger);
            EXPECT_EQ(name.find("k_"), std::string::npos) << name;
        }
}
