#include "fight/presentation/PinnedArms.h"

#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/PosedActor.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

/// How high each forearm and hand of the victim is above the mat, after this part of the clip; in metres.
std::vector<float> HeightsIn(const std::string& move, const char* by, const char* on, float seconds)
{
    PosedActor attacker(move + "Action", by, 0.0f, false), victim(move + "Reaction", on, 0.0f, true);
    DrawnPair pair;
    PlayTogether(pair, attacker, victim, seconds);
    std::vector<float> heights;
    for (const std::string side : {"L", "R"}) {
        heights.push_back(LowestSkinOfTrunk(victim.figure, {"Forearm" + side}));
        heights.push_back(LowestSkinOfTrunk(victim.figure, {"Hand" + side, "Fingers" + side, "FingerTips" + side}));
    }
    attacker.figure.DestroyNow();
    victim.figure.DestroyNow();
    return heights;
}

}

TEST(PinnedArms, LieOnTheMatInEachPinWhateverTheBuild)
{
    constexpr float near = 0.03f;
    for (const char* pin : {"PinLoop", "PinBootLoop", "PinLeapLoop", "PinSofaLoop"})
        for (const auto& [by, on] :
             {std::pair{"Scarecrow", "Anvil"}, {"Mantis", "Falcon"}, {"Thunder", "Walrus"}, {"Titan", "Thistle"}})
            for (const float height : HeightsIn(pin, by, on, 0.8f))
                EXPECT_NEAR(height, 0.0f, near) << by << " pins " << on << " in " << pin;
}

TEST(PinnedArms, StayFreeToSlapTheMatInAHoldThatHurts)
{
    for (const char* on : {"Scarecrow", "Baker"}) {
        float highest = 0.0f; // of the hand that the opponent doesn't hold
        for (const float seconds : {0.4f, 0.6f, 0.8f, 1.0f, 1.2f}) {
            const std::vector<float> heights = HeightsIn("HoldArmLoop", "Comet", on, seconds);
            highest = std::max(highest, std::min(heights[1], heights[3]));
        }
        EXPECT_GT(highest, 0.15f) << on;
    }
}
