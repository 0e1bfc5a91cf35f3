#include "localmp/transports/LocalRadioProbe.h"
#include "localmp/transports/LocalTransportFactory.h"
#include "localmp/transports/radio/NearbyPhase1Probe.h"
#include "support/links/StandInRadios.h"

#include <gmock/gmock.h>
#include <random>

using testing::ElementsAre;

TEST(BtFrameReader, PutsFramesTogetherFromAnyPieces)
{
    std::string bytes = BtFrame{7, true, "hello"}.Encode() + BtFrame{0, false, ""}.Encode();
    EXPECT_EQ(bytes.substr(0, 5), std::string("\x05\x00\x01\x07h", 5));
    BtFrameReader reader;
    std::vector<std::string> read;
    for (char byte : bytes) {
        reader.Append({&byte, 1});
        while (std::optional<BtFrame> frame = reader.TryRead())
            read.push_back(std::to_string(frame->Channel) + (frame->Reliable ? "!" : "?") + frame->Payload);
    }
    EXPECT_THAT(read, ElementsAre("7!hello", "0?"));
    reader.Append("\x01\x04\x01\x01");
    EXPECT_FALSE(reader.TryRead());
    EXPECT_EQ(reader.FailureReason(), "frame length 1025 B exceeds MaxPayloadBytes 1024 - stream desynchronised");
}

TEST(BtSendQueue, SendsOnlyTheNewestOfWhatNeedntArrive)
{
    BtSendQueue queue;
    queue.Enqueue({1, false, "a1"});
    queue.Enqueue({1, false, "b1"});
    queue.Enqueue({0, true, "must"});
    queue.Enqueue({1, false, "a2"});
    std::vector<std::string> sent;
    while (std::optional<BtFrame> frame = queue.TryDequeue()) sent.push_back(frame->Payload);
    EXPECT_THAT(sent, ElementsAre("must", "a2", "b1"));
    for (char kind = 'a'; kind < 'a' + 9; ++kind) queue.Enqueue({1, false, {kind}});
    EXPECT_EQ(queue.SendsDropped(), 1);
    EXPECT_EQ(queue.TryDequeue()->Payload, "b");
    for (int i = 0; i < 256; ++i) queue.Enqueue({0, true, "x"});
    EXPECT_FALSE(queue.Overflowed());
    queue.Enqueue({0, true, "x"});
    EXPECT_TRUE(queue.Overflowed());
}

TEST(BtReceiveQueue, LeavesOldNewsOutOfAPile)
{
    std::vector<BtFrame> few = {{1, false, "a1"}, {1, false, "a2"}};
    EXPECT_EQ(WithoutOldNews(few).size(), 2u);
    std::vector<BtFrame> pile = {{1, false, "a1"}, {0, true, "a"},  {1, false, "b1"}, {1, false, "a2"},
                                 {0, true, "a"},   {0, false, "a"}, {1, false, "a3"}, {0, true, "c"}};
    std::vector<std::string> kept;
    for (const BtFrame& frame : WithoutOldNews(pile)) kept.push_back(frame.Payload);
    EXPECT_THAT(kept, ElementsAre("a", "b1", "a", "a", "a3", "c"));
}

TEST(NearbyPhase1Probe, MakesRoomForAMatch)
{
    StandInNearby other;
    other.StartAdvertising("other");
    auto native = std::make_unique<StandInNearby>();
    const void* phone = native.get();
    NearbyPhase1Probe probe(std::move(native));
    probe.Discover();
    probe.Tick();
    EXPECT_EQ(probe.Status(), "nearby: finding peers=1");

    NearbyTransport match(std::make_unique<StandInNearby>(phone));
    match.StartDiscovery();
    EXPECT_EQ(probe.Status(), "nearby: idle peers=0 | stopped - the transport is using Nearby");
    probe.Advertise();
    EXPECT_EQ(probe.Status(),
              "nearby: idle peers=0 | the Nearby transport is using the plugin - switch transport, or use the "
              "lobby Host/Discover instead");
    match.Disconnect();
    probe.Advertise();
    EXPECT_EQ(probe.Status(), "nearby: advertising peers=0");

    NearbyPhase1Probe desktop(std::make_unique<INearbyNative>());
    desktop.Discover();
    EXPECT_EQ(desktop.Status(), "nearby: idle peers=0 | plugin unavailable: this device has no such radio");
}

TEST(LocalMpNearbyIdentity, FitsIntoAName)
{
    LocalMpNearbyIdentity host{std::string(50, 'x'), "1a2b3c4d", 29, "1.0", "c:Kravix:3", "tag"};
    LocalMpNearbyIdentity read = LocalMpNearbyIdentity::Parse(host.Compose());
    EXPECT_EQ(read.deviceName, std::string(40, 'x'));
    EXPECT_EQ(read.installId, host.installId);
    EXPECT_EQ(read.protocolVersion, 29);
    EXPECT_EQ(read.profileIcon, host.profileIcon);
    EXPECT_EQ(read.advertTag, "tag");
    EXPECT_FALSE(read.isWithdraw);
    host.isWithdraw = true;
    EXPECT_TRUE(LocalMpNearbyIdentity::Parse(host.Compose()).isWithdraw);
    EXPECT_EQ(LocalMpNearbyIdentity::Parse(host.Compose()).advertTag, "tag");
    host.profileIcon = std::string(80, 'i');
    EXPECT_LE(host.Compose().size(), 120u);
    EXPECT_EQ((LocalMpNearbyIdentity{.deviceName = "a\tb", .installId = "id"}).Compose(), "a b\x1Fid");
    EXPECT_FALSE(LocalMpNearbyIdentity::Parse("name").CarriesVersion());
}

TEST(ApplePeerDirectory, ListsAHostOnceBothServicesAreThere)
{
    using enum ApplePeerDirectory::Service;
    LocalTransportConfig config = LocalTransportConfig::CreateDefault();
    config.DeviceName = "a\tb";
    std::string txt = ApplePeerServiceIdentity::BuildTxt(config);
    ApplePeerDirectory directory;
    EXPECT_FALSE(directory.Upsert(Control, "host 1a2b3c4d", txt));
    std::optional<DiscoveredPeer> host = directory.Upsert(Fight, "host 1a2b3c4d", "");
    ASSERT_TRUE(host);
    EXPECT_EQ(host->SessionId, config.SessionId);
    EXPECT_EQ(host->DeviceName, "a b");
    EXPECT_TRUE(host->CarriesPeerVersion);
    EXPECT_TRUE(directory.Remove(Fight, "host 1a2b3c4d"));
    EXPECT_FALSE(directory.Remove(Control, "host 1a2b3c4d"));
    EXPECT_FALSE(ApplePeerServiceIdentity::TryParseTxt("p=29\tv=1.0"));
    EXPECT_FALSE(ApplePeerServiceIdentity::TryParseTxt("p=x\tv=1.0\ts=abc")->CarriesPeerVersion);
}

namespace {

/// A phone's system that reports what the test wants.
struct ToldPhone final : IApplePeerNative
{
    std::optional<std::string> PollEvent() override { return std::exchange(event, std::nullopt); }
    void StartBrowsing() override { isSearching = true; }
    void StopBrowsing() override { isSearching = false; }
    std::optional<std::string> event;
    bool isSearching = false;
};

}

TEST(ApplePeerTransport, SearchesAgainOnceItsHostIsLost)
{
    auto native = std::make_unique<ToldPhone>();
    ToldPhone& phone = *native;
    ApplePeerTransport transport(std::move(native));
    for (const char* connects : {"", "somebody"}) {
        ASSERT_TRUE(transport.Join("somebody", 0));
        for (ApplePeerEventKind kind : {ApplePeerEventKind::TcpConnected, ApplePeerEventKind::UdpConnected}) {
            if (*connects) phone.event = static_cast<char>(kind) + std::string(connects);
            transport.Tick();
            EXPECT_FALSE(phone.isSearching);
        }
        phone.event = static_cast<char>(ApplePeerEventKind::Disconnected) + std::string("gone");
        transport.Tick();
        EXPECT_TRUE(phone.isSearching) << connects;
    }
}

TEST(ApplePeerTransport, TellsWhenOthersCantFindItsHost)
{
    auto native = std::make_unique<ToldPhone>();
    ToldPhone& phone = *native;
    ApplePeerTransport transport(std::move(native));
    std::vector<std::string> told;
    Connection errors = transport.OnTransportError.Connect([&](const std::string& why) { told.push_back(why); });
    Connection ends = transport.OnDisconnected.Connect([&] { told.push_back("ended"); });
    auto hear = [&](ApplePeerEventKind kind, const std::string& text) {
        phone.event = static_cast<char>(kind) + text;
        transport.Tick();
    };
    LocalTransportConfig config = LocalTransportConfig::CreateDefault();
    transport.StartHost(config);
    hear(ApplePeerEventKind::Browsing, "0");
    EXPECT_FALSE(transport.Join("somebody", 0)); // refused, since this device is still hosting
    hear(ApplePeerEventKind::Advertising, "0\tlocal network denied");
    EXPECT_THAT(told, ElementsAre("browse refused: refused", "join refused: this device is hosting",
                                  "advertise refused: local network denied", "ended"));
    EXPECT_TRUE(transport.Join("somebody", 0));
}

TEST(BluetoothTransport, OffersAnyPairedPhoneWhenNoneCanBeAsked)
{
    StandInBluetooth other;
    BluetoothRfcommTransport transport(std::make_unique<StandInBluetooth>());
    std::vector<std::string> offered;
    Connection hears =
        transport.OnPeerDiscovered.Connect([&](const DiscoveredPeer& peer) { offered.push_back(peer.DeviceName); });
    StandInBluetooth::answersProbes = false;
    transport.StartDiscovery();
    transport.Tick();
    EXPECT_THAT(offered, ElementsAre("Phone"));
}

namespace {

/// A phone's radio that reports random events.
template <class Native> class MadRadio final : public Native
{
public:
    std::optional<std::string> PollEvent() override
    {
        if (m_random() % 4 == 0) return std::nullopt;
        std::string record(m_random() % 40, '\t');
        for (char& byte : record)
            if (m_random() % 4 != 0) byte = static_cast<char>(m_random());
        if (!record.empty()) record[0] = static_cast<char>(m_random() % 15);
        return record;
    }

private:
    std::mt19937 m_random{5};
};

template <class Transport, class Native> void ListenToMadness()
{
    Transport transport(std::make_unique<MadRadio<Native>>());
    LocalTransportConfig config = LocalTransportConfig::CreateDefault();
    for (int i = 0; i < 20000; ++i) {
        if (i % 100 == 0) transport.StartHost(config);
        if (i % 100 == 50) transport.StartClient(), transport.StartDiscovery(), transport.Join("host", 0);
        transport.SendReliable(0, "x");
        transport.Tick();
    }
    EXPECT_FALSE(transport.DescribeLink().empty());
}

}

TEST(RadioTransport, OutlivesNonsense)
{
    ListenToMadness<BluetoothRfcommTransport, IBtNative>();
    ListenToMadness<NearbyTransport, INearbyNative>();
    ListenToMadness<ApplePeerTransport, IApplePeerNative>();
}

TEST(LocalTransportFactory, FallsBackToWifiAndSaysWhy)
{
    struct Case
    {
        LocalTransportKind kind;
        LocalTransportBlock block;
        const char* fallback;
    };
    for (const Case& c :
         {Case{LocalTransportKind::Bluetooth, LocalTransportBlock::None, "plugin unavailable: this device has no such"},
          {LocalTransportKind::Nearby, LocalTransportBlock::PluginUnavailable, "blocked: PluginUnavailable (this"},
          {LocalTransportKind::ApplePeer, LocalTransportBlock::PluginUnavailable, "(not an iOS device)"}}) {
        LocalTransportFactory::Preferred = c.kind;
        EXPECT_EQ(LocalTransportFactory::Create()->Kind(), LocalTransportKind::Wifi);
        EXPECT_EQ(LocalTransportFactory::ActiveKind(), LocalTransportKind::Wifi);
        EXPECT_EQ(LocalTransportFactory::Block(), c.block);
        EXPECT_FALSE(LocalTransportFactory::IsAdvisory(LocalTransportFactory::Block()));
        EXPECT_THAT(LocalTransportFactory::Describe(), testing::HasSubstr(c.fallback));
    }
}

TEST(LocalRadioProbe, OnlyWhatWasOnCanHaveGoneOff)
{
    using enum LocalTransportKind;
    const LocalRadioState on{true, true, true}, off{false, false, false}, unknown;
    struct Case
    {
        LocalTransportKind kind;
        LocalRadioState now;
        LocalOwnLinkLoss loss;
    };
    for (const Case& c : {Case{Wifi, {false, true, true}, LocalOwnLinkLoss::Network},
                          {Wifi, {true, false, false}, LocalOwnLinkLoss::None},
                          {Bluetooth, off, LocalOwnLinkLoss::Bluetooth},
                          {Bluetooth, {false, false, true}, LocalOwnLinkLoss::None},
                          {Nearby, off, LocalOwnLinkLoss::Bluetooth},
                          {Nearby, {true, false, true}, LocalOwnLinkLoss::Network},
                          {ApplePeer, off, LocalOwnLinkLoss::Network},
                          {Wifi, unknown, LocalOwnLinkLoss::None}}) {
        EXPECT_EQ(LocalRadioProbe::Decide(c.kind, on, c.now), c.loss) << c.now.ToText();
        EXPECT_EQ(LocalRadioProbe::Decide(c.kind, unknown, c.now), LocalOwnLinkLoss::None);
    }
    EXPECT_EQ(unknown.ToText(), "lan=? wifi=? bt=?");
}
