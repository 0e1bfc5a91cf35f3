// What the sockets of this folder share: an owned descriptor that never blocks, and failures that name the system's
// reason.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// With what was being done. Without a code it is the last system call's.
Failure NetFailure(std::string_view doing, int code = 0);

struct NetAddress
{
    std::string host; // in digits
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

    /// Bound to the address, which may be of either IP version. Port 0 takes any free one.
    Result<void> Bind(Kind kind, const NetAddress& address, bool sharesPort = false);
    /// Begins to connect; it is writable once that is over, and HasConnected tells how it ended.
    Result<void> Connect(const NetAddress& address);
    Result<void> HasConnected() const;

    int Descriptor() const { return m_descriptor; }
    explicit operator bool() const { return m_descriptor >= 0; }
    NetAddress LocalAddress() const;

    /// Blocks the calling thread until it can be read (or written, where asked), has failed, or the time is over.
    bool Wait(int milliseconds, bool forWriting = false) const { return Wait(m_descriptor, milliseconds, forWriting); }
    static bool Wait(int descriptor, int milliseconds, bool forWriting);

    /// Looks a name up, which may block for many seconds. Digits are answered at once.
    static Result<std::vector<NetAddress>> LookUp(const std::string& host, uint16_t port, bool digitsOnly = false);

private:
    int m_descriptor = -1;
};
