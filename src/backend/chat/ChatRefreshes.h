// Fetches data that has changed according to other players' games. Each kind of data is fetched at once, and then at
// most every ten seconds, however many notices arrive. QV_ChatHandler owns this.
#pragma once

#include "backend/chat/ChatLine.h"

#include <map>

class ChatRefreshes
{
public:
    /// Remembers which data the server's notice names, so that it is fetched. Invalid notices are ignored.
    void Schedule(const ChatLine::Told& told);
    /// Fetches the data that has changed, and returns which kinds of data are being fetched now.
    std::vector<ChatLine::Notice> Update();

private:
    struct Wish
    {
        std::vector<ChatLine::Told> told; // different notices that are waiting for the next fetch
        double readAt = -1e9;             // when this kind of data was last fetched, in seconds since the start
    };
    std::map<ChatLine::Notice, Wish> m_wishes;
};
