#include "game/reports/HeardReports.h"
#include "items/RewardItem.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eTierType.h"
#include "modes/story/StoryModeManager.h"
#include "player/OnePlayer.h"
#include "services/analytics/Reports.h"

#include <gmock/gmock.h>

using enum eItemCategory;
using Rewards = std::vector<RewardItem>;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::StartsWith;

struct RewardReports : OnePlayer
{
    RewardReports()
    {
        Player().m_XpLevels.m_CurrentXpLevel = 12;
        Player().m_XpLevels.m_CurrentXp = 3400;
        Player().m_wallet.AttemptCredit(eCurrency::Gold, 1500, "");
    }
    static RewardItem Money(eCurrency currency, int amount)
    {
        return {CURRENCY, static_cast<int>(currency), 0, amount};
    }
    std::vector<std::string> EndOfAct(const Rewards& rewards)
    {
        heard.TakeTexts();
        Reports::Record("OnPVE_Part_End", {{"part", "Act"}, {"place", ModeProgression::Place{}}, {"rewards", rewards}});
        return heard.TakeTexts();
    }

    HeardReports heard;
};

TEST_F(RewardReports, TellOfGoldAndCashOneByOne)
{
    const int64_t gold = Player().m_wallet.Balance(eCurrency::Gold), cash = Player().m_wallet.Cash();
    const auto balances = [](int64_t amount) { return " " + std::to_string(amount); };
    EXPECT_THAT(EndOfAct({Money(eCurrency::Gold, 1000), {XP, 0, 0, 30}, {XP, 0, 0, 50}, Money(eCurrency::Cash, 200)}),
                ElementsAre("PVE_Act_End: ;Reward;;;;;12|50|3400;;;;Source 0 1000" + balances(gold),
                            "PVE_Act_End: ;Reward;;;;;12|50|3400;;;;Source 1 200" + balances(cash)));
    EXPECT_THAT(EndOfAct({{XP, 0, 0, 50}}), ElementsAre("PVE_Act_End: ;Reward;;;;;12|50|3400;;;;"));
    EXPECT_THAT(EndOfAct({Money(eCurrency::Hustle, 20)}), IsEmpty());
}

TEST_F(RewardReports, TellOfMaterialsOnlyWhereThereAreSome)
{
    const auto pay = [&](const Rewards& rewards) {
        heard.TakeNames();
        Reports::Record("OnPVE_Part_Reward",
                        {{"part", "Season"}, {"place", ModeProgression::Place{}}, {"rewards", rewards}});
        return heard.TakeNames();
    };
    EXPECT_THAT(pay({}), ElementsAre("PVE_Season_Reward_Others"));
    EXPECT_THAT(pay({{CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_2), 1, 5}}),
                ElementsAre("PVE_Season_Reward_Others", "PVE_Season_Level_Up_Rewards"));
}

TEST_F(RewardReports, SortWhatAnAllianceIsPaid)
{
    using enum eRankUpMaterialTypes;
    const int tier = static_cast<int>(eTierType::TIER_1);
    const auto material = [=](eRankUpMaterialTypes type, int count) {
        return RewardItem(CHAR_RANKUP_MATERIAL, tier, static_cast<int>(type), count);
    };
    const auto pay = [&](const Rewards& rewards) {
        heard.TakeTexts();
        Reports::Record("OnAllianceEventPaid", {{"part", "Difficulty_Complete"}, {"rewards", rewards}});
        return heard.TakeTexts();
    };
    const std::string none(21, ';');
    EXPECT_THAT(pay({material(BASIC, 3)}),
                ElementsAre(StartsWith("Alliance_Event_Difficulty_Complete: ;;;;12;0;"),
                            "Alliance_Event_Difficulty_Complete_Rewards: ;Rankup;BASIC;TIER_1;3" + none));
    EXPECT_EQ(pay({material(ADVANCED, 2), material(BASIC, 3)}).back(),
              "Alliance_Event_Difficulty_Complete_Rewards: ;Rankup;BASIC|ADVANCED;TIER_1||TIER_1;3||2" + none);
    EXPECT_THAT(pay({Money(eCurrency::Gold, 100), Money(eCurrency::Hustle, 200)}),
                ElementsAre(EndsWith(";Source 0 100 1500"), EndsWith(";Source 2 200 0")));
}

TEST_F(RewardReports, SortWhatLiesInABox)
{
    const auto open = [&](eGameMode mode, const Rewards& contents) {
        heard.TakeNames();
        Reports::Record("OnBoxPaid",
                        {{"mode", mode}, {"difficulty", 0}, {"tier", 1}, {"number", 0}, {"rewards", contents}});
        return heard.TakeNames();
    };
    const Rewards contents = {{BOOSTS, 0, 0, 1}, {CHAR_LEVELUP_MATERIAL, 2, 1, 5}, Money(eCurrency::Gold, 5),
                              {GACHA, 0, 0, 1},  Money(eCurrency::Hustle, 5),      Money(eCurrency::Cash, 5)};
    EXPECT_THAT(open(eGameMode::PVE_EVENT, contents),
                ElementsAre("Events_Difficulty_Box_Rewards_Item", "Events_Difficulty_Box_Rewards_Level_Up",
                            "Events_Difficulty_Box_Rewards_Gacha", "Events_Difficulty_Box_Rewards_Currency",
                            "Events_Difficulty_Box_Rewards_Currency"));
    EXPECT_THAT(open(eGameMode::STORY_MODE, contents), IsEmpty());
}
