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
    if (m_certificateFile.empty()) return connection;
    std::string failure;
    state.tls = Tls::ForServer(state.socket.Descriptor(), m_certificateFile, {}, failure);
    state.phase = TcpConnection::Phase::Securing;
    state.connectEnd = std::chrono::steady_clock::now() + std::chrono::seconds(15);
    if (!state.tls) state.End({EPROTO, "securing a connection from " + state.host + ": " + failure});
    return connection;
}
