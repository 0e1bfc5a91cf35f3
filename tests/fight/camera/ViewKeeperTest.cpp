/*
 * Plays fights and single specials and judges what the camera makes of them: shakes at landings,
 * cuts, distances, and whether bodies and faces stay in view. The tests gather numbers in a
 * callback for each drawn frame, run the fight on, and then compare. For specials, a shared helper
 * brings two idle fighters together with energy for the first one, so that one button press starts
 * the move; a second helper builds on it and counts clear faces. Where a match needs other rules,
 * the shared setting is swapped only while the fight is made.
 */
#include "fight/camera/ViewKeeper.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/ai/ComputerVerdicts.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/camera/ClearView.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXManager.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "game/arena/Pairing.h"
#include "support/RealFight.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <gtest/gtest.h>
#include <utility>
#include <vector>

TEST(ViewKeeper, ShakesThePictureWhereABodyLandsAndMoreIfItIsHeavy)
{
    // Gives the range of the camera's height in the ten frames after the effect. Each call has a
    // fight of its own, so no earlier shake can linger in the result.
    const auto shake = [](const std::string& wrestler, eVFXName effect) {
        RealFight fight(wrestler);
        EXPECT_TRUE(fight.RunToBell());
        fight.RunFrames(120); // enough for the camera to come to rest
        // The effect is played directly, without a throw, so that only the effect and the wrestler
        // can make a difference.
        VFXManager::PlayVFX(effect, *fight.Fighter(1).character, 1, Vec3(0.0f), false, 0.0f);
        std::vector<float> heights;
        const Connection draw = Loop::Draw().Connect([&] { heights.push_back(Camera::Main()->Object().Position().y); });
        fight.RunFrames(10);
        const auto [least, most] = std::ranges::minmax(heights);
        return most - least;
    };
    // The shakes are compared as ratios: if the heavy one is 0.06 metres, the lighter two must
    // stay below about 0.046.
    const float heavy = shake("Titan", eVFXName::FX_Ground_Impact_Heavy);
    EXPECT_GT(heavy, 0.05f);
    EXPECT_GT(heavy, 1.3f * shake("Titan", eVFXName::FX_Ground_Impact_Normal));
    EXPECT_GT(heavy, 1.3f * shake("Falcon", eVFXName::FX_Ground_Impact_Heavy));
    EXPECT_LT(shake("Titan", eVFXName::Heavy), 0.005f) << "a blow is no landing";
}

TEST(ViewKeeper, CutsOffNeitherFighterForHalfASecondAfterALanding)
{
    struct Match
    {
        const char *left, *right;
        unsigned seed;
        eMatchType rules;
    };
    // with body slams, side slams and chair shots from both sides
    for (const Match& match :
         {Match{"Granite", "Ray", 4, eMatchType::STANDARD}, Match{"Titan", "Baker", 9, eMatchType::NoDQ}}) {
        SCOPED_TRACE(match.left);
        Random::Start(match.seed);
        const eMatchType rules = std::exchange(Pairing::rules, match.rules);
        RealFight fight(match.left, match.right);
        Pairing::rules = rules;
        fight.LetComputersPlay();
        ASSERT_TRUE(fight.RunToBell());
        constexpr int shown = 30;
        std::array<int, 2> framesOnMat{};
        int landings = 0, frames = 0, cut = 0;
        const Connection draw = Loop::Draw().Connect([&] {
            const Camera& camera = *Camera::Main();
            const auto isSeen = [&](const SceneObject& joint) {
                constexpr Vec3 flesh(0.0f, 0.1f, 0.0f); // of the body below the joint
                const Vec4 place = camera.Projection() * camera.View() * Vec4(joint.Position() - flesh, 1.0f);
                // The top is stricter than the other edges: above 0.82, in the upper 9 percent of
                // the picture's height, a joint counts as cut off.
                return std::abs(place.x) < place.w && place.y > -place.w && place.y < 0.82f * place.w;
            };
            bool isLanding = false, isWhole = true;
            for (const int player : {1, 2}) {
                const SceneObject& figure = *fight.Fighter(player).character;
                // A reference into the array outside the callback, so the count goes on from
                // picture to picture.
                int& onMat = framesOnMat[player - 1];
                // Counts the frames in which the hips have been below 0.3 metres during a special,
                // and falls back to 0 as soon as either ends. A value of 1 is thus the landing
                // itself, and 1 to 30 are the frames to check. A fighter who rises and drops again
                // has landed twice.
                onMat = KRN::IsInSpecial() && figure.FindDeep("Hips")->Position().y < 0.3f ? onMat + 1 : 0;
                landings += onMat == 1;
                isLanding |= onMat > 0 && onMat <= shown;
                // Head and hips must be seen for both fighters, even if only one has landed. Feet
                // are asked for only from the one on the mat.
                for (const char* joint : {"Head", "Hips"}) isWhole &= isSeen(*figure.FindDeep(joint));
                // the picture may end at the thighs of a fighter who stands
                if (onMat > 0)
                    for (const char* joint : {"FootL", "FootR"}) isWhole &= isSeen(*figure.FindDeep(joint));
            }
            frames += isLanding;
            cut += isLanding && !isWhole;
        });
        fight.RunFrames(3600);
        // Too few landings would make the next check empty. It allows one frame in fifty: 3 of
        // 150.
        EXPECT_GE(landings, 3);
        EXPECT_LE(cut, frames / 50);
    }
}

/// Lets the first fighter begin any special at once. Both fighters do nothing by themselves.
static void PrepareSpecial(RealFight& fight)
{
    fight.Hub().Object().Add<ComputerVerdicts>();
    EXPECT_TRUE(fight.RunToBell());
    for (const int player : {1, 2}) {
        // Both are handed to the computer and its decisions are then switched off, so neither
        // fighter acts until a test presses a button.
        KRN::SetCPU(player, true);
        TindraRandomAI::Of(player)->DisableAIDecisions(true);
    }
    fight.ComeTogether();
    // Energy comes last, when the fighters are already close to each other.
    fight.GiveEnergy(1);
}

TEST(ViewKeeper, KeepsBothFightersInThePictureOnADeviceThatDrawsOnlyTenASecond)
{
    for (const char* wrestler : {"Anvil", "Titan"}) {
        RealFight fight(wrestler, "Oak");
        PrepareSpecial(fight);
        int cutOff = 0;
        const Connection draw = Loop::Draw().Connect([&] {
            const Camera& camera = *Camera::Main();
            for (const int player : {1, 2}) {
                const SceneObject& head = *fight.Fighter(player).character->FindDeep("Head");
                const Vec4 place = camera.Projection() * camera.View() * Vec4(head.Position(), 1.0f);
                // The limit of 0.9 leaves a twentieth of the picture free at each edge. Face shots
                // are left out, since they show one fighter on purpose.
                cutOff += !ViewKeeper::ShowsFace() && std::max(std::abs(place.x), std::abs(place.y)) > 0.9f * place.w;
            }
        });
        fight.Press(1, eButton::MOVE_1);
        // Drives the loop directly in steps of a tenth of a second, 80 pictures for 8 seconds,
        // instead of the usual short frames.
        for (int i = 0; i < 80; ++i) Loop::Frame(0.1f);
        EXPECT_EQ(cutOff, 0) << wrestler;
    }
}

TEST(ViewKeeper, ShowsALandingAndWhatFollowsWithoutACut)
{
    for (const char* wrestler : {"Comet", "Scarecrow"}) { // whose clips of the camera cut just after the landing
        RealFight fight(wrestler, "Oak");
        PrepareSpecial(fight);
        int framesOnMat = 0, cuts = 0;
        const Connection draw = Loop::Draw().Connect([&] {
            constexpr float lying = 0.3f;
            constexpr int shown = 60;
            const bool isOnMat = fight.Fighter(2).character->FindDeep("Hips")->Position().y < lying;
            // Starts with the landing and then never stops, even if the fighter bounces up or
            // rises again.
            framesOnMat += isOnMat || framesOnMat > 0;
            // A cut in the very picture of the landing is allowed. Frames 2 to 60 must have none.
            cuts += framesOnMat > 1 && framesOnMat <= shown && ViewKeeper::HasCut();
        });
        fight.Press(1, eButton::MOVE_3);
        fight.RunFrames(300);
        // If nobody had landed, there would be no cuts to count and the next check would say
        // nothing.
        EXPECT_GT(framesOnMat, 0) << wrestler;
        EXPECT_EQ(cuts, 0) << wrestler;
    }
}

TEST(ViewKeeper, ShowsALiftFromCloseByAlsoBelowTheLadderMatchsPrize)
{
    // Plays the same lift under the given rules and gives the largest distance while the hips are
    // above 1.2 metres. The result stays 0 if nobody is lifted.
    const auto farthest = [](eMatchType match) { // metres from the camera to the lifted fighter
        const eMatchType rules = std::exchange(Pairing::rules, match);
        RealFight fight("Titan", "Falcon");
        Pairing::rules = rules;
        PrepareSpecial(fight);
        float metres = 0.0f;
        const Connection draw = Loop::Draw().Connect([&] {
            constexpr float lifted = 1.2f;
            const Vec3 hips = fight.Fighter(2).character->FindDeep("Hips")->Position();
            if (hips.y > lifted) metres = std::max(metres, glm::distance(Camera::Main()->Object().Position(), hips));
        });
        fight.Press(1, eButton::MOVE_2);
        fight.RunFrames(500);
        return metres;
    };
    const float usual = farthest(eMatchType::STANDARD);
    // Proves that the lift took place, and gives the next line something to compare with: from 4
    // metres, the ladder match must stay below 4.8.
    EXPECT_GT(usual, 1.0f);
    EXPECT_LT(farthest(eMatchType::LADDER), 1.2f * usual);
}

TEST(ViewKeeper, CutsToTheWinnerWhoIsShownAlone)
{
    Random::Start(1);
    RealFight fight("Titan", "Granite");
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    bool hasWinner = false, hasCut = false;
    Vec3 place(0.0f);
    float farthest = 0.0f; // metres from where the winner stands in the first picture
    const Connection draw = Loop::Draw().Connect([&] {
        const ControlsScript* winner = KRN::GetWinner();
        if (!winner) return;
        // The height is dropped, so that only moves across the mat count and not a jump or a
        // crouch.
        const Vec3 now = winner->character->FindDeep("Hips")->Position() * Vec3(1.0f, 0.0f, 1.0f);
        // True only in the first picture with a winner. The cut must be in that very picture, and
        // the distances are measured from there.
        if (!std::exchange(hasWinner, true)) {
            hasCut = ViewKeeper::HasCut();
            place = now;
        }
        farthest = std::max(farthest, glm::distance(place, now));
    });
    constexpr int longest = 9000, settling = 20;
    // Runs single frames to stop right after the winner appears. The settling frames that follow
    // are those in which a slide would show.
    for (int frame = 0; frame < longest && !hasWinner; ++frame) fight.RunFrames(1);
    fight.RunFrames(settling);
    ASSERT_TRUE(hasWinner);
    EXPECT_TRUE(hasCut) << "the loser would vanish while everything else stays";
    EXPECT_LT(farthest, 0.3f) << "the winner would skate to the place of the cheer";
}

TEST(ViewKeeper, CutsOnlyToViewsThatShowSomethingElse)
{
    Random::Start(9);
    RealFight fight("Granite", "Juniper");
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    Vec3 place(0.0f), ahead(0.0f); // of the camera in the last picture; `place` is relative to the fighters
    Vec3 middle(0.0f);             // between the drawn fighters
    int cuts = 0, jerks = 0, leaps = 0;
    const Connection draw = Loop::Draw().Connect([&] {
        const SceneObject& camera = Camera::Main()->Object();
        const auto hips = [&](int player) { return fight.Fighter(player).character->FindDeep("Hips")->Position(); };
        // The middle is renewed before the camera's place, which is measured from it. A camera
        // that moves half a metre together with the fighters therefore hasn't moved at all here.
        const Vec3 middleBefore = std::exchange(middle, (hips(1) + hips(2)) * 0.5f);
        const Vec3 placeBefore = std::exchange(place, camera.Position() - middle),
                   aheadBefore = std::exchange(ahead, Vec3(camera.LocalToWorld()[2]));
        // Rounding can lift the dot product of two equal directions slightly above 1, where acos
        // gives no number; hence the limit.
        const float metres = glm::distance(placeBefore, place),
                    degrees = Degrees(std::acos(std::min(glm::dot(aheadBefore, ahead), 1.0f)));
        // Each change is sorted by size: beyond 1.2 metres or 12 degrees it is a cut, and a
        // smaller one beyond 0.3 metres or 5 degrees is a jerk. The first picture is compared with
        // zeros, which gives 90 degrees, so it counts as a cut and not as a jerk.
        const bool hasCut = metres > 1.2f || degrees > 12.0f;
        cuts += hasCut;
        jerks += !hasCut && (metres > 0.3f || degrees > 5.0f);
        // Catches the opposite case: the fighters jump and the camera jumps with them, so only the
        // background would show it.
        leaps += !hasCut && glm::distance(middleBefore, middle) > 0.25f;
    });
    fight.RunFrames(4800);
    EXPECT_GT(cuts, 3);
    EXPECT_EQ(jerks, 0);
    EXPECT_EQ(leaps, 0) << "the ring leaps behind fighters who stay where they are in the picture";
}

TEST(ViewKeeper, CutsAtOnceThoughTheMoveIsInSlowMotion)
{
    for (const char* wrestler : {"Comet", "Thistle"}) { // who jump off a ladder, and land in slow motion
        const eMatchType rules = std::exchange(Pairing::rules, eMatchType::NoDQ);
        RealFight fight(wrestler, "Walrus");
        Pairing::rules = rules;
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_2);
        std::vector<Vec3> places;
        const Connection draw = Loop::Draw().Connect([&] { places.push_back(Camera::Main()->Object().Position()); });
        fight.RunFrames(700);
        int onWay = 0; // frames in which the camera is between two views, neither at the first nor at the second one
        // Begins at 2, because the step before needs places[i - 2].
        for (size_t i = 2; i < places.size(); ++i) {
            const auto isSweeping = [&](size_t frame) {
                constexpr float fast = 0.16f, cut = 1.0f; // metres in a frame
                const float way = glm::distance(places[frame - 1], places[frame]);
                return way > fast && way < cut;
            };
            // Counts a picture only if the steps into and out of it are both fast but too short
            // for a cut. One picture halfway gives 1 and passes; two in a row give 2 and fail.
            onWay += isSweeping(i - 1) && isSweeping(i);
        }
        EXPECT_LE(onWay, 1) << wrestler;
    }
}

/// Lets the first fighter begin a special with the button. Counts the pictures for which `isWanted` is true, and those
/// of them in which both faces are seen.
static std::pair<int, int> FacesSeen(const char* wrestler, const char* opponent, eButton button,
                                     const std::function<bool(RealFight&)>& isWanted)
{
    RealFight fight(wrestler, opponent);
    PrepareSpecial(fight);
    // Kept outside the callback, so that the volumes last for the whole fight while the bodies are
    // put together anew for each picture.
    std::array<BodyVolume, 2> volumes;
    int pictures = 0, clear = 0;
    const Connection draw = Loop::Draw().Connect([&] {
        constexpr int shown = 36;
        // After 36 wanted pictures nothing more is counted, and `isWanted` isn't called any more.
        if (pictures == shown || !isWanted(fight)) return;
        std::array<ShownBody, 2> bodies;
        for (size_t i = 0; i < bodies.size(); ++i) {
            SceneObject& figure = *fight.Fighter(static_cast<int>(i) + 1).character;
            const SceneObject& head = *figure.FindDeep("Head");
            volumes[i].BelongTo(figure);
            bodies[i] = {head.ToWorld(skullMiddle), head.Forward(), {}, volumes[i].Now()};
        }
        const Vec3 eye = Camera::Main()->Object().Position();
        ++pictures;
        // The worse of the two faces decides, so one hidden face is enough to make the picture
        // unclear.
        clear += std::min(FaceShown(bodies, 0, eye), FaceShown(bodies, 1, eye)) > 0.1f;
    });
    fight.Press(1, button);
    fight.RunFrames(900);
    return {pictures, clear};
}

TEST(ViewKeeper, ShowsBothFacesWhereASuperLands)
{
    for (const char* wrestler : {"Thunder", "Polar"}) { // whose own legs are between their faces and the viewer
        float health = 0.0f;
        const auto [pictures, clear] = FacesSeen(wrestler, "Walrus", eButton::MOVE_1, [&](RealFight& fight) {
            constexpr float greatLoss = 100.0f; // of health, by the super's last fall
            // Remembers the highest health so far and measures the loss from there: with 1000 at
            // the start, pictures are wanted from 900 downwards.
            health = std::max(health, fight.Health(2));
            return health - fight.Health(2) >= greatLoss;
        });
        EXPECT_GT(pictures, 30) << wrestler;
        // With the full 36 pictures, at least 13 must show both faces.
        EXPECT_GT(clear, pictures / 3) << wrestler;
    }
}

TEST(ViewKeeper, ShowsBothFacesAsSoonAsASpecialHasBegun)
{
    for (const char* wrestler : {"Baker", "Comet"}) {
        const auto [pictures, clear] = FacesSeen(wrestler, "Oak", eButton::MOVE_3, [](RealFight& fight) {
            const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
            // There may be no current move, for instance before the button is pressed, so the
            // pointer is tested first.
            return move && move->m_reversalType == eReversalResult::INIT_2;
        });
        EXPECT_GT(pictures, 30) << wrestler;
        // Stricter than for the landing: of 36 pictures, at least 25 must be clear.
        EXPECT_GT(clear, pictures * 2 / 3) << wrestler;
    }
}

TEST(ViewKeeper, AnnouncesASuperWithoutSparksOfItsFirstBlow)
{
    RealFight fight("Falcon", "Baker"); // the first blow lands while the picture shows Falcon's face
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.GiveEnergy(1);
    // Taken before the button is pressed, so that any difference later means the first blow has
    // landed.
    const float health = fight.Health(2);
    int pictures = 0, sparks = 0;
    const Connection draw = Loop::Draw().Connect([&] {
        // Only pictures that show the face after the blow count, since there can be no sparks of
        // it before.
        if (!ViewKeeper::ShowsFace() || fight.Health(2) == health) return;
        ++pictures;
        // The effects are looked up again in each picture, so those that were added since the last
        // one are found too.
        for (const VFXObject* effect : KRN::gameEngine->GetAllInChildren<VFXObject>())
            sparks += effect->BelongsToBlow() && effect->Object().IsActive();
    });
    fight.Press(1, eButton::MOVE_1);
    fight.RunFrames(300);
    // Ensures that the blow did land during the face shot; otherwise no sparks would prove
    // nothing.
    EXPECT_GT(pictures, 5);
    EXPECT_EQ(sparks, 0);
}
