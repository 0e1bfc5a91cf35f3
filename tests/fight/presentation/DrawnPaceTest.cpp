// Fighters who have let go of their opponents walk back in the picture, and are there when the fight goes on.
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/DrawnGuard.h"
#include "game/arena/BareFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <vector>

namespace {

struct Seen
{
    int partings = 0;
    float fastest = 0.0f;      // metres a second that hips have moved over the mat after a fighter has let go
    float farthest = 0.0f;     // metres from there to the fight's place when the next exchange begins
    int pins = 0;              // pictures of fighters on the way to a pin
    float fastestToPin = 0.0f; // metres a second
};

Vec3 OnMat(Vec3 place) { return place * Vec3(1.0f, 0.0f, 1.0f); }

void Watch(const std::string& one, const std::string& other, uint64_t seed, Seen& seen)
{
    Random::Start(seed);
    BareFight fight(one, other);
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    // frames over which the speed is measured, and those before the fighter begins to wait that belong to the way back
    constexpr size_t span = 6, before = 12;
    std::array<std::vector<Vec3>, 2> ways;
    std::array<bool, 2> areWatching{};
    const Connection draw = Loop::Draw().Connect([&] {
        for (size_t i = 0; i < ways.size(); ++i) {
            const ControlsScript& fighter = fight.Fighter(static_cast<int>(i) + 1);
            std::vector<Vec3>& way = ways[i];
            way.push_back(OnMat(fighter.character->FindDeep("Hips")->Position()));
            const bool isWatching = DrawnGuard::IsWatching(fighter);
            const size_t now = way.size() - 1;
            const Ptr<MoveInfo>& move = fighter.currentMove;
            if (move && move->m_reversalType == eReversalResult::INIT_1 && move->hits.empty() && now > 0) {
                ++seen.pins;
                seen.fastestToPin =
                    std::max(seen.fastestToPin, glm::distance(way[now], way[now - 1]) * BareFight::framesPerSecond);
            }
            if (isWatching)
                for (size_t k = areWatching[i] ? now : now - std::min(now, before); k <= now; ++k)
                    if (k >= span)
                        seen.fastest =
                            std::max(seen.fastest, glm::distance(way[k], way[k - span]) * BareFight::framesPerSecond /
                                                       static_cast<float>(span));
            if (areWatching[i] && !isWatching) {
                ++seen.partings;
                seen.farthest =
                    std::max(seen.farthest, glm::distance(way.back(), OnMat(fighter.character->Position())));
            }
            areWatching[i] = isWatching;
        }
    });
    fight.RunFrames(60 * static_cast<int>(BareFight::framesPerSecond));
}

}

TEST(DrawnPace, LetsFightersWalkBackAfterThrowsAndHolds)
{
    Seen seen;
    for (const auto& [one, other] : {std::pair{"Juniper", "Granite"}, {"Comet", "Titan"}, {"Baker", "Falcon"}})
        Watch(one, other, 4, seen);
    EXPECT_GT(seen.partings, 4);
    EXPECT_LT(seen.fastest, 2.8f);
    EXPECT_LT(seen.farthest, 0.7f);
    EXPECT_GT(seen.pins, 100);
    EXPECT_LT(seen.fastestToPin, 8.0f);
}
