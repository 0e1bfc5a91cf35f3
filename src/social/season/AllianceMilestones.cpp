#include "social/season/AllianceMilestones.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventManager.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/SeasonStanding.h"

#include <algorithm>

static std::string TypeOf(const EventData& event) { return EnumText(event.mode) + "_milestone"; }

AllianceMilestones::AllianceMilestones()
{
    m_listening.Add(EventData::OnProgressLimitCrossed, this,
                    [this](EventData& event, const std::vector<RwdData>& reached, int) {
                        if (AllianceEvents::IsAllianceEvent(event)) Share(event, reached);
                    });
    m_listening.Add(EventManager::OnEventsAdded, this, &AllianceMilestones::PayReachedRewards);
    m_listening.Add(QV_AsyncMultiplayer::OnClanActivitiesReceived, this,
                    // the alliance's feed is read regularly, so this event serves as a timer
                    [this](auto&&...) { PayReachedRewards(); });
    m_listening.Add(QV_ClanPerformanceRewards::OnRefreshRewards, this, &AllianceMilestones::PayReachedRewards);
    m_listening.Add(QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent, this, [this](auto&&...) {
        m_asked.clear();
        PayReachedRewards();
    });
}

/// Shares the reached rewards with the alliance's members. Only the league's id and the reward's index are sent, since
/// each member's game reads the contents in its own tables.
void AllianceMilestones::Share(const EventData& event, const std::vector<RwdData>& reached)
{
    const auto clan = AllianceManager::MyClan();
    if (!clan || (!event.clanId.empty() && event.clanId != clan->id)) return;
    constexpr int64_t minute = 60;
    // the reward is kept longer than the event lasts, for members who start the game late
    const int64_t until =
        event.league->endTimeStamp + minute * GameVariables::Instance().m_allianceData.m_ClanRewardExpiryTimeInMin;
    std::vector<QV_ClanReward> shared;
    for (const RwdData& reward : reached) {
        const auto place = std::ranges::find(event.progressRewards, reward.name, &RwdData::name);
        if (place == event.progressRewards.end()) continue;
        const std::string id = Text::Format("{0}_{1}", event.league->id, place - event.progressRewards.begin());
        shared.push_back(QV_ClanReward::Create(id, {}, TypeOf(event), until));
    }
    clan->rewards.AddRewards(shared, true, false, {});
    PayReachedRewards(); // the rewards may already have been shared, so this looks for them
}

int64_t AllianceMilestones::ClaimableUntil(const EventData& event)
{
    constexpr int64_t second = 1000, minute = 60'000;
    const int minutes = GameVariables::Instance().m_allianceData.m_InboxRewardExpiryTimeInMin;
    return minutes > 0 ? event.league->endTimeStamp * second + minutes * minute : 0;
}

/// Returns the indices of rewards that the alliance has reached and the player hasn't got yet. After the event, the
/// servers tell what was reached, since the player may have left the alliance.
std::vector<size_t> AllianceMilestones::Unpaid(const EventData& event) const
{
    const auto clan = AllianceManager::MyClan();
    const bool isTooEarly = event.milestoneRewardsEventEnd > 0 && event.Status() != QV_LeagueStatus::Completed;
    const bool isForAnother = !clan || (!event.clanId.empty() && event.clanId != clan->id);
    if (!AllianceEvents::IsAllianceEvent(event) || !event.bIsSelected || isTooEarly) return {};
    std::set<int> reached;
    const std::string prefix = event.league->id + "_";
    if (!isForAnother)
        for (const QV_ClanReward& shared : clan->rewards.GetRewards(TypeOf(event), prefix))
            reached.insert(Text::ToInt(shared.id.substr(prefix.size())).value_or(-1));
    if (m_settled.contains(event.league->id))
        for (int place = 0; place <= event.progressRewardIndex; ++place)
            if (!event.progressRewards[static_cast<size_t>(place)].DependsOnTarget()) reached.insert(place);
    std::vector<size_t> places;
    for (const int each : reached)
        if (const auto place = static_cast<size_t>(each);
            place < event.progressRewards.size() && !event.progressRewards[place].bRewarded())
            places.push_back(place);
    return places;
}

/// Asks the servers regularly for the alliance's points, so that members get their rewards even if none of them opens
/// the event's screen. Without an answer, for example before the player's alliance is known, it asks again soon.
void AllianceMilestones::AskStandings()
{
    constexpr double soon = 20.0, pause = 300.0;
    if (Time::RealSinceStart() < m_nextAsk || !QV_AsyncMultiplayer::IsInitialized()) return;
    m_nextAsk = Time::RealSinceStart() + soon;
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        const int64_t until = ClaimableUntil(*event);
        const bool isInTime = until == 0 || GameManager::TimeInMilliSeconds() < until;
        const bool isClaimable =
            event->Status() == QV_LeagueStatus::Started || (event->Status() == QV_LeagueStatus::Completed && isInTime);
        if (!isClaimable || !AllianceEvents::IsAllianceEvent(*event) || event->progressRewards.empty()) continue;
        SeasonStanding::RequestStanding(event, Bind(this, [this, event](const QV_GameScore&) {
                                            m_nextAsk = Time::RealSinceStart() + pause;
                                            if (event->Status() != QV_LeagueStatus::Completed) return;
                                            m_settled.insert(event->league->id);
                                            PayReachedRewards();
                                        }));
    }
}

void AllianceMilestones::PayReachedRewards()
{
    AskStandings();
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        if (Unpaid(*event).empty() || !m_asked.insert(event->league->id).second) continue;
        SeasonStanding::AskWhetherHelped(*event, Bind(this, [this, event](std::optional<bool> hasHelped) {
            // The player hasn't won points in this event. The league stays in m_asked, so that the servers aren't asked
            // about it again until the player's points change.
            if (hasHelped == false) return;
            m_asked.erase(event->league->id);
            if (hasHelped) Claim(*event);
        }));
    }
}

void AllianceMilestones::Claim(EventData& event) const
{
    for (const size_t place : Unpaid(event)) {
        const RwdData& reward = event.progressRewards[place];
        const auto write = [place, &league = *event.league] {
            league.Translate();
            return Inbox::Words{league.name + " - " + Texts::Format("k_MILESTONE_REWARDS_TITLE", place + 1),
                                Texts::Get("k_MILESTONE_REWARDS_Desc")};
        };
        RewardLedger& ledger = RewardLedger::Current();
        const std::string message = Text::Format("MS{0}_{1}", event.league->id, place);
        if (!ledger.PayOnce(reward.key, reward.rewards, {message, write, ClaimableUntil(event)}))
            // the reward can't be paid, since it has expired or is empty; noted so that this isn't tried again
            ledger.MarkAsPaid(reward.key);
        if (event.mode == eGameMode::ALLIANCE_SEASONS || event.mode == eGameMode::QUEST)
            Reports::Record("OnAllianceMilestonePaid",
                            {{"season", event}, {"number", place + 1}, {"rewards", reward.rewards}});
    }
}
