#include "screens/home/PanelMenuEula.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/tweens/Tweens.h"
#include "screens/home/PanelPopupEula.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuEula);

void PanelMenuEula::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, m_ContinueBtn, objCurtain, &PanelMenuEula::OnButton_Read, &PanelMenuEula::OnButton_Accept);
}

void PanelMenuEula::PrepareEnablePanel(bool)
{
    if (Scenes::Exists("Arena")) StartRoutine(RaiseCurtain());
}

Routine PanelMenuEula::RaiseCurtain()
{
    constexpr float seconds = 0.6f;
    const auto arena = Scenes::Load("Arena", LoadMode::Additive);
    co_await Until([arena] { return arena->isDone; });
    if (!arena->hasFailed) TweenAlpha::Begin(*objCurtain, seconds, 0.0f, {.ease = Ease::InOut});
}

void PanelMenuEula::OnButton_Read()
{
    if (GetInTransition()) return;
    Popups::Ask<PanelPopupEula>("ok",
                                [panel = Ref(this)](const std::string&, PopupButtonClick click, PopUpBase* terms) {
                                    if (click != PopupButtonClick::RightButtonClick) return;
                                    terms->ClosePopup(true);
                                    if (panel) panel->OnButton_Accept();
                                });
}

void PanelMenuEula::OnButton_Accept()
{
    if (GetInTransition()) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Confirm");
    m_ContinueBtn->SetActive(false);
    StartRoutine(DelayedDestroy());
}

Routine PanelMenuEula::DelayedDestroy()
{
    constexpr float seconds = 0.5f;
    co_await Seconds(seconds);
    UIManager::SetIntroComplete(true); // accepting the terms counts as the touch that the title screen waits for
    PlayerPrefsManager::SetInt("EulaAccepted", 1);
    Reports::Record("OnEULA_Accept");
    if (UIManager* manager = UIManager::GetInstance()) manager->ShowLoading();
    co_await Seconds(seconds);
    Object().Destroy();
}
