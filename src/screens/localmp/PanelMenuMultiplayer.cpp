/*
 * Offers a button for each kind of connection that is switched on, and hands the chosen kind to
 * the screen where the player hosts or joins. Each time it opens, it also looks at how the last
 * fight ended, and may offer help after a defeat.
 */
#include "screens/localmp/PanelMenuMultiplayer.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/match/LocalMpCardSwitches.h"
#include "screens/localmp/PanelMenuMultiplayerHostJoin.h"
#include "screens/nodemap/PanelMenuMapMode.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/MenuManager.h"

using enum eMultiplayerConnectionType;

LISTED_COMPONENT(PanelMenuMultiplayer);

void PanelMenuMultiplayer::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objEvents, objButtonWifi, objButtonBluetooth, &PanelMenuMultiplayer::OnButton_Wifi,
            &PanelMenuMultiplayer::OnButton_Bluetooth);
}

void PanelMenuMultiplayer::InitializePanel()
{
    // Belongs in the initialization and not in PrepareEnablePanel, which runs at every opening and
    // would add another handler each time. The connection lasts until the panel is destroyed.
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::LOCAL_MULTIPLAYER), this,
                       [] { UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VERSUS); });
}

void PanelMenuMultiplayer::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    MenuManager::OnStageBackgroundEvent(eGameMode::PVP_EVENT);
    objButtonWifi->SetActive(LocalMpCardSwitches::IsShown(WIFI));
    objButtonBluetooth->SetActive(LocalMpCardSwitches::IsShown(BLUETOOTH));
    // Comes after both buttons are switched, so that the grid is arranged for those that are
    // visible.
    objEvents->Reposition();
    // During the return to a rematch the routine doesn't start, so the outcome of the fight isn't
    // taken here either.
    if (!LocalMpMatchContext::RematchReturnInProgress) StartRoutine(OfferItemsAfterDefeat());
}

/// After a defeat, offers the player ways to make the wrestlers stronger.
Routine PanelMenuMultiplayer::OfferItemsAfterDefeat()
{
    using Context = LocalMpMatchContext;
    const Context::FightOutcome outcome = Context::TakeFightOutcome();
    // Ends at once if there is no outcome, or if this outcome allows no offer.
    if (outcome == Context::FightOutcome::None || !Context::AllowsUpgradeOffer(outcome)) co_return;
    // Waits until nothing covers the menu, so that the offer doesn't compete with another dialog.
    co_await UIManager::UntilUncovered();
    PanelMenuMapMode::OfferHelp(eGameMode::PVP_EVENT);
}

void PanelMenuMultiplayer::OnButton_Wifi() { PanelMenuMultiplayerHostJoin::Show(WIFI); }
void PanelMenuMultiplayer::OnButton_Bluetooth() { PanelMenuMultiplayerHostJoin::Show(BLUETOOTH); }
