#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/DrawnGuard.h"
#include "game/arena/BareFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr std::array joints{"Head", "Hips", "HandL", "HandR", "FootL", "FootR", "ShinL", "ShinR"};
using Course = std::vector<std::array<float, joints.size()>>; // how high the joints are in each frame, in metres

/// Metres by which the joints' heights differ on average while a fighter gets up in two ways.
float DifferenceOf(const Course& one, const Course& other)
{
    constexpr size_t moments = 20;
    float sum = 0.0f;
    for (size_t i = 0; i < moments; ++i)
        for (size_t j = 0; j < joints.size(); ++j)
            sum += std::abs(one[i * one.size() / moments][j] - other[i * other.size() / moments][j]);
    return sum / static_cast<float>(moments * joints.size());
}

struct Rises
{
    // how both fighters have got up, each time from the first frame in which the head leaves the mat until they stand
    std::array<std::vector<Course>, 2> courses;
    float turned = 0.0f; // degrees by which the hips have turned meanwhile in a tenth of a second, at most
};

Rises RisesIn(const std::string& one, const std::string& other, uint64_t seed)
{
    Random::Start(seed);
    BareFight fight(one, other);
    fight.LetComputersPlay();
    Rises rises;
    if (!fight.RunToBell()) return rises;
    std::array<Course, 2> now;
    std::array<std::deque<Quat>, 2> turns;                // of the hips in the last frames
    std::array<bool, 2> isRising{}, hasRisen{true, true}; // in the fight, and in the picture
    std::array<float, 2> standing{};
    for (size_t i = 0; i < now.size(); ++i)
        standing[i] = fight.Fighter(static_cast<int>(i) + 1).character->FindDeep("Head")->Position().y;
    const Connection draw = Loop::Draw().Connect([&] {
        for (size_t i = 0; i < now.size(); ++i) {
            constexpr float low = 0.4f, up = 0.9f; // metres, and a part of the usual height
            const ControlsScript& fighter = fight.Fighter(static_cast<int>(i) + 1);
            if (!std::exchange(isRising[i], DrawnGuard::IsRising(fighter)) && isRising[i]) hasRisen[i] = false;
            std::array<float, joints.size()> heights{};
            for (size_t j = 0; j < joints.size(); ++j)
                heights[j] = fighter.character->FindDeep(joints[j])->Position().y;
            turns[i].push_back(fighter.character->FindDeep("Hips")->Rotation());
            if (turns[i].size() > BareFight::framesPerSecond / 10.0f) turns[i].pop_front();
            if (!hasRisen[i] && heights[0] > low) {
                const float same = std::abs(glm::dot(turns[i].front(), turns[i].back()));
                rises.turned = std::max(rises.turned, glm::degrees(2.0f * std::acos(std::min(same, 1.0f))));
            }
            if (heights[0] < low) now[i].clear();
            now[i].push_back(heights);
            if (hasRisen[i] || heights[0] < up * standing[i]) continue;
            hasRisen[i] = true;
            rises.courses[i].push_back(std::exchange(now[i], {}));
        }
    });
    fight.RunFrames(70 * static_cast<int>(BareFight::framesPerSecond));
    return rises;
}

}

TEST(DrawnRise, HeavyFightersTakeLongerNobodySpinsRoundAndWaysUpDiffer)
{
    std::array<float, 2> frames{}, count{}; // of light and of heavy fighters
    size_t repeated = 0;
    for (const auto& [light, heavy] : {std::pair{"Comet", "Titan"}, {"Falcon", "Walrus"}, {"Thistle", "Thunder"}}) {
        const auto [rises, turned] = RisesIn(light, heavy, 2);
        EXPECT_LT(turned, 38.0f) << "a body spins round between " << light << " and " << heavy;
        for (size_t i = 0; i < rises.size(); ++i)
            for (size_t k = 0; k < rises[i].size(); ++k) {
                frames[i] += static_cast<float>(rises[i][k].size());
                ++count[i];
                if (k == 0) continue;
                EXPECT_GT(DifferenceOf(rises[i][k - 1], rises[i][k]), 0.03f) << light << " against " << heavy;
                ++repeated;
            }
    }
    ASSERT_GT(count[0], 0.0f);
    ASSERT_GT(count[1], 0.0f);
    EXPECT_GT(repeated, 1u);
    EXPECT_GT(frames[1] / count[1], 1.25f * frames[0] / count[0]);
}
