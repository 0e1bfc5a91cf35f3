/*
 * Plays fights between computer players and measures how far one repetition of a pin loop differs
 * from the next. At each drawn frame, the places of five joints are recorded for a fighter whose
 * clip is such a loop. When the clip starts over, the finished recording becomes the one to
 * compare with, and late in the new repetition both are reduced to one average distance. The test
 * then wants each of these distances above 4 cm.
 */
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "game/arena/BareFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr std::array joints{"Head", "HandL", "HandR", "FootL", "FootR"};
using Course = std::vector<std::array<Vec3, joints.size()>>; // where the joints are, seen from the hips, in each frame

/// Metres by which the joints of two repetitions differ on average.
float DifferenceOf(const Course& one, const Course& other)
{
    // The newer course is compared before its end, so the longer one is cut to the shorter. Both
    // must hold at least one frame, or the division below is by zero; the caller sees to that.
    const size_t frames = std::min(one.size(), other.size());
    float sum = 0.0f;
    for (size_t i = 0; i < frames; ++i)
        for (size_t j = 0; j < joints.size(); ++j) sum += glm::distance(one[i][j], other[i][j]);
    return sum / static_cast<float>(frames * joints.size());
}

/// How much each repetition of a hold or pin differs from the one before, for the fighter who suffers it.
std::vector<float> DifferencesIn(const std::string& one, const std::string& other, uint64_t seed)
{
    Random::Start(seed);
    BareFight fight(one, other);
    fight.LetComputersPlay();
    if (!fight.RunToBell()) return {};
    std::vector<float> differences;
    std::array<Course, 2> now, before;
    std::array<float, 2> places{};
    const Connection draw = Loop::Draw().Connect([&] {
        for (size_t i = 0; i < now.size(); ++i) {
            const ControlsScript& fighter = fight.Fighter(static_cast<int>(i) + 1);
            const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
            if (!control.currentAnimationData->clip->Name().ends_with("Pin Loop Reaction")) {
                // Forgets both courses, so that the first repetition of a later hold isn't
                // compared with the last one of this hold.
                now[i].clear();
                before[i].clear();
                places[i] = 0.0f;
                continue;
            }
            const float place = control.GetCurrentClipPosition();
            // A position that falls, say from 0.98 to 0.01, means that the loop has begun again.
            if (place < std::exchange(places[i], place)) before[i] = std::exchange(now[i], {});
            const SceneObject& hips = *fighter.character->FindDeep("Hips");
            auto& pose = now[i].emplace_back();
            for (size_t j = 0; j < joints.size(); ++j)
                pose[j] = fighter.character->FindDeep(joints[j])->Position() - hips.Position();
            constexpr float late = 0.85f; // position in the last repetition, which the fight doesn't play to its end
            if (place > late && !before[i].empty()) {
                differences.push_back(DifferenceOf(before[i], now[i]));
                // Emptied so that each repetition gives one difference: at 0.86 it is measured, at
                // 0.88 there is nothing left to compare with until the loop starts over.
                before[i].clear();
            }
        }
    });
    fight.RunFrames(60 * static_cast<int>(BareFight::framesPerSecond));
    return differences;
}

}

TEST(DrawnHold, NoPullAndNoCountLooksLikeTheOneBefore)
{
    size_t repeated = 0;
    for (const auto& [one, other] : {std::pair{"Scarecrow", "Juniper"}, {"Mantis", "Baker"}, {"Oak", "Anvil"}})
        for (const float difference : DifferencesIn(one, other, 1)) {
            EXPECT_GT(difference, 0.04f) << one << " against " << other;
            ++repeated;
        }
    // Without this, fights that never repeat a hold would pass with nothing compared.
    EXPECT_GT(repeated, 2u);
}
