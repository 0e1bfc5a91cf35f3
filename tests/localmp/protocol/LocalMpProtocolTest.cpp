/*
 * Checks the bytes of the messages that two devices exchange. The first byte is the message type;
 * behind it comes either a JSON record or, for lockstep frames, snapshots and tuning pieces, a
 * packed binary body. Most tests write a message, compare it with fixed text or bytes and read it
 * back, then offer damaged ones, which must be refused. A changed expectation here means that
 * devices with different builds no longer understand each other.
 */
#include "engine/data/bytes/Encoding.h"
#include "localmp/protocol/FightMessages.h"
#include "localmp/protocol/LobbyMessages.h"
#include "localmp/protocol/LocalMpLockstepFrame.h"
#include "localmp/protocol/LocalMpSnapshot.h"
#include "localmp/protocol/MatchTuning.h"

#include <gmock/gmock.h>

using namespace LocalMpProtocol;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(LocalMpProtocol, AMessageIsItsTypeAndARecord)
{
    QuitPayload quit{"Jörg \"J\"", "quit"};
    EXPECT_EQ(BuildJson(quit), "\x08{\"deviceName\":\"Jörg \\\"J\\\"\",\"reason\":\"quit\"}");
    EXPECT_EQ(TryParseJson<QuitPayload>(BuildJson(quit))->deviceName, quit.deviceName);
    // Resume has the same body as Pause, so its type is given explicitly.
    EXPECT_EQ(TypeOf(BuildJson(PausePayload(), MessageType::Resume)), MessageType::Resume);
    EXPECT_EQ(Build(MessageType::LobbyKeepalive), "\x2B");

    StartMatchPayload start;
    start.p2Spec.talents = "7:";
    start.tuningHash = MatchTuningHash("");
    std::string text = BuildJson(start);
    EXPECT_THAT(text, testing::HasSubstr("\"p1Spec\":{\"character\":-1,\"rarity\":-1,"));
    EXPECT_EQ(TryParseJson<StartMatchPayload>(text)->p2Spec.talents, "7:");
    // This number is above the largest int64_t, so it travels as a negative one and must come back
    // with the same bits.
    EXPECT_EQ(TryParseJson<StartMatchPayload>(text)->tuningHash, static_cast<int64_t>(14695981039346656037u));
}

TEST(LocalMpProtocol, WhatAMessageLeavesOutKeepsItsDefault)
{
    // "later" is unknown and is skipped, while the missing character stays -1, so a message may
    // gain or lose fields.
    std::optional<ReadyPayload> ready = TryParseJson<ReadyPayload>("\x03{\"ready\":true,\"later\":[1]}");
    ASSERT_TRUE(ready);
    EXPECT_TRUE(ready->ready);
    EXPECT_EQ(ready->character, -1);
    EXPECT_THAT(TryParseJson<InputBurstPayload>("\x17{\"events\":[]}")->events, IsEmpty());
}

TEST(LocalMpProtocol, BrokenBodiesAreCounted)
{
    int before = MalformedJsonCount();
    // A message without a body can't be read, but it isn't counted as malformed.
    EXPECT_FALSE(TryParseJson<ReadyPayload>(""));
    EXPECT_FALSE(TryParseJson<ReadyPayload>("\x03"));
    EXPECT_EQ(MalformedJsonCount(), before);
    // JSON that breaks off, an array in place of a record, text for a bool and a record for a
    // number.
    for (const char* body : {"\x03{", "\x03[]", "\x03{\"ready\":\"x\"}", "\x03{\"character\":{}}"})
        EXPECT_FALSE(TryParseJson<ReadyPayload>(body)) << body;
    EXPECT_EQ(MalformedJsonCount(), before + 4);
}

TEST(LocalMpProtocol, TalentsTravelAsShortText)
{
    std::vector<TalentSpec> talents{
        {12, {1.5f, -0.2f}, 3.5f}, {7, {}, 0.0f}, {7, {}, 0.25f}, {7, {}, 0.75f}, {7, {}, 0.04f}};
    // The values are multiplied by 100000 and the last number by 10, then rounded, with halves
    // going to the even number: 0.25 gives 2.5 and becomes 2, 0.75 gives 7.5 and becomes 8. 0.04
    // becomes 0, and a 0 is left out with its colon.
    EXPECT_EQ(EncodeTalents(talents), "12:150000,-20000:35;7:;7::2;7::8;7:");
    EXPECT_EQ(EncodeTalents({}), "");
    EXPECT_THAT(DecodeTalents("12:150000,-20000:35; 5 : 100000 "),
                ElementsAre(talents[0], TalentSpec{5, {1.0f}, 0.0f}));
    struct Case
    {
        const char* text;
        size_t count;
        int skipped;
    };
    // Empty entries are passed over without being counted. A broken one is skipped alone, so "7:"
    // is still read after "3:1,,2". An empty last number, as in "3:1:", is an error, since the
    // encoder leaves out the colon as well.
    for (const Case& c : {Case{";;", 0, 0}, {"x:1", 0, 1}, {"3:1,,2;7:", 1, 1}, {"3:1:2:3", 0, 1}, {"3:1:", 0, 1}}) {
        // Starts at -1 to show that the count is also written when nothing is skipped.
        int skipped = -1;
        EXPECT_EQ(DecodeTalents(c.text, &skipped).size(), c.count) << c.text;
        EXPECT_EQ(skipped, c.skipped) << c.text;
    }
}

TEST(LocalMpProtocol, TheHostsNumbersTravelInPieces)
{
    std::string data(64000, 'x');
    std::vector<std::string> messages = BuildMatchTuning(data);
    // 64 pieces of 1000 bytes are the most that is sent. One byte more, or no data, gives no
    // messages at all rather than a part.
    ASSERT_EQ(messages.size(), 64u);
    std::optional<MatchTuningChunk> last = TryReadMatchTuningChunk(messages.back());
    EXPECT_EQ(last->index, 63);
    EXPECT_EQ(last->data.size(), 1000u);
    EXPECT_THAT(BuildMatchTuning(data + "x"), IsEmpty());
    EXPECT_THAT(BuildMatchTuning(""), IsEmpty());
    // Index 0 of 1 piece, with no data, is valid. The length is given because the zero byte would
    // otherwise end the text.
    EXPECT_TRUE(TryReadMatchTuningChunk({"\x2C\x00\x01", 3}));
    // Too short, index 1 of 1, a count of 0, and a count of 65, which is above the limit of 64.
    for (std::string_view broken : {std::string_view("\x2C\x00", 2), std::string_view("\x2C\x01\x01"),
                                    std::string_view("\x2C\x00\x00", 3), std::string_view("\x2C\x01\x41")})
        EXPECT_FALSE(TryReadMatchTuningChunk(broken)) << Encoding::ToHex(broken);
}

TEST(LocalMpLockstepCodec, PacksPressesStepByStep)
{
    LocalMpLockstepFrame frame{.Player = 2, .FirstFrame = 300, .AckFrame = 7};
    // Numbers have their lowest byte first, so 300 is 2c010000. The two zero bytes after it are
    // the counts of masks and events.
    EXPECT_EQ(Encoding::ToHex(LocalMpLockstepCodec::Encode(frame)),
              "2805022c010000000007000000ffffffff000000000000000080");
    // Without masks the last step lies before the first, so the range is empty.
    EXPECT_EQ(frame.LastFrame(), 299);
    frame.Masks.assign(16, 0x07FF);
    frame.Events.assign(8, {301, 4, -1, 2, 3});
    frame.Hash = ~0ull;
    std::string message = LocalMpLockstepCodec::Encode(frame);
    // 26 fixed bytes, 16 masks of 2 bytes and 8 events of 17 bytes.
    EXPECT_EQ(message.size(), 194u);
    EXPECT_EQ(LocalMpLockstepCodec::TryDecode(message), frame);

    auto changed = [&](size_t at, char to) { return message.substr(0, at) + to + message.substr(at + 1); };
    // Besides wrong lengths: a byte 1 other than 5, players 0 and 3, 17 masks, and 9 events, whose
    // count is at 40, right behind the masks.
    for (const std::string& broken : {std::string(), message + '\0', message.substr(1), message.substr(0, 193),
                                      changed(1, 4), changed(2, 0), changed(2, 3), changed(7, 17), changed(40, 9)})
        EXPECT_FALSE(LocalMpLockstepCodec::TryDecode(broken)) << Encoding::ToHex(broken);
}

TEST(LocalMpSnapshotCodec, PacksTheStateOfBothFighters)
{
    using namespace LocalMpSnapshotCodec;
    LocalMpSnapshot snapshot{.Sequence = 9};
    // Positions and fractions are squeezed into 16 bits over a fixed range. PosX 100 and
    // HpFraction 1.2 lie outside and are cut to the upper end, ffff; PosX is read back as 64.
    snapshot.P1 = {.PosX = 100.0f, .PosY = 56.0f, .PosZ = -32.0f, .RotationY = -90.0f, .HpFraction = 1.2f};
    snapshot.P2 = {.EnergyFraction = 0.5f, .AnimHash = 7, .Flags = LocalMpFighterFlags::PropsCast, .MaxHealth = 70000};
    snapshot.P2.Abilities[4] = 3;
    std::string message = Write(snapshot);
    EXPECT_EQ(Encoding::ToHex(message.substr(0, 19)), "150900000000000000ffffffff0000ffbfffff");
    std::optional<LocalMpSnapshot> read = TryRead(message);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->P1.PosX, 64.0f);
    EXPECT_EQ(read->P1.PosY, 56.0f);
    // Angles are stored as 0 to 360 degrees, so -90 comes back as 270.
    EXPECT_NEAR(read->P1.RotationY, 270.0f, 0.01f);
    EXPECT_NEAR(read->P2.EnergyFraction, 0.5f, 0.0001f);
    // 70000 wouldn't fit into 16 bits.
    EXPECT_EQ(read->P2.MaxHealth, 70000u);
    EXPECT_EQ(read->P2.AbilityAt(4), 3);
    EXPECT_EQ(read->P2.AbilityAt(5), 0);
    EXPECT_FALSE(TryRead(message + "x"));
    EXPECT_FALSE(TryRead(message.substr(1)));
    EXPECT_EQ(HashClipName(""), 0u);
    EXPECT_EQ(HashClipName("a"), 0xE40C292Cu);
}
