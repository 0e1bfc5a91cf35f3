#include "ui/home/PanelMenuIntro.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuIntro);

void PanelMenuIntro::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTouch, &PanelMenuIntro::OnButton_Skip, &PanelMenuIntro::DelayedTapToStart);
}

void PanelMenuIntro::PrepareEnablePanel(bool)
{
    constexpr float untilTap = 0.5f;
    labelTouch->SetActive(false);
    CallLater("DelayedTapToStart", untilTap);
    ShowFighters();
}

/// The player's best one against somebody else.
void PanelMenuIntro::ShowFighters()
{
    constexpr auto view = MenuManager::CameraState::INTRO;
    const SquadInfo falcon{eCharacterNames::Falcon, eRarity::STAR_3}, titan{eCharacterNames::Titan, eRarity::STAR_3};
    const GameManager* game = GameManager::m_instance;
    SquadInfo best = game && game->m_playerData ? game->m_playerData->m_bestCharacter : falcon;
    if (best.ID == eCharacterNames{}) best = falcon;
    MenuManager::OnUnitPlayerPreviewEvent(best, view);
    MenuManager::OnUnitOpponentPreviewEvent(best.ID == titan.ID ? falcon : titan, view);
    MenuManager::OnCameraTransitionEvent(view);
}

void PanelMenuIntro::DelayedTapToStart() { labelTouch->SetActive(true); }

void PanelMenuIntro::OnButton_Skip()
{
    if (GetInTransition()) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Confirm");
    UIManager::SetIntroComplete(true);
    PanelConnecting::OnDisplayConnectEvent({});
}
