// Specials that strike: the blow meets a victim who staggers back, and bodies fly as gravity lets them.
#include "fight/controller/ControlsScript.h"
#include "fight/presentation/PosedActor.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

namespace {

// Poses the actor at that time and leaves it there, so a caller that wants two moments has to ask
// for them one after the other.
Vec3 HipsOf(PosedActor& actor, float seconds)
{
    actor.Show(seconds);
    return actor.figure.FindDeep("Hips")->Position();
}

}

TEST(StrikingSpecials, MeetAVictimWhoStaggersBack)
{
    constexpr float before = 0.3f, slowest = 0.5f; // seconds before the blow; metres a second
    for (const std::string move :
         {"CrossBody", "DropKick", "RunningKnee", "Clothesline", "SpinKick", "BellyBump", "LandHo"}) {
        PosedActor victim(move + "Reaction", "", 0.0f, true);
        const ClipEvents& events = *victim.clip->Events();
        const auto blow = std::ranges::find(events, "OnHit", &ClipEvent::function);
        // The lines below read the blow's time, so a clip without this event has to stop the test
        // here.
        ASSERT_NE(blow, events.end()) << move;
        const float way = HipsOf(victim, blow->time).x - HipsOf(victim, blow->time - before).x;
        EXPECT_GT(way / before, slowest) << move;
        victim.figure.DestroyNow();
    }
}

// Three heights at equal intervals give the acceleration: the outer two minus twice the middle
// one, divided by the interval squared. A fall from rest passes 0, -0.049 and -0.196 m, which
// makes (0 - 0.196 + 0.098) / 0.01, about -9.8.
TEST(StrikingSpecials, LetBodiesFlyAsGravityPulls)
{
    constexpr float gravity = 9.81f, step = 0.1f; // seconds between two measured heights
    struct Flight
    {
        const char* clip;
        float from, to; // seconds
    };
    for (const Flight& flight : {Flight{"DropKickAction", 0.76f, 1.14f},
                                 {"ElbowDropAction", 1.72f, 2.24f},
                                 {"SkySplashAction", 2.54f, 3.3f},
                                 {"TauntLight", 0.4f, 0.9f},
                                 {"LadderSplashAction", 4.18f, 5.04f},
                                 {"PinLeapInitAction", 0.42f, 0.8f},
                                 {"PinLeapBreakAction", 0.46f, 0.78f},
                                 {"leaps/HIGHFLYER", 0.13f, 0.34f},
                                 {"dashes/HIGHFLYER", 0.13f, 0.34f}}) {
        PosedActor attacker(flight.clip, "Falcon", 0.0f, false);
        // Both neighbours of the middle height have to lie within the flight, where no foot
        // pushes. From 0.13 to 0.34 seconds that leaves a single measurement, at 0.23.
        for (float now = flight.from + step; now + step < flight.to; now += step) {
            const float pull =
                (HipsOf(attacker, now - step).y + HipsOf(attacker, now + step).y - 2.0f * HipsOf(attacker, now).y) /
                (step * step);
            // A fifth of tolerance admits values from about -7.8 to -11.8.
            EXPECT_NEAR(pull, -gravity, 0.2f * gravity) << flight.clip << " after " << now;
        }
        attacker.figure.DestroyNow();
    }
}

TEST(StrikingSpecials, HoldTheOpponentUntilTheRunBegins)
{
    // metres between the hips that an arm can't bridge; seconds for which they may be so far apart at a time
    constexpr float outOfReach = 1.3f, longest = 0.25f, step = 1.0f / 30.0f;
    // These three exist once; the grips are looked up in their folders, and only those that have
    // the clip are added. The path is relative, so the test has to run in the folder that contains
    // "content".
    std::vector<std::string> moves{"ShoveInit2", "ReversalBoot", "ReversalStop"};
    for (const auto& folder : std::filesystem::directory_iterator("content/animations/grips"))
        for (const std::string move : {"ShoveInit2", "RelishAfar"})
            if (std::filesystem::exists(folder.path() / (move + "Action.glb")))
                moves.push_back("grips/" + folder.path().filename().string() + "/" + move);
    // More than the three fixed moves means that the search has found at least one grip.
    EXPECT_GT(moves.size(), 3u);
    for (const std::string& move : moves) {
        PosedActor attacker(move + "Action", "", 0.0f, false), victim(move + "Reaction", "", 0.0f, true);
        const ClipEvents& events = *attacker.clip->Events();
        // A clip without a blow is checked from its beginning, any other from the blow onwards.
        const auto blow = std::ranges::find(events, "OnHit", &ClipEvent::function);
        float apart = 0.0f;
        for (float now = blow == events.end() ? 0.0f : blow->time; now < attacker.clip->Length(); now += step) {
            // Time out of reach adds up only while it lasts and returns to zero as soon as the
            // hips are close again. Seven samples in a row make 0.23 seconds and pass, the eighth
            // makes 0.27 and fails.
            apart = glm::distance(HipsOf(attacker, now), HipsOf(victim, now)) > outOfReach ? apart + step : 0.0f;
            ASSERT_LT(apart, longest) << move << " at " << now;
        }
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(StrikingSpecials, LandSoonAfterOneShove)
{
    constexpr int latest = 150; // frames from the button to the blow
    // a drop kick, a running knee, a belly bump and a clothesline
    for (const char* wrestler : {"Falcon", "Juniper", "Baker", "Polar"}) {
        RealFight fight(wrestler, "Oak");
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        // Only a loss of at least this much ends the count below. From a health of 100, say, the
        // loop goes on until 70 or less is left, so a weaker shove on the way isn't taken for the
        // blow.
        constexpr float shove = 30.0f; // health that a shove takes at most
        const float before = fight.Health(2);
        fight.Press(1, eButton::MOVE_3);
        int frames = 0;
        for (; frames < latest && fight.Health(2) > before - shove; ++frames) fight.RunFrames(1);
        // If the blow doesn't come, the loop stops at the limit and this fails.
        EXPECT_LT(frames, latest) << wrestler;
    }
}
