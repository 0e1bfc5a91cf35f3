// Data that other games have reported as outdated. Each kind is fetched at once, and then at most every ten seconds,
// however many notices arrive. QV_ChatHandler owns it.
#pragma once

#include "backend/chat/ChatLine.h"

#include <map>

class ChatRefreshes
{
public:
    /// The fields are the notice's own. What makes no sense is left alone.
    void Want(const ChatLine::Told& told);
    /// Which kinds are read now.
    std::vector<ChatLine::Notice> Update();

private:
    struct Wish
    {
        std::vector<ChatLine::Told> told; // different notices that wait for the next fetch
        double readAt = -1e9;             // last, in seconds since the start
    };
    std::map<ChatLine::Notice, Wish> m_wishes;
};
