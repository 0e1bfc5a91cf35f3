#include "modes/events/EventPlaces.h"

#include "backend/LeagueSource.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/versus/TagEvent.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"

#include <algorithm>

/// The key of the message that brings a prize for the player's place; null if places bring no prize in this mode.
static const char* PlacePrizeTextOf(eGameMode mode)
{
    switch (mode) {
    case eGameMode::PVP_EVENT:
    case eGameMode::PVP_SEASONS:
        return "k_EVENT_CLAIM_RANK_REWARD";
    case eGameMode::QUEST:
        return "k_QUEST_CLAIM_RANK_REWARD";
    case eGameMode::VEXHOLD:
        return "k_VH_CLAIM_RANK_REWARD";
    default:
        return nullptr;
    }
}

void EventPlaces::Reopen(EventData& event)
{
    for (const auto& [message, prize] : event.PaidPlaces())
        if (PlayerInbox::Current().RemoveUnclaimed(message)) RewardLedger::Current().Forget(event.KeyOfPlace(message));
    event.SetRewarded(false);
    event.awaitsPlace = false;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

/// Returns the rewards without those that the player has already got for another place.
static std::vector<RewardItem> StillDue(const EventData& event, std::vector<RewardItem> rewards)
{
    const std::map<std::string, std::string> places = event.PaidPlaces();
    for (RewardItem& due : rewards) {
        int had = 0;
        for (const auto& [message, name] : places) {
            const auto paid =
                std::ranges::find_if(event.rankRewards, [&](const RwdData& each) { return each.IsCalled(name); });
            if (paid == event.rankRewards.end() || !message.starts_with(event.KeyOfOwnPlace())) continue;
            for (const RewardItem& item : paid->rewards)
                if (item.IsSame(due)) had = std::max(had, item.m_quantity);
        }
        due.m_quantity -= had;
    }
    std::erase_if(rewards, [](const RewardItem& due) { return due.m_quantity <= 0; });
    return rewards;
}

/// Returns when the prize for the player's place in the event expires; 0 for never. If the player has come back before
/// that time, but the servers didn't know the place yet, the time begins anew once they do.
static int64_t PrizeExpires(const EventData& event, int64_t now)
{
    const int64_t lasts =
        event.mode == eGameMode::PVP_EVENT ? int64_t{60} * TagEvent(event).Config.RankRwdExpiryTimerinMin : 0;
    const int64_t expires = event.league->endTimeStamp + lasts;
    return lasts <= 0 ? 0 : event.awaitsPlace && expires <= now ? now + lasts : expires;
}

static void NoteAwaitedPlace(EventData& event, int64_t now)
{
    const int64_t expires = PrizeExpires(event, now);
    if (event.awaitsPlace || (expires > 0 && expires <= now)) return;
    event.awaitsPlace = true;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

static const std::string& RankedBoard(const EventData& event)
{
    return event.ranked_lb_id.empty() ? event.progress_lb_id : event.ranked_lb_id;
}

/// Returns the player's place when the league ended; absent if the player has won nothing there.
static std::optional<QV_GameScore> PlaceIn(EventData& event, LeagueSource& source)
{
    const QV_League& league = *event.league;
    // the player's prize may depend on any of the leaderboards
    for (const QV_LeaderboardConfig& board : league.leaderboardConfigs)
        source.FetchScores(league.id, board.id, league.endTimeStamp);
    const QV_GameScores* scores = source.FetchScores(league.id, RankedBoard(event), league.endTimeStamp);
    return scores && scores->you && scores->you->score > 0.0 ? scores->you : std::nullopt;
}

/// Sends the prize to the player's inbox, where it waits until the player comes back.
static void SendPrize(const QV_GameScore& you, EventData& event, const char* text)
{
    const RwdData* earned =
        event.GetReward(event.rankRewards,
                        {.rank = static_cast<double>(you.rank), .score = you.score, .totalEntries = you.totalEntries});
    const std::vector<RewardItem> due = earned ? StillDue(event, earned->rewards) : std::vector<RewardItem>();
    constexpr size_t shortId = 5;
    Reports::Record("RewardDebugQVA", {{"event", event},
                                       {"board", Text::Substring(RankedBoard(event), 0, shortId)},
                                       {"trace", Text::Format("rank {0} of {1}, score {2}, {3} rewards due", you.rank,
                                                              you.totalEntries, you.score, due.size())}});
    if (due.empty()) return;
    QV_League& league = *event.league;
    const std::string message = event.KeyOfOwnPlace() + std::to_string(you.rank);
    const auto write = [&] {
        league.Translate();
        return Inbox::Words{league.name, Texts::Format(you.isLate ? "k_EVENT_LATE_RANK_REWARD" : text, you.score,
                                                       you.rank, league.name)};
    };
    const int64_t expires = PrizeExpires(event, GameManager::TimeInSeconds());
    RewardLedger& ledger = RewardLedger::Current();
    if (!ledger.PayOnce(event.KeyOfPlace(message), due, {message, write, expires * 1000})) return;
    ledger.MarkAsPaid(event.KeyOfPlace(message), earned->name);
    Reports::Record(
        "OnRankPaid",
        {{"event", event}, {"rank", you.rank}, {"score", you.score}, {"entries", you.totalEntries}, {"rewards", due}});
    PlayerInbox::Current().Announce(message, league.name);
}

void EventPlaces::Pay(EventData& event, LeagueSource& source)
{
    const int64_t now = GameManager::TimeInSeconds();
    const bool isCancelled = source.IsCancelled(event.league->id); // then nobody wins anything
    if (!isCancelled && !source.IsFinal(*event.league, RankedBoard(event), now)) return NoteAwaitedPlace(event, now);
    event.SetRewarded(true);
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
    if (isCancelled) return;
    const std::optional<QV_GameScore> you = PlaceIn(event, source);
    if (!you) return;
    if (event.toldPlace == 0 || you->rank < event.toldPlace) {
        event.toldPlace = you->rank;
        EventManager::OnPlaced(event, *you);
    }
    const char* text = PlacePrizeTextOf(event.mode);
    if (!text || event.m_bSponsored) return;
    if (event.IsRewardEligible(event.ranked_lb_id)) return SendPrize(*you, event, text);
    Reports::Record("DisqualifiedForRewards", {{"event", event},
                                               {"memberPlayed", event.bIsPlayed},
                                               {"alliancePlayed", !event.clanId.empty()},
                                               {"score", you->score},
                                               {"rank", you->rank}});
}
