#include "engine/net/TcpListener.h"

#include "engine/net/SocketAddress.h"
#include "engine/net/TcpState.h"

NetError TcpListener::Open(const NetAddress& address)
{
    if (NetError error = m_socket.Bind(Socket::Kind::Stream, address)) return error;
    if (listen(m_socket.Descriptor(), SOMAXCONN) == 0) return {};
    NetError error = NetError::Last("listening on port " + std::to_string(address.port));
    Close();
    return error;
}

NetError TcpListener::Secure(const std::string& certificateFile)
{
    std::string failure;
    m_certificate = Tls::Own(certificateFile, failure);
    return m_certificate ? NetError{} : NetError{EPROTO, certificateFile + ": " + failure};
}

std::shared_ptr<TcpConnection> TcpListener::Accept()
{
    SocketAddress from;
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
    state.connectEnd = std::chrono::steady_clock::now() + std::chrono::seconds(15);
    return connection;
}
