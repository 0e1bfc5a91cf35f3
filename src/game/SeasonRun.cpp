/*
 * Plays the event part of the game on a simulated clock and counts what goes wrong with rewards. A
 * simulated day starts the game, compares map progress with the evening before, claims inbox
 * rewards, plays three rounds an hour apart and records the progress again. Fights are replaced by
 * random wins and losses handed straight to the progression object. The steps share the random
 * generator, the clock value and the report, so reordering random draws changes what a given seed
 * does.
 */
#include "game/SeasonRun.h"

#include "backend/LeagueSource.h"
#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "game/GameScenes.h"
#include "items/kinds/eDifficulty.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "modes/story/MapPayments.h"
#include "player/BalancingRules.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <random>

namespace {

constexpr int64_t dayLength = 86400;

class Life
{
public:
    explicit Life(int seed) : m_random(static_cast<uint32_t>(seed)) {}

    void LiveThrough(int days)
    {
        constexpr int64_t begin = 1'798'000'000;
        m_now = begin;
        // The clock reads m_now on every call, so later changes to it take effect at once. The
        // lambda holds this, so the clock must be replaced before the object ends, as the end of
        // this method does.
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(static_cast<double>(m_now)); });
        for (int day = 0; day < days && !Loop::IsQuitting(); ++day) {
            StartGame(day == 0);
            FindLostRewards();
            ClaimPlaces();
            for (int hour = 0; hour < 3; ++hour) {
                Play();
                m_now += 3600;
                EventManager::Current().Update(m_now);
            }
            RememberUnpaid();
            // The rounds have used 10,800 seconds, so 75,600 remain until the same time on the
            // next day.
            m_now += dayLength - 3 * 3600;
            // With 90 days, this comes after day 45: day 46 starts at begin + 43 days, two days
            // before day 45 started.
            if (day == days / 2) m_now -= 3 * dayLength;
        }
        DateTime::SetClock({});
    }

    SeasonRun::Report report;

private:
    // Takes the remainder directly instead of using a standard distribution, whose results may
    // differ between standard libraries. Every call uses up one random number.
    bool Happens(int percent) { return static_cast<int>(m_random() % 100) < percent; }

    static void RunUntil(const std::function<bool()>& isThere)
    {
        // About 28 minutes of game time. At the limit the method returns normally, so callers go
        // on even if the condition was never met.
        constexpr int most = 100'000;
        for (int i = 0; i < most && !isThere(); ++i) Loop::Frame(1.0f / 60.0f);
    }

    /// Starts the game as on a player's device, but without any taps.
    static void StartGame(bool isFirst)
    {
        Preferences::SetInt("EulaAccepted", 1);
        if (isFirst)
            Scenes::Load(firstScene);
        else
            GameManager::m_instance->RelaunchGame();
        // After a relaunch the menu state can still be HOME from the day before. Without this
        // wait, the last one could end before the new start has run.
        RunUntil([] { return UIManager::GetStateMenu() != UIManager::MenuState::HOME; });
        RunUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::INTRO_TOUCH; });
        UIManager::SetIntroComplete(true);
        RunUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; });
        constexpr int experienced = 20;
        XpLevels& levels = PlayerData::Current().m_XpLevels;
        levels.m_CurrentXpLevel = std::max(levels.m_CurrentXpLevel, experienced);
    }

    // --- From day to day

    void RememberUnpaid()
    {
        // Drops older entries, so the next morning compares only events that were selected this
        // evening.
        m_left.clear();
        for (const auto& event : EventManager::Current().All())
            if (const auto way = event->bIsSelected ? PvEProgressionData::Of(event) : nullptr)
                m_left[event->league->id] = way->Pack();
        const size_t bytes =
            EventManager::Current().Pack().Write().size() + LeagueSource::Current().Pack().Write().size();
        report.mostBytes = std::max(report.mostBytes, bytes);
    }

    // Must run after the start and before any play, since any change to the packed progress counts
    // as a loss. Events that are no longer running are skipped, for example after the clock has
    // moved.
    void FindLostRewards()
    {
        for (const auto& [league, left] : m_left) {
            const auto event = EventManager::Current().GetEventWRTLeagueID(league);
            if (!event || event->Status() != QV_LeagueStatus::Started) continue;
            const auto way = PvEProgressionData::Of(event);
            report.lost += !event->bIsSelected || !way || way->Pack() != left;
        }
    }

    void ClaimPlaces()
    {
        for (const auto& message : PlayerInbox::Current().GetMessages()) {
            const std::string id = message->m_RefRewardMsg.uniqueIdForDev;
            // An empty result means that nothing was received, so the message counts neither as
            // paid nor as a repeat.
            if (PlayerInbox::Current().Claim({message}).empty()) continue;
            ++report.paid;
            report.twice += !m_places.insert(id).second;
        }
    }

    // --- The simulated player's actions

    void Play()
    {
        EventManager& events = EventManager::Current();
        for (const auto& event : EventManager::Events(events.All())) {
            if (event->Status() != QV_LeagueStatus::Started) continue;
            report.opened += m_opened.insert(event->league->id).second;
            if (!Happens(60)) continue;
            // An event can have both a ranking and a map; the set makes sure that it still counts
            // as entered once.
            if (!event->ranked_lb_id.empty() && events.SelectEvent(event)) {
                report.entered += m_entered.insert(event->league->id).second;
                events.SubmitScore(*event, static_cast<double>(m_random() % 400));
            }
            const auto way = PvEProgressionData::Of(event);
            // Selecting comes last, so an event whose map can't be played isn't selected for it.
            if (!way || !event->modeData.CanEnter() || way->IsCompleted() || !events.SelectEvent(event)) continue;
            report.entered += m_entered.insert(event->league->id).second;
            PlayEvent(*event, *way);
        }
    }

    void PlayEvent(EventData& event, PvEProgressionData& way)
    {
        // A chapter is chosen only while no difficulty is in progress. The loop doesn't stop at a
        // hit, so the last chosen chapter counts.
        if (const auto campaign = dynamic_cast<CampaignEventProgressionData*>(&way);
            campaign && way.m_currentDifficultyIndex < 0)
            for (int chapter = 0; chapter < std::ssize(way.m_episodes); ++chapter)
                if (campaign->IsChapterOpen(chapter) && Happens(50)) campaign->SelectChapter(chapter);
        // Read after the chapter choice, because that can change the current episode.
        const int count = way.Episode()->GetValidDifficultyCount();
        int difficulty = way.m_currentDifficultyIndex;
        // With three open difficulties, the chances are 50, 25 and 25 percent. If the last one is
        // closed, none may be chosen.
        for (int i = 0; difficulty < 0 && i < count; ++i)
            if (way.IsOpen(i) && (Happens(50) || i + 1 == count)) difficulty = i;
        if (difficulty < 0 || !way.IsOpen(difficulty)) return;
        PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "");
        // The callback refers to local variables, so it has to run before this method returns.
        way.EnterDifficulty(difficulty, [&](bool isThere) {
            if (isThere) Fight(event, way, difficulty);
        });
    }

    /// Fights through the map until its end, or until the simulated player gives up.
    void Fight(EventData& event, PvEProgressionData& way, int difficulty)
    {
        GameManager& game = *GameManager::m_instance;
        const int before = way.GetCompletions(difficulty);
        // Empties the list, so that CheckPayment sees only payments from this run.
        MapPayments::UnshownOf(way.Mode()) = {};
        // Ends when the difficulty is left or completed, or with a 15 percent chance before each
        // node.
        while (way.m_currentDifficultyIndex >= 0 && way.GetCompletions(difficulty) == before && Happens(85)) {
            PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(way.Mode()).m_EnergyLevel = 100;
            // A node that can't be entered counts as lost progress and ends the run without a
            // payment check.
            if (!way.EnterNode(way.m_currentNodeIndex)) return void(++report.lost);
            const std::shared_ptr<EpisodeNode> node = way.PrepareNode(way.m_currentNodeIndex);
            game.m_currentFightIndex = 0;
            if (!node->HasFight()) {
                way.PassNode();
                continue;
            }
            game.m_currentFight = node->m_nodeFightList.front().m_fight;
            if (Happens(15))
                way.HandleLoss();
            else
                way.HandleWin();
        }
        way.nodeProgress.reset();
        if (way.GetCompletions(difficulty) > before) CheckPayment(event, way, difficulty, before);
    }

    /// Checks that the reward for a completed difficulty was paid. Only this reward contains shards, so these prove it.
    /// The reward may also have been received in an earlier simulation with the same folder.
    void CheckPayment(const EventData& event, PvEProgressionData& way, int difficulty, int completionsBefore)
    {
        const auto& earned = MapPayments::UnshownOf(way.Mode()).earned;
        const bool isPaid = std::ranges::count(earned, eItemCategory::GACHA_SHARDS, &RewardItem::m_ItemCategory) > 0;
        const auto* campaign = dynamic_cast<CampaignEventProgressionData*>(&way);
        const int most = campaign ? campaign->Campaign().maxReplayRewards
                         : event.EnableDifficultyScaling
                             ? BalancingRules::GetEventReplayMax(event.mode, eDifficulty::EASY)
                             : 1;
        const std::string place = Text::Format("{0}/{1}/{2}", event.league->id, way.m_currentEpisodeIndex, difficulty);
        // The earlier completions are used only when a place is first seen. A map completed twice
        // before starts at 2, so a missing payment isn't reported as lost.
        int& times = m_payments.try_emplace(place, completionsBefore).first->second;
        // Must be tested before the payment is added. With a limit of 1, a first payment raises
        // times from 0 to 1, and a second one to 2, which counts as twice.
        report.lost += times == 0 && !isPaid;
        times += isPaid;
        report.paid += isPaid;
        report.twice += isPaid && times > most;
    }

    std::mt19937 m_random;
    int64_t m_now = 0;
    std::set<std::string> m_opened, m_entered, m_places;
    std::map<std::string, int> m_payments; // number of payments, by league, chapter and difficulty
    // by league: the progress on its map at the end of the last simulated day
    std::map<std::string, std::string> m_left;
};

}

SeasonRun::Report SeasonRun::Live(int days, int seed)
{
    Life life(seed);
    life.LiveThrough(days);
    return life.report;
}

std::string SeasonRun::Report::Line() const
{
    return Text::Format("opened={0} entered={1} paid={2} twice={3} lost={4} bytes={5}", opened, entered, paid, twice,
                        lost, mostBytes);
}
