// A device whose clock is wrong for a while: once it is right again, the player has the same as before, and nothing
// twice.
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "game/Ledger.h"
#include "game/ManyDays.h"
#include "items/kinds/eBoostID.h"
#include "items/tables/Boosts.h"
#include "modes/events/EventManager.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/BeltBonusList.h"
#include "player/progress/EventSpecificData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Happening.h"
#include "social/alliance/AllianceManager.h"
#include "support/Frames.h"

#include <gmock/gmock.h>

namespace {

class WrongClock : public ManyDays
{
protected:
    /// Does everything that depends on days and dates.
    void Play()
    {
        XpLevels& levels = PlayerData::Current().m_XpLevels;
        levels.m_CurrentXpLevel = std::max(levels.m_CurrentXpLevel, 20);
        auto& versus = PlayerProgressionData::Current().m_PvPProgressionData.m_EventSpecificDataHandler;
        for (const auto& event : EventManager::Events(EventManager::Current().All()))
            if (event->Status() == QV_LeagueStatus::Started && EventManager::Current().SelectEvent(event)) {
                EventManager::Current().SubmitScore(*event, 50.0);
                if (event->mode == eGameMode::PVP_EVENT) versus.Of(*event->league, event->mode).AddWin(30);
                m_entered.push_back(event->league->id);
            }
        Happening::OnDone({.type = eQuestTaskTypes::OPEN_LOOTCASE});
        LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
        for (const GachaType timed : {GachaType::HOURLY, GachaType::DAILY}) EXPECT_TRUE(cases.RemoveGacha(timed));
        cases.SetTimedGacha();
        BeginWhatLasts();
        ClaimAll(); // claims the rewards of the day that only the wrong clock shows
        UiPlayer::RunSeconds(1.5f);
    }

    static constexpr const char* membership = "com.quovanegames.kravix.membership";
    static constexpr ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1), -1};

    /// Activates a boost and a championship belt, both of which work for a limited time.
    static void BeginWhatLasts()
    {
        PlayerData& player = PlayerData::Current();
        player.m_inventory->Add(drink);
        EXPECT_TRUE(player.m_inventory->UseBoost(drink));
        player.m_activeBeltBonusList->AddBeltBonus(eGameMode::STORY_MODE);
    }
    static void BecomeMember()
    {
        PlayerProgressionData::Current().m_SubscriptionData.AddSubscription(membership, 30,
                                                                            GameManager::TimeInSeconds(), false);
    }
    /// Names of the boosts, belts and memberships that still work.
    static std::string WhatRuns()
    {
        PlayerData& player = PlayerData::Current();
        UiPlayer::RunFrames(3);
        const SavedSubscription* bought = PlayerProgressionData::Subscription(membership);
        std::string runs;
        if (player.m_inventory->GetActiveBoostOfType(eBoostType::XP_BOOST)) runs += "drink ";
        if (player.m_activeBeltBonusList->GetActiveBelt(eGameMode::STORY_MODE)->IsActive()) runs += "belt ";
        if (bought && bought->GetStatus(GameManager::TimeInSeconds()) != eSubscriptionState::INACTIVE) runs += "member";
        return runs;
    }

    /// All that the player owns, without what calendars and daily tasks store about other days.
    Ledger::Books Belongings() const
    {
        Ledger::Books books = Ledger::WriteBooksWithoutEvents();
        std::erase_if(books, [](const auto& page) {
            return page.first.starts_with("DailyReward") || page.first == "dailyQuestData";
        });
        books["tasks"] = DailyQuestManager::Current().GetQuest(eQuestType::DAILY_QUEST)->Pack();
        for (const std::string& league : m_entered) {
            const auto event = EventManager::Current().GetEventWRTLeagueID(league);
            books[league] = Text::Format("{0} {1} {2} {3} {4}", EnumText(event->Status()), event->bIsSelected,
                                         event->Rewarded(), event->Score(), event->progressRewardIndex);
        }
        for (const QV_DailyReward::Calendar calendar : QV_DailyReward::all) {
            const bool isThere = QV_DailyReward::Current().CurrentReward(calendar).has_value();
            const int claimed = QV_DailyReward::Current().Get(calendar).ClaimedCount();
            books["calendar " + std::to_string(calendar)] = Text::Format("{0} {1}", claimed, isThere);
        }
        return books;
    }

    std::vector<std::string> m_entered;
};

}

TEST_F(WrongClock, TakesAndGivesNothing)
{
    StartGame();
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    StartAgainAt(now + 2 * day);
    Play();
    StartAgainAt(now + 60);
    const int64_t right = now;
    const Ledger::Books before = Belongings();
    constexpr int64_t ahead = 40 * day, back = -365 * day;
    for (const std::vector<int64_t>& order :
         {std::vector{ahead}, {back}, {ahead, back}, {back, ahead}, {back, ahead, back}}) {
        for (const int64_t wrong : order) StartAgainAt(right + wrong);
        StartAgainAt(right + 60);
        EXPECT_THAT(Ledger::Differences(before, Belongings()), testing::IsEmpty()) << testing::PrintToString(order);
        EXPECT_EQ(GameManager::GetInstallDays(), 2);
    }
    now = right + day;
    int claimed = 0;
    for (const QV_DailyReward::Calendar calendar : {QV_DailyReward::Week, QV_DailyReward::Beginner})
        claimed += QV_DailyReward::Current().ClaimReward(calendar).has_value();
    EXPECT_EQ(claimed, 2) << "they go on";
}

TEST_F(WrongClock, AMemberHasEachDayOnceThoughAllCameEarly)
{
    StartGame();
    const int64_t right = now, cash = PlayerData::Current().m_wallet.Cash();
    BecomeMember();
    StartAgainAt(right + 40 * day); // starts 40 days later, when the membership has ended by the device's clock
    const int64_t paid = PlayerData::Current().m_wallet.Cash();
    EXPECT_EQ(paid, cash + 29 * 250);
    for (const int days : {0, 1, 20, 29, 30, 31, 33}) {
        StartAgainAt(right + days * day + 60);
        EXPECT_EQ(PlayerData::Current().m_wallet.Cash(), paid) << days;
    }
}

TEST_F(WrongClock, WhatBeganWhileItWasAheadLastsAsLongAsItDoes)
{
    StartGame();
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    const int64_t right = now;
    StartAgainAt(right + 40 * day);
    BeginWhatLasts();
    BecomeMember();
    GameManager::m_instance->GiftsSentToday = 100;
    GameManager::m_instance->SavedTimeForLastGiftSent = now;
    PlayerData::Current().AddedCharactersToOwnedList(eCharacterNames::Polar, eRarity::STAR_7, 1, "");
    ++now;
    UiPlayer::RunSeconds(0.5f);
    StartAgainAt(right + 60);
    EXPECT_EQ(WhatRuns(), "drink belt member");
    EXPECT_FALSE(AllianceManager::Instance()->IsGiftLimitReached());
    const auto road = EventManager::Current().GetEventWRTLeagueID(RoadToGloryLeagues::IdFor(eCharacterNames::Polar));
    EXPECT_TRUE(road && road->Status() == QV_LeagueStatus::Started);
    now += 3700;
    EXPECT_EQ(WhatRuns(), "belt member");
    for (const int days : {2, 3, 4}) StartAgainAt(right + days * day);
    EXPECT_TRUE(PlayerProgressionData::Subscription(membership));
    now = right + 40 * day;
    const SavedSubscription* bought = PlayerProgressionData::Subscription(membership);
    EXPECT_TRUE(!bought || bought->GetStatus(now) == eSubscriptionState::INACTIVE) << "nothing begins a second time";
    EXPECT_FALSE(PlayerData::Current().m_inventory->GetActiveBoostOfType(eBoostType::XP_BOOST));
}

TEST_F(WrongClock, ASeasonThatHadSeemedToBeOverPaysOnceMore)
{
    StartGame();
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    levels.m_CurrentXpLevel = std::max(levels.m_CurrentXpLevel, 12);
    const auto goTo = [&](int64_t time) {
        now = time;
        EventManager::Current().Update(now);
        QuestSystemManager::Current().Update();
        return QuestSystemManager::Current().GetValidSeasonQuest();
    };
    const int64_t right = now;
    const auto* season = goTo(right);
    ASSERT_TRUE(season);
    const std::string id = season->event->league->id;
    const int64_t over = season->event->league->endTimeStamp + 3600;
    for (const size_t task : {0, 1}) {
        season = goTo(right);
        ASSERT_TRUE(season);
        ASSERT_EQ(season->event->league->id, id);
        season->quest->m_QuestTasks[task].m_iTaskCompletionCount = 1;
        goTo(over);
    }
    const auto isOfSeason = [&](const auto& message) { return message->m_RefRewardMsg.uniqueIdForDev.starts_with(id); };
    EXPECT_EQ(std::ranges::count_if(PlayerInbox::Current().GetMessages(), isOfSeason), 2);
}
