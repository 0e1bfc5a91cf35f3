/*
 * Keeps the chosen kind of connection, opens a lobby for it whenever the screen appears, and
 * passes both buttons on to that lobby. The screen itself holds no state of the connection.
 */
#include "screens/localmp/PanelMenuMultiplayerHostJoin.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "screens/localmp/LocalMpLobby.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"

LISTED_COMPONENT(PanelMenuMultiplayerHostJoin);

void PanelMenuMultiplayerHostJoin::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, &PanelMenuMultiplayerHostJoin::OnButton_Host, &PanelMenuMultiplayerHostJoin::OnButton_Join);
    SKIPPED(f, m_card);
}

void PanelMenuMultiplayerHostJoin::Show(eMultiplayerConnectionType card)
{
    MenuScreens::Use<PanelMenuMultiplayerHostJoin>([card](PanelMenuMultiplayerHostJoin& screen) {
        // The card is set before the transition, because PrepareEnablePanel reads it when the
        // screen opens.
        screen.m_card = card;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOCAL_MULTIPLAYER_HOST_JOIN);
    });
}

void PanelMenuMultiplayerHostJoin::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    // Coming back to this screen starts afresh with a new lobby. With NONE, when nobody has called
    // Show, no lobby is opened.
    if (m_card != eMultiplayerConnectionType::NONE) LocalMpLobby::OpenLobby(m_card);
}

void PanelMenuMultiplayerHostJoin::OnButton_Host()
{
    // Without a lobby the button does nothing.
    if (LocalMpLobby* lobby = LocalMpLobby::Get()) lobby->Host();
}
void PanelMenuMultiplayerHostJoin::OnButton_Join()
{
    if (LocalMpLobby* lobby = LocalMpLobby::Get()) lobby->Join();
}
