#include "fight/hud/PanelGamePauseNew.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "ui/framework/UIManager.h"

void PanelGamePauseNew::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelSFX, &PanelGamePauseNew::OnButton_Resume, &PanelGamePauseNew::OnButton_Menu,
            &PanelGamePauseNew::OnButton_ToggleSFX);
}

void PanelGamePauseNew::PrepareEnablePanel(bool)
{
    labelSFX->SetText(Texts::Get(KRN::GetSoundFXVolume() > 0.0f ? "k_PAUSE_SOUND_ON" : "k_PAUSE_SOUND_OFF"));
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
    KRN::SetSoundFX(KRN::GetSoundFXVolume() <= 0.0f);
    PrepareEnablePanel(true);
}
