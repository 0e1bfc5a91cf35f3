// The lessons between the first fights: two loot cases, the way over the map, and what makes a wrestler better.
#include "core/balancing/GameVariables.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/Widgets.h"
#include "fight/flow/TutorialManager.h"
#include "items/kinds/eTierType.h"
#include "modes/story/StoryModeManager.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/nodemap/PanelMenuNarration.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/squad/PanelMenuSquadInfoSelect.h"
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"
#include "screens/squad/upgrades/PanelSquadTraining.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "screens/tutorial/Lesson.h"
#include "screens/tutorial/TutorialChain.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <climits>
#include <functional>

using MenuState = UIManager::MenuState;

// --- Loot cases

/// Gives the player the price of the lesson's purchase and spends it at once. If the game ends between the two, the
/// player doesn't get the money twice.
static void GivePrice(eCurrency currency, int amount)
{
    if (currency == eCurrency::None || amount <= 0) return;
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    wallet.AttemptCredit(currency, amount, "REWARD_FTUE");
    wallet.AttemptDebit(currency, amount, "ftue");
    const ItemInfo price{eItemCategory::CURRENCY, static_cast<int>(currency), 0, amount, 0};
    Popups::Open<PanelPopupItemReward>(PanelMenuItemObject::GetTitle(price), "", std::vector{price});
}

/// Opens a loot case with a wrestler, while the teacher says the line. If the player still has a case from an earlier
/// attempt, that one is used.
Routine TutorialChain::OpenCase(GachaType type, eCurrency currency, int price, std::string line)
{
    LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    if (cases.GetGachaQuantity(type) < 1) {
        GivePrice(currency, price);
        cases.AddGacha(type, 1);
        co_await WaitForQuiet();
    }
    const int before = cases.GetGachaQuantity(type);
    const auto isOpened = [&cases, type, before] { return cases.GetGachaQuantity(type) < before; };
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    Reports::Record("On_FTUE_LootCase", {{"number", PlayerData::Current().m_ownedCharacters.empty() ? 1 : 2}});
    PanelMenuLoot::ShowLootClaim(type, false);
    const auto button = [] {
        const auto* loot = Lesson::Screen<PanelMenuLoot>();
        return loot ? loot->GetOpenButton() : nullptr;
    };
    co_await Until([button] { return button() != nullptr; });
    Lesson::Point(*button(), line);
    co_await Until([isOpened] { return PanelMenuLoot::IsOpening() || isOpened(); });
    Lesson::LetPlayerLook(); // the player stops the loot case's reel without help
    co_await Until([isOpened] { return isOpened() && IsQuiet() && !PanelMenuLoot::IsOpening(); });
}

Routine TutorialChain::DelayedMenuTutorialLoot_1()
{
    const Lesson lesson(eTutorial::LOOT_1);
    co_await WaitForQuiet();
    const auto& variables = GameVariables::Instance().m_VUD_Variable;
    const auto& prices = GameVariables::Instance().TutorialData;
    const auto& owned = PlayerData::Current().m_ownedCharacters;
    if (owned.empty()) {
        Reports::Record("On_Episode2_Available");
        co_await OpenCase(static_cast<GachaType>(variables.VudFTUELootCase1),
                          static_cast<eCurrency>(prices.Tutorial_CostType), prices.Tutorial_CostAmt, "k_TUT_LOOT_1_1");
    }
    if (owned.size() < 2) {
        co_await OpenCase(static_cast<GachaType>(variables.VudFTUELootCase2),
                          static_cast<eCurrency>(prices.Tutorial_CostType2), prices.Tutorial_CostAmt2,
                          "k_TUT_LOOT_1_4");
    }
    if (owned.size() >= 2) CompleteTutorial(eTutorial::LOOT_1);
}

// a loot case that always holds a wrestler whom the player lacks
static constexpr GachaType caseOfFirstDays = GachaType::RANDOM1068;

bool TutorialChain::IsPartnerWaiting()
{
    constexpr size_t few = 2;
    const PlayerData& player = PlayerData::Current();
    // at home, the player may be on the way to a quick match, which needs no partner
    return UIManager::GetStateMenu() == MenuState::STORY && player.m_ownedCharacters.size() <= few &&
           player.m_inventory->m_ItemsInventory.m_LootCases.GetReadyQuantity(caseOfFirstDays) > 0;
}

/// Opens the loot case from which the player gets a partner for the first wrestler. Then returns to the previous
/// screen.
Routine TutorialChain::DelayedMenuTutorialPartner()
{
    const Lesson lesson(eTutorial::NONE);
    const MenuState from = UIManager::GetStateMenu();
    co_await WaitForQuiet();
    if (!IsPartnerWaiting()) co_return;
    co_await OpenCase(caseOfFirstDays, eCurrency::None, 0, "k_TUT_LOOT_2_1");
    UIManager::OnMenuUITransitionEvent(from);
}

// --- The map

/// Leads the player to the node of the next fight. If the player hasn't entered the map yet, enters it with the
/// player's two best wrestlers, which costs some energy.
Routine TutorialChain::LeadToFight(int node)
{
    UIManager::OnMenuUITransitionEvent(MenuState::STORY);
    const auto story = [] { return Lesson::Screen<PanelMenuStory>(); };
    co_await Until([story] { return story() && IsQuiet(); });
    if (PlayerData::Current().m_teamSystem->GetTeam(eGameMode::STORY_MODE)->m_bTeamEditOptionEnabled) {
        std::vector<SquadInfo> team;
        for (const auto& owned : PlayerData::Current().GetTopCharacters(2))
            team.push_back({.ID = owned->m_CharacterName, .Rarity = owned->m_RarityType});
        const StoryModeProgressionData& way = *StoryModeProgressionData::Current();
        story()->BeginEpisode(team, way.GetTraversalCost(way.m_currentNodeIndex));
    } else {
        story()->AttemptChangeState(eMapStep::SELECT_NODE);
    }
    const auto isMapShown = [] {
        const auto* map = PanelMenuNodeSelect::Get();
        return map && map->GetActive() && !map->GetInTransition() && map->buttonFight->IsActive();
    };
    co_await Until(isMapShown);
    Lesson::Point(*PanelMenuNodeSelect::Get()->buttonFight, node == 0 ? "k_TUT_STORY_1_1" : "");
    const auto hasGone = [] {
        const auto isShown = [](const PanelBase* screen) { return screen && screen->GetActive(); };
        return isShown(PanelMenuNarration::Get()) || isShown(PanelMenuSquadSelect::Get());
    };
    co_await Until(hasGone);
    // lets the player watch the dialogue that may come before the screen with the fight's button
    Lesson::LetPlayerLook();
    const auto prefight = &Lesson::Screen<PanelMenuSquadSelect>;
    co_await Until([prefight] { return prefight() && prefight()->buttonFight->IsActive(); });
    Reports::Record("On_FTUE_Node_Select", {{"number", node + 2}});
    Lesson::Point(*prefight()->buttonFight);
    co_await Until([prefight] { return !prefight(); });
}

Routine TutorialChain::DelayedMenuTutorialStory(eTutorial step)
{
    const Lesson lesson(step);
    co_await WaitForQuiet();
    co_await LeadToFight(step == eTutorial::STORY_2);
}

/// If the player has left a lesson's fight without winning it, leads them back into the ring.
Routine TutorialChain::DelayedWayIntoRing()
{
    {
        const Lesson lesson(eTutorial::NONE);
        co_await WaitForQuiet();
    }
    GetGameplayTutorialActive();
}

// --- Training

/// Gives the player the items and money for one level of training, if some are missing. The player may have spent them
/// in the store before the lesson.
static void GiveTrainingItems(CharacterDetails& wrestler)
{
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    if (Training(wrestler).All().empty())
        inventory.Add({eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1), 0});
    const Training::Units units = Training(wrestler).All();
    const int64_t missing = units.empty() ? 0 : units.front().price - wallet.Cash();
    if (missing > 0) wallet.AttemptCredit(eCurrency::Cash, static_cast<int>(missing), "REWARD_FTUE");
}

static void ReportTraining(const char* step, const char* what, const char* detail = "")
{
    Reports::Record("On_FTUE_Upgrade", {{"step", step}, {"what", what}, {"detail", detail}});
}

Routine TutorialChain::DelayedMenuTutorialUpgrade_1()
{
    const Lesson lesson(eTutorial::UPGRADE_1);
    co_await WaitForQuiet();
    const auto wrestlers = PlayerData::Current().GetTopCharacters(INT_MAX);
    for (const auto& each : wrestlers) GiveTrainingItems(*each->m_character);
    UIManager::OnMenuUITransitionEvent(MenuState::SQUAD);
    const auto list = [] {
        const auto* squad = Lesson::Screen<PanelMenuSquadInfo>();
        const bool isThere = squad && squad->State() == eSquadInfoState::SELECT && squad->panelSelect->GetActive() &&
                             !squad->panelSelect->GetInTransition();
        return isThere ? squad->panelSelect.Get() : nullptr;
    };
    const auto training = [] {
        const auto* squad = Lesson::Screen<PanelMenuSquadInfo>();
        const bool isThere = squad && squad->State() == eSquadInfoState::DETAILS && squad->panelDetails->GetActive() &&
                             !squad->panelDetails->GetInTransition();
        return isThere ? squad->panelDetails->panelRightUpgrade.Get() : nullptr;
    };
    ReportTraining("Zaruveroze", "View & Upgrade");
    co_await Until([list, training] { return list() || training(); });
    if (list()) {
        list()->CloseFilter(); // an open filter may cover the button for the details
        Lesson::Point(*list()->buttonDetails, "k_TUT_UPGRADE_1_1");
    }
    co_await Until([training] { return training() && training()->FirstTile(); });
    ReportTraining("Zaruveroze_Upgrade", "Tap_Wrestler_Upgrade");
    Lesson::Point(*training()->FirstTile());
    co_await Until([training] { return training() && training()->HasChosen(); });
    ReportTraining("Zaruveroze_Upgrade", "Use_Protein_Shakes", "TRANSPERENT|TIER_1|1");
    Lesson::Point(*training()->buttonUpgrade);
    const int64_t cash = PlayerData::Current().m_wallet.Cash();
    const auto isBetter = [](const auto& each) { return each->m_character->m_currentLevel > 0; };
    co_await Until([&wrestlers, isBetter] { return std::ranges::any_of(wrestlers, isBetter); });
    const auto trained = std::ranges::find_if(wrestlers, isBetter);
    const auto other = std::ranges::find_if(wrestlers, std::not_fn(isBetter));
    const CharacterDetails* second = other == wrestlers.end() ? nullptr : (*other)->m_character.get();
    Reports::Record(
        "On_FTUE_Upgrade_LevelUp",
        {{"who", *(*trained)->m_character}, {"other", second}, {"cash", cash - PlayerData::Current().m_wallet.Cash()}});
    Lesson::LetPlayerLook();
    co_await Within(2.0, [training] { return !training(); }); // waits until the result of the training is shown
    co_await Until([training] { return training() && IsQuiet(); });
    CompleteTutorial(eTutorial::UPGRADE_1);
    UIManager::OnMenuUITransitionEvent(MenuState::STORY); // leads to the story, where the next fight waits
}
