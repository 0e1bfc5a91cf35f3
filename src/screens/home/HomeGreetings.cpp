#include "screens/home/HomeGreetings.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Pointers.h"
#include "engine/scene/ListedComponent.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "modes/events/PlayerTeamSystem.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/BeltBonusList.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/Givable.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/alliance/popups/PanelPopupAllianceJoinPrompt.h"
#include "screens/allianceevents/PanelPopupAllianceSeasonLeaderboard.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/calendars/PanelPopupDailyRewardsClaim.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "screens/frame/PanelPopupModeUnlocked.h"
#include "screens/home/SocialBanner.h"
#include "screens/news/PanelPopupUrlRedirect.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "screens/promotions/PromotionEvent.h"
#include "screens/quests/PanelPopupBrandEvent.h"
#include "screens/quests/PanelPopupCollectionUnlocked.h"
#include "screens/vip/PanelPopupStageUp.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/CoolDown.h"
#include "shop/offers/OfferManager.h"
#include "shop/offers/QVOssineManager.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <array>

LISTED_COMPONENT(HomeGreetings);

/// Whether the player has ever fought. A victory in any mode proves it.
static bool HasFought()
{
    return PlayerPrefsManager::GetInt("HasFought") != 0 || PlayerData::Current().m_XpLevels.m_CurrentTotalXp > 0;
}

void HomeGreetings::Begin()
{
    StopAllRoutines();
    const bool isLearning = !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    _isGreeting = greets && !isLearning && PlayerData::Exists();
    if (_isGreeting) StartRoutine(Greet());
}

/// Tells the player if a currency has been converted into another one since the game started. False if none has.
static bool ShowConvertedCurrency()
{
    for (SpecialCurrencyManager::Slot& slot : PlayerData::Current().m_SpecialCurrencyMgr.slots) {
        const int from = std::exchange(slot.convertedFrom, 0);
        if (from < 1) continue;
        const std::string name =
            slot.convertedName.empty() ? Texts::Get("k_EXPIRED_SPECIAL_CURRENCY") : slot.convertedName;
        const std::string into =
            GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(slot.convertedInto), 0);
        Popups::Open<PanelPopupOk>(Texts::Format("k_SPECIAL_CONVERSION_TITLE", name),
                                   Texts::Format("k_SPECIAL_CONVERSION_DESC", from, slot.convertedTo, into), false);
        return true;
    }
    return false;
}

/// Tells the player once about each belt that has run out.
static void ShowLostBelts()
{
    const BeltBonus* belt = PlayerData::Current().m_activeBeltBonusList->GetActiveBelt(eGameMode::STORY_MODE);
    if (!belt || belt->IsActive()) return;
    const std::string end = std::to_string(belt->m_beltTimer.m_TimeInSeconds);
    if (PlayerPrefsManager::GetString("LostBelt") == end) return;
    PlayerPrefsManager::SetString("LostBelt", end);
    PanelNotification::AddMessage("LostBelt", Texts::Get("k_BELT_LOST"), Texts::Get("k_BELT_LOST_INFO"), 3.0f, 1);
}

/// Shows the loot of a case if the player left or closed the game while the case was being opened.
static bool ShowUnseenLoot()
{
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    std::vector<ItemInfo> items = inventory.UnseenLoot();
    // leaves out items that no longer exist in the game's tables
    std::erase_if(items, [](const ItemInfo& item) { return !IsGivable(item.Id()); });
    inventory.SetUnseenLoot({});
    if (!items.empty()) Popups::Open<PanelPopupItemReward>(Texts::Get("k_REWARDS"), "", items);
    return !items.empty();
}

Routine HomeGreetings::Greet()
{
    co_await ShowEarnedThings();
    co_await UIManager::UntilUncovered();
    ShowLostBelts();
    PanelMenuPlayer::OnStoreOfferEvent(true);
    _isGreeting = false;
    PanelNotification::ShowPendingNotifications();
}

static bool Offer(eIngameOfferPlacement placement)
{
    if (HomeGreetings::hasJustLost) return false;
    if (placement == eIngameOfferPlacement::FTUE_END && QVOssineManager::DecidesStarterPack())
        return QVOssineManager::TriggerStarterPack();
    return OfferManager::Instance().AttemptOffer({.placement = placement, .level = PlayerData::Level()});
}

/// If the player has reached new levels, tells which of the game's collections they have opened, or that alliances are
/// open now. If there is nothing to tell, shows an offer of the store.
static bool ShowNewFeatures()
{
    const int since = std::exchange(PlayerData::Current().m_XpLevels.newsSince, 0);
    if (since > 0) PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    return (since > 0 && PanelPopupCollectionUnlocked::ShowCollectionUnlocked(since)) ||
           PanelPopupModeUnlocked::ShowAlliances() || (since > 0 && Offer(eIngameOfferPlacement::LEVEL_UP));
}

Routine HomeGreetings::ShowNewLevel(bool* hasNews)
{
    co_await UIManager::UntilUncovered();
    // updates the level, since a new version's table may ask for less experience than the player has
    PlayerData::Current().m_XpLevels.AddXp(0);
    bool isTold = PanelPopupLevelUp::ShowLevelUp({});
    // the page of the new level has already named the modes, so their introduction can wait until the player has won
    if (!isTold && !hasJustLost && OfferManager::MayInterrupt()) {
        isTold = PanelPopupModeUnlocked::ShowModeUnlocked({}) || ShowNewFeatures();
        if (isTold) OfferManager::StartPauseBetweenOffers();
    }
    co_await UIManager::UntilUncovered();
    if (hasNews) *hasNews = isTold;
}

static void LetPopupsGiveWay()
{
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    popups->LetRestoreWhenPressing(popups->Shown());
}

/// Offers a new account's owner to link a social network, since other devices can't find the account by its name alone.
static bool OfferOtherDevices()
{
    if (!AsyncGameManager::IsFirstQuestionAboutNewAccount()) return false;
    Popups::Ask<PanelPopupYesNo>("OtherDevices", IfYes(PanelPopupLogin::OpenToSignIn),
                                 PanelPopupYesNo::Question{.title = Texts::Get("k_BUTTON_OTHER_DEVICES"),
                                                           .info = Texts::Get("k_POP_OTHER_DEVICES"),
                                                           .positive = true});
    return true;
}

/// Shows what the player has earned, what a new level has brought, and today's gifts; if there is none of these, the
/// first other thing that is due. The rest waits for another sitting, since the player has come to play.
Routine HomeGreetings::ShowEarnedThings()
{
    using enum eIngameOfferPlacement;
    co_await NextFrame(); // the home screen may still be opening
    co_await UIManager::UntilUncovered();
    while (ShowConvertedCurrency()) co_await UIManager::UntilUncovered();
    bool hasHeardNews = ShowUnseenLoot();
    co_await UIManager::UntilUncovered();
    // the popup about a new level also shows what the player has earned, so the earnings then need no popup of their
    // own
    const bool isLevelNext = HasFought() && PlayerData::Current().m_XpLevels.levelUpFrom != 0;
    hasHeardNews |= !isLevelNext && PanelPopupItemReward::ShowEarned();
    co_await UIManager::UntilUncovered();
    if (!HasFought()) co_return; // the first match comes before all other news
    bool hasNews = false;
    co_await ShowNewLevel(&hasNews);
    hasHeardNews |= hasNews;
    if (PanelPopupDailyRewardsClaim::HandOver(hasHeardNews)) {
        hasHeardNews = true;
        LetPopupsGiveWay();
    }
    co_await UIManager::UntilUncovered();
    hasHeardNews |= GiveVipReward();
    if (hasHeardNews || PanelPopupStageUp::ShowStageUp({}) || SocialBanner::GiveLoginReward()) {
        mayInterrupt = false;
        co_return;
    }
    const bool isBusy = !Get<PanelBase>()->IsOpen() || std::ranges::any_of(Pointers::All(), &Pointer::isDown);
    if (!mayInterrupt || isBusy) co_return;
    PanelPopupAllianceSeasonLeaderboard::AttemptShowResult();
    if (!OfferManager::MayInterrupt()) co_return;
    constexpr std::array offers{FTUE_END, LAYERED_HOME_SCREEN, HOME_SCREEN, PURCHASED, EXPIRED};
    if (OfferOtherDevices() || AskForInbox() || std::ranges::any_of(offers, Offer) || ShowPromotion() || ChooseShow() ||
        ShowNews() || InviteToWeb() || PanelPopupAllianceJoinPrompt::ShowAlliancePopup()) {
        mayInterrupt = false;
        OfferManager::StartPauseBetweenOffers();
        LetPopupsGiveWay();
    } else {
        OnQuiet();
    }
}

/// Shows a promotion: of the VIP pass, or, a few times in a session, of an event, a product or another game. At most
/// one is shown at each visit.
bool HomeGreetings::ShowPromotion()
{
    if (hasJustLost) return false;
    bool isShown = PanelPopupVipHub::ShowVipPromotion();
    if (!isShown && sessionPromotions < RemoteSwitches::Get().LaunchPromoPopupCount) {
        isShown = PromotionEvent::Current().ShowAvailablePriorityPromotion();
        if (isShown) ++sessionPromotions;
    }
    const int mostGames = GameBalancingPlugin::GetVariableValue("LAUNCH_MORE_GAMES_POPUP_COUNT", 0);
    if (!isShown && (mostGames <= 0 || sessionGames < mostGames)) {
        isShown = MoreGamesPromotion::ShowLaunchPromotion();
        if (isShown) ++sessionGames;
    }
    return isShown;
}

/// Asks which show the player wants to join. Newcomers aren't asked yet; players who haven't decided are asked again
/// after three days.
bool HomeGreetings::ChooseShow()
{
    constexpr int firstLevel = 6;
    constexpr CoolDown onceInThreeDays{"BRAND_POPUP_TIME", 3 * 86'400};
    const std::vector<eShowType> shows = PlayerTeamSystem::Current().GetMyActiveShowTypeList();
    const int64_t now = GameManager::TimeInSeconds();
    if (shows.size() < 2 || PlayerData::Level() < firstLevel || !onceInThreeDays.IsOver(now)) return false;
    onceInThreeDays.Begin(now);
    Popups::Open<PanelPopupBrandEvent>(shows);
    return true;
}

/// Asks once whether the player wants to collect what lies in the inbox. From then on, the badge tells of it. After a
/// defeat, the player rather wants to try again.
bool HomeGreetings::AskForInbox()
{
    constexpr const char* key = "InboxShown";
    if (hasJustLost || PlayerPrefsManager::GetBool(key) || !PlayerInbox::Current().GetMessageRewardsValid())
        return false;
    PlayerPrefsManager::SetBool(key, true);
    const auto collect = [] { UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SOCIAL); };
    PanelPopupYesNo::Question question{
        .title = Texts::Get("k_POP_INBOX_REWARDS_TITLE"), .info = Texts::Get("k_POP_INBOX_REWARDS"), .positive = true};
    Popups::Ask<PanelPopupYesNo>("Inbox", IfYes(collect), question);
    return true;
}

/// Shows the news of this version. Newcomers don't see them, since everything is new to them.
bool HomeGreetings::ShowNews()
{
    return GameManager::GetInstallDays() >= 1 && PromotionEvent::Current().ShowAvailableNewPromotion();
}

bool HomeGreetings::InviteToWeb()
{
    return !std::exchange(sessionInvitation, true) && PanelPopupUrlRedirect::AttemptUrlRedirectPopup();
}

bool HomeGreetings::GiveVipReward()
{
    VipPassManager& pass = *PlayerData::Current().m_vipPassManager;
    if (!pass.GetTodaysReward()) return false;
    PanelMenuPlayer::OnToggleTallyEvent(false);
    const std::optional<RewardItem> reward = pass.ClaimTodaysReward();
    Popups::Open<PanelPopupItemReward>(Texts::Get("k_VIP_CALENDAR_REWARD_TITLE"),
                                       PanelPopupDailyRewards::InfoOfNextVipReward(), std::vector{ItemInfo(*reward)});
    return true;
}
