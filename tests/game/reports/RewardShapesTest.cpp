#include "game/reports/HeardReports.h"
#include "items/RewardItem.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eTierType.h"
#include "modes/story/StoryModeManager.h"
#include "player/OnePlayer.h"
#include "services/analytics/Reports.h"

#include <gmock/gmock.h>

using enum eItemCategory;
using Rewards = std::vector<RewardItem>;
using testing::ElementsAre;
using testing::IsEmpty;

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
        Reports::Tell("OnPVE_Part_End", {{"part", "Act"}, {"place", ModeProgression::Place{}}, {"rewards", rewards}});
        return heard.TakeTexts();
    }

    HeardReports heard;
};

TEST_F(RewardReports, TellOfGoldAndCashOneByOne)
{
    const int64_t gold = Player().m_wallet.Balance(eCurrency::Gold), cash = Player().m_wallet.Cash();
    const auto balances = [](int64_t amount) { return " " + std::to_string(amount); };
    EXPECT_THAT(EndOfAct({Money(eCurrency::Gold, 1000), {XP, 0, 0, 30}, {XP, 0, 0, 50}, Money(eCurrency::Cash, 200)}),
                ElementsAre("PVE_Act_End: ;Gold;;;;;12|50|3400;;;;Source 0 1000" + balances(gold),
                            "PVE_Act_End: ;Cash;;;;;12|50|3400;;;;Source 1 200" + balances(cash)));
    EXPECT_THAT(EndOfAct({{XP, 0, 0, 50}}), ElementsAre("PVE_Act_End: ;;;;;;12|50|3400;;;;"));
    EXPECT_THAT(EndOfAct({Money(eCurrency::Hustle, 20)}), IsEmpty());
}

TEST_F(RewardReports, TellOfMaterialsOnlyWhereThereAreSome)
{
    const auto pay = [&](const Rewards& rewards) {
        heard.TakeNames();
        Reports::Tell("OnPVE_Part_Reward",
                      {{"part", "Season"}, {"place", ModeProgression::Place{}}, {"rewards", rewards}});
        return heard.TakeNames();
    };
    EXPECT_THAT(pay({}), ElementsAre("PVE_Season_Reward_Others"));
    EXPECT_THAT(pay({{CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_2), 1, 5}}),
                ElementsAre("PVE_Season_Reward_Others", "PVE_Season_Level_Up_Rewards"));
}
