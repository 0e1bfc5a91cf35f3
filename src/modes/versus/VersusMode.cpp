#include "modes/versus/VersusMode.h"

#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/versus/TagEvent.h"
#include "player/progress/PlayerProgressionData.h"

#include <algorithm>

VersusMode& VersusMode::Current()
{
    static VersusMode& none = *new VersusMode;
    auto* mode = GameManager::Manager<VersusMode>();
    return mode ? *mode : none;
}

static const PvPProgressionData& Versus() { return PlayerProgressionData::Current().m_PvPProgressionData; }

EventSpecificData VersusMode::EventRecord() const
{
    const EventSpecificData* record =
        ModeEvent ? Versus().m_EventSpecificDataHandler.GetEventSpecificData(ModeEvent->league->id) : nullptr;
    return record ? *record : EventSpecificData();
}

eVersusMode VersusMode::ClearModeSelection()
{
    Current().ModeProgress.reset();
    return std::exchange(Current().Mode, eVersusMode::NONE);
}

std::shared_ptr<EventData> VersusMode::Season()
{
    const EventManager::Events seasons =
        EventManager::Current().GetEvents(eGameMode::PVP_SEASONS, QV_LeagueStatus::Started);
    return seasons.empty() ? nullptr : seasons.front();
}

VersusProgressDisplay::Standing VersusProgressDisplay::Standing::Of(const EventData* event)
{
    if (!event) return {};
    const int rewards = static_cast<int>(event->progressRewards.size());
    return {.Milestone = std::clamp(event->progressRewardIndex + 1, 0, rewards),
            .Score = std::max(event->Score(), 0.0),
            .Complete = rewards > 0 && event->progressRewardIndex + 1 >= rewards};
}

void VersusMode::InitProgress()
{
    const PvPStatsData::Record& record = Versus().m_PvPStatsData.Of(Mode);
    Progress = {.WinStreakBest = record.HighestWinstreak, .WinStreak = record.Winstreak};
    if (ModeEvent) {
        const EventSpecificData data = EventRecord();
        Progress.WinStreakBest = data.m_BestWinSteak;
        Progress.WinStreak = data.m_Winsteak;
        Progress.Multiplier =
            TagEvent(*ModeEvent).GetMutiplierforTag(data.m_Winsteak, data.m_IsDeathSquad == 1).Multiplier;
    }
    Progress.Event = VersusProgressDisplay::Standing::Of(ModeEvent.get());
    Progress.Season = VersusProgressDisplay::Standing::Of(Season().get());
}
