// What the sockets of this folder share: an owned descriptor that never blocks, and failures as code and message.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The system's error number and text; none when the code is 0.
struct NetError
{
    int code = 0;
    std::string message;

    explicit operator bool() const { return code != 0; }
    /// Of the last system call, with what was being done.
    static NetError Last(std::string_view doing);
    static NetError Of(int code, std::string_view doing);
};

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
    [[nodiscard]] NetError Bind(Kind kind, const NetAddress& address, bool sharesPort = false);
    /// Begins to connect; it is writable once that is over, and ConnectError tells how it ended.
    [[nodiscard]] NetError Connect(const NetAddress& address);
    NetError ConnectError() const;

    int Descriptor() const { return m_descriptor; }
    explicit operator bool() const { return m_descriptor >= 0; }
    NetAddress LocalAddress() const;

    /// Blocks the calling thread until it can be read (or written, where asked), has failed, or the time is over.
    bool Wait(int milliseconds, bool forWriting = false) const { return Wait(m_descriptor, milliseconds, forWriting); }
    static bool Wait(int descriptor, int milliseconds, bool forWriting);

    /// Looks a name up, which may block for many seconds. Digits are answered at once.
    static NetError LookUp(const std::string& host, uint16_t port, std::vector<NetAddress>& found,
                           bool digitsOnly = false);

private:
    int m_descriptor = -1;
};
