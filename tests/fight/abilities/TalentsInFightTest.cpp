// The effects of a player's talents in a fight.
#include "fight/abilities/AbilityBase.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/texts/AbilityTexts.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "support/AbilityFight.h"
#include "support/DataFiles.h"

#include <cmath>
#include <fmt/format.h>
#include <gmock/gmock.h>

namespace {

using Kind = eCharacterAbility;
using enum eTalentType;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

/// Each talent has a strong effect: it adds or removes half, or always acts. Abilities last five seconds. Player 1 has
/// the talents that a test sets, the computer has none.
class TalentsInFight : public testing::Test
{
protected:
    TalentsInFight()
    {
        std::string list;
        // The loop starts at 1, so type 0 gets no entry. The doubled braces are fmt's escape for
        // single ones, and the comma is left out only while the list is still empty. Type 1, for
        // example, becomes an object with one level, a duration of 5 and a percentage of 50 or
        // 100.
        for (int type = 1; type < static_cast<int>(MAX); ++type)
            list += fmt::format(R"({}{{"TalentType":{},"MaxLevel":1,"perLevelDuration":[5],"talentParameters":)"
                                R"([{{"perLevelProgressionPerc":[{}]}}]}})",
                                list.empty() ? "" : ",", type, IsChance(static_cast<eTalentType>(type)) ? 100 : 50);
        // The table has to be in place before the managers are made below. This object is gone
        // when the constructor ends.
        DataFiles files;
        files.Deliver("TalentFiles/TalentsConfig.txt", "{\"m_ListTalents\":[" + list + "]}");
        GameManager& game = *GameManager::m_instance;
        game.Make<Warehouse>().InitializeNow();
        game.Make<TalentTreeManager>();
    }

    // For these talents the percentage is a probability, so 100 makes the results of the tests
    // repeatable. With 50, a blocked hit could do either damage.
    static bool IsChance(eTalentType type)
    {
        return type == TAP_SWIPE_IGNORE_BLOCK || type == NO_DAMAGE_WHEN_BLOCKED ||
               type == CANCEL_BLEED_POISON_STEAL_EFFECTS;
    }
    // Assigns the whole map, so the talent taken before is lost and exactly one is unlocked at a
    // time.
    static void Take(eTalentType type)
    {
        TalentTreeManager::Current().m_PlayerTalentData.UnlockedTalents = {
            {eTalentCategoryType::OFFENSE, {{0, type, 1}}}};
    }
    // Returns the damage of a basic tap. Without talents it is 20, or 5 if the victim blocks, and
    // the expected numbers in the tests build on these two.
    float Hit(int victim, bool isBlocking = false)
    {
        return fight.Strike(eMoveType::TAP, isBlocking, eCardTier::BASIC, victim);
    }
    /// Gives the fighter an ability of this kind, and returns for how many seconds it lasts.
    float SecondsOf(int player, Kind kind)
    {
        AbilityBase& ability = fight.Give(player, kind);
        // Set before the start, so that a change by a talent shows as a difference from 4 seconds.
        // The limit of 600 frames ends the loop if the ability doesn't stop.
        ability.m_durationLerped = 4.0f;
        ability.StartAbilityForced(player);
        int frames = 0;
        for (; ability.IsActive() && frames < 600; ++frames) fight.RunFrames();
        return static_cast<float>(frames) / AbilityFight::framesPerSecond;
    }
    /// The health that the ability has given to the player's fighter by its end; negative if it took some.
    float HealthBy(int player, Kind kind)
    {
        // The health is that of fighter 1 whoever owns the ability, so a bleeding that player 2
        // causes gives a negative result. The extra half second below lets the ability end before
        // the health is read.
        HealthManager& health = fight.HealthOf(1);
        health.m_CurrentHealth = 1000.0f;
        AbilityBase& ability = fight.Give(player, kind);
        ability.StartAbilityForced(player);
        fight.Wait(ability.Duration() + 0.5f);
        return health.m_CurrentHealth - 1000.0f;
    }

    // Members are initialized before the constructor's body runs, so the fight already exists when
    // the managers are made there.
    AbilityFight fight{{"Titan"}, {"Granite"}};
};

}

TEST_F(TalentsInFight, ChangeHits)
{
    EXPECT_NEAR(Hit(2, true), 5.0f, 0.001f);
    Take(TAP_SWIPE_IGNORE_BLOCK);
    EXPECT_NEAR(Hit(2, true), 20.0f, 0.001f);
    EXPECT_NEAR(Hit(1, true), 5.0f, 0.001f) << "the computer has no talents";
    Take(NO_DAMAGE_WHEN_BLOCKED);
    EXPECT_EQ(Hit(1, true), 0.0f);
    EXPECT_NEAR(Hit(1), 20.0f, 0.001f);

    Take(INCREASE_ATTACK_WHEN_HEALTH_BELOW_50_PERCENT);
    // The health is written directly, so a hit on player 1 comes before the damage is measured. At
    // 900 the talent adds half, 20 * 1.5 = 30, and the return to 1500 shows that the bonus goes
    // away again.
    for (auto [health, damage] : {std::pair(1500.0f, 20.0f), {900.0f, 30.0f}, {1500.0f, 20.0f}}) {
        fight.HealthOf(1).m_CurrentHealth = health;
        Hit(1);
        EXPECT_NEAR(Hit(2), damage, 0.001f) << "with a health of " << health;
    }

    // From here on the computer's hits are critical and do 30 instead of 20. Halving the extra 10
    // gives the 25 that the next two talents lead to.
    fight.Fighter(2).m_CharacterDetailsRef->m_CritPercentClassBonus = 1.0f;
    EXPECT_NEAR(Hit(1), 30.0f, 0.001f);
    Take(REDUCE_CRIT_DAMAGE_FROM_BLOCK);
    fight.Fighter(1).m_CharacterDetailsRef->m_BlockPrevent = 0.15f;
    EXPECT_NEAR(Hit(1), 25.0f, 0.001f);
    Take(DECREASE_CRIT_DAMAGE_OVER_TIME);
    AbilityBase& debuff = fight.Give(2, Kind::HEALTH_BLEED);
    debuff.StartAbilityForced(2);
    EXPECT_NEAR(Hit(1), 25.0f, 0.001f);
    // Longer than the talent's five seconds, so the full critical damage is back.
    fight.Wait(5.5f);
    EXPECT_NEAR(Hit(1), 30.0f, 0.001f);

    debuff.StartAbilityForced(2);
    EXPECT_NEAR(Hit(1), 25.0f, 0.001f);
    // Ends the effect early. The wait that follows goes past the five seconds at which it would
    // have run out by itself; a second return would push the damage above 30.
    debuff.StopAbility(true);
    EXPECT_NEAR(Hit(1), 30.0f, 0.001f) << "the talent should stop working with the ability that has harmed the fighter";
    fight.Wait(5.5f);
    EXPECT_NEAR(Hit(1), 30.0f, 0.001f) << "and isn't given back twice";
}

TEST_F(TalentsInFight, ChangeWhatAbilitiesDo)
{
    // The player is the one who uses the ability. Player 1 heals itself, while the bleeding comes
    // from player 2 and harms player 1, who has the talent.
    const struct
    {
        eTalentType talent;
        int player;
        Kind kind;
        float times;
    } cases[] = {
        {INCREASE_ALL_HEALING, 1, Kind::HEALTH_REGEN, 1.5f},
        {INCREASE_BLEED_HEALTHSTEAL_REGEN, 1, Kind::HEALTH_REGEN, 1.5f},
        {REDUCE_DAMAGE_FROM_BLEED_POISON_STEAL_EFFECTS, 2, Kind::HEALTH_BLEED, 0.5f},
        {CANCEL_BLEED_POISON_STEAL_EFFECTS, 2, Kind::HEALTH_BLEED, 0.0f},
    };
    for (const auto& [talent, player, kind, times] : cases) {
        Take(NONE);
        const float without = HealthBy(player, kind);
        // Without a real effect to compare with, a factor of 0 would pass even if the ability did
        // nothing.
        EXPECT_GT(std::abs(without), 50.0f);
        Take(talent);
        EXPECT_NEAR(HealthBy(player, kind), times * without, 1.0f) << EnumText(talent);
    }
}

/// With this talent, the opponent's healing is weaker while the opponent bleeds. Afterwards it must work as before,
/// whichever of the two began first.
TEST_F(TalentsInFight, WeakenHealingOnlyWhileTheyHurt)
{
    Take(REDUCE_ACTIVE_DEBUFF_HEALING);
    for (const bool hurtsFirst : {true, false}) {
        AbilityBase &healing = fight.Give(2, Kind::HEALTH_REGEN), &bleeding = fight.Give(1, Kind::HEALTH_BLEED);
        const float usual = healing.Param1();
        // Two seconds each, begun one second apart, overlap for one second. The value is checked
        // at the start of the overlap, and three seconds later both abilities are over.
        healing.m_durationLerped = bleeding.m_durationLerped = 2.0f;
        (hurtsFirst ? bleeding : healing).StartAbilityForced(hurtsFirst ? 1 : 2);
        fight.Wait(1.0f);
        (hurtsFirst ? healing : bleeding).StartAbilityForced(hurtsFirst ? 2 : 1);
        EXPECT_NEAR(healing.Param1(), 0.5f * usual, 0.001f * usual);
        fight.Wait(3.0f);
        EXPECT_FLOAT_EQ(healing.Param1(), usual) << hurtsFirst;
    }
}

TEST_F(TalentsInFight, ChangeHowLongAbilitiesLast)
{
    // SecondsOf sets 4 seconds, so half more gives 6 and half less gives 2. The rows that stay at
    // 4 show that a talent which shortens the opponent's abilities leaves the player's own alone.
    const struct
    {
        eTalentType talent;
        int player;
        Kind kind;
        float seconds;
    } cases[] = {
        {NONE, 1, Kind::STUN, 4.0f},
        {INCREASE_STUN_DURATION, 1, Kind::STUN, 6.0f},
        {DECREASE_STUN_DURATION, 2, Kind::STUN, 2.0f},
        {DECREASE_STUN_DURATION, 1, Kind::STUN, 4.0f},
        {REDUCE_ACTIVE_BUFF_DURATION, 2, Kind::DAMAGE, 2.0f},
        {REDUCE_ACTIVE_BUFF_DURATION, 1, Kind::DAMAGE, 4.0f},
    };
    for (const auto& [talent, player, kind, seconds] : cases) {
        Take(talent);
        EXPECT_NEAR(SecondsOf(player, kind), seconds, 0.1f) << EnumText(talent) << " for player " << player;
    }
}

TEST_F(TalentsInFight, AreInTheTextsOfAbilities)
{
    Take(DECREASE_STUN_DURATION);
    const AbilityBase& stun = fight.Give(2, Kind::STUN);
    // The format drops trailing zeros, as a text for players would: 3.0 becomes "3" and its half
    // "1.5".
    const std::string seconds = fmt::format("{:g}", stun.Duration()), fewer = fmt::format("{:g}", stun.Duration() / 2);
    const auto text = [&](bool isPlayer) {
        return GameTexts::GetGameplayAbilityDesc({stun, *fight.Fighter(2).m_CharacterDetailsRef, isPlayer, false},
                                                 false);
    };
    // The same stun is described twice. Only when it isn't the player's own does the talent
    // shorten the time in the text.
    EXPECT_THAT(text(true), HasSubstr(seconds));
    EXPECT_THAT(text(false), AllOf(HasSubstr(fewer), Not(HasSubstr(seconds))));
}
