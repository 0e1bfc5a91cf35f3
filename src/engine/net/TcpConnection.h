// A stream to another machine, encrypted where asked. It never blocks: sending and receiving move it along, be it from
// the frame or from a thread of its own; both may use it at once. Owned by whoever opened or accepted it.
//
//     std::jthread reader([link](std::stop_token stop) {
//         while (!stop.stop_requested() && !link->IsClosed())
//             if (link->Wait(100)) Handle(link->Receive());
//     });
#pragma once

#include "engine/net/Socket.h"

#include <memory>

struct TcpOptions
{
    bool isSecure = false;
    std::string trustedFile; // a PEM file with the roots to trust in place of the system's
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

    /// A host by name or in digits. Returns at once; a failure shows in the phase and the error.
    static std::shared_ptr<TcpConnection> Connect(std::string host, uint16_t port, TcpOptions options = {});
    ~TcpConnection();

    Phase CurrentPhase();
    bool IsOpen() { return CurrentPhase() == Phase::Open; }
    /// What was received before may still be read.
    bool IsClosed() { return CurrentPhase() == Phase::Closed; }
    /// Why it closed; none while it is open, and when either side simply ended it.
    Failure Error();
    NetAddress LocalAddress();

    /// Kept until it can go out. False when the connection is closed or too much is waiting already.
    [[nodiscard]] bool Send(std::string_view bytes);
    /// How many bytes are kept until then.
    size_t Unsent();
    /// What has come since, at most that many bytes; never waits.
    std::string Receive(size_t mostBytes = 1 << 16);
    /// For threads: whether within the time something came or the phase changed.
    bool Wait(int milliseconds);
    /// For threads: whether within the time everything went out.
    bool Drain(int milliseconds);
    /// What was sent still goes out as far as it can without waiting.
    void Close();

private:
    friend class TcpListener;
    struct State;
    TcpConnection();
    std::shared_ptr<State> m_state; // shared with a name look-up under way
};
