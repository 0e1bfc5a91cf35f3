#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/PosedActor.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

namespace {

struct Grasp
{
    float gap;   // metres from the knuckles to the skin that the hand holds
    float elbow; // degrees; 180 is a straight arm
    float wrist; // degrees by which it is bent
};

/// How this hand holds the opponent's neck, or one of the arms.
Grasp GraspOf(const PosedActor& holder, const std::string& side, const PosedActor& opponent)
{
    const Limb arm(holder.figure, "Hand" + side);
    const Vec3 knuckles = holder.figure.FindDeep("Fingers" + side)->Position(), elbow = arm.lower->Position();
    const std::vector<std::string> parts{"Neck", "Head", "ShoulderL", "ShoulderR", "Chest",
                                         "ArmL", "ArmR", "ForearmL",  "ForearmR"};
    float gap = 1.0f;
    for (const Vec3& point : SkinOf(opponent.figure, 1, parts)) gap = std::min(gap, glm::distance(point, knuckles));
    const Vec3 up = glm::normalize(arm.upper->Position() - elbow), down = glm::normalize(arm.end->Position() - elbow);
    const Vec3 along = arm.end->Rotation() * HandAxes(*arm.end).along;
    return {gap, Degrees(std::acos(glm::dot(up, down))), Degrees(std::acos(glm::dot(down, along)))};
}

}

TEST(DrawnLock, AllFourHandsHoldTheOpponentWithBentElbowsWhateverTheSizes)
{
    constexpr float frame = 1.0f / 60.0f, locked = 0.5f; // locked: seconds after which both push
    constexpr float onSkin = 0.07f, bent = 160.0f;       // metres and degrees
    constexpr float folded = 75.0f;                      // degrees by which no holding hand bends
    for (const auto& [by, on] : {std::pair{"Baker", "Titan"},
                                 {"Oak", "Walrus"},
                                 {"Walrus", "Baker"},
                                 {"Juniper", "Granite"},
                                 {"Granite", "Titan"}}) {
        PosedActor attacker("WristInit2Action", by, 0.0f, false), victim("WristInit2Reaction", on, 0.0f, true);
        DrawnPair pair;
        for (float seconds = 0.0f; seconds < locked; seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
        }
        for (const char* side : {"L", "R"})
            for (const auto& [holder, held] : {std::pair{&attacker, &victim}, {&victim, &attacker}}) {
                const auto [gap, elbow, wrist] = GraspOf(*holder, side, *held);
                EXPECT_LT(gap, onSkin) << holder->name << " holds " << held->name << " with Hand" << side;
                EXPECT_LT(elbow, bent) << holder->name << " holds " << held->name << " with Hand" << side;
                EXPECT_LT(wrist, folded) << holder->name << " holds " << held->name << " with Hand" << side;
            }
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}
