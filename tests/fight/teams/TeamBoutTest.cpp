// Teams whose members change places.
#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/hands/Hands.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "support/AbilityFight.h"
#include "support/ArmedRun.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <random>

namespace {

const BareFight::Team men{"Titan", "Oak", "Baker"}, others{"Falcon", "Polar", "Juniper"};

TagTeam& TeamOf(const RealFight& fight, int player) { return *fight.Fighter(player).m_myTagPlayer->m_myTeam; }

void CallPartner(RealFight& fight, int player)
{
    TeamOf(fight, player).m_playerToBeTaggedIn = 1;
    fight.Press(player, eButton::TAG);
}

/// Both sides press buttons, begin abilities and call for partners at random, depending on the seed.
struct Script
{
    explicit Script(unsigned seed) : random(seed) {}

    void Direct(RealFight& fight, int player)
    {
        constexpr eButton buttons[] = {eButton::TAP,    eButton::DASH_FORWARD, eButton::RIGHT_SWIPE, eButton::MOVE_1,
                                       eButton::MOVE_2, eButton::MOVE_3,       eButton::TAUNT};
        constexpr eAbilityTriggerType events[] = {eAbilityTriggerType::LOW_HEALTH, eAbilityTriggerType::REVERSE_SUCCESS,
                                                  eAbilityTriggerType::FULL_ENERGY,
                                                  eAbilityTriggerType::SHARED_SP_SUCCESS};
        HealthManager& health = *fight.Fighter(player).m_healthManager;
        if (health.FactorHealth() < 0.3f) health.m_CurrentHealth = health.m_FullHealth; // prevents pins
        if (random() % 30 == 0) fight.Press(player, buttons[random() % std::size(buttons)]);
        if (random() % 100 == 0)
            CharacterAbilities::CheckForAbilityTriggers(*fight.Fighter(player).m_CharacterDetailsRef, player,
                                                        events[random() % std::size(events)]);
        if (random() % 100 == 0) {
            TeamOf(fight, player).m_playerToBeTaggedIn = static_cast<int>(random() % 3);
            fight.Press(player, eButton::TAG);
        }
    }

    std::mt19937 random;
};

struct Outcome
{
    uint64_t hash = 0;
    int tags[2]{};
    bool operator==(const Outcome&) const = default;
};

Outcome Play(unsigned seed)
{
    DeterminismArmFile arm = Armed("record"); // records the run, since only then the state has a hash
    arm.seed = static_cast<int>(seed);
    Arm(arm);
    Random::Start(seed);
    RealFight fight(men, others);
    EXPECT_TRUE(static_cast<BareFight&>(fight).RunToBell());
    Script script(seed);
    Outcome outcome;
    int inRing[2]{};
    for (int step = 0; step < 10'000; ++step) {
        if (KRN::timer < 10.0f) KRN::SetTimer(90.0f);
        for (int player : {1, 2}) script.Direct(fight, player);
        outcome.hash = outcome.hash * 31 + fight.RunSteps(1).front();
        for (int side : {0, 1}) {
            const int now = TeamOf(fight, side + 1).m_currentPlayerIndex;
            outcome.tags[side] += std::exchange(inRing[side], now) != now;
        }
    }
    DeterminismMode::EndRun("played");
    return outcome;
}

}

TEST(TeamBout, IsTheSameAgainWithTheSameSeed)
{
    const Outcome first = Play(5);
    fmt::print("hash of 10,000 steps {:016x}, partners came in {} and {} times\n", first.hash, first.tags[0],
               first.tags[1]);
    EXPECT_GT(std::min(first.tags[0], first.tags[1]), 2);
    EXPECT_EQ(Play(5), first);
    EXPECT_NE(Play(6), first);
}

TEST(TeamBout, HasTheEnergyOfTheFighterInTheRing)
{
    RealFight fight(men, others);
    ASSERT_TRUE(fight.RunToBell());
    TagTeam& team = TeamOf(fight, 1);
    team.GetPlayerDetails(1)->m_characterRarity = eRarity::STAR_5;
    team.GetPlayerDetails(1)->m_EnergyGainClassBonus = 1.0f;
    team.GetPlayerDetails(1)->m_CharRatingClassBonus = 0.0f; // gives this member the same bonus as all others
    EnergySystem& energy = *fight.Fighter(1).MyEnergySystem();
    const auto mostAndGain = [&](int member) {
        team.m_playerToBeTaggedIn = member;
        TagManager::Current().OnTag(true);
        energy.m_energy = 0.0f;
        energy.AddEnergyOnHit();
        return std::pair(energy.m_maxEnergy, energy.m_energy);
    };
    const GAMEPLAY_VARIABLES& v = GameVariables::Instance().GameplayVariables;
    EXPECT_EQ(mostAndGain(1), std::pair(v.m_MaxEnergySuper, v.energyOnHitMax));
    EXPECT_LT(mostAndGain(0), std::pair(v.m_MaxEnergy, v.energyOnHitMax));
}

TEST(TeamBout, SendsTheHealthiestPartnerForABeatenFighter)
{
    RealFight fight(men, others);
    ASSERT_TRUE(fight.RunToBell());
    const TagTeam& team = TeamOf(fight, 1);
    for (auto [index, health] : {std::pair{0, 0.0f}, {1, 0.5f}, {2, 0.9f}}) {
        HealthManager& own = *team.m_playerList[static_cast<size_t>(index)]->HealthMgr();
        own.m_CurrentHealth = own.m_FullHealth * health;
    }
    fight.Fighter(1).AutoTag();
    EXPECT_TRUE(fight.RunUntil([&] { return team.m_currentPlayerIndex == 2; }, 10.0f));
    fight.RunFrames(2);
    EXPECT_NEAR(fight.Fighter(1).m_healthManager->FactorHealth(), 0.9f, 0.01f);
}

TEST(TeamBout, LetsBothSidesTagAtOnceWhereOneDecidesWhoSuits)
{
    const BareFight::Team mixed{"Titan", "Granite"}, alsoMixed{"Falcon", "Comet"};
    for (const bool isSecondLater : {false, true}) {
        RealFight fight(mixed, alsoMixed);
        ASSERT_TRUE(fight.RunToBell());
        const auto isGone = [&](int player) { return TeamOf(fight, player).m_currentPlayerIndex == 1; };
        for (int player : {1, 2}) {
            ControlsScript& fighter = fight.Fighter(player);
            TeamOf(fight, player).m_playerToBeTaggedIn = 1;
            fighter.CastMove(fighter.myMoveSetScript->GetMoveByName("Tag_Out"), true);
            if (isSecondLater) fight.RunFrames(2);
        }
        ASSERT_TRUE(fight.RunUntil([&] { return isGone(1) || isGone(2); }));
        EXPECT_TRUE(isGone(1) && isGone(2)) << "two women come in together";
        fight.RunFrames(200);
        EXPECT_TRUE(isGone(1) && isGone(2)) << "and stay";
        for (int player : {1, 2}) {
            EXPECT_FALSE(fight.Fighter(player).currentMove);
            EXPECT_EQ(fight.Fighter(player).opControlsScript.Get(), &fight.Fighter(3 - player));
        }
    }
}

/// When a woman comes into the ring, the other team must send a woman, too, but none who is beaten already. A partner's
/// help from outside the ring (an assist) can also beat opponents who wait outside.
TEST(TeamBout, SendsNobodyWhoIsBeatenAgainstAWoman)
{
    RealFight fight({"Titan", "Granite"}, {"Falcon", "Comet", "Juniper"});
    ASSERT_TRUE(fight.RunToBell());
    TeamOf(fight, 2).m_playerList[1]->IsDefeated = true;
    TeamOf(fight, 1).m_playerToBeTaggedIn = 1;
    fight.Fighter(1).CastMove(fight.Fighter(1).myMoveSetScript->GetMoveByName("Tag_Out"), true);
    ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == 1; }));
    fight.RunFrames(10);
    EXPECT_EQ(TeamOf(fight, 2).m_currentPlayerIndex, 2);
}

TEST(TeamBout, BringsThePartnerInWhateverIsBlocked)
{
    for (const int caller : {1, 2}) {
        RealFight fight(men, others);
        ASSERT_TRUE(fight.RunToBell());
        CallPartner(fight, caller);
        ASSERT_TRUE(fight.RunUntil([&] { return Hands::Of(caller).IsChangingPlaces(); }));
        fight.Hold(caller, "P" + std::to_string(caller) + "Button5"); // keeps the button for blocks pressed
        EXPECT_TRUE(fight.RunUntil([&] { return !Hands::Of(caller).IsChangingPlaces(); }, 5.0f));
        EXPECT_EQ(TeamOf(fight, caller).m_currentPlayerIndex, 1);
    }
}

/// Both partners strike together, even if the fighter in the ring has stood idle for long. An idle fighter sometimes
/// changes the idle animation, perhaps just when the strike should begin.
TEST(TeamBout, StrikesTogetherHoweverLongTheFighterHasStood)
{
    for (int steps = 0; steps < 4; ++steps) {
        RealFight fight(men, others);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.RunFrames();
        ControlsScript& fighter = fight.Fighter(1);
        fighter.afkTimer = fighter.myMoveSetScript->basicMoves->idle->restingClipInterval - 0.0167f * steps;
        CallPartner(fight, 1);
        EXPECT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == 1; }, 10.0f)) << steps;
        EXPECT_FALSE(Hands::Of(1).IsTagging());
    }
}

/// A call for a partner that came too early must be forgotten, so that the player can call again, whichever way the
/// fighter walks.
TEST(TeamBout, LetsThePlayerCallAgainAfterACallInVain)
{
    const auto call = [](Hands::Wish wish, int what) {
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(wish), what);
    };
    for (const int way : {-1, 0, 1}) {
        RealFight fight(men, others);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(2);
        fight.RunFrames();
        CallPartner(fight, 2);
        ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 2).m_currentPlayerIndex == 1; }));
        call(Hands::Wish::Walk, way);
        fight.RunFrames(3);
        ASSERT_TRUE(fight.Fighter(1).currentMove) << "the fighter should be getting up";
        call(Hands::Wish::Tag, 1);
        ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove; }));
        fight.RunFrames(30);
        call(Hands::Wish::Tag, 1);
        EXPECT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == 1; }, 5.0f)) << way;
    }
}

/// A team that tags again and again could hardly be hit, so the partner who has come in stays for a while.
TEST(TeamBout, LetsThePartnerLeaveOnlyAfterAWhile)
{
    RealFight fight(men, others);
    ASSERT_TRUE(fight.RunToBell());
    const auto comesIn = [&](int partner, float seconds) {
        return fight.RunUntil(
            [&] {
                Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Tag), partner);
                return TeamOf(fight, 1).m_currentPlayerIndex == partner && !Hands::Of(1).IsTagging();
            },
            seconds);
    };
    ASSERT_TRUE(comesIn(1, 5.0f));
    EXPECT_FALSE(comesIn(0, 7.0f));
    EXPECT_TRUE(comesIn(0, 6.0f));
}

/// If the time runs out while partners change places, the match ends only after that. Otherwise, the partner who has
/// just come in would lose the match and all health.
TEST(TeamBout, EndsOnTimeOnceThePartnerIsThere)
{
    RealFight fight(men, others);
    ASSERT_TRUE(fight.RunToBell());
    CallPartner(fight, 1);
    ASSERT_TRUE(fight.RunUntil([] { return Hands::Of(1).IsChangingPlaces(); }, 3.0f));
    fight.Fighter(1).m_healthManager->m_CurrentHealth = 10.0f;
    KRN::SetTimer(0.0f);
    const ControlsScript* loser = nullptr;
    const Connection over = KRN::OnTimeOver.Connect([&] { loser = &fight.Fighter(1); });
    ASSERT_TRUE(fight.RunUntil([&] { return loser; }));
    EXPECT_EQ(TeamOf(fight, 1).m_currentPlayerIndex, 1);
    EXPECT_FALSE(Hands::Of(1).IsChangingPlaces());
}

/// Both teams must not call for their partners at once. Otherwise, a joint strike could hit a fighter who is just
/// leaving the ring, and that fighter's team would wait for a partner for the rest of the match.
TEST(TeamBout, LetsOneSideCallAtATime)
{
    for (const int first : {1, 2})
        for (const int between : {0, 1}) { // the second team calls for its partner so many steps after the first one
            RealFight fight(men, others);
            ASSERT_TRUE(fight.RunToBell());
            fight.ComeTogether();
            fight.GiveEnergy(first);
            fight.RunFrames();
            for (int player : {first, 3 - first}) {
                TindraRandomAI::Of(player)->ForceAITagOut();
                fight.RunFrames(player == first ? between : 0);
            }
            fight.RunFrames(900);
            EXPECT_FALSE(Hands::IsAnybodyTagging()) << first << ", " << between;
        }
}

/// After a joint strike was reversed, the player who began it can act again, even if the machine stalls just before the
/// reversal is decided.
TEST(TeamBout, LetsPartnersActAgainAfterAReversedJointStrike)
{
    for (const float stands : {0.0f, 0.4f}) { // seconds for which the machine stalls
        RealFight fight(men, others);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        for (int player : {1, 2}) fight.GiveEnergy(player);
        fight.RunFrames();
        CallPartner(fight, 1);
        const auto answers = [&] { return Reversals::Offered(fight.Fighter(2)); };
        ASSERT_TRUE(fight.RunUntil([&] { return !answers().empty(); }, 5.0f));
        fight.Press(2, answers().front());
        fight.RunFrames(59);
        EXPECT_TRUE(fight.Fighter(1).myMoveSetScript->IsReversible());
        Loop::Frame(stands);
        fight.RunFrames(1200);
        EXPECT_FALSE(Hands::Of(1).IsTagging()) << stands;
    }
}

/// A joint strike that an ability interrupts, by forcing one of the fighters to taunt, must not stop the fight.
TEST(TeamBout, GoesOnWhateverEndsAStrikeTogether)
{
    for (const int taunting : {1, 2})
        // Number of frames from the call for the partner to the forced taunt. The taunt then interrupts the fighter's
        // grip, the fighter's strike, or the partner's strike.
        for (const int frames : {24, 60, 200}) {
            RealFight fight(men, others);
            ASSERT_TRUE(fight.RunToBell());
            fight.ComeTogether();
            fight.GiveEnergy(1);
            fight.RunFrames();
            CallPartner(fight, 1);
            fight.RunFrames(frames);
            ASSERT_TRUE(Hands::Of(1).IsTagging());
            fight.Fighter(taunting).ForceTaunt();
            fight.RunFrames(900);
            EXPECT_TRUE(!Hands::IsAnybodyTagging() && !KRN::IsInSpecial() && Hands::Of(1).May(Hands::Deed::Block))
                << taunting << " after " << frames;
        }
}

TEST(TeamBout, PinsAnOpponentBeatenByTwoBeforeThePartnerComesIn)
{
    const BareFight::Team mixed{"Juniper", "Titan"}, alsoMixed{"Granite", "Polar"};
    for (const auto& [caller, isBeaten] : {std::pair{1, true}, {2, true}, {1, false}}) {
        RealFight fight(mixed, alsoMixed);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(caller);
        fight.RunFrames(); // in this frame, the game notices that a joint strike is possible
        const ControlsScript& other = fight.Fighter(3 - caller);
        if (isBeaten) other.m_healthManager->m_CurrentHealth = 100.0f;
        CallPartner(fight, caller);
        const auto isPartnerIn = [&] { return TeamOf(fight, caller).m_currentPlayerIndex == 1; };
        float lying = 0.0f;
        EXPECT_EQ(fight.RunUntil([&] {
            if (!other.IsPinned()) lying = other.Object().Position().x;
            return other.IsPinned() || isPartnerIn();
        }) && !isPartnerIn(),
                  isBeaten);
        if (isBeaten) {
            EXPECT_NEAR(other.Object().Position().x, lying, 0.1f) << "the beaten opponent should be pinned on the spot";
            fight.RunFrames(200);
            fight.Fighter(caller).SetFlowToCounter();
        }
        EXPECT_TRUE(fight.RunUntil(isPartnerIn)) << "after a near fall, too";
        EXPECT_EQ(TeamOf(fight, 3 - caller).m_currentPlayerIndex, 1) << "men fight men";
        EXPECT_FALSE(fight.Fighter(caller).currentMove);
    }
}

/// After a joint strike, the victim lies on the mat until they get up. The attackers change places within one step, but
/// nobody may be seen to jump.
TEST(TeamBout, AFighterThrownByTwoLiesUntilGettingUp)
{
    for (const int caller : {1, 2}) {
        RealFight fight(men, others);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(caller);
        fight.RunFrames();
        CallPartner(fight, caller);
        ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, caller).m_currentPlayerIndex == 1; }));
        const auto hipsOf = [&](int player) { return fight.Fighter(player).character->FindDeep("Hips")->Position(); };
        const float place = fight.Fighter(caller).Object().Position().x;
        for (int frame = 0; frame < 12; ++frame, fight.RunFrames()) {
            EXPECT_NEAR(hipsOf(caller).x, place, 0.2f) << caller << ", frame " << frame;
            EXPECT_LT(hipsOf(3 - caller).y, 0.4f) << caller << ", frame " << frame;
        }
    }
}

TEST(TeamBout, NobodyTakesOutsideWhatHasBegunWhileTwoStruck)
{
    AbilityFight fight(men, others);
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.RunFrames();
    CallPartner(fight, 1);
    const ControlsScript& leaving = fight.Fighter(1);
    ASSERT_TRUE(fight.RunUntil(
        [&] { return leaving.currentMove && leaving.IsInTagTransitionTandemSuccess(*leaving.currentMove); }));
    AbilityBase& lent = fight.Give(1, eCharacterAbility::MAX_HEALTH);
    lent.StartAbilityForced(1);
    ASSERT_GT(leaving.m_healthManager->m_AbilityTemporaryMaxHealth, 0.0f);
    ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == 1; }));
    EXPECT_FALSE(lent.IsActive());
    EXPECT_EQ(leaving.m_healthManager->m_AbilityTemporaryMaxHealth, 0.0f);
}

TEST(TeamBout, AReturningFighterPlaysNoMoveAskedForBefore)
{
    AbilityFight fight(men, others);
    const auto change = [&](int partner) {
        TeamOf(fight, 1).m_playerToBeTaggedIn = partner;
        fight.Press(1, eButton::TAG);
        return fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == partner; });
    };
    const Ptr<MoveMapBase> moves = fight.Fighter(1).GetMyMoveMap();
    const Ptr<Card> signature = moves->GetCard(eButton::MOVE_2);
    ASSERT_TRUE(change(1));
    moves->GetButtonPress(*signature);
    fight.RunFrames(300);
    ASSERT_TRUE(change(0));
    fight.RunFrames(10);
    EXPECT_FALSE(KRN::IsInSpecial());
    EXPECT_EQ(moves->GetCard(eButton::MOVE_2), signature) << "it is still at hand";
}

TEST(TeamBout, AReturningFighterCountsHitsInARowAnew)
{
    AbilityFight fight(men, others);
    fight.ComeTogether();
    const ControlsScript& fighter = fight.Fighter(1);
    ASSERT_TRUE(fight.RunUntil([&] {
        fight.Press(1, eButton::TAP);
        return fighter.streak.comboCount > 1.0f;
    }));
    for (const int partner : {1, 0}) {
        fight.RunFrames(120); // gives the fighter in the ring time to stand up
        TeamOf(fight, 1).m_playerToBeTaggedIn = partner;
        fight.Press(1, eButton::TAG);
        ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == partner; }));
    }
    EXPECT_EQ(fighter.streak.comboCount, 0.0f);
}

TEST(TeamBout, AReturningFighterHasEndedTheLastSpecial)
{
    AbilityFight fight(men, others);
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.RunFrames();
    CallPartner(fight, 1); // calls the partner for a joint strike, for which there is enough energy
    ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == 1; }));
    fight.RunFrames(120);
    fight.EnergyOf(1).m_energy = 0.0f; // without energy, the partners only change places
    TeamOf(fight, 1).m_playerToBeTaggedIn = 0;
    fight.Press(1, eButton::TAG);
    ASSERT_TRUE(fight.RunUntil([&] { return TeamOf(fight, 1).m_currentPlayerIndex == 0; }));
    EXPECT_FALSE(KRN::IsInSpecial());
}

/// A player who sees that a joint strike is possible needs a fifth to half a second to call the partner. The call must
/// still be in time.
TEST(TeamBout, APlayerHasTimeToCallForAJointStrike)
{
    constexpr int frames = 3600, quickest = 12, slowest = 30, untilOver = 400;
    int calls = 0, strikes = 0;
    const auto wish = [](Hands::Wish what, int which) {
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(what), which);
    };
    for (unsigned seed = 1; seed <= 9; ++seed) {
        Random::Start(seed);
        RealFight fight(men, others);
        ASSERT_TRUE(fight.RunToBell());
        KRN::SetCPU(2, true);
        TindraRandomAI::Of(2)->SetDifficulty(20);
        std::mt19937 random(seed);
        for (int frame = 0; frame < frames; ++frame) {
            fight.RunFrames();
            const ControlsScript& fighter = fight.Fighter(1);
            for (int player : {1, 2}) fight.Fighter(player).m_healthManager->m_CurrentHealth = 1000.0f;
            if (frame % 600 == 0) fight.GiveEnergy(1);
            const bool isFar = fighter.normalizedDistance > 0.2f;
            if (random() % 20 == 0)
                wish(Hands::Wish::Press, static_cast<int>(isFar ? eButton::DASH_FORWARD : eButton::TAP));
            const Ptr<Card> card = fighter.GetMyMoveMap()->PeekCardForButton(eButton::TAG, nullptr);
            if (!card || !card->isSpecial() || !Hands::Of(1).CanCallPartner()) continue;

            fight.RunFrames(quickest + static_cast<int>(random() % (slowest - quickest)));
            wish(Hands::Wish::Tag, (TeamOf(fight, 1).m_currentPlayerIndex + 1) % 3);
            ++calls;
            strikes += fight.RunUntil([] { return Hands::Of(1).m_tagStage == Hands::TagStage::FlowSuccess; }, 1.0f);
            fight.RunFrames(untilOver);
        }
    }
    fmt::print("{} of {} calls brought a strike of two\n", strikes, calls);
    EXPECT_GT(calls, 20);
    EXPECT_GT(strikes, calls * 4 / 5) << "the others meet a special or a charge that has just begun";
}
