// The way from the menu to a fight of the story, as the player goes it.
#pragma once

#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "modes/story/StoryModeProgressionData.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/story/PanelMenuStoryModeObject.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"

namespace StoryRoad {

inline void Rest(float seconds = 1.0f) { UiPlayer::RunSeconds(seconds); }
inline const PanelMenuStory& Story() { return *Scenes::FindComponent<PanelMenuStory>(); }

inline void ToStory()
{
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Rest();
}

inline PanelMenuSquadSelectTeam& ToTeamBuilder()
{
    ToStory();
    UiPlayer::Click(Story().Object().GetInChildren<PanelMenuStoryModeObject>()->Object());
    Rest();
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest();
    return *PanelMenuSquadSelectTeam::Get();
}

/// With whoever is in the team.
inline PanelMenuNodeSelect& ToMap()
{
    ToStory();
    if (Story().State() != eStoryState::SELECT_NODE) UiPlayer::Click(ToTeamBuilder(), "buttonSelectTeam");
    Rest(1.5f);
    return *PanelMenuNodeSelect::Get();
}

/// Those before it are behind him already.
inline PanelMenuSquadSelect& ToPrefight(int node)
{
    ToMap();
    const auto story = StoryModeProgressionData::Current();
    while (story->m_currentNodeIndex < node) story->PassNode();
    MapProgression::nodeProgress = false;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    const PanelMenuNodeSelect& map = ToMap();
    UiPlayer::Click(map.GetNodeObject(node)->objButton->Object());
    Rest(1.5f);
    return *PanelMenuSquadSelect::Get();
}

}
