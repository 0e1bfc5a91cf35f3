// How reports write items, wrestlers and places: their evaluation relies on each character of these fields.
#include "game/kinds/eVersusMode.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eTierType.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <gtest/gtest.h>

using enum eItemCategory;

namespace {

struct ReportFields : testing::Test
{
    PlayerData& player = PlayerData::Current();
    ReportFields()
    {
        player.m_XpLevels.m_CurrentXpLevel = 12;
        player.m_XpLevels.m_CurrentXp = 3400;
    }
};

template <class Kind> RewardItem Item(eItemCategory category, Kind kind, int quantity, int subtype2 = 0)
{
    return {category, static_cast<int>(kind), subtype2, quantity};
}
RewardItem LevelUp(eTierType tier, eCharacterColors color, int quantity)
{
    return Item(CHAR_LEVELUP_MATERIAL, tier, quantity, static_cast<int>(color));
}

/// The fields, each followed by a semicolon.
std::string Ended(const QVA::Fields& fields)
{
    std::string all;
    for (const std::string& text : fields) all += text + ";";
    return all;
}

}

TEST_F(ReportFields, TellWhatARewardBrings)
{
    using enum eTierType;
    const QVA::Items rewards = {LevelUp(TIER_2, eCharacterColors::BRAWLER, 3),
                                Item(XP, 0, 150),
                                Item(GACHA, GachaType::DAILY, 1),
                                LevelUp(TIER_1, eCharacterColors::TRANSPERENT, 5),
                                Item(BOOSTS, eBoostID::XP_BOOST_1, 2),
                                LevelUp(TIER_2, eCharacterColors::BRAWLER, 2),
                                Item(CHAR_RANKUP_MATERIAL, TIER_1, 4),
                                Item(CURRENCY, eCurrency::Gold, 500)};
    const std::string brawler = QVA::GetItemNameQty(LevelUp(TIER_2, eCharacterColors::BRAWLER, 5));
    const std::string any = QVA::GetItemNameQty(LevelUp(TIER_1, eCharacterColors::TRANSPERENT, 5));
    EXPECT_TRUE(brawler.starts_with("BRAWLER|TIER_2|5|")) << brawler;
    EXPECT_EQ(Ended(QVA::GetParamList_RewardOthers(rewards)), ";;XP_BOOST_1|2;;DAILY|1;;;;12|150|3400;;");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardLvlUp(rewards)), any + ";" + brawler + ";;;;;;;12|150|3400;");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardRankUp(rewards)), "BASIC|TIER_1|4;;;;;;;;12|150|3400;");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardRankUp_TagNew(rewards)), "BASIC|TIER_1|4;;;;12|150|3400;;;;;");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardOthers_1v1(rewards)), "DAILY|1;;XP_BOOST_1|2;;12|150|3400;;;;");
    EXPECT_EQ(QVA::GetParamList_RewardCurrency(rewards), "Gold|500");
    EXPECT_EQ(QVA::GetParamList_RewardShardKeys(rewards), "");
}

TEST_F(ReportFields, KeepTheirPlacesWhereNothingIs)
{
    EXPECT_EQ(Ended(QVA::GetParamList_RewardOthers({})), ";;;;;;;;12|0|3400;;");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardOthers_RankTagNew({})), ";;12|0|3400;;;;");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardOthers_1v1({Item(XP, 0, 150)})), "");
    EXPECT_EQ(Ended(QVA::GetParamList_RewardLvlUp({LevelUp(eTierType::NONE, eCharacterColors::BRAWLER, 1)})), "");
    const QVA::Items shards = {Item(GACHA_SHARDS, GachaType::STORY_SHARDS, 10)};
    EXPECT_EQ(Ended(QVA::GetParamList_RewardOthers_MileStoneTagNew(shards)), ";STORY_SHARDS|10;;;;;;;");
}

TEST_F(ReportFields, NameItemsAndCurrencies)
{
    EXPECT_EQ(QVA::GetItemNameQty(Item(XP, 0, 150)), "XP|150");
    EXPECT_EQ(QVA::GetItemNameQty({OVERDRIVE_MATERIAL, static_cast<int>(eRarity::STAR_3), 1, 5}),
              "OVERDRIVE_MATERIAL|STAR_3|BRAWLER|5");
    EXPECT_EQ(QVA::GetItemNameQtyFull({OVERDRIVE_MATERIAL, static_cast<int>(eRarity::STAR_3), 1, 5}),
              "OVERDRIVE_MATERIAL_STAR_3|OVERDRIVE_MATERIAL_BRAWLER|5");
    EXPECT_EQ(QVA::GetItemNameQtyFull(Item(CURRENCY, eCurrency::Hustle, 20)), "||20");
    EXPECT_EQ(QVA::GetSubTypeName(1, CHAR_LEVELUP_MATERIAL, 2, 1), "tier_2");
    EXPECT_EQ(QVA::GetSubTypeName(2, CHAR_LEVELUP_MATERIAL, 2, 1), "brawler");
    EXPECT_EQ(QVA::GetSubTypeName(2, CURRENCY, 0, 0), "");
    EXPECT_EQ(QVA::GetCurrencyName(static_cast<int>(eCurrency::Reward)), "");
    EXPECT_EQ(QVA::GetCurrencyName(static_cast<int>(eCurrency::Currency1)), "Currency1");
    EXPECT_EQ(QVA::GetBarSeperatorParam("", "b"), "|b");
    EXPECT_EQ(QVA::GetBarSeperatorParam("", ""), "");
}

TEST_F(ReportFields, DescribeWrestlers)
{
    CharacterDetails who;
    who.m_eNames = static_cast<eCharacterNames>(1);
    who.m_characterRarity = eRarity::STAR_5;
    who.m_characterColors = eCharacterColors::HIGHFLYER;
    who.m_IsMale = false;
    who.m_currentRank = 3;
    who.m_currentLevel = 40;
    who.m_CharRating = 1520.5f;
    who.m_CurrentHealth = 80.0f;
    who.m_ShowList.clear();
    const std::string name = EnumText(who.m_eNames);
    EXPECT_EQ(QVA::GetCharacterInfo2(&who), name + "|STAR_5|3|STAR_5|Female");
    EXPECT_EQ(QVA::GetCharacterInfo1(&who), name + "|STAR_5|1520.5|3|40|Female|HIGHFLYER|");
    EXPECT_EQ(QVA::GetCharacterInfo1(nullptr), "");
    EXPECT_EQ(QVA::GetCharactersInfo({&who, nullptr, &who}, false), name + "|1520.5|3|80") << "up to the first gap";
    std::vector<eCharacterNames> seven(7, who.m_eNames);
    EXPECT_EQ(QVA::GetCharacterGroup(seven, 1), "1|1|||");
    EXPECT_EQ(QVA::GetCharacterGroup(seven, 2), "");
}

TEST_F(ReportFields, TellTheVersusMode)
{
    player.m_sessionCount = 5;
    EXPECT_EQ(QVA::GetPVPModeStatus(QVA::Form::Full, eVersusMode::SINGLE), "SINGLE|4|0|1V1");
    EXPECT_EQ(QVA::GetPVPModeStatus(QVA::Form::Short, eVersusMode::SINGLE), "SINGLE|4_0_1V1");
    EXPECT_EQ(QVA::GetPVPModeStatus(QVA::Form::Full, eVersusMode::THREEVTHREE), "");
    EXPECT_EQ(QVA::GetPvEEventModeStatus(QVA::Form::Full), "");
}
