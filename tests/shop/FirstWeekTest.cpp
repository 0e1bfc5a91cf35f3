// Simulates a new player's first week, an hour a day, with sensible use of everything that they get: is there always
// something to do next? Then the way to level 20: is there always a fight that the player can win, and one that they
// may lose?
#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/MatchChoice.h"
#include "items/RewardItem.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/story/StoryModeManager.h"
#include "player/BalancingRules.h"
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
#include "support/Chances.h"

#include <cmath>
#include <functional>

using enum eItemCategory;

class FirstWeek : public Shopping
{
protected:
    struct Day
    {
        int64_t level = 0, cash = 0, cashLeft = 0, gold = 0, goldLeft = 0;
        int64_t opened = 0, trained = 0, equipped = 0, promoted = 0, recruited = 0;
        int64_t atTop = 0, bestFive = 0; // wrestlers who can't be trained further, and the sum of the best five ratings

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
        EXPECT_TRUE(InitializeGameBalancing()); // loads the variables that switch offers on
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

    /// The player's state at the end of these days, and the sums of what came in on all of them.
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

    /// Plays this number of days with a new player.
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
        // An hour a day: two of three matches are in the story, and the player wins two of three.
        for (Day& day : played)
            day = Play(15, [this](int match) { Fight(match % 3 != 1, match % 3 == 0 || match % 2 == 0); });
        return played;
    }

    /// Plays a day's matches, one every four minutes.
    Day Play(int matches, const std::function<void(int)>& fight)
    {
        constexpr int secondsEach = 240;
        Day day;
        const size_t known = Player().m_ownedCharacters.size();
        Connection wallet = PlayerWallet::OnCurrencyChangeEvent.Connect([&](eCurrency currency, int64_t, int64_t by) {
            if (by > 0) (currency == eCurrency::Gold ? day.gold : day.cash) += by;
        });
        for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
        for (int match = 0; match < matches; ++match) {
            fight(match);
            ClaimTasks();
            Spend(day);
            now += secondsEach;
            Inventory().UpdateByClock();
        }
        now += 86'400 - matches * secondsEach;
        TimedEventsManager::OnLastLaunchDateChangeEvent_UTC();
        Inventory().UpdateByClock();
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

    /// Reports all that tasks count in an average match.
    static void TellOfMatch(bool wins)
    {
        const auto tell = [](eQuestTaskTypes type, double amount, int kind) {
            Happening::OnDone({.type = type, .amount = amount, .kind = kind});
        };
        tell(eQuestTaskTypes::PERFORM_ACTION, 20, static_cast<int>(eTaskAction::STRIKES_SUCCESS));
        tell(eQuestTaskTypes::PERFORM_ACTION, 5, static_cast<int>(eTaskAction::BLOCK_SUCCESS));
        tell(eQuestTaskTypes::PERFORM_SPECIALS, 4, 0);
        if (wins) tell(eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE, 1, 0);
        tell(eQuestTaskTypes::PLAY_ONE_MATCH, 1, 0);
    }

    /// Passes nodes without a fight, and plays the next match on the map.
    void FightOn(MapProgression& way, const std::function<bool(const NodeFight&)>& wins)
    {
        for (bool hasFought = false; !hasFought;) {
            Player().m_PlayerModeEnergy.UpdateEnergyLevel();
            ASSERT_TRUE(way.EnterNode(way.m_currentNodeIndex)) << "the player has no energy left";
            const std::shared_ptr<EpisodeNode> node = way.PrepareNode(way.m_currentNodeIndex);
            hasFought = node->HasFight();
            if (!hasFought) {
                way.PassNode();
                continue;
            }
            game.m_currentFightIndex = 0;
            game.m_currentFight = node->m_nodeFightList.front().m_fight;
            wins(node->m_nodeFightList.front()) ? way.HandleWin() : way.HandleLoss();
        }
    }
    static StoryModeProgressionData& Story()
    {
        StoryModeProgressionData& story = *StoryModeManager::Current().GetStoryModeData();
        if (story.CurrentRivalChoiceValid()) story.AssignRivalForNewSeason(0);
        return story;
    }

private:
    LootCases& Cases() { return Items().m_LootCases; }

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
        LeagueSource::Current().calendar.Load();
    }

    /// The player visits all sections, claims every reward, and always works on a collection.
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
        if (wins) isInStory ? FightOn(Story(), [](const NodeFight&) { return true; }) : Win();
        TellOfMatch(wins);
    }

    static void Win()
    {
        const MatchChoice choice;
        const QuestMatch::Squad opponents = choice.Opponents(choice.Players());
        RewardAnalyser::ProcessRewardList(QuestMatch::Prizes(*opponents.front(), choice.Difficulty()), 1.0f, "FIGHT");
    }

    /// Buys the current offers. Returns true while the player saves up for one.
    bool TakeOffers()
    {
        OfferManager& offers = OfferManager::Instance();
        offers.GetIngameOffers({.placement = eIngameOfferPlacement::HOME_SCREEN});
        return std::ranges::count_if(offers.GetAllActiveIngameOffer(),
                                     [&](int offer) { return !Buys(offers.GetStoreDataItem(offer).front()); }) > 0;
    }

    /// The player's wrestlers in the order in which they are trained. The best man and the best woman come first, the
    /// weaker one of them before the other, since there are fights for both.
    PlayerData::OwnedCharacters ToTrain()
    {
        PlayerData::OwnedCharacters all =
            Player().GetTopCharacters(static_cast<int>(Player().m_ownedCharacters.size()));
        const auto other = std::ranges::find_if(
            all, [&](const auto& owned) { return owned->m_character->m_IsMale != all.front()->m_character->m_IsMale; });
        if (other != all.end()) std::rotate(all.begin(), other, std::next(other));
        return all;
    }

    /// Spends all gold on offers and loot cases, and all cash on wrestlers, except while the player saves up for a
    /// promotion.
    void Spend(Day& day)
    {
        while (!TakeOffers() && Buys(Product("gacha.main_event"))) {
        }
        for (size_t opened = 1; opened > 0; day.opened += static_cast<int64_t>(opened))
            opened = LootOpening::OpenAll(eGachaTabType::ALL).size();
        for (const auto& owned : ToTrain()) {
            while (Improves(*owned->m_character, day) || Equips(*owned->m_character, day)) {
            }
            const Training training(*owned->m_character);
            if (training.CanPromote() || !training.All().empty()) return;
        }
    }

    /// Buys the gear that a character needs for the next promotion. Returns whether something was bought.
    static bool Equips(CharacterDetails& character, Day& day)
    {
        const std::optional<ItemInfo> missing = Training(character).MissingItem();
        const StoreDataItem* product = missing ? StoreDataManager::Current().GetStoreDataItem(*missing) : nullptr;
        const bool buys = product && Buys(*product);
        day.equipped += buys;
        return buys;
    }

    static bool Improves(CharacterDetails& character, Day& day)
    {
        const Training training(character);
        const bool promotes = training.CanPromote();
        Training::Units one; // the cheapest training item that the character can use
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

/// There must always be something to do next. Also prints the week's numbers for tools/first_week.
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
            // the day before counts, too, since the player may save up for two days for a great promotion
            const Day& before = week[std::max(i, size_t{1}) - 1];
            EXPECT_GT(week[i].Steps() + before.Steps(), 0) << "player " << player << " on day " << i + 1;
        }
        EXPECT_GT(recruited, 1) << "player " << player;
    }
    Print("day", sum, players);
}

/// In later weeks, too, the player has something to wish for and the money to pay for it.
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

// --- On to level 20

/// A player who plays forty-five minutes each evening, in the story and in events. Results are drawn at random, with
/// the chances that players with slow hands have in real matches (MatchOdds in tests/game/matches).
class LongRoad : public FirstWeek
{
protected:
    /// What was open to the player on reaching the level. Chances to win are those of a map's last fight, in percent.
    struct Level
    {
        int64_t day = 0, fights = 0, lost = 0; // days, fights and defeats since the player reached the level before
        int64_t story = 0, storyHard = 0, event = 0, eventHard = 0, tourHard = 0;
        int64_t best = 0, cash = 0, gold = 0;

        static constexpr std::array all{&Level::day,       &Level::fights, &Level::lost,      &Level::story,
                                        &Level::storyHard, &Level::event,  &Level::eventHard, &Level::tourHard,
                                        &Level::best,      &Level::cash,   &Level::gold};
    };
    using Levels = std::vector<Level>; // what was open at each level; the first entry is for level 2

    Levels Climb(int64_t begun, int to)
    {
        constexpr int mostDays = 60;
        PlayFrom(begun, 0);
        Player().m_PlayerModeEnergy.Init();
        Levels levels;
        Level next;
        for (next.day = 1; next.day <= mostDays && std::ssize(levels) + 1 < to; ++next.day)
            Play(11, [&](int match) {
                if (match % 2 == 0 || !FightInEvent(next)) FightInStory(next);
                ++next.fights;
                if (PlayerData::Level() < std::ssize(levels) + 2) return;
                Look(next);
                levels.resize(static_cast<size_t>(PlayerData::Level() - 1), next);
                next.fights = next.lost = 0;
            });
        return levels;
    }

private:
    /// A map that is open to the player.
    struct Offer
    {
        std::shared_ptr<PvEProgressionData> way;
        std::shared_ptr<EventData> event;
        int difficulty = 0;
        int64_t chance = 0;
    };

    static int64_t Percent(double chance) { return std::lround(100.0 * chance); }
    static bool IsAllowed(eGameMode mode, int difficulty)
    {
        return PlayerData::Level() >=
               BalancingRules::GetDifficultyLevelRequirement(mode, static_cast<eDifficulty>(difficulty));
    }

    bool Wins(int64_t chance, Level& level)
    {
        const bool wins = Random::Range(0, 100) < chance;
        level.lost += !wins;
        TellOfMatch(wins);
        return wins;
    }

    /// Fights in the story, at the hardest difficulty that the player expects to complete.
    void FightInStory(Level& level)
    {
        constexpr int64_t enough = 70;
        StoryModeProgressionData& story = Story();
        if (story.m_currentNodeIndex == 0) {
            ModeProgression::Place place = story.GetPlace();
            place.difficulty = story.Episode()->GetValidDifficultyCount() - 1;
            while (place.difficulty > 0 &&
                   (!IsAllowed(story.Mode(), place.difficulty) ||
                    Percent(Chances::AtTheEnd(*story.Episode(), place.difficulty, story)) < enough))
                --place.difficulty;
            ASSERT_TRUE(story.MoveTo(place));
        }
        FightOn(story, [&](const NodeFight& fight) { return Wins(Percent(Chances::In(fight, story, {})), level); });
    }

    std::vector<Offer> Offers()
    {
        std::vector<Offer> offers;
        for (const auto& event : EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started)) {
            const auto way = EventManager::Current().SelectEvent(event) ? PvEProgressionData::Of(event) : nullptr;
            if (!way) continue;
            const bool isOnTheWay = way->CurrentMap() && way->CurrentMap()->m_status == eStatus::ACTIVE;
            for (int i = 0; i < way->Episode()->GetValidDifficultyCount(); ++i)
                if (isOnTheWay ? i == way->m_currentDifficultyIndex : way->IsOpen(i) && IsAllowed(way->Mode(), i))
                    offers.push_back(
                        {way, event, i, Percent(Chances::AtTheEnd(*way->Episode(), i, *way, event->modeData))});
        }
        return offers;
    }
    bool FightInEvent(Level& level)
    {
        constexpr int64_t enough = 60;
        if (PlayerData::Level() < GameVariables::Instance().PvEEventUnlockLevel) return false;
        std::vector<Offer> offers = Offers();
        std::erase_if(offers, [](const Offer& offer) { return offer.chance < enough; });
        if (offers.empty()) return false;
        const Offer& chosen = *std::ranges::min_element(offers, {}, &Offer::chance);
        EventManager::Current().SelectEvent(chosen.event);
        bool isThere = false;
        chosen.way->EnterDifficulty(chosen.difficulty, [&](bool can) { isThere = can; });
        if (isThere)
            FightOn(*chosen.way, [&](const NodeFight& fight) {
                return Wins(Percent(Chances::In(fight, *chosen.way, chosen.event->modeData)), level);
            });
        return isThere;
    }

    void Look(Level& level)
    {
        const StoryModeProgressionData& story = Story();
        level.story = Percent(Chances::AtTheEnd(*story.Episode(), 0, story));
        level.storyHard =
            Percent(Chances::AtTheEnd(*story.Episode(), story.Episode()->GetValidDifficultyCount() - 1, story));
        const std::vector<Offer> offers = Offers();
        ASSERT_FALSE(offers.empty()) << "no event is left";
        const auto [hardest, easiest] = std::ranges::minmax(offers, {}, &Offer::chance);
        level.event = easiest.chance;
        level.eventHard = hardest.chance;
        const StoryModeProgressionData& tour = *StoryModeManager::Current().GetStoryModeData(0);
        EpisodeData& capital = *tour.Story()->m_seasons.back()->m_episodeData.back();
        level.tourHard = Percent(Chances::AtTheEnd(capital, capital.GetValidDifficultyCount() - 1, tour));
        level.best = static_cast<int64_t>(Player().GetTotalTopCharacterRating(1));
        level.cash = Player().m_wallet.Cash();
        level.gold = Player().m_wallet.Gold();
    }
};

TEST_F(LongRoad, HasNoWallAndNoWalkover)
{
    constexpr int players = 10, top = 20;
    Levels sum(top - 1);
    for (int player = 0; player < players; ++player) {
        // a fixed seed, since with a few seeds a player loses the same fight again and again
        Random::Start(static_cast<uint64_t>(player));
        const Levels levels = Climb(january + player * 86'400 + 18 * 3600, top);
        ASSERT_GE(levels.size(), sum.size()) << "the player stays below level 20";
        for (size_t i = 0; i < sum.size(); ++i) {
            EXPECT_GE(std::max(levels[i].story, levels[i].event), 40)
                << "there is nothing that the player can win at level " << i + 2;
            EXPECT_LE(levels[i].fights, 100) << "level " << i + 2;
            for (auto member : Level::all) sum[i].*member += levels[i].*member;
        }
    }
    const auto mean = [&](size_t i, int64_t Level::* member) { return static_cast<double>(sum[i].*member) / players; };
    std::printf("level    day fights   lost  story   hard  event   hard   tour   best   cash   gold "
                "(means of %d players)\n",
                players);
    for (size_t i = 0; i < sum.size(); ++i) {
        std::printf("%5zu", i + 2);
        for (auto member : Level::all) std::printf(" %6.0f", mean(i, member));
        std::printf("\n");
        EXPECT_GE(mean(i, &Level::story), 40) << "a wall at level " << i + 2;
        EXPECT_GE(std::max(mean(i, &Level::story), mean(i, &Level::event)), 60) << "too hard for most, level " << i + 2;
        EXPECT_LT(std::min(mean(i, &Level::storyHard), mean(i, &Level::tourHard)), 90) << "too easy, level " << i + 2;
    }
}
