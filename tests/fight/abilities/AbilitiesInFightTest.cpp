// Abilities in a real match: what starts them, their effects, and whether a match with them repeats exactly.
#include "core/balancing/GameVariables.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/Reversals.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialEnergyObject.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "support/AbilityFight.h"
#include "support/ArmedRun.h"
#include "support/DataFiles.h"
#include "support/GameProcess.h"
#include "support/UiPlayer.h"
#include "ui/framework/PanelTooltip.h"

#include <cmath>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <set>

namespace {

using Kind = eCharacterAbility;
using Category = eAbilityCategoryType;
using Trigger = eAbilityTriggerType;

/// Ten kinds of abilities, which some tests give to both fighters.
constexpr Kind starters[] = {Kind::ENERGY_GAIN_TAUNT, Kind::STUN_LOW_HEALTH, Kind::DAMAGE,       Kind::CRITICAL_RATE,
                             Kind::REDUCE_DAMAGE,     Kind::HEALTH_BLEED,    Kind::HEALTH_REGEN, Kind::ENERGY_STEAL,
                             Kind::REFLECT_DMG,       Kind::MAX_HEALTH};

class AbilitiesInFight : public testing::Test
{
protected:
    HealthManager& Health(int player) { return fight.HealthOf(player); }
    AbilityBase& Give(int player, Kind kind) { return fight.Give(player, kind); }
    void Fire(int player, Trigger trigger) { fight.Fire(player, trigger); }
    float Strike(eMoveType type, bool isBlocking = false, eCardTier tier = eCardTier::BASIC)
    {
        return fight.Strike(type, isBlocking, tier);
    }
    void Wait(float seconds) { fight.Wait(seconds); }

    AbilityFight fight;
    Heap heap;
};

}

TEST_F(AbilitiesInFight, HitsCountByTheirCardTheBlockAndLuck)
{
    const float tap = Strike(eMoveType::TAP), blocked = Strike(eMoveType::TAP, true);
    fight.Fighter(1).m_CharacterDetailsRef->m_CritPercentClassBonus = 1.0f;
    const float critical = Strike(eMoveType::TAP);
    fmt::print("tap {:.1f}, blocked {:.1f}, critical {:.1f}\n", tap, blocked, critical);
    EXPECT_NEAR(tap, 20.0f, 0.001f);
    EXPECT_NEAR(blocked, 5.0f, 0.001f);
    EXPECT_NEAR(critical, 30.0f, 0.001f);
}

/// The results screen replays the fighter's best moves. The damage in them must not count for tasks again.
TEST_F(AbilitiesInFight, WhatIsShownAgainCountsForNoTask)
{
    float told = 0.0f;
    const Connection hears =
        HealthManager::OnDamageDone.Connect([&](float damage, const CharacterDetails&) { told += damage; });
    Strike(eMoveType::TAP);
    fight.Fighter(1).isReplaying = true;
    Strike(eMoveType::TAP);
    EXPECT_NEAR(told, 20.0f, 0.001f);
}

TEST_F(AbilitiesInFight, HealthThatAnAbilityGivesGoesFirst)
{
    AbilityBase& ability = Give(2, Kind::MAX_HEALTH);
    Fire(2, Trigger::FULL_ENERGY);
    ASSERT_TRUE(ability.IsActive());
    EXPECT_EQ(Health(2).m_AbilityTemporaryMaxHealth, 400.0f); // a fifth of the full health
    Health(2).m_AbilityTemporaryCurrentHealth = 30.0f;
    Strike(eMoveType::TAP);
    EXPECT_NEAR(Health(2).m_AbilityTemporaryCurrentHealth, 10.0f, 0.001f);
    EXPECT_EQ(Health(2).m_CurrentHealth, 2000.0f);
    Strike(eMoveType::TAP);
    EXPECT_EQ(Health(2).m_AbilityTemporaryCurrentHealth, 0.0f);
    EXPECT_NEAR(Health(2).m_CurrentHealth, 1990.0f, 0.001f);
    ability.StopAbility(true);
    EXPECT_EQ(Health(2).m_AbilityTemporaryMaxHealth, 0.0f);
}

TEST(AbilitiesInTeams, ARelievedFighterIsNotStunnedForLowHealth)
{
    for (const bool isRelieved : {false, true}) {
        AbilityFight fight{{"Titan", "Granite"}, {"Falcon", "Juniper"}};
        ControlsScript& fighter = fight.Fighter(2);
        AbilityBase& help = fight.Give(2, Kind::AUTO_TAG);
        if (isRelieved) help.StartAbilityForced(2);
        ASSERT_EQ(help.IsActive(), isRelieved);
        fight.HealthOf(2).m_CurrentHealth = 1.0f;
        ControlsScript& opponent = fight.Fighter(1);
        opponent.CastMove(opponent.myMoveSetScript->GetMoveByName("Swipe_7"), true);
        fighter.DamageMe(100.0f, false, nullptr);
        ASSERT_LE(fight.HealthOf(2).m_CurrentHealth, 0.0f);
        EXPECT_EQ(fighter.stun.didNoHealthStun, !isRelieved);
        const TagTeam& team = *TagManager::Current().m_opponentTagTeam;
        EXPECT_EQ(fight.RunUntil([&] { return team.m_currentPlayerIndex == 1; }, 8.0f), isRelieved);
    }
}

TEST(AbilitiesInTeams, NothingRunsOnForARelievedFighter)
{
    AbilityFight fight{{"Titan", "Granite"}, {"Falcon"}};
    ControlsScript& leaving = fight.Fighter(1);
    AbilityBase& lending = fight.Give(1, Kind::MAX_HEALTH);
    AbilityBase& bleeding = fight.Give(2, Kind::HEALTH_BLEED);
    lending.StartAbilityForced(1);
    bleeding.StartAbilityForced(2);
    CharacterAbilities::TriggerTauntEnergyGainAbility(*leaving.m_CharacterDetailsRef, 1);
    const AbilityBase& taunt = *leaving.m_CharacterDetailsRef->m_TauntAbility;
    ASSERT_TRUE(lending.IsActive() && bleeding.IsActive() && taunt.IsActive());
    const TagTeam& team = *TagManager::Current().m_playerTagTeam;
    leaving.CastMove(leaving.myMoveSetScript->GetMoveByName("Tag_Out"), true);
    ASSERT_TRUE(fight.RunUntil([&] { return team.m_currentPlayerIndex == 1; }));
    EXPECT_FALSE(lending.IsActive());
    EXPECT_EQ(leaving.m_healthManager->m_AbilityTemporaryCurrentHealth, 0.0f);
    EXPECT_FALSE(bleeding.IsActive()) << "the fighter who bled has left the ring, so the bleeding should end";
    EXPECT_FALSE(taunt.IsActive()) << "the taunt should end, or its sign would stand beside the fighter's partner";
}

/// A fighter who leaves the ring during a stun must not come back stunned.
TEST(AbilitiesInTeams, AReturningFighterIsntStunnedForever)
{
    AbilityFight fight({"Titan"}, {"Falcon", "Polar"});
    ASSERT_TRUE(fight.RunToBell());
    const ControlsScript& stunned = fight.Fighter(2);
    AbilityBase& stun = fight.Give(1, Kind::STUN);
    stun.m_IsSigMoveAbility = true;
    stun.StartAbilityForced(1);
    ASSERT_TRUE(fight.RunUntil([&] { return stunned.stun.m_isInStunAnim; }));
    stun.ReStartAbility();
    const auto send = [](int member) {
        TagManager::Current().m_opponentTagTeam->m_playerToBeTaggedIn = member;
        TagManager::Current().OnTag(false);
    };
    send(1);
    fight.Wait(10.0f);
    send(0);
    fight.Wait(1.0f);
    EXPECT_FALSE(stunned.stun.m_isInPhysicalStun);
}

TEST_F(AbilitiesInFight, ASignatureMakesTheOpponentBleed)
{
    AbilityBase& bleeding = Give(1, Kind::HEALTH_BLEED);
    Fire(1, Trigger::SHARED_SP_SUCCESS); // this isn't the event for which the ability waits
    EXPECT_FALSE(bleeding.IsActive());
    Fire(1, Trigger::SIGNATURE_SUCCESS);
    ASSERT_TRUE(bleeding.IsActive());
    Wait(9.5f);
    EXPECT_TRUE(bleeding.IsActive());
    Wait(1.0f);
    EXPECT_FALSE(bleeding.IsActive());
    const float lost = 2000.0f - Health(2).m_CurrentHealth;
    fmt::print("bled {:.1f}\n", lost);
    EXPECT_NEAR(lost, 137.5f, 0.5f);
    Wait(1.0f);
    EXPECT_EQ(2000.0f - Health(2).m_CurrentHealth, lost);
}

TEST_F(AbilitiesInFight, ASequenceIsBrokenByAHit)
{
    AdvanceAbility& ability = AbilityFight::GiveSequence(fight.Fighter(1));
    using Event = eAdvanceAbilityTriggerType;
    AdvanceAbility::Capture(Event::BLOCK, 1);
    AdvanceAbility::CaptureHit(1);
    AdvanceAbility::Capture(Event::TAP, 1);
    EXPECT_FALSE(ability.IsActive());
    AdvanceAbility::Capture(Event::BLOCK, 2); // a block by the opponent doesn't count, so the sequence isn't complete
    AdvanceAbility::Capture(Event::BLOCK, 1);
    // The sequence is a block, then a tap. A second block doesn't break it, but counts as its new beginning.
    AdvanceAbility::Capture(Event::BLOCK, 1);
    AdvanceAbility::Capture(Event::TAP, 1);
    ASSERT_TRUE(ability.IsActive());
    EXPECT_NEAR(Strike(eMoveType::TAP), 30.0f, 0.001f);
    Wait(5.1f);
    EXPECT_FALSE(ability.IsActive());
}

TEST_F(AbilitiesInFight, ASpecialAfterOneThroughTheAirIsStronger)
{
    fight.ComeTogether();
    fight.GiveEnergy(1);
    AdvanceAbility& ability = AbilityFight::GiveSequence(fight.Fighter(1));
    ability.AbilityModifierList = {{.modifierType = eAbilityModifierTypes::INCREASE_PARAM_ON_HIGHLOW,
                                    .modifierValueList = {0.25f},
                                    .modifierAttributes = {eModifierAttribute::PARAM_VALUE}}};
    ability.StartAbilityForced(1);
    ability.memory.lastMoveWasAerial = true;
    fight.Press(1, eButton::MOVE_3);
    fight.RunFrames(5);
    ASSERT_TRUE(fight.Fighter(1).currentMove);
    EXPECT_TRUE(ability.memory.m_ActivateHighFly_Bonus);
    EXPECT_EQ(ability.memory.m_HighLowBonusCount, 1);
}

TEST_F(AbilitiesInFight, AStrikeIntoTheAirIsNoSuccess)
{
    AbilityBase& ability = Give(1, Kind::DAMAGE);
    ability.m_eTriggerType = Trigger::TAP_SWIPE_SUCCESS;
    AdvanceAbility& sequence = AbilityFight::GiveSequence(fight.Fighter(1));
    const auto strike = [&] {
        AdvanceAbility::Capture(eAdvanceAbilityTriggerType::BLOCK, 1);
        fight.Press(1, eButton::TAP);
        fight.RunFrames(60);
        return std::pair(ability.IsActive(), sequence.IsActive());
    };
    EXPECT_EQ(strike(), std::pair(false, false));
    fight.ComeTogether();
    EXPECT_EQ(strike(), std::pair(true, true));
}

TEST_F(AbilitiesInFight, AStrikeThatLandsIsASuccessThoughABlockFollows)
{
    AbilityBase& ability = Give(1, Kind::DAMAGE);
    ability.m_eTriggerType = Trigger::TAP_SWIPE_SUCCESS;
    fight.ComeTogether();
    fight.Press(1, eButton::TAP);
    fight.Hold(1, "P1Button5");
    ASSERT_TRUE(fight.RunUntil([&] { return Health(2).m_CurrentHealth < 2000.0f; }, 2.0f));
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).isBlocking; }, 2.0f));
    EXPECT_TRUE(ability.IsActive());
}

TEST_F(AbilitiesInFight, SomeWaitForARepeatedSpecial)
{
    const AbilityModifier twice{.AbilityType = Kind::DAMAGE,
                                .modifierType = eAbilityModifierTypes::CHECK_MOVE_REPEAT_CONDITION,
                                .modifierValueList = {static_cast<float>(eMoveType::SPECIAL_MOVE), 2.0f},
                                .modifierAttributes = {eModifierAttribute::MOVE_TYPE_LIST, eModifierAttribute::COUNT}};
    const AdvanceAbilityData design{.m_AdvAbilityList = {Kind::DAMAGE},
                                    .m_AdvAbilityModifiers = {twice},
                                    .m_probability = 100.0f,
                                    .m_probabilityMax = 100.0f,
                                    .m_DurationSecsMin = 5.0f,
                                    .m_DurationSecsMax = 5.0f,
                                    .m_baseAbilityTrigger = Trigger::REPEAT_MOVE};
    const AdvanceAbility& ability = AbilityFight::GiveDesign(fight.Fighter(1), design);
    for (bool isRepeated : {false, true, false}) {
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_3);
        fight.RunUntil([&] { return fight.Fighter(1).special.isInSpecialMoveFlow; });
        fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; });
        fight.RunFrames(30);
        EXPECT_EQ(ability.IsActive(), isRepeated);
        Wait(5.0f);
    }
    // removes the pointers to the ability's description, a variable that ends with this test
    fight.Fighter(1).m_CharacterDetailsRef->m_MyCharAdvAbilities.clear();
}

TEST_F(AbilitiesInFight, WhatBeginsWithASpecialEndsWithIt)
{
    AbilityBase& ability = Give(1, Kind::DAMAGE);
    ability.m_eTriggerType = Trigger::INIT_ALL;
    int done = 0;
    const Connection ends = ControlsScript::OnSpecialDone.Connect([&](auto&&...) { ++done; });
    const ControlsScript& fighter = fight.Fighter(1);
    for (const eMatchType match : {eMatchType::NONE, eMatchType::EVENT_A}) {
        ability.SetDuration(60.0f);
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return ability.IsActive(); }));
        fight.RunUntil([&] { return fighter.currentMove->currentFrame + 3 > fighter.currentMove->totalFrames; });
        // a special that only exists in one kind of match counts as done, but starts no abilities
        fighter.m_currentCard->m_isMatchSpecificMove = match;
        fight.RunUntil([&] { return !fighter.currentMove; });
        EXPECT_FALSE(ability.IsActive());
        Wait(5.0f);
    }
    EXPECT_EQ(done, 2);
}

/// A signature consists of several moves, but counts only once in an ability's sequence.
TEST_F(AbilitiesInFight, ASequenceHearsOfASignatureOnce)
{
    int begun = 0;
    const Connection begins = AdvanceAbility::OnCapturedMoveEvent.Connect(
        [&](eAdvanceAbilityTriggerType what, int) { begun += what == eAdvanceAbilityTriggerType::INIT_SIGNATURE; });
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.Press(1, eButton::MOVE_2);
    Wait(5.0f);
    EXPECT_EQ(begun, 1);
}

/// If an ability lasts until the end of the match, its name is shown for a moment when it begins, and only its icon
/// afterwards.
TEST_F(AbilitiesInFight, OneWithoutEndIsNamedWhenItBegins)
{
    float seconds = 0.0f;
    const Connection hears =
        NoticeEvents::OnUpdateAbilityEvent.Connect([&](int, auto&&, auto&&, float told) { seconds = told; });
    AbilityBase& ability = Give(2, Kind::CRITICAL_RATE);
    ability.m_isEndlessAbility = true;
    ability.StartAbilityForced(2);
    ASSERT_TRUE(ability.IsActive());
    EXPECT_GT(seconds, 2.0f);
}

TEST_F(AbilitiesInFight, OneThatBreaksGuardsIsSeenToDoSo)
{
    AbilityBase& ability = Give(1, Kind::CHARGE_UNBLOCKABLE);
    ability.isPassive = true;
    ability.StartAbilityForced(1);
    bool isSeen = false;
    const Connection glow = AbilityEvents::OnPassiveGlowConditionsMet.Connect(
        [&](bool, const Ptr<AbilityBase>& which, auto&&...) { isSeen |= which == &ability; });
    fight.ComeTogether();
    fight.GiveEnergy(1);
    const ControlsScript& attacker = fight.Fighter(1);
    fight.Hold(2, "P2Button5");
    fight.Press(1, eButton::CHARGE);
    ASSERT_TRUE(fight.RunUntil([&] { return attacker.isInSpecialMode(); }));
    EXPECT_FALSE(isSeen);
    fight.RunUntil([&] { return attacker.special.isInSpecialMoveFlow; });
    EXPECT_TRUE(isSeen);
}

TEST_F(AbilitiesInFight, OneLeavesTheOpponentOutOfBreath)
{
    fight.ComeTogether();
    AbilityBase& ability = Give(2, Kind::IDLE_AFTER_MOVE);
    ability.m_AbilityParam1Lerped = 2.0f;
    ability.StartAbilityForced(2);
    const auto strikes = [&] {
        fight.RunUntil([&] { return !fight.Fighter(1).currentMove; });
        fight.Press(1, eButton::TAP);
        fight.RunFrames(5);
        return fight.Fighter(1).currentMove != nullptr;
    };
    EXPECT_TRUE(strikes());
    EXPECT_FALSE(strikes());
    Wait(2.0f);
    EXPECT_TRUE(strikes());
    ability.StopAbility(true);
    EXPECT_TRUE(strikes()) << "the fighter should be able to strike again once the ability has ended";
}

TEST_F(AbilitiesInFight, NobodyGetsOutAtTheLastMomentWhereAMatchKnowsNone)
{
    FightBase& rules = *GameManager::CurrentFight();
    for (const auto& [type, chances] : {std::pair(eMatchType::STANDARD, 2), {eMatchType::EVENT_A, 0}}) {
        rules.m_matchType = type;
        fight.Fighter(1).setPinVariables();
        AbilityBase& ability = Give(1, Kind::PIN_2_LAST_CHANCE);
        ability.StartAbilityForced(1);
        ASSERT_TRUE(ability.IsActive());
        EXPECT_EQ(fight.Fighter(1).pins.lastChanceNum, chances) << EnumText(type);
        ability.StopAbility(true);
    }
}

TEST_F(AbilitiesInFight, APinnedFighterGetsFreeAsOftenAsTheAbilitySays)
{
    constexpr int pins = 400;
    AbilityBase& ability = Give(2, Kind::PIN_CHANCE);
    ability.StartAbilityForced(2);
    const float promised = ability.Param1() / 100.0f;
    ControlsScript& attacker = fight.Fighter(1);
    const Card& special = *attacker.GetMyMoveMap()->GetCard(eButton::MOVE_3);
    int escapes = 0;
    for (int i = 0; i < pins; ++i) {
        using enum QTEInfo::EventType;
        attacker.special.m_canGameEnd = false;
        QuickTimeEvents::OnQTEInit(QTEInfo(attacker, false, PIN, special));
        QuickTimeEvents::OnQTEDisplay(attacker);
        QuickTimeEvents::ApplyPinHeld(PIN, QuickTimeEvents::EventResult::CRITICAL, QuickTimeEvents::fullCount);
        QuickTimeEvents::ApplyQTEResult(PIN, QuickTimeEvents::EventResult::CRITICAL, QuickTimeEvents::fullCount);
        escapes += attacker.special.m_qteResult == eReversalResult::COUNTER;
    }
    EXPECT_NEAR(static_cast<float>(escapes) / pins, promised, 0.1f);
}

/// Some abilities weaken or block the opponent's abilities. This must last exactly as long as the ability says.
TEST_F(AbilitiesInFight, WhatIsTakenFromTheOpponent)
{
    AbilityBase &surprise = Give(2, Kind::RANDOM_BUFF), &ban = Give(1, Kind::RANDOM_NO_oBUFF);
    ban.StartAbilityForced(1);
    EXPECT_EQ(ban.randomAbilityRef.Get(), &surprise);
    surprise.StartAbilityForced(2);
    EXPECT_FALSE(surprise.IsActive());
    ban.StopAbility(true);
    EXPECT_EQ(ban.m_eAbility, Kind::RANDOM_NO_oBUFF);
    surprise.StartAbilityForced(2);
    EXPECT_TRUE(surprise.IsActive());

    Give(1, Kind::REMOVE_OPP_ACTIVE_ABILITIES).StartAbilityForced(1);
    EXPECT_FALSE(surprise.IsActive());
    surprise.StopAbility(true); // as when the ability's fighter leaves the ring
    surprise.StartAbilityForced(2);
    EXPECT_FALSE(surprise.IsActive()) << "it is gone for the rest of the fight";
}

TEST_F(AbilitiesInFight, ABlockedBlowComesBack)
{
    Give(2, Kind::REFLECT_DMG);
    Fire(2, Trigger::PARRY_SUCCESS);
    EXPECT_EQ(Strike(eMoveType::TAP, true), 0.0f);
    EXPECT_EQ(Health(1).m_CurrentHealth, 2000.0f); // the attacker suffers the returned damage a moment later
    Wait(0.1f);
    EXPECT_NEAR(Health(1).m_CurrentHealth, 1995.0f, 0.001f);
    EXPECT_NEAR(Strike(eMoveType::TAP), 20.0f, 0.001f); // a strike that isn't blocked does its usual damage
}

TEST_F(AbilitiesInFight, StacksRunOutOneByOne)
{
    AbilityBase& ability = Give(1, Kind::DAMAGE);
    Fire(1, Trigger::SHARED_SP_SUCCESS);
    Wait(4.0f);
    Fire(1, Trigger::SHARED_SP_SUCCESS);
    EXPECT_EQ(ability.ActiveCount(), 2);
    EXPECT_NEAR(Strike(eMoveType::TAP), 30.0f, 0.001f);
    Wait(4.1f);
    EXPECT_EQ(ability.ActiveCount(), 1);
    EXPECT_NEAR(Strike(eMoveType::TAP), 25.0f, 0.001f);
    Wait(4.0f);
    EXPECT_FALSE(ability.IsActive());
}

TEST_F(AbilitiesInFight, EnergyIsStolenAsLongAsThereIsSome)
{
    EnergySystem &mine = *fight.Fighter(1).MyEnergySystem(), &theirs = *fight.Fighter(2).MyEnergySystem();
    mine.m_energy = 0.0f;
    theirs.m_energy = theirs.m_maxEnergy;
    Give(1, Kind::ENERGY_STEAL);
    Fire(1, Trigger::REVERSE_SUCCESS);
    Wait(5.5f);
    EXPECT_NEAR(mine.m_energy, 0.2f * mine.m_maxEnergy, 0.1f);
    EXPECT_NEAR(theirs.m_energy, 0.8f * theirs.m_maxEnergy, 0.1f);
}

TEST_F(AbilitiesInFight, BorrowedEnergyGoesBackWhileItLasts)
{
    EnergySystem& mine = *fight.Fighter(1).MyEnergySystem();
    mine.m_energy = 0.0f;
    AbilityBase& loan = Give(1, Kind::TEMPORARY_ENERGY);
    loan.m_eTriggerType = Trigger::REVERSE_SUCCESS;
    Fire(1, Trigger::REVERSE_SUCCESS);
    // `borrowed`: energy that the ability lends; `byItself`: energy that a fighter gains per second anyway
    const float borrowed = 0.2f * mine.m_maxEnergy, byItself = 0.06f;
    EXPECT_NEAR(mine.m_energy, borrowed, 0.1f);
    Wait(5.0f);
    EXPECT_NEAR(mine.m_energy, 0.5f * borrowed, 0.1f + 5.0f * byItself);
    Wait(5.5f);
    EXPECT_NEAR(mine.m_energy, 0.0f, 0.1f + 10.0f * byItself);
}

TEST_F(AbilitiesInFight, WhoStealsGainsTheRestOnceMore)
{
    EnergySystem &mine = fight.EnergyOf(1), &theirs = fight.EnergyOf(2);
    const auto gainedIn = [&](float seconds) {
        mine.m_energy = 0.0f;
        theirs.m_energy = theirs.m_maxEnergy;
        Wait(seconds);
        return mine.m_energy;
    };
    AbilityBase &gain = Give(1, Kind::ENERGY_GAIN), &steal = Give(1, Kind::ENERGY_STEAL);
    for (AbilityBase* ability : {&gain, &steal}) ability->m_durationLerped = 10.0f;
    gain.m_AbilityParam1Lerped = 10.0f / mine.m_maxEnergy; // the ability brings 10 energy within 10 seconds
    steal.m_AbilityParam1Lerped = 5.0f / mine.m_maxEnergy;
    gain.StartAbilityForced(1);
    EXPECT_NEAR(gainedIn(1.0f), 1.0f, 0.05f);
    steal.StartAbilityForced(1);
    EXPECT_NEAR(gainedIn(1.0f), 2.5f, 0.05f);
}

TEST_F(AbilitiesInFight, AForbiddenSpecialIsPlayedByNobody)
{
    fight.ComeTogether();
    fight.GiveEnergy(1);
    AbilityBase &ban = Give(2, Kind::DISABLE_SPECIAL), &other = Give(2, Kind::DISABLE_SPECIAL);
    std::vector<std::pair<eMoveType, bool>> lights;
    const Connection allowed = PanelGameSpecial::OnActivateSPMove.Connect(
        [&](eMoveType type, bool isPlayer) { lights.push_back({type, isPlayer}); });
    for (AbilityBase* ability : {&ban, &other}) ability->StartAbilityForced(2);
    const auto plays = [&] {
        fight.Press(1, eButton::MOVE_3);
        fight.RunFrames(5);
        return fight.Fighter(1).currentMove != nullptr;
    };
    EXPECT_FALSE(plays());
    ban.StopAbility(true);
    EXPECT_FALSE(plays()) << "another one forbids it, too";
    EXPECT_TRUE(lights.empty());
    other.StopAbility(true);
    EXPECT_EQ(lights, (std::vector{std::pair(eMoveType::SPECIAL_MOVE, true)}));
    EXPECT_TRUE(plays());
}

TEST_F(AbilitiesInFight, AForbiddenSpecialIsGreyUntilItIsAllowed)
{
    const auto& panel = dynamic_cast<PanelGameSpecial&>(AbilityFight::Open("PanelGameSpecial"));
    const PanelGameSpecialObject& special = *panel.GetSpecialObject(2);
    const auto isLit = [&] {
        fight.RunFrames(2);
        return special.objSpecial->IsSetActive();
    };
    fight.GiveEnergy(1);
    EXPECT_TRUE(isLit());
    const Color lit = special.spriteIcon->GetColor();
    AbilityBase& ban = Give(2, Kind::DISABLE_SPECIAL);
    ban.StartAbilityForced(2);
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(isLit());
        EXPECT_NE(special.spriteIcon->GetColor(), lit);
        PanelGameSpecial::OnSpecialResetEvent(true, true); // the game raises this event after each special
    }
    ban.StopAbility(true);
    EXPECT_TRUE(isLit());
    EXPECT_EQ(special.spriteIcon->GetColor(), lit);
}

TEST_F(AbilitiesInFight, AFighterWhoReversesEverythingNeedsNoEnergyForIt)
{
    fight.ComeTogether();
    fight.GiveEnergy(1);
    Give(2, Kind::AUTO_REVERSE_ALL).StartAbilityForced(2);
    fight.EnergyOf(2).m_energy = 0.0f;
    const float before = Health(1).m_CurrentHealth;
    fight.Press(1, eButton::MOVE_3);
    EXPECT_TRUE(fight.RunUntil([&] { return Health(1).m_CurrentHealth < before; }, 10.0f));
}

TEST_F(AbilitiesInFight, LockedEnergyIsSeen)
{
    const auto& panel = dynamic_cast<PanelGameSpecial&>(AbilityFight::Open("PanelGameSpecial"));
    fight.EnergyOf(2).m_energy = 5.0f;
    AbilityBase& lock = Give(1, Kind::ENERGY_BLOCK);
    lock.StartAbilityForced(1);
    fight.RunFrames(30);
    UiPlayer::Picture("EnergyLocked");
    EXPECT_TRUE(UiPlayer::IsShown(*panel.energyOpponent, "objLock"));
    EXPECT_FALSE(UiPlayer::IsShown(*panel.energyPlayer, "objLock"));
    EXPECT_EQ(fight.EnergyOf(2).m_energy, 5.0f);
    lock.StopAbility(true);
    fight.RunFrames(2);
    EXPECT_FALSE(UiPlayer::IsShown(*panel.energyOpponent, "objLock"));
}

TEST_F(AbilitiesInFight, ATapOnTheirSignTellsTheirName)
{
    ComponentTypes::Register<PanelTooltip>();
    auto& tip = dynamic_cast<PanelTooltip&>(
        *Templates::Make<PanelBase>("03_UI_Assets/Prefabs/PanelTooltip", UiRoot::Get().Object()));
    tip.Initialize(true);
    const PanelBase& panel = AbilityFight::Open("PanelGamePlayer");
    AbilityBase& surprise = Give(1, Kind::DAMAGE);
    surprise.StartAbilityForced(1);
    // as if a surprise, an ability that turns into a random one, had turned into this one
    surprise.randomType = Kind::RANDOM_BUFF;
    fight.RunFrames(10);
    UiPlayer::Click(panel, "Ability_0");
    fight.RunFrames(20);
    UiPlayer::Picture("AbilityTip");
    EXPECT_TRUE(PanelTooltip::IsActive());
    EXPECT_THAT(tip.labelTooltip->Text(), testing::StartsWith("Surprise buff: "));
}

TEST_F(AbilitiesInFight, WhoIsStunnedByOneTurnsNothingRound)
{
    const auto isOffered = [&](bool isStunned) {
        AbilityBase& stun = Give(1, Kind::STUN);
        if (isStunned) stun.StartAbilityForced(1);
        for (int player : {1, 2}) fight.GiveEnergy(player);
        fight.Press(1, eButton::MOVE_3);
        const bool isAnswered = fight.RunUntil([&] { return !Reversals::Offered(fight.Fighter(2)).empty(); }, 2.5f);
        stun.StopAbility(true);
        fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; });
        return isAnswered;
    };
    fight.ComeTogether();
    EXPECT_FALSE(isOffered(true));
    fight.ComeTogether();
    EXPECT_TRUE(isOffered(false));
}

TEST_F(AbilitiesInFight, SomeCountInTheirShowOnly)
{
    using Deed = eAdvanceAbilityTriggerType;
    const AdvanceAbilityData design{.requiredMoveSequence = {Deed::BLOCK},
                                    .m_AdvAbilityList = {Kind::INCREASE_DAMAGE_IN_EVENT},
                                    // only matters for other abilities; this one must begin at any health
                                    .PlayerHealthLowLevelInPerc = 10,
                                    .m_probability = 100.0f,
                                    .m_probabilityMax = 100.0f,
                                    .m_AbilityShowList = {eShowType::SKELDA}};
    AdvanceAbility& ability = AbilityFight::GiveDesign(fight.Fighter(1), design);
    const auto begins = [&] {
        AdvanceAbility::Capture(Deed::BLOCK, 1);
        return std::exchange(ability.m_IsActive, false);
    };
    EXPECT_FALSE(begins()) << "no episode";
    const auto episode = GameManager::m_instance->m_currentEpisode = std::make_shared<EpisodeData>();
    EXPECT_FALSE(begins()) << "another show";
    episode->m_showType = eShowType::SKELDA;
    EXPECT_TRUE(begins());
    // removes the pointers to the ability's description, a variable that ends with this test
    fight.Fighter(1).m_CharacterDetailsRef->m_MyCharAdvAbilities.clear();
}

/// Whatever an ability does to the opponent's abilities, the fight must go on.
TEST_F(AbilitiesInFight, EveryKindBeginsAndEnds)
{
    for (Kind kind : starters)
        for (int player : {1, 2}) Give(player, kind);
    int begun = 0;
    for (int i = 1; i < static_cast<int>(Kind::MAX); ++i) {
        const Kind kind = static_cast<Kind>(i);
        if (!AbilityCollection::Current().GetDefinition(kind)) continue;
        for (int player : {1, 2}) {
            AbilityBase& ability = Give(player, kind);
            ability.StartAbilityForced(player);
            begun += ability.IsActive();
            fight.RunFrames(2);
            ability.StopAbility(true);
            EXPECT_FALSE(ability.m_IsActive) << EnumText(kind);
        }
        for (int player : {1, 2}) Health(player).m_CurrentHealth = 2000.0f;
    }
    EXPECT_GT(begun, 300);
    for (int player : {1, 2}) EXPECT_TRUE(std::isfinite(Health(player).m_CurrentHealth));
}

TEST_F(AbilitiesInFight, OfACharactersRecordBeginWithTheMatchATauntAndAMove)
{
    CharacterDetails& character = *fight.Fighter(1).m_CharacterDetailsRef;
    character.m_SharedAbility1 = {.abilityName = Kind::CRITICAL_RATE, .abilityTrigger = Trigger::PASSIVE};
    character.m_SigMoveAbility1 = {.abilityName = Kind::HEALTH_BLEED, .abilityMove = eMyButton::Tap_8};
    character.InitializeCharAbilities_Revamp();
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities) ability->m_probabilityLerped = 100.0f;
    fight.Fighter(1).checkAbilityStart(true, false);
    EXPECT_TRUE(CharacterAbilities::HasRunningAbility(character, Category::CRITICAL_RATE));
    EXPECT_FALSE(CharacterAbilities::HasRunningAbility(character, Category::HEALTH_BLEED));
    CharacterAbilities::CheckSignatureMoveAbilityTrigger(character, 1, eMyButton::Tap_8, false, false, -1.0f);
    EXPECT_TRUE(CharacterAbilities::HasRunningAbility(character, Category::HEALTH_BLEED));

    const EnergySystem& energy = *fight.Fighter(1).MyEnergySystem();
    const auto gain = [&] {
        const float before = energy.m_energy;
        fight.RunFrames(120);
        return energy.m_energy - before;
    };
    const float without = gain();
    fight.Fighter(1).myMoveSetScript->OnTauntEnd();
    const float with = gain();
    fmt::print("energy in two seconds: {:.3f}, after a taunt {:.3f}\n", without, with);
    EXPECT_GT(with, 1.5f * without);
}

TEST(AbilitiesFromFiles, AFightBeginsWithDamagedFiles)
{
    constexpr std::string_view damaged = "{\"m_ListAbilities\": [{\"m_eAb";
    DataFiles files;
    files.Package("16_MoveAssets/Male/Basic/Tap_2.json", damaged);
    std::string titan = *Resources::ReadFile("06_CharacterAssets/Male/Titan.json");
    constexpr std::string_view tap = "Basic/Tap_3";
    ASSERT_NE(titan.find(tap), std::string::npos);
    titan.replace(titan.find(tap), tap.size(), "Basic/Gone"); // as if the move's file were missing
    files.Package("06_CharacterAssets/Male/Titan.json", titan);
    files.Deliver("AbilityFiles/AbilitiesConfig.txt", damaged);
    files.Deliver("AbilityFiles/AbilitiesCategoryConfig.txt", damaged);
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    // the duration comes from the packaged table
    EXPECT_TRUE(AbilityFight::Give(fight.Fighter(1), Kind::DAMAGE).Duration() > 0.0f);
    const auto isHurt = [&] { return fight.Health(2) < fight.Fighter(2).m_healthManager->m_FullHealth; };
    for (int i = 0; i < 3000 && !isHurt(); ++i) { // the first strikes may miss
        if (i % 40 == 0) fight.Press(1, eButton::TAP);
        fight.RunFrames();
    }
    EXPECT_TRUE(isHurt());
}

// --- Again

namespace {

/// Lets the abilities of both fighters begin again and again while the fighters act. Steps that run again repeat their
/// inputs. Returns the hash of each step.
std::vector<uint64_t> Play(RealFight& fight, int steps)
{
    std::vector<uint64_t> hashes;
    std::set<const AbilityBase*> begun;
    for (int i = 0; i < steps; ++i) {
        if (!DeterminismMode::IsResimulating()) {
            if (i % 40 == 0) fight.Press(1, i % 120 == 0 ? eButton::MOVE_3 : eButton::TAP);
            if (i % 55 == 0) fight.Press(2, eButton::TAP);
        }
        if (i % 90 == 0)
            for (int player : {1, 2})
                for (const Ptr<AbilityBase>& ability :
                     CharacterAbilities::GetAllAbilities(*fight.Fighter(player).m_CharacterDetailsRef)) {
                    ability->CheckForAbilityTrigger(player);
                    if (ability->IsActive()) begun.insert(ability.Get());
                }
        hashes.push_back(fight.RunSteps(1).front());
    }
    EXPECT_EQ(begun.size(), 2 * (std::size(starters) + 1));
    return hashes;
}

void Prepare(RealFight& fight)
{
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    for (int player : {1, 2}) {
        fight.GiveEnergy(player);
        for (Kind kind : starters) AbilityFight::Give(fight.Fighter(player), kind);
        AbilityFight::GiveSequence(fight.Fighter(player));
    }
}

constexpr int steps = 600;

}

TEST(AbilitiesAgain, AreTheSameFromAnEarlierStep)
{
    Arm(Armed("record"));
    RealFight fight;
    Prepare(fight);
    DeterminismStateRing::Reset();
    DeterminismStateRing::Save(0);
    const int frame = DeterminismMode::FixedFrame;
    const std::vector<uint64_t> first = Play(fight, steps);
    const float health = fight.Health(2);
    EXPECT_LT(health, fight.Fighter(2).m_healthManager->m_FullHealth);
    ASSERT_TRUE(DeterminismStateRing::Restore(0));
    DeterminismMode::FixedFrame = frame;
    EXPECT_EQ(fight.Health(2), fight.Fighter(2).m_healthManager->m_FullHealth);
    DeterminismSyncTest::IsResimulating = true;
    EXPECT_TRUE(Play(fight, steps) == first);
    DeterminismSyncTest::IsResimulating = false;
    EXPECT_EQ(fight.Health(2), health);
}

TEST(AbilitiesAgain, DISABLED_InAnotherProcess)
{
    Arm(Armed("record"));
    RealFight fight;
    Prepare(fight);
    uint64_t all = 0;
    for (uint64_t hash : Play(fight, steps)) all = all * 31 + hash;
    ASSERT_TRUE(Files::Write(GameProcess::Argument(), std::to_string(all)));
}

TEST(AbilitiesAgain, AreTheSameInTwoProcesses)
{
    const TemporaryFolder folder;
    std::vector<std::string> results;
    for (const char* name : {"first", "second"}) {
        const TemporaryFolder data;
        EXPECT_EQ(GameProcess("AbilitiesAgain.DISABLED_InAnotherProcess", data.Path(), folder / name).Wait(), 0);
        const Result<std::string> written = Files::Read(folder / name);
        results.push_back(written ? *written : name);
    }
    fmt::print("hash of {} steps: {}, and in another process {}\n", steps, results[0], results[1]);
    EXPECT_EQ(results[0], results[1]);
}
