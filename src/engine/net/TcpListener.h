// Takes connections on a port: for local play, and for tests that need another side.
#pragma once

#include "engine/net/TcpConnection.h"

struct ssl_ctx_st;

class TcpListener
{
public:
    /// "127.0.0.1" is heard by this machine only, "0.0.0.0" by every network. Port 0 takes any free one.
    Result<void> Open(const NetAddress& address);
    /// Encrypts what it accepts from then on. The PEM file holds the certificate and its key.
    Result<void> Secure(const std::string& certificateFile);
    void Close() { m_socket = Socket(); }
    uint16_t Port() const { return m_socket.LocalAddress().port; }

    /// The next who waits to be let in; null when there is nobody.
    std::shared_ptr<TcpConnection> Accept();
    /// For threads: whether somebody came within the time.
    bool Wait(int milliseconds) const { return m_socket && m_socket.Wait(milliseconds); }

private:
    Socket m_socket;
    std::shared_ptr<ssl_ctx_st> m_certificate; // absent while it doesn't encrypt
};
