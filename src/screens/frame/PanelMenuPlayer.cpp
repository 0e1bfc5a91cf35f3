#include "screens/frame/PanelMenuPlayer.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/kinds/eTitle.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "online/AsyncGameManager.h"
#include "player/COwnedCharacter.h"
#include "player/ModeSpecificEnergy.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "screens/drills/PanelMenuObjectivesTraining.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelPopupCurrencyInfo.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/tutorial/PanelTutorial.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/Badge.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/ProfilePicture.h"

LISTED_COMPONENT(PanelMenuPlayer);

void PanelMenuPlayer::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, buttonsLeft, objPlayer, objWallet, backButton, settingButton, objSettingsExclamation,
            spriteCharacterFrame, textureCharacter, objSeasonPass, labelName, labelLevel, labelTitle, labelXp,
            barExperience, widgetCurrencyHard, widgetCurrencySoft, widgetEnergy, spriteCurrencyHard, spriteCurrencySoft,
            labelCurrencyHard, labelCurrencySoft, spriteEnergy, labelEnergy, labelEnergyTimer, barEnergy,
            labelEnergyTween, objInbox, objQuests, objCollections, objStoreBadge, widgetOffer, spriteOffer,
            objCurrencyBadge);
    MEMBERS(f, &PanelMenuPlayer::OnButton_Back, &PanelMenuPlayer::OnButton_Settings,
            &PanelMenuPlayer::OnButton_PlayerProfile, &PanelMenuPlayer::OnButton_Energy,
            &PanelMenuPlayer::OnButton_CurrencyHard, &PanelMenuPlayer::OnButton_CurrencySoft,
            &PanelMenuPlayer::OnButton_Inbox, &PanelMenuPlayer::OnButton_Quests, &PanelMenuPlayer::OnButton_Collections,
            &PanelMenuPlayer::OnButton_Store, &PanelMenuPlayer::OnButton_Offer, &PanelMenuPlayer::UpdateEnergy,
            &PanelMenuPlayer::ShowExperience, &PanelMenuPlayer::ShowBadges);
    SKIPPED(f, m_tallies, offerActive, m_offering, displayTally, m_counting, toggleDisplay, m_shownEnergy, m_passShare,
            m_untilNext, m_serverFailed, m_margin);
}

static const PlayerData& Player() { return PlayerData::Current(); }

void PanelMenuPlayer::InitializePanel()
{
    untilDestroyed.Add(UIManager::OnExperienceChangeEvent, this, [this](int) { ShowExperience(); });
    untilDestroyed.Add(Texts::Changed(), this, [this] {
        ShowExperience();
        ShowPlayer();
        for (const eCurrency currency : {eCurrency::Gold, toggleDisplay}) ShowAmount(currency);
    });
    untilDestroyed.Add(PlayerSaveData::OnProfileChanged, this, &PanelMenuPlayer::ShowPlayer);
    untilDestroyed.Add(UIManager::OnMenuSubstateChangeEvent, this, &PanelMenuPlayer::OnMenuSubstateChange);
    untilDestroyed.Add(PanelMenuNavigation::OnRefreshNavigationEvent, this, [this](NavigationState place) {
        if (place == NavigationState::STORE) ShowBadges();
    });
    untilDestroyed.Add(OnStoreOfferEvent, this, &PanelMenuPlayer::OnStoreOffer);
    untilDestroyed.Add(UIManager::OnMenuUITransitionEvent, this, [this](UIManager::MenuState) { OnStoreOffer(false); });
    untilDestroyed.Add(VipPassManager::OnVipPassStateChangedEvent, this,
                       [this](eSubscriptionVipPassType) { ShowPlayer(); });
    untilDestroyed.Add(COwnedCharacter::OnAuthorityCharacterUpdatedEvent, this,
                       [this](bool, eCharacterNames, eRarity) { ShowPlayer(); });
    widgetOffer->Object().SetActive(false);
    untilDestroyed.Add(OnExperienceToggleEvent, this, &PanelMenuPlayer::OnExperienceToggle);
    untilDestroyed.Add(PlayerWallet::OnCurrencyChangeEvent, this, &PanelMenuPlayer::OnCurrencyChange);
    untilDestroyed.Add(OnCurrencyToggleEvent, this, &PanelMenuPlayer::OnCurrencyToggle);
    untilDestroyed.Add(OnToggleTallyEvent, this, &PanelMenuPlayer::OnToggleTally);
    untilDestroyed.Add(PlayerWallet::OnLowCurrencyEvent, this, &PanelMenuPlayer::LowCurrencyConverter);
    untilDestroyed.Add(ModeSpecificEnergy::OnPlayerEnergyChangeEvent, this, &PanelMenuPlayer::OnEnergyChange);
    untilDestroyed.Add(OnEnergyConsumeEvent, this, &PanelMenuPlayer::OnEnergyConsume);
    untilDestroyed.Add(OnEnergyEffectEvent, this, &PanelMenuPlayer::OnEnergyEffect);
    untilDestroyed.Add(QV_AsyncMultiplayer::OnServerErrorEvent, this,
                       [this](int, const std::string&, const std::string&) { OnServerAnswered(true); });
    untilDestroyed.Add(QV_AsyncMultiplayer::OnSuccessEvent, this,
                       [this](const std::string&) { OnServerAnswered(false); });
    labelEnergyTween->SetAlpha(0.0f);
    objSettingsExclamation->SetActive(GameManager::CheckForVersionUpdate());
    InitTallies();
    OnMenuSubstateChange(0);
    FitWindow();
    // a button for going back would look usable, even in a lesson's shade
    untilDestroyed.Add(PanelTutorial::OnTutorialWidgetEvent, this, [this](const SceneObject* widget, bool isOnlyOne) {
        buttonsLeft->SetActive(!isOnlyOne || widget->IsBelow(*buttonsLeft));
    });
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuPlayer::FitWindow);
}

/// Moves the parts of the bar above the menus closer together on narrow screens, and away from the edges on very wide
/// ones.
void PanelMenuPlayer::FitWindow()
{
    constexpr float wide = 1800.0f;
    m_margin.KeepFromEdges({buttonsLeft.Get(), objPlayer.Get()}, {objWallet.Get()});
    for (const Ref<SceneObject>& group : {objPlayer, objWallet})
        group->SetLocalScale(Vec3(UIManager::ScaleToFit(wide)));
}

void PanelMenuPlayer::PrepareEnablePanel(bool)
{
    constexpr float timerSeconds = 0.25f, badgeSeconds = 1.0f, chatSeconds = 2.0f;
    ShowPlayer();
    ShowExperience();
    ShowBadges();
    OnCurrencyBadge();
    for (Event<>* changed : {&PlayerInbox::OnChanged, &QuestSystemManager::OnChanged, &CollectionManager::OnChanged})
        sinceFilled.Add(*changed, this, &PanelMenuPlayer::ShowBadges);
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) {
        ShowPlayer(); // the player may have a better wrestler for the picture now
        OnCurrencyBadge();
    });
    ToggleDisplay(eCurrency::Cash, true);
    ShowAmount(eCurrency::Gold);
    UpdateEnergy();
    CancelCalls("UpdateEnergy");
    CancelCalls("ShowBadges");
    CancelCalls("ShowExperience");
    CallLater("UpdateEnergy", timerSeconds, timerSeconds);
    // updates the badges regularly, since what they count may expire
    CallLater("ShowBadges", badgeSeconds, badgeSeconds);
    if (RemoteSwitches::Get().IsHintChatStatusEnabled) CallLater("ShowExperience", chatSeconds, chatSeconds);
}

/// Counts the shown amounts up to what the player has now, for example after a fight. While another screen still has to
/// show the rewards, `displayTally` is false, and the amounts stay.
void PanelMenuPlayer::CompleteEnablePanel()
{
    if (displayTally) OnToggleTally(true);
}

void PanelMenuPlayer::OnFrame()
{
    Advance(Time::UnscaledDelta());
    ShowNextCurrency(Time::Delta());
    AlternatePassAndPicture(Time::UnscaledDelta());
}

// --- The player's name and title

void PanelMenuPlayer::ShowPlayer()
{
    labelName->SetText(AsyncGameManager::GetUserName());
    labelName->SetColor(VipPassManager::ColorOf(Player().m_vipPassManager->GetActiveSubscriptionPass()));
    const Title* title = ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, Player().GetActiveTitle());
    labelTitle->SetText(title ? title->GetRarityColor() + title->GetName() : "");
    // `displayTally` is false while a screen still has to show the player's rewards. A new picture would then reveal
    // the wrestler whom the player is about to draw.
    if (displayTally || !textureCharacter->GetTexture()) ShowPicture();
}

void PanelMenuPlayer::ShowPicture()
{
    textureCharacter->SetTexture(ProfilePicture::PictureOf(Player()));
    const SquadInfo& best = Player().m_bestCharacter;
    const CharacterDetails* character =
        Player().m_customProfileIcon.empty() ? Player().GetOwnedCharacterDetails(best.ID, best.Rarity) : nullptr;
    const bool isFreeAgent = character && character->m_iCountAppliedFreeAgent > 0 && character->m_IsFreeAgentTypeActive;
    constexpr Color green{0.0f, 1.0f, 0.0f, 1.0f};
    ProfilePicture::ShowFrame(*spriteCharacterFrame, character);
    if (isFreeAgent) spriteCharacterFrame->SetColor(green);
}

/// If the player has a season pass, its sign and the player's picture take turns, for two seconds each.
void PanelMenuPlayer::AlternatePassAndPicture(float seconds)
{
    constexpr double turnSeconds = 2.0;
    constexpr float fadeSeconds = 0.4f;
    const bool isPass = PlayerData::HasSeasonPass() && std::fmod(Time::UnscaledNow(), 2.0 * turnSeconds) >= turnSeconds;
    const float share = std::clamp(m_passShare + (isPass ? seconds : -seconds) / fadeSeconds, 0.0f, 1.0f);
    if (share == std::exchange(m_passShare, share)) return;
    textureCharacter->SetAlpha(1.0f - share);
    objSeasonPass->SetAlpha(share);
}

/// Returns the level with marks for people who look after the servers: in brackets after a server error, with a dash
/// while the chat is disconnected.
static std::string LevelText(int level, bool hasServerFailed)
{
    const auto* servers = QV_AsyncMultiplayer::Instance();
    const bool isChatAway =
        RemoteSwitches::Get().IsHintChatStatusEnabled && (!servers || servers->ShouldConnectChatServer());
    const std::string text = Texts::Format("k_PLAYER_LEVEL", (isChatAway ? "- " : "") + std::to_string(level));
    return hasServerFailed ? "[" + text + "]" : text;
}

void PanelMenuPlayer::OnServerAnswered(bool hasFailed)
{
    if (RemoteSwitches::Get().IsHintServerErrorEnabled && std::exchange(m_serverFailed, hasFailed) != hasFailed)
        ShowExperience();
}

void PanelMenuPlayer::ShowExperience()
{
    const XpLevels& levels = Player().m_XpLevels;
    bool isLast = levels.IsAtTop();
    labelLevel->SetText(LevelText(levels.m_CurrentXpLevel, m_serverFailed));
    labelXp->SetText(isLast ? Texts::Get("k_MAX")
                            : Texts::Format("k_PLAYER_XP", levels.m_CurrentXp, levels.GetNextXpLevel()));
    barExperience->SetValue(levels.GetCurrentXpFactor(), false);
}

void PanelMenuPlayer::OnExperienceToggle()
{
    PulseObject(barExperience->Object());
    ShowExperience();
}

// --- The buttons

/// Shows the buttons of this bar. `state` is the number of steps that the player has gone into the open screen: from 1
/// on, the bar has a button for going back. If it is negative, the screen handles all presses itself: the bar hides its
/// buttons, and what remains is dim.
void PanelMenuPlayer::OnMenuSubstateChange(int state)
{
    constexpr float seconds = 0.25f, dim = 0.5f;
    for (const Ref<SceneObject>& group : {objPlayer, objWallet})
        TweenAlpha::Begin(*group, seconds, state < 0 ? dim : 1.0f);
    for (const Ref<Badge>& way : {objInbox, objQuests, objCollections, objStoreBadge})
        way->Object().Parent()->SetActive(state >= 0);
    backButton->SetActive(state > 0);
    settingButton->SetActive(state == 0);
}

void PanelMenuPlayer::OnButton_Back()
{
    if (!GetInTransition()) UIManager::GetInstance()->OnInput_Back();
}

void PanelMenuPlayer::ShowBadges()
{
    const PlayerInbox& inbox = PlayerInbox::Current();
    const QuestSystemManager& quests = QuestSystemManager::Current();
    const auto show = [](Badge& badge, int collectable, int others) {
        badge.Show(collectable > 0 ? collectable : NavigationBadges::Dot(others));
    };
    show(*objInbox, inbox.GetClaimableCount(), inbox.GetUnreadCount());
    show(*objQuests, quests.GetSeasonQuestClaimCount(), quests.GetBadgeCount() + PanelMenuObjectivesTraining::IsNew());
    show(*objCollections, 0, CollectionManager::Current().GetNewCount());
    show(*objStoreBadge, 0, PanelMenuStore::GetNavBadge());
}

void PanelMenuPlayer::OnCurrencyBadge()
{
    objCurrencyBadge->Show(Badge::Dot(Player().m_inventory->GetOwnedCurrencyBoostCount()));
}

/// Removes a screen from the way back if it belongs to this bar. The screens of this bar replace each other, so that
/// one press leads back to where the player was before the first of them.
static void ForgetIfOfThisBar(UIManager::MenuState left)
{
    using enum UIManager::MenuState;
    if (IsOneOf(left, {SOCIAL, OBJECTIVES, COLLECTION, SETTINGS})) UIManager::ForgetWayBackTo(left);
}

void PanelMenuPlayer::GoTo(UIManager::MenuState screen, int ClickData::* way) const
{
    if (GetInTransition()) return;
    const UIManager::MenuState left = UIManager::GetStateMenu();
    UIManager::OnMenuUITransitionEvent(screen);
    ForgetIfOfThisBar(left);
    HomeClickTracker::CountClick(way);
}

void PanelMenuPlayer::OnButton_Inbox() { GoTo(UIManager::MenuState::SOCIAL, &ClickData::Inbox); }
void PanelMenuPlayer::OnButton_Quests() { GoTo(UIManager::MenuState::OBJECTIVES, &ClickData::Quests); }
void PanelMenuPlayer::OnButton_Collections() { GoTo(UIManager::MenuState::COLLECTION, &ClickData::Collection); }
void PanelMenuPlayer::OnButton_Settings() { GoTo(UIManager::MenuState::SETTINGS, &ClickData::Settings); }

// --- The store's offers

void PanelMenuPlayer::OnButton_Store()
{
    if (GetInTransition()) return;
    const UIManager::MenuState left = UIManager::GetStateMenu();
    PanelMenuStore::ShowStoreTab(StoreDataManager::Current().GetStoreSectionOffer());
    ForgetIfOfThisBar(left);
    HomeClickTracker::CountClick(&ClickData::OfferStore);
    Reports::Record("OnOfferIcon");
}

void PanelMenuPlayer::OnButton_Offer()
{
    if (GetInTransition()) return;
    _offerTapped = true;
    const std::vector<StoreDataItem> offers = OfferManager::Instance().GetStoreOffers();
    offers.empty() ? OnButton_Store() : PanelMenuStore::ShowStoreProduct(offers.front().m_ItemID);
}

void PanelMenuPlayer::OnStoreOffer(bool offer)
{
    const std::vector<StoreDataItem> offers =
        offer && !_offerTapped ? OfferManager::Instance().GetStoreOffers() : std::vector<StoreDataItem>();
    if (offers.empty() == !offerActive) return;
    offerActive = !offers.empty();
    if (offerActive) {
        const ItemInfo item = offers.front().Info();
        spriteOffer->SetSpriteName(PanelMenuItemObject::GetIcon(item.Item, item.Subtype1, item.Subtype2));
        spriteOffer->SetColor(PanelMenuItemObject::GetIconColor(item.Item, item.Subtype1, item.Subtype2));
    }
    m_offering.Stop();
    m_offering = StartRoutine(DelayedStoreOffer(offerActive));
}

/// Shows or hides the offer's button: it grows a little too large before it reaches its size, and shrinks when it is
/// hidden.
Routine PanelMenuPlayer::DelayedStoreOffer(bool offer)
{
    constexpr float seconds = 0.25f, large = 1.1f, small = 0.1f;
    SceneObject& tag = widgetOffer->Object();
    tag.SetActive(true);
    TweenScale::Begin(tag, seconds, Vec3(offer ? large : small), {.ease = offer ? Ease::Out : Ease::Linear});
    TweenAlpha::Begin(tag, seconds, offer ? 1.0f : 0.0f);
    co_await RealSeconds(seconds);
    if (offer)
        TweenScale::Begin(tag, seconds, Vec3(1.0f), {.ease = Ease::InOut});
    else
        tag.SetActive(false);
}

static void Explain(SceneObject& widget, const std::string& text)
{
    PanelTooltip::AttemptShowTooltip(widget, text, {.side = PanelTooltip::Side::Bottom, .offset = 56.0f});
}

void PanelMenuPlayer::OnButton_PlayerProfile()
{
    if (GetInTransition()) return;
    Popups::Open<PanelPopupPlayerProfile>();
    HomeClickTracker::CountClick(&ClickData::PlayerProfile);
}

void PanelMenuPlayer::OnButton_Energy()
{
    if (GetInTransition()) return;
    Popups::Open<PanelPopupEnergyInfo>();
    HomeClickTracker::CountClick(&ClickData::Energy);
}

static std::string WhatFor(eCurrency currency)
{
    return PanelMenuItemObject::GetDesc({eItemCategory::CURRENCY, static_cast<int>(currency), 0, 0, 0});
}

void PanelMenuPlayer::OnButton_CurrencyHard()
{
    Explain(*widgetCurrencyHard, WhatFor(eCurrency::Gold));
    HomeClickTracker::CountClick(&ClickData::Gold);
}

void PanelMenuPlayer::OnButton_CurrencySoft()
{
    if (GetInTransition()) return;
    Popups::Open<PanelPopupCurrencyInfo>();
    HomeClickTracker::CountClick(&ClickData::ResourceSummary);
}
