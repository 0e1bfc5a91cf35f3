// A socket for datagrams. Polled from the frame, or from a thread that waits. Another thread may send.
#pragma once

#include "engine/net/Socket.h"

#include <optional>

struct Datagram
{
    std::string bytes;
    NetAddress from;
    // the address of this device at which the datagram came in, in the system's own form; Send takes it for the answer
    std::string way;
};

class UdpSocket
{
public:
    static constexpr const char* EveryNetwork = "::"; // every network; only those of IPv4 if the system has no IPv6
    /// The largest datagram there is.
    static constexpr size_t MostBytes = 65507;

    /// Opens a port: at "0.0.0.0" for every IPv4 network, at EveryNetwork for those of IPv6, too. Port 0 takes any free
    /// port. With `sharesPort`, other sockets can use the same port.
    Result<void> Open(const NetAddress& address = {"0.0.0.0", 0}, bool sharesPort = false);
    void Close() { m_socket = Socket(); }
    bool IsOpen() const { return static_cast<bool>(m_socket); }
    NetAddress LocalAddress() const { return m_socket.LocalAddress(); }

    /// Sends to an address whose host is an IP address, not a name. A network's broadcast address reaches everybody on
    /// it. To answer a datagram, pass its `way`: the answer then leaves from the address to which the datagram was
    /// sent. A device with several addresses might choose another one by itself.
    Result<void> Send(const NetAddress& to, std::string_view bytes, const std::string& way = {});
    /// The next datagram that has come; never waits.
    std::optional<Datagram> Receive();
    /// For threads: whether a datagram came within the time.
    bool Wait(int milliseconds) const { return m_socket && m_socket.Wait(milliseconds); }

private:
    Socket m_socket;
    int m_family = 0; // the system's number for the IP version of the socket's addresses
    std::string m_buffer;
};
