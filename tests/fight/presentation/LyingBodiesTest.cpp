// Bodies on the mat neither sink into it nor float above it. To see how 30 fights draw them, by the clip that is
// played:
//   build/fight_tests --gtest_also_run_disabled_tests --gtest_filter=LyingBodies.DISABLED_InThirtyFights
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnSkin.h"
#include "game/arena/BareFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>
#include <utility>

namespace {

struct Heights // metres from the mat to the lowest skin of the trunk, and of limbs and head, for each drawn lying body
{
    std::vector<float> trunks, limbs;
};
using ByClip = std::map<std::string, Heights>;

void Watch(const std::string& one, const std::string& other, uint64_t seed, int seconds, ByClip& seen)
{
    Random::Start(seed);
    BareFight fight(one, other);
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    std::array<Vec3, 2> before{};
    std::array<int, 2> still{}; // frames for which each body hasn't moved
    int frame = 0;
    const Connection draw = Loop::Draw().Connect([&] {
        constexpr int every = 5; // frames from one measured picture to the next
        const bool isMeasured = ++frame % every == 0;
        for (const int player : {1, 2}) {
            const ControlsScript& fighter = fight.Fighter(player);
            const SceneObject& figure = *fighter.character;
            const Vec3 hips = figure.FindDeep("Hips")->Position(), chest = figure.FindDeep("Chest")->Position();
            // A body lies if hips and chest are lower than `low`, in metres, and the hips have moved no farther than
            // `least` in each of the last frames.
            constexpr float low = 0.36f, least = 0.004f;
            constexpr int longEnough = 10;
            const auto index = static_cast<size_t>(player - 1);
            const bool isStill = glm::distance(std::exchange(before[index], hips), hips) < least;
            still[index] = isStill ? still[index] + 1 : 0;
            if (!isMeasured || still[index] < longEnough || std::max(hips.y, chest.y) > low) continue;
            const Clip& clip = *fighter.myMoveSetScript->animatorControl->currentAnimationData->clip;
            if (clip.touches && clip.touches->isAttacker) continue; // may lie on the opponent
            Heights& heights = seen[clip.Name()];
            heights.trunks.push_back(LowestSkinOfTrunk(figure, {"Hips", "Spine", "Chest", "ShoulderL", "ShoulderR"}));
            heights.limbs.push_back(LowestSkinOfTrunk(figure, {"ThighL", "ThighR", "ShinL", "ShinR", "FootL", "FootR", "ToeL",
                                                        "ToeR", "ArmL", "ArmR", "ForearmL", "ForearmR", "HandL",
                                                        "HandR", "FingersL", "FingersR", "Neck", "Head"}));
        }
    });
    fight.RunFrames(seconds * static_cast<int>(BareFight::framesPerSecond));
}

float Share(const std::vector<float>& heights, float off)
{
    const auto near = std::ranges::count_if(heights, [&](float height) { return std::abs(height) <= off; });
    return static_cast<float>(near) / static_cast<float>(std::max<size_t>(heights.size(), 1));
}

void Print(const char* name, std::vector<float> heights)
{
    std::ranges::sort(heights);
    const auto at = [&](float share) {
        return 100.0f * heights[static_cast<size_t>(share * static_cast<float>(heights.size() - 1))];
    };
    std::printf("  %s %5.1f %5.1f %5.1f %5.1f %5.1f cm, %3.0f %% within 2 cm", name, at(0.0f), at(0.05f), at(0.5f),
                at(0.95f), at(1.0f), 100.0f * Share(heights, 0.02f));
}

}

TEST(LyingBodies, RestOnTheMatWhateverTheirBuild)
{
    ByClip seen;
    for (const auto& [one, other] :
         {std::pair{"Titan", "Juniper"}, {"Walrus", "Comet"}, {"Baker", "Thistle"}, {"Anvil", "Falcon"}})
        Watch(one, other, 1, 45, seen);
    std::vector<float> trunks;
    for (const auto& [clip, heights] : seen) trunks.insert(trunks.end(), heights.trunks.begin(), heights.trunks.end());
    EXPECT_GT(trunks.size(), 100u);
    EXPECT_GT(Share(trunks, 0.02f), 0.85f);
}

TEST(LyingBodies, DISABLED_InThirtyFights)
{
    constexpr std::array names{"Titan",   "Falcon", "Juniper", "Granite", "Baker",  "Polar",     "Comet", "Anvil",
                               "Thistle", "Oak",    "Mantis",  "Velvet",  "Walrus", "Scarecrow", "Ray",   "Thunder"};
    ByClip seen;
    for (uint64_t seed = 1; seed <= 30; ++seed)
        Watch(names[seed % names.size()], names[(seed * 7 + 3) % names.size()], seed, 60, seen);
    Heights all;
    for (const auto& [clip, heights] : seen) {
        std::printf("%5zu", heights.trunks.size());
        Print("trunk", heights.trunks);
        Print("limbs", heights.limbs);
        std::printf("  %s\n", clip.c_str());
        all.trunks.insert(all.trunks.end(), heights.trunks.begin(), heights.trunks.end());
        all.limbs.insert(all.limbs.end(), heights.limbs.begin(), heights.limbs.end());
    }
    Print("all trunks", all.trunks);
    Print("all limbs", all.limbs);
    std::printf("\n");
}
