// The player's loot cases, opened from the menu.
#include "core/audio/AudioManager.h"
#include "engine/input/Input.h"
#include "engine/input/Touchscreen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Picture.h"
#include "game/StartedGame.h"
#include "game/stage/vault/VaultController.h"
#include "game/stage/vault/VaultStage.h"
#include "items/tables/Boosts.h"
#include "items/tables/Gacha.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/CollectionManager.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "player/profile/PlayerProfileData.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupOverdriveReward.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/loot/PanelMenuLootClaim.h"
#include "screens/loot/PanelMenuLootGachaObject.h"
#include "screens/loot/PanelMenuLootItems.h"
#include "screens/loot/PanelMenuLootOpen.h"
#include "screens/loot/PanelMenuLootReroll.h"
#include "screens/loot/PanelMenuLootSelectObject.h"
#include "screens/loot/PanelMenuLootStashObject.h"
#include "screens/loot/PanelPopupBatchOverdriveReward.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/loot/PanelPopupSelectReward.h"
#include "screens/loot/VaultMonitor.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/squad/PanelMenuSquadInfoSelect.h"
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"
#include "support/Asked.h"
#include "support/KeyPlayer.h"
#include "support/Mishaps.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"
#include "ui/shared/filter/PanelMenuFilterTypeObject.h"

using Vault = GameTest;

static LootCases& Cases() { return PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases; }
static Ref<PanelPopupItemReward> Rewards() { return PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>(); }
static PanelMenuLoot& TheVault() { return *Scenes::FindComponent<PanelMenuLoot>(); }

template <class Condition> static bool RunUntil(const Condition& holds, float seconds = 20.0f)
{
    for (float time = 0.0f; time < seconds && !holds(); time += 0.1f) UiPlayer::RunSeconds(0.1f);
    return holds();
}
static bool IsTapWanted() { return TheVault().panelGachaOpen->tapToStop->IsActive(); }

/// Stops the reel that draws a reward, goes on, and collects the reward, as a player would.
static void SeeToTheEnd()
{
    const auto isOver = [] {
        const PanelMenuLootClaim& claim = *TheVault().panelGachaClaim;
        return !PanelMenuLoot::IsOpening() && !claim.IsAutoOpening();
    };
    UiPlayer::RunSeconds(0.6f);
    for (int i = 0; i < 3000 && !isOver(); ++i) {
        if (IsTapWanted()) UiPlayer::PressEnter();
        if (const auto rewards = Rewards()) rewards->OnButton_Close();
        if (const auto copies = PopupManager::GetInstance()->GetPopup<PanelPopupOverdriveReward>())
            copies->OnButton_Close();
        if (const auto choice = PopupManager::GetInstance()->GetPopup<PanelPopupSelectReward>()) {
            choice->gridItems->Object().GetAllInChildren<PanelMenuItemObject>()[0]->OnButton_Select();
            choice->OnButton_Claim();
        }
        if (const auto batch = PopupManager::GetInstance()->GetPopup<PanelPopupBatchOverdriveReward>()) {
            if (batch->objOverdriveButton->IsActive()) UiPlayer::Picture("vault_copies");
            if (batch->objCloseLabel->IsActive()) UiPlayer::Picture("vault_batch");
            batch->OnButton_Close();
        }
        UiPlayer::RunSeconds(0.1f);
    }
    EXPECT_TRUE(isOver());
    UiPlayer::RunSeconds(0.6f);
    // closes the store's offer that sometimes opens after a case
    if (PopupManager::GetInstance()->AttemptClosePopup()) UiPlayer::RunSeconds(0.6f);
}

static void EnterVault()
{
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOOT);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>(); }));
    UiPlayer::RunSeconds(0.6f);
}

TEST_F(Vault, EachCasesWindowShowsAnotherPrize)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOOT);
    for (int moment = 0; moment < 8; ++moment) {
        UiPlayer::RunSeconds(3.5f);
        std::vector<std::string> prizes;
        for (const auto* card : TheVault().Object().GetAllInChildren<PanelMenuLootGachaObject>())
            prizes.push_back(PanelMenuItemObject::GetTitle(
                *card->gridContents->Object().GetInChildren<PanelMenuItemObject>()->Info()));
        EXPECT_GT(prizes.size(), 3u);
        std::ranges::sort(prizes);
        EXPECT_EQ(std::ranges::adjacent_find(prizes), prizes.end()) << testing::PrintToString(prizes);
    }
}

TEST_F(Vault, TellsFromHowManyThePlayerChooses)
{
    StartGame();
    constexpr GachaType scouts = GachaType::CHOICE_WRESTLERS;
    Cases().AddGacha(scouts, 1);
    EnterVault();
    UiPlayer::Picture("vault_choice");
    const Gacha& gacha = *ItemTables::Current().GetGacha(scouts);
    const size_t all = gacha.GetGachaInfo(PlayerData::Level()).size(),
                 offered = LootOpening::ItemsToChooseFrom(scouts).size();
    EXPECT_LT(offered, all);
    EXPECT_EQ(PanelPopupItemInfo::ContentsCaption(gacha, all),
              Texts::Format("k_POP_ITEM_CONTENTS_CHOICE", offered, all));
}

TEST_F(Vault, OpensACaseThatIsDraggedToItsDoor)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 2);
    EnterVault();
    PanelMenuLoot::ShowLootClaim(GachaType::MAIN_EVENT, false);
    UiPlayer::RunSeconds(1.0f);
    const Vec2 place = UiRoot::WorldToScreen(Scenes::FindComponent<PanelMenuLootSelectObject>()->Object().Position());
    const Vec2 door = 0.5f * Vec2(Screen::Width(), Screen::Height()) + Vec2(300.0f, 0.0f);
    const auto draw = [&](Touchscreen& screen, Vec2 to) {
        screen.TouchAt(0, place);
        for (const float part : {0.0f, 0.3f, 0.6f, 1.0f}) {
            screen.Move(0, glm::mix(place, to, part));
            UiPlayer::RunFrames(2);
        }
    };
    Touchscreen* screen = &Input::Add<Touchscreen>();
    screen->TouchAt(1, door);
    draw(*screen, place + Vec2(80.0f, 0.0f));
    screen->Lift(0);
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(PanelMenuLoot::IsOpening()) << "only another finger rests there";
    draw(*screen, door);
    Input::Remove(*screen);
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(PanelMenuLoot::IsOpening())
        << "the system has taken the player's touch away, so the case shouldn't open";
    screen = &Input::Add<Touchscreen>();
    draw(*screen, door);
    screen->Lift(0);
    UiPlayer::RunFrames(2);
    EXPECT_TRUE(PanelMenuLoot::IsOpening());
    Input::RemoveAll();
}

/// A press on a loot case's card must open the case. The list comes back when no case is left.
TEST_F(Vault, OpensACaseBeforeItsDoor)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 2);
    EnterVault();
    UiPlayer::Picture("vault");
    PanelMenuLoot::OnAttemptLootClaimEvent(GachaType::MAIN_EVENT);
    ASSERT_TRUE(RunUntil(IsTapWanted));
    UiPlayer::Picture("vault_reel");
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 2)
        << "nothing should be drawn before the player stops the reel";
    UiPlayer::PressEnter();
    UiPlayer::RunFrames(2);
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 1);
    UiPlayer::RunSeconds(4.2f);
    UiPlayer::Picture("vault_opened");
    SeeToTheEnd();
    UiPlayer::Picture("vault_claim");
    UiPlayer::Click(*TheVault().panelGachaClaim, "buttonOpen");
    SeeToTheEnd();
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 0);
    EXPECT_TRUE(TheVault().panelGachaList->IsActive());
}

TEST_F(Vault, ShowsWhatIsInACaseBeforeWhatATaskHasBrought)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    EnterVault();
    PanelMenuLoot::OnAttemptLootClaimEvent(GachaType::MAIN_EVENT);
    ASSERT_TRUE(RunUntil(IsTapWanted));
    const SceneObject& back = *Scenes::FindComponent<PanelMenuPlayer>()->backButton;
    EXPECT_FALSE(back.IsActive()) << "it would only draw, as every press does";
    const std::string task = "In the gym";
    RewardAnalyser::CacheRewards(eGameMode::COLLECTION, task, "",
                                 {RewardItem(eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 1, 5)});
    CollectionManager::OnRewardsEarned();
    const auto isTold = [&] { return Rewards() && UiPlayer::TextOf(*Rewards(), "labelTitle") == task; };
    PanelNotification::AddMessage("", "You got 4 wrestlers with 3 stars", "", 1.0f);
    const auto isAnyNews = [] { return Rewards() || UIManager::GetInstance()->_pnlNotification->GetActive(); };
    EXPECT_FALSE(RunUntil(isAnyNews, 2.5f));
    UiPlayer::PressEnter();
    const auto isOpen = [] { return PanelMenuLoot::IsOpening(); };
    while (isOpen()) {
        EXPECT_FALSE(isTold());
        if (IsTapWanted()) UiPlayer::PressEnter();
        if (const auto rewards = Rewards()) rewards->OnButton_Close();
        UiPlayer::RunSeconds(0.2f);
    }
    EXPECT_TRUE(RunUntil(isTold, 2.0f));
    EXPECT_TRUE(back.IsActive());
}

/// Other screens must not lead to a loot case that can't be opened yet, since the button for opening it would do
/// nothing.
TEST_F(Vault, BringsNoCaseBeforeItsDoorThatOpensLater)
{
    StartGame();
    constexpr GachaType type = GachaType::MAIN_EVENT;
    Gacha& gacha =
        *std::ranges::find(ItemTables::Current().m_GachaCollection.All(), type, &Gacha::m_eGachaCollectionType);
    const int64_t before = std::exchange(gacha.m_OpenEpocTime, GameManager::TimeInSeconds() + 3600);
    Cases().AddGacha(type, 1);
    EXPECT_FALSE(PanelMenuLoot::ShowLootClaim(type));
    EnterVault();
    for (PanelMenuLootGachaObject* card : TheVault().Object().GetAllInChildren<PanelMenuLootGachaObject>())
        if (UiPlayer::TextOf(*card, "labelName") ==
            PanelMenuItemObject::GetTitle(eItemCategory::GACHA, static_cast<int>(type), 0))
            UiPlayer::Click(card->Object());
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>())
        << "the player should be able to read about the case";
    gacha.m_OpenEpocTime = before;
    EXPECT_TRUE(PanelMenuLoot::ShowLootClaim(type));
}

TEST_F(Vault, OffersToOpenTogetherOnlyWhatOpensTogether)
{
    StartGame();
    Gacha& secret = *std::ranges::find(ItemTables::Current().m_GachaCollection.All(), GachaType::MAIN_EVENT,
                                       &Gacha::m_eGachaCollectionType);
    const bool before = std::exchange(secret.HideItems, true);
    Cases().AddGacha(GachaType::MAIN_EVENT, 3);
    EnterVault();
    PanelMenuLootClaim& claim = *TheVault().panelGachaClaim;
    EXPECT_TRUE(claim.LoadGachaLoot(eGachaTabType::MAIN, GachaType::MAX));
    EXPECT_FALSE(claim.buttonGachaClaimAll->IsSetActive()) << "besides them there is only the free one";
    secret.HideItems = before;
    EXPECT_TRUE(claim.LoadGachaLoot(eGachaTabType::MAIN, GachaType::MAX));
    EXPECT_TRUE(claim.buttonGachaClaimAll->IsSetActive());
}

/// The vault opens on a tab where a case waits, even one that must be scrolled to.
TEST_F(Vault, OpensWhereACaseWaits)
{
    StartGame();
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::HOURLY), 1);
    Cases().AddGachaShards(GachaType::STORY_SHARDS, 150);
    EnterVault();
    EXPECT_EQ(TheVault().State(), eLootState::GACHA_SHARDS)
        << "the case that the player has earned should come before the free one";
}

TEST_F(Vault, ArrowsLeadFromItsLastCaseUpToTheTabs)
{
    StartGame();
    EnterVault();
    KeyPlayer keys;
    for (int i = 0; i < 20; ++i) keys.Press(Key::RightArrow);
    const auto isTab = [] {
        const SceneObject* framed = MenuKeyboard::GetInstance()->Framed();
        return framed && framed->GetInParents<PanelMenuSubNavigation>();
    };
    for (int i = 0; i < 5 && !isTab(); ++i) keys.Press(Key::UpArrow);
    EXPECT_TRUE(isTab());
    Input::RemoveAll();
}

/// A loot case is opened by a reel of pictures, which stops at the reward. The pictures beside the reward must differ
/// from it, or it would look as if nothing else could have come.
TEST_F(Vault, StopsTheReelBesideWhatElseCouldHaveCome)
{
    StartGame();
    EnterVault();
    const Ref<VaultMonitor> reel = Templates::Make<VaultMonitor>("Component/VaultMonitor", UiRoot::Get().Object());
    const std::vector<ItemInfo> things = {{eItemCategory::CURRENCY, static_cast<int>(eCurrency::InApp), 0, 1, 1},
                                          {eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), 0, 1, 1}};
    for (int turn = 0; turn < 12; ++turn) {
        const ItemInfo& reward = things[static_cast<size_t>(turn % 2)];
        reel->LoadMonitor(things);
        reel->SpinScreen();
        UiPlayer::RunSeconds(0.5f + 0.07f * static_cast<float>(turn));
        reel->StopScreen(reward);
        ASSERT_TRUE(RunUntil([&] { return !reel->SpinActive(); }));
        std::set<std::string> seen;
        for (const auto& item : {reel->item0, reel->item1, reel->item2}) seen.insert(item->spriteIcon->SpriteName());
        EXPECT_EQ(seen.size(), 2u) << turn;
    }
    reel->Object().Destroy();
}

TEST_F(Vault, LampsRunWhileTheReelMovesAndAllShineOnceItStands)
{
    StartGame();
    EnterVault();
    auto& vault = *Scenes::FindComponent<VaultController>(true);
    vault.Object().SetActive(true);
    const ItemInfo money(eItemCategory::CURRENCY, static_cast<int>(eCurrency::InApp), 0, 1, 1);
    const auto lit = [&] {
        return std::array{vault.lamps0->IsActive(), vault.lamps1->IsActive(), vault.lamps2->IsActive()};
    };
    vault.LoadMonitor({money});
    vault.SpinMonitor();
    std::set<std::array<bool, 3>> seen;
    for (int i = 0; i < 60; ++i) {
        UiPlayer::RunFrames(1);
        seen.insert(lit());
    }
    EXPECT_EQ(seen, (std::set<std::array<bool, 3>>{{false, true, true}, {true, false, true}, {true, true, false}}));
    vault.StopMonitor(money);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<VaultMonitor>()->objHighlight->IsActive(); }));
    UiPlayer::RunFrames(1);
    EXPECT_EQ(lit(), (std::array{true, true, true}));
    vault.ResetMonitor();
}

TEST_F(Vault, CountsTheStarsOfADrawnWrestlerAndSaysTheName)
{
    StartGame();
    constexpr int enough = 12; // number of cases to open until one surely contains a wrestler, as most of them do
    Cases().AddGacha(GachaType::CHAMPIONS_SHARED, enough);
    EnterVault();
    const AudioManager& audio = AudioManager::Instance();
    const auto isCounted = [&] { return audio.IsPlaying(eAudioSource::CROWD); };
    for (int opened = 0; opened < enough && !isCounted(); ++opened) {
        if (opened > 0) SeeToTheEnd();
        PanelMenuLoot::OnAttemptLootClaimEvent(GachaType::CHAMPIONS_SHARED);
        ASSERT_TRUE(RunUntil(IsTapWanted));
        UiPlayer::PressEnter();
        RunUntil(isCounted, 5.0f);
    }
    ASSERT_TRUE(isCounted());
    UiPlayer::Picture("vault_wrestler");
    EXPECT_FALSE(audio.IsPlaying(eAudioSource::VOICE_COMM1));
    ASSERT_TRUE(RunUntil([&] { return audio.IsPlaying(eAudioSource::VOICE_COMM1); }, 5.0f));
    EXPECT_FALSE(audio.IsPlaying(eAudioSource::CROWD));
}

TEST_F(Vault, OpensTenAtOnce)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 11);
    Cases().AddGachaShards(GachaType::STORY_SHARDS, 150);
    EnterVault();
    UiPlayer::Click(TheVault(), "buttonOpenAll");
    UiPlayer::RunSeconds(2.2f);
    UiPlayer::Picture("vault_ten");
    SeeToTheEnd();
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT) + Cases().GetGachaQuantity(GachaType::HOURLY), 2);
    EXPECT_EQ(Cases().GetGachaShards(GachaType::STORY_SHARDS), 150) << "that is another tab";
}

/// Cases are opened in batches until the player stops this. Those that are left must stay closed.
TEST_F(Vault, OpensThemAllByItself)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 35);
    EnterVault();
    PanelMenuLoot::OnAttemptLootClaimEvent(GachaType::MAIN_EVENT);
    SeeToTheEnd();
    const PanelMenuLootClaim& claim = *TheVault().panelGachaClaim;
    UiPlayer::Click(claim, "buttonGachaAutoOpen");
    EXPECT_TRUE(RunUntil([] { return Cases().GetGachaQuantity(GachaType::MAIN_EVENT) == 14; }, 60.0f));
    UiPlayer::RunSeconds(4.0f);
    UiPlayer::Picture("vault_auto");
    LootBatchButtons::OnAutoOpenCancelEvent();
    SeeToTheEnd();
    EXPECT_FALSE(claim.IsAutoOpening());
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 14);
    UiPlayer::Picture("vault_stopped");
}

/// The next case opens by itself after the player has read about a reward. A case is used up when the player takes its
/// reward.
TEST_F(Vault, GoesOnByItselfOnceTheTextAboutARewardIsClosed)
{
    StartGame();
    const auto rewards =
        Popups::Open<PanelPopupItemReward>("", "", std::vector{ItemInfo(eItemCategory::XP, 0, 0, 9, 0)});
    rewards->SetBatch({.opened = 10, .total = 30, .size = 10, .goesOn = true});
    ASSERT_TRUE(RunUntil([&] { return rewards->batchButtons->IsActive(); }));
    UiPlayer::Click(rewards->gridItems->Object().GetInChildren<PanelMenuItemObject>()->Object());
    UiPlayer::RunSeconds(0.5f);
    PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>()->OnButton_Close();
    EXPECT_TRUE(RunUntil([&] { return !rewards; }, 8.0f));
}

/// A popup lists the copies of wrestlers that the player has drawn, and has a button that turns them into overdrive
/// levels. When the player comes back from a wrestler's details, that button must work at once.
TEST_F(Vault, CashesInCopiesAsSoonAsTheirListIsUncovered)
{
    StartGame();
    std::vector<ItemInfo> copies;
    for (int name : {2, 3, 4, 5, 6}) copies.push_back(ItemInfo::Of(eItemCategory::CHARACTERS, name, 2, 1));
    for (const int frames : {1, 20, 45}) {
        SCOPED_TRACE(frames);
        for (int owned = 0; owned < 2; ++owned)
            for (const ItemInfo& copy : copies) RewardAnalyser::ProcessItem(copy, 1, "GACHA");
        const auto batch =
            Popups::Open<PanelPopupBatchOverdriveReward>(copies, LootBatch{.opened = 5, .total = 5, .size = 5});
        ASSERT_TRUE(RunUntil([&] { return batch->objOverdriveButton->IsActive(); }));
        UiPlayer::Click(batch->gridCharacters->Object().GetInChildren<PanelMenuItemObject>()->Object());
        UiPlayer::RunSeconds(0.5f);
        ASSERT_FALSE(batch->IsOpen());
        PopupManager::GetInstance()->Shown()->OnButton_Close();
        UiPlayer::RunFrames(frames);
        EXPECT_TRUE(batch->objOverdriveButton->IsActive()) << "all stand there already";
        batch->OnButton_Overdrive();
        const auto collect = [&] {
            if (batch) batch->OnButton_Close();
            return !batch;
        };
        EXPECT_TRUE(RunUntil(collect, 10.0f));
        PopupManager::GetInstance()->DeactivatePopup();
    }
}

TEST_F(Vault, StopsOpeningAllByTheBackKey)
{
    StartGame();
    const auto rewards =
        Popups::Open<PanelPopupItemReward>("", "", std::vector{ItemInfo(eItemCategory::XP, 0, 0, 9, 0)});
    rewards->SetBatch({.opened = 10, .total = 30, .size = 10, .goesOn = true});
    int stops = 0;
    const Connection hears = LootBatchButtons::OnAutoOpenCancelEvent.Connect([&] { ++stops; });
    ASSERT_TRUE(RunUntil([&] { return rewards->batchButtons->IsActive(); }));
    UIManager::GetInstance()->OnInput_Back();
    EXPECT_EQ(stops, 1);
    UiPlayer::RunSeconds(5.0f);
    EXPECT_TRUE(rewards && rewards->IsOpen()) << "what has come stays until it is collected";
    UIManager::GetInstance()->OnInput_Back();
    EXPECT_TRUE(RunUntil([&] { return !rewards; }, 8.0f));
    EXPECT_EQ(stops, 1);
}

/// While a popup closes, a notice opens, for example because the alliance has removed the player. The player must still
/// be able to go on.
TEST_F(Vault, LosesNoWayOutThoughANoticeComesWhileRewardsAreCollected)
{
    StartGame();
    const auto batch = Popups::Open<PanelPopupBatchOverdriveReward>(
        std::vector{ItemInfo::Of(eItemCategory::CHARACTERS, 3, 2, 1)}, LootBatch{.opened = 5, .total = 5, .size = 5});
    const auto canCollect = [&] {
        batch->OnButton_Overdrive();
        return batch->objCloseLabel->IsActive();
    };
    ASSERT_TRUE(RunUntil(canCollect));
    batch->OnButton_Close();
    UiPlayer::RunFrames(2);
    PanelPopupOk::OpenOverOthers("", "");
    UiPlayer::RunSeconds(1.0f);
    PopupManager::GetInstance()->GetPopup<PanelPopupOk>()->OnButton_Close();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive());
}

TEST_F(Vault, LetsThePlayerChoose)
{
    StartGame();
    for (GachaType type : {GachaType::CHOICE_WRESTLERS, GachaType::PICKER_STYLE}) {
        Cases().AddGacha(type, 1);
        PanelMenuLoot::ShowLootClaim(type);
        const auto popup = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupSelectReward>(); };
        ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(popup()); }));
        UiPlayer::RunSeconds(0.8f);
        const auto tiles = popup()->gridItems->Object().GetAllInChildren<PanelMenuItemObject>();
        ASSERT_EQ(tiles.size(), type == GachaType::PICKER_STYLE ? 4u : 3u) << "clothes, or gold";
        EXPECT_FALSE(popup()->buttonClaim->IsActive());
        const ItemInfo chosen = *tiles[1]->Info();
        UiPlayer::Click(tiles[1]->Object());
        UiPlayer::Picture("vault_choice");
        EXPECT_EQ(Cases().GetGachaQuantity(type), 1);
        UiPlayer::Click(*popup(), "buttonClaim");
        EXPECT_EQ(Cases().GetGachaQuantity(type), 0);
        ASSERT_TRUE(RunUntil([] { return static_cast<bool>(Rewards()); }));
        EXPECT_EQ(*Rewards()->gridItems->Object().GetAllInChildren<PanelMenuItemObject>()[0]->Info(), chosen);
        SeeToTheEnd();
        ASSERT_TRUE(RunUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; }));
    }
}

TEST_F(Vault, OpensCasesToChooseFromWithTheOthers)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 2);
    Cases().AddGacha(GachaType::CHOICE_WRESTLERS, 2);
    EnterVault();
    UiPlayer::Click(TheVault(), "buttonOpenAll");
    SeeToTheEnd();
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 0);
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::CHOICE_WRESTLERS), 0);
}

/// Spins the reel until the player can stop it. The player has one chance to draw again.
static void BeginToDraw()
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    PlayerData::Current().m_inventory->AddGachaReRoll(eSeasonPassType::PASS_1);
    ASSERT_EQ(PlayerData::Current().m_inventory->GetGachaRerollCount(), 1);
    PanelMenuLoot::ShowLootClaim(GachaType::MAIN_EVENT);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>() && IsTapWanted(); }));
}

/// A player who draws again must get a reward that is worth at least as much as the first.
TEST_F(Vault, OpensACaseAgainWherePossible)
{
    StartGame();
    BeginToDraw();
    PlayerData& player = PlayerData::Current();
    UiPlayer::PressEnter();
    const PanelMenuLootReroll& question = *TheVault().panelGachaReroll;
    ASSERT_TRUE(RunUntil([&] { return question.IsActive(); }));
    UiPlayer::Picture("vault_reroll");
    EXPECT_FALSE(UiPlayer::TextOf(question, "labelDrawn").empty())
        << "the player should see what another draw would lose";
    player.m_inventory->AddGachaReRoll(eSeasonPassType::PASS_1);
    PlayerInventory::OnInventoryChangedEvent();
    EXPECT_NE(UiPlayer::TextOf(question, "labelUse"), "")
        << "the player should know what another draw would throw away";
    EXPECT_EQ(UiPlayer::TextOf(question, "labelRerolls"), "2 left");
    EXPECT_TRUE(player.m_inventory->RemoveGachaReroll());
    UiPlayer::Click(question, "buttonReroll");
    EXPECT_TRUE(question.IsActive()) << "the player's taps were meant for the reel, not for this question";
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Click(question, "buttonReroll");
    EXPECT_EQ(player.m_inventory->GetGachaRerollCount(), 0);
    EXPECT_FALSE(question.IsActive());
    SeeToTheEnd();
    EXPECT_TRUE(RunUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; }));
}

/// A link leads the player to the store while the game asks whether to draw again. The question must disappear.
TEST_F(Vault, AsksNoMoreAboutDrawingAgainOnceItIsLeft)
{
    StartGame();
    BeginToDraw();
    UiPlayer::PressEnter();
    ASSERT_TRUE(RunUntil([] { return TheVault().panelGachaReroll->IsActive(); }));
    GameManager::OnDeepLink("zplkravix://STORE");
    UiPlayer::RunSeconds(1.0f);
    EnterVault();
    EXPECT_FALSE(TheVault().panelGachaReroll->IsActive());
}

/// The player closes the game before the case is open. The next start must tell what was in the case.
TEST_F(Vault, TellsAtHomeWhatAnUnseenCaseHeld)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    PanelMenuLoot::ShowLootClaim(GachaType::MAIN_EVENT);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>() && IsTapWanted(); }));
    UiPlayer::PressEnter();
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    ASSERT_TRUE(RunUntil([&] { return !inventory.UnseenLoot().empty(); }, 2.0f));
    const std::string prize = inventory.UnseenLoot().front().ToString(), saved = inventory.Pack();
    SeeToTheEnd();
    EXPECT_TRUE(inventory.UnseenLoot().empty());
    EXPECT_TRUE(inventory.LoadData(saved));
    ASSERT_EQ(inventory.UnseenLoot().size(), 1u);
    EXPECT_EQ(inventory.UnseenLoot().front().ToString(), prize);
    HomeGreetings::greets = true;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    EXPECT_TRUE(RunUntil([] { return Rewards() && Rewards()->GetActive(); }));
    EXPECT_TRUE(inventory.UnseenLoot().empty()) << "once";
}

TEST_F(Vault, LetsThePlayerGoThoughSomethingFailsInIt)
{
    Mishaps::Expect();
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    // Destroys the place to which the case flies. The player must still be able to leave.
    Scenes::FindComponent<VaultStage>()->vault->lootTarget->Destroy();
    PanelMenuLoot::ShowLootClaim(GachaType::MAIN_EVENT);
    ASSERT_TRUE(RunUntil(&PanelMenuLoot::IsOpening));
    EXPECT_TRUE(RunUntil([] { return !PanelMenuLoot::IsOpening(); }));
    UIManager::GetInstance()->OnInput_Back();
    EXPECT_TRUE(RunUntil([] { return UIManager::GetStateMenu() == UIManager::MenuState::HOME; }, 3.0f));
}

TEST_F(Vault, LetsThePlayerGoThoughItCantOfferAnotherDraw)
{
    Mishaps::Expect();
    StartGame();
    BeginToDraw();
    TheVault().panelGachaReroll->labelDrawn->Object().Destroy();
    UiPlayer::PressEnter();
    SeeToTheEnd();
    EXPECT_FALSE(PanelMenuLoot::IsOpening());
}

/// A link leads the player to the store while the reel runs, whose sound must end.
TEST_F(Vault, FallsSilentOnceItIsLeft)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 1);
    PanelMenuLoot::ShowLootClaim(GachaType::MAIN_EVENT);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>() && IsTapWanted(); }));
    const auto isHeard = [] { return AudioManager::Instance().IsPlaying(eAudioSource::UI_STATE); };
    ASSERT_TRUE(isHeard());
    GameManager::OnDeepLink("zplkravix://STORE");
    EXPECT_TRUE(RunUntil([&] { return !isHeard(); }, 5.0f));
}

/// The player chooses to open more cases, and leaves before these open. On the next visit, only what the player asks
/// for is opened.
TEST_F(Vault, OpensNoMoreThanAskedForLater)
{
    StartGame();
    Cases().AddGacha(GachaType::MAIN_EVENT, 13);
    EnterVault();
    UiPlayer::Click(TheVault(), "buttonOpenAll");
    ASSERT_TRUE(RunUntil([] { return Rewards() && Rewards()->GetActive(); }));
    LootBatchButtons::OnRequestClaimAllEvent();
    GameManager::OnDeepLink("zplkravix://STORE");
    UiPlayer::RunSeconds(1.0f);
    const int left = Cases().GetGachaQuantity(GachaType::MAIN_EVENT);
    ASSERT_GT(left, 1);
    EnterVault();
    PanelMenuLoot::OnAttemptLootClaimEvent(GachaType::MAIN_EVENT);
    SeeToTheEnd();
    UiPlayer::RunSeconds(3.0f);
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), left - 1);
}

/// A server's table may have lost what a case contains. The player must keep the case then.
TEST_F(Vault, KeepsACaseInWhichThereIsNothing)
{
    StartGame();
    auto* gacha = const_cast<Gacha*>(ItemTables::Current().GetGacha(GachaType::MAIN_EVENT));
    for (GachaItemOption& option : gacha->m_GachaOption) option = {};
    Cases().AddGacha(GachaType::MAIN_EVENT, 2);
    EnterVault();
    PanelMenuLoot::OnAttemptLootClaimEvent(GachaType::MAIN_EVENT);
    SeeToTheEnd();
    UiPlayer::Click(*TheVault().panelGachaClaim, "buttonGachaClaimAll");
    SeeToTheEnd();
    EXPECT_EQ(Cases().GetGachaQuantity(GachaType::MAIN_EVENT), 2);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(TheVault().panelGachaList->IsActive());
}

/// A player without a profile picture is shown by their best character. This must not change before the player has seen
/// who was drawn.
TEST_F(Vault, KeepsSecretWhoIsAboutToBeDrawn)
{
    StartGame();
    PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>() != nullptr; }));
    const auto& player = *Scenes::FindComponent<PanelMenuPlayer>();
    const auto before = player.textureCharacter->GetTexture();
    PanelMenuPlayer::OnToggleTallyEvent(false);
    PlayerData::Current().AddedCharactersToOwnedList(eCharacterNames::Velvet, eRarity::STAR_5, 1, "");
    PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(player.textureCharacter->GetTexture(), before);
    PanelMenuPlayer::OnToggleTallyEvent(true);
    EXPECT_NE(player.textureCharacter->GetTexture(), before);
}

/// The question whether to draw again must tell what becomes of the first reward. A player who stops the reel with
/// Enter may press it once too often, and so answer the question by mistake.
TEST_F(Vault, TellsWhatStaysAfterAnotherDraw)
{
    StartGame();
    EnterVault();
    auto& question = *TheVault().Object().GetInChildren<PanelMenuLootReroll>(true);
    for (const auto& [kind, words] :
         {std::pair(eItemCategory::CHAR_OUTFIT, "stays yours"), {eItemCategory::CURRENCY, "is gone"}}) {
        question.EnableReroll({kind, 0, -1, 1, 0}, [](bool) {});
        EXPECT_THAT(question.labelQuestion->Text(), testing::HasSubstr(words));
    }
}

TEST_F(Vault, NeverProposesToDrawAgain)
{
    StartGame();
    PlayerData::Current().m_inventory->AddGachaReRoll(eSeasonPassType::PASS_1);
    PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>() != nullptr; }));
    PanelMenuLootReroll& question = *TheVault().panelGachaReroll;
    std::vector<bool> wants;
    KeyPlayer keys;
    const auto ask = [&](std::initializer_list<Key> pressed) {
        question.EnableReroll(ItemInfo::Of(eItemCategory::CURRENCY, 1, 0, 100),
                              [&](bool isAgain) { wants.push_back(isAgain); });
        UiPlayer::RunSeconds(1.0f);
        for (const Key key : pressed) keys.Press(key);
        UiPlayer::RunSeconds(0.5f);
    };
    ask({Key::RightArrow, Key::RightArrow, Key::Enter});
    ask({Key::Enter});
    ask({Key::Tab, Key::Enter});
    EXPECT_EQ(wants, (std::vector{true, false, true}));
}

/// The game must tell whether a drawn wrestler is new. While it asks whether to draw again, the player already owns the
/// wrestler.
TEST_F(Vault, SaysWhetherThePlayerHasThatWrestler)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.m_inventory->AddGachaReRoll(eSeasonPassType::PASS_1);
    PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>() != nullptr; }));
    PanelMenuLootReroll& question = *TheVault().panelGachaReroll;
    const auto told = [&](eRarity rarity) {
        player.AddedCharactersToOwnedList(eCharacterNames::Velvet, rarity, 1, "");
        question.EnableReroll(ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Velvet),
                                           static_cast<int>(rarity), 1),
                              [](bool) {});
        return UiPlayer::TextOf(question, "labelUse");
    };
    EXPECT_EQ(told(eRarity::STAR_3), Texts::Get("k_REROLL_NEW"));
    EXPECT_EQ(told(eRarity::STAR_3), Texts::Get("k_REROLL_COPY"));
    EXPECT_EQ(told(eRarity::STAR_5), Texts::Get("k_REROLL_STARS"));
}

/// Items from a server or another player must appear in the list at once. They come without a popup whose closing would
/// refresh it.
TEST_F(Vault, ShowsWhatComesWhileItIsOpen)
{
    StartGame();
    PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    UiPlayer::RunFrames(3);
    auto* vault = Scenes::FindComponent<PanelMenuLoot>();
    ASSERT_TRUE(vault && vault->GetInTransition());
    const auto tiles = [&] {
        return vault->panelItems->gridInventory->Object().GetAllInChildren<PanelMenuItemObject>().size();
    };
    size_t known = tiles();
    for (eBoostID drink : {eBoostID::XP_BOOST_1, eBoostID::ATK_BOOST_1}) {
        PlayerData::Current().m_inventory->m_ItemsInventory.Add({eItemCategory::BOOSTS, static_cast<int>(drink)});
        UiPlayer::RunFrames(2);
        EXPECT_EQ(tiles(), ++known) << EnumText(drink);
        UiPlayer::RunSeconds(1.0f); // waits until the screen has come in completely
    }
}

TEST_F(Vault, ReadingAboutThingsUsesNoneUp)
{
    StartGame();
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    for (const StackKind& kind : StackKind::All())
        for (int first = 1; first <= 3; ++first) inventory.m_ItemsInventory.Add({kind.category, first, 1}, 2);
    inventory.AddGachaReRoll(eSeasonPassType::PASS_1);
    size_t kinds = 0;
    for (const StackKind& kind : StackKind::All()) {
        const std::vector<ItemInfo> items = inventory.m_ItemsInventory.GetItems(kind.category);
        if (items.empty()) continue;
        ++kinds;
        const auto popup = Popups::Open<PanelPopupOwnedItem>(items.front());
        UiPlayer::RunSeconds(0.3f);
        const std::string before = popup->objItem->labelCount->Text();
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER); // as if other data of the player had changed
        UiPlayer::RunFrames(2);
        EXPECT_EQ(popup->objItem->labelCount->Text(), before) << items.front().ToString();
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.3f);
    }
    EXPECT_GT(kinds, 10u);
}

TEST_F(Vault, LeadsToWhereTitlesAndPicturesAreWorn)
{
    StartGame();
    PopupManager& popups = *PopupManager::GetInstance();
    const auto use = [](eItemCategory kind) {
        const auto popup = Popups::Open<PanelPopupOwnedItem>(ItemInfo(kind, 1, 0, 0, 1));
        UiPlayer::RunSeconds(0.4f);
        UiPlayer::Picture("owned_" + EnumText(kind));
        UiPlayer::Click(*popup, "buttonUse");
        UiPlayer::RunSeconds(0.6f);
    };
    use(eItemCategory::TITLE);
    EXPECT_TRUE(popups.GetPopupActive<PanelPopUpTitleSystem>());
    popups.AttemptClosePopup();
    UiPlayer::RunSeconds(0.6f);
    const std::string before = PlayerProfileData::Mine().CustomProfileIcon;
    use(eItemCategory::PROFILE_ICONS);
    EXPECT_TRUE(popups.GetPopupActive<PanelPopupPlayerProfile>());
    EXPECT_NE(PlayerProfileData::Mine().CustomProfileIcon, before) << "the picture is worn at once";
    popups.AttemptClosePopup();
    UiPlayer::RunSeconds(0.6f);
    use(eItemCategory::MGR_CONTRACT_MATERIAL);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::SQUAD);
}

TEST_F(Vault, GearLeadsToAWrestlerWhoCanUseIt)
{
    StartGame();
    // the player has looked at a wrestler of somebody else
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    const auto* cards = Scenes::FindComponent<PanelMenuSquadInfoSelect>();
    UiPlayer::Click(cards->gridSquad->Object().GetAllInChildren<PanelMenuSquadListObject>().at(3)->Object());
    EnterVault();
    const auto open = [](eCharacterColors color) {
        const ItemInfo gear = ItemInfo::Of(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
                                           static_cast<int>(color), 1);
        PlayerData::Current().m_inventory->m_ItemsInventory.Add(gear.Id());
        const auto popup = Popups::Open<PanelPopupOwnedItem>(gear);
        UiPlayer::RunSeconds(0.4f);
        UiPlayer::Picture("gear_" + EnumText(color));
        return popup;
    };
    const auto useless = open(eCharacterColors::HIGHFLYER);
    EXPECT_FALSE(useless->buttonUse->IsActive());
    EXPECT_EQ(useless->labelSource->Text(), Texts::Get("k_USE_NOBODY"));
    useless->ClosePopup(true);
    UiPlayer::RunSeconds(0.4f);
    UiPlayer::Click(*open(eCharacterColors::POWERHOUSE), "buttonUse");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("gear_used");
    const auto* details = Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    ASSERT_TRUE(details);
    EXPECT_EQ(details->Who().ID, eCharacterNames::Titan);
}

TEST_F(Vault, TheBackKeyClosesATipBeforeItLeaves)
{
    StartGame();
    EnterVault();
    PanelTooltip::AttemptShowTooltip(TheVault().Object(), "A tip", {});
    UiPlayer::RunSeconds(0.4f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(PanelTooltip::IsActive());
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::LOOT);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.6f);
    EXPECT_NE(UIManager::GetStateMenu(), UIManager::MenuState::LOOT);
}

TEST_F(Vault, TheBackKeyClosesATipBeforeThePopupBelowIt)
{
    StartGame();
    const auto popup = Popups::Open<PanelPopupOk>("News", "Somebody has won.", false);
    UiPlayer::RunSeconds(0.5f);
    PanelTooltip::AttemptShowTooltip(popup->labelInfo->Object(), "A tip", {});
    UiPlayer::RunSeconds(0.4f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(PanelTooltip::IsActive());
    EXPECT_TRUE(popup);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(popup);
}

TEST_F(Vault, EachFilterFindsSomethingThatCanBeKept)
{
    StartGame();
    for (const StackKind& kind : StackKind::All())
        for (int first = 1; first <= 3; ++first)
            PlayerData::Current().m_inventory->m_ItemsInventory.Add({kind.category, first, 1});
    EnterVault();
    PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    UiPlayer::RunSeconds(0.6f);
    const PanelMenuLootItems& items = *TheVault().panelItems;
    auto& filter = *items.Object().GetInChildren<PanelMenuFilterObject>();
    filter.FilterToggle(true);
    UiPlayer::RunSeconds(0.3f);
    const auto kinds = filter.objFilterType->GetAllInChildren<PanelMenuFilterTypeObject>();
    EXPECT_GT(kinds.size(), 3u);
    for (PanelMenuFilterTypeObject* kind : kinds) {
        kind->OnButton_Select();
        UiPlayer::RunFrames(2);
        EXPECT_TRUE(items.gridInventory->Object().GetInChildren<PanelMenuItemObject>()) << kind->labelFilter->Text();
        UiPlayer::Picture("vault_filter");
        kind->OnButton_Select();
    }
}

TEST_F(Vault, DrinksWorkForTheirTime)
{
    StartGame();
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)};
    inventory.Add(drink);
    inventory.Add(drink);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOOT);
    UiPlayer::RunSeconds(1.0f);
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eLootState::INVENTORY));
    UiPlayer::RunSeconds(0.3f);
    Scenes::FindComponent<PanelMenuLoot>()
        ->panelItems->gridInventory->Object()
        .GetAllInChildren<PanelMenuItemObject>()[0]
        ->OnButton_Select();
    UiPlayer::RunSeconds(0.5f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupOwnedItem>();
    ASSERT_TRUE(popup);
    inventory.Add(drink);
    UiPlayer::RunFrames(2);
    EXPECT_EQ(popup->objItem->labelCount->Text(), "3/20")
        << "the count should include the drink that has come while the player reads";
    inventory.m_ItemsInventory.Remove(drink, 1);
    UiPlayer::Picture("drink");
    UiPlayer::Click(*popup, "buttonUse");
    UiPlayer::RunSeconds(0.3f);
    EXPECT_FALSE(popup->buttonUse->IsActive()) << "another one would be wasted";
    UiPlayer::Picture("drink_works");
    EXPECT_EQ(inventory.m_ItemsInventory.Count(drink), 1);
    EXPECT_GT(inventory.GetActiveBoostFactor(eBoostType::XP_BOOST), 1.0f);
    const ItemId health{eItemCategory::BOOSTS, static_cast<int>(eBoostID::HP_BOOST_1)};
    const ItemId stronger{eItemCategory::BOOSTS, static_cast<int>(eBoostID::SUPER_BOOST_1)};
    for (const ItemId& id : {health, stronger}) inventory.Add(id);
    EXPECT_TRUE(inventory.UseBoost(health));
    popup->ClosePopup(true);
    UiPlayer::RunSeconds(0.3f);
    auto other = Popups::Open<PanelPopupOwnedItem>(ItemInfo(stronger.category, stronger.subtype1, 0, 0, 0));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*other, "buttonUse");
    UiPlayer::RunSeconds(0.5f);
    auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question) << "the first one would end";
    UiPlayer::Picture("drink_replaces");
    EXPECT_EQ(inventory.m_ItemsInventory.Count(stronger), 1);
    UiPlayer::Click(*question, "buttonLeft");
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(inventory.m_ItemsInventory.Count(stronger), 1);

    auto reward =
        Templates::Make<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", UiRoot::Get().Object());
    reward->EnableItem({eItemCategory::XP, 0, 0, 100, 1}, false);
    EXPECT_EQ(UiPlayer::TextOf(*reward, "labelInfo"), "100 [6BE38A]+50");
    const auto& xp = PlayerData::Current().m_XpLevels.m_CurrentTotalXp;
    const auto before = xp;
    std::vector<ItemInfo> sum;
    for (const RewardItem& prize : {RewardItem(eItemCategory::XP, 0, -1, 5), {eItemCategory::XP, 0, -1, 7}}) {
        ItemInfo(prize).AddTo(sum);
        RewardAnalyser::ProcessRewardItem(prize, 1.0f, "");
    }
    EXPECT_EQ(xp - before, 17);
    reward->EnableItem(sum.front(), false);
    EXPECT_EQ(UiPlayer::TextOf(*reward, "labelInfo"), "12 [6BE38A]+5") << "7 + 10, as they are paid";
}

TEST_F(Vault, WastesNoExperienceAtTheTop)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = player.m_XpLevels.GetXpLevelMax();
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)};
    player.m_inventory->Add(drink);
    UiPlayer::Click(*Popups::Open<PanelPopupOwnedItem>(ItemInfo(drink.category, drink.subtype1, 0, 0, 1)), "buttonUse");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupOk>()) << "it says why";
    UiPlayer::Picture("drink_wasted");
    EXPECT_EQ(player.m_inventory->m_ItemsInventory.Count(drink), 1);
}

TEST_F(Vault, KeepsWhatDidntFit)
{
    StartGame();
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)};
    const ItemId kit{eItemCategory::BOOSTS, static_cast<int>(eBoostID::HP_BOOST_1)};
    const int most = ItemInventory::LimitOf(drink);
    for (int i = 0; i < most + 3; ++i) inventory.Add(drink);
    for (int i = 0; i < 2; ++i) inventory.AddToStash(kit);
    PanelMenuLoot::ShowLoot(eLootState::STASH);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>(); }));
    UiPlayer::RunSeconds(0.6f);
    const PanelMenuLootItems& items = *TheVault().panelItems;
    const auto cells = [&] { return items.gridStash->Object().GetAllInChildren<PanelMenuLootStashObject>(); };
    const auto choose = [&](const ItemId& id) {
        for (const PanelMenuLootStashObject* cell : cells())
            if (cell->StashItem()->m_id == id) UiPlayer::Click(cell->Object());
    };
    ASSERT_EQ(cells().size(), 5u);
    choose(drink);
    EXPECT_FALSE(items.objButtonStashClaim->IsActive()) << "there is no room for another one";
    UiPlayer::Picture("stash");
    const int64_t cash = PlayerData::Current().m_wallet.Balance(eCurrency::Cash);
    UiPlayer::Click(items, "objButtonStashSell");
    EXPECT_EQ(PlayerData::Current().m_wallet.Balance(eCurrency::Cash), cash + 3 * 50);
    choose(kit);
    UiPlayer::Click(items, "objButtonStashClaim");
    EXPECT_EQ(inventory.m_ItemsInventory.Count(kit), 2);
    EXPECT_TRUE(inventory.GetStashList().empty());
}

TEST_F(Vault, CountsWhatTheStashLosesWithinADay)
{
    StartGame();
    for (const int hours : {2, 20, 30, 300})
        PlayerData::Current().m_inventory->AddToStash({eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)},
                                                      GameManager::TimeInSeconds() + int64_t{3600} * hours);
    int told = -1;
    const Connection hears = PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount.Connect([&](int tab, int count) {
        if (tab == static_cast<int>(eLootState::STASH)) told = count;
    });
    PanelMenuLoot::ShowLoot(eLootState::STASH);
    EXPECT_TRUE(RunUntil([&] { return told == 2; })) << told;
}

TEST_F(Vault, ShowsAStashOfAnyLength)
{
    StartGame();
    constexpr int all = 40'000;
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    for (int i = 0; i < all; ++i) inventory.AddToStash({eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)});
    PanelMenuLoot::ShowLoot(eLootState::STASH);
    ASSERT_TRUE(RunUntil([] { return Scenes::FindComponent<PanelMenuLoot>(); }));
    UiPlayer::RunSeconds(0.6f);
    const PanelMenuLootItems& items = *TheVault().panelItems;
    const auto cells = [&] { return items.gridStash->Object().GetAllInChildren<PanelMenuLootStashObject>(); };
    EXPECT_LT(cells().size(), 60u);
    UiPlayer::Picture("stash_long");
    items.scrollItems->SetProgress({0.0f, 1.0f}); // scrolls to the last item
    UiPlayer::RunFrames(2);
    UiPlayer::Picture("stash_end");
    const auto& last = inventory.GetStashList();
    EXPECT_EQ(cells().size() % static_cast<size_t>(items.gridStash->maxPerLine),
              last.size() % static_cast<size_t>(items.gridStash->maxPerLine));
    UiPlayer::Click(cells().back()->Object());
    UiPlayer::Click(items, "objButtonStashSell");
    EXPECT_EQ(inventory.GetStashList().size(), all - 1u);
    UiPlayer::Click(items, "objButtonStashAll");
    UiPlayer::Picture("stash_all");
    UiPlayer::Click(items, "objButtonStashSell");
    EXPECT_TRUE(inventory.GetStashList().empty());
    inventory.AddToStash({eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)});
    UiPlayer::Click(cells().back()->Object());
    for (int tier = 1; tier <= 5; ++tier) // adds enough items to scroll
        for (int kind = 0; kind <= 6; ++kind)
            for (const auto category : {eItemCategory::CHAR_LEVELUP_MATERIAL, eItemCategory::CHAR_RANKUP_MATERIAL})
                inventory.m_ItemsInventory.Add({category, tier, kind});
    PanelMenuLoot::ShowLoot(eLootState::INVENTORY);
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::TurnWheel(items.scrollItems->Object(), -20.0f);
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("stash_left");
    EXPECT_FALSE(items.gridButtons->Object().IsActive())
        << "the buttons should be gone once the player no longer sees what they would sell";
}

/// Opens as many cases of all kinds as the environment variable CASES says. None may get lost.
TEST_F(Vault, LosesNone)
{
    StartGame();
    const int all = Asked("CASES", 14);
    constexpr GachaType kinds[] = {GachaType::MAIN_EVENT,       GachaType::STORY_SHARDS, GachaType::COLLECTION_TORVEL,
                                   GachaType::CHAMPIONS_SHARED, GachaType::PICKER_STYLE, GachaType::CHOICE_WRESTLERS};
    for (int i = 0; i < all; ++i) Cases().AddGacha(kinds[i % 3 ? 0 : i / 3 % std::size(kinds)], 1);
    int opened = 0;
    const Connection counting = LootOpening::OnLootcaseOpened.Connect([&](const std::string&) { ++opened; });
    EnterVault();
    for (GachaType type : kinds) {
        for (int press = 0; press < all && Cases().GetGachaQuantity(type) > 0; ++press) {
            const PanelMenuLootClaim& claim = *TheVault().panelGachaClaim;
            const auto isThere = [&](const Ref<SceneObject>& button) { return button->IsActive(); };
            if (!claim.IsActive())
                PanelMenuLoot::OnAttemptLootClaimEvent(type);
            else if (press % 2 && isThere(claim.buttonGachaAutoOpen))
                UiPlayer::Click(claim, "buttonGachaAutoOpen");
            else
                UiPlayer::Click(claim, isThere(claim.buttonGachaClaimAll) ? "buttonGachaClaimAll" : "buttonOpen");
            SeeToTheEnd();
        }
        EXPECT_EQ(Cases().GetGachaQuantity(type), 0) << EnumText(type);
    }
    EXPECT_EQ(opened, all);
    std::printf("%d of %d opened\n", opened, all);
}

TEST_F(Vault, TellsWhatACopyBrings)
{
    StartGame();
    const ItemInfo copy = ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Falcon),
                                       static_cast<int>(eRarity::STAR_3), 1);
    RewardAnalyser::ProcessItem(copy, 2, "TEST");
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward");
    popup->ShowPopup("First", {}, {copy});
    UiPlayer::RunSeconds(1.0f);
    popup->OnButton_Close();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(popup);
    const auto copies = PopupManager::GetInstance()->GetPopup<PanelPopupOverdriveReward>();
    ASSERT_TRUE(copies);
    EXPECT_EQ(UiPlayer::TextOf(*copies, "labelOverdrive"), "");
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Picture("copy");
    EXPECT_EQ(UiPlayer::TextOf(*copies, "labelOverdrive"), "Overdrive 1");
    auto tiles = copies->gridItems->Object().GetAllInChildren<PanelMenuItemObject>();
    ASSERT_EQ(tiles.size(), 2u);
    EXPECT_EQ(tiles[0]->Info()->Item, eItemCategory::CURRENCY);
    EXPECT_EQ(tiles[1]->Info()->Item, eItemCategory::OVERDRIVE_MATERIAL);
}

/// A copy of a wrestler from a loot case brings a reward. This must not be shown before the case's contents were.
TEST_F(Vault, TellsOfCopiesWithTheCasesFromWhichTheyCome)
{
    StartGame();
    const ItemInfo copy = ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Falcon),
                                       static_cast<int>(eRarity::STAR_3), 1);
    RewardAnalyser::ProcessItem(copy, 2, "TEST");
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    inventory.SetUnseenLoot({copy});
    EXPECT_FALSE(PanelPopupItemReward::ShowWaitingRewards());
    inventory.SetUnseenLoot({});
    EXPECT_TRUE(PanelPopupItemReward::ShowWaitingRewards());
}
