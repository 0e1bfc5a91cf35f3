// Data that other games have reported as outdated. Each kind is fetched at once, and then at most every ten seconds,
// however many notices arrive. QV_ChatHandler owns it.
#pragma once

#include "backend/chat/ChatLine.h"

#include <map>

class ChatRefreshes
{
public:
    /// Notes that the data named by this notice is outdated. Invalid notices are ignored.
    void Want(const ChatLine::Told& told);
    /// Fetches the outdated data, and returns which kinds are being fetched now.
    std::vector<ChatLine::Notice> Update();

private:
    struct Wish
    {
        std::vector<ChatLine::Told> told; // different notices that are waiting for the next fetch
        double readAt = -1e9;             // when this kind was last fetched, in seconds since the start
    };
    std::map<ChatLine::Notice, Wish> m_wishes;
};
