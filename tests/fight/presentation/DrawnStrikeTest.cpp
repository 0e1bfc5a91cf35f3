#include "engine/anim/Clip.h"
#include "engine/data/Resources.h"
#include "fight/presentation/DrawnFighter.h"
#include "fight/presentation/PosedActor.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

/// The fight counts and moves with its own clips. A blow that took longer, landed later or went farther would hit air,
/// or hurt before it arrives.
TEST(DrawnStrike, EveryBlowOfAClassOrWrestlerHasTheFightsTimeWayAndSide)
{
    constexpr float frame = 1.0f / 60.0f, millimetre = 0.001f;
    size_t count = 0;
    for (const std::string& path : Resources::ListAll(typeid(Clip))) {
        if (!path.starts_with("animations/strikes/")) continue;
        SCOPED_TRACE(path);
        ++count;
        const auto own = Resources::Load<Clip>(path);
        const auto fight = Resources::Load<Clip>("animations/" + own->Name());
        ASSERT_TRUE(fight);
        ASSERT_EQ(own->blows.size(), 1u);
        EXPECT_NEAR(own->Length(), fight->Length(), frame);
        EXPECT_NEAR(own->blows[0].time, fight->blows[0].time, millimetre);
        EXPECT_EQ(own->blows[0].limb.back(), fight->blows[0].limb.back());
        for (const float place : {0.25f, 0.5f, 1.0f})
            EXPECT_NEAR(own->Tracks().Travel(place).position.z, fight->Tracks().Travel(place).position.z, millimetre);
    }
    EXPECT_GT(count, 0u);
}

TEST(DrawnStrike, ShowsAPowerhousesOwnJabWhileTheFightPlaysItsCard)
{
    RealFight fight("Titan", "Anvil");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const auto own = Resources::Load<Clip>("animations/strikes/POWERHOUSE/Jab");
    DrawnStrike strike;
    bool isShown = false;
    for (int frame = 0; frame < 300; ++frame) {
        fight.Press(1, eButton::TAP);
        fight.RunFrames(1);
        if (const auto played = ActingFighter::Of(&fight.Fighter(1)))
            isShown |= &strike.Shown(played->script, played->clip).clip.Tracks() == &own->Tracks();
    }
    EXPECT_TRUE(isShown);
}

/// Two blows at once, of which the fight counts the first one: the other limb mustn't arrive, too.
TEST(DrawnStrike, HoldsBackTheBlowThatTheOpponentsBlowWillEnd)
{
    constexpr float frame = 1.0f / 60.0f, woundUp = 0.1f; // seconds before its moment in which a limb hasn't arrived
    PosedActor quick("Elbow", "Juniper", 0.0f, false), slow("Knee", "Titan", 0.0f, true);
    const float lands = quick.clip->blows[0].time, late = slow.clip->blows[0].time;
    ASSERT_GT(late, lands);
    DrawnStrike first, second;
    constexpr float ahead = 0.06f; // seconds by which the slow blow has begun earlier
    for (float now = 0.0f; now < lands; now += frame) {
        quick.Show(now);
        slow.Show(now + ahead);
        first.KeepBack(quick.Played(), slow.Played(), frame);
        second.KeepBack(slow.Played(), quick.Played(), frame);
    }
    EXPECT_EQ(first.Late(), 0.0f);
    EXPECT_GT(late - (lands + ahead - second.Late()), woundUp);
    for (float now = lands; now < lands + 0.2f; now += frame) {
        quick.Show(now); // it has hit nobody
        second.KeepBack(slow.Played(), quick.Played(), frame);
    }
    EXPECT_EQ(second.Late(), 0.0f) << "the slow blow lands after all";
}
