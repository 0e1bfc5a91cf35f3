// The way from the menu to a fight of the story, as the player goes it.
#pragma once

#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "modes/story/StoryModeProgressionData.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"
#include "screens/nodemap/PanelMenuNarration.h"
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
    for (const auto* card : Story().Object().GetAllInChildren<PanelMenuStoryModeObject>())
        if (card->Index() == StoryModeProgressionData::mainStory) UiPlayer::Click(card->Object());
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

/// To what is said before a fight.
inline void Listen()
{
    for (auto* narration = PanelMenuNarration::Get(); narration && narration->GetActive(); Rest(0.5f))
        narration->OnButton_Skip();
    Rest();
}

/// He goes to a node, and hears what is said there.
inline PanelMenuSquadSelect& Enter(int node)
{
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object());
    Rest(1.5f);
    Listen();
    return *PanelMenuSquadSelect::Get();
}

/// As if the player had been there before.
inline void PassNode()
{
    const auto story = StoryModeProgressionData::Current();
    story->PassNode();
    story->ResetProgressionPrev();
    MapProgression::nodeProgress = false;
}

/// The first episode has one fight, the second two.
inline PanelMenuSquadSelect& ToPrefight(int fight)
{
    if (fight > 0) PassNode();
    ToMap();
    if (fight > 1) {
        PassNode();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest();
        ToMap();
    }
    return Enter(StoryModeProgressionData::Current()->m_currentNodeIndex);
}

}
