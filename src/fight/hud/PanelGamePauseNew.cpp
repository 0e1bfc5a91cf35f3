#include "fight/hud/PanelGamePauseNew.h"

#include "core/audio/AudioMutes.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/PanelGamePauseTeamObject.h"
#include "fight/teams/TagManager.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"

using AudioMutes::Kind;

namespace {

void ShowTeam(Grid& row, const TagTeam* team)
{
    int index = 0;
    for (PanelGamePauseTeamObject* member : row.Object().GetAllInChildren<PanelGamePauseTeamObject>(true))
        member->EnableTeam(team ? team->GetPlayerDetails(index++).Get() : nullptr);
    row.Reposition();
}

/// Hidden where there is nothing to say.
void ShowRule(SceneObject& section, Label& title, Label& text, const std::string& name, const std::string& info)
{
    section.SetActive(!name.empty());
    title.SetText(name);
    text.SetText(info);
}

void Switch(Kind kind) { AudioMutes::Mute(kind, !AudioMutes::IsMuted(kind)); }

}

void PanelGamePauseNew::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, gridPlayers, gridOpponents, objFight, labelFightTitle, labelFightDesc, objMatch, labelMatchTitle,
            labelMatchDesc, labelSFX, labelCommentary);
    MEMBERS(f, &PanelGamePauseNew::OnButton_Resume, &PanelGamePauseNew::OnButton_Menu,
            &PanelGamePauseNew::OnButton_ToggleSFX, &PanelGamePauseNew::OnButton_ToggleCommentary);
}

void PanelGamePauseNew::PrepareEnablePanel(bool)
{
    InitTeam();
    InitMatch();
    LoadOptions();
}

void PanelGamePauseNew::InitTeam()
{
    const bool isFight = GameManager::m_instance && GameManager::m_instance->m_tagManager;
    ShowTeam(*gridPlayers, isFight ? TagManager::Current().m_playerTagTeam.Get() : nullptr);
    ShowTeam(*gridOpponents, isFight ? TagManager::Current().m_opponentTagTeam.Get() : nullptr);
}

void PanelGamePauseNew::InitMatch()
{
    const FightBase rules = GameManager::CurrentFight() ? *GameManager::CurrentFight() : FightBase();
    ShowRule(*objFight, *labelFightTitle, *labelFightDesc, GameTexts::GetMatchFightName(rules.m_fightType),
             GameTexts::GetMatchFightInfo(rules.m_fightType));
    ShowRule(*objMatch, *labelMatchTitle, *labelMatchDesc, GameTexts::GetMatchTypeName(rules.m_matchType),
             GameTexts::GetMatchTypeInfo(rules.m_matchType));
}

void PanelGamePauseNew::LoadOptions()
{
    labelSFX->SetText(Texts::Get(AudioMutes::IsMuted(Kind::Effects) ? "k_PAUSE_SOUND_OFF" : "k_PAUSE_SOUND_ON"));
    labelCommentary->SetText(
        Texts::Get(AudioMutes::IsMuted(Kind::Commentary) ? "k_PAUSE_COMMENTARY_OFF" : "k_PAUSE_COMMENTARY_ON"));
}

void PanelGamePauseNew::OnButton_Resume()
{
    if (GetInTransition()) return;
    UIManager::OnGameUITransitionEvent(UIManager::GetStateGamePrev());
    KRN::PauseGame(false);
    if (LevelManager::_instance) LevelManager::_instance->m_fightQuit = false;
}

void PanelGamePauseNew::OnButton_Menu()
{
    if (GetInTransition()) return;
    if (LevelManager::_instance) LevelManager::_instance->m_fightQuit = true;
    KRN::PauseGame(false);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
}

void PanelGamePauseNew::OnButton_ToggleSFX()
{
    Switch(Kind::Effects);
    LoadOptions();
}

void PanelGamePauseNew::OnButton_ToggleCommentary()
{
    Switch(Kind::Commentary);
    LoadOptions();
}
