/*
 * Makes TCP and UDP sockets for IPv4 and IPv6, and converts addresses between digits and the
 * system's binary form. Bind and Connect both build the new descriptor in a local Socket and move
 * it into this one only once the system has accepted the call, so a failure leaves the socket as
 * it was. Connect only begins: wait until the socket is writable, then ask HasConnected. LookUp is
 * the one function here that may ask a name server.
 */
#include "engine/net/Socket.h"

#include "engine/net/SocketAddress.h"

#include <algorithm>
#include <cerrno>
#include <memory>
#include <netinet/in.h>
#include <poll.h>
#include <system_error>
#include <unistd.h>

Failure NetFailure(std::string_view doing, int code)
{
    // Read before the message is built, since an allocation could change errno.
    if (code == 0) code = errno;
    return {std::string(doing) + ": " + std::generic_category().message(code), code};
}

bool SocketAddress::Set(const NetAddress& address, int family)
{
    addrinfo hints{.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV | AI_V4MAPPED, .ai_family = family};
    addrinfo* found = nullptr;
    if (getaddrinfo(address.host.c_str(), std::to_string(address.port).c_str(), &hints, &found) != 0) return false;
    size = found->ai_addrlen;
    std::copy_n(reinterpret_cast<const char*>(found->ai_addr), size, reinterpret_cast<char*>(&storage));
    freeaddrinfo(found);
    return true;
}

NetAddress SocketAddress::Get()
{
    // These values stand if the address can't be read: an empty host, and a port that std::stoi
    // can parse.
    char host[NI_MAXHOST] = "";
    char port[NI_MAXSERV] = "0";
    getnameinfo(Raw(), size, host, sizeof host, port, sizeof port, NI_NUMERICHOST | NI_NUMERICSERV);
    std::string_view digits = host;
    constexpr std::string_view mapped = "::ffff:"; // stands before an IPv4 address in IPv6 form
    if (digits.starts_with(mapped) && digits.find('.') != digits.npos) digits.remove_prefix(mapped.size());
    return {std::string(digits), static_cast<uint16_t>(std::stoi(port))};
}

Socket::~Socket()
{
    if (m_descriptor >= 0) close(m_descriptor);
}

static int SystemKind(Socket::Kind kind)
{
    return (kind == Socket::Kind::Stream ? SOCK_STREAM : SOCK_DGRAM) | SOCK_NONBLOCK | SOCK_CLOEXEC;
}

Result<void> Socket::Bind(Kind kind, const NetAddress& address, bool sharesPort)
{
    std::string doing = "binding to " + address.host + ":" + std::to_string(address.port);
    SocketAddress to;
    if (!to.Set(address)) return NetFailure(doing, EINVAL);
    // Owns the descriptor on every early return. On success the move swaps, so a descriptor that
    // this socket held before ends up here and is closed on return.
    Socket made(socket(to.storage.ss_family, SystemKind(kind), 0));
    if (!made) return NetFailure(doing);
    // Lets a program listen on a port again at once, while old connections to it still linger.
    int on = 1;
    // Datagram sockets get this only on request, since it lets several of them bind the same port.
    if (sharesPort || kind == Kind::Stream) setsockopt(made.m_descriptor, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    int off = 0; // with this, "::" also accepts IPv4, whatever the system's default is
    if (to.storage.ss_family == AF_INET6) setsockopt(made.m_descriptor, IPPROTO_IPV6, IPV6_V6ONLY, &off, sizeof off);
    if (bind(made.m_descriptor, to.Raw(), to.size) != 0) return NetFailure(doing);
    *this = std::move(made);
    return {};
}

Result<void> Socket::Connect(const NetAddress& address)
{
    std::string doing = "connecting to " + address.host + ":" + std::to_string(address.port);
    SocketAddress to;
    if (!to.Set(address)) return NetFailure(doing, EINVAL);
    Socket made(socket(to.storage.ss_family, SystemKind(Kind::Stream), 0));
    if (!made) return NetFailure(doing);
    // EINPROGRESS is the usual answer of a socket that doesn't block: the attempt goes on in the
    // background.
    if (connect(made.m_descriptor, to.Raw(), to.size) != 0 && errno != EINPROGRESS) return NetFailure(doing);
    *this = std::move(made);
    return {};
}

Result<void> Socket::HasConnected() const
{
    int code = 0;
    socklen_t size = sizeof code;
    // The code is also 0 while the attempt still runs, so this means something only after the
    // socket became writable. Reading the error clears it, too.
    getsockopt(m_descriptor, SOL_SOCKET, SO_ERROR, &code, &size);
    if (code != 0) return NetFailure("connecting", code);
    return {};
}

NetAddress Socket::LocalAddress() const
{
    SocketAddress local;
    if (getsockname(m_descriptor, local.Raw(), &local.size) != 0) return {};
    return local.Get();
}

bool Socket::Wait(int descriptor, int milliseconds, bool forWriting)
{
    // poll skips a negative descriptor, so the call then only sleeps. Errors and hang-ups are
    // reported without being asked for, and count as an event.
    pollfd entry{descriptor, static_cast<short>(POLLIN | (forWriting ? POLLOUT : 0)), 0};
    return poll(&entry, 1, milliseconds) > 0;
}

Result<std::vector<NetAddress>> Socket::LookUp(const std::string& host, uint16_t port, bool digitsOnly)
{
    // Without a socket type, the list would hold each address several times, once per type.
    addrinfo hints{.ai_flags = digitsOnly ? AI_NUMERICHOST : AI_ADDRCONFIG, .ai_socktype = SOCK_STREAM};
    addrinfo* list = nullptr;
    int result = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &list);
    // getaddrinfo has its own error numbers, which aren't errno values; only EAI_SYSTEM refers to
    // errno.
    if (result != 0) return Failure{host + ": " + gai_strerror(result), result == EAI_SYSTEM ? errno : EHOSTUNREACH};
    std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> owned(list, freeaddrinfo);
    std::vector<NetAddress> found;
    for (addrinfo* at = list; at; at = at->ai_next) {
        SocketAddress address;
        address.size = at->ai_addrlen;
        std::copy_n(reinterpret_cast<const char*>(at->ai_addr), address.size,
                    reinterpret_cast<char*>(&address.storage));
        found.push_back(address.Get());
    }
    return found;
}
