// Accepts connections on a port: for local play, and for tests.
#pragma once

#include "engine/net/TcpConnection.h"

struct ssl_ctx_st;

class TcpListener
{
public:
    /// Begins to listen. "127.0.0.1" accepts only this machine, "0.0.0.0" every network. Port 0 takes any free port.
    Result<void> Open(const NetAddress& address);
    /// Encrypts connections that are accepted from now on; for tests. The PEM file holds the certificate and its key.
    Result<void> Secure(const std::string& certificateFile);
    void Close() { m_socket = Socket(); }
    uint16_t Port() const { return m_socket.LocalAddress().port; }

    /// The next connection that waits; null if there is none.
    std::shared_ptr<TcpConnection> Accept();
    /// For threads: waits for a connection, and returns whether one came within the time.
    bool Wait(int milliseconds) const { return m_socket && m_socket.Wait(milliseconds); }

private:
    Socket m_socket;
    std::shared_ptr<ssl_ctx_st> m_certificate; // null: connections aren't encrypted
};
