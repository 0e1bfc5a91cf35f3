// The way into the chat: the backend tells a player where it is, as whom he comes, and which channels are his.
// At rest: the connection itself, whose address and password go no further than this file; what was said before, single
// channels and private messages, which need it.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/TagMarker.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/ChatConnectionInfo.h"
#include "backend/client/Operations.h"
#include "backend/client/VXManager.h"
#include "engine/data/Text.h"

#include <algorithm>

using Vantorix::Events::Chat;

static constexpr const char* clanPlaceholder = "<clan_id>"; // in the names of channels

void QV_AsyncMultiplayer::RegisterChatHandlers()
{
    m_backend.Add(Chat::OnChatJoinSuccess, this, [this](const ChatConnectionInfo& info, std::string tag) {
        bIsJoining = false;
        TagMarkers::JoinChat.TakeFrom(tag);
        if (!player) return OnSuccess(tag);
        std::vector<std::string> names = info.channels;
        std::erase(names, "#" + ::VXManager::instance()->app_id); // everybody's
        std::vector<std::string> his{"#Alias" + QV_ServerLayer::QV_GameName + player->vx_id};
        if (player->HasJoinedClan()) his.push_back("#" + player->clan->id);
        for (const std::string& name : his)
            if (std::ranges::count(names, name) == 0) names.push_back(name);
        if (!chatHandler) chatHandler = std::make_shared<QV_ChatHandler>();
        chatHandler->chatChannels.clear();
        for (const std::string& name : names)
            chatHandler->chatChannels.emplace_back(std::make_shared<QV_ChatChannel>())->name = name;
        OnSuccess(tag);
        OnJoinChatServerSuccessEvent(chatHandler->chatChannels, tag);
    });
    ListenForFailure(Chat::OnChatJoinFailed, OnJoinChatServerFailureEvent);
}

QV_ChatHandler* QV_AsyncMultiplayer::ConnectedChat() const
{
    return chatHandler && chatHandler->IsConnected() ? chatHandler.get() : nullptr;
}

bool QV_AsyncMultiplayer::ShouldConnectChatServer() const
{
    return HasPlayer() && (!ConnectedChat() || (player->HasJoinedClan() && !player->clan->IsChatConnected()));
}

void QV_AsyncMultiplayer::JoinChatServer(std::vector<std::string> channels, Text tag)
{
    if (!QV_ServerLayer::IsChatEnabled || bIsJoining || !HasPlayer() || player->IsUnlinkedGuest()) return;
    if (channels.empty() && !ShouldConnectChatServer()) return;
    if (!player->HasJoinedClan())
        std::erase_if(channels, [](const std::string& name) { return ::Text::Contains(name, clanPlaceholder); });
    else
        for (std::string& name : channels) name = ::Text::Replace(name, clanPlaceholder, player->clan->id);
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    bIsJoining = true;
    ::VXManager::JoinChat(*currentPlayerUser, channels, TagMarkers::JoinChat.Before(tag));
}

void QV_AsyncMultiplayer::DisconnectChatServer()
{
    bIsJoining = bReconnectChatServer = false;
    if (chatHandler) chatHandler->Clear();
    chatHandler = nullptr;
    // What was said there stands among the clan's activities.
    if (player && player->clan) player->clan->activities.RemoveActivities(ActivityType::CLAN_USER_MSG);
}

void QV_AsyncMultiplayer::ReconnectChatServer()
{
    DisconnectChatServer();
    JoinChatServer({}, {});
}

bool QV_AsyncMultiplayer::SendChatMessage(const QV_ChatChannel& channel, Text message)
{
    return ConnectedChat() && !message.empty() && chatHandler->SendMessage(channel, message);
}

// At rest: single channels, private messages and what was said before, which need the connection.
void QV_AsyncMultiplayer::UpdateChat() {}
void QV_AsyncMultiplayer::JoinChatChannel(Text, Text) {}
bool QV_AsyncMultiplayer::SendChatMessage(Text, Text, Text) { return false; }
void QV_AsyncMultiplayer::GetChatHistory(const QV_ChatChannel&) {}
