// A match of the game's own wrestlers, from the bell to the pin.
#include "core/balancing/GameVariables.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/TrainingResetController.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/Reversals.h"
#include "fight/hands/Hands.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "support/ArmedRun.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

namespace {

using Meter = QuickTimeEvents::EventResult;

// A stunned or blocking fighter may have no move either, so the substate must be checked as well.
bool IsIdle(const ControlsScript& fighter)
{
    return !fighter.currentMove && fighter.m_isInIdle && fighter.currentSubState == SubStates::Resting;
}

// Each test starts after the bell, with the fighters close together and enough energy for fighter
// 1 to play a special. Fighter 2 gets none, so a test that needs a reversal must give it.
class Bout : public testing::Test
{
protected:
    void SetUp() override
    {
        ASSERT_TRUE(fight.IsReady());
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
    }
    // Tells whether both came to rest within the time. Tests also use it to make sure that no
    // fighter is stuck after what they have done.
    bool BothStandAgain(float seconds = 10.0f)
    {
        return fight.RunUntil([&] { return IsIdle(fight.Fighter(1)) && IsIdle(fight.Fighter(2)); }, seconds);
    }
    /// Moves the fighters apart as soon as possible, with room behind the opponent.
    bool StandApart(float metres)
    {
        // The wait comes first, because a move that is still going on could carry the fighters
        // away from their new places. Fighter 2 is put in the middle of the ring and fighter 1 to
        // the left.
        if (!BothStandAgain()) return false;
        fight.Fighter(1).Object().SetPosition(Vec3(-metres, 0.0f, 0.0f));
        fight.Fighter(2).Object().SetPosition(Vec3(0.0f));
        fight.RunFrames();
        return true;
    }
    /// Answers each pin at once with this result.
    void AnswerPins(Meter result)
    {
        // The connection is kept in a member, so pins are answered until the test ends. A local
        // one would be cut when this method returns.
        m_answer = QuickTimeEvents::OnQTEDisplayEvent.Connect(
            [result](QTEInfo::EventType type, float, auto&&) { QuickTimeEvents::OnQTEResult(type, result, 3); });
    }
    // A failed ASSERT leaves only this method, not the test that called it. On success, fighter 1
    // is in the pin, and the meter may already have been answered if AnswerPins was called before.
    void PlaySpecialOnTiredOpponent()
    {
        fight.Fighter(2).m_healthManager->m_CurrentHealth = 400.0f;
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] { return IsPinning(); }));
    }
    bool IsPinning() const
    {
        const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
        return move && move->m_isPinType;
    }

    RealFight fight;

private:
    Connection m_answer;
};

/// Makes both fighters tap, dash and play specials in turn.
void PressSomething(RealFight& fight, int frame)
{
    // The button depends on the frame alone, so the same run can be played again. With 50 frames a
    // turn, frame 0 gives the special, 50 a dash, 100 a tap, 150 a dash, 200 a tap and 250 a dash;
    // at 300 the special comes round again.
    const auto button = [&](int every) {
        const int turn = frame / every;
        return turn % 6 == 0 ? eButton::MOVE_3 : turn % 2 == 0 ? eButton::TAP : eButton::DASH_FORWARD;
    };
    if (frame % 50 == 0) fight.Press(1, button(50));
    if (frame % 70 == 0) fight.Press(2, button(70));
}

}

TEST_F(Bout, ATapHurtsAndStunsForAMoment)
{
    const float before = fight.Health(2);
    fight.Press(1, eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(2) < before; }, 2.0f));
    const ControlsScript& attacker = fight.Fighter(1);
    // The loss is the product of the hit's own factor, the damage of a tap and the attacker's
    // class bonus. It is read in the very frame of the hit, while the attacker's current move is
    // still the tap.
    EXPECT_FLOAT_EQ(before - fight.Health(2), attacker.currentMove->hits.front()->damageOnHit *
                                                  GameVariables::Instance().CardDamageVariables.DAMAGE_TAP *
                                                  attacker.m_CharacterDetailsRef->m_DamageClassBonus);
    EXPECT_EQ(fight.Fighter(2).currentSubState, SubStates::Stunned);
    EXPECT_TRUE(BothStandAgain(2.0f));
    EXPECT_EQ(fight.Health(1), before);
}

TEST_F(Bout, AStrikeThatLandsCountsForTasksWhateverFollows)
{
    int told = 0;
    const Connection hears =
        CharacterDetails::OnActionDone.Connect([&](const CharacterDetails&, eAbilityTriggerType done) {
            // Adds 1 for a successful tap or swipe and 0 for other actions, which are reported
            // through the same event.
            told += done == eAbilityTriggerType::TAP_SWIPE_SUCCESS;
        });
    fight.Press(1, eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(2) < 1000.0f; }, 2.0f));
    fight.Hold(2, "P2Button5"); // presses the block too late
    ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove; }, 2.0f));
    EXPECT_EQ(told, 1);
    // The block is still held, so the next tap meets a guard that is up.
    fight.RunFrames(60);
    fight.Press(1, eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(2).currentSubState == SubStates::Blocking; }, 2.0f));
    // A wrong report might come only after the block has begun, so the test waits a second before
    // it counts again.
    fight.RunFrames(60);
    EXPECT_EQ(told, 1) << "that one was blocked";
}

TEST_F(Bout, ADragToTheOpponentStrikesOrComesNearer)
{
    // The same wish is made at both distances, so only the gap can decide: 1.5 m is near enough
    // for a swipe, while 2.2 m calls for a dash.
    for (const auto& [apart, meant] : {std::pair(1.5f, eMoveType::SWIPE), {2.2f, eMoveType::DASH_FORWARD_FAR}}) {
        for (const int player : {1, 2})
            fight.Fighter(player).Object().SetPosition({(player == 1 ? -0.5f : 0.5f) * apart, 0.0f, 0.0f});
        fight.RunFrames(2);
        // The wish goes in as a decision instead of a pressed button, so the choice between strike
        // and dash is left to the fighter's hands.
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::SwipeRight));
        ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).currentMove != nullptr; }, 1.0f));
        EXPECT_EQ(fight.Fighter(1).GetCurrentCard()->m_type, meant) << apart;
        ASSERT_TRUE(BothStandAgain());
    }
}

TEST_F(Bout, AStrikeIsPosedWhenItLandsAndSeenOnTheStruckOne)
{
    const auto clips = [&](int player) { return fight.Fighter(player).myMoveSetScript->animatorControl; };
    fight.Press(1, eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return !!fight.Fighter(1).currentMove; }, 1.0f));
    // A tenth of a second is six frames; eight leave a little room.
    fight.RunFrames(8);
    EXPECT_FALSE(clips(1)->animator->IsInTransition())
        << "the change to the strike's pose should take a tenth of a second, however long the fighter had stood idle";
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(2) < 1000.0f; }, 1.0f));
    // Checked in the frame in which health drops: the reaction must be showing already, not still
    // be blended in.
    EXPECT_FALSE(clips(2)->animator->IsInTransition());
    EXPECT_GT(clips(2)->GetCurrentClipTime(), 0.05f)
        << "the struck fighter shouldn't stand in the guard's pose while the fight holds its breath";
}

TEST_F(Bout, AFighterStruckAgainAndAgainGetsTurns)
{
    // Counts the moments when fighter 2 becomes free, not the frames of freedom. `isFree` starts
    // as true, so that the freedom before the first blow isn't counted as a turn.
    int turns = 0;
    bool isFree = true;
    fight.RunUntil(
        [&] {
            fight.Press(1, eButton::TAP);
            const ControlsScript& struck = fight.Fighter(2);
            const bool wasFree = std::exchange(isFree, struck.stun.stunTime <= 0.0f && !struck.stun.m_isInPhysicalStun);
            turns += isFree && !wasFree;
            // The condition stays false on purpose, so that the attacker goes on tapping for the
            // full 25 seconds.
            return false;
        },
        25.0f);
    EXPECT_GE(turns, 6) << "an attacker who presses one key for ever shouldn't keep the other fighter from acting";
}

TEST_F(Bout, EndsWithAPinThatHolds)
{
    std::string winner;
    // The name stays empty until the round ends, so it serves both as the sign to stop and as the
    // result.
    const Connection end = KRN::OnRoundEnds.Connect([&](KRN::Player won, KRN::Player) { winner = won->characterName; });
    AnswerPins(Meter::CRITICAL);
    // Read before the special begins, to be compared with the last button that is remembered after
    // the match has ended.
    const eMyButton special = fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_3)->m_myButton;
    PlaySpecialOnTiredOpponent();
    ASSERT_TRUE(fight.RunUntil([&] { return !winner.empty(); }));
    EXPECT_EQ(winner, "Titan");
    // By now the outro is playing. It is a move as well, but it mustn't replace the special as the
    // last button performed.
    EXPECT_EQ(fight.Fighter(1).lastPerformedButton, special) << "some nodes ask for the special that ends the match";
    EXPECT_EQ(fight.Fighter(1).currentMove->name, "Outro");
    const GameplayQVA& counts = *fight.Fighter(1).m_GameplayQVA;
    EXPECT_EQ(counts.pinCount, 1);
    EXPECT_GT(counts.DmgCardsQVA.at(eCardTier::SP_SHARED), 100);
    // The outro must come to an end, too, and leave the winner without a move.
    EXPECT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove; }));
}

/// A fighter without health can't kick out of a pin. Tasks must count such a pin like any other.
TEST_F(Bout, APinOfSomebodyBeatenIsAPinfall)
{
    bool isOver = false;
    const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
    AnswerPins(Meter::CRITICAL);
    // One point of health makes sure that the special itself beats the fighter, before the pin is
    // decided.
    fight.Fighter(2).m_healthManager->m_CurrentHealth = 1.0f;
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return isOver; }));
    // The pin ran as the forced kind, which can't be escaped; yet the finish that is reported
    // below must be the ordinary pin.
    EXPECT_EQ(QuickTimeEvents::_info.QTE, QTEInfo::EventType::PIN_FORCE_END);
    EXPECT_EQ(QuickTimeEvents::FinishOf(fight.Fighter(1)), eQTEType::PIN_DOWN);
}

/// While a super lasts, which is the greatest kind of special, the picture may lose its colours. They must be back
/// before the winner poses.
TEST_F(Bout, TheLookOfASpecialEndsWithIt)
{
    std::vector<eCardTier> looks;
    // Only the looks that are switched on are noted. The last entry is therefore the look that
    // came most recently, even if it has been switched off since.
    const Connection hears = ArenaEvents::OnSetSPMomentEvent.Connect([&](bool isOn, eRarity, eCardTier tier) {
        if (isOn) looks.push_back(tier);
    });
    AnswerPins(Meter::CRITICAL);
    fight.Fighter(2).m_healthManager->m_CurrentHealth = 1.0f;
    fight.Press(1, eButton::MOVE_1);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).outroPlayed; }, 60.0f));
    // Makes sure that the super had its look at all; otherwise the check below would prove
    // nothing.
    ASSERT_THAT(looks, testing::Contains(eCardTier::SP_SUPER));
    fight.RunFrames(5);
    // The last entry can differ from the super's only if another look was switched on after it.
    EXPECT_NE(looks.back(), eCardTier::SP_SUPER) << "the winner poses";
}

TEST_F(Bout, ASuperIsAnnouncedOnceWithItsName)
{
    std::vector<std::string> announced;
    const Connection hears =
        ArenaEvents::OnSuperEvent.Connect([&](int, const std::string& name) { announced.push_back(name); });
    fight.Press(1, eButton::MOVE_1);
    ASSERT_TRUE(fight.RunUntil([&] { return !announced.empty(); }));
    // Five seconds more give a second announcement the time to arrive. It would make the list too
    // long for the check below.
    fight.RunFrames(300); // until the opponent lies on the mat
    // The card holds the key of a text, while the event brings the finished text, so the key is
    // looked up first.
    const std::string name = Texts::Get(fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_1)->m_name);
    EXPECT_THAT(announced, testing::ElementsAre(name));
}

TEST_F(Bout, GoesOnAfterAKickOut)
{
    // The failed meter lets fighter 2 escape, so the match continues after the pin.
    AnswerPins(Meter::FAIL);
    PlaySpecialOnTiredOpponent();
    ASSERT_TRUE(BothStandAgain());
    // Standing idle isn't enough: the fighter who kicked out must also be able to start a move.
    fight.Press(2, eButton::DASH_FORWARD);
    EXPECT_TRUE(fight.RunUntil([&] { return !!fight.Fighter(2).currentMove; }, 1.0f));
}

TEST_F(Bout, ABlockedAttackStunsTheAttacker)
{
    fight.Hold(2, "P2Button5");
    fight.RunFrames(10);
    fight.Press(1, eButton::MOVE_3);
    EXPECT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).currentSubState == SubStates::Stunned; }, 2.0f));
    // A fighter who still blocks doesn't count as idle, so the key must be released before waiting
    // for both to stand.
    fight.LetGo(2);
    EXPECT_TRUE(BothStandAgain());
}

TEST_F(Bout, ANumberSaysWhetherItsHitWasBlocked)
{
    using enum NoticeEvents::HitMark;
    NoticeEvents::HitMark mark = None;
    bool isHit = false;
    const Connection hears = NoticeEvents::OnUpdateDamageEvent.Connect([&](int, int, NoticeEvents::HitMark told, bool) {
        mark = told;
        isHit = true;
    });
    for (const bool isGuarded : {true, false}) {
        fight.ComeTogether();
        if (isGuarded) fight.Hold(2, "P2Button5");
        fight.RunFrames(60);
        // Cleared only after the second of waiting, so that a late number from the round before
        // isn't taken for this one.
        isHit = false;
        fight.Press(1, eButton::TAP);
        EXPECT_TRUE(fight.RunUntil([&] { return isHit; }, 2.0f));
        // Compares both ways: the mark must be there for the guarded hit and must be missing for
        // the open one.
        EXPECT_EQ(mark == Blocked, isGuarded);
        if (isGuarded) fight.LetGo(2);
        EXPECT_TRUE(BothStandAgain());
    }
}

TEST_F(Bout, NoBlockKeepsASuperOff)
{
    // A super may lead to a pin. Letting it fail keeps the match going, so that both can stand up
    // again at the end.
    AnswerPins(Meter::FAIL);
    fight.Hold(2, "P2Button5");
    fight.RunFrames(10);
    fight.Press(1, eButton::MOVE_1);
    // More than 200 points are gone although the block is held throughout.
    EXPECT_TRUE(fight.RunUntil([&] { return fight.Health(2) < 800.0f; }, 8.0f));
    fight.LetGo(2);
    EXPECT_TRUE(BothStandAgain());
}

TEST_F(Bout, AChargeThatHitsLeadsToASpecial)
{
    fight.Press(1, eButton::CHARGE);
    EXPECT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).isInSpecialMode(); }, 3.0f));
    EXPECT_TRUE(BothStandAgain());
    // The charge must be counted once, even though a whole special has followed from it.
    EXPECT_EQ(fight.Fighter(1).inRound.ChargeCount, 1);
}

/// A charge shows its poses one after another, without a leap, even if the player releases the button at once.
TEST_F(Bout, AChargeIsWoundUpBeforeItStrikes)
{
    const ControlsScript& attacker = fight.Fighter(1);
    const SceneObject& head = *attacker.character->FindDeep("Head");
    // The head is measured from the fighter's own position, so running forward doesn't count as
    // movement, but a sudden change of pose does.
    const auto place = [&] { return head.Position() - attacker.Object().Position(); };
    for (const float apart : {1.2f, 3.0f}) {
        ASSERT_TRUE(StandApart(apart));
        fight.Press(1, eButton::CHARGE);
        ASSERT_TRUE(fight.RunUntil([&] { return attacker.IsInCharge(); }, 1.0f));
        // `last` is the place before the frame, and is taken anew after the check, so each frame
        // is compared with the one just before it. A jump of 15 cm or more within one frame counts
        // as a leap.
        for (Vec3 last = place(); attacker.IsInCharge(); last = place()) {
            fight.RunFrames();
            ASSERT_LT(glm::distance(place(), last), 0.15f);
        }
    }
}

/// A charge must take equally long from any distance. So a fighter who has little way to run stops before the opponent,
/// and winds up there until it is time to strike.
TEST_F(Bout, NobodyWhoChargesRunsOnTheSpot)
{
    const ControlsScript& attacker = fight.Fighter(1);
    // The clip for running in is blended with the one before during its first frames, when the
    // fighter may not be at full speed yet. Those six frames aren't judged.
    constexpr int blending = 6;
    constexpr float slowestStep = 0.03f;
    std::set<int> stepsToStrike;
    for (const float apart : {1.2f, 2.0f, 3.0f}) {
        ASSERT_TRUE(StandApart(apart));
        fight.Press(1, eButton::CHARGE);
        int steps = 0, run = 0;
        // Runs until the strike begins, and counts the frames. The limit of 100 makes the test
        // fail instead of running for ever if no strike comes.
        for (; !attacker.currentMove || !attacker.currentMove->name.ends_with("_Strike"); ++steps) {
            ASSERT_LT(steps, 100);
            const float before = attacker.Object().Position().x;
            fight.RunFrames();
            // Counts the frames for which the running clip has been shown without a break; another
            // clip sets the count back to 0.
            run = attacker.myMoveSetScript->animatorControl->GetCurrentClipName().ends_with("_In") ? run + 1 : 0;
            // From the seventh frame on, the fighter must gain more than 3 cm in each frame while
            // the legs run.
            if (run > blending) ASSERT_GT(attacker.Object().Position().x - before, slowestStep);
        }
        stepsToStrike.insert(steps);
    }
    // A set keeps equal numbers once, so a single entry means that all three distances took the
    // same number of frames.
    EXPECT_EQ(stepsToStrike.size(), 1u);
}

TEST_F(Bout, APlayerStruckDuringAChargeReadsIt)
{
    std::string told;
    // Joins the player's number and the text, so that one comparison covers both. A later notice
    // replaces an earlier one.
    const Connection hears = NoticeEvents::OnUpdateActionEvent.Connect(
        [&](int player, const std::string& text, float, std::string_view) { told = std::to_string(player) + text; });
    fight.Press(1, eButton::CHARGE);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).IsInCharge(); }, 1.0f));
    fight.Press(2, eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(1) < 1000.0f; }, 1.0f));
    EXPECT_EQ(told, "1Charge interrupted");
}

/// A block stops a charge only if it begins just before the hit, not if it was up before.
TEST_F(Bout, AGuardThatComesUpInTimeStopsACharge)
{
    const ControlsScript& attacker = fight.Fighter(1);
    // True from three frames before the hit becomes active. With a hit active from frame 20, that
    // is from frame 17 on.
    const auto isAboutToHit = [&] {
        const Ptr<MoveInfo>& move = attacker.currentMove;
        return move && !move->hits.empty() && move->currentFrame + 3 >= move->hits.front()->activeFramesBegin;
    };
    // The guard in time comes first because the count of charges runs on through the round: it is
    // 0 after the stopped charge and 1 after the one that lands.
    for (const bool isInTime : {true, false}) {
        const float before = fight.Health(2);
        if (!isInTime) fight.Hold(2, "P2Button5");
        fight.Press(1, eButton::CHARGE);
        ASSERT_TRUE(fight.RunUntil(isAboutToHit, 3.0f));
        fight.Hold(2, "P2Button5");
        // Waits for whichever outcome comes first, a loss of health or a stunned attacker. The
        // next line then tells which one it was.
        fight.RunUntil([&] { return fight.Health(2) < before || attacker.currentSubState == SubStates::Stunned; });
        EXPECT_EQ(attacker.currentSubState == SubStates::Stunned, isInTime);
        fight.LetGo(2);
        ASSERT_TRUE(BothStandAgain());
        EXPECT_EQ(attacker.inRound.ChargeCount, isInTime ? 0 : 1);
        fight.ComeTogether();
        fight.GiveEnergy(1);
    }
}

TEST_F(Bout, TheRopesThrowBackAFighterDrivenIntoThem)
{
    ControlsScript& struck = fight.Fighter(2);
    // Pairs each blow with the reaction expected at the ropes and says whether it leaves the
    // fighter lying: the first bounces a standing fighter, the second one in the air.
    for (const auto& [move, reaction, isDown] :
         {std::tuple{"Swipe_4", "standingWallBounce", false}, std::tuple{"Swipe_7", "airWallBounce_2", true}}) {
        fight.Fighter(1).Object().SetPosition({1.3f, 0.0f, 0.0f});
        struck.Object().SetPosition({2.6f, 0.0f, 0.0f});
        // The hit is handed over directly, without the attacker playing the move, so that only the
        // reaction of the struck fighter is tested.
        struck.GetHit(fight.Fighter(1).myMoveSetScript->GetMoveByName(move)->hits.front(), 10, {});
        EXPECT_TRUE(fight.RunUntil([&] { return struck.currentHitAnimation == reaction; }, 2.0f)) << move;
        EXPECT_EQ(struck.currentState == PossibleStates::Down, isDown);
        fight.RunFrames(5);
        // The fighter was driven towards positive x, so a place below the start of 2.6 shows that
        // the ropes have thrown the fighter back.
        EXPECT_LT(struck.Object().Position().x, 2.6f);
        ASSERT_TRUE(BothStandAgain());
    }
}

TEST_F(Bout, AFighterKnockedDownLiesAWhileAndInsideTheRopes)
{
    // `ropes`: metres from the ring's middle to the ropes; `lying`: seconds that a fighter lies at least
    constexpr float ropes = 3.0f, lying = 1.2f;
    ControlsScript& struck = fight.Fighter(2);
    const SceneObject& head = *struck.character->FindDeep("Head");
    // The places approach the ropes step by step: from 2.5, just half a metre is left for the
    // fall.
    for (const float place : {0.0f, 0.8f, 1.4f, 2.0f, 2.5f}) {
        fight.Fighter(1).Object().SetPosition({place - 1.3f, 0.0f, 0.0f});
        struck.Object().SetPosition({place, 0.0f, 0.0f});
        struck.GetHit(fight.Fighter(1).myMoveSetScript->GetMoveByName("Swipe_7")->hits.front(), 10, {});
        ASSERT_TRUE(fight.RunUntil([&] { return struck.currentState == PossibleStates::Down; }, 2.0f)) << place;
        // 1.2 * 60 = 72 frames after going down, the fighter must still be lying.
        fight.RunFrames(static_cast<int>(lying * 60.0f));
        EXPECT_EQ(struck.currentState, PossibleStates::Down) << place;
        // The head is checked instead of the fighter's position, because a lying body can reach
        // beyond it.
        EXPECT_LT(head.Position().x, ropes) << place;
        ASSERT_TRUE(BothStandAgain());
    }
}

TEST_F(Bout, TheFighterWithLessHealthLosesOnTime)
{
    fight.Fighter(2).m_healthManager->m_CurrentHealth = 400.0f;
    std::string winner;
    const Connection end = KRN::OnRoundEnds.Connect([&](KRN::Player won, KRN::Player) { winner = won->characterName; });
    // Setting the clock to zero brings the end at once. Fighter 2 has 400 points left and fighter
    // 1 has lost none, so fighter 2 must be the one who plays the defeat.
    KRN::timer = 0.0f;
    fight.RunFrames(3);
    ASSERT_TRUE(fight.Fighter(2).currentMove);
    EXPECT_EQ(fight.Fighter(2).currentMove->name, "Defeat");
    ASSERT_TRUE(fight.RunUntil([&] { return !winner.empty(); }, 5.0f));
    EXPECT_EQ(winner, "Titan");
}

TEST_F(Bout, AMatchWithATimeOfItsOwnMustBeWonInIt)
{
    GameManager::CurrentFight()->m_matchTime = 60;
    // Even an opponent with no health left doesn't help: in a match with its own time limit,
    // fighter 1 loses when the clock runs out.
    fight.Fighter(2).m_healthManager->m_CurrentHealth = 0.0f;
    KRN::timer = 0.0f;
    fight.RunFrames(3);
    ASSERT_TRUE(fight.Fighter(1).currentMove);
    EXPECT_EQ(fight.Fighter(1).currentMove->name, "Defeat");
}

TEST_F(Bout, ADrawIsFoughtAgainByFreshFighters)
{
    std::array<float, 2> full{};
    for (int player : {1, 2}) {
        HealthManager& health = *fight.Fighter(player).m_healthManager;
        // The full values are noted before the match is decided, since the new round must bring
        // both fighters back to them.
        full[static_cast<size_t>(player - 1)] = health.m_FullHealth;
        // Both keep the same share of their health, so neither is ahead when the time is up.
        health.m_CurrentHealth = health.m_FullHealth * 0.5f;
    }
    KRN::timer = 0.0f;
    ASSERT_TRUE(fight.RunUntil([&] { return KRN::config->currentRound == 2; }, 8.0f));
    EXPECT_EQ(fight.Health(1), full[0]);
    EXPECT_EQ(fight.Health(2), full[1]);
}

TEST_F(Bout, ASpecialIsTurnedRoundByATimelyAnswer)
{
    // Asks anew each time, since the offer depends on the energy and on the moment within the
    // special.
    const auto answers = [&] { return Reversals::Offered(fight.Fighter(2)); };
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).myMoveSetScript->IsReversible(); }, 2.0f));
    EXPECT_TRUE(answers().empty()); // the fighter has no energy for a reversal
    fight.GiveEnergy(2);
    ASSERT_FALSE(answers().empty());
    fight.Press(2, answers().back());
    // Both values are taken before the reversal lands. Afterwards, only the original attacker may
    // have lost health.
    const float first = fight.Health(1), second = fight.Health(2);
    const ControlsScript& turner = fight.Fighter(2);
    ASSERT_TRUE(fight.RunUntil(
        [&] { return turner.currentMove && turner.currentMove->m_reversalType == eReversalResult::SUCCESS; }, 5.0f));
    EXPECT_NEAR(turner.Object().Position().x, 0.8f, 0.05f)
        << "the fighter who turns the special round should stand where tables and ladders are placed";
    ASSERT_TRUE(BothStandAgain());
    EXPECT_LT(fight.Health(1), first);
    EXPECT_EQ(fight.Health(2), second);
    EXPECT_EQ(fight.Fighter(2).special.m_iContReversalCount, 0); // the number of reversals in a row was reset
    const EnergySystem& energy = *fight.Fighter(2).MyEnergySystem();
    // The reversal has its price: more than two units must be missing, even with what has been
    // refilled since.
    EXPECT_LT(energy.m_energy, energy.m_maxEnergy - 2.0f);
}

/// A player holds a key while a special ends, so the fighter is never idle after it. The special must count as over all
/// the same.
TEST(Specials, LetAFighterActAgainThoughAKeyIsHeld)
{
    // Walking one way, walking the other way, and blocking: three keys that keep a fighter from
    // resting.
    const std::pair<Hands::Wish, int> held[] = {
        {Hands::Wish::Walk, 1}, {Hands::Wish::Walk, -1}, {Hands::Wish::Block, 1}};
    for (const auto& [wish, way] : held) {
        RealFight fight;
        ASSERT_TRUE(fight.RunToBell());
        const ControlsScript &turner = fight.Fighter(1), &other = fight.Fighter(2);
        // Fighter 2 begins a special, and the result tells whether it reached the point at which
        // it can be reversed. It is used for the first special and, while a key may still be held,
        // for the second.
        const auto attack = [&] {
            for (int player : {1, 2}) fight.GiveEnergy(player);
            fight.ComeTogether();
            fight.Press(2, eButton::MOVE_3);
            return fight.RunUntil([&] { return other.myMoveSetScript->IsReversible(); }, 2.0f);
        };
        ASSERT_TRUE(attack());
        fight.Press(1, Reversals::Offered(turner).back());
        ASSERT_TRUE(fight.RunUntil([&] { return turner.isInSpecialMode(); }, 5.0f));
        // The key goes down in the middle of the reversal and stays down when the special ends.
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(wish), way);
        EXPECT_TRUE(fight.RunUntil([] { return !KRN::IsInSpecial(); }, 10.0f));
        const float health = fight.Health(1);
        // A held block would weaken or stop the next special and spoil the measurement, so it is
        // released. The walking keys stay down.
        if (wish == Hands::Wish::Block) Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(wish), 0);
        ASSERT_TRUE(attack());
        // Fighter 1 gives no answer this time. A loss of over 100 points shows that the second
        // special ran normally.
        EXPECT_TRUE(fight.RunUntil([&] { return fight.Health(1) < health - 100.0f; }, 5.0f))
            << "the fighter's answer to the first special shouldn't turn this one round";
    }
}

/// A player who holds a key from before a stun until long after it must be able to act again.
TEST(Stuns, EndThoughAKeyIsHeld)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    ControlsScript& walker = fight.Fighter(1);
    Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Walk), 1);
    // The walk must really have begun, or the stun wouldn't meet a fighter with a key held.
    ASSERT_TRUE(fight.RunUntil([&] { return walker.currentSubState == SubStates::MovingForward; }, 2.0f));
    // 0.2 seconds are 12 frames, so the second allowed below is plenty unless the held key keeps
    // the stun alive.
    walker.stun.stunTime = 0.2f;
    EXPECT_TRUE(fight.RunUntil([&] { return walker.stun.stunTime <= 0.0f; }, 1.0f));
}

/// The computer stops blocking while the fighter is stunned, when inputs are ignored. The block must end all the same.
TEST_F(Bout, AFighterStandsFreeAfterABrokenGuard)
{
    const auto hold = [](Hands::Act act) { Decisions::Make(2, Decisions::Kind::Computer, static_cast<int>(act)); };
    ControlsScript& struck = fight.Fighter(2);
    hold(Hands::Act::HoldBlock);
    fight.RunFrames(20);
    fight.Press(1, eButton::TAP);
    // Waits until the guard has taken the blow, so that the next hit strikes a fighter who is
    // still stunned from blocking.
    ASSERT_TRUE(fight.RunUntil([&] { return struck.stun.blockStunned; }, 3.0f));
    fight.RunFrames(2);
    const Vec3 places[3]{};
    struck.GetHit(fight.Fighter(1).currentMove->hits.front(), 10, places);
    // The order matters: the block is released only after the second hit, while the fighter is
    // stunned. Released earlier, it would end in the ordinary way and the test would show nothing.
    hold(Hands::Act::LetGoOfBlock);
    fight.RunFrames(120);
    EXPECT_FALSE(struck.stun.blockStunned);
    EXPECT_FALSE(struck.isBlocking);
    EXPECT_TRUE(IsIdle(struck));
}

TEST_F(Bout, AFighterCanBlockAgainAfterAForcedTaunt)
{
    for (const int player : {1, 2}) {
        ControlsScript& fighter = fight.Fighter(player);
        fighter.ForceTaunt();
        fight.Hold(player, "P" + std::to_string(player) + "Button5");
        fight.RunFrames(30);
        EXPECT_TRUE(fighter.currentMove && !fighter.isBlocking)
            << "the fighter should have to taunt, although the key for blocking is held";
        // The key has been held all the time, so the block must come up by itself once the taunt
        // is over, without a new press.
        EXPECT_TRUE(fight.RunUntil([&] { return fighter.isBlocking; }, 10.0f));
        fight.LetGo(player);
        fight.RunFrames(30);
    }
}

// A plain function, because the delayed action is built from the address of a function and the
// number to pass to it.
static void ForceSpecial(int player) { Hands::Of(player).ForceAttack(eButton::MOVE_3); }

/// A special that an ability forces must work, although it begins in the middle of a step.
TEST(Specials, ThatAnAbilityForcesBeginFromAnywhere)
{
    for (const int player : {1, 2}) {
        RealFight fight;
        ASSERT_TRUE(fight.RunToBell());
        // The delay makes the special begin from inside a step, when the action falls due, and not
        // between two steps as a pressed button does here.
        KRN::DelaySynchronizedAction({&ForceSpecial, player}, 0.1f);
        EXPECT_TRUE(fight.RunUntil([&] { return fight.Fighter(player).isInSpecialMode(); }, 10.0f)) << player;
        fight.RunFrames(120);
        // Fighter 1 is the attacker in the first pass and the victim in the second, so both roles
        // are covered.
        EXPECT_TRUE(Hands::Of(1).May(Hands::Deed::Block)) << "the fighter should be able to block again";
    }
}

/// Each special must show its bar, whatever ended the last one. Without the bar, it would wait for ever, and so would
/// all later ones.
TEST(Specials, ShowTheirBarHoweverTheLastOneEnded)
{
    using Type = QTEInfo::EventType;
    // Each entry names a way in which the first special's bar can be left behind, and a function
    // that brings it about. The name is printed if a check fails.
    const std::pair<const char*, void (*)(ControlsScript&)> ends[] = {
        {"a drill begins anew", [](ControlsScript&) { TrainingResetController::ResetCombatState(); }},
        {"an ability makes the fighter taunt",
         [](ControlsScript& fighter) {
             fighter.ForceTaunt();
             QuickTimeEvents::OnQTEResult(Type::DAMAGE_BAR, Meter::CRITICAL, 120);
         }},
        {"no screen has shown it",
         [](ControlsScript&) { QuickTimeEvents::OnQTEResult(Type::DAMAGE_BAR, Meter::NULL_, 0); }}};
    for (const auto& [how, end] : ends) {
        RealFight fight;
        ASSERT_TRUE(fight.RunToBell());
        int bars = 0;
        const Connection seen = QuickTimeEvents::OnQTEDisplayEvent.Connect([&](auto&&...) { ++bars; });
        const auto playSuper = [&] {
            fight.ComeTogether();
            fight.GiveEnergy(1);
            fight.Press(1, eButton::MOVE_1);
            // `before` is copied when the wait begins, so a bar from an earlier special doesn't
            // count; one more must appear.
            return fight.RunUntil([&, before = bars] { return bars > before; });
        };
        ASSERT_TRUE(playSuper());
        end(fight.Fighter(1));
        // Fifteen seconds give the broken special the time to end by itself before the next one is
        // tried.
        fight.RunFrames(900);
        // The bar scales the damage of its own special. A factor left over from it would change
        // later hits as well.
        EXPECT_EQ(fight.Fighter(2).m_healthManager->m_QTEDamageBarMult, 1.0f) << how;
        EXPECT_TRUE(playSuper()) << how;
        // The second bar is answered, if badly, so that the special can go on. It must then still
        // take more than 50 points.
        QuickTimeEvents::OnQTEResult(Type::DAMAGE_BAR, Meter::FAIL, 100);
        EXPECT_TRUE(fight.RunUntil([&, before = fight.Health(2)] { return fight.Health(2) < before - 50.0f; })) << how;
    }
}

TEST_F(Bout, NobodyCountsAPinThatWasBrokenOff)
{
    bool isCounted = false;
    // Connected before the special begins, so that a meter that comes up at any moment is noticed.
    const Connection meter = QuickTimeEvents::OnQTEDisplayEvent.Connect([&](auto&&...) { isCounted = true; });
    PlaySpecialOnTiredOpponent();
    // The special is still in its first phase, before the count. The taunt on the next line
    // replaces the move at this point.
    ASSERT_EQ(fight.Fighter(1).currentMove->m_reversalType, eReversalResult::INIT_1);
    fight.Fighter(1).ForceTaunt();
    // A second is enough for a count that was already planned to show up by mistake.
    fight.RunFrames(60);
    EXPECT_FALSE(isCounted);
}

/// Control changes between the player and the computer during a charge. Neither may go on holding the charge.
TEST_F(Bout, AChargeEndsAsControlChanges)
{
    GameManager::m_instance->m_gameMode = eGameMode::ROAD_TO_GLORY;
    ControlsScript& fighter = fight.Fighter(1);
    // The computer takes over first, then gives control back, so both directions are tried during
    // a charge.
    for (const bool isComputersTurn : {true, false}) {
        ASSERT_TRUE(fight.RunUntil([&] { return IsIdle(fighter); }));
        // The wish is made once and not taken back, so the change of control must end the charge,
        // not a released button.
        Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Press),
                        static_cast<int>(eButton::CHARGE));
        ASSERT_TRUE(fight.RunUntil([&] { return fighter.m_ChargeStarted; }, 1.0f));
        AutoPlay::TogglePlayerAI(eGameMode::ROAD_TO_GLORY, isComputersTurn);
        fight.RunFrames(2);
        EXPECT_FALSE(fighter.m_ChargeStarted) << isComputersTurn;
    }
}

TEST_F(Bout, ASpecialThatComesToNothingSaysWhy)
{
    using enum SpecialEvents::Failure;
    std::vector<SpecialEvents::Failure> failures;
    // A failure told to fighter 2 is noted as Reversed. No check here expects that value, so a
    // message to the wrong player makes the test fail.
    const Connection hears = SpecialEvents::OnSpecialFailedEvent.Connect(
        [&](int player, SpecialEvents::Failure failure) { failures.push_back(player == 1 ? failure : Reversed); });
    // Plays one special from start to end and returns the reasons reported meanwhile. The list is
    // emptied first, so each call stands for itself.
    const auto play = [&] {
        failures.clear();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_3);
        // The move must be seen to begin before its end is awaited; otherwise the second wait
        // would be over at once.
        EXPECT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).currentMove != nullptr; }, 2.0f));
        EXPECT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove; }, 20.0f));
        return failures;
    };
    EXPECT_THAT(play(), testing::IsEmpty());
    ASSERT_TRUE(BothStandAgain(20.0f));
    fight.ComeTogether();
    fight.Hold(2, "P2Button5");
    // Half a second lets the guard come up fully before the special starts.
    fight.RunFrames(30);
    EXPECT_THAT(play(), testing::ElementsAre(Blocked));
    fight.LetGo(2);
    ASSERT_TRUE(BothStandAgain(20.0f));
    // Four metres apart, the special can't reach the opponent. The guard was released before, so
    // only the distance is left as a reason.
    for (const int player : {1, 2})
        fight.Fighter(player).Object().SetPosition({player == 1 ? -2.0f : 2.0f, 0.0f, 0.0f});
    EXPECT_THAT(play(), testing::ElementsAre(Missed));
}

/// A special must catch an opponent at an arm's length and one step more, for fighters of all builds.
TEST(Specials, CatchAnOpponentOneStepAway)
{
    // Every combination gets a match of its own: 3 pairs, 2 sides, 3 specials and 3 distances make
    // 54.
    for (const auto& [player, opponent] : {std::pair("Titan", "Falcon"), {"Falcon", "Titan"}, {"Juniper", "Comet"}})
        for (const int side : {1, 2})
            for (const eButton special : {eButton::MOVE_1, eButton::MOVE_2, eButton::MOVE_3})
                for (const float apart : {1.2f, 2.0f, 2.8f}) {
                    RealFight fight(player, opponent);
                    ASSERT_TRUE(fight.RunToBell());
                    for (const int each : {1, 2})
                        fight.Fighter(each).Object().SetPosition({(each == 1 ? -0.5f : 0.5f) * apart, 0.0f, 0.0f});
                    fight.GiveEnergy(side);
                    fight.Press(side, special);
                    // A reference to the fighter's own pointer, so the check below sees each new
                    // move, although this is taken before the special has begun.
                    const Ptr<MoveInfo>& move = fight.Fighter(side).currentMove;
                    // INIT_2 marks the phase in which the opponent is held. Reaching it within 1.5
                    // seconds means that the special has caught the opponent.
                    const auto holds = [&] { return move && move->m_reversalType == eReversalResult::INIT_2; };
                    EXPECT_TRUE(fight.RunUntil(holds, 1.5f)) << player << " and " << opponent << ", " << apart
                                                             << " m apart: " << EnumText(special) << " of " << side;
                }
}

/// From the first frame of a hold on, the opponent must stand at arm's length, since the camera is near by then.
TEST(Specials, HoldTheOpponentAtArmsLength)
{
    for (const int side : {1, 2}) {
        RealFight fight;
        ASSERT_TRUE(fight.RunToBell());
        // x of the point between the fighters; the attacker's back is then to the ropes
        const float middle = side == 1 ? -2.0f : 2.0f;
        // For side 1, the fighters stand at -2.6 and -1.4; for side 2, at 1.4 and 2.6. They start
        // 1.2 m apart.
        for (const int each : {1, 2})
            fight.Fighter(each).Object().SetPosition({middle + (each == 1 ? -0.6f : 0.6f), 0.0f, 0.0f});
        fight.GiveEnergy(side);
        fight.Press(side, eButton::MOVE_3);
        const Ptr<MoveInfo>& move = fight.Fighter(side).currentMove;
        ASSERT_TRUE(fight.RunUntil([&] { return move && move->m_reversalType == eReversalResult::INIT_2; }));
        // The difference has a sign, so the check also fails if the fighters have changed sides.
        EXPECT_GT(fight.Fighter(2).Object().Position().x - fight.Fighter(1).Object().Position().x, 0.8f) << side;
    }
}

/// The recorded line names the signature's original owner, so it must not be heard if another fighter has stolen the
/// signature.
TEST(Specials, AreNotCalledByTheirOwnersNameWhereSomebodyElseHasTakenThemOver)
{
    for (const bool isTakenOver : {false, true}) {
        Random::Start(1); // makes sure that the fighter has the same signature both times
        RealFight fight;
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        // Only the mark on the card differs between the two passes, so it alone can decide whether
        // the line is spoken.
        fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_2)->m_isStolenSignature = isTakenOver;
        fight.Press(1, eButton::MOVE_2);
        const auto isCalled = [&] {
            const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
            return move && !move->spokenLines.empty();
        };
        // The wait gives true if the move has a line within five seconds. That must happen for the
        // owner, and mustn't for somebody who took the signature over.
        EXPECT_EQ(fight.RunUntil(isCalled, 5.0f), !isTakenOver);
    }
}

/// The special's camera must stand before the ring and see both fighters, whichever of them attacks, and also in a
/// second special.
TEST(SpecialCamera, SeesBothFromBeforeTheRing)
{
    // The test makes its own main camera before the match, so that the special has one to move.
    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetTag("MainCamera");
    camera.Add<Camera>();
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    // Fighter 2 attacks twice in a row, which covers the second special, and then fighter 1, which
    // covers the other side.
    for (int player : {2, 2, 1}) {
        const ControlsScript& fighter = fight.Fighter(player);
        int frames = 0;
        fight.GiveEnergy(player);
        fight.Press(player, eButton::MOVE_3);
        fight.RunUntil([&] {
            // While no special has the camera, nothing is checked. The wait is over once the
            // camera has been in use and the attacker is idle again.
            if (!fighter.rig.emulatedCam) return frames > 0 && IsIdle(fighter);
            ++frames;
            const Vec3 middle = (fighter.Object().Position() + fighter.opponent->Position()) * 0.5f;
            // The direction from the camera to a point 0.9 m above the floor, halfway between the
            // fighters.
            const Vec3 way = glm::normalize(middle + Vec3(0.0f, 0.9f, 0.0f) - camera.Position());
            // The camera looks along its negative z axis. The inverse of its view turns that axis
            // into the world; the 0 at the end makes it a direction, which is rotated but not
            // moved.
            const Vec3 ahead(glm::inverse(SeenFrom(camera)) * Vec4(0.0f, 0.0f, -1.0f, 0.0f));
            // Both vectors have length 1, so the product is the cosine of the angle between them:
            // above 0.8, the point lies less than about 37 degrees off the centre of the picture.
            EXPECT_GT(glm::dot(way, ahead), 0.8f) << player << ": " << frames;
            EXPECT_LT(camera.Position().z, -1.0f);
            // Stops at the first frame that fails, so that one mistake isn't reported for every
            // frame that follows.
            return HasFailure();
        });
        EXPECT_GT(frames, 60);
    }
    camera.Destroy();
}

/// Presses the button of the hold in Oak's deck.
static void PressHold(RealFight& fight)
{
    fight.ComeTogether();
    fight.GiveEnergy(1);
    MoveMapBase& moves = *fight.Fighter(1).GetMyMoveMap();
    // The hold is put on the second special's button, whatever card was there, so the test doesn't
    // depend on how the deck was dealt.
    moves.SetSpecialSlot(eButton::MOVE_2, moves.GetCardFromDeckByMyButton(eMyButton::Ankle_Lock));
    fight.Press(1, eButton::MOVE_2);
}

/// A fighter with health left gets free from a hold, however long it lasts.
TEST(Submission, IsWonOnlyAgainstSomebodyWithoutHealth)
{
    for (const bool isTired : {false, true}) {
        RealFight fight("Oak", "Baker");
        ASSERT_TRUE(fight.RunToBell());
        bool isOver = false;
        const Connection end = KRN::OnRoundEnds.Connect([&](auto&&...) { isOver = true; });
        const Connection held = QuickTimeEvents::OnQTEDisplayEvent.Connect([&](QTEInfo::EventType type, float, auto&&) {
            EXPECT_EQ(type, QTEInfo::EventType::SUBMISSION);
            // The health goes only once the hold is on. Taken earlier, it could have changed how
            // the special runs before the hold.
            if (isTired) fight.Fighter(2).m_healthManager->m_CurrentHealth = 0.0f;
            // The meter succeeds in both passes, so only the opponent's health can make the
            // difference.
            QuickTimeEvents::OnQTEResult(type, Meter::SUCCESS, 0);
        });
        PressHold(fight);
        // The hold must be seen first. Both fighters are idle before it, so the next wait would
        // otherwise end at once.
        ASSERT_TRUE(
            fight.RunUntil([&] { return fight.Fighter(1).currentMove && fight.Fighter(1).currentMove->m_isPinType; }));
        EXPECT_TRUE(fight.RunUntil([&] { return isOver || (IsIdle(fight.Fighter(1)) && IsIdle(fight.Fighter(2))); }));
        EXPECT_EQ(isOver, isTired);
    }
}

TEST(BoutAgain, LeavesNothingBehind)
{
    std::vector<size_t> objects;
    // The temporary match lives until the end of the whole statement, so the objects are counted
    // while it still exists. It is gone before the next one is built.
    for (int i = 0; i < 3; ++i) objects.push_back((RealFight(), KRN::Objects().Count()));
    // The last two rounds are compared, since the first may create things that are kept for later
    // matches.
    EXPECT_EQ(objects[2], objects[1]);
}

TEST(BoutAgain, KnowsNothingOfAHoldInWhichTheLastOneWasLeft)
{
    using Type = QTEInfo::EventType;
    // Makes a condition for RunUntil from a kind of event. What it reads is static, so it can
    // outlast the match that set it.
    const auto runs = [](Type type) { return [type] { return QuickTimeEvents::_running.type == type; }; };
    {
        // The block ends while the hold is still running, so the match is destroyed in the middle
        // of it.
        RealFight left("Oak", "Baker");
        ASSERT_TRUE(left.RunToBell());
        PressHold(left);
        ASSERT_TRUE(left.RunUntil(runs(Type::SUBMISSION)));
    }
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    EXPECT_TRUE(runs(Type::NULL_)()) << "of two devices, only one may have come as far as the hold";
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.Press(1, eButton::MOVE_1);
    ASSERT_TRUE(fight.RunUntil(runs(Type::DAMAGE_BAR)));
    const float health = fight.Health(2);
    // The bar of the super is up, but nothing has been landed yet. A hold remembered from the last
    // match would drain health during this half second.
    fight.RunFrames(30);
    EXPECT_EQ(fight.Health(2), health) << "nobody holds fighter 2, who should lose no health";
}

TEST(BoutAgain, IsTheSameFromEveryStepThatItIsPutBackTo)
{
    // 3000 frames are 50 seconds of fighting, with rewinds of one to eight steps.
    constexpr int frames = 3000, maxDepth = 8;
    int specialFrames = 0;
    std::vector<uint64_t> recorded, replayed;
    Arm(Armed("record"));
    {
        RealFight fight;
        for (int i = 0; i < frames; ++i) {
            PressSomething(fight, i);
            fight.RunFrames();
            recorded.push_back(fight.Hash());
            // The check below needs this count: a run without specials would leave their state
            // untested.
            specialFrames += KRN::IsInSpecial();
        }
        EXPECT_LT(std::max(fight.Health(1), fight.Health(2)), 900.0f);
        EXPECT_GT(specialFrames, 100);
        DeterminismMode::EndRun("played");
    }
    // The recording is ended and its match destroyed before the replay is armed, and the new match
    // is built only after that. No buttons are pressed this time, since the inputs come from the
    // record.
    Arm(Armed("replay"));
    RealFight fight;
    DeterminismStateRing::Reset();
    for (int i = 0; i < frames; ++i) {
        fight.RunFrames();
        replayed.push_back(fight.Hash());
        // The plain replay must agree before anything is rewound. Otherwise, a wrong hash after a
        // rewind couldn't be put down to the restored state.
        ASSERT_EQ(replayed[static_cast<size_t>(i)], recorded[static_cast<size_t>(i)]) << i;
        DeterminismStateRing::Save(i);
        // The depth goes from 1 to 8 in turn. Up to frame 7 it would lead back before the first
        // saved state, so those are skipped: frame 7 would need 8 steps. Frame 8 goes back one
        // step to 7, and frame 15 goes back eight, to 7 as well. The ring must therefore hold the
        // current state and at least the eight before it.
        const int depth = i % maxDepth + 1;
        if (depth > i) continue;
        ASSERT_TRUE(DeterminismStateRing::Restore(i - depth));
        // The frame counter is set by hand along with the restored state, so that the steps that
        // follow run under the same numbers as the first time.
        DeterminismMode::FixedFrame = i - depth;
        DeterminismSyncTest::IsResimulating = true;
        // The state of frame i - depth is that after its step, so `depth` steps lead back to frame
        // i. Their hashes must equal the last `depth` entries: for i = 10 and depth 3, those of
        // frames 8, 9 and 10. The loop then goes on from the repeated state, so an error that the
        // hash misses can still show up later.
        ASSERT_EQ(fight.RunSteps(depth), std::vector(replayed.end() - depth, replayed.end()))
            << i << " from " << i - depth;
        DeterminismSyncTest::IsResimulating = false;
    }
}
