#include "engine/net/UdpSocket.h"

#include "engine/net/SocketAddress.h"

#include <cerrno>
#include <netinet/in.h>

/// Returns the part of a received message in which the system notes at which of this machine's addresses it has
/// arrived. An answer that is sent with this part leaves from the same address.
static std::string WayOf(msghdr& message)
{
    for (cmsghdr* note = CMSG_FIRSTHDR(&message); note; note = CMSG_NXTHDR(&message, note))
        if ((note->cmsg_level == IPPROTO_IP && note->cmsg_type == IP_PKTINFO) ||
            (note->cmsg_level == IPPROTO_IPV6 && note->cmsg_type == IPV6_PKTINFO))
            return {reinterpret_cast<const char*>(note), note->cmsg_len};
    return {};
}

Result<void> UdpSocket::Open(const NetAddress& address, bool sharesPort)
{
    if (Result<void> bound = m_socket.Bind(Socket::Kind::Datagram, address, sharesPort); !bound) {
        const bool isIpv4Enough = address.host == EveryNetwork && bound.Why().code == EAFNOSUPPORT;
        return isIpv4Enough ? Open({"0.0.0.0", address.port}, sharesPort) : bound;
    }
    int on = 1;
    setsockopt(m_socket.Descriptor(), SOL_SOCKET, SO_BROADCAST, &on, sizeof on);
    m_family = address.host.find(':') == address.host.npos ? AF_INET : AF_INET6;
    if (m_family == AF_INET)
        setsockopt(m_socket.Descriptor(), IPPROTO_IP, IP_PKTINFO, &on, sizeof on);
    else
        setsockopt(m_socket.Descriptor(), IPPROTO_IPV6, IPV6_RECVPKTINFO, &on, sizeof on);
    m_buffer.resize(MostBytes + 1);
    return {};
}

Result<void> UdpSocket::Send(const NetAddress& to, std::string_view bytes, const std::string& way)
{
    std::string doing = "sending to " + to.host + ":" + std::to_string(to.port);
    SocketAddress address;
    if (!address.Set(to, m_family)) return NetFailure(doing, EINVAL);
    iovec data{const_cast<char*>(bytes.data()), bytes.size()};
    msghdr message{.msg_name = address.Raw(),
                   .msg_namelen = address.size,
                   .msg_iov = &data,
                   .msg_iovlen = 1,
                   .msg_control = way.empty() ? nullptr : const_cast<char*>(way.data()),
                   .msg_controllen = way.size(),
                   .msg_flags = 0};
    if (sendmsg(m_socket.Descriptor(), &message, 0) >= 0) return {};
    // tries again without `way`, since this device may no longer have that address
    if (!way.empty()) return Send(to, bytes);
    return NetFailure(doing);
}

std::optional<Datagram> UdpSocket::Receive()
{
    while (m_socket) {
        SocketAddress from;
        iovec data{m_buffer.data(), m_buffer.size()};
        alignas(cmsghdr) char notes[256];
        msghdr message{.msg_name = from.Raw(),
                       .msg_namelen = from.size,
                       .msg_iov = &data,
                       .msg_iovlen = 1,
                       .msg_control = notes,
                       .msg_controllen = sizeof notes,
                       .msg_flags = 0};
        ssize_t size = recvmsg(m_socket.Descriptor(), &message, 0);
        from.size = message.msg_namelen;
        if (size >= 0) return Datagram{m_buffer.substr(0, static_cast<size_t>(size)), from.Get(), WayOf(message)};
        // If a peer has refused an earlier datagram, this is reported as a failure here. The next datagrams can still
        // be read.
        if (errno != ECONNREFUSED && errno != EINTR) break;
    }
    return std::nullopt;
}
