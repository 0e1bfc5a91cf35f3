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
    /// Sets the address; false if the host isn't in digits. For a socket that serves both IP versions (`family`
    /// AF_INET6), an IPv4 address is written in IPv6 form.
    bool Set(const NetAddress& address, int family = AF_UNSPEC);
    /// The address. IPv4 is written in its own form, even if the socket serves both IP versions.
    NetAddress Get();
};
