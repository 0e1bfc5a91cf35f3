/*
 * Tries UDP sockets, the list of local networks and TCP connections, plain and encrypted, on real
 * loopback sockets. Most listeners open port 0, so the system picks a free port that the tests
 * then ask for. TCP connections advance while they are called, which is why most TCP tests poll
 * both sides in frames until a state is reached. The file also replaces getaddrinfo for the whole
 * test program, so that one made-up name has two addresses and another gets no answer until a
 * latch is released.
 */
#include "engine/net/LocalNetworks.h"
#include "engine/net/TcpConnection.h"
#include "engine/net/TcpListener.h"
#include "engine/net/ThreadPool.h"
#include "engine/net/UdpSocket.h"
#include "support/Frames.h"
#include "support/servers/Certificate.h"

#include <atomic>
#include <cerrno>
#include <dlfcn.h>
#include <gmock/gmock.h>
#include <latch>
#include <netdb.h>
#include <sys/socket.h>
#include <thread>

using testing::HasSubstr;

// Collects at least `size` bytes if they come. It stops early when a wait brings nothing or when
// the connection is closed and has nothing left, and returns what it has, so a caller sees a
// failure as a text that is too short.
static std::string ReceiveAll(TcpConnection& connection, size_t size)
{
    std::string received;
    while (received.size() < size && connection.Wait(5000)) {
        std::string more = connection.Receive();
        if (more.empty() && connection.IsClosed()) break;
        received += more;
    }
    return received;
}

TEST(UdpSocket, PassesDatagramsWithTheirSenderAndNeverWaits)
{
    UdpSocket host, guest;
    ASSERT_TRUE(host.Open({"127.0.0.1", 0}));
    ASSERT_TRUE(guest.Open({"127.0.0.1", 0}));
    EXPECT_FALSE(host.Receive());

    std::string largest(UdpSocket::MostBytes, 'x');
    EXPECT_TRUE(guest.Send(host.LocalAddress(), "hello"));
    // An empty datagram is a datagram too: Receive must return an empty text for it, and not the
    // empty optional that means nothing has come.
    EXPECT_TRUE(guest.Send(host.LocalAddress(), ""));
    EXPECT_TRUE(guest.Send(host.LocalAddress(), largest));
    // One byte over the limit fails as a whole. Nothing is cut off and sent, which the last
    // Receive of this test confirms.
    EXPECT_EQ(guest.Send(host.LocalAddress(), largest + "x").Why().code, EMSGSIZE);
    // Addresses must be numeric, and names are not looked up here.
    EXPECT_EQ(guest.Send({"not digits", 1}, "hello").Why().code, EINVAL);

    for (const std::string& expected : {std::string("hello"), std::string(), largest}) {
        ASSERT_TRUE(host.Wait(1000));
        std::optional<Datagram> received = host.Receive();
        ASSERT_TRUE(received);
        EXPECT_EQ(received->bytes, expected);
        EXPECT_EQ(received->from, guest.LocalAddress());
    }
    EXPECT_FALSE(host.Receive());
}

TEST(LocalNetworks, HaveThisMachineItself)
{
    std::vector<LocalNetwork> networks = LocalNetworks();
    auto self = std::find_if(networks.begin(), networks.end(), [](auto& network) { return network.isLoopback; });
    ASSERT_NE(self, networks.end());
    EXPECT_EQ(self->address, "127.0.0.1");
    EXPECT_EQ(self->mask, "255.0.0.0");
}

TEST(UdpSocket, HearsOthersAfterSendingToNobody)
{
    UdpSocket socket, gone;
    ASSERT_TRUE(socket.Open({"127.0.0.1", 0}));
    ASSERT_TRUE(gone.Open({"127.0.0.1", 0}));
    // The address is kept from a socket that is then closed, so that nobody listens there. A
    // system may report such a failed delivery on a later call of the sender, and that must not
    // get in the way of "me".
    NetAddress nobody = gone.LocalAddress();
    gone.Close();
    EXPECT_TRUE(socket.Send(nobody, "anybody there?"));
    EXPECT_TRUE(socket.Send(socket.LocalAddress(), "me"));
    ASSERT_TRUE(socket.Wait(1000));
    EXPECT_EQ(socket.Receive().value().bytes, "me");
}

// An open client and server for each test. The parameter tells whether they are encrypted, so each
// test of this fixture runs once plain and once secure.
struct TcpPair : testing::TestWithParam<bool>
{
    void SetUp() override
    {
        ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
        if (GetParam()) ASSERT_TRUE(listener.Secure(certificate.Path()));
        // The host is given by name, since a secure client compares it with the name in the
        // certificate. The certificate is also its own authority, so the client has to be told to
        // trust it.
        client = TcpConnection::Connect("localhost", listener.Port(),
                                        {.isSecure = GetParam(), .trustedFile = GetParam() ? certificate.Path() : ""});
        // Both sides run on this one thread, and a secure handshake needs answers from each in
        // turn, so both have to be called in every frame.
        EXPECT_TRUE(RunFramesUntil([&] {
            if (!server) server = listener.Accept();
            bool isClientOpen = client->IsOpen(); // called in each frame, since it also advances the connection
            return server && server->IsOpen() && isClientOpen;
        })) << client->Error().message;
    }
    Certificate certificate{"localhost"};
    TcpListener listener;
    std::shared_ptr<TcpConnection> client, server;
};
INSTANTIATE_TEST_SUITE_P(Plain, TcpPair, testing::Values(false));
INSTANTIATE_TEST_SUITE_P(Secure, TcpPair, testing::Values(true));

TEST_P(TcpPair, CarriesMuchDataBothWaysAtOnce)
{
    // More than the system's buffers can hold, so that both sides have to wait.
    std::string sent;
    while (sent.size() < 8'000'000) sent += std::to_string(sent.size()) + " ";
    // Send takes a piece whole or not at all, so `at` moves on only after a success. A refused
    // piece is tried again once Drain has made room, unless the connection is closed.
    auto sendAll = [&](TcpConnection& to) {
        for (size_t at = 0; at < sent.size();) {
            size_t size = std::min<size_t>(100'000, sent.size() - at);
            if (to.Send(std::string_view(sent).substr(at, size)))
                at += size;
            else if (to.IsClosed())
                break;
            else
                to.Drain(1000);
        }
        to.Drain(5000);
    };
    // Two threads send while two others read. If one side only sent, both could fill their buffers
    // and wait for each other.
    std::jthread fromClient([&] { sendAll(*client); });
    std::jthread fromServer([&] { sendAll(*server); });
    std::string atClient;
    std::jthread clientReads([&] { atClient = ReceiveAll(*client, sent.size()); });
    std::string atServer = ReceiveAll(*server, sent.size());
    // `atClient` belongs to the reading thread until that has ended.
    clientReads.join();
    // Compared by hand, since EXPECT_EQ would print both texts of 8 MB on a failure.
    EXPECT_TRUE(atServer == sent);
    EXPECT_TRUE(atClient == sent);
}

TEST_P(TcpPair, ReadsToTheEndWhenTheOtherSideCloses)
{
    EXPECT_TRUE(server->Send("last words"));
    server->Close();
    EXPECT_FALSE(server->Send("too late"));
    // The client counts as closed although it still holds unread bytes. These must stay readable,
    // and an orderly end must leave no error.
    EXPECT_TRUE(RunFramesUntil([&] { return client->IsClosed(); }));
    EXPECT_EQ(client->Receive(4), "last");
    EXPECT_EQ(client->Receive(), " words");
    EXPECT_EQ(client->Error().message, "");
}

TEST_P(TcpPair, RefusesToPileUpWhatNobodyTakes)
{
    // The server never reads. Taking all 1000 chunks would mean holding 100 MB, so Send has to
    // refuse before that, and without closing the connection.
    std::string chunk(100'000, 'x');
    int taken = 0;
    while (taken < 1000 && client->Send(chunk)) ++taken;
    EXPECT_LT(taken, 1000);
    EXPECT_TRUE(client->IsOpen());
}

TEST(TcpConnection, TrustsOnlyAValidCertificateOfThatHost)
{
    Certificate ours("localhost"), others("another.host");
    struct Case
    {
        const char* what;
        const Certificate& shown;
        const Certificate* trusted;
        const char* failure;
    };
    // An empty `failure` means that the connection must open. "ostname" leaves out the first
    // letter, so either spelling of it matches.
    for (const Case& it : {Case{"right", ours, &ours, ""}, Case{"unknown", ours, nullptr, "self-signed"},
                           Case{"wrong name", others, &others, "ostname mismatch"}}) {
        SCOPED_TRACE(it.what);
        TcpListener listener;
        ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
        ASSERT_TRUE(listener.Secure(it.shown.Path()));
        auto client = TcpConnection::Connect("localhost", listener.Port(),
                                             {.isSecure = true, .trustedFile = it.trusted ? it.trusted->Path() : ""});
        std::shared_ptr<TcpConnection> server;
        EXPECT_TRUE(RunFramesUntil([&] {
            if (!server) server = listener.Accept();
            // Called only to advance the server's side of the handshake; there are no data to
            // read.
            if (server) server->Receive();
            return client->IsOpen() || client->IsClosed();
        }));
        EXPECT_EQ(client->IsOpen(), !*it.failure);
        EXPECT_THAT(client->Error().message, HasSubstr(it.failure));
    }
}

TEST(TcpConnection, TellsWhyItCannotConnect)
{
    TcpListener listener;
    ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
    uint16_t port = listener.Port();

    // The system completes the TCP connection by itself, but nobody accepts it and answers the
    // handshake. The time limit must therefore cover the handshake as well.
    auto silent = TcpConnection::Connect("127.0.0.1", port, {.isSecure = true, .connectSeconds = 0.1f});
    EXPECT_TRUE(RunFramesUntil([&] { return silent->IsClosed(); }, 2.0));
    EXPECT_EQ(silent->Error().code, ETIMEDOUT);

    listener.Close();
    auto refused = TcpConnection::Connect("127.0.0.1", port);
    EXPECT_TRUE(RunFramesUntil([&] { return refused->IsClosed(); }));
    EXPECT_EQ(refused->Error().code, ECONNREFUSED);

    auto nowhere = TcpConnection::Connect("no such host", port);
    EXPECT_TRUE(RunFramesUntil([&] { return nowhere->IsClosed(); }));
    EXPECT_THAT(nowhere->Error().message, HasSubstr("no such host"));
}

static constexpr std::string_view hostWithTwoAddresses = "two.addresses", unansweredName = "nobody.answers";
static std::latch s_answer(1); // until this is released, the system finds no address for `unansweredName`

/// Replaces the system's function: `unansweredName` gets no answer, and all other names are passed on to the original
/// function.
extern "C" int getaddrinfo(const char* name, const char* port, const addrinfo* hints, addrinfo** found)
{
    // RTLD_NEXT finds the next definition after this one, which is the system's. Calling
    // getaddrinfo by name would end up here again.
    static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    // Numeric addresses need no answer from outside. The check for null must come first, since
    // comparing a null pointer with a string_view is undefined.
    const bool isName = name && !(hints && hints->ai_flags & AI_NUMERICHOST);
    if (isName && name == unansweredName) {
        s_answer.wait();
        return EAI_AGAIN;
    }
    if (!isName || name != hostWithTwoAddresses) return ask(name, port, hints, found);
    const int result = ask("127.0.0.2", port, hints, found);
    return result == 0 ? ask("127.0.0.1", port, hints, &(*found)->ai_next) : result;
}

TEST(TcpConnection, GoesOnToTheNextAddressWhereOneNeverAnswers)
{
    TcpListener listener;
    ASSERT_TRUE(listener.Open({"127.0.0.1", 0}));
    // The same port on another loopback address, since a lookup gives several addresses but the
    // caller has one port for all of them.
    const NetAddress silent{"127.0.0.2", listener.Port()};
    Socket full; // a socket that accepts no connections; once its queue is full, further ones get no answer
    ASSERT_TRUE(full.Bind(Socket::Kind::Stream, silent));
    ASSERT_EQ(listen(full.Descriptor(), 0), 0);
    std::array<Socket, 8> waiting;
    for (Socket& one : waiting) ASSERT_TRUE(one.Connect(silent));
    // If even the last of the eight were connected, the queue would not be full and this test
    // would prove nothing.
    ASSERT_FALSE(waiting.back().Wait(100, true));

    auto client = TcpConnection::Connect(std::string(hostWithTwoAddresses), silent.port, {.connectSeconds = 1.0f});
    EXPECT_TRUE(RunFramesUntil([&] { return client->IsOpen() || client->IsClosed(); }));
    EXPECT_TRUE(client->IsOpen()) << client->Error().message;
}

TEST(TcpConnection, HoldsUpNoOtherWorkWhileNobodyAnswersForItsName)
{
    std::vector<std::shared_ptr<TcpConnection>> calls;
    for (int i = 0; i < 10; ++i) calls.push_back(TcpConnection::Connect(std::string(unansweredName), 1));
    std::atomic<bool> isDone = false;
    ThreadPool::Run([&] { isDone = true; });
    EXPECT_TRUE(RunFramesUntil([&] { return isDone.load(); }, 5.0));
    // Shows that the lookups were still stuck when the other work ran, so they can't have taken up
    // the whole pool.
    EXPECT_EQ(calls.front()->CurrentPhase(), TcpConnection::Phase::LookingUp);
    // The connections are dropped while their lookups still wait. Only then does the latch let
    // those lookups return.
    calls.clear();
    s_answer.count_down();
}
