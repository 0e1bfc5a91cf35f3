#include "engine/anim/Clip.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/Resources.h"
#include "fight/presentation/DrawnFighter.h"
#include "items/kinds/eCharacterColors.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

/// The fight counts and moves with its own clips. A class's blow that took longer, landed later or went farther would
/// hit air, or hurt before it arrives.
TEST(DrawnStrike, EveryClassStrikesInTheFightsTimeAndWithTheSameSide)
{
    constexpr float frame = 1.0f / 60.0f, millimetre = 0.001f;
    size_t count = 0;
    using enum eCharacterColors;
    for (const eCharacterColors kind : {BRAWLER, WILDCARD, TECHNICAL, POWERHOUSE, HIGHFLYER, SHOWMAN}) {
        const std::string folder = "animations/strikes/" + std::string(EnumText(kind));
        for (const auto& own : Resources::LoadAll<Clip>(folder)) {
            SCOPED_TRACE(folder + "/" + own->Name());
            ++count;
            const auto fight = Resources::Load<Clip>("animations/" + own->Name());
            ASSERT_TRUE(fight);
            ASSERT_EQ(own->blows.size(), 1u);
            EXPECT_NEAR(own->Length(), fight->Length(), frame);
            EXPECT_NEAR(own->blows[0].time, fight->blows[0].time, millimetre);
            EXPECT_EQ(own->blows[0].limb.back(), fight->blows[0].limb.back());
            for (const float place : {0.25f, 0.5f, 1.0f})
                EXPECT_NEAR(own->Tracks().Travel(place).position.z, fight->Tracks().Travel(place).position.z,
                            millimetre);
        }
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
