// Takes the player from the menu to a fight of the story, and from the map of any mode into the ring.
#pragma once

#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/StartedGame.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"
#include "screens/nodemap/PanelMenuNarration.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/story/PanelMenuStoryModeObject.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/PopupManager.h"

#include <climits>

namespace StoryRoad {

inline void Rest(float seconds = 1.0f) { UiPlayer::RunSeconds(seconds); }
inline const PanelMenuStory& Story() { return *Scenes::FindComponent<PanelMenuStory>(); }

inline void ToStory()
{
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Rest();
}

/// Whether the player is on the map with a team. After a finished episode, the next map is shown before there is one.
inline bool HasSetOut()
{
    return Story().State() == eMapStep::SELECT_NODE && !PanelMenuNodeSelect::Get()->buttonTeam->IsActive();
}

inline PanelMenuSquadSelectTeam& ToTeamBuilder()
{
    ToStory();
    if (Story().State() == eMapStep::SELECT_NODE)
        UiPlayer::Click(*PanelMenuNodeSelect::Get()->buttonTeam);
    else
        for (const auto* card : Story().Object().GetAllInChildren<PanelMenuStoryModeObject>())
            if (card->Index() == StoryModeProgressionData::mainStory) UiPlayer::Click(card->Object());
    Rest();
    // an episode with a single difficulty has no page on which to choose one
    if (Story().State() == eMapStep::SELECT_EPISODE) {
        UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
        Rest();
    }
    return *PanelMenuSquadSelectTeam::Get();
}

/// Goes to the map with the team as it is.
inline PanelMenuNodeSelect& ToMap()
{
    ToStory();
    if (!HasSetOut()) UiPlayer::Click(ToTeamBuilder(), "buttonSelectTeam");
    Rest(1.5f);
    return *PanelMenuNodeSelect::Get();
}

/// Puts a wrestler into the story's team, even one whom the game wouldn't propose.
inline void Choose(eCharacterNames name, int slot)
{
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX))
        if (owned->m_character->m_eNames == name)
            return PlayerData::Current()
                .m_teamSystem->GetTeam(eGameMode::STORY_MODE)
                ->SetCharacterForSlot(owned->m_character, slot);
}

/// Skips what is said before a fight.
inline void Listen()
{
    for (auto* narration = PanelMenuNarration::Get(); narration && narration->GetActive(); Rest(0.5f))
        narration->OnButton_Skip();
    Rest(2.0f); // waits until a new rival has been shown
}

/// Goes to a node, and through the dialogue there.
inline PanelMenuSquadSelect& Enter(int node)
{
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object());
    Rest(1.5f);
    Listen();
    return *PanelMenuSquadSelect::Get();
}

/// Completes the current node without a fight and without its animation.
inline void PassNode()
{
    const auto story = StoryModeProgressionData::Current();
    story->PassNode();
    story->ResetProgressionPrev();
    story->nodeProgress.reset();
}

/// Goes to the screen before a fight of the story: 0 is the only fight of the first episode, 1 to 3 are those of the
/// second.
inline PanelMenuSquadSelect& ToPrefight(int fight)
{
    if (fight > 0) PassNode();
    ToMap();
    for (int node = 1; node < fight; ++node) {
        PassNode();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest();
        ToMap();
    }
    return Enter(StoryModeProgressionData::Current()->m_currentNodeIndex);
}

/// Goes to the screen before a fight of the player's alliance. Only the best fighter is in the team, and has no health
/// left.
inline Team& ToPrefightOfAlliance(eGameMode mode)
{
    using enum UIManager::MenuState;
    UIManager::OnMenuUITransitionEvent(ALLIANCE);
    Rest();
    const auto story = StoryModeProgressionData::Current();
    PlayerData& player = PlayerData::Current();
    Team& team = *player.m_teamSystem->GetTeam(mode);
    team.SetCharacterForSlot(player.GetTopCharacters(1)[0]->m_character, 0);
    team.SetHealthForSlot(0.0f, 0);
    PanelMenuSquadSelect::Show(*UIManager::GetInstance()->GetMenuScreen(MenuScreens::Of(ALLIANCE)->layout),
                               {.mode = mode, .episode = story->Episode(), .node = story->PrepareNode(0)},
                               [](const auto&) {});
    Rest(1.5f);
    return team;
}

/// Goes into the ring from the screen before a fight.
inline void GoIntoRing(const PanelMenuSquadSelect& prefight)
{
    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    UiPlayer::Click(prefight, "buttonFight");
    for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(hasBegun);
}
inline void EndFight(bool isWon)
{
    const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
    isWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
    Rest();
}
inline void LeaveRing(UIManager::MenuState menu)
{
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(menu));
}
/// Goes into the ring, wins or loses, and comes back.
inline void FightFrom(const PanelMenuSquadSelect& prefight, bool isWon, UIManager::MenuState menu)
{
    ASSERT_NO_FATAL_FAILURE(GoIntoRing(prefight));
    EndFight(isWon);
    LeaveRing(menu);
}
inline void Fight(int node, bool isWon, UIManager::MenuState menu = UIManager::MenuState::STORY)
{
    FightFrom(Enter(node), isWon, menu);
}

/// Confirms the team, even if the game warns that it is weak.
inline void CommitTeam()
{
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(0.5f);
    if (const auto warning = PopupManager::GetInstance()->GetPopup<PanelPopupRatingMismatch>())
        UiPlayer::Click(*warning, "buttonRight");
    Rest(1.5f);
}

/// Closes the popups after a match one by one: rewards, a new level, and the modes that have opened.
inline void CloseAll()
{
    Rest(3.0f);
    for (int popups = 0; popups < 12; ++popups) {
        Rest(2.0f);
        if (popups > 3 && !PopupManager::GetInstance()->GetPopupActive()) break;
        PopupManager::GetInstance()->DeactivatePopup();
    }
    Rest(2.0f);
}

}
