#include "ui/framework/UIManager.h"

#include "core/audio/AudioManager.h"
#include "core/helpers/BootTimeline.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Button.h"
#include "game/GameManager.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/UITheme.h"

#include <cmath>

void UIManager::Describe(Fields& f)
{
    MEMBERS(f, _pnlGameInput, _pnlGamePlayer, _pnlGameSpecial, _pnlGameNotification, _pnlGamePause, _pnlGameQTE,
            _pnlGameResults, _pnlGameResultsOld, _pnlGameMultiplayerResults, _pnlGameCheats);
    MEMBERS(f, _pnlMenuBackground, _pnlMenuPlayer, _pnlMenuNavigation, _pnlMenuSubNavigation, _pnlMenuEula);
    MEMBERS(f, _pnlLoading, _pnlConnect, _pnlBlocker, _pnlPopupHandler, _pnlTutorial, _pnlTutorialProgress, _pnlTooltip,
            _pnlPlayerBubble, _pnlNotification, _pnlNotificationText);
    SKIPPED(f, m_menuScreens, m_menuScreen, m_over, m_timesClosed, m_listening);
}

void UIManager::OnCreated()
{
    if (_instance && !(_instance == this)) return Object().Destroy();
    _instance = this;
    _loaded = false;
    Scenes::KeepAcrossLoads(Object());
    m_listening.Add(OnMenuUITransitionEvent, this, &UIManager::OnMenuUITransition);
    m_listening.Add(OnMenuUITransitionEventForgetPrevState, this, &UIManager::OnMenuUITransitionForgetPrevState);
    m_listening.Add(OnGameUITransitionEvent, this, &UIManager::OnGameUITransition);
    m_listening.Add(OnMenuShowToastEvent, this, &UIManager::OnMenuShowToast);
    m_listening.Add(OnMenuQuitPopupEvent, this, &UIManager::OnMenuQuitPopup);
    m_listening.Add(Scenes::Loaded(), this, &UIManager::OnLevelLoad);
    m_listening.Add(Button::Sounded, this,
                    [](const std::string& sound) { AudioManager::Instance().PlayAudio(eAudioSource::UI, sound); });
}

void UIManager::OnStarted() { StartRoutine(DelayedStart()); }

Routine UIManager::DelayedStart()
{
    co_await Until([] { return GameManager::m_state != eGameState::NULL_; });
    if (!_firstLoad) OnLevelLoadUI(GameManager::m_state);
}

void UIManager::Reset()
{
    _introComplete = _initializationComplete = _firstLoad = false;
    if (!_instance) return;
    _instance->StopAllRoutines();
    _instance->ForceUnloadPanels();
    _instance->StartRoutine(_instance->DelayedStart());
}

// --- The theme

void UIManager::ResetTheme(bool refresh)
{
    if (auto config = Resources::Load<UIConfig>(UIConfig::ASSET_PATH))
        _theme = {config, ChooseTheme ? &ChooseTheme(*config) : &config->ThemeDefault};
    if (refresh) RefreshTheme();
}

void UIManager::RefreshTheme()
{
    RefreshTheme(UiRoot::Get().Object());
    if (auto* loading = _theme && _pnlLoading ? _pnlLoading->Object().Get<PanelLoading>() : nullptr)
        loading->SetThemeTexture(_theme->TextureLoading);
}

void UIManager::RefreshTheme(SceneObject& obj)
{
    if (!_theme) return;
    for (UIThemeColor* follower : obj.GetAllInChildren<UIThemeColor>(true)) follower->Refresh(*_theme);
}

// --- Measures

Vec4 UIManager::GetRelativeBounds()
{
    float width = UiRoot::Width(), height = UiRoot::Height;
    return {-width / 2, height / 2, width / 2, -height / 2};
}

Vec4 UIManager::GetRelativeSize() { return {std::nearbyint(UiRoot::Width()), std::nearbyint(UiRoot::Height), 0, 0}; }

bool UIManager::GetLowWidth()
{
    constexpr float lowWidth = 1500.0f;
    return GetRelativeSize().x <= lowWidth;
}

float UIManager::ScaleToFit(float width) { return std::min(1.0f, GetRelativeSize().x / width); }

bool UIManager::GetResolutionX() { return Screen::Aspect() > 2.0f; }

// --- From scene to scene

void UIManager::LoadLevel(const std::string& level)
{
    _state = UIState::LOAD;
    _firstLoad = true;
    StopAllRoutines();
    StartRoutine(ChangeScene(level));
}

Routine UIManager::ChangeScene(std::string level)
{
    co_await EndOfFrame();
    ShowLoading();
    co_await EndOfFrame();
    UnloadPanels(false);
    co_await NextFrame();
    co_await EndOfFrame();
    Scenes::Load(level);
}

void UIManager::UnloadPanels(bool withPersistent)
{
    SceneObject& parent = UiRoot::Get().Object();
    for (int i = parent.ChildCount(); i-- > 0;) {
        SceneObject& child = parent.Child(i);
        if (!withPersistent && child.Tag() == "Persistent") continue;
        if (auto* panel = child.Get<PanelBase>()) panel->DestroyPanelBase(true);
        child.Destroy();
    }
}

void UIManager::ForceUnloadPanels() { UnloadPanels(true); }

void UIManager::OnLevelLoad(Scene&, LoadMode mode)
{
    if (mode == LoadMode::Single && _firstLoad) OnLevelLoadUI(GameManager::m_state);
}

void UIManager::OnLevelLoadUI(eGameState index)
{
    if (!std::exchange(_firstLoad, true)) {
        BootTimeline::Mark("loading_screen:show_start");
        ShowLoading();
        BootTimeline::Mark("loading_screen:shown");
    }
    _loaded = false;
    if (index == eGameState::INTRO) StartRoutine(DelayedLoadIntro());
    if (index == eGameState::INITIALIZATION) StartRoutine(DelayedLoadInitialization());
    if (index == eGameState::MENU) StartRoutine(DelayedLoadMenu());
    if (index == eGameState::GAME) StartRoutine(DelayedLoadHUD());
}
