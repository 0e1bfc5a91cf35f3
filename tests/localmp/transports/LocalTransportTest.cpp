/*
 * Checks what players exchange before and beneath a session: join requests, codes for refusals,
 * names of profile icons, the id of an installation and the delivery of messages in memory. The
 * format tests send a value through the writer and then the reader, so both must agree, and also
 * feed the reader damaged or foreign input, which must give no result. The tests share no state
 * and can run in any order.
 */
#include "localmp/transports/LocalJoinWire.h"
#include "localmp/transports/LocalMpInstallId.h"
#include "localmp/transports/LocalMpProfileIcon.h"
#include "support/links/MemoryTransport.h"

#include <gtest/gtest.h>

TEST(LocalJoinWire, AJoinerAsksWithNameAndPicture)
{
    using namespace LocalJoinWire;
    // The length is given because the text contains a zero byte, at which a plain literal would
    // end.
    EXPECT_EQ(BuildRequest({}), std::string("\x01\x00\x1F", 3));
    std::string icon(48, 'i');
    std::optional<Request> read = TryReadRequest(BuildRequest({std::string(70, 'n'), icon, LocalOsFamily::Ios}));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->displayName, std::string(64, 'n'));
    EXPECT_EQ(read->profileIcon, icon);
    EXPECT_EQ(read->os, LocalOsFamily::Ios);
    // The literal is split because the compiler would otherwise take the b as another digit of the
    // escape. The control character comes back as a space.
    EXPECT_EQ(TryReadRequest(BuildRequest({"a\x1F"
                                           "b",
                                           icon + "i"}))
                  ->displayName,
              "a b");
    // A picture of 49 characters is dropped whole, whereas a name that is too long is cut to 64.
    EXPECT_EQ(TryReadRequest(BuildRequest({"a", icon + "i"}))->profileIcon, "");
    EXPECT_EQ(TryReadRequest("\x01\x09")->os, LocalOsFamily::Unknown);
    for (const char* broken : {"", "\x01", "\x02\x01x", "\x01\x01\xFF"}) EXPECT_FALSE(TryReadRequest(broken));
}

TEST(LocalTransportRefusal, TravelsAsACode)
{
    using namespace LocalTransportRefusal;
    for (const char* reason : {HostBusy, Declined, DeclinedTimeout, HostLeft})
        EXPECT_EQ(TryRead(Channel, BuildPayload(reason)), reason);
    // A reason without a code of its own arrives as Declined.
    EXPECT_EQ(TryRead(Channel, BuildPayload("anything")), Declined);
    EXPECT_FALSE(TryRead(253, BuildPayload(Declined)));
    EXPECT_FALSE(TryRead(Channel, "\x05"));
}

TEST(LocalMpProfileIcon, OnlySafeNamesTravel)
{
    std::string longest(40, 'x');
    EXPECT_EQ(LocalMpProfileIcon::Custom(longest), "p:" + longest);
    // One character over the limit of 40 gives an empty token and not a shortened name.
    EXPECT_EQ(LocalMpProfileIcon::Custom(longest + "x"), "");
    EXPECT_EQ(LocalMpProfileIcon::Character("../x", 1), "");
    EXPECT_EQ(LocalMpProfileIcon::Character("Kravix", 100), "");
    std::optional<LocalMpProfileIcon> icon = LocalMpProfileIcon::TryParse(LocalMpProfileIcon::Character("Kravix", 7));
    ASSERT_TRUE(icon);
    EXPECT_EQ(icon->textureName, "Kravix");
    EXPECT_EQ(icon->rarity, 7);
    for (const char* token : {"", "p:", "p:a b", "c::3", "c:Kravix", "c:Kravix:-1", "c:Kravix:x", "x:Kravix"})
        EXPECT_FALSE(LocalMpProfileIcon::TryParse(token)) << token;
}

TEST(LocalMpInstallId, StaysTheSame)
{
    EXPECT_EQ(LocalMpInstallId::Value().size(), 8u);
    EXPECT_EQ(LocalMpInstallId::Value(), LocalMpInstallId::Value());
}

TEST(MemoryTransport, KeepsTheOrderOfWhatMustArrive)
{
    MemoryAir air;
    air.weather = {.delaySeconds = 0.05, .jitterSeconds = 0.05, .lost = 0.2, .doubled = 0.1};
    MemoryTransport host(air), joiner(air);
    LocalTransportConfig config;
    ASSERT_TRUE(host.StartHost(config));
    ASSERT_TRUE(joiner.Join("", 0));
    int next = 0, loose = 0;
    // Comparing with next++ catches a lost, doubled or swapped message at once.
    Connection reliable = joiner.OnReliableReceived.Connect(
        [&](uint8_t, std::string_view message) { EXPECT_EQ(message, std::to_string(next++)); });
    Connection unreliable = joiner.OnUnreliableReceived.Connect([&](uint8_t, std::string_view) { ++loose; });
    for (int sent = 0; next < 100 && air.now < 60.0; air.now += 0.01) {
        host.Tick();
        joiner.Tick();
        // After 100 messages the loop only ticks, so that late ones can still arrive, for at most
        // 60 seconds.
        if (!host.PeerReachable() || sent == 100) continue;
        host.SendReliable(0, std::to_string(sent++));
        host.SendUnreliable(1, "x");
    }
    EXPECT_EQ(next, 100);
    // Of 100 loose messages about 80% arrive and a tenth of those twice: 100 * 0.8 * 1.1 = 88.
    EXPECT_NEAR(loose, 88, 15);
}
