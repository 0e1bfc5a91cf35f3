#include "determinism/tables/TableSender.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/tables/TableLink.h"
#include "determinism/tables/TableRoad.h"
#include "engine/data/bytes/ByteWriter.h"
#include "support/Frames.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Collects the packets that are sent, and answers like a peer that has received only a part of them.
class TableSenderTest : public testing::Test
{
protected:
    struct Outbox : TableRoad
    {
        std::vector<int> chunks; // the chunks that were sent
        bool IsHost() const override { return true; }
        bool SendLockstepTables(const std::vector<uint8_t>& packet) override
        {
            if (packet[1] == static_cast<uint8_t>(TableMessage::Data)) chunks.push_back(packet[12]);
            return true;
        }
    };
    struct Match : ILockstepMatch
    {
        TableRoad* road;
        explicit Match(TableRoad& outbox) : road(&outbox) {}
        TableRoad* Tables() override { return road; }
    };
    TableSenderTest() { DeterminismMode::Match = &match; }
    ~TableSenderTest() override { DeterminismMode::Match = usual; }

    /// The peer's answer: the highest sequence number that has arrived, and the missing chunks of the only table as
    /// bits.
    static std::string Want(uint32_t arrived, uint8_t missing)
    {
        ByteWriter want;
        want.Write(arrived);
        want.Write(uint16_t{1});
        for (uint8_t byte : {1, 1, 1})
            // the peer says yes three times: it has the whole list, wants the first table, and has a part of it
            want.Write(byte);
        want.Write(uint16_t{0});
        want.Write(uint16_t{8});
        want.Write(missing);
        return want.TakeBytes();
    }
    /// Sends as much as the sender may at this time, and returns the numbers of the chunks.
    std::vector<int> Send(TableSender& sender, double now)
    {
        outbox.chunks.clear();
        while (sender.SendData(link, now) > 0) {
        }
        return outbox.chunks;
    }
    /// Offers a table of eight chunks, and sends as many of them as may be on their way at the same time.
    void Begin(TableSender& sender)
    {
        auto table = std::make_shared<ClipTable>(7.0f);
        uint32_t noise = 1;
        while (table->values.size() < table->ValueCount()) {
            noise = noise * 1664525 + 1013904223;
            table->values.push_back(static_cast<int32_t>(noise >> 12));
        }
        sender.Offer("key", table);
        sender.EndOffers();
        EXPECT_EQ(sender.SendManifest(link), 1);
        EXPECT_TRUE(sender.OnWant(ByteReader(Want(0, 0xFF)), 0.0));
        Send(sender, 0.0); // from now on, passing time allows the sender to send more
        ASSERT_TRUE(RunFramesUntil([&] { return !outbox.chunks.empty() || !Send(sender, 1.0).empty(); }));
    }

    Outbox outbox;
    Match match{outbox};
    ILockstepMatch* usual = DeterminismMode::Match;
    TableLink link{7};
};

}

TEST_F(TableSenderTest, SendsAgainWhatGotLost)
{
    TableSender sender(100, false);
    Begin(sender);
    EXPECT_THAT(outbox.chunks, ElementsAre(0, 1, 2, 3, 4, 5, 6, 7));
    struct Step
    {
        double now;
        uint32_t arrived;
        uint8_t missing;
        std::vector<int> sentAgain;
    };
    const Step steps[] = {
        {1.1, 4, 0b0001, {}},          // chunk 0 is missing, but may still arrive
        {1.1, 5, 0b0001, {0}},         // four later chunks have arrived, so chunk 0 is lost
        {1.2, 8, 0b11000001, {}},      // chunks 6 and 7 are the last ones, so no later ones can show that they are lost
        {1.35, 8, 0b11000001, {6, 7}}, // so much time has passed that chunks 6 and 7 must be lost
    };
    for (const Step& step : steps) {
        EXPECT_TRUE(sender.OnWant(ByteReader(Want(step.arrived, step.missing)), step.now));
        EXPECT_EQ(Send(sender, step.now), step.sentAgain) << step.now;
    }
    sender.OnDone();
    EXPECT_TRUE(Send(sender, 9.0).empty());
}

TEST_F(TableSenderTest, AWholeWindowLostDoesntEndTheTransfer)
{
    for (bool isReliable : {false, true}) {
        TableSender sender(3, isReliable);
        Begin(sender);
        EXPECT_THAT(outbox.chunks, ElementsAre(0, 1, 2));
        EXPECT_TRUE(Send(sender, 1.2).empty());
        // resends nothing on a reliable link, where chunks are only late
        EXPECT_EQ(Send(sender, 1.4).empty(), isReliable);
    }
}
