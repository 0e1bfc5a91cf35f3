#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/SkinSpots.h"
#include "game/arena/BareFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

namespace {

/// How far the belly of a drawn fighter faces up: from 1, for one who lies on the back, to -1.
float FacingOf(const SceneObject& figure)
{
    return glm::normalize(SkinSpots::PlaceOn(figure, "Spine.front") - SkinSpots::PlaceOn(figure, "Spine.back")).y;
}

constexpr std::array pins{"Generic", "Boot", "Leap", "Sofa", "Surprise"}; // those that hold the shoulders down
const std::string loop = " Pin Loop Reaction";

struct Seen
{
    std::vector<float> lying;  // FacingOf each fallen fighter who begins to get up
    std::vector<float> pinned; // FacingOf each fighter in each frame in which the opponent pins the shoulders
    std::vector<float> under;  // the same while the opponent lies on the fighter after a leap
    float moved = 0.0f;        // metres that the heads of fallen fighters have moved while nobody touched them
    int frames = 0;            // frames in which they have done so
    float turned = 0.0f;       // radians by which a body has turned on the mat in one frame after a hold
};

void Watch(const std::string& one, const std::string& other, uint64_t seed, Seen& seen)
{
    Random::Start(seed);
    BareFight fight(one, other);
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    std::array<std::string, 2> clips;
    std::array<Vec3, 2> heads, spines;
    std::array<int, 2> lying{}; // frames since the body has come to lie
    const Connection draw = Loop::Draw().Connect([&] {
        for (size_t i = 0; i < clips.size(); ++i) {
            const ControlsScript& fighter = fight.Fighter(static_cast<int>(i) + 1);
            const SceneObject& figure = *fighter.character;
            const Clip& clip = *fighter.myMoveSetScript->animatorControl->currentAnimationData->clip;
            const bool isNew = std::exchange(clips[i], clip.Name()) != clip.Name();
            const Vec3 head = figure.FindDeep("Head")->Position();
            const float way = glm::distance(std::exchange(heads[i], head), head);
            if (clip.touches && clip.touches->isAttacker) continue;
            constexpr float low = 0.3f; // metres
            lying[i] = figure.FindDeep("Hips")->Position().y < low ? lying[i] + 1 : 0;
            if (isNew && lying[i] && clip.Name().starts_with("Stand Up")) seen.lying.push_back(FacingOf(figure));
            if (std::ranges::any_of(pins, [&](const char* pin) { return clip.Name() == pin + loop; }))
                seen.pinned.push_back(FacingOf(figure));
            const Vec3 spine =
                glm::normalize(figure.FindDeep("Chest")->Position() - figure.FindDeep("Hips")->Position());
            const Vec3 before = std::exchange(spines[i], spine);
            if (lying[i] > 1 && clip.Name().ends_with("Bar Pin Break Reaction"))
                seen.turned = std::max(seen.turned, std::asin(std::abs(before.x * spine.z - before.z * spine.x)));
            const bool isThrown =
                clip.Name().ends_with(" Success Reaction") && clip.Name().find(" Pin ") == std::string::npos;
            const SceneObject& opponent = *fighter.opControlsScript->character;
            constexpr float nearest = 0.5f; // metres
            if (lying[i] && isThrown &&
                glm::distance(opponent.FindDeep("Hips")->Position(), figure.FindDeep("Chest")->Position()) < nearest)
                seen.under.push_back(FacingOf(figure));
            constexpr int longEnough = 30; // frames after which the fall itself is over
            if (lying[i] < longEnough || !isThrown) continue;
            seen.moved += way;
            ++seen.frames;
        }
    });
    constexpr int seconds = 60;
    fight.RunFrames(seconds * static_cast<int>(BareFight::framesPerSecond));
}

}

TEST(DrawnLying, FallenFightersLieOnBackSideAndFaceButPinnedOnesOnTheirBack)
{
    Seen seen;
    for (const auto& [one, other] : {std::pair{"Titan", "Oak"}, {"Comet", "Falcon"}, {"Walrus", "Ray"}})
        for (const uint64_t seed : {3, 5}) Watch(one, other, seed, seen);
    // 0.7: from here on, the body lies rather on its back or face than on a side
    const auto count = [&](float from, float to) {
        return std::ranges::count_if(seen.lying, [&](float facing) { return facing > from && facing < to; });
    };
    EXPECT_GE(count(0.7f, 1.1f), 2);
    EXPECT_GE(count(-0.7f, 0.7f), 2);
    EXPECT_GE(count(-1.1f, -0.7f), 1);
    ASSERT_GT(seen.pinned.size(), 100u);
    EXPECT_GT(std::ranges::min(seen.pinned), 0.7f);
    ASSERT_GT(seen.under.size(), 30u);
    EXPECT_GT(std::ranges::min(seen.under), 0.7f);
    EXPECT_GT(seen.moved / static_cast<float>(seen.frames), 0.001f) << "metres in a frame";
    EXPECT_GT(seen.turned, 0.0f) << "nobody broke an arm bar";
    EXPECT_LT(seen.turned, 0.05f) << "a body spins on the mat";
}
