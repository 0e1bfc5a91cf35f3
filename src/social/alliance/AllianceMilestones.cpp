/*
 * Shares the milestones reached in alliance events with the other members and puts the rewards
 * into the player's inbox. Share writes an id made of league and place into the clan's list; Claim
 * reads the list and looks the place up in the event's own table. Claim runs whenever the list,
 * the events or the player's help may have changed, and can be repeated because bRewarded marks
 * what has been paid.
 */
#include "social/alliance/AllianceMilestones.h"

#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventManager.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"

#include <algorithm>

static std::string TypeOf(const EventData& event) { return EnumText(event.mode) + "_milestone"; }

AllianceMilestones::AllianceMilestones()
{
    m_listening.push_back(
        EventData::OnProgressLimitCrossed.Connect([](EventData& event, const std::vector<RwdData>& reached, int, int) {
            if (AllianceEvents::IsOne(event)) Share(event, reached);
        }));
    m_listening.push_back(QV_ClanPerformanceRewards::OnRefreshRewards.Connect(Claim));
    m_listening.push_back(EventManager::OnEventsAdded.Connect(Claim));
    m_listening.push_back(AllianceEvents::OnHelped.Connect(Claim));
}

/// By the league and the reward's place in it. What it is, each game reads in its own tables.
void AllianceMilestones::Share(const EventData& event, const std::vector<RwdData>& reached)
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return;
    constexpr int64_t minute = 60;
    const int64_t until = event.league->endTimeStamp + // for those who come late
                          minute * GameVariables::Instance().m_allianceData.m_ClanRewardExpiryTimeInMin;
    std::vector<QV_ClanReward> shared;
    for (const RwdData& reward : reached) {
        // The place is found by the limit, so limits must be unique within an event. The third
        // reward of league "s7" gets the id "s7_2".
        const auto place = std::ranges::find(event.progressRewards, reward.cond, &RwdData::cond);
        if (place == event.progressRewards.end()) continue;
        const std::string id = Text::Format("{0}_{1}", event.league->id, place - event.progressRewards.begin());
        shared.push_back(QV_ClanReward::Create(id, {}, TypeOf(event), until));
    }
    clan->rewards.AddRewards(shared, true, false, {});
    Claim(); // others may have told it before
}

int64_t AllianceMilestones::ClaimableUntil(const EventData& event)
{
    constexpr int64_t second = 1000, minute = 60'000;
    const int minutes = GameVariables::Instance().m_allianceData.m_InboxRewardExpiryTimeInMin;
    // The league's end is in seconds, the result in milliseconds: an end of 1000 and 10 minutes
    // give 1,600,000.
    return minutes > 0 ? event.league->endTimeStamp * second + minutes * minute : 0;
}

void AllianceMilestones::Claim()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return;
    for (const auto& event : EventManager::Current().All()) {
        // If milestoneRewardsEventEnd is set, the rewards wait until the league is completed.
        const bool isTooEarly = event->milestoneRewardsEventEnd > 0 && event->Status() != QV_LeagueStatus::Completed;
        const bool isForAnother = !event->clanId.empty() && event->clanId != clan->id;
        if (!AllianceEvents::IsOne(*event) || !event->bIsSelected || isTooEarly || isForAnother) continue;
        // HasHelped may be unset, and then help isn't required.
        if (const auto& hasHelped = AllianceEvents::HasHelped(); hasHelped && !hasHelped(*event)) continue;
        const std::string prefix = event->league->id + "_";
        for (const QV_ClanReward& shared : clan->rewards.GetRewards(TypeOf(*event), prefix)) {
            // A place that can't be read becomes -1, which as size_t is too large and fails the
            // next test.
            const auto place = static_cast<size_t>(Text::ToInt(shared.id.substr(prefix.size())).value_or(-1));
            if (place >= event->progressRewards.size() || event->progressRewards[place].bRewarded) continue;
            RwdData& reward = event->progressRewards[place];
            // Set at once, so that a second entry for the same place is skipped.
            reward.bRewarded = true;
            RewardAnalyser::AddRewardToInbox(
                reward.rewards, event->league->name + " - " + Texts::Format("k_MILESTONE_REWARDS_TITLE", place + 1),
                Texts::Get("k_MILESTONE_REWARDS_Desc"), "MS" + shared.id, ClaimableUntil(*event));
            // Inbox and event are both saved; otherwise a restart could lose the reward or pay it
            // twice.
            PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS | eSave::EXISTING_EVENT_DATA);
            if (event->mode == eGameMode::ALLIANCE_SEASONS || event->mode == eGameMode::QUEST)
                Reports::Tell("OnAllianceMilestonePaid",
                              {{"season", *event}, {"number", place + 1}, {"rewards", reward.rewards}});
        }
    }
}
