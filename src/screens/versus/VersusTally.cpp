// The results after a fight: counts the player's numbers up from their values before it.
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "modes/versus/VersusMode.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusProgress.h"
#include "screens/versus/VersusStats.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/Popups.h"

/// Shows the player's numbers. If the results of a win haven't been shown yet, these are the numbers before it.
void PanelMenuVersus::LoadStats()
{
    VersusStats::Show(m_stats, VersusMode::Current().ModeProgress.value_or(false));
    gridStats->Reposition();
}

Routine PanelMenuVersus::DelayedVersusProgress()
{
    co_await UIManager::UntilUncovered();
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
    const std::vector<VersusStats::Stat> stats = VersusStats::Current();
    for (size_t i = 0; i < stats.size(); ++i) {
        const VersusStats::Stat& stat = stats[i];
        if (stat.before == stat.now) continue;
        co_await panelProgress->DelayedTallyStat(m_stats[i], stat.gain,
                                                 stat.boost.empty() ? stat.now : stat.withoutBoost);
        if (!stat.boost.empty()) co_await panelProgress->DelayedTallyStat(m_stats[i], stat.boost, stat.now, true);
    }
    const VersusMode& played = VersusMode::Current();
    co_await TallyMilestones(played.ModeEvent, played.Progress.Event);
    co_await TallyMilestones(VersusMode::Season(), VersusMode::SeasonBefore());
    panelProgress->ShowButtons();
}

/// Moves the bar over all prizes that the player has won, up to the next one. The player already has these prizes.
Routine PanelMenuVersus::TallyMilestones(EventPtr event, VersusProgressDisplay::Standing before)
{
    if (!event || event->progressRewards.empty() || before.Complete) co_return;
    constexpr float whole = 1.0f;
    const double gained = event->Score() - before.Score;
    // a copy, since a server may change the prizes while the bar moves
    const std::vector<RwdData> rewards = event->progressRewards;
    std::vector<ItemInfo> collected;
    if (gained <= 0.0) co_return;
    panelProgress->ShowMilestone(event->league->name);
    for (auto index = static_cast<size_t>(before.Milestone); index < rewards.size(); ++index) {
        const RwdData& reward = rewards[index];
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
    co_await UIManager::UntilUncovered();
    panelProgress->HideMilestone();
}
