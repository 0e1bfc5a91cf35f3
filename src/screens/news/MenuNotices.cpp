#include "screens/news/MenuNotices.h"

#include "core/helpers/Utility.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/OneLine.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/text/Markup.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/ItemNames.h"
#include "items/kinds/GachaType.h"
#include "modes/events/EventManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/Quest.h"
#include "modes/versus/VexholdProgressionData.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/DeepLinks.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/home/HomeGreetings.h"
#include "screens/inbox/PanelMenuSocialInbox.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/quests/PanelMenuCollection.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "services/analytics/Reports.h"
#include "services/liveops/QVTickerSystem.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/InviteMessages.h"
#include "ui/framework/Guide.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(MenuNotices);

void MenuNotices::Describe(Fields& f)
{
    Component::Describe(f);
    SKIPPED(f, m_earning, m_opening, m_signingIn, m_showingModes, m_showingInvites, m_showingQuests,
            m_showingCollections, m_showingAlliance, m_found, m_cagePhase, m_untilLook, m_untilNews);
}

static bool IsGreeted()
{
    return UIManager::GetStateMenu() == UIManager::MenuState::HOME && HomeGreetings::IsGreeting();
}

/// Makes taps on notices lead to the right screens, and announces rewards for what the player does in menus. What
/// fights and loot cases bring is announced later, when the player has seen their results.
void MenuNotices::OnCreated()
{
    m_signingIn = AsyncGameManager::OnSyncSocialAccount.Connect([this](const QV_Login& found) { m_found = found; });
    m_showingModes = NotificationMessage::OnShowModeEvent.Connect([](eGameMode mode) {
        if (const auto open = DeepLinks::OpenerOfMode(mode)) open();
    });
    m_showingInvites = InviteMessages::OnShowEvent.Connect(PanelMenuSocialInbox::ShowInvites);
    m_showingQuests = Quest::OnShowEvent.Connect(PanelMenuObjectives::ShowQuests);
    m_showingCollections = CollectionManager::OnShowEvent.Connect(
        [](TaskCollection& collection) { PanelMenuCollection::ShowCollection(&collection); });
    m_showingAlliance =
        AllianceManager::OnShowNews.Connect([] { PanelMenuAllianceHome::Show(eAllianceHomeState::CHAT); });
    const auto showEarned = [] {
        const bool isInMenu = UIManager::GetState() == UIManager::UIState::MENU && !IsGreeted();
        if (isInMenu && !PanelMenuLoot::IsOpening()) PanelPopupItemReward::ShowEarned();
    };
    m_earning = CollectionManager::OnRewardsEarned.Connect(showEarned);
    m_opening = PanelMenuLoot::OnLootOpenedToggleEvent.Connect([showEarned](bool) { showEarned(); });
}

void MenuNotices::OnFrame()
{
    constexpr float pause = 1.0f;
    const bool isInMenu =
        UIManager::GetState() == UIManager::UIState::MENU && UIManager::GetStateMenu() >= UIManager::MenuState::HOME;
    m_untilLook -= Time::UnscaledDelta();
    if (!isInMenu || m_untilLook > 0.0f || !PlayerData::Exists()) return;
    m_untilLook = pause;
    // asks which account to use, but only when the game can restart without interrupting the way to a match
    if (m_found && GameManager::MayBeginAnew()) PanelPopupLogin::AskWhichAccount(*std::exchange(m_found, std::nullopt));
    if (!TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    ShowNewLevel();
    AnnounceCage();
    RemindOfAccount();
    ListenToOthers(pause);
    if (!IsGreeted() && !PanelMenuLoot::IsOpening()) PanelNotification::ShowPendingNotifications();
}

/// Tells the player of a new level that came from tasks or gifts. The home screen does this by itself, and so do maps
/// after a fight.
void MenuNotices::ShowNewLevel()
{
    const bool isAtWork =
        UIManager::GetStateMenu() == UIManager::MenuState::ALLIANCE && IsOfAlliance(GameManager::Mode());
    const bool isQuiet =
        HomeGreetings::greets && !IsGreeted() && !isAtWork && (!Guide::current || Guide::current->IsMenuQuiet());
    if (isQuiet && PlayerData::Current().m_XpLevels.levelUpFrom != 0) StartRoutine(HomeGreetings::ShowNewLevel());
}

/// Announces each new phase of the cage tournament (the mode VEXHOLD) if the player takes part in one.
void MenuNotices::AnnounceCage()
{
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    const auto cage = event && event->bIsSelected ? VexholdProgressionData::Of(event) : nullptr;
    const eVexholdPhases phase = cage ? cage->CurrentPhase() : eVexholdPhases::NONE;
    if (m_cagePhase != eVexholdPhases::NONE && phase != eVexholdPhases::NONE && phase != m_cagePhase)
        PanelNotification::AddMessage("Vexhold", Texts::Get("k_MODE_VH"),
                                      Texts::Get(phase == eVexholdPhases::Results ? "k_VH_MSG_OVER" : "k_VH_MSG_TOAST"),
                                      3.0f)
            .Opens(UIManager::MenuState::VEXHOLD);
    m_cagePhase = phase;
}

/// Reminds the player once that without an account, everything is lost with the device.
void MenuNotices::RemindOfAccount()
{
    constexpr const char* isTold = "LoginFB_NotificationShown";
    const bool hasAccount = !AsyncGameManager::IsGuest() || QV_AsyncMultiplayer::HasAccount();
    // the player may have made an account while the reminder was waiting
    if (hasAccount) return PanelNotification::RemoveNotifications("Login");
    if (!AsyncGameManager::CanSignIn() || PlayerPrefsManager::GetInt(isTold) != 0) return;
    PlayerPrefsManager::SetInt(isTold, 1);
    PanelNotification::AddMessage("Login", Texts::Get("k_LOGIN_ALERT_TITLE"), Texts::Get("k_LOGIN_ALERT"), 5.0f);
}

// --- News of other players

void MenuNotices::ListenToOthers(float seconds)
{
    const RemoteSwitches& switches = RemoteSwitches::Get();
    m_untilNews -= seconds;
    if (!switches.TickerEnabled || m_untilNews > 0.0f) return;
    m_untilNews = static_cast<float>(switches.TickerDuration);
    QVTickerSystem::GetTickerMessage(Bind(this, &MenuNotices::ShowNews));
}

/// Shows news of other players. The text comes from other devices, so it may contain anything.
void MenuNotices::ShowNews(const std::string& text)
{
    constexpr size_t members = 4, longest = 30;
    const Json told = Json::Parse(text).ValueOr(Json());
    const auto lootCase = Utility::ParseEnum(GachaType::HOURLY, told["GachaType"].Text());
    const CharacterDetails* who = Warehouse::Current().m_CharMasterCollection.GetCharacter(
        told["eCharacterNames"].Text() + "|" + told["eRarity"].Text());
    const std::string winner = Markup::Escape(OneLine(told["PlayerName"].Text(), longest));
    if (told.Count() != members || !who || lootCase == GachaType::HOURLY || winner.empty()) return;
    Reports::Record("OnTickerDisplay", {{"case", lootCase}, {"who", *who}});
    PanelNotification::AddAnnouncement(Texts::Format("k_LOOTCASE_ANNOUNCEMENT_TITLE", winner),
                                       Texts::Format("k_LOOTCASE_ANNOUNCEMENT",
                                                     GameTexts::GetRarityName(who->m_characterRarity),
                                                     who->GetNameDisplay(), Texts::Get("k_LOOT_" + EnumText(lootCase))),
                                       "03_UI_Assets/Textures/Characters/" + who->m_charAssetName,
                                       PanelMenuSquadObject::GetCharacterFrame(who->m_characterRarity),
                                       PanelMenuSquadObject::GetCharacterFrameColor(who->m_characterRarity));
}
