// Between NetAddress and the system's own form. For this folder's sources only: it drags in system headers.
#pragma once

#include "engine/net/Socket.h"

#include <netdb.h>
#include <sys/socket.h>

struct SocketAddress
{
    sockaddr_storage storage{};
    socklen_t size = sizeof(sockaddr_storage);

    sockaddr* Raw() { return reinterpret_cast<sockaddr*>(&storage); }
    /// Fails where the host isn't in digits.
    bool Set(const NetAddress& address);
    NetAddress Get();
};
