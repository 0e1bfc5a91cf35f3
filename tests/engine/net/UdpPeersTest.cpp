/*
 * Tries PacketStream on a simulated bad connection and UdpPeers on real loopback sockets. Time is
 * a number that the tests pass in, so minutes of silence take moments, and the random generators
 * have fixed seeds. A stream hands its datagrams to a function on Flush and takes them in by
 * ReceiveDatagram, while peers do their sending and receiving as Update is called. A test must
 * therefore keep updating every side that is meant to be awake.
 */
#include "engine/net/UdpPeers.h"

#include <chrono>
#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace {

/// A bad connection: loses, delays and doubles datagrams, and has a clock that the test moves on.
struct BadWeather
{
    // The returned function keeps references to this object and to `to`, so both must outlive it.
    std::function<void(std::string_view)> To(PacketStream& to)
    {
        return [&](std::string_view datagram) {
            // Happens gives 0 or 1, so one datagram in ten is sent twice. Each copy is then lost
            // on its own with a chance of one in five.
            for (int copies = 1 + Happens(0.1); copies > 0; --copies) {
                if (Happens(0.2)) continue;
                // Delays between 0.05 and 0.15 seconds let later datagrams overtake earlier ones.
                double delay = 0.05 + std::uniform_real_distribution(0.0, 0.1)(random);
                onTheWay.emplace(now + delay, std::pair(&to, std::string(datagram)));
                ++datagrams;
            }
        };
    }
    // Moves the clock on and delivers what is due, earliest first. The stream must accept each of
    // these datagrams, even a doubled or late one.
    void Pass(double seconds)
    {
        now += seconds;
        for (auto next = onTheWay.begin(); next != onTheWay.end() && next->first <= now; next = onTheWay.erase(next))
            EXPECT_TRUE(next->second.first->ReceiveDatagram(next->second.second, now));
    }
    bool Happens(double chance) { return std::bernoulli_distribution(chance)(random); }

    double now = 0.0;
    int datagrams = 0;
    std::mt19937 random{7};
    // Sorted by time of arrival. Two datagrams may be due at the same moment, so the keys can
    // repeat.
    std::multimap<double, std::pair<PacketStream*, std::string>> onTheWay;
};

}

TEST(PacketStream, BringsEverythingOnceAndInOrderThroughBadWeather)
{
    BadWeather weather;
    PacketStream near, far;
    int sent = 0, arrived = 0, loose = 0;
    constexpr int count = 10000;
    while (arrived < count && weather.now < 600.0) {
        // Send refuses while too much is waiting. The number then isn't counted as sent and is
        // tried again in the next frame, so no gap arises.
        for (int i = 0; i < 4 && sent < count && near.Send(std::to_string(sent), true); ++i) ++sent;
        far.Send("loose", false);
        near.Flush(weather.now, weather.To(far));
        far.Flush(weather.now, weather.To(near));
        weather.Pass(1.0 / 60.0);
        while (std::optional<std::string> message = far.Receive()) ASSERT_EQ(*message, std::to_string(arrived++));
        while (near.Receive()) ++loose;
    }
    EXPECT_EQ(arrived, count);
    // Loose messages may get lost, so only some of them have to arrive.
    EXPECT_GT(loose, 0);
    EXPECT_LT(weather.now, 400.0);
    // A way there and back takes 0.1 to 0.3 seconds plus the frames, so the wait before resending
    // must stay near that and not keep growing with the losses.
    EXPECT_LT(far.ResendSeconds(), 1.0);
    RecordProperty("seconds", std::to_string(weather.now));
    RecordProperty("datagrams", weather.datagrams);
}

TEST(PacketStream, OutlivesNonsense)
{
    PacketStream stream;
    std::mt19937 random(1);
    std::string right;
    PacketStream other;
    other.Send("right", true);
    other.Flush(0.0, [&](std::string_view datagram) { right = datagram; });
    for (int i = 0; i < 100000; ++i) {
        // Odd rounds take a genuine datagram and change about one byte in eight, which gets
        // further into the reading code. Even rounds are pure noise of 0 to 59 bytes.
        std::string datagram = i % 2 ? right : std::string(random() % 60, '\0');
        for (char& byte : datagram)
            if (i % 2 == 0 || random() % 8 == 0) byte = static_cast<char>(random());
        stream.ReceiveDatagram(datagram, i * 0.001);
        while (stream.Receive()) {
        }
    }
    size_t answers = 0;
    // The clock stood at 99.999 in the last round, so it doesn't run backwards here. However much
    // came in, one flush must send a single datagram.
    stream.Flush(100.0, [&](std::string_view) { ++answers; });
    EXPECT_EQ(answers, 1u);
}

namespace {

/// A host and other devices on real sockets, with a clock that the test sets.
struct Port
{
    Port() { EXPECT_TRUE(host.Listen({"127.0.0.1", 0})); }
    // Updates the given peers until `holds` is true, at most `frames` times, and asks once more
    // after the last update. Each step is 0.02 seconds on the test's clock, so 500 steps are 10
    // seconds. The short real sleep gives the system time to carry datagrams. `now` goes on from
    // call to call.
    template <class Holds> bool PassUntil(std::initializer_list<UdpPeers*> all, Holds holds, int frames = 500)
    {
        for (int i = 0; i < frames; ++i, now += 0.02) {
            if (holds()) return true;
            for (UdpPeers* peers : all) peers->Update(now);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return holds();
    }
    UdpPeers host;
    double now = 0.0;
};

}

TEST(UdpPeers, TalkUntilOneOfThemLeaves)
{
    Port port;
    UdpPeers joiner;
    UdpPeers::Id host = *joiner.Connect(port.host.LocalAddress()), guest = 0;
    // Accept returns 0 while nobody has come. The first test of `guest` keeps an accepted one from
    // being overwritten by a later call.
    ASSERT_TRUE(port.PassUntil({&port.host, &joiner}, [&] { return guest || (guest = port.host.Accept()); }));
    ASSERT_TRUE(
        port.PassUntil({&port.host, &joiner}, [&] { return joiner.StateOf(host) == UdpPeers::State::Connected; }));
    EXPECT_EQ(port.host.Accept(), 0);
    EXPECT_EQ(port.host.AddressOf(guest).port, joiner.LocalAddress().port);
    EXPECT_TRUE(joiner.Send(host, "hello", true));
    joiner.Flush();
    EXPECT_TRUE(joiner.Send(host, "good-bye", true));
    joiner.Disconnect(host); // must send the last message before it disconnects, since that message still waits
    // The joiner is no longer updated, so nothing can be sent again. Both messages must have left
    // by the time Disconnect returned, and they stay readable after the end.
    ASSERT_TRUE(
        port.PassUntil({&port.host}, [&] { return port.host.StateOf(guest) == UdpPeers::State::Disconnected; }));
    EXPECT_EQ(port.host.Receive(guest), "hello");
    EXPECT_EQ(port.host.Receive(guest), "good-bye");
    EXPECT_EQ(port.host.Receive(guest), std::nullopt);
}

TEST(UdpPeers, AHostAnswersFromWhicheverOfItsAddressesWasCalled)
{
    const bool hasIpv6 = static_cast<bool>(UdpSocket().Open({"::1", 0}));
    for (const std::string address : {"127.0.0.2", hasIpv6 ? "::1" : "127.0.0.3"}) {
        Port port;
        port.host.Close();
        ASSERT_TRUE(port.host.Listen({UdpSocket::EveryNetwork, 0}));
        UdpPeers joiner;
        // The host listens on all addresses at once. It has to answer from the one that was
        // called, since the joiner would not know an answer from elsewhere as the host's.
        const UdpPeers::Id host = *joiner.Connect({address, port.host.LocalAddress().port});
        UdpPeers::Id guest = 0;
        EXPECT_TRUE(port.PassUntil({&port.host, &joiner}, [&] { return guest || (guest = port.host.Accept()); }));
        EXPECT_TRUE(port.host.Send(guest, "hello", true)) << address;
        EXPECT_TRUE(port.PassUntil({&port.host, &joiner}, [&] { return joiner.Receive(host) == "hello"; })) << address;
    }
}

TEST(UdpPeers, AHostIsFoundWhereverItAnswers)
{
    Port port;
    UdpSocket deaf;
    ASSERT_TRUE(deaf.Open({"127.0.0.1", 0}));
    UdpPeers joiner;
    // The first address never answers. The joiner must settle on the one that does, and the host
    // must count it as a single guest.
    const UdpPeers::Id host = *joiner.Connect(deaf.LocalAddress(), {deaf.LocalAddress(), port.host.LocalAddress()});
    const auto isConnected = [&] { return joiner.StateOf(host) == UdpPeers::State::Connected; };
    EXPECT_TRUE(port.PassUntil({&port.host, &joiner}, isConnected));
    EXPECT_EQ(joiner.AddressOf(host), port.host.LocalAddress());
    EXPECT_NE(port.host.Accept(), 0);
    EXPECT_EQ(port.host.Accept(), 0);
}

TEST(UdpPeers, NothingIsLeftOutOfATalk)
{
    Port port;
    UdpPeers joiner;
    UdpPeers::Id host = *joiner.Connect(port.host.LocalAddress());
    ASSERT_TRUE(
        port.PassUntil({&port.host, &joiner}, [&] { return joiner.StateOf(host) == UdpPeers::State::Connected; }));
    // Nothing is flushed in between, so the messages pile up to the limit. A reliable message that
    // can't be kept would leave a gap, so the refused one ends the connection.
    int taken = 0;
    while (joiner.Send(host, "x", true)) ++taken;
    EXPECT_EQ(taken, static_cast<int>(PacketStream::MostWaiting));
    EXPECT_EQ(joiner.StateOf(host), UdpPeers::State::Disconnected);
}

TEST(UdpPeers, SilenceEndsATalk)
{
    Port port;
    UdpPeers joiner;
    const UdpPeers::Id host = *joiner.Connect(port.host.LocalAddress());
    UdpPeers::Id guest = 0;
    ASSERT_TRUE(port.PassUntil({&port.host, &joiner}, [&] { return guest || (guest = port.host.Accept()); }));
    port.host.Update(port.now); // sends the last messages
    // The joiner isn't updated and stays silent. After 29 seconds the host still holds on to it,
    // and after 30.5 it has given up.
    port.now += 29.0;
    port.host.Update(port.now);
    EXPECT_EQ(port.host.StateOf(guest), UdpPeers::State::Connected);
    port.now += 1.5;
    port.host.Update(port.now);
    EXPECT_EQ(port.host.StateOf(guest), UdpPeers::State::Disconnected);
    port.host.Disconnect(guest);
    const auto knows = [&] { return joiner.StateOf(host) == UdpPeers::State::Disconnected; };
    // Only the joiner is updated here, for at most 100 * 0.02 = 2 seconds.
    EXPECT_TRUE(port.PassUntil({&joiner}, knows, 100))
        << "the joiner was only asleep, and should learn at once that the talk is over";

    UdpPeers lonely;
    UdpSocket deaf;
    ASSERT_TRUE(deaf.Open({"127.0.0.1", 0}));
    UdpPeers::Id nobody = *lonely.Connect(deaf.LocalAddress());
    // 2900 steps are 58 seconds, in which the attempt must go on. It must then end within 200
    // more, which is 4 seconds.
    EXPECT_FALSE(
        port.PassUntil({&lonely}, [&] { return lonely.StateOf(nobody) != UdpPeers::State::Connecting; }, 2900));
    EXPECT_TRUE(
        port.PassUntil({&lonely}, [&] { return lonely.StateOf(nobody) == UdpPeers::State::Disconnected; }, 200));
    EXPECT_FALSE(lonely.Connect({"no digits", 1}));
}

TEST(UdpPeers, OnlyAPeerAtItsTrueAddressTakesAPlace)
{
    Port port;
    UdpSocket forger;
    ASSERT_TRUE(forger.Open({"127.0.0.1", 0}));
    NetAddress host = port.host.LocalAddress();
    // A first byte and 16 more make 17 bytes, and the host's answer may not be longer than that.
    std::string question = "\xD1" + std::string(16, 'x');
    ASSERT_TRUE(forger.Send(host, question));
    std::optional<Datagram> challenge;
    ASSERT_TRUE(port.PassUntil({&port.host}, [&] { return challenge || (challenge = forger.Receive()); }));
    EXPECT_LE(challenge->bytes.size(), question.size()) << "nobody can be flooded by way of the host";
    // The host's own bytes are sent back with only the first one changed, which proves that the
    // sender receives mail at its address.
    std::string answer = challenge->bytes;
    answer[0] = '\xD3';
    UdpSocket other; // sends the same message from another address
    ASSERT_TRUE(other.Open({"127.0.0.1", 0}));
    ASSERT_TRUE(other.Send(host, answer));
    // These bytes were given to another address, so they must not win a place within 20 steps. The
    // same bytes from the right address must still do so afterwards.
    EXPECT_FALSE(port.PassUntil({&port.host}, [&] { return port.host.Accept(); }, 20));
    ASSERT_TRUE(forger.Send(host, answer));
    EXPECT_TRUE(port.PassUntil({&port.host}, [&] { return port.host.Accept(); }));
}
