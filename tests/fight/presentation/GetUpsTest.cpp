// Nobody who gets up from the mat spins round or turns over on the way. To see how all wrestlers get up after each kind
// of fall, from the worst on:
//   build/fight_tests --gtest_also_run_disabled_tests --gtest_filter=GetUps.DISABLED_OfAllWrestlers
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <deque>
#include <string>
#include <vector>

namespace {

struct Fall
{
    std::string wrestler;
    bool isOnFace = false; // the ropes have thrown the fighter back into the ring
    bool isTired = false;
    int count = 0;       // how often the fighter has fallen before
    float turned = 0.0f; // degrees by which the trunk has turned in a tenth of a second on the way up, at most
    float after = 0.0f;  // the seconds since the blow at which it did so
};

/// Strikes the wrestler down some times in the middle of the ring, and beside the ropes.
std::vector<Fall> FallsOf(const std::string& wrestler, int times)
{
    std::vector<Fall> falls;
    RealFight fight("Oak", wrestler);
    if (!fight.RunToBell()) return falls;
    ControlsScript& struck = fight.Fighter(2);
    const SceneObject &hips = *struck.character->FindDeep("Hips"), &chest = *struck.character->FindDeep("Chest");
    for (int i = 0; i < 2 * times; ++i) {
        Fall fall{.wrestler = wrestler, .isOnFace = i % 2 == 1, .isTired = i >= times, .count = i};
        const float place = fall.isOnFace ? 2.6f : 0.0f;
        struck.m_healthManager->m_CurrentHealth = fall.isTired ? 300.0f : 1000.0f;
        fight.Fighter(1).Object().SetPosition({place - 1.3f, 0.0f, 0.0f});
        struck.Object().SetPosition({place, 0.0f, 0.0f});
        struck.GetHit(fight.Fighter(1).myMoveSetScript->GetMoveByName("Swipe_7")->hits.front(), 0, {});
        std::deque<Quat> turns; // of the hips in the last tenth of a second
        int frame = 0;
        bool hasLain = false;
        const Connection draw = Loop::Draw().Connect([&] {
            constexpr float low = 0.36f; // metres: hips and chest of one who lies
            constexpr int falling = 60;  // frames after which the fall is over
            turns.push_back(hips.Rotation());
            if (turns.size() > BareFight::framesPerSecond / 10.0f) turns.pop_front();
            hasLain |= ++frame > falling && std::max(hips.Position().y, chest.Position().y) < low;
            const float same = std::abs(glm::dot(turns.front(), turns.back()));
            const float turned = Degrees(2.0f * std::acos(std::min(same, 1.0f)));
            if (!hasLain || turned <= fall.turned) return;
            fall.turned = turned;
            fall.after = static_cast<float>(frame) / BareFight::framesPerSecond;
        });
        fight.RunFrames(6 * static_cast<int>(BareFight::framesPerSecond));
        if (hasLain) falls.push_back(fall);
    }
    return falls;
}

}

TEST(GetUps, NobodyTurnsOverOnTheWayFromTheMat)
{
    constexpr float fastest = 45.0f; // degrees in a tenth of a second
    for (const char* name : {"Titan", "Falcon", "Baker"}) {
        const std::vector<Fall> falls = FallsOf(name, 3);
        EXPECT_EQ(falls.size(), 6u) << name;
        for (const Fall& fall : falls)
            EXPECT_LT(fall.turned, fastest) << name << ", fall " << fall.count + 1 << ", after " << fall.after;
    }
}

TEST(GetUps, DISABLED_OfAllWrestlers)
{
    std::vector<Fall> falls;
    for (const char* name : {"Titan", "Falcon", "Juniper", "Granite", "Baker", "Polar", "Comet", "Anvil", "Thistle",
                             "Oak", "Mantis", "Velvet", "Walrus", "Scarecrow", "Ray", "Thunder"})
        std::ranges::copy(FallsOf(name, 6), std::back_inserter(falls));
    std::ranges::sort(falls, std::greater(), &Fall::turned);
    for (const Fall& fall : falls)
        std::printf("%4.0f degrees, %3.1f s after fall %d of %s%s%s\n", fall.turned, fall.after, fall.count + 1,
                    fall.wrestler.c_str(), fall.isOnFace ? ", on the face" : "", fall.isTired ? ", tired" : "");
}
