// Bodies gain speed and brake as legs can do it, and still are in time for blows and holds.
#include "fight/presentation/DrawnMomentum.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>
#include <vector>

namespace {

constexpr float frameSeconds = 1.0f / 60.0f;

struct Drive
{
    std::vector<float> places;  // of the hips, in metres ahead of where they began
    std::vector<float> heights; // of the hips, in metres
    std::vector<float> leans;   // metres by which the neck is ahead of the hips
    /// The largest change of speed between two frames, in metres a second.
    float Jolt() const
    {
        float most = 0.0f;
        for (size_t i = 2; i < places.size(); ++i)
            most = std::max(most, std::abs(places[i] - 2.0f * places[i - 1] + places[i - 2]) / frameSeconds);
        return most;
    }
};

/// Moves a waiting fighter a metre ahead within a quarter of a second, as fights do, and draws the figure until it
/// rests.
Drive GoAhead(float heft, DrawnMomentum::Mover mover)
{
    constexpr int begin = 5, moving = 15, frames = 90;
    PosedActor fighter("IdleHeavy", "Oak", 0.0f, false);
    fighter.heft = heft;
    const PosedActor opponent("IdleHeavy", "Falcon", 0.0f, true);
    const SceneObject &hips = *fighter.figure.FindDeep("Hips"), &neck = *fighter.figure.FindDeep("Neck");
    const float from = hips.Position().x;
    DrawnMomentum momentum;
    Drive drive;
    for (int frame = 0; frame < frames; ++frame) {
        fighter.Show(0.0f);
        fighter.figure.SetPosition({static_cast<float>(std::clamp(frame - begin, 0, moving)) / moving, 0.0f, 0.0f});
        momentum.Draw(fighter.Played(), opponent.figure, eCharacterColors::BRAWLER, mover, frameSeconds);
        drive.places.push_back(hips.Position().x - from);
        drive.heights.push_back(hips.Position().y);
        drive.leans.push_back(neck.Position().x - hips.Position().x);
    }
    return drive;
}

}

TEST(DrawnMomentum, SinksIntoTheKneesGainsSpeedAndSwingsOnWhenTheFeetBrake)
{
    const Drive light = GoAhead(0.0f, DrawnMomentum::Mover::Legs), heavy = GoAhead(1.0f, DrawnMomentum::Mover::Legs);
    EXPECT_LT(light.Jolt(), 1.3f) << "The fight gives the body 4 metres a second at once.";
    EXPECT_LT(heavy.Jolt(), light.Jolt());
    constexpr size_t moved = 19; // the frame in which the fight's own figure arrives
    EXPECT_LT(heavy.places[moved], light.places[moved] - 0.05f);
    for (const Drive& drive : {light, heavy}) {
        EXPECT_NEAR(drive.places.back(), 1.0f, 0.01f);
        EXPECT_LT(*std::ranges::min_element(drive.heights), drive.heights.front() - 0.03f);
        const auto afterwards = drive.leans.begin() + moved;
        EXPECT_GT(*std::max_element(afterwards, drive.leans.end()), drive.leans.front() + 0.04f);
        EXPECT_NEAR(drive.leans.back(), drive.leans.front(), 0.01f);
    }
}

TEST(DrawnMomentum, LetsABlowDriveHeavyBodiesLessFar)
{
    const auto farthest = [](float heft) {
        const Drive drive = GoAhead(heft, DrawnMomentum::Mover::Blow);
        return *std::ranges::max_element(drive.places);
    };
    EXPECT_LT(farthest(1.0f), 0.75f);
    EXPECT_GT(farthest(0.0f), 1.1f);
}

TEST(DrawnMomentum, FollowsTheOpponentWhoMovesTheBody)
{
    const Drive held = GoAhead(1.0f, DrawnMomentum::Mover::Opponent);
    for (size_t i = 0; i < held.places.size(); ++i)
        EXPECT_NEAR(held.places[i], std::clamp(static_cast<float>(i) - 5.0f, 0.0f, 15.0f) / 15.0f, 0.001f) << i;
}

TEST(DrawnMomentum, BringsAStrikerToTheBlowInTime)
{
    PosedActor fighter("Jab", "Falcon", 0.0f, false);
    const PosedActor opponent("IdleHeavy", "Falcon", 0.0f, true);
    const ClipBlow& blow = fighter.clip->blows.at(0);
    const SceneObject& hips = *fighter.figure.FindDeep("Hips");
    DrawnMomentum momentum;
    const auto distance = [&](float seconds, float metres) { // between the hips as drawn and as in the fight
        fighter.Show(std::max(seconds, 0.0f));
        fighter.figure.SetPosition({metres, 0.0f, 0.0f});
        const Vec3 place = hips.Position();
        momentum.Draw(fighter.Played(), opponent.figure, eCharacterColors::BRAWLER, DrawnMomentum::Mover::Legs,
                      frameSeconds);
        return std::abs(hips.Position().x - place.x);
    };
    distance(0.0f, 0.0f);
    EXPECT_GT(distance(0.0f, 0.3f), 0.15f) << "The fight has moved the body in one frame.";
    float behind = 1.0f;
    for (float now = frameSeconds; now < blow.time; now += frameSeconds) behind = distance(now, 0.3f);
    EXPECT_LT(behind, 0.05f);
}

TEST(DrawnMomentum, LetsAStrikerStandWhereTheBlowHasBroughtTheBodyAndStepBackLater)
{
    PosedActor fighter("IdleHeavy", "Oak", 0.0f, false);
    const PosedActor opponent("IdleHeavy", "Falcon", 0.0f, true);
    const auto ahead = [&](float apart) { // metres by which the body is ahead after a tenth, half and whole second
        opponent.figure.SetPosition({apart, 0.0f, 0.0f});
        DrawnMomentum momentum;
        std::vector<float> metres;
        for (int frame = 0; frame <= 61; ++frame) {
            fighter.Show(0.0f);
            const SceneObject& hips = *fighter.figure.FindDeep("Hips");
            const float place = hips.Position().x;
            if (frame == 1) momentum.GoOnFrom({0.6f, 0.0f, 0.0f});
            momentum.Draw(fighter.Played(), opponent.figure, eCharacterColors::BRAWLER, DrawnMomentum::Mover::Legs,
                          frameSeconds);
            if (frame == 7 || frame == 31 || frame == 61) metres.push_back(hips.Position().x - place);
        }
        return metres;
    };
    const std::vector<float> flown = ahead(2.5f), near = ahead(1.2f);
    EXPECT_NEAR(flown[0], 0.6f, 0.02f) << "The opponent has flown away, so there is room.";
    EXPECT_GT(flown[1], 0.2f);
    EXPECT_LT(flown[2], 0.12f);
    EXPECT_LT(near[0], flown[0] - 0.05f) << "The opponent needs the room.";
    EXPECT_LT(near[1], 0.1f);
}
