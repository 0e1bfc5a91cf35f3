// A stream to another machine, encrypted if wanted. It never blocks: sending and receiving move it along, from the
// frame, from a thread, or from both at once. Owned by the code that opened or accepted it.
//
//     std::jthread reader([link](std::stop_token stop) {
//         while (!stop.stop_requested() && !link->IsClosed())
//             if (link->Wait(100)) Handle(link->Receive());
//     });
#pragma once

#include "engine/net/SocketWatch.h"

#include <memory>

struct TcpOptions
{
    bool isSecure = false;
    std::string trustedFile; // a PEM file with the root certificates to be trusted instead of the system's
    float connectSeconds = 15.0f;
    size_t mostUnsentBytes = 1 << 20;
};

class TcpConnection
{
public:
    enum class Phase
    {
        LookingUp,
        Connecting,
        Securing,
        Open,
        Closed
    };

    /// Connects to a host, given by its name or in digits. Returns at once; CurrentPhase and Error tell later if it
    /// fails.
    static std::shared_ptr<TcpConnection> Connect(std::string host, uint16_t port, TcpOptions options = {});
    ~TcpConnection();

    Phase CurrentPhase();
    bool IsOpen() { return CurrentPhase() == Phase::Open; }
    /// Whether the connection is closed. Bytes that were received before can still be read.
    bool IsClosed() { return CurrentPhase() == Phase::Closed; }
    /// Like IsClosed, but takes no time: it only knows what other calls have found.
    bool HasEnded();
    /// For threads with thousands of connections: `watch` returns `who` when something was received, or at the end.
    void WatchBy(const SocketWatch& watch, void* who);
    /// Why the connection was lost; empty while it is open, and if either side ended it normally.
    Failure Error();
    NetAddress LocalAddress();

    /// Sends the bytes as soon as possible. False if the connection is closed, or too much is waiting already.
    [[nodiscard]] bool Send(std::string_view bytes);
    /// How many bytes wait to be sent.
    size_t Unsent();
    /// The bytes received since the last call, at most `mostBytes`; never waits.
    std::string Receive(size_t mostBytes = 1 << 16);
    /// For threads: waits until bytes have come or the phase has changed; false if neither happens within the time.
    bool Wait(int milliseconds);
    /// For threads: waits until everything was sent; false if the time is over before, or the connection was closed.
    bool Drain(int milliseconds);
    /// Closes the connection. Bytes that still wait to be sent only go out if the network takes them at once.
    void Close();

private:
    friend class TcpListener;
    struct State;
    TcpConnection();
    std::shared_ptr<State> m_state; // shared with the look-up of the host's name, as long as that runs
};
