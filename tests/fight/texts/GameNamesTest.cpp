/*
 * Checks the names and short descriptions of modes, matches, items, wrestlers and node
 * requirements. Each expectation calls one text function with fixed values; the first test also
 * covers what has no name and gives an empty text.
 */
#include "fight/texts/NodeTexts.h"

#include "fight/FightTypes.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/texts/BonusTexts.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemInfo.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRarity.h"
#include "roster/kinds/eEnhancementPlayer.h"
#include "roster/kinds/eEnhancementType.h"

#include <gtest/gtest.h>

using namespace GameTexts;

TEST(GameNames, WhatHasANameShowsIt)
{
    RegisterFightTypes();
    EXPECT_EQ(GetModeName(eGameMode::STORY_MODE), "Story");
    EXPECT_EQ(GetModeName(eGameMode::PVP_SEASONS), "");
    EXPECT_EQ(GetFightTypeOnly(eFightType::FIGHT_3v3_TAG), "3 v 3 with tags");
    EXPECT_EQ(GetMatchTypeName(eMatchType::CAGE), "Cage match");
    EXPECT_EQ(GetMatchTypeInfo(eMatchType::STANDARD), "");
    EXPECT_EQ(GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(eCurrency::InApp), 0), "Cash");
    EXPECT_EQ(GetItemCatName(eItemCategory::TOKEN, 0, 0), "");
    // Without a name of its own, this category shows its enumerator, whereas TOKEN above gives an
    // empty text.
    EXPECT_EQ(GetItemCatName(eItemCategory::GACHA, 0, 0), "GACHA");
    EXPECT_EQ(GetItemCatName(eItemCategory::TEAM_MANAGER, 1, 0), "Managers") << "the heading of what a case holds";
    EXPECT_EQ(GetItemCatName(eItemCategory::AUTO_WIN_TICKET, 0, 0), "Walkover");
    EXPECT_EQ(GetCharacterNameWithClass(static_cast<eCharacterNames>(2), true), "Titan Powerhouse");
}

TEST(GameNames, NodesTellWhomTheyAskFor)
{
    EXPECT_EQ(GetNodeRequirementRarity({eRarity::STAR_3, eRarity::HERO}, false), "Only: 3 stars / Hero");
    // Rank and level are counted from 0 in the data but from 1 in the text, so 0 and 9 become 1
    // and 10.
    EXPECT_EQ(GetNodeRequirementRankLevel(0, 9), "Rank 1, level 10");
    // The factor 0.8 is shown as its change, 20% less. The text has a true minus sign, not a
    // hyphen.
    EXPECT_EQ(GetGameplayEnhancementDesc(eEnhancementType::ENHANCE_GAMEPLAY_DAMAGE, 0.8f, eEnhancementPlayer::PLAYER),
              "Damage −20% (your side)");
}
