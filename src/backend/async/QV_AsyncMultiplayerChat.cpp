// Connects the player to the chat: the backend tells its address, the player's name there, and the player's channels.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/ChatConnectionInfo.h"
#include "backend/client/Operations.h"
#include "backend/client/VXManager.h"
#include "engine/data/Text.h"

#include <algorithm>

using Vantorix::Events::Chat;

// this part of a channel's name is replaced by the clan's id
static constexpr const char* clanPlaceholder = "<clan_id>";

/// Adds the player's own channel and the clan's channel if the backend hasn't listed them. Removes the general channel,
/// in which all players of the game would meet.
static void CompleteChannels(std::vector<std::string>& channels, const QV_Player& player)
{
    std::erase(channels, "#" + ::VXManager::instance()->app_id);
    std::vector<std::string> own{"#Alias" + QV_ServerLayer::QV_GameName + player.vx_id};
    if (player.HasJoinedClan()) own.push_back("#" + player.clan->id);
    for (const std::string& name : own)
        if (std::ranges::count(channels, name) == 0) channels.push_back(name);
}

void QV_AsyncMultiplayer::RegisterChatHandlers()
{
    m_backend.Add(Chat::OnChatJoinSuccess, this, [this](ChatConnectionInfo info, Tag tag) {
        m_chatAsked.End();
        if (!player) return OnSuccess(tag);
        CompleteChannels(info.channels, *player);
        const Clan clan = player->HasJoinedClan() ? player->clan : nullptr;
        if (!chatHandler) chatHandler = std::make_shared<QV_ChatHandler>();
        chatHandler->RefreshChannelsConnected(info, clan ? clan->id : "");
        if (clan) {
            clan->chatHandler = chatHandler;
            clan->chatChannel = chatHandler->GetChannel(clan->id);
        }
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

void QV_AsyncMultiplayer::JoinChatServer(std::vector<std::string> channels, Tag tag)
{
    if (!QV_ServerLayer::IsChatEnabled || m_chatAsked || !HasPlayer() || player->IsUnlinkedGuest()) return;
    channels.insert(channels.end(), QV_ServerLayer::DefaultChatChannels.begin(),
                    QV_ServerLayer::DefaultChatChannels.end());
    if (!player->HasJoinedClan())
        std::erase_if(channels, [](const std::string& name) { return ::Text::Contains(name, clanPlaceholder); });
    else
        for (std::string& name : channels) name = ::Text::Replace(name, clanPlaceholder, player->clan->id);
    if (chatHandler) std::erase_if(channels, [this](Text name) { return chatHandler->GetChannel(name) != nullptr; });
    const bool isClansMissing = player->HasJoinedClan() && !player->clan->chatChannel;
    // does nothing if the player is in all channels: after a broken connection, the handler reconnects by itself
    if (chatHandler && channels.empty() && !isClansMissing && !bReconnectChatServer) return;
    const BusyCount::Gate gate = InitialCheck(tag, true);
    if (!gate) return;
    bReconnectChatServer = false;
    ::VXManager::JoinChat(*currentPlayerUser, channels, m_chatAsked.Begin(tag));
}

void QV_AsyncMultiplayer::JoinChatChannel(Text name, Tag tag)
{
    if (chatHandler && !name.empty()) chatHandler->JoinChatChannel(name, tag); // joins once the player is connected
}

void QV_AsyncMultiplayer::DisconnectChatServer()
{
    m_chatAsked.End();
    bReconnectChatServer = false;
    if (chatHandler) chatHandler->Clear();
    chatHandler = nullptr;
    if (!player || !player->clan) return;
    player->clan->chatHandler = nullptr;
    player->clan->chatChannel = nullptr;
    // Removes what was said in the clan's chat from its activities.
    player->clan->activities.RemoveActivities(ActivityType::CLAN_USER_MSG);
}

void QV_AsyncMultiplayer::ReconnectChatServer() { bReconnectChatServer = QV_ServerLayer::IsChatEnabled; }

void QV_AsyncMultiplayer::UpdateChat()
{
    if (const auto chat = chatHandler) chat->Update(); // a copy, since its events may destroy the handler
    if (bReconnectChatServer && QV_ChatHandler::ReConnectEnable && IsNetworkAvailable()) JoinChatServer({}, {});
}

bool QV_AsyncMultiplayer::SendChatMessage(const QV_ChatChannel& channel, Text message)
{
    return ConnectedChat() && chatHandler->SendMessage(channel, message);
}

bool QV_AsyncMultiplayer::SendChatMessage(Text uName, Text dName, Text message)
{
    return ConnectedChat() && chatHandler->SendPrivateMessage(uName, dName, message);
}

void QV_AsyncMultiplayer::GetChatHistory(const QV_ChatChannel& channel)
{
    if (ConnectedChat()) chatHandler->GetChatHistory(channel);
}
