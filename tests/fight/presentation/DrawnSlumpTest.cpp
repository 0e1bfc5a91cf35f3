// A fighter who is worn down before a special sinks with the blows, and comes up again only when the opponent pulls.
#include "fight/presentation/DrawnSlump.h"

#include "fight/presentation/DrawnPoses.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr float frame = 1.0f / 60.0f;

/// The height of a struck fighter's hips in the clip, and as they are drawn.
struct Heights
{
    float inClip, drawn;
};

Heights HipsOf(PosedActor& victim, DrawnSlump& slump, bool isWornDown)
{
    const SceneObject& hips = *victim.figure.FindDeep("Hips");
    DrawnPoses poses;
    for (const Joint& joint : victim.skeleton->AllJoints()) poses.Remember(*victim.figure.FindDeep(joint.name));
    const float inClip = hips.Position().y;
    slump.Draw(victim.Played(), isWornDown, frame);
    const float drawn = hips.Position().y;
    poses.Settle();
    poses.PutBack();
    return {inClip, drawn};
}

/// How far the hips rise at most from the lowest place where they have been.
struct Rise
{
    float lowest = 9.0f, most = 0.0f;
    void Add(float height)
    {
        lowest = std::min(lowest, height);
        most = std::max(most, height - lowest);
    }
};

}

TEST(DrawnSlump, KeepsTheBodyDownBetweenBlowsUntilItIsPulledUp)
{
    for (const std::string kind : {"POWERHOUSE", "BRAWLER"}) {
        PosedActor victim("grips/" + kind + "/HeadlockInit2Reaction", "", 0.0f, true);
        DrawnSlump slump;
        Rise inClip, drawn;
        for (float now = 0.0f; now < victim.clip->Length(); now += frame) {
            victim.Show(now);
            const Heights hips = HipsOf(victim, slump, true);
            inClip.Add(hips.inClip);
            drawn.Add(hips.drawn);
        }
        EXPECT_GT(inClip.most, 0.08f) << kind << ": the clip doesn't show what this test is about";
        EXPECT_LT(drawn.most, 0.03f) << kind;
        Heights pulled = HipsOf(victim, slump, false);
        for (int i = 0; i < 30; ++i) {
            const Heights next = HipsOf(victim, slump, false);
            EXPECT_LT(next.drawn - pulled.drawn, 0.03f) << kind << ": the body leaps up";
            pulled = next;
        }
        EXPECT_FLOAT_EQ(pulled.drawn, pulled.inClip) << kind;
    }
}

TEST(DrawnSlump, GoesLowerWithEachBlow)
{
    PosedActor victim("Dazed", "Oak", 0.0f, true);
    DrawnSlump slump;
    const auto wait = [&] {
        for (int i = 0; i < 30; ++i) HipsOf(victim, slump, true);
        return HipsOf(victim, slump, true).drawn;
    };
    float last = wait();
    for (int blow = 0; blow < 2; ++blow) {
        slump.TakeBlow();
        const float now = wait();
        EXPECT_LT(now, last - 0.03f);
        last = now;
    }
}
