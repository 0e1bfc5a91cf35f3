// The struggle on the ladder. The tests set the results of its quick-time events, and press other buttons meanwhile.
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/course/LadderMeter.h"
#include "fight/hands/Hands.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/DrawnFighters.h"
#include "fight/presentation/WeaponScript.h"
#include "game/arena/Pairing.h"
#include "support/RealFight.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <gtest/gtest.h>
#include <optional>
#include <set>

namespace {

/// A fight in which player 2 climbs the ladder.
struct LadderFight : RealFight
{
    /// `middle` is the place where the fighters meet.
    explicit LadderFight(float middle = 0.0f, const char* first = "Titan", const char* second = "Granite")
        : RealFight(first, second)
    {
        // The base class has already been built under the rules that the test chose. Putting the
        // static value back here keeps it from reaching later tests, and is the reason why LADDER
        // is set again before each LadderFight.
        Pairing::rules = eMatchType::STANDARD;
        EXPECT_TRUE(RunToBell());
        // The fighters stand 1.2 apart, with `middle` halfway between them: for 0.7 they are at
        // 0.1 and 1.3.
        for (const auto& [player, side] : {std::pair(1, -0.6f), {2, 0.6f}})
            Fighter(player).Object().SetPosition({middle + side, 0.0f, 0.0f});
        for (const auto& [player, lost] : {std::pair(1, 600.0f), {2, 500.0f}})
            Fighter(player).m_healthManager->ApplyDirectDamage(lost);
        // The checks here are EXPECT, because a fatal ASSERT returns from the function and can't
        // be used in a constructor. After a failure the test goes on with a fight that isn't in
        // the state it needs.
        EXPECT_TRUE(RunUntil([&] { return IsHeldBy(2); }, 30.0f));
    }
    // Both parts are needed: the fighter must be in a looping move, and a quick-time event must be
    // running whose result a test can then set. Without a current move the answer is false.
    bool IsHeldBy(int player) const
    {
        const auto& move = Fighter(player).currentMove;
        return move && move->m_reversalType == eReversalResult::LOOP &&
               QuickTimeEvents::_running.type != QTEInfo::EventType::NULL_;
    }
};

}

TEST(Ladder, IsClimbedWhereItStands)
{
    for (const float middle : {-1.4f, -0.7f, 0.0f, 0.7f, 1.4f}) {
        Pairing::rules = eMatchType::LADDER;
        LadderFight fight(middle);
        // The place on the ladder is the same wherever they met, so over a range of 2.8 the
        // climber may differ by only 0.05 to either side.
        EXPECT_NEAR(fight.Fighter(2).Object().Position().x, 0.15f, 0.05f) << "they met at " << middle;
    }
}

/// The last of the arrows that the player has to press on the ladder has the same key as a dash. A dash must not keep
/// the fighter from climbing.
TEST(Ladder, IsClimbedThoughAnotherKeyIsPressed)
{
    // MAX stands for no press at all, which shows that the climb works undisturbed before the two
    // dashes are tried.
    for (const eButton pressed : {eButton::MAX, eButton::DASH_FORWARD, eButton::DASH_BACK}) {
        Pairing::rules = eMatchType::LADDER;
        LadderFight fight;
        if (pressed != eButton::MAX)
            Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Press), static_cast<int>(pressed));
        // Player 2 is on the ladder, and this failed defence brings him down. Player 1 then has to
        // climb in his place, which the next line waits for.
        QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
        EXPECT_TRUE(fight.RunUntil([&] { return fight.IsHeldBy(1); }, 15.0f)) << EnumText(pressed);
    }
}

TEST(Ladder, IsLeftByBothOnTheirFeet)
{
    Pairing::rules = eMatchType::LADDER;
    LadderFight fight;
    // With no turns left, the failed defence ends the struggle instead of giving the ladder to
    // player 1. It is set after the constructor, which has already brought player 2 onto the
    // ladder.
    LadderMeter::s_turnsLeft = 0;
    QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
    bool hasLain = false;
    const auto areFree = [&] {
        for (int player : {1, 2})
            if (const auto& move = fight.Fighter(player).currentMove)
                hasLain |= move->moveName.starts_with("Stand Up Reaction");
        return !KRN::IsInSpecial() && fight.Fighter(1).currentSubState == SubStates::Resting &&
               fight.Fighter(2).currentSubState == SubStates::Resting;
    };
    EXPECT_TRUE(fight.RunUntil(areFree, 15.0f));
    EXPECT_FALSE(hasLain);
}

TEST(Ladder, ShowsTheHeldBootAndThePrizeAboveTheClimber)
{
    for (const auto& [holder, climber] : {std::pair{"Falcon", "Titan"}, {"Titan", "Thistle"}, {"Thistle", "Walrus"}}) {
        Pairing::rules = eMatchType::LADDER;
        LadderFight fight(0.0f, holder, climber);
        const SceneObject& prize = *Scenes::FindObject("Ladder_Prize")->FindDeep("CarriedEnd")->Parent();
        int hidden = 0;
        float farthest = 0.0f; // metres from a palm to the bone above the ankle
        // Measured whenever a picture is drawn, so that the poses are those the player sees.
        const Connection draw = Loop::Draw().Connect([&] {
            // In clip space a point is in the picture while x and y lie between -w and w. The
            // limit of 0.86 for y keeps the prize out of the last 7 percent of the height, since
            // (1 - 0.86) / 2 = 0.07. Comparing with w avoids a division, and also counts a point
            // behind the camera, where w is negative, as hidden.
            const Vec4 place = Camera::Main()->Projection() * Camera::Main()->View() * Vec4(prize.Position(), 1.0f);
            hidden += std::abs(place.x) > place.w || place.y > 0.86f * place.w;
            // Gives the distance to the nearer boot, as either hand may hold either of them. The
            // point on the boot lies 85 percent of the way from the shin bone to the foot bone.
            const auto palmToBoot = [&](const char* palm) {
                const auto to = [&](const std::string& side) {
                    const SceneObject& boots = *fight.Fighter(2).character;
                    return glm::distance(fight.Fighter(1).character->FindDeep(palm)->Position(),
                                         glm::mix(boots.FindDeep("Shin" + side)->Position(),
                                                  boots.FindDeep("Foot" + side)->Position(), 0.85f));
                };
                return std::min(to("L"), to("R"));
            };
            farthest = std::max({farthest, palmToBoot("zpl L Hand"), palmToBoot("zpl R Hand")});
        });
        fight.RunFrames(72);
        EXPECT_EQ(hidden, 0) << climber;
        EXPECT_LT(farthest, 0.12f) << holder << " and " << climber;
    }
}

TEST(Ladder, TheClimberAnswersWithBothFeetAndAFist)
{
    Pairing::rules = eMatchType::LADDER;
    LadderFight fight(0.0f, "Oak", "Falcon");
    const SceneObject& climber = *fight.Fighter(2).character;
    std::set<std::string> limbs;
    const Connection draw = Loop::Draw().Connect([&] {
        const std::optional<Vec3> blow = DrawnFighters::BlowOf(2);
        if (!blow) return;
        const auto away = [&](const char* limb) { return glm::distance(climber.FindDeep(limb)->Position(), *blow); };
        // Finds the limb closest to the place of the blow: `away` is the projection, so the names
        // are compared by their distance.
        limbs.insert(std::ranges::min({"FootL", "FootR", "HandL", "HandR"}, {}, away));
    });
    // Four answers are more than the three limbs expected. The set keeps each name once, so a limb
    // may strike twice, but a right hand would show up as a fourth name.
    for (int answer = 0; answer < 4; ++answer) {
        ASSERT_TRUE(fight.RunUntil([&] { return fight.IsHeldBy(2); }, 5.0f));
        fight.Fighter(2).SetFlowToLoopDamage();
        fight.RunFrames(60);
    }
    EXPECT_EQ(limbs, (std::set<std::string>{"FootL", "FootR", "HandL"})) << "player 2 leads with the left hand";
}

TEST(Ladder, TheWinnerCheersOnTheMat)
{
    Pairing::rules = eMatchType::LADDER;
    LadderFight fight;
    const ControlsScript& winner = fight.Fighter(2);
    const SceneObject& hips = *winner.character->FindDeep("Hips");
    // With player 1 at zero health, the failed defence below ends the match with player 2 as the
    // winner.
    fight.Fighter(1).m_healthManager->m_CurrentHealth = 0.0f;
    QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
    float highest = 0.0f;
    ASSERT_TRUE(fight.RunUntil([&] {
        highest = std::max(highest, hips.Position().y);
        return winner.outroPlayed;
    }));
    EXPECT_GT(highest, 2.0f);
    // RunUntil stops as soon as the outro has begun, so this is the height at its very start. The
    // check above shows that the hips had been over 2 metres high, so the winner really has come
    // down.
    EXPECT_LT(hips.Position().y, 1.2f) << "from the first picture of it on";
}

TEST(Ladder, ThePrizeComesOffItsCableIntoBothHands)
{
    Pairing::rules = eMatchType::LADDER;
    LadderFight fight;
    const ControlsScript& winner = fight.Fighter(2);
    fight.Fighter(1).m_healthManager->m_CurrentHealth = 0.0f;
    QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
    int carried = 0;
    float longestLeap = 0.0f, farthestPalm = 0.0f; // metres: between two frames, and from the prize's middle
    std::optional<Vec3> before;
    const Connection draw = Loop::Draw().Connect([&] {
        if (winner.outroPlayed) return;
        const auto* weapon = winner.character->GetInChildren<WeaponScript>();
        // The prize is first an object of the scene, then a weapon in the winner's hands.
        // Following whichever is in use puts the change from one to the other into longestLeap, so
        // a jump at that moment is noticed.
        const SceneObject* prize = weapon && weapon->IsShown() ? &weapon->Object() : Scenes::FindObject("Ladder_Prize");
        const SceneObject* end = prize ? prize->FindDeep("CarriedEnd") : nullptr;
        if (!end) return;
        // Keeps only the height of CarriedEnd within its parent, which moves the point from the
        // end to the middle: (0.3, 0.1, 0) would become (0, 0.1, 0).
        const Vec3 place = end->Parent()->ToWorld(end->LocalPosition() * Vec3(0.0f, 1.0f, 0.0f));
        if (before) longestLeap = std::max(longestLeap, glm::distance(place, *before));
        before = place;
        if (!weapon || !weapon->IsShown()) return;
        ++carried;
        for (const char* palm : {"zpl L Hand", "zpl R Hand"})
            farthestPalm = std::max(farthestPalm, glm::distance(winner.character->FindDeep(palm)->Position(), place));
    });
    ASSERT_TRUE(fight.RunUntil([&] { return winner.outroPlayed; }));
    // Without this, a prize that was never carried would pass, as farthestPalm would still be 0.
    EXPECT_GT(carried, 100);
    EXPECT_LT(longestLeap, 0.15f);
    EXPECT_LT(farthestPalm, 0.28f);
}

TEST(Ladder, FallsAndStaysThereUntilTheOpponentSetsItUpAgain)
{
    Pairing::rules = eMatchType::LADDER;
    LadderFight fight;
    // The height of this point tells how the ladder stands: near the mat it lies, above 1.5 it is
    // upright.
    const SceneObject& ladder = *Scenes::FindObject("Ladder_Splash")->FindDeep("SideTop");
    float lowest = ladder.Position().y, longestLeap = 0.0f; // metres; the leap is that between two frames
    bool hasGone = false;
    Vec3 before = ladder.Position();
    const Connection draw = Loop::Draw().Connect([&] {
        // Asked in every picture, because a ladder taken away and put back would be there again at
        // the end.
        hasGone |= !Scenes::FindObject("Ladder_Splash");
        longestLeap = std::max(longestLeap, glm::distance(ladder.Position(), before));
        before = ladder.Position();
        lowest = std::min(lowest, before.y);
    });
    QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
    // Player 1 can be on the ladder only after it has been set up, so the fall and the lifting
    // both lie within this wait.
    ASSERT_TRUE(fight.RunUntil([&] { return fight.IsHeldBy(1); }, 15.0f));
    EXPECT_FALSE(hasGone);
    EXPECT_LT(lowest, 0.15f);
    EXPECT_LT(longestLeap, 0.2f);
    // `before` holds the height last drawn, when the ladder should be upright again.
    EXPECT_GT(before.y, 1.5f);
}

TEST(Ladder, IsSetUpAndClimbedWithBothHandsOnItsSidesAndAFootOnARung)
{
    for (const char* climber : {"Titan", "Thistle", "Walrus"}) {
        Pairing::rules = eMatchType::LADDER;
        LadderFight fight(0.0f, climber, "Oak");
        // Both points have the same parent, and toes and palms are turned into its space below.
        // The distances therefore hold however the ladder leans or is moved.
        const SceneObject &foot = *Scenes::FindObject("Ladder_Splash")->FindDeep("SideFoot"),
                          &top = *foot.Parent()->FindDeep("SideTop");
        constexpr int seized = 24; // the frame of the climb from which on both hands hold the ladder
        int held = 0;
        float farthest = 0.0f; // metres from a palm to the nearest side
        int onRung = 0;        // frames in which a foot stands on a rung
        const Connection draw = Loop::Draw().Connect([&] {
            const auto& move = fight.Fighter(1).currentMove;
            if (!move || move->moveName.find("Init Action 2") == std::string::npos || move->currentFrame < seized)
                return;
            ++held;
            onRung += std::ranges::any_of(std::array{"ToeL", "ToeR"}, [&](const char* toe) {
                constexpr float step = 0.3f, near = 0.025f, onTop = 0.045f; // metres
                // Rungs are 0.3 apart, and the ball of a foot is 0.045 above the one it stands on.
                // At a height of 0.65, 0.605 / 0.3 rounds to rung 2, which is at 0.6, so the foot
                // is off by 0.005 and counts. At 0.05 the result is rung 0, the floor, which
                // doesn't.
                const Vec3 ball = foot.Parent()->ToLocal(fight.Fighter(1).character->FindDeep(toe)->Position());
                const float rung = std::round((ball.y - onTop) / step);
                return rung >= 1.0f && std::abs(ball.y - onTop - rung * step) < near && std::abs(ball.z) < near;
            });
            for (const char* hand : {"zpl L Hand", "zpl R Hand"}) {
                Vec3 palm = foot.Parent()->ToLocal(fight.Fighter(1).character->FindDeep(hand)->Position());
                // One side of the ladder serves for both hands: the palm is mirrored to the side
                // on which SideTop lies.
                palm.x = std::copysign(palm.x, top.LocalPosition().x);
                const Vec3 way = top.LocalPosition() - foot.LocalPosition();
                // `along` is 0 at the foot of the side and 1 at its top. The limits on the next
                // line keep the nearest point on the side itself, so a palm beyond either end is
                // measured to that end.
                const float along = glm::dot(palm - foot.LocalPosition(), way) / glm::dot(way, way);
                const Vec3 side = foot.LocalPosition() + way * std::clamp(along, 0.0f, 1.0f);
                farthest = std::max(farthest, glm::distance(palm, side));
            }
        });
        QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
        ASSERT_TRUE(fight.RunUntil([&] { return fight.IsHeldBy(1); }, 15.0f));
        // Makes sure that the climb was really measured; with no frames counted, `farthest` would
        // be 0 and pass.
        EXPECT_GT(held, 60);
        // The feet leave the rungs while stepping up, so a foot has to stand on one in only more
        // than half of the frames.
        EXPECT_GT(onRung, held / 2) << climber;
        EXPECT_LT(farthest, 0.08f) << climber;
    }
}
