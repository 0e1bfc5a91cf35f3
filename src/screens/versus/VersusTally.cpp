// Back from the ring: the player's numbers as they were, and what the fight has made of them.
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "modes/versus/VersusMode.h"
#include "player/progress/PlayerProgressionData.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusMatchObject.h"
#include "screens/versus/PanelMenuVersusProgress.h"
#include "screens/versus/PanelMenuVersusStatObject.h"

static const PvPStatsData::Record& Record()
{
    return PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Of(VersusMode::Current().Mode);
}

/// As they were before a win that he hasn't been shown yet.
void PanelMenuVersus::LoadStats()
{
    const VersusMode& played = VersusMode::Current();
    const PvPStatsData::Record& record = Record();
    const int unshown = played.ModeProgress.value_or(false) ? 1 : 0;
    const VersusProgressDisplay& before = played.Progress;
    const int64_t respect = record.RespectPoints - (unshown ? played.ModePoints : 0);
    m_stats[0]->EnableStat(Texts::Get("k_VS_STAT_RESPECT"), std::to_string(respect));
    m_stats[1]->EnableStat(Texts::Get("k_VS_STAT_WINBEST"),
                           std::to_string(unshown ? before.WinStreakBest : record.HighestWinstreak));
    m_stats[2]->EnableStat(Texts::Get("k_VS_STAT_WINSTREAK"),
                           std::to_string(unshown ? before.WinStreak : record.Winstreak));
    m_stats[3]->EnableStat(Texts::Get("k_VS_STAT_WINRATE"),
                           PanelMenuVersusMatchObject::WinRate(record.WinCount - unshown, record.LoseCount));
    gridStats->Reposition();
}

Routine PanelMenuVersus::DelayedVersusProgress()
{
    co_await Until([] { return !PanelMenuMapMode::IsCovered(); });
    if (VersusMode::Current().ModeProgress.value_or(false)) co_await TallyProgress();
    VersusMode::Current().ModeProgress.reset();
}

Routine PanelMenuVersus::TallyProgress()
{
    const VersusMode& played = VersusMode::Current();
    const PvPStatsData::Record record = Record();
    panelProgress->Celebrate();
    co_await Seconds(0.5f);
    co_await panelProgress->DelayedTallyStat(m_stats[0], "+" + std::to_string(played.ModePoints),
                                             std::to_string(record.RespectPoints));
    if (played.Progress.WinStreakBest < record.HighestWinstreak)
        co_await panelProgress->DelayedTallyStat(m_stats[1], "", std::to_string(record.HighestWinstreak));
    co_await panelProgress->DelayedTallyStat(m_stats[2], "", std::to_string(record.Winstreak));
    co_await panelProgress->DelayedTallyStat(m_stats[3], "",
                                             PanelMenuVersusMatchObject::WinRate(record.WinCount, record.LoseCount));
    panelProgress->ShowButtons();
}
