// The camera follows a fighter who walks in, until the walk is over or the player skips it.
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/BodyVolume.h"
#include "support/RealFight.h"

#include <array>
#include <cmath>
#include <gtest/gtest.h>
#include <vector>

// Runs twice, once with both entrances played out and once with each cut short as soon as the
// camera hangs below its fighter. Either way, the camera must have no parent once the bell has
// rung, and neither fighter may still be in the special move flow.
TEST(Entrance, GivesTheCameraBackEvenWhenItIsCutShort)
{
    for (const bool isCutShort : {false, true}) {
        BareFight fight("Titan", "Falcon");
        ASSERT_TRUE(fight.IsReady());
        // The camera is at a fighter when its parent lies somewhere below the fighter's own
        // object. The parent is checked first, since a free camera has none.
        const auto hasCamera = [](const ControlsScript& fighter) {
            const SceneObject* rig = Camera::Main()->Object().Parent();
            return rig && rig->IsBelow(fighter.Object());
        };
        for (int player : {1, 2}) {
            EXPECT_TRUE(fight.RunUntil([&] { return hasCamera(fight.Fighter(player)); }, 5.0f)) << player;
            if (!isCutShort) continue;
            // In this order: mark the entrance as played, kill the running move, cast the new
            // round. The second fighter is waited for only after the first one was skipped.
            fight.Fighter(player).introPlayed = true;
            fight.Fighter(player).KillCurrentMove(false);
            KRN::CastNewRound();
        }
        ASSERT_TRUE(fight.RunToBell());
        EXPECT_FALSE(Camera::Main()->Object().Parent());
        for (int player : {1, 2})
            EXPECT_FALSE(fight.Fighter(player).special.isInSpecialMoveFlow)
                << "a fighter should be able to strike after the entrance";
    }
}

TEST(Entrance, IsNeverTheOneThatWasSeenJustBefore)
{
    // Titan against Titan is the hardest pairing, as both sides are the same wrestler and must
    // still enter with different clips.
    for (const auto* opponent : {"Titan", "Polar", "Baker"}) {
        RealFight fight("Titan", opponent);
        const auto clip = [&](int player) { return fight.Fighter(player).myMoveSetScript->intro->animationClip; };
        EXPECT_NE(clip(1), clip(2)) << opponent;
    }
}

TEST(Entrance, ShowsEachWrestlerInAPoseOfTheirOwnWithHeadAndHandsInThePicture)
{
    struct Held
    {
        std::string name;
        std::array<Vec3, 2> hands; // as seen from the chest
    };
    // Outlives the single fights, so that each pose is compared with those of all other wrestlers
    // and not just with the opponent's.
    std::vector<Held> poses;
    for (const auto& names : {std::array{"Titan", "Anvil"},
                              {"Granite", "Polar"},
                              {"Walrus", "Thunder"},
                              {"Oak", "Juniper"},
                              {"Mantis", "Baker"},
                              {"Scarecrow", "Velvet"},
                              {"Thistle", "Ray"},
                              {"Falcon", "Comet"}}) {
        RealFight fight(names[0], names[1]);
        for (const int player : {1, 2}) {
            const std::string name = names[static_cast<size_t>(player - 1)];
            const ControlsScript& fighter = fight.Fighter(player);
            int frames = 0, cutOff = 0;
            constexpr int turned = 15, held = 105, leaving = 140; // frames after the entrance has begun
            const Connection draw = Loop::Draw().Connect([&] {
                const bool isEntering =
                    fighter.currentMove && fighter.currentMove->m_reversalType == eReversalResult::INTRO;
                // `frames` goes up only during the entrance, because `||` stops at `!isEntering`.
                // Frames 15 to 140 are checked, 126 at most.
                if (!isEntering || ++frames < turned || frames > leaving) return;
                const SceneObject& figure = *fighter.character;
                const Camera& camera = *Camera::Main();
                bool isWhole = true;
                for (const Vec3& part :
                     {TopOf(figure), figure.FindDeep("HandL")->Position(), figure.FindDeep("HandR")->Position()}) {
                    const Vec4 place = camera.Projection() * camera.View() * Vec4(part, 1.0f);
                    // In clip space a point is inside while |x| and |y| are less than w, so no
                    // division is needed. A point behind the camera has a negative w and fails as
                    // well.
                    isWhole &= std::abs(place.x) < place.w && std::abs(place.y) < place.w;
                }
                cutOff += !isWhole;
                // The pose is noted once, in frame 105, and in the chest's own space, so that the
                // fighter's place and direction make no difference.
                if (frames != held) return;
                const SceneObject& chest = *figure.FindDeep("Chest");
                const auto hand = [&](const char* joint) { return chest.ToLocal(figure.FindDeep(joint)->Position()); };
                poses.push_back({name, {hand("HandL"), hand("HandR")}});
            });
            EXPECT_TRUE(fight.RunUntil([&] { return fighter.introPlayed; }, 8.0f)) << name;
            EXPECT_EQ(cutOff, 0) << name;
        }
    }
    // Eight fights give one pose for each side. An entrance that ended before frame 105 would
    // leave the list short.
    ASSERT_EQ(poses.size(), 16u);
    for (const Held& one : poses)
        for (const Held& other : poses) {
            if (&one == &other) continue;
            constexpr float apart = 0.15f; // metres
            // Left is compared with left and right with right, and the two distances are added:
            // 0.1 and 0.06 metres make 0.16, which is just enough.
            const float hands =
                glm::distance(one.hands[0], other.hands[0]) + glm::distance(one.hands[1], other.hands[1]);
            EXPECT_GT(hands, apart) << one.name << " and " << other.name << " enter alike";
        }
}

// Compares where the hips point in the second picture at this fighter with where they point nine
// pictures later. A fighter who was still turning at the cut would show a wide angle between the
// two.
TEST(Entrance, CutsToAFighterWhoHasAlreadyTurnedToTheAudience)
{
    RealFight fight("Titan", "Baker");
    for (const int player : {1, 2}) {
        const ControlsScript& fighter = fight.Fighter(player);
        std::vector<Vec3> facing; // in each frame since the camera is at this fighter
        const Connection draw = Loop::Draw().Connect([&] {
            const SceneObject* rig = Camera::Main()->Object().Parent();
            if (rig && rig->IsBelow(fighter.Object())) facing.push_back(fighter.character->FindDeep("Hips")->Forward());
        });
        constexpr size_t cut = 1, soon = 10; // frames: the first one still shows the view before
        // Waits for more than `soon` entries, as facing[10] is the eleventh. The assertion ends
        // the test before the list could be read past its end.
        ASSERT_TRUE(fight.RunUntil([&] { return facing.size() > soon; }, 8.0f)) << player;
        // The dot product of two directions of length 1 is the cosine of their angle, so a value
        // above cos(15°), about 0.966, means less than 15 degrees.
        EXPECT_GT(glm::dot(facing[cut], facing[soon]), std::cos(glm::radians(15.0f))) << player;
    }
}
