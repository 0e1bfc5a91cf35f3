// Converts between NetAddress and the system's own form. Only for sources in this folder, since it includes system
// headers.
#pragma once

#include "engine/net/Socket.h"

#include <netdb.h>
#include <sys/socket.h>

struct SocketAddress
{
    sockaddr_storage storage{};
    socklen_t size = sizeof(sockaddr_storage);

    sockaddr* Raw() { return reinterpret_cast<sockaddr*>(&storage); }
    /// Fails where the host isn't in digits. A socket for both IP versions (`family` AF_INET6) writes IPv4 addresses in
    /// the form of the other one.
    bool Set(const NetAddress& address, int family = AF_UNSPEC);
    /// An IPv4 address in its own form, whatever the socket.
    NetAddress Get();
};
