#include "backend/chat/QV_ChatChannel.h"

#include "backend/async/UserNameRules.h"

#include <algorithm>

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
}
