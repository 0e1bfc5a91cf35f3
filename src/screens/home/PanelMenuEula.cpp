#include "screens/home/PanelMenuEula.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/tweens/Tweens.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/UIManager.h"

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
    PanelPopupOk::OpenLong(Texts::Get("k_EULA_TITLE"), Texts::Get("k_EULA_TEXT"));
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
    UIManager::SetIntroComplete(true); // that was the touch
    PlayerPrefsManager::SetInt("EulaAccepted", 1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ShowLoading();
    co_await Seconds(seconds);
    Object().Destroy();
}
