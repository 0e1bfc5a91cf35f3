// What the sockets of this folder share: an owned descriptor that never blocks, and failures that name the system's
// reason.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Makes a failure: `doing` tells what failed, and `code` is the system's reason. Without a code, the last system
/// call's is used.
Failure NetFailure(std::string_view doing, int code = 0);

struct NetAddress
{
    std::string host; // an IP address
    uint16_t port = 0;

    bool operator==(const NetAddress&) const = default;
};

class Socket
{
public:
    enum class Kind
    {
        Stream,
        Datagram
    };

    Socket() = default;
    explicit Socket(int descriptor) : m_descriptor(descriptor) {}
    Socket(Socket&& other) noexcept : m_descriptor(std::exchange(other.m_descriptor, -1)) {}
    Socket& operator=(Socket&& other) noexcept
    {
        std::swap(m_descriptor, other.m_descriptor);
        return *this;
    }
    ~Socket();

    /// Binds to an address of either IP version. Port 0 takes any free port.
    Result<void> Bind(Kind kind, const NetAddress& address, bool sharesPort = false);
    /// Begins to connect. The socket becomes writable when that is over, and HasConnected tells the result.
    Result<void> Connect(const NetAddress& address);
    Result<void> HasConnected() const;

    int Descriptor() const { return m_descriptor; }
    explicit operator bool() const { return m_descriptor >= 0; }
    NetAddress LocalAddress() const;

    /// Blocks the calling thread until the socket can be read (or written), has failed, or the time is over.
    bool Wait(int milliseconds, bool forWriting = false) const { return Wait(m_descriptor, milliseconds, forWriting); }
    static bool Wait(int descriptor, int milliseconds, bool forWriting);

    /// Looks a name up, which may block for many seconds. If the host is in digits, this takes no time.
    static Result<std::vector<NetAddress>> LookUp(const std::string& host, uint16_t port, bool digitsOnly = false);

private:
    int m_descriptor = -1;
};
