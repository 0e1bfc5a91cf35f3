#include "social/season/AlliancePlaces.h"

#include "backend/LeagueSource.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Happening.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceMilestones.h"
#include "social/season/AllianceSeason.h"
#include "social/season/SeasonStanding.h"

AlliancePlaces::AlliancePlaces()
{
    m_listening.Add(EventManager::OnEventsAdded, this, &AlliancePlaces::PayPlaces);
    m_listening.Add(EventManager::OnEventStatusChanged, this, [this](auto&&...) { PayPlaces(); });
    m_listening.Add(QV_AsyncMultiplayer::OnClanActivitiesReceived, this,
                    // the alliance's feed is read regularly, so this event serves as a timer
                    [this](auto&&...) { PayPlaces(); });
    m_listening.Add(QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent, this, [this](auto&&...) {
        // the servers have got new points of the player, so the alliances' places may have changed and are requested
        // again
        m_asked.clear();
        PayPlaces();
    });
}

/// Notes in the event for which alliance the player takes part, since only those who are members at the end get the
/// reward. This function does so for seasons of alliance wars and for alliances' quests; other code does it for all
/// other events.
static void RememberAlliance(EventData& event, const std::string& clan)
{
    const bool isMeant = event.mode == eGameMode::ALLIANCE_WAR_SEASONS ||
                         (event.mode == eGameMode::QUEST && AllianceEvents::IsAllianceEvent(event));
    const bool isOpen = event.Status() == QV_LeagueStatus::Started;
    if (isMeant && isOpen && event.bIsSelected && std::exchange(event.clanId, clan) != clan)
        PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

/// Whether the player has joined the alliance early enough in the event to get its reward.
static bool HasComeInTime(EventData& event)
{
    if (event.pveModeObjective != ePvEEventMode::EVENT_SET) return true;
    const auto way = PvEProgressionData::Of(event.shared_from_this());
    const QV_League& league = *event.league;
    const int64_t joined = QV_AsyncMultiplayer::Instance()->player->clanJoinedTimeStamp - league.startTimeStamp;
    const int part =
        way ? std::static_pointer_cast<BattleGroupEpisodeData>(way->Episode())->m_restrictionPercentage : 0;
    return joined * 100 <= part * (league.endTimeStamp - league.startTimeStamp);
}

/// Returns the rewards for an alliance's place in the event. In quests, `rankRewards` are for the player's own place
/// and are paid by the quest's tasks, so they don't count here.
static const std::vector<RwdData>& PrizesOf(const EventData& event)
{
    return event.allianceRewards.empty() && event.mode != eGameMode::QUEST ? event.rankRewards : event.allianceRewards;
}

/// Whether the player has got the reward for the alliance's place. In quests, there are also rewards for the player's
/// own place, which don't matter here.
static bool IsPaid(const EventData& event)
{
    return std::ranges::any_of(event.PaidPlaces(),
                               [&](const auto& paid) { return !paid.first.starts_with(event.KeyOfOwnPlace()); });
}

static bool IsDue(EventData& event)
{
    const int64_t reckoned =
        event.league->endTimeStamp + GameVariables::Instance().m_allianceData.m_calcResultDurationSecs;
    return AllianceEvents::IsAllianceEvent(event) && event.bIsSelected && !event.clanId.empty() &&
           !PrizesOf(event).empty() && !IsPaid(event) && event.Status() == QV_LeagueStatus::Completed &&
           GameManager::TimeInSeconds() > reckoned && !AllianceSeason::Current().HasUnsentPoints(event.league->id) &&
           HasComeInTime(event);
}

/// Tells the player why they get no reward: they have won nothing for the alliance, or were in none.
static void ExplainMissedReward(EventData& event, const std::string& clan)
{
    const bool isOver = event.mode == eGameMode::ALLIANCE_SEASONS && event.Status() == QV_LeagueStatus::Completed;
    if (!isOver || !event.bIsSelected || !event.PaidPlaces().empty()) return;
    const std::string message = "RWD_MISSED_" + event.league->id;
    const int64_t until = AllianceMilestones::ClaimableUntil(event);
    const char* reason = clan.empty() ? "k_REWARD_MISS_DESC_1" : "k_REWARD_MISS_DESC_2";
    Inbox::Reward letter{
        .rewardData = "NO,NO,,,", .expiredTimeStamp = until > 0 ? until : -1, .uniqueIdForDev = message};
    letter.SetTexts([reason, &league = *event.league] {
        league.Translate();
        return Inbox::Words{Texts::Get("k_REWARD_MISS_TITLE"), Texts::Format(reason, league.name)};
    });
    if (!PlayerInbox::Current().PushLocalRewardData(std::move(letter))) return;
    // notes that the player was told, so that no second message follows; deleted if the season is extended
    RewardLedger::Current().MarkAsPaid(event.KeyOfPlace(message));
    Reports::Record("DisqualifiedForRewards", {{"event", event},
                                               {"memberPlayed", false},
                                               {"alliancePlayed", !event.clanId.empty()},
                                               {"score", event.score},
                                               {"rank", event.rank}});
}

void AlliancePlaces::PayPlaces()
{
    // the servers haven't told yet whether the player is in an alliance
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    const auto clan = AllianceManager::MyClan();
    const std::string now = clan ? clan->id : std::string();
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        if (LeagueSource::Current().IsCancelled(event->league->id)) continue;
        if (clan) RememberAlliance(*event, now);
        if (event->clanId.empty() && clan) ExplainMissedReward(*event, now);
        if (!IsDue(*event) || !m_asked.insert(event->league->id).second) continue;
        SeasonStanding::RequestBoard(*event, "alliance", Bind(this, [this, event, now](const QV_GameScores* board) {
            // without an answer, or while places may still change, the servers are asked again next time
            if (!board || !board->isFinal) return void(m_asked.erase(event->league->id));
            if (board->you && board->you->score > 0.0)
                PayIfPlayerHelped(event, *board->you);
            else if (event->clanId != now) // the player has left the alliance before the season's end
                ExplainMissedReward(*event, now);
        }));
    }
}

void AlliancePlaces::PayIfPlayerHelped(const std::shared_ptr<EventData>& event, const QV_GameScore& alliance)
{
    SeasonStanding::AskWhetherHelped(*event, Bind(this, [this, event, alliance](std::optional<bool> hasHelped) {
        if (!hasHelped) return void(m_asked.erase(event->league->id));
        *hasHelped ? Pay(*event, alliance) : ExplainMissedReward(*event, event->clanId);
    }));
}

void AlliancePlaces::Pay(EventData& event, const QV_GameScore& alliance)
{
    const RwdData* earned = event.GetReward(
        PrizesOf(event),
        {.rank = static_cast<double>(alliance.rank), .score = alliance.score, .totalEntries = alliance.totalEntries});
    // the answer to an earlier question may already have paid the reward
    if (IsPaid(event) || !earned || earned->rewards.empty()) return;
    const std::string message = Text::Format("{0}AR{1}", event.league->id, alliance.rank);
    const auto write = [&league = *event.league, &alliance] {
        league.Translate();
        return Inbox::Words{league.name, Texts::Format("k_ALLIANCE_PLACE_REWARD", alliance.rank, league.name)};
    };
    if (!RewardLedger::Current().PayOnce(event.KeyOfPlace(message), earned->rewards,
                                         {message, write, AllianceMilestones::ClaimableUntil(event)}))
        return;
    PlayerInbox::Current().Announce(message, event.league->name);
    Happening::OnDone({.type = eQuestTaskTypes::REACH_LB_RANK,
                       .mode = event.mode,
                       .event = &event,
                       .flag = true,
                       .rank = alliance.rank,
                       .ranked = alliance.totalEntries});
    if (event.mode == eGameMode::ALLIANCE_SEASONS || event.mode == eGameMode::QUEST)
        Reports::Record(
            "OnAllianceRankPaid",
            {{"season", event}, {"rank", alliance.rank}, {"score", alliance.score}, {"rewards", earned->rewards}});
}
