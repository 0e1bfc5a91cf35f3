// Notifications that waited for the player at the backend: fetches them regularly, and passes them on by their kind.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXManager.h"
#include "backend/client/groups/ClanRecords.h"
#include "engine/data/Text.h"

using Vantorix::Events::Notifications;

// Starts and stops the fetching of waiting notifications, posts new ones and hands out those that
// arrive. A received batch is first checked against the present player, then passed to the
// sessions, leagues, friends and clans in turn. The first batch for a user name, even an empty
// one, also announces that polling works and sends the player's days as a score. m_polledFor
// remembers for whom that was done.
static constexpr const char* days = "days"; // the score that counts the days since the player has joined

void QV_AsyncMultiplayer::RegisterMessageHandlers()
{
    m_backend.Add(Notifications::OnNotificationMsgsReceived, this, &QV_AsyncMultiplayer::OnNotificationMsgsReceived);
    m_backend.Add(Notifications::OnNotificationReqFailed, this,
                  [](const VXException& exception, Tag tag) { OnFaliure(exception, tag); });
    m_backend.Add(Notifications::OnPostNotificationSuccess, this, [](Tag tag) {
        OnSuccess(tag);
        OnPostNotificationSuccessEvent(tag);
    });
    ListenForFailure(Notifications::OnPostNotificationFailed, OnPostNotificationFailureEvent);
    // Answers the requests that RegisterDeviceToken and UnRegisterDeviceToken send.
    m_backend.Add(Notifications::OnDeviceRegistrationSucceeded, this, [](Tag tag) {
        OnSuccess(tag);
        OnRegisterDeviceTokenSuccessEvent(tag);
    });
    ListenForFailure(Notifications::OnDeviceRegistrationFailed, OnRegisterDeviceTokenFailureEvent);
    m_backend.Add(Notifications::OnDeviceUnregistrationSucceeded, this, [](Tag tag) {
        OnSuccess(tag);
        OnUnRegisterDeviceTokenSuccessEvent(tag);
    });
    ListenForFailure(Notifications::OnDeviceUnregistrationFailed, OnUnRegisterDeviceTokenFailureEvent);
}

void QV_AsyncMultiplayer::StartPollingNotifications(int seconds, Tag tag)
{
    if (!HasPlayer()) return;
    // Zero or a negative number keeps the interval that was set before.
    if (seconds > 0) ::VXManager::instance()->notification_poll_interval = seconds;
    ::VXManager::StartNotificationLoop(false, tag);
}

// Goes through InitialCheck like other single requests, while the regular polling starts without
// it.
void QV_AsyncMultiplayer::PollNotificationsOnce(Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) ::VXManager::StartNotificationLoop(true, tag);
}

void QV_AsyncMultiplayer::StopPollingNotifications() { ::VXManager::StopNotificationLoop(); }

void QV_AsyncMultiplayer::PostNotification(Text uName, Text message, const TextMap& custom_data, Tag tag)
{
    if (!HasPlayer() || uName.empty() || message.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        ::VXManager::PostNotification(*GetUser(uName), {.msg = message, .custom_data = custom_data}, tag);
}

// Copies the data of those messages whose content is exactly of type Data, in their order. A
// derived type wouldn't match, as std::any compares the exact type.
template <class Data> static std::vector<Data> DataOf(const std::vector<VXNotificationMessage>& messages)
{
    std::vector<Data> all;
    for (const VXNotificationMessage& message : messages)
        if (const auto* data = std::any_cast<Data>(&message.data)) all.push_back(*data);
    return all;
}

void QV_AsyncMultiplayer::OnNotificationMsgsReceived(const std::vector<VXNotificationMessage>& messages, Tag tag)
{
    OnSuccess(tag);
    // ignores the messages if another player has logged in since the request
    const bool isForPlayer = messages.empty() || IsMatched(*messages.front().receiver);
    // The receiver of the first message stands for the whole batch. An empty batch passes, so that
    // it still counts as a first poll below.
    if (!player || !isForPlayer) return;
    if (const auto matches = DataOf<VXHistoryRecord>(messages); !matches.empty()) ReceiveSessions(matches, tag);
    leagues.ReceiveMessages(messages, tag);
    friends.ReceiveMessages(messages, tag);
    clans.ReceiveMessages(messages, tag);
    // Stores the present name and compares the former one. With "anna" logged in, the first batch
    // finds another name and goes on; the second finds "anna" and stops here. After a switch to
    // "ben" it goes on once more.
    if (std::exchange(m_polledFor, userName) == userName) return;
    OnNotificationPollCalledOnce();
    // The empty argument is the league; the last `days` is the tag by which the answer can be
    // recognised.
    UpdateProfileScores(userName, {{days, ::Text::Exact(player->joinedDays)}}, {}, days);
}
