#include "engine/net/UdpSocket.h"

#include "engine/net/SocketAddress.h"

#include <cerrno>

Result<void> UdpSocket::Open(const NetAddress& address, bool sharesPort)
{
    if (Result<void> bound = m_socket.Bind(Socket::Kind::Datagram, address, sharesPort); !bound) return bound;
    int on = 1;
    setsockopt(m_socket.Descriptor(), SOL_SOCKET, SO_BROADCAST, &on, sizeof on);
    m_buffer.resize(MostBytes + 1);
    return {};
}

Result<void> UdpSocket::Send(const NetAddress& to, std::string_view bytes)
{
    std::string doing = "sending to " + to.host + ":" + std::to_string(to.port);
    SocketAddress address;
    if (!address.Set(to)) return NetFailure(doing, EINVAL);
    ssize_t sent = sendto(m_socket.Descriptor(), bytes.data(), bytes.size(), 0, address.Raw(), address.size);
    if (sent < 0) return NetFailure(doing);
    return {};
}

std::optional<Datagram> UdpSocket::Receive()
{
    while (m_socket) {
        SocketAddress from;
        ssize_t size = recvfrom(m_socket.Descriptor(), m_buffer.data(), m_buffer.size(), 0, from.Raw(), &from.size);
        if (size >= 0) return Datagram{m_buffer.substr(0, static_cast<size_t>(size)), from.Get()};
        // A peer's "port unreachable" arrives as a failure here; what came after it still counts.
        if (errno != ECONNREFUSED && errno != EINTR) break;
    }
    return std::nullopt;
}
