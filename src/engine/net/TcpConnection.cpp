/*
 * Runs a TCP stream, plain or encrypted, as a state machine without a thread of its own.
 * CurrentPhase, Receive, Wait and Drain call State::Advance, which takes the connection through
 * its phases and, once it is open, moves bytes between the socket and the buffers unsent and
 * unread. Name look-ups and certificates are handled in the background, on the same shared State.
 * LookUp, Prepare and WaitUntil take the lock themselves; the other State methods expect the
 * caller to hold it. Every way to the phase Closed leads through End.
 */
#include "engine/net/TcpConnection.h"

#include "engine/net/TcpState.h"
#include "engine/net/ThreadPool.h"

#include <algorithm>

using Clock = std::chrono::steady_clock;
using Phase = TcpConnection::Phase;

// if this much is unread, the system keeps the rest and slows the sender down
static constexpr size_t MostUnreadBytes = 1 << 20;

// These are separate checks, not alternatives, so one call can pass through several phases: a
// plain connection that has just been made becomes open and sends at once what was queued.
void TcpConnection::State::Advance()
{
    if (phase == Phase::Connecting) AdvanceConnecting();
    if (phase == Phase::Securing) AdvanceSecuring();
    // Relies on the order of Phase: all values before Open are still on the way. It comes after
    // the steps above, so a connection that opens in this very call isn't ended.
    if (phase < Phase::Open && Clock::now() > connectEnd) End(NetFailure("connecting to " + host, ETIMEDOUT));
    if (phase != Phase::Open) return;
    Flush();
    Fill();
}

/// Looks up the host's addresses, on a thread of its own, since name servers may take long.
void TcpConnection::State::LookUp(uint16_t port)
{
    // Runs without the lock, so that other calls on the connection don't hang along with the name
    // server.
    Result<std::vector<NetAddress>> found = Socket::LookUp(host, port);
    // the connection was closed during the look-up, maybe at the game's end
    if (std::lock_guard guard(lock); phase != Phase::LookingUp) return;
    // `self` keeps the State alive if the TcpConnection is destroyed before the pool gets to this.
    ThreadPool::Run([self = shared_from_this(), found = std::move(found)] { self->Prepare(found); });
}

/// Reads the trusted certificates, which may take long, then begins to connect. When the player quits, the program
/// waits until this is done, since the certificates must be freed before it ends.
void TcpConnection::State::Prepare(Result<std::vector<NetAddress>> found)
{
    Result<Tls::Certificates> certificates = Tls::Certificates();
    // Read before the lock is taken, so that callers aren't held up. The connection may be closed
    // meanwhile, hence the second look at the phase.
    if (found && options.isSecure) certificates = Tls::Trusted(options.trustedFile);
    std::lock_guard guard(lock);
    if (phase != Phase::LookingUp) return;
    if (!found) return End(found.Why());
    if (!certificates) return End({"the trusted certificates: " + certificates.Error(), EPROTO});
    addresses = std::move(*found);
    trusted = std::move(*certificates);
    TryNextAddress();
}

// Takes addresses off the list until an attempt can begin, so none is tried twice. If none is
// left, the connection ends with the last reason, or EHOSTUNREACH if the list was empty.
void TcpConnection::State::TryNextAddress()
{
    Failure failure = NetFailure("connecting to " + host, EHOSTUNREACH);
    while (!addresses.empty()) {
        NetAddress address = std::move(addresses.front());
        addresses.erase(addresses.begin());
        // Replaces the descriptor of the previous attempt, which is closed by that.
        if (Result<void> begun = socket.Connect(address); !begun) {
            failure = begun.Why();
            continue;
        }
        phase = Phase::Connecting;
        // Each address gets an equal share of the time that is left: in many networks, one version of IP leads nowhere.
        const Clock::time_point now = Clock::now();
        // This address is already off the list, hence the 1. With 15 seconds left and three
        // addresses, the first gets 15 / (2 + 1) = 5 seconds. If it fails at once, the second gets
        // 15 / (1 + 1) = 7.5. The last one has until connectEnd.
        nextAt = now + (connectEnd - now) / (std::ssize(addresses) + 1);
        return;
    }
    End(std::move(failure));
}

void TcpConnection::State::AdvanceConnecting()
{
    if (!socket.Wait(0, true)) {
        // The last address has no successor to make room for; the deadline in Advance ends it.
        if (!addresses.empty() && Clock::now() >= nextAt) TryNextAddress();
        return;
    }
    if (Result<void> connected = socket.HasConnected(); !connected) {
        // A refused attempt goes on to the next address at once, without waiting for nextAt.
        if (!addresses.empty()) return TryNextAddress();
        return End({connected.Error() + " to " + host, connected.Why().code});
    }
    if (!options.isSecure) {
        phase = Phase::Open;
        return;
    }
    // Made only now, since each address that is tried brings another descriptor.
    tls = Tls::ForClient(trusted, socket.Descriptor(), host);
    phase = Phase::Securing;
}

void TcpConnection::State::AdvanceSecuring()
{
    Tls::Progress progress = tls->AdvanceHandshake();
    // Tells WaitUntil to poll for writing as well, or it would sleep while the handshake could go
    // on.
    wantsWrite = progress == Tls::Progress::WantsWrite;
    if (progress == Tls::Progress::Done) phase = Phase::Open;
    // If the other side closes during the handshake, that counts as a failure, not as a normal
    // end.
    if (progress == Tls::Progress::Failed || progress == Tls::Progress::Closed)
        End({"securing the connection to " + host + ": " + tls->Reason(), EPROTO});
}

void TcpConnection::State::Flush()
{
    size_t gone = 0;
    // The phase is checked each time, because Write ends the connection when it fails.
    while (gone < unsent.size() && phase == Phase::Open) {
        size_t sent = Write(std::string_view(unsent).substr(gone));
        if (sent == 0) break;
        gone += sent;
    }
    // Keeps what the socket didn't take: if 60,000 of 100,000 bytes went out, 40,000 stay, and
    // wantsWrite becomes true.
    unsent.erase(0, gone);
    wantsWrite = !unsent.empty();
}

void TcpConnection::State::Fill()
{
    char chunk[1 << 14];
    // Checked before each read, so unread can exceed the limit by less than one chunk: at most
    // 1,048,575 + 16,384 bytes. While it is full, the other side's end isn't noticed either.
    while (phase == Phase::Open && unread.size() < MostUnreadBytes) {
        size_t size = Read(chunk, sizeof chunk);
        if (size == 0) break;
        unread.append(chunk, size);
    }
}

size_t TcpConnection::State::Write(std::string_view bytes)
{
    if (tls) {
        Tls::Moved result = tls->Write(bytes);
        if (result.progress == Tls::Progress::Failed) End({"sending to " + host + ": " + tls->Reason(), ECONNRESET});
        return result.bytes;
    }
    // Without MSG_NOSIGNAL, sending to a closed connection would raise SIGPIPE, which ends the
    // program by default.
    ssize_t sent = send(socket.Descriptor(), bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent < 0 && errno != EAGAIN && errno != EINTR) End(NetFailure("sending to " + host));
    return sent > 0 ? static_cast<size_t>(sent) : 0;
}

size_t TcpConnection::State::Read(char* to, size_t most)
{
    if (tls) {
        Tls::Moved result = tls->Read(to, most);
        if (result.progress == Tls::Progress::Closed) End({});
        if (result.progress == Tls::Progress::Failed)
            End({"receiving from " + host + ": " + tls->Reason(), ECONNRESET});
        return result.bytes;
    }
    ssize_t size = recv(socket.Descriptor(), to, most, 0);
    // recv returns 0 when the other side has ended its stream. The empty failure marks a normal
    // end.
    if (size == 0) End({});
    if (size < 0 && errno != EAGAIN && errno != EINTR) End(NetFailure("receiving from " + host));
    return size > 0 ? static_cast<size_t>(size) : 0;
}

// Leaves unread alone, so Receive can still hand out what came before. tls is null afterwards, so
// its reason must be fetched before. The shutdown also wakes a thread that is polling the
// descriptor.
void TcpConnection::State::End(Failure why)
{
    phase = Phase::Closed;
    failure = std::move(why);
    tls.reset();
    // The descriptor stays open until the destructor: another thread may be waiting on it.
    if (socket) shutdown(socket.Descriptor(), SHUT_RDWR);
}

TcpConnection::TcpConnection() : m_state(std::make_shared<State>()) {}
// A look-up may outlive this object through its share of the State; it finds the phase Closed and
// stops.
TcpConnection::~TcpConnection() { Close(); }

std::shared_ptr<TcpConnection> TcpConnection::Connect(std::string host, uint16_t port, TcpOptions options)
{
    std::shared_ptr<TcpConnection> connection(new TcpConnection);
    State& state = *connection->m_state;
    state.host = host;
    // The time for the look-up and the certificates counts, too.
    state.connectEnd = Clock::now() + std::chrono::milliseconds(static_cast<int>(options.connectSeconds * 1000.0f));
    state.options = std::move(options);
    Result<std::vector<NetAddress>> found = Socket::LookUp(host, port, true);
    // No lock is needed here, since no other thread knows the State yet. An encrypted connection
    // takes the other branch even if the host is in digits, because its certificates are read in
    // the background.
    if (found && !state.options.isSecure) {
        state.addresses = std::move(*found);
        state.TryNextAddress();
    } else {
        ThreadPool::RunApart([shared = connection->m_state, port] { shared->LookUp(port); });
    }
    return connection;
}

TcpConnection::Phase TcpConnection::CurrentPhase()
{
    std::lock_guard guard(m_state->lock);
    m_state->Advance();
    return m_state->phase;
}

bool TcpConnection::HasEnded()
{
    std::lock_guard guard(m_state->lock);
    return m_state->phase == Phase::Closed;
}

void TcpConnection::WatchBy(const SocketWatch& watch, void* who)
{
    std::lock_guard guard(m_state->lock);
    // Applies to the current descriptor only, and each address that is tried has another one. Call
    // it when the connection has been made.
    watch.Add(m_state->socket.Descriptor(), SocketWatch::For::Reading, who);
}

Failure TcpConnection::Error()
{
    std::lock_guard guard(m_state->lock);
    return m_state->failure;
}

NetAddress TcpConnection::LocalAddress()
{
    std::lock_guard guard(m_state->lock);
    return m_state->socket.LocalAddress();
}

bool TcpConnection::Send(std::string_view bytes)
{
    std::lock_guard guard(m_state->lock);
    State& state = *m_state;
    // All or nothing: with a limit of 1,048,576 and 1,000,000 bytes waiting, 48,576 more still
    // fit, but one byte more is refused entirely.
    if (state.phase == Phase::Closed || state.unsent.size() + bytes.size() > state.options.mostUnsentBytes)
        return false;
    state.unsent += bytes;
    // Before the phase is Open the bytes just wait; Advance sends them later.
    if (state.phase == Phase::Open) state.Flush();
    return state.phase != Phase::Closed;
}

size_t TcpConnection::Unsent()
{
    std::lock_guard guard(m_state->lock);
    return m_state->unsent.size();
}

std::string TcpConnection::Receive(size_t mostBytes)
{
    std::lock_guard guard(m_state->lock);
    State& state = *m_state;
    state.Advance();
    std::string received = state.unread.substr(0, mostBytes);
    state.unread.erase(0, received.size());
    return received;
}

// Advances and tests the condition with the lock held, and releases it only to sleep. With 0
// milliseconds it still does this once. A wait of 50 sleeps for at most 20, 20 and 10 if nothing
// happens.
template <class Holds> bool TcpConnection::State::WaitUntil(int milliseconds, Holds holds)
{
    // Each sleep is short, since another thread may send, close the connection or find its address at any time.
    constexpr int64_t mostSleep = 20;
    auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
    std::unique_lock guard(lock);
    for (;;) {
        Advance();
        if (holds()) return true;
        int64_t left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        if (left <= 0) return false;
        int sleep = static_cast<int>(std::min(left, mostSleep));
        int descriptor = socket.Descriptor(); // -1 while the address is looked up; Wait then only sleeps
        // Only when needed: an open socket can nearly always be written, so poll would return at
        // once and the loop would spin.
        bool forWriting = wantsWrite || phase == Phase::Connecting;
        guard.unlock();
        Socket::Wait(descriptor, sleep, forWriting);
        guard.lock();
    }
}

bool TcpConnection::Wait(int milliseconds)
{
    State& state = *m_state;
    // CurrentPhase runs before WaitUntil takes the lock; calling it inside would lock the mutex
    // twice. Unread bytes make this return at once, so call Receive between waits.
    return state.WaitUntil(milliseconds, [&, before = CurrentPhase()] {
        return !state.unread.empty() || state.phase != before || state.phase == Phase::Closed;
    });
}

bool TcpConnection::Drain(int milliseconds)
{
    State& state = *m_state;
    // An empty buffer means that the system has taken the bytes, not that they have arrived.
    return state.WaitUntil(milliseconds, [&] { return state.unsent.empty() || state.phase == Phase::Closed; }) &&
           !IsClosed();
}

void TcpConnection::Close()
{
    std::lock_guard guard(m_state->lock);
    State& state = *m_state;
    // Keeps the failure of an earlier end from being overwritten by the empty one below.
    if (state.phase == Phase::Closed) return;
    if (state.phase == Phase::Open) state.Flush();
    // Asked again, since Flush may have ended the connection and reset tls.
    if (state.phase == Phase::Open && state.tls) state.tls->SendClosing();
    state.End({});
}
