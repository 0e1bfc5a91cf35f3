/*
 * Listens on a port and turns waiting connections into TcpConnections. Accept fills in their State
 * directly, so they skip look-up and connecting and start as Open, or as Securing if Secure has
 * set a certificate. Their handshake then advances through the calls of whoever owns them.
 */
#include "engine/net/TcpListener.h"

#include "engine/net/SocketAddress.h"
#include "engine/net/TcpState.h"

Result<void> TcpListener::Open(const NetAddress& address)
{
    Result<void> bound = m_socket.Bind(Socket::Kind::Stream, address);
    if (!bound || listen(m_socket.Descriptor(), SOMAXCONN) == 0) return bound;
    // Built before Close, which could change errno.
    Failure failure = NetFailure("listening on port " + std::to_string(address.port));
    Close();
    return failure;
}

Result<void> TcpListener::Secure(const std::string& certificateFile)
{
    Result<Tls::Certificates> own = Tls::Own(certificateFile);
    if (!own) return Failure{certificateFile + ": " + own.Error(), EPROTO};
    m_certificate = *own;
    return {};
}

std::shared_ptr<TcpConnection> TcpListener::Accept()
{
    SocketAddress from;
    // The flags are given again, since on Linux an accepted socket doesn't inherit them from the
    // listening one.
    Socket accepted(accept4(m_socket.Descriptor(), from.Raw(), &from.size, SOCK_NONBLOCK | SOCK_CLOEXEC));
    if (!accepted) return nullptr;
    std::shared_ptr<TcpConnection> connection(new TcpConnection);
    TcpConnection::State& state = *connection->m_state;
    state.host = from.Get().host;
    state.socket = std::move(accepted);
    state.phase = TcpConnection::Phase::Open;
    if (!m_certificate) return connection;
    state.tls = Tls::ForServer(m_certificate, state.socket.Descriptor());
    state.phase = TcpConnection::Phase::Securing;
    // Advance ends the connection if the handshake isn't done by then, so a silent client doesn't
    // stay in Securing.
    state.connectEnd = std::chrono::steady_clock::now() + std::chrono::seconds(15);
    return connection;
}
