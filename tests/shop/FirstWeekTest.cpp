// A new player's first week, an hour a day, with what he would do with all that he gets: is there always something to
// do next?
#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/flow/MatchChoice.h"
#include "items/RewardItem.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/Training.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/Shopping.h"
#include "shop/offers/OfferManager.h"

using enum eItemCategory;

class FirstWeek : public Shopping
{
protected:
    struct Day
    {
        int64_t level = 0, cash = 0, cashLeft = 0, gold = 0, goldLeft = 0;
        int64_t opened = 0, trained = 0, equipped = 0, promoted = 0, recruited = 0;
        int64_t atTop = 0, bestFive = 0; // who can't be trained any more, and the rating of his best together

        static constexpr std::array all{&Day::level,    &Day::cash,      &Day::cashLeft, &Day::gold,
                                        &Day::goldLeft, &Day::opened,    &Day::trained,  &Day::equipped,
                                        &Day::promoted, &Day::recruited, &Day::atTop,    &Day::bestFive};
        int64_t Steps() const { return trained + equipped + promoted; }
    };
    using Days = std::vector<Day>;

    FirstWeek()
    {
        GameVariables::Instance().Load();
        game.Make<Warehouse>().InitializeNow();
        EXPECT_TRUE(InitializeGameBalancing()); // switches offers on
        game.Make<TutorialProgressionData>().SetTutorialCompleteAll();
    }
    ~FirstWeek() override
    {
        QV_DailyReward::Reload();
        ForgetOffers();
    }
    static void ForgetOffers()
    {
        PlayerPrefsManager::DeleteKey("ProductPurchaseCount");
        OfferManager::Reset();
    }

    /// What he had at their end, and what came in all of them.
    static Day Sum(const Days& days)
    {
        Day sum = days.back();
        for (auto member :
             {&Day::cash, &Day::gold, &Day::opened, &Day::trained, &Day::equipped, &Day::promoted, &Day::recruited}) {
            sum.*member = 0;
            for (const Day& day : days) sum.*member += day.*member;
        }
        return sum;
    }
    static void Print(const char* unit, const Days& sums, int players)
    {
        std::printf("%4s level   cash  left  gold  left  opened trained promoted recruited at top best five "
                    "(means of %d players)\n",
                    unit, players);
        for (size_t i = 0; i < sums.size(); ++i) {
            const auto mean = [&](int64_t Day::* member) { return static_cast<double>(sums[i].*member) / players; };
            std::printf("%4zu %5.1f %6.0f %5.0f %5.1f %5.1f %7.1f %7.1f %8.1f %9.1f %6.1f %9.0f\n", i + 1,
                        mean(&Day::level), mean(&Day::cash), mean(&Day::cashLeft), mean(&Day::gold),
                        mean(&Day::goldLeft), mean(&Day::opened), mean(&Day::trained), mean(&Day::promoted),
                        mean(&Day::recruited), mean(&Day::atTop), mean(&Day::bestFive));
        }
    }

    /// As the game begins for everybody.
    Days PlayFrom(int64_t begun, size_t days)
    {
        now = begun;
        game.Make<PlayerData>();
        game.Make<PlayerProgressionData>();
        for (auto save : {&GameManager::m_DailyRewardSaveData_Month, &GameManager::m_DailyRewardSaveData_Week,
                          &GameManager::m_DailyRewardSaveData_Holiday, &GameManager::m_DailyRewardSaveData_Beginner})
            (game.*save).clear();
        QV_DailyReward::Reload();
        ForgetOffers();
        Player().m_wallet.Initialize();
        Player().Initialiaze();
        for (eCharacterNames name : {eCharacterNames::Titan, eCharacterNames::Juniper})
            Player().AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
        Player().m_teamSystem->InitializeTeamSystem();
        game.Make<StoryModeManager>().Begin();
        BeginTasks();
        Cases().SetTimedGacha();
        QV_DailyReward::Current().SetBeginnerDailyReward();
        Days played(days);
        for (Day& day : played) day = Play();
        return played;
    }

private:
    LootCases& Cases() { return Items().m_LootCases; }

    /// A match every four minutes for an hour, two of three in the story; he wins as many.
    Day Play()
    {
        constexpr int matches = 15, secondsEach = 240;
        Day day;
        const size_t known = Player().m_ownedCharacters.size();
        Connection wallet = PlayerWallet::OnCurrencyChangeEvent.Connect([&](eCurrency currency, int64_t, int64_t by) {
            if (by > 0) (currency == eCurrency::Gold ? day.gold : day.cash) += by;
        });
        for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
        for (int match = 0; match < matches; ++match) {
            Fight(match % 3 != 1, match % 3 == 0 || match % 2 == 0);
            ClaimTasks();
            Spend(day);
            now += secondsEach;
            Inventory().NoticeTime();
        }
        now += 86'400 - matches * secondsEach;
        TimedEventsManager::OnLastLaunchDateChangeEvent_UTC();
        Inventory().NoticeTime();
        day.level = PlayerData::Level();
        day.cashLeft = Player().m_wallet.Cash();
        day.goldLeft = Player().m_wallet.Gold();
        day.recruited = static_cast<int64_t>(Player().m_ownedCharacters.size() - known);
        day.atTop = std::ranges::count_if(Player().m_ownedCharacters, [](const auto& owned) {
            return Training(*owned.second->m_character).IsMaxedOut();
        });
        day.bestFive = static_cast<int64_t>(Player().GetTotalTopCharacterRating(5));
        return day;
    }

    void BeginTasks()
    {
        game.Make<QuestCallbackManager>();
        game.Make<PlayerInbox>();
        game.Make<EventManager>(game.Make<LeagueSource>());
        game.Make<QuestSystemManager>();
        game.Make<CollectionManager>().Begin();
        game.Make<AchivementManager>().Begin();
        game.Make<DailyQuestManager>().Begin();
        DailyQuestManager::Current().GiveBeginnerQuest();
        LeagueSource::Current().LoadCalendar();
    }

    /// He looks everywhere, takes whatever there is, and always works on a collection.
    void ClaimTasks()
    {
        EventManager::Current().Update(now);
        using enum eQuestVisitSectionType;
        for (eQuestVisitSectionType section : {TEAM_PAGE, STORE, MAIL, PLAYER_PROFILE})
            QuestCallbackManager::VisitSection(section);
        for (eQuestType type : {eQuestType::DAILY_QUEST, eQuestType::BEGINNER_QUEST})
            for (size_t task = 0; task < 12; ++task) DailyQuestManager::Current().Claim(type, task);
        if (const auto* season = QuestSystemManager::Current().GetValidSeasonQuest())
            for (size_t day = 0; day < season->quest->m_QuestTasks.size(); ++day)
                QuestSystemManager::Current().Claim(*season, day);
        PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages());
        for (TaskCollection* collection : CollectionManager::Current().Collections())
            if (!CollectionManager::Current().ActiveCollection())
                CollectionManager::Current().ActivateCollection(*collection);
    }

    void Fight(bool wins, bool isInStory)
    {
        const auto tell = [](eQuestTaskTypes type, double amount, int kind) {
            QuestCallbackManager::OnHappening({.type = type, .amount = amount, .kind = kind});
        };
        tell(eQuestTaskTypes::PERFORM_ACTION, 20, static_cast<int>(eTaskAction::STRIKES_SUCCESS));
        tell(eQuestTaskTypes::PERFORM_ACTION, 5, static_cast<int>(eTaskAction::BLOCK_SUCCESS));
        tell(eQuestTaskTypes::PERFORM_SPECIALS, 4, 0);
        if (wins) tell(eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE, 1, 0);
        if (wins) isInStory ? WinInStory() : Win();
        tell(eQuestTaskTypes::PLAY_ONE_MATCH, 1, 0);
    }

    static void Win()
    {
        const MatchChoice choice;
        const QuestMatch::Squad opponents = choice.Opponents(choice.Players());
        RewardAnalyser::ProcessRewardList(QuestMatch::Prizes(*opponents.front(), choice.Difficulty()), 1.0f, "FIGHT");
    }

    void WinInStory()
    {
        StoryModeProgressionData& story = *StoryModeManager::Current().GetStoryModeData();
        if (story.CurrentRivalChoiceValid()) story.AssignRivalForNewSeason(0);
        for (bool hasFought = false; !hasFought;) {
            Player().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT).m_EnergyLevel = 10;
            ASSERT_TRUE(story.EnterNode(story.m_currentNodeIndex));
            const std::shared_ptr<EpisodeNode> node = story.PrepareNode(story.m_currentNodeIndex);
            hasFought = node->HasFight();
            if (!hasFought) {
                story.PassNode();
                continue;
            }
            game.m_currentFightIndex = 0;
            game.m_currentFight = node->m_nodeFightList.front().m_fight;
            story.HandleWin();
        }
    }

    /// True while he saves for one.
    bool TakeOffers()
    {
        OfferManager& offers = OfferManager::Instance();
        offers.GetIngameOffers({.placement = eIngameOfferPlacement::HOME_SCREEN});
        return std::ranges::count_if(offers.GetAllActiveIngameOffer(),
                                     [&](int offer) { return !Buys(offers.GetStoreDataItem(offer).front()); }) > 0;
    }

    /// All gold for offers and loot cases, all cash for his wrestlers, the best first. For a promotion he saves.
    void Spend(Day& day)
    {
        while (!TakeOffers() && Buys(Product("gacha.main_event"))) {
        }
        for (size_t opened = 1; opened > 0; day.opened += static_cast<int64_t>(opened))
            opened = LootOpening::OpenAll(eGachaTabType::ALL).size();
        for (const auto& owned : Player().GetTopCharacters(static_cast<int>(Player().m_ownedCharacters.size()))) {
            while (Improves(*owned->m_character, day) || Equips(*owned->m_character, day)) {
            }
            const Training training(*owned->m_character);
            if (training.CanPromote() || !training.All().empty()) return;
        }
    }

    /// With what a promotion asks for.
    static bool Equips(CharacterDetails& character, Day& day)
    {
        const std::optional<ItemInfo> missing = Training(character).Missing();
        const StoreDataItem* product = missing ? StoreDataManager::Current().GetStoreDataItem(*missing) : nullptr;
        const bool buys = product && Buys(*product);
        day.equipped += buys;
        return buys;
    }

    static bool Improves(CharacterDetails& character, Day& day)
    {
        const Training training(character);
        const bool promotes = training.CanPromote();
        Training::Units one; // the smallest weight
        if (!training.All().empty())
            one.push_back(*std::ranges::min_element(training.All(), {}, &Training::Unit::price));
        bool isPaid = false;
        const auto answer = [&](bool paid) { isPaid = paid; };
        if (promotes)
            training.Promote(answer);
        else
            training.Train(one, answer);
        if (isPaid) ++(promotes ? day.promoted : day.trained);
        return isPaid;
    }
};

static constexpr int64_t january = 1'798'761'600;

TEST_F(FirstWeek, BringsAManagerWithinTheFirstHour)
{
    PlayFrom(january, 1);
    EXPECT_TRUE(Player().m_ownedTeamManagers.IsTeamManagerOwned(eTeamManagerName::Baron));
    EXPECT_GE(Items().Count({MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L)}), 2);
    EXPECT_GE(TalentTreeManager::Current().m_PlayerTalentData.AvailableTalentPoints, 2);
}

/// tools/first_week shows it.
TEST_F(FirstWeek, AlwaysHasSomethingToDoNext)
{
    constexpr int players = 20;
    constexpr int64_t day = 86'400;
    Days sum(7);
    for (int player = 0; player < players; ++player) {
        const Days week = PlayFrom(january + player * 7 * day + 18 * 3600, sum.size());
        int64_t recruited = 0;
        for (size_t i = 0; i < week.size(); ++i) {
            for (auto member : Day::all) sum[i].*member += week[i].*member;
            recruited += week[i].recruited;
            const Day& before = week[std::max(i, size_t{1}) - 1]; // for a great promotion he may save that long
            EXPECT_GT(week[i].Steps() + before.Steps(), 0) << "player " << player << " on day " << i + 1;
        }
        EXPECT_GT(recruited, 1) << "player " << player;
    }
    Print("day", sum, players);
}

/// Neither what he wants nor what he can pay for it runs out.
TEST_F(FirstWeek, IsFollowedByOthers)
{
    constexpr size_t weeks = 6;
    constexpr int players = 3;
    Days sum(weeks);
    for (int player = 0; player < players; ++player) {
        const Days days = PlayFrom(january + player * 86'400, 7 * weeks);
        for (size_t week = 0; week < weeks; ++week) {
            const Day of = Sum({days.begin() + 7 * week, days.begin() + 7 * (week + 1)});
            EXPECT_GE(of.trained + of.promoted, 7) << "week " << week + 1;
            EXPECT_LT(of.cashLeft, of.cash) << "week " << week + 1;
            if (week > 0) EXPECT_GT(of.bestFive, days[7 * week - 1].bestFive) << "week " << week + 1;
            for (auto member : Day::all) sum[week].*member += of.*member;
        }
    }
    Print("week", sum, players);
}
