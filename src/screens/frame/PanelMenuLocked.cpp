#include "screens/frame/PanelMenuLocked.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/profile/PanelPopupLogin.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuLocked);

static const char* const loginTag = "LOCKED_LOGIN";

void PanelMenuLocked::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objContent, labelMode, labelLocked, spriteLocked, barLevel, labelLevel, panelAlliance, panelVersus,
            panelChampionship, panelEvents, objLogin, labelLogin, buttonLogin, comingSoonLabel, labelInfo, buttonMatch,
            buttonVersus, &PanelMenuLocked::OnButton_AttemptLogin, &PanelMenuLocked::OnButton_Match,
            &PanelMenuLocked::OnButton_Versus);
    SKIPPED(f, _callback);
}

void PanelMenuLocked::InitializePanel()
{
    untilDestroyed.Add(OnShowLockedEvent, this, &PanelMenuLocked::OnShowLocked);
    untilDestroyed.Add(OnShowLoginEvent, this, &PanelMenuLocked::OnShowLogin);
    untilDestroyed.Add(OnHideLockedEvent, this, &PanelMenuLocked::OnHideLocked);
    untilDestroyed.Add(PopupManager::OnPopupCloseEvent, this, [this](const std::string& tag, const std::string&) {
        if (tag == loginTag) OnPopupLogin();
    });
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuLocked::FitWindow);
}

void PanelMenuLocked::FitWindow()
{
    constexpr float higher = 48.0f;
    objContent->SetLocalPosition({0.0f, UIManager::GetResolutionX() ? higher : 0.0f, 0.0f});
}

void PanelMenuLocked::ChangeState(NavigationState newState)
{
    panelAlliance->SetActive(newState == NavigationState::ALLIANCE);
    panelVersus->SetActive(newState == NavigationState::VERSUS);
    panelChampionship->SetActive(newState == NavigationState::VEXHOLD);
    panelEvents->SetActive(newState == NavigationState::EVENTS);
    labelMode->SetText(PanelMenuNavigation::GetNavigationText(newState));
    // in languages that are read from the right, the texts stand on the other side
    for (const auto& panel : {panelAlliance, panelVersus, panelChampionship, panelEvents})
        panel->GetInChildren<Picture>(true)->SetFlip(UiMirror::IsOn() ? Flip::Horizontally : Flip::None);
}

/// Shows how far the player has come on the way to the level that opens the mode.
void PanelMenuLocked::ShowWayTo(int level)
{
    const XpLevels& levels = PlayerData::Current().m_XpLevels;
    const int current = levels.GetCurrentXpLevel();
    const auto whole = static_cast<float>(std::max<int64_t>(levels.GetXpRequired(1, level), 1));
    const auto left = static_cast<float>(levels.GetXpRequired(current, level));
    const float ofCurrent = levels.GetCurrentXpFactor() * static_cast<float>(levels.GetXpLimit(current));
    barLevel->SetValue(1.0f - std::max(left - ofCurrent, 0.0f) / whole, false);
    labelLevel->SetText(Texts::Format("k_LOCKED_YOUR_LEVEL", current));
}

static std::string AboutMode(NavigationState mode)
{
    using enum NavigationState;
    return Texts::Get(mode == VERSUS    ? "k_LOCKED_VERSUS"
                      : mode == EVENTS  ? "k_LOCKED_EVENTS"
                      : mode == VEXHOLD ? "k_LOCKED_CAGE"
                                        : "k_LOCKED_ALLIANCE");
}

void PanelMenuLocked::OnShowLocked(NavigationState newState, bool instant)
{
    const bool isToCome = newState == NavigationState::VEXHOLD && RemoteSwitches::Get().IsVHComingSoonEnabled;
    // without a server there are no alliances, whatever the player's level is
    const bool isAlone = newState == NavigationState::ALLIANCE && !QV_ServerLayer::IsEnabled();
    ChangeState(newState);
    const int level = NavigationBadges::UnlockLevelOf(newState);
    labelLocked->SetText(Texts::Format("k_UNLOCK_AT_LEVEL", level));
    barLevel->Object().SetActive(!isToCome && !isAlone);
    ShowWayTo(level);
    labelLocked->SetEnabled(!isToCome && !isAlone);
    comingSoonLabel->SetEnabled(isToCome);
    const int versusLevel = NavigationBadges::UnlockLevelOf(NavigationState::VERSUS);
    const bool hasVersus = !NavigationBadges::IsLocked(NavigationState::VERSUS);
    labelInfo->SetText(isToCome    ? ""
                       : !isAlone  ? AboutMode(newState)
                       : hasVersus ? Texts::Get("k_ALLIANCE_OFFLINE")
                                   : Texts::Format("k_ALLIANCE_OFFLINE_EARLY", versusLevel));
    spriteLocked->SetEnabled(!isAlone);
    buttonVersus->SetActive(isAlone && hasVersus);
    buttonMatch->SetActive(!isToCome && !buttonVersus->IsSetActive());
    objLogin->SetActive(false);
    ShowOverMode(instant);
}

/// Whether the player can make an account now. Players who have played without a server have a name, but the server
/// doesn't know them yet.
static bool CanMakeAccount()
{
    return QV_ServerLayer::IsEnabled() && GameManager::IsNetworkConnected() && !QV_AsyncMultiplayer::IsLoginCreated();
}

void PanelMenuLocked::OnShowLogin(NavigationState newState, bool instant, LoginCallback callback)
{
    _callback = std::move(callback);
    ChangeState(newState);
    for (const Ref<Widget>& widget :
         {Ref<Widget>(labelLocked), Ref<Widget>(comingSoonLabel), Ref<Widget>(spriteLocked)})
        widget->SetEnabled(false);
    labelInfo->SetText("");
    barLevel->Object().SetActive(false);
    buttonMatch->SetActive(false);
    buttonVersus->SetActive(false);
    objLogin->SetActive(true);
    // whether the button asks the player to log in; for players with an account, it tries to reach the servers again
    const bool isAsked = AsyncGameManager::IsGuest() || CanMakeAccount();
    labelLogin->SetText(Texts::Get(isAsked ? "k_LOCKED_LOGIN" : "k_POP_NETWORK_NULL"));
    for (Label* label : buttonLogin->GetAllInChildren<Label>(true))
        label->SetText(Texts::Get(isAsked ? "k_LOCKED_LOGIN_BUTTON" : "k_BUTTON_RETRY"));
    ShowOverMode(instant);
}

void PanelMenuLocked::ShowOverMode(bool instant)
{
    UIManager* screens = UIManager::GetInstance();
    if (PanelBase* mode = screens ? screens->GetMenuScreen() : nullptr) screens->PutOver(*mode, *this);
    Enable(instant);
}

void PanelMenuLocked::OnHideLocked(bool instant)
{
    _callback = nullptr;
    if (IsOpen()) Disable(instant);
}

void PanelMenuLocked::OnButton_AttemptLogin()
{
    if (!AsyncGameManager::IsGuest() && !CanMakeAccount()) return OnPopupLogin();
    Popups::Ask<PanelPopupLogin>(loginTag, {});
}

void PanelMenuLocked::OnButton_Match() { PanelPopupMatch::Open(); }
void PanelMenuLocked::OnButton_Versus() { UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS); }

void PanelMenuLocked::OnPopupLogin()
{
    // a copy, since the answer may hide this panel and reset _callback
    if (const LoginCallback answer = _callback) answer(!AsyncGameManager::IsGuest());
}
