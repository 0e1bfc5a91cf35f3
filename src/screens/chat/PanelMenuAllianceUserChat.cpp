/*
 * Keeps the list of private chats in step with the messages. It is filled when the panel is
 * prepared, and again after each received message and each closed popup. Every refresh builds the
 * rows anew from PrivateChats::All, so the panel holds no talks of its own.
 */
#include "screens/chat/PanelMenuAllianceUserChat.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"
#include "screens/chat/PanelMenuAllianceUserChatObject.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuAllianceUserChat);

void PanelMenuAllianceUserChat::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollUserChats, gridUserChats, objNoChats, &PanelMenuAllianceUserChat::OnButton_SearchUsers);
}

void PanelMenuAllianceUserChat::PrepareEnablePanel(bool)
{
    Rows::FitColumns(*gridUserChats, *scrollUserChats->Object().Parent()->Get<Widget>());
    // Makes the first refresh treat the list as empty, so that it scrolls to the top whenever the
    // panel is prepared.
    objNoChats->SetActive(true);
    RefreshUserChats();
    // Takes any arguments and ignores them, so one function serves events with different
    // parameters.
    const auto refresh = [this](const auto&...) { RefreshUserChats(); };
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatMessageReceivedEvent, this, refresh);
    // updates the list when a popup closes, since the player may have read messages in it
    sinceFilled.Add(PopupManager::OnPopupCloseEvent, this, refresh);
}

void PanelMenuAllianceUserChat::RefreshUserChats()
{
    const std::vector<PrivateTalk> talks = PrivateChats::All();
    const auto rows = Rows::MakeRows<PanelMenuAllianceUserChatObject>(
        *gridUserChats, "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceUserChatObject", talks.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableTalk(talks[i]);
    gridUserChats->Reposition();
    // the list was empty until now, so it begins at its top
    if (objNoChats->IsActive()) scrollUserChats->ResetPosition();
    // Has to come after the check above, which reads the state left by the previous refresh. The
    // other way round, the first chat to arrive would hide the notice before the check, and the
    // list wouldn't be reset.
    objNoChats->SetActive(talks.empty());
}

void PanelMenuAllianceUserChat::OnButton_SearchUsers() { Popups::Open<PanelPopupAllianceUserSearch>(); }
