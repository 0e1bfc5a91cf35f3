/*
 * Registers the components of the team screens, lists those screens and their popups, and ties two
 * events of the pause menu to the popups that answer them. TeamScreens() does all of this in one
 * pass. The static functions above it are openers with sample data: it hands them to Popups::List,
 * so that a popup can be opened without a mode that supplies a team, an offer or a manager.
 * Several samples take their wrestlers and managers from the Warehouse, whose collections must be
 * filled by the time such an opener runs.
 */
#include "fight/episodes/EntryEligibilty.h"
#include "fight/hud/PanelGamePauseTeamObject.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "roster/Warehouse.h"
#include "screens/team/builder/PanelPopupCooldown.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "screens/team/popups/PanelPopupClassAdvantage.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/team/popups/PanelPopupManagerInfo.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/team/popups/PanelPopupSynergy.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "screens/team/popups/PanelPopupTitleOffer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

// Forward declarations are enough, because this code uses these classes only as template
// arguments. Code that touched their members would need their headers.
class PanelMenuEnergy;
class PanelMenuItemSelectBoostObject;
class PanelMenuItemSelectObject;
class PanelMenuItemTeamObject;
class PanelMenuItems;
class PanelMenuMgrSelectListObject;
class PanelMenuMgrSelectTeamListObject;
class PanelMenuMgrSelectTeamObject;
class PanelMenuSquadSelect;
class PanelMenuSquadSelectListObject;
class PanelMenuSquadSelectObject;
class PanelMenuSquadSelectOpponentObject;
class PanelMenuSquadSelectTeam;
class PanelMenuSquadSelectTeamListObject;
class PanelMenuSquadSelectTeamObject;
class PanelMenuSquadSelectVersusBonusObject;
class PanelMenuSquadSelectVersusObject;
class PanelMenuSquadSelectVersusTagObject;
class SelectVersusInfo;

static void ShowRewards()
{
    // One list serves both sections; they differ in their title and in the flag that only the
    // second one passes.
    const PanelPopupRewards::Rewards money{{eItemCategory::CURRENCY, 1, 0, 250}, {eItemCategory::XP, 0, 0, 40}};
    Popups::Open<PanelPopupRewards>("Rewards", PanelPopupRewards::Section{"For the win", money},
                                    PanelPopupRewards::Section{"For the champion", money, true});
}

// The caller names the popup, and `how` is deduced: it carries whatever that popup takes after the
// wrestler, which may be nothing.
template <class Popup> static void ShowMember(auto... how)
{
    const auto granite =
        Warehouse::Current().m_CharMasterCollection.MakeCharacter(eCharacterNames::Granite, eRarity::STAR_3);
    // Some health is missing, so that the popup has a wounded wrestler to show: with an m_Health
    // of 1000, this sets 600.
    granite->SetCurrentHealth(granite->m_Health * 0.6f);
    Popups::Open<Popup>(*granite, how...);
}

template <class Popup> static void ShowOffer()
{
    // Shared ownership lets the offer outlive this function. Its two prices differ, 30 against 20,
    // and it has two tiers and two items.
    auto offer = std::make_shared<TitleMatchOfferItem>();
    *offer = {.CostBase = 30,
              .CostTotal = 20,
              .RewardTiers = {1, 3},
              .RewardsItemList = {{eItemCategory::CURRENCY, 1, 0, 250}, {eItemCategory::BOOSTS, 1, 0, 1}}};
    Popups::Open<Popup>(offer, false);
}

static void ShowSynergies()
{
    const auto& roster = Warehouse::Current().m_CharMasterCollection;
    const auto titan = roster.MakeCharacter(eCharacterNames::Titan, eRarity::STAR_3),
               granite = roster.MakeCharacter(eCharacterNames::Granite, eRarity::STAR_3);
    // The squad holds raw pointers, so the two locals above must keep the characters alive while
    // the bonuses are computed and the popup opens.
    const CharacterDetails::Squad team{titan.get(), granite.get()};
    // MakeCharacter() only gets a name and a rarity, so bonuses that depend on partners need this
    // call with the whole squad, before the popup opens.
    CharacterDetails::ComputeTotalStatsFromSynergies(team);
    Popups::Open<PanelPopupSynergy>(*titan, eGameMode::STORY_MODE, &team);
}

static void ShowEntryCriteria()
{
    // Fills several kinds of rules at once, so that the popup has classes, wrestlers, a rank and a
    // currency to list.
    EntryEligibilty entry{.colorList = {eCharacterColors::BRAWLER, eCharacterColors::TECHNICAL},
                          .characterList = {eCharacterNames::Titan, eCharacterNames::Granite},
                          .Rank = {2},
                          .currencyList = {eCurrency::Cash},
                          .currencyAmountList = {500}};
    Popups::Open<PanelPopupEntryCriteria>(entry, CharacterDetails::Squad(), [] {});
}

static TeamManager RankedManager()
{
    // This is a copy, so the rank set below doesn't change the manager in the collection. front()
    // needs a list with at least one manager.
    TeamManager baron = Warehouse::Current().m_TeamManagerCollection.TeamManagerList().front();
    baron.m_currentRank = 2;
    // Has to follow the new rank, from which the stats are computed.
    baron.CalculateMgrStatsForCurrentRankLevel();
    return baron;
}

void TeamScreens()
{
    ComponentTypes::RegisterListed<PanelMenuSquadSelectObject, PanelMenuSquadSelectVersusBonusObject,
                                   PanelMenuSquadSelectVersusObject, PanelMenuSquadSelectVersusTagObject,
                                   SelectVersusInfo>();
    ComponentTypes::RegisterListed<PanelMenuItemSelectBoostObject, PanelMenuItemSelectObject, PanelMenuItemTeamObject,
                                   PanelPopupEntryCriteriaObject, PanelPopupEntryCriteriaCharacterObject,
                                   PanelPopupClassAdvantageObject, PanelPopupSynergyObject, PanelPopupSynergyTeamObject,
                                   PanelPopupTitleOfferItemObject>();
    // Being static, the connection is made on the first call only and lasts until the program
    // ends, not just until this function returns.
    static const Connection tells =
        PanelGamePauseTeamObject::OnTeamInfoEvent.Connect(PanelPopupTeamInfoGame::OpenForFighter);
    static const Connection tellsOfManagers = PanelGamePauseTeamObject::OnManagerInfoEvent.Connect(
        [](const TeamManager& manager) { Popups::Open<PanelPopupManagerInfo>(manager, false); });
    ComponentTypes::RegisterListed<PanelMenuSquadSelectListObject, PanelMenuSquadSelectTeamListObject,
                                   PanelMenuSquadSelectTeamObject, PanelMenuSquadSelectOpponentObject,
                                   PanelMenuMgrSelectListObject, PanelMenuMgrSelectTeamListObject,
                                   PanelMenuMgrSelectTeamObject>();
    MenuScreens::List<PanelMenuSquadSelectTeam>({});
    MenuScreens::List<PanelMenuSquadSelect>({.isMadeWithMenu = true});
    MenuScreens::List<PanelMenuItems>({.state = UIManager::MenuState::ITEMS});
    MenuScreens::List<PanelMenuEnergy>({.state = UIManager::MenuState::ENERGY, .isPlace = false});
    Popups::List<PanelPopupClassAdvantage>([] { Popups::Open<PanelPopupClassAdvantage>(); });
    // The timer is set inside the opener, so it counts from the moment at which the popup opens,
    // not from the moment of listing.
    Popups::List<PanelPopupCooldown>([] {
        auto titan = COwnedCharacter::Make(eCharacterNames::Titan, eRarity::STAR_3);
        titan->SetPVPCoolDownTimer(1, GameManager::TimeInSeconds(), 1.0f);
        Popups::Open<PanelPopupCooldown>(titan);
    });
    Popups::List<PanelPopupEntryCriteria>(ShowEntryCriteria);
    Popups::List<PanelPopupManagerInfo>([] { Popups::Open<PanelPopupManagerInfo>(RankedManager(), true); });
    Popups::List<PanelPopupManagerStats>([] { Popups::Open<PanelPopupManagerStats>(RankedManager()); });
    // The total is below the recommended rating, which is the case that this popup warns of.
    Popups::List<PanelPopupRatingMismatch>(
        [] { PanelPopupRatingMismatch::Open({}, {.total = 800, .recommended = 1200}); });
    Popups::List<PanelPopupRewards>(ShowRewards);
    Popups::List<PanelPopupSynergy>(ShowSynergies);
    // ShowMember() takes arguments, so it needs a lambda around it. ShowOffer() has none, and its
    // instances can be passed on directly.
    Popups::List<PanelPopupTeamInfo>([] { ShowMember<PanelPopupTeamInfo>(eGameMode::STORY_MODE, false); });
    Popups::List<PanelPopupTeamInfoGame>([] { ShowMember<PanelPopupTeamInfoGame>(); });
    Popups::List<PanelPopupTitleOffer>(ShowOffer<PanelPopupTitleOffer>);
    Popups::List<PanelPopupUpgradeOffer>(ShowOffer<PanelPopupUpgradeOffer>);
}
