/*
 * Shows the messages of the alliance's channel while the popup is open and sends the player's
 * lines to it. The channel isn't kept: each refresh and each line asks Channel() again, so a chat
 * that has gone or changed is noticed. Backend events drive the refreshes until the popup is
 * destroyed, and a network failure closes it.
 */
#include "screens/chat/PanelMenuNodeSelectChat.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/allianceevents/PanelMenuNodeSelectGroupObject.h"
#include "screens/chat/ChatInput.h"
#include "screens/chat/ChatRows.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "ui/framework/PanelNotificationText.h"

LISTED_COMPONENT(PanelMenuNodeSelectChat);

using Backend = QV_AsyncMultiplayer;

void PanelMenuNodeSelectChat::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, scrollChat, tableChat, chatInput, objNoChats, buttonMembers, &PanelMenuNodeSelectChat::OnButton_Members);
}

std::shared_ptr<QV_ChatChannel> PanelMenuNodeSelectChat::Channel()
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    // The clan's chatHandler is used below, so a missing clan or connection has to end the lookup
    // here.
    if (!clan || !clan->IsChatConnected()) return nullptr;
    // The channel's name is the prefix followed by the clan's id, so each clan has its own.
    const std::string name = StringIdentifier::CHAT_PAYLOAD_ALLIANCE_CLAN_TAG_PREFIX + clan->id;
    return clan->chatHandler->IsChannelConnected(name) ? clan->chatHandler->GetChannel(name) : nullptr;
}

void PanelMenuNodeSelectChat::ShowPopup()
{
    chatInput->Begin([this](const std::string& line) {
        // Moves to the end before sending. ChatRows::Show then finds the list at its end and keeps
        // it there, so the player's own line comes into view even if they were reading older ones.
        ChatRows::Place(*tableChat, *scrollChat, true);
        if (const auto channel = Channel()) Backend::Instance()->SendChatMessage(*channel, line);
    });
    const PanelMenuNodeSelect* map = PanelMenuNodeSelect::Get();
    // The button appears only if there is a map and its group object is showing.
    buttonMembers->SetActive(map && map->groupObject->Object().IsActive());
    RefreshChat();
    const auto refresh = [this](const auto&...) { RefreshChat(); };
    untilDestroyed.Add(Backend::OnChatMessageReceivedEvent, this, refresh);
    untilDestroyed.Add(Backend::OnChatChannelsRefreshedEvent, this, refresh);
    untilDestroyed.Add(Backend::OnChatMessageSentFailureEvent, this,
                       [this](int, const std::string& target, const std::string&) {
                           // Failures also arrive for other targets, such as private chats, and
                           // those are ignored. Without a channel there is no name to compare
                           // with, so the notice is shown for any target.
                           if (const auto channel = Channel(); channel && target != channel->name) return;
                           RefreshChat();
                           PanelNotificationText::AttemptShowText(Texts::Get("k_CHAT_REFUSED"));
                       });
    untilDestroyed.Add(Backend::OnNetworkFailureEvent, this, [this](const auto&...) { ClosePopup(true); });
}

void PanelMenuNodeSelectChat::OnButton_Members()
{
    // Taps during the popup's transition do nothing.
    if (!GetInTransition()) PanelMenuNodeSelect::OnDisplayPlayerListEvent(PanelMenuNodeSelect::AllNodes);
}

/// Lists the chat's messages, except those of blocked players and of former members.
void PanelMenuNodeSelectChat::RefreshChat()
{
    const auto channel = Channel();
    const auto clan = PanelMenuAllianceBase::MyClan();
    std::vector<TalkLine> lines;
    if (channel && clan)
        for (const auto& message : channel->messages) {
            // Done before the filter, so hidden messages are marked too. Otherwise they would stay
            // new although the player can't see them here.
            message->bIsNew = false;
            if (clan->HasMember(message->fromName) && !clan->chatHandler->IsBanned(message->fromName))
                lines.push_back(TalkLine::Of(*message));
        }
    ChatRows::Show(*tableChat, *scrollChat, lines);
    // Goes by the lines shown, so the notice also appears if the channel has messages but all of
    // them are filtered out.
    objNoChats->SetActive(lines.empty());
}
