// The inside of a TcpConnection. For this folder's sources only.
#pragma once

#include "engine/net/TcpConnection.h"
#include "engine/net/Tls.h"

#include <cerrno>
#include <chrono>
#include <memory>
#include <mutex>
#include <sys/socket.h>

/// The values of a connection. A thread must hold their lock while it uses them, except for the host and the options,
/// which never change.
struct TcpConnection::State : std::enable_shared_from_this<TcpConnection::State>
{
    std::mutex lock;
    Phase phase = Phase::LookingUp;
    Failure failure; // the failure that ended the connection
    std::string host;
    TcpOptions options;
    std::vector<NetAddress> addresses; // the host's addresses that weren't tried yet
    std::chrono::steady_clock::time_point connectEnd;
    std::chrono::steady_clock::time_point nextAt; // when the next address is tried if this one hasn't answered
    Socket socket;
    Tls::Certificates trusted; // the root certificates that an encrypted connection trusts
    std::unique_ptr<Tls> tls;
    std::string unsent;
    std::string unread;
    bool wantsWrite = false;

    template <class Holds> bool WaitUntil(int milliseconds, Holds holds);
    void LookUp(uint16_t port);
    void Prepare(Result<std::vector<NetAddress>> found);
    void Advance();
    void TryNextAddress();
    void AdvanceConnecting();
    void AdvanceSecuring();
    void Flush();
    void Fill();
    /// Writes what the socket takes, and returns how many bytes that was; 0 if the socket would block, or has failed.
    size_t Write(std::string_view bytes);
    size_t Read(char* to, size_t most);
    void End(Failure why);
};
