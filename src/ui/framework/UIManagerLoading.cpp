// The panels of each state of the game, and how they are loaded.
#include "core/audio/AudioManager.h"
#include "core/helpers/BootTimeline.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "game/GameManager.h"
#include "services/analytics/Consent.h"
#include "services/analytics/Reports.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/assetpacks/QVAssetOnDemand.h"
#include "services/platform/QVNativeShortcutIconUtil.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/Guide.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/popups/PanelPopupConsent.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <optional>

/// Returns the path of a panel's template.
std::string UIManager::TemplateOf(Panel panel)
{
    struct Place
    {
        Panel panel;
        std::string_view path;
    };
    static const Place places[] = {
        {&UIManager::_pnlGameInput, "Game/PanelGameInput"},
        {&UIManager::_pnlGamePlayer, "Game/PanelGamePlayer"},
        {&UIManager::_pnlGameSpecial, "Game/PanelGameSpecial"},
        {&UIManager::_pnlGameNotification, "Game/PanelGameNotification"},
        {&UIManager::_pnlGamePause, "Game/PanelGamePauseNew"},
        {&UIManager::_pnlGameQTE, "Game/PanelGameQTE"},
        {&UIManager::_pnlGameResults, "Game/PanelGameResults"},
        {&UIManager::_pnlGameResultsOld, "Game/PanelGameResultsOld"},
        // At rest: matches between two devices with a results screen of their own; now, they use the ordinary one.
        {&UIManager::_pnlGameMultiplayerResults, "Game/PanelGameMultiplayerResults"},
        {&UIManager::_pnlMenuBackground, "Menu/PanelMenuBackground"},
        {&UIManager::_pnlMenuPlayer, "Menu/PanelMenuPlayer"},
        {&UIManager::_pnlMenuNavigation, "Menu/PanelMenuNavigation"},
        {&UIManager::_pnlMenuSubNavigation, "Menu/PanelMenuSubNavigation"},
        {&UIManager::_pnlMenuEula, "Menu/PanelMenuEula"},
        {&UIManager::_pnlLoading, "PanelLoading"},
        {&UIManager::_pnlConnect, "PanelConnect"},
        {&UIManager::_pnlBlocker, "PanelBlocker"},
        {&UIManager::_pnlPopupHandler, "PanelPromotionPopupHandler"},
        {&UIManager::_pnlTutorial, "PanelTutorial"},
        {&UIManager::_pnlTutorialProgress, "PanelTutorialProgress"},
        {&UIManager::_pnlTooltip, "PanelTooltip"},
        {&UIManager::_pnlPlayerBubble, "PanelPlayerBubble"},
        {&UIManager::_pnlNotification, "PanelNotification"},
        {&UIManager::_pnlNotificationText, "PanelNotificationText"},
    };
    const Place* place = std::ranges::find(places, panel, &Place::panel);
    return place == std::end(places) ? std::string() : "03_UI_Assets/Prefabs/" + std::string(place->path);
}

PanelBase* UIManager::LoadPanel(const std::string& path, SceneObject& parent)
{
    if (!Templates::Exists(path)) return nullptr; // null if the screen has no template
    Ref<SceneObject> made = Templates::Make(path, parent);
    PanelBase* panel = made ? made->Get<PanelBase>() : nullptr;
    if (panel) panel->Initialize(true);
    return panel;
}

void UIManager::Load(std::initializer_list<Panel> panels)
{
    for (Panel panel : panels)
        if (!(this->*panel)) this->*panel = LoadPanel(TemplateOf(panel), UiRoot::Get().Object());
}

PanelBase* UIManager::GetMenuScreen(const std::string& layout) const
{
    auto found = m_menuScreens.find(layout);
    return found == m_menuScreens.end() ? nullptr : found->second.Get();
}

PanelBase* UIManager::GetMenuScreen() const { return m_menuScreen.Get(); }

void UIManager::MakeMenuScreen(const std::string& layout)
{
    Ref<PanelBase>& screen = m_menuScreens[layout];
    if (!screen) screen = LoadPanel("03_UI_Assets/Prefabs/Menu/" + layout, UiRoot::Get().Object());
}

void UIManager::UseMenuScreen(const std::string& layout, std::function<void(PanelBase&)> use)
{
    if (PanelBase* screen = GetMenuScreen(layout)) return use(*screen);
    StartRoutine(DelayedUseMenuScreen(layout, std::move(use)));
}

/// Creates a screen in the next frame. If a fight begins to load before that, the screen isn't created, so that nothing
/// covers the ring.
Routine UIManager::DelayedUseMenuScreen(std::string layout, std::function<void(PanelBase&)> use)
{
    const PanelConnecting::Waiting waits({});
    co_await NextFrame();
    MakeMenuScreen(layout);
    if (PanelBase* screen = GetMenuScreen(layout)) use(*screen);
}

void UIManager::ShowLoading()
{
    if (_pnlLoading) _pnlLoading->Enable(true);
}
void UIManager::HideLoading()
{
    if (_pnlLoading) _pnlLoading->Disable(true);
}
bool UIManager::IsCovered()
{
    const UIManager* screens = GetInstance();
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    const bool isLoading = screens && screens->_pnlLoading && screens->_pnlLoading->GetActive();
    return isLoading || (popups && popups->GetPopupActive());
}
Until UIManager::UntilUncovered()
{
    return Until([] { return !IsCovered(); });
}

void UIManager::Enter(UIState state)
{
    _state = state;
    _stateMenu = MenuState::NULL_;
    _wayBack.clear();
    _stateGame = GameState::NULL_;
    _loaded = true;
}

Routine UIManager::DelayedLoadIntro()
{
    co_await NextFrame();
    Load({&UIManager::_pnlLoading, &UIManager::_pnlConnect, &UIManager::_pnlBlocker, &UIManager::_pnlPopupHandler,
          &UIManager::_pnlNotificationText});
    BootTimeline::Mark("intro_ui_loaded");
    Enter(UIState::INTRO);
}

/// Asks the player once whether data about them may leave the device, and only if there is a service that would send
/// some.
static Routine AskForConsent()
{
    if (!Consent::isNeeded || Consent::Get() != Consent::Answer::None) co_return;
    if (!Popups::Open<PanelPopupConsent>()) co_return;
    co_await Until([] { return Consent::Get() != Consent::Answer::None; });
    BootTimeline::Mark("ads_consent_done");
}

/// Lets the player download newer content before the menu is loaded, if a server has any.
static Routine LoadContent(UIManager& screens)
{
    if (!QVAssetOnDemand::HasAddress()) co_return;
    BootTimeline::Mark("assetpack:check_start");
    const std::shared_ptr<QVAsyncHandler> packs = QVAssetOnDemand::IsAllAssetPacksDownloaded();
    co_await Until([packs] { return packs->IsDone(); });
    BootTimeline::Mark(packs->IsAllAssetDownloaded ? "assetpack:check_done downloaded=True"
                                                   : "assetpack:check_done downloaded=False");
    if (packs->IsAllAssetDownloaded) co_return;
    Ref<PanelBase> screen =
        screens.LoadPanel("03_UI_Assets/Prefabs/Menu/PanelMenuDownloadAddressable", UiRoot::Get().Object());
    if (!screen) co_return;
    screen->Enable(true);
    screens.HideLoading();
    co_await Until([screen] { return !screen || !screen->GetActive(); });
    screens.ShowLoading();
    if (screen) screen->Object().Destroy();
    BootTimeline::Mark("asset_pack_gate_done");
}

/// Leads from the terms of use to the menu, as soon as the login knows the player.
Routine UIManager::DelayedLoadInitialization()
{
    auto isAccepted = [] { return PlayerPrefsManager::GetInt("EulaAccepted") != 0; };
    co_await NextFrame();
    PanelLoading::Progress = 0.75f;
    Enter(UIState::INITIALIZATION);
    if (!isAccepted()) Load({&UIManager::_pnlMenuEula});
    if (_pnlMenuEula) {
        _pnlMenuEula->Enable(true);
        HideLoading(); // the loading screen would hide the terms, which the player has to accept
        co_await Until(isAccepted);
    }
    co_await AskForConsent();
    co_await Until([] { return _initializationComplete; });
    co_await LoadContent(*this);
    if (AssetPackBackupManager::MountChanges() && GameManager::m_instance) {
        GameManager::m_instance->RelaunchGame();
        co_return;
    }
    ResetTheme(false);
    if (Guide::current && Guide::current->LeadsIntoRing()) {
        // after this fight, the player comes to the menu for the first time, but shouldn't see the title screen then
        _introComplete = true;
        co_return;
    }
    if (GameManager* game = GameManager::m_instance) game->AttemptChangeState(eGameState::MENU, false);
}

/// Plays the introduction of the menu's music, then the music itself.
Routine UIManager::DelayedUpdateMusic()
{
    const bool isBack = GameManager::m_statePrev == eGameState::GAME;
    AudioManager::Instance().PlayAudio(eAudioSource::MUSIC, isBack ? "Menu_Music_Transition" : "Menu_Music_Intro");
    co_await Until([] { return !AudioManager::Instance().IsPlaying(eAudioSource::MUSIC); });
    AudioManager::Instance().PlayMusicInit(true);
    AdaptMusic();
}

/// Returns the screen of the mode whose shortcut the player has used to start the game. Absent if there was none, for
/// later calls, and for players who are still being led through the game.
static std::optional<UIManager::MenuState> ModeOfShortcut()
{
    std::string id = QVNativeShortcutIconUtil::GetShortcutIconLaunchValue();
    QVNativeShortcutIconUtil::ResetShortcutIconLaunchValue();
    if (Guide::current && Guide::current->LeadsOn()) return std::nullopt;
    id = id.substr(id.rfind('.') + 1);
    const bool isKnown = std::ranges::count(QVNativeShortcutIconUtil::modes, id) > 0;
    return isKnown ? EnumFrom<UIManager::MenuState>(id) : std::nullopt;
}

/// Loads the menu over several frames, so that the loading screen keeps moving.
Routine UIManager::DelayedLoadMenu()
{
    const std::optional<MenuState> wanted = ModeOfShortcut();
    // a player who has started the game by a shortcut to one of its modes doesn't see the title screen
    if (wanted) _introComplete = true;
    const MenuScreens::Row* intro = _introComplete ? nullptr : MenuScreens::Of(MenuState::INTRO_TOUCH);
    PanelLoading::Progress = 0.9f;
    if (intro) MakeMenuScreen(intro->layout);
    Load({&UIManager::_pnlMenuBackground, &UIManager::_pnlMenuPlayer, &UIManager::_pnlMenuNavigation,
          &UIManager::_pnlMenuSubNavigation});
    co_await NextFrame();
    for (const MenuScreens::Row& row : MenuScreens::All()) {
        if (!row.isMadeWithMenu) continue;
        MakeMenuScreen(row.layout);
        BootTimeline::Mark("menu:" + row.layout + "_loaded");
        co_await NextFrame();
    }
    Load({&UIManager::_pnlLoading, &UIManager::_pnlConnect, &UIManager::_pnlBlocker, &UIManager::_pnlPopupHandler,
          &UIManager::_pnlTutorial, &UIManager::_pnlTutorialProgress, &UIManager::_pnlTooltip,
          &UIManager::_pnlPlayerBubble, &UIManager::_pnlNotification, &UIManager::_pnlNotificationText});
    co_await NextFrame();
    Enter(UIState::MENU);
    AudioManager::Instance().PauseAudio(false);
    for (const char* sounds : {"Audio_Menu", "Audio_UI_Commentary"}) AudioManager::Instance().LoadAudioGroups(sounds);
    StartRoutine(DelayedUpdateMusic());
    BootTimeline::Mark("menu_panels_loaded");
    PanelLoading::Progress = 1.0f;
    if (Scenes::Exists("_MenuBackground")) {
        auto background = Scenes::Load("_MenuBackground", LoadMode::Additive);
        co_await Until([background] { return background->isDone; });
        BootTimeline::Mark("menu_background_loaded");
    }
    if (intro) {
        OnMenuUITransition(MenuState::INTRO_TOUCH);
        // the loading screen is hidden now, since it would receive the touches that are meant for the title screen
        HideLoading();
        BootTimeline::Mark("title_tappable");
        AssetPackBackupManager::SetOnTrial(false);
        co_await Until([] { return _introComplete; });
        AssetPackBackupManager::SetOnTrial(true);
        ResetTheme(true);
        OnMenuUITransition(MenuState::INTRO);
        co_await Seconds(0.5f);
    }
    const MenuState first = wanted.value_or(FirstScreen());
    // raises an event, so that the bar at the menu's lower edge highlights the screen's button, too
    OnMenuUITransitionEvent(CanShow(first) ? first : MenuState::HOME);
    co_await NextFrame();
    HideLoading();
    RefreshTheme();
    BootTimeline::Complete("menu_tappable");
    AssetPackBackupManager::SetOnTrial(false);
    if (static bool isFirst = true; std::exchange(isFirst, false)) {
        Reports::Record("PlayerQualitySettings");
        Reports::Record("PlayerSummarySnapShot");
    }
}

/// Returns the first screen that the menu shows; after a fight, the one of the fight's mode.
UIManager::MenuState UIManager::FirstScreen()
{
    switch (GameManager::Mode()) {
    case eGameMode::STORY_MODE:
        return MenuState::STORY;
    case eGameMode::PVE_EVENT:
    case eGameMode::ROAD_TO_GLORY:
    case eGameMode::CAMPAIGN_EVENT:
        return MenuState::EVENTS;
    case eGameMode::PVP_EVENT:
        return MenuState::VERSUS;
    case eGameMode::PVP_RIVAL:
        return MenuState::RIVALS;
    case eGameMode::ALLIANCE_EVENT:
    case eGameMode::ALLIANCE_WAR:
        return MenuState::ALLIANCE;
    case eGameMode::VEXHOLD:
        return MenuState::VEXHOLD;
    case eGameMode::TRAINING:
        return MenuState::OBJECTIVES;
    case eGameMode::LOCAL_MULTIPLAYER:
        return MenuState::LOCAL_MULTIPLAYER;
    default:
        return MenuState::HOME;
    }
}

Routine UIManager::DelayedLoadHUD()
{
    Load({&UIManager::_pnlGameInput, &UIManager::_pnlGamePlayer, &UIManager::_pnlGameSpecial,
          &UIManager::_pnlGameNotification, &UIManager::_pnlGamePause, &UIManager::_pnlGameQTE,
          &UIManager::_pnlGameResults, &UIManager::_pnlGameResultsOld, &UIManager::_pnlGameMultiplayerResults});
    LoadPanel("03_UI_Assets/Prefabs/Game/PanelGameCinematic", UiRoot::Get().Object());
    Load({&UIManager::_pnlLoading, &UIManager::_pnlConnect, &UIManager::_pnlBlocker, &UIManager::_pnlPopupHandler,
          &UIManager::_pnlTutorial, &UIManager::_pnlTutorialProgress, &UIManager::_pnlTooltip,
          &UIManager::_pnlNotification, &UIManager::_pnlNotificationText});
    co_await NextFrame();
    Enter(UIState::GAME);
    RefreshTheme();
    co_await NextFrame();
    if (fight) {
        co_await fight->AttemptStartGame();
        co_await Until([] { return fight->IsInitialized(); });
        co_await Seconds(0.15f);
    }
    if (!KeepsLoading || !KeepsLoading()) HideLoading();
}
