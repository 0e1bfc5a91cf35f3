// Datagrams. Polled from the frame, or from a thread that waits; owned by whoever opened it. Another thread may send.
#pragma once

#include "engine/net/Socket.h"

#include <optional>

struct Datagram
{
    std::string bytes;
    NetAddress from;
};

class UdpSocket
{
public:
    /// The largest datagram there is.
    static constexpr size_t MostBytes = 65507;

    /// "0.0.0.0" hears every network, port 0 takes any free one. A shared port is heard by all who share it.
    Result<void> Open(const NetAddress& address = {"0.0.0.0", 0}, bool sharesPort = false);
    void Close() { m_socket = Socket(); }
    bool IsOpen() const { return static_cast<bool>(m_socket); }
    NetAddress LocalAddress() const { return m_socket.LocalAddress(); }

    /// The host in digits; a network's broadcast address reaches everybody on it.
    Result<void> Send(const NetAddress& to, std::string_view bytes);
    /// The next datagram that has come; never waits.
    std::optional<Datagram> Receive();
    /// For threads: whether a datagram came within the time.
    bool Wait(int milliseconds) const { return m_socket && m_socket.Wait(milliseconds); }

private:
    Socket m_socket;
    std::string m_buffer;
};
