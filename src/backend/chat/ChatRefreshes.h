// What other games have told to be out of date: each kind is read at once, and then once in ten seconds, however many
// notices come. QV_ChatHandler owns it.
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
        std::vector<ChatLine::Told> told; // that differ; empty: nobody waits
        double readAt = -1e9;             // last, in seconds since the start
    };
    std::map<ChatLine::Notice, Wish> m_wishes;
};
