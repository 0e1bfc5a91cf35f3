// For threads with thousands of sockets: tells which of them have received something, or can send again. That takes no
// longer because of those that are silent.
#pragma once

#include "engine/net/Socket.h"

#include <vector>

class SocketWatch
{
public:
    enum class For
    {
        Nothing, // only for the end of the connection
        Reading,
        Writing
    };

    SocketWatch();

    /// Watches the socket for this, and no longer for what was asked before. Wait returns `who` when it happens. A
    /// socket is forgotten when it is closed.
    void Add(int descriptor, For what, void* who) const;
    /// Waits until something happens at any socket or the time is over. Returns whose sockets it was, or only some of
    /// them if there are many; the next call returns the others.
    std::vector<void*> Wait(int milliseconds) const;

private:
    Socket m_watch;
};
