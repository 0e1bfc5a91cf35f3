// Back from the ring: the player's numbers as they were, and what the fight has made of them.
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "items/tables/Boosts.h"
#include "modes/events/EventData.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "online/LeaguePromo.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "screens/team/WaitingScreen.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusMatchObject.h"
#include "screens/versus/PanelMenuVersusProgress.h"
#include "screens/versus/PanelMenuVersusStatObject.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/Popups.h"

#include <cmath>

namespace {

/// One of the numbers above: before the last win, and now.
struct Stat
{
    const char* title;
    std::string before, now;
    std::string gain = {};
    // What a boost has added to that comes apart.
    std::string boost = {}, withoutBoost = {};
};
using Stats = std::vector<Stat>;

std::string Points(double score) { return Texts::Fill("{0:n0}", std::floor(std::max(score, 0.0))); }

Stats OfSingle(const VersusMode& played)
{
    const PvPStatsData::Record& record =
        PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Of(played.Mode);
    const auto winRate = PanelMenuVersusMatchObject::WinRate;
    return {
        {"k_VS_STAT_RESPECT", std::to_string(record.RespectPoints - played.ModePoints),
         std::to_string(record.RespectPoints), "+" + std::to_string(played.ModePoints)},
        {"k_VS_STAT_WINBEST", std::to_string(played.Progress.WinStreakBest), std::to_string(record.HighestWinstreak)},
        {"k_VS_STAT_WINSTREAK", std::to_string(played.Progress.WinStreak), std::to_string(record.Winstreak)},
        {"k_VS_STAT_WINRATE", winRate(record.WinCount - 1, record.LoseCount),
         winRate(record.WinCount, record.LoseCount)}};
}

Stats OfRivals(const VersusMode& played)
{
    Stats stats = OfSingle(played);
    const std::string defense = Points(PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam.GetTotalRating(true));
    stats[1] = {"k_DEFENSE", defense, defense};
    return stats;
}

int PartOfBoost(int points)
{
    const VersusBoostBase* boost = PlayerData::Current().m_inventory->GetActiveVersusBoost();
    return boost ? points - static_cast<int>(std::ceil(static_cast<float>(points) / boost->Factor())) : 0;
}

/// The points that the event's next prize takes.
std::string NextMilestone(const EventData& event, int index)
{
    const auto place = static_cast<size_t>(std::max(index, 0));
    if (event.progressRewards.empty()) return "0";
    return place < event.progressRewards.size() ? Points(event.progressRewards[place].Limit())
                                                : Texts::Get("k_QUEST_PROGRESS_COMPLETE");
}

/// A sponsor pays for places only.
Stats OfEvent(const VersusMode& played)
{
    const EventData& event = *played.ModeEvent;
    const EventSpecificData record = played.EventRecord();
    const float multiplier =
        TagEvent(event).GetMutiplierforTag(record.m_Winsteak, record.m_IsDeathSquad == 1).Multiplier;
    const auto times = [](float factor) { return Texts::Fill("x{0:0.##}", factor); };
    const int boost = event.m_bSponsored ? 0 : PartOfBoost(played.ModePoints);
    Stats stats{{event.m_bSponsored ? "k_VS_STAT_SPONSORED" : "k_VS_STAT_SCORE", Points(played.Progress.Event.Score),
                 Points(event.Score()), "+" + std::to_string(played.ModePoints - boost),
                 boost > 0 ? "+" + std::to_string(boost) : "", Points(event.Score() - boost)},
                {"k_VS_STAT_WINSTREAK", std::to_string(played.Progress.WinStreak), std::to_string(record.m_Winsteak)},
                {"k_VS_STAT_MULTIPLIER", times(played.Progress.Multiplier), times(multiplier)}};
    if (!event.m_bSponsored)
        stats.push_back({"k_VS_STAT_NEXT_MILESTONE_REWARD", NextMilestone(event, played.Progress.Event.Milestone),
                         NextMilestone(event, event.progressRewardIndex + 1)});
    return stats;
}

Stats Current()
{
    const VersusMode& played = VersusMode::Current();
    if (played.Mode == eVersusMode::RIVALS) return OfRivals(played);
    return played.ModeEvent ? OfEvent(played) : OfSingle(played);
}

}

/// As they were before a win that he hasn't been shown yet.
void PanelMenuVersus::LoadStats()
{
    const bool isUnshown = VersusMode::Current().ModeProgress.value_or(false);
    const Stats stats = Current();
    for (size_t i = 0; i < m_stats.size(); ++i) {
        m_stats[i]->Object().SetActive(i < stats.size());
        if (i < stats.size())
            m_stats[i]->EnableStat(Texts::Get(stats[i].title), isUnshown ? stats[i].before : stats[i].now);
    }
    gridStats->Reposition();
}

/// In a row above what a fight has brought; or in two, beside the rating of the team that he chooses.
void PanelMenuVersus::PlaceStats(eVersusState state)
{
    const bool isByTeam = state == eVersusState::SELECT_TEAM;
    objStats->SetActive(state == eVersusState::PROGRESS);
    objStats->SetLocalPosition(isByTeam ? Vec3(-542.0f, -300.0f, 0.0f) : Vec3(0.0f, 350.0f, 0.0f));
    objStats->SetLocalScale(Vec3(1.0f));
    gridStats->maxPerLine = isByTeam ? 2 : 0;
}

/// While he looks through all of his wrestlers, there is no room.
Routine PanelMenuVersus::FollowTeamBuilder()
{
    const Vec3 place = objStats->LocalPosition();
    while (m_state == eVersusState::SELECT_TEAM) {
        const PanelMenuSquadSelectTeam* builder = Waiting<PanelMenuSquadSelectTeam>();
        const float scale = builder ? builder->panelTeam->LocalScale().x : 1.0f;
        objStats->SetActive(builder && builder->panelTeam->IsActive());
        objStats->SetLocalScale(Vec3(scale));
        objStats->SetLocalPosition(place * scale);
        co_await NextFrame();
    }
}

Routine PanelMenuVersus::DelayedVersusProgress()
{
    co_await Until([] { return !PanelMenuMapMode::IsCovered(); });
    if (VersusMode::Current().ModeProgress.value_or(false))
        co_await TallyProgress();
    else
        PanelMenuMapMode::OfferHelp(eGameMode::PVP_EVENT);
    VersusMode::Current().ModeProgress.reset();
    co_await PanelMenuMapMode::ShowEarned();
}

Routine PanelMenuVersus::TallyProgress()
{
    const MenuKeyboard::Pause pause;
    panelProgress->Celebrate();
    co_await Seconds(0.5f);
    const Stats stats = Current();
    for (size_t i = 0; i < stats.size(); ++i) {
        const Stat& stat = stats[i];
        if (stat.before == stat.now) continue;
        co_await panelProgress->DelayedTallyStat(m_stats[i], stat.gain,
                                                 stat.boost.empty() ? stat.now : stat.withoutBoost);
        if (!stat.boost.empty()) co_await panelProgress->DelayedTallyStat(m_stats[i], stat.boost, stat.now, true);
    }
    const VersusMode& played = VersusMode::Current();
    if (played.ModeEvent && played.ModeEvent->m_bSponsored)
        LeaguePromo::TellScore(*played.ModeEvent->league, {.score = played.ModeEvent->Score(),
                                                           .wins = played.EventRecord().m_WinCount,
                                                           .fightSeconds = GameManager::m_instance->m_fightTime});
    co_await TallyMilestones(played.ModeEvent, played.Progress.Event);
    co_await TallyMilestones(VersusMode::Season(), played.Progress.Season);
    panelProgress->ShowButtons();
}

/// Up to the next prize, and over those that he has reached. They are his already.
Routine PanelMenuVersus::TallyMilestones(EventPtr event, VersusProgressDisplay::Standing before)
{
    if (!event || event->progressRewards.empty() || before.Complete) co_return;
    constexpr float whole = 1.0f;
    const double gained = event->Score() - before.Score;
    std::vector<ItemInfo> collected;
    if (gained <= 0.0) co_return;
    panelProgress->ShowMilestone(event->league->name);
    for (auto index = static_cast<size_t>(before.Milestone); index < event->progressRewards.size(); ++index) {
        const RwdData& reward = event->progressRewards[index];
        const double reached = std::min(event->Score(), reward.Limit());
        const auto part = static_cast<float>((reached - before.Score) / gained);
        co_await panelProgress->DelayedTallyMilestone(static_cast<int>(index), reward, before.Score, reached,
                                                      whole * part);
        before.Score = reached;
        if (event->Score() < reward.Limit()) break;
        for (const RewardItem& item : reward.rewards) collected.emplace_back(item);
    }
    if (!collected.empty()) Popups::Open<PanelPopupItemReward>(event->league->name, "", collected);
    co_await Seconds(0.5f);
    co_await Until([] { return !PanelMenuMapMode::IsCovered(); });
    panelProgress->HideMilestone();
}
