/*
 * Fills the page of one team manager and previews and celebrates his training. InitManager chooses
 * the manager and has to find one before the buttons can be used, since their popups read him
 * directly. Refresh then draws the whole page, with either the training or the offer for a manager
 * whom the player doesn't have. While the player picks training, the panel calls back into
 * RefreshManager with the experience to be gained; when it is done, the page is drawn again and
 * the celebration is handed on.
 */
#include "screens/squad/managers/PanelMenuMgrInfoDetails.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "roster/stats/WholeRating.h"
#include "screens/squad/managers/PanelPopUpManagerAbility.h"
#include "screens/squad/managers/PanelPopUpManagerActionInfo.h"
#include "screens/squad/managers/PanelSquadManagerObject.h"
#include "screens/squad/upgrades/GainBar.h"
#include "screens/squad/upgrades/PanelSquadTraining.h"
#include "screens/squad/upgrades/TrainingLadder.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/team/popups/PanelPopupManagerInfo.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/MenuManager.h"

LISTED_COMPONENT(PanelMenuMgrInfoDetails);

void PanelMenuMgrInfoDetails::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, manager, ladder, labelStatsName, labelStats, labelRating, panelRightUpgrade, objUnowned);
    MEMBERS(f, &PanelMenuMgrInfoDetails::OnButton_Abilities, &PanelMenuMgrInfoDetails::OnButton_PowerAction,
            &PanelMenuMgrInfoDetails::OnButton_Stats, &PanelMenuMgrInfoDetails::OnButton_UnownedManagerOffer);
    SKIPPED(f, celebrate, m_manager, _managerOwned);
}

// Connects two parts of the page: what flies from the training panel heads for the experience bar
// of the ladder.
void PanelMenuMgrInfoDetails::InitializePanel() { panelRightUpgrade->flightTarget = &ladder->barExperience->Object(); }

bool PanelMenuMgrInfoDetails::InitManager(eTeamManagerName name)
{
    const OwnedTeamManagers::Owned owned = PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(name);
    const TeamManager* original = Warehouse::Current().m_TeamManagerCollection.GetTeamManager(EnumText(name));
    _managerOwned = owned != nullptr;
    // An owned manager is shared with the player's data, so his training is seen here without
    // copying anything back. Another one is copied, so that the calculation below leaves the
    // common collection as it was. Null means that neither place knows the name.
    m_manager = owned ? owned->m_TeamManager : original ? std::make_shared<TeamManager>(*original) : nullptr;
    if (m_manager && !owned) m_manager->CalculateMgrStatsForCurrentRankLevel();
    // A page that isn't active yet is filled later by PrepareEnablePanel.
    if (GetActive()) Refresh();
    return m_manager != nullptr;
}

void PanelMenuMgrInfoDetails::PrepareEnablePanel(bool)
{
    // no wrestlers stand on the stage beside the manager
    MenuManager::OnUnitPlayerPreviewEvent({}, MenuManager::CameraState::NONE);
    Refresh();
    // A change of the save, of whatever kind, refreshes only the training panel. Ownership is
    // checked when the change happens, so the listener stays right after InitManager has switched
    // to another manager.
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) {
        if (_managerOwned) panelRightUpgrade->Refresh();
    });
}

void PanelMenuMgrInfoDetails::Refresh()
{
    // There is nothing to draw if InitManager hasn't found a manager.
    if (!m_manager) return;
    manager->Show(*m_manager, _managerOwned);
    // With no added experience, the page shows the manager's present state.
    RefreshManager(0);
    panelRightUpgrade->Object().SetActive(_managerOwned);
    objUnowned->SetActive(!_managerOwned);
    if (_managerOwned) ShowTraining();
}

void PanelMenuMgrInfoDetails::RefreshManager(int xp)
{
    // The reference sign applies only to `now`. `then` is an object of its own that holds the
    // projected state, so a preview doesn't alter the manager.
    const TeamManager &now = *m_manager, then = now.ProjectedUpgradeLevel(xp);
    // Without ranks there is no list of levels for the ladder, and the labels below also keep
    // their text.
    if (now.m_managerRankList.empty()) return;
    ladder->Show(now.m_currentRank, now.MaxRank(),
                 *now.m_managerRankList.at(static_cast<size_t>(now.m_currentRank)).m_managerLeveList,
                 {now.m_currentLevel, now.m_currentXp}, {then.m_currentLevel, then.m_currentXp});
    labelStatsName->SetText(now.GetManagerStatsName());
    // The strength is stored as a fraction and shown with up to two decimals: 0.125 appears as
    // 12.5%.
    labelStats->SetText(TrainingLadder::Grown(now.m_activeStats * 100.0f, then.m_activeStats * 100.0f, "{0:0.##}%"));
    // Both ratings are made whole before they are compared, so the gain fits the numbers on
    // display.
    const auto rating = [](const TeamManager& who) { return static_cast<float>(WholeRating(who.m_ManagerRating)); };
    labelRating->SetText(TrainingLadder::Grown(rating(now), rating(then)));
}

void PanelMenuMgrInfoDetails::ShowTraining()
{
    // The training callback holds the manager himself and keeps him alive, while the others use
    // the page's present one. When training is done, the celebration is finished and the page
    // redrawn before the celebration is moved away, as it can't be used after that. The screen
    // around the page must have set `celebrate` by then, because calling an empty function throws.
    panelRightUpgrade->Show({.training = [who = m_manager] { return Training(*who); },
                             .project = [this](int xp) { RefreshManager(xp); },
                             .begin = [this](Celebration::Step step) { return Celebration::Of(*m_manager, step); },
                             .done =
                                 [this](Celebration celebration) {
                                     celebration.Finish(*m_manager);
                                     Refresh();
                                     celebrate(std::move(celebration));
                                 }});
}

// --- Popups with further details

void PanelMenuMgrInfoDetails::OnButton_Abilities() { Popups::Open<PanelPopUpManagerAbility>(*m_manager); }
void PanelMenuMgrInfoDetails::OnButton_PowerAction() { Popups::Open<PanelPopUpManagerActionInfo>(*m_manager); }
void PanelMenuMgrInfoDetails::OnButton_Stats() { Popups::Open<PanelPopupManagerStats>(*m_manager); }

void PanelMenuMgrInfoDetails::OnButton_UnownedManagerOffer()
{
    // The tap is reported whether or not the store has an offer.
    Reports::Record("OnManagerGetNow", {{"who", *m_manager}});
    const ItemInfo who = ItemInfo::Of(eItemCategory::TEAM_MANAGER, static_cast<int>(m_manager->m_eNames), 0, 1);
    // If the store doesn't sell the manager now, a message with his name takes the place of the
    // offer.
    if (const StoreDataItem* offer = StoreDataManager::Current().GetStoreDataItem(who))
        Popups::Open<PanelPopupStoreItemInfo>(*offer);
    else
        Popups::Open<PanelPopupOk>(Texts::Get("k_UNOWNED_MGR_OFFER_TITLE"),
                                   Texts::Format("k_UNOWNED_MGR_OFFER_MSG", m_manager->GetNameDisplay()), false);
}
