#include "screens/settings/PanelMenuSettings.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/UserNameRules.h"
#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "core/graphics/QualityCheck.h"
#include "core/input/iOSHapticFeedback.h"
#include "engine/base/Fields.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/input/Clipboard.h"
#include "engine/net/WebAddress.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "online/AsyncGameManager.h"
#include "online/DeleteAccount.h"
#include "screens/home/PanelPopupEula.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"
#include "screens/settings/PanelPopupCredits.h"
#include "screens/settings/SettingSwitchObject.h"
#include "screens/settings/WebPages.h"
#include "services/analytics/Consent.h"
#include "services/analytics/Reports.h"
#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ServiceSettings.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

#include <algorithm>
#include <cmath>

using Backend = QV_AsyncMultiplayer;

LISTED_COMPONENT(PanelMenuSettings);

namespace {

constexpr eSettingsState tabs[] = {eSettingsState::SETTINGS, eSettingsState::CONTROLLER, eSettingsState::SUPPORT,
                                   eSettingsState::ABOUT, eSettingsState::DEVELOPER};
using QualityCheck::levels;
constexpr float coarsest = 0.5f, resolutionStep = 0.1f;

void Save()
{
    if (GameManager::m_instance) GameManager::m_instance->SaveGameSettings();
}

}

void PanelMenuSettings::Describe(Fields& f)
{
    using Self = PanelMenuSettings;
    PanelBase::Describe(f);
    MEMBERS(f, panelGame, panelController, panelSupport, panelAbout, panelDebug, gridSupport, gridAbout,
            objUpdateAvailable, gridSwitches, toggleGraphics, toggleResolution, dropLanguage, devStats, objDeleteAccout,
            buttonAccount);
    SKIPPED(f, _state, hasSupport);
    MEMBERS(f, &Self::OnButtonGraphics, &Self::OnButtonResolution, &Self::OnLanguage, &Self::OnButton_ResetSettings,
            &Self::OnButtonCopyToClipboard, &Self::OnButton_Terms, &Self::OnButton_Credits,
            &Self::OnDeleteAccountPressed, &Self::OnButton_Link, &Self::onButton_UpdateAvaliable,
            &Self::OnButton_Account);
}

/// Shows the buttons that have a web page. False if there are none.
static bool ShowLinks(Grid& grid)
{
    bool isAny = false;
    for (int i = 0; i < grid.Object().ChildCount(); ++i) {
        SceneObject& button = grid.Object().Child(i);
        button.SetActive(!WebPages::AddressOf(button.Name()).empty());
        isAny |= button.IsSetActive();
    }
    grid.Reposition();
    return isAny;
}

void PanelMenuSettings::InitializePanel()
{
    std::vector<std::string> names;
    for (const std::string& language : Texts::Languages()) {
        const std::string name = "k_LANGUAGE_" + language;
        names.push_back(Texts::Has(name) ? Texts::Get(name) : language);
    }
    dropLanguage->SetItems(names);
    hasSupport = ShowLinks(*gridSupport) || GameManager::CheckForVersionUpdate();
    ShowLinks(*gridAbout);
    objUpdateAvailable->SetActive(GameManager::CheckForVersionUpdate());
    ChangeState(eSettingsState::SETTINGS);
}

void PanelMenuSettings::PrepareEnablePanel(bool)
{
    RefreshTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    ShowAll(true);
    sinceFilled.Add(AsyncGameManager::OnAsyncUserName, this, [this](const std::string&) { ShowAll(false); });
    sinceFilled.Add(Backend::OnDeLinkSocialAccountSuccessEvent, this, [this](const std::string&) { ShowAll(false); });
}

// --- The pages

void PanelMenuSettings::RefreshTabs()
{
    auto onTab = [this](int index) {
        ChangeState(tabs[index]);
        return true;
    };
    int current = static_cast<int>(std::ranges::find(tabs, _state) - tabs);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        current,
        {Texts::Get("k_SET_NAV_SET"), Texts::Get("k_SET_NAV_CONTROLLER"), hasSupport ? Texts::Get("k_SET_NAV_SUP") : "",
         Texts::Get("k_SET_NAV_ABOUT"), Engine::isDevelopmentBuild ? "Developer" : ""},
        onTab);
}

void PanelMenuSettings::ChangeState(eSettingsState newState)
{
    _state = newState;
    panelGame->SetActive(newState == eSettingsState::SETTINGS);
    panelController->SetActive(newState == eSettingsState::CONTROLLER);
    panelSupport->SetActive(newState == eSettingsState::SUPPORT);
    panelAbout->SetActive(newState == eSettingsState::ABOUT);
    panelDebug->SetActive(newState == eSettingsState::DEVELOPER);
    Reports::Record("OnSettings", {{"tab", newState}});
}

/// Returns the data by which support can identify the player and the device.
static std::string DeviceText()
{
    std::string id = DeviceInfoManager::GetDeviceUniqueIdentifier();
    const std::string device = Texts::Format("k_USERINFO", DeviceInfoManager::GetBuildVersion(),
                                             DeviceInfoManager::GetDeviceModel(), id.empty() ? "-" : id);
    if (!Backend::IsInitialized()) return device;
    const auto clan = Backend::PlayersClan();
    return Backend::userName + (clan ? " - " + clan->name + " / " + clan->id : "") + "\n" + device;
}

static bool IsSignedIn() { return Backend::IsInitialized() && Backend::Instance()->player->IsFBLinked(); }

/// Writes the resolutions on their buttons, in the way in which the player's language writes percentages.
static void NameResolutions(const SceneObject& choices)
{
    for (int i = 0; i < choices.ChildCount(); ++i) {
        const float percent = 100.0f * (coarsest + resolutionStep * static_cast<float>(i));
        for (Label* label : choices.Child(i).GetAllInChildren<Label>(true))
            label->SetText(Texts::Fill("{0:0}%", percent));
    }
}

void PanelMenuSettings::ShowAll(bool instant)
{
    ShowSwitches(instant);
    toggleGraphics->SetActiveIndex(static_cast<int>(std::ranges::find(levels, QualityCheck::Level()) - levels));
    NameResolutions(toggleResolution->Object());
    // in a large window, the automatic resolution may lie below the lowest choice
    const float sharpness = std::max(Screen::SceneScale(), coarsest);
    toggleResolution->SetActiveIndex(static_cast<int>(std::nearbyint((sharpness - coarsest) / resolutionStep)));
    std::vector<std::string> languages = Texts::Languages();
    dropLanguage->Choose(static_cast<int>(std::ranges::find(languages, Texts::Language()) - languages.begin()), false);
    devStats->SetText(DeviceText());
    objDeleteAccout->SetActive(DeleteAccount::IsEnabled());
    buttonAccount->SetActive(IsSignedIn() || AsyncGameManager::CanSignIn());
    buttonAccount->GetInChildren<Label>(true)->SetText(IsSignedIn() ? Texts::Get("k_FACEBOOK_SIGNIN_ACTIVE")
                                                                    : PanelPopupLogin::SignInText());
}

// --- The switches

void PanelMenuSettings::ShowSwitches(bool instant)
{
    constexpr const char* layout = "03_UI_Assets/Prefabs/Menu/SettingSwitchObject";
    constexpr float room = 630.0f;
    std::vector<SettingSwitchObject::Setting> settings;
    for (const GameSettingsData::Switch& each : GameSettingsData::Switches())
        settings.push_back({.name = each.name,
                            .text = Texts::Get(each.textKey),
                            .isOn = each.isOn(GameSettingsData::Current()),
                            .turn = [this, &each] { Turn(each); },
                            .volume = each.volume ? std::optional(each.volume()) : std::nullopt,
                            .setVolume = [this, &each](float volume) { SetVolume(each, volume); }});
    if (Consent::isNeeded)
        settings.push_back(
            {.name = "toggleConsent", .text = Texts::Get("k_SET_CONSENT"), .isOn = Consent::IsGiven(), .turn = [this] {
                 Consent::Set(Consent::IsGiven() ? Consent::Answer::No : Consent::Answer::Yes);
                 ShowAll(false);
             }});
    const auto rows = Rows::MakeRows<SettingSwitchObject>(*gridSwitches, layout, settings.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Show(std::move(settings[i]), instant);
    Rows::ShrinkLine(*gridSwitches, rows.size(), room);
    gridSwitches->Reposition();
}

/// Changes a switch. A sound and a vibration show the effect, if both are turned on now.
void PanelMenuSettings::Turn(const GameSettingsData::Switch& setting)
{
    GameSettingsData& settings = GameSettingsData::Current();
    setting.turn(settings, !setting.isOn(settings));
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    iOSHapticFeedback::Trigger(HapticType::ImpactHeavy);
    ShowAll(false);
    Save();
}

/// Changes how loud a kind of sound is. At 0 it is switched off, and any other volume switches it on again.
void PanelMenuSettings::SetVolume(const GameSettingsData::Switch& setting, float volume)
{
    const bool isOn = volume > 0.0f;
    if (isOn) setting.setVolume(volume);
    setting.turn(GameSettingsData::Current(), isOn);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    ShowAll(false);
    Save();
}

void PanelMenuSettings::OnButtonGraphics(int idx)
{
    QualityCheck::Apply(levels[idx], GameSettingsData::Current().resolutionFactor);
    GameSettingsData::Current().graphicsLevel = levels[idx];
    ShowAll(false);
    Save();
}

void PanelMenuSettings::OnButtonResolution(int idx)
{
    float factor = coarsest + resolutionStep * static_cast<float>(idx);
    QualityCheck::Apply(QualityCheck::Level(), factor);
    GameSettingsData::Current().resolutionFactor = factor;
    ShowAll(false);
    Save();
}

void PanelMenuSettings::OnLanguage(int index)
{
    std::vector<std::string> languages = Texts::Languages();
    Texts::SetLanguage(languages.at(static_cast<size_t>(index)));
    RefreshTabs();
    ShowAll(false);
}

void PanelMenuSettings::OnButton_ResetSettings()
{
    GameSettingsData::Current().ResetData();
    Save();
    ShowAll(false);
    PanelNotificationText::AttemptShowText(Texts::Get("k_SET_IS_RESET"));
}

// --- About the game

void PanelMenuSettings::OnButtonCopyToClipboard()
{
    Clipboard::SetText(DeviceText());
    PanelNotificationText::AttemptShowText(Texts::Get("k_COPIED_CLIPBOARD_NOTIFY"));
}

void PanelMenuSettings::OnButton_Terms() { Popups::Open<PanelPopupEula>(); }
void PanelMenuSettings::OnButton_Credits() { Popups::Open<PanelPopupCredits>(); }

void PanelMenuSettings::OnDeleteAccountPressed()
{
    if (!DeleteAccount::Send()) PanelNotificationText::AttemptShowText(Texts::Get("k_DELETE_ACCOUNT_FAILED"));
}

void PanelMenuSettings::OnButton_Account()
{
    if (!IsSignedIn()) return PanelPopupLogin::OpenToSignIn();
    // the name was generated, so the player couldn't find the account again without the social network
    if (UserNameRules::IsAutoGenerated(Backend::userName)) {
        if (Ref<PanelPopupLogin> login = Popups::Open<PanelPopupLogin>())
            login->labelInfo->SetText(Texts::Get("k_POP_LOGIN_NAME_FIRST"));
        return;
    }
    AsyncGameManager::GetInstance()->SignOut();
}

/// Adds the player's data to the web address, so that support knows who is asking.
static std::string ForSupport(const std::string& address)
{
    if (!Backend::IsInitialized()) return address;
    const auto known = [](const std::string& text) { return text.empty() ? "NA" : text; };
    return WebAddress::WithQuery(address, {{"userName", Backend::userName},
                                           {"deviceId", known(DeviceInfoManager::GetDeviceUniqueIdentifier())},
                                           {"vxid", known(Backend::Instance()->player->vx_id)},
                                           {"store", Text::ToLower(Device::PlatformName())},
                                           {"buildVersion", DeviceInfoManager::GetBuildVersion()}});
}

void PanelMenuSettings::OnButton_Link(const std::string& page)
{
    Browser::Open(page == "Support" ? ForSupport(WebPages::AddressOf(page)) : WebPages::AddressOf(page));
}
void PanelMenuSettings::onButton_UpdateAvaliable() { Browser::Open(ServiceSettings::Get().storePageUrl); }
