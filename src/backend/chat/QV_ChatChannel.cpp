#include "backend/chat/QV_ChatChannel.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/UserNameRules.h"
#include "backend/clans/QV_Clan.h"

#include <algorithm>
#include <map>

int QV_ChatChannel::NewMessagesCount() const
{
    return static_cast<int>(std::ranges::count_if(messages, [](const Message& message) { return message->bIsNew; }));
}

bool QV_ChatChannel::HasUser(const std::string& uName) const
{
    return std::ranges::any_of(users, [&](const std::string& user) { return UserNameRules::IsMatched(user, uName); });
}

void QV_ChatChannel::SetMessagesLimit(int max)
{
    if (max > MessagesMinLimit) m_messagesMaxLimit = max;
    Trim();
}

bool QV_ChatChannel::AddMessage(const Message& message)
{
    constexpr size_t mostKnown = 1000;
    if (!message->IsValid() || IsMessagePresent(message->id)) return false;
    m_known.insert(m_lately.emplace_back(message->id));
    if (m_lately.size() > mostKnown) {
        m_known.erase(m_lately.front());
        m_lately.pop_front();
    }
    message->msgType = channelType;
    messages.insert(std::ranges::upper_bound(messages, message->timeStampSec, {},
                                             [](const Message& other) { return other->timeStampSec; }),
                    message);
    Trim();
    return true;
}

static void RemoveFromFeed(const QV_ChatMessage& message)
{
    const auto clan = QV_AsyncMultiplayer::PlayersClan();
    if (const auto activity = clan ? clan->activities.GetActivity(message.id) : nullptr) activity->IsEnabled = false;
}

void QV_ChatChannel::RemoveMessage(const Message& message)
{
    if (std::erase(messages, message) > 0) RemoveFromFeed(*message);
}

/// Returns the message that is removed when the channel is full: the oldest one. In private talks, it is taken from the
/// longest conversation, so that no short one is lost. All conversations that the player has never answered count as a
/// single one: however many strangers write, they don't push out friends.
QV_ChatChannel::Message QV_ChatChannel::MessageToRemove() const
{
    if (channelType != ChannelType::UserToUser) return messages.front();
    struct Talk
    {
        int lines = 0;
        bool isAnswered = false;
    };
    std::map<std::string, Talk> talks;
    for (const Message& message : messages) {
        Talk& talk = talks[message->Partner()];
        ++talk.lines;
        talk.isAnswered |= message->IsMine();
    }
    // `unanswered`: number of lines in all unanswered conversations together; `longest`: number of lines in the longest
    // unanswered conversation, and in the longest answered one
    int unanswered = 0, longest[] = {0, 0};
    for (const auto& [name, talk] : talks) {
        if (!talk.isAnswered) unanswered += talk.lines;
        longest[talk.isAnswered] = std::max(longest[talk.isAnswered], talk.lines);
    }
    const bool isAnswered = longest[true] >= unanswered;
    return *std::ranges::find_if(messages, [&](const Message& message) {
        const Talk& talk = talks[message->Partner()];
        return talk.isAnswered == isAnswered && talk.lines == longest[isAnswered];
    });
}

void QV_ChatChannel::Trim()
{
    while (messages.size() > static_cast<size_t>(m_messagesMaxLimit)) RemoveMessage(MessageToRemove());
}
