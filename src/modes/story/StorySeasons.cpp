// The main story's seasons: who may become their rivals, and those that nobody has written.
#include "fight/episodes/EpisodeData.h"
#include "modes/story/StoryModeProgressionData.h"

#include <algorithm>

// At rest: seasons after the written ones. Until they are made, the last one is told again.
void StoryModeProgressionData::OpenSeason()
{
    if (!GetSeasonData(m_currentSeasonIndex)) {
        m_currentSeasonIndex = m_story->Count() - 1;
        CurrentSeason().InitFromSO(*m_story->GetSeason(m_currentSeasonIndex));
    }
    CurrentSeason().SetStatus(eStatus::UNLOCKED);
    m_currentSeasonLength = static_cast<int>(CurrentSeason().m_episodes.size());
}

void StoryModeProgressionData::LoadNewEpisode() {}

// At rest: the choice of rivals.
void StoryModeProgressionData::AssignRivalForNewSeason(int) {}
