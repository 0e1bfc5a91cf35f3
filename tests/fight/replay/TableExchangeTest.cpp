#include "determinism/run/DeterminismArming.h"
#include "determinism/tables/TableLibrary.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "fight/replay/TableRing.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "support/Frames.h"
#include "support/links/BadLink.h"
#include "support/links/SecondPlayer.h"

#include <gmock/gmock.h>
#include <random>

using testing::HasSubstr;

namespace {

/// One line for each table of both fighters, with the player, the clip, the table's kind and its hash: "1 Jab 0
/// 0123456789abcdef".
std::vector<std::string> AllTables(const TableRing& ring)
{
    std::vector<std::string> lines;
    for (const RingFighter* fighter : {&ring.first, &ring.second})
        for (Ptr<AnimationData> record : fighter->control.animations)
            for (TableKind kind : {TableKind::Root, TableKind::Bones}) {
                auto table = TableLibrary::Find(kind, record->clip, TableLibrary::Variant(false, true));
                lines.push_back(Text::Format("{0} {1} {2} {3:x16}", fighter->controls.playerNum, record->clipName,
                                             static_cast<int>(kind), table ? table->ContentHash() : 0));
            }
    return lines;
}

/// Reads the value of this name from a run's last line.
int CountOf(const std::string& name, const std::string& line)
{
    size_t at = line.find(" " + name + "=");
    return at == line.npos ? -1 : std::atoi(line.c_str() + at + name.size() + 2);
}

class TableExchange : public testing::Test
{
protected:
    /// Begins the run. The two devices must be connected before.
    void EnterRing()
    {
        TableRing::SwitchTablesOn();
        ring = std::make_unique<TableRing>();
    }
    std::unique_ptr<TableRing> ring;
};

}

TEST_F(TableExchange, TwoDevicesEndWithTheSameTablesOverABadLink)
{
    const char* message = SecondPlayer::Message(); // the host's address, and the file for this side's tables
    bool isHost = !message;
    std::vector<std::string> told = Text::Split(isHost ? "0 " : message, " ");
    BadLink link(isHost, static_cast<uint16_t>(*Text::ToInt(told[0])));
    TemporaryFolder folder;
    std::string file = isHost ? folder / "tables" : told[1];
    std::optional<SecondPlayer> other;
    if (isHost) other.emplace(std::to_string(link.Port()) + " " + file);

    // Simulates that each device computes clips differently, so only tables that were sent can be the same on both.
    TableRing::skew = isHost ? 0.01f : 0.02f;
    EnterRing();
    // a forged message in the other device's name: its list of tables (TableMessage::Manifest, 1), which is empty
    link.OnLockstepTables.Raise({41, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
    auto advance = [&] {
        link.Receive();
        DeterminismRootMotionTable::PrebakeTick();
    };
    ASSERT_TRUE(RunFramesUntil([&] { return advance(), DeterminismRootMotionTable::PrebakeDone(); }, 60.0));
    std::string line = DeterminismRootMotionTable::Describe();
    std::vector<std::string> tables = AllTables(*ring);
    tables.push_back(line);
    if (!isHost) {
        ASSERT_TRUE(Files::Write(file, Text::Join(tables, "\n")));
        // goes on for a second, since the host may not know yet that this side has finished
        RunFramesUntil([&] { return advance(), false; }, 1.0);
        return;
    }

    ASSERT_TRUE(RunFramesUntil([&] { return advance(), other->HasEnded(); }, 60.0));
    EXPECT_TRUE(other->HasPassed());
    std::vector<std::string> others = Text::Lines(*Files::Read(file));
    ASSERT_EQ(others.size(), tables.size());
    int different = 0;
    for (size_t i = 0; i + 1 < tables.size(); ++i) different += tables[i] != others[i];
    // If a table arrives damaged, this device computes ("bakes") it, together with the clip's other tables.
    int baked = CountOf("fallbackBakes", line) + CountOf("fallbackBakes", others.back());
    EXPECT_LE(different, baked);
    EXPECT_GT(CountOf("received", line), 10);
    EXPECT_GT(CountOf("repairs", line), 0);
    EXPECT_GT(link.lost * link.repeated, 0);
}

TEST_F(TableExchange, WhatThePeerDoesntGiveIsBakedHere)
{
    struct Case
    {
        std::vector<uint8_t> packet; // the only packet that the peer sends
        double seconds;
        const char* note;
    };
    const Case cases[] = {
        {{}, 35.5, "gaveUp:timeout"},
        // the peer sends an empty list of tables (TableMessage::Manifest, 1), but never says that it has finished
        {{41, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}, 40.5, "peerDoneTimeout"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.note);
        BadLink link(true);
        double now = 100.0;
        Time::SetClock([&] { return now; });
        EnterRing();
        auto tick = [&] {
            for (int frame = 0; frame < 10; ++frame) {
                DeterminismRootMotionTable::PrebakeTick();
                Loop::Frame(0.0f);
            }
        };
        tick();
        link.OnLockstepTables.Raise(c.packet);
        now += c.seconds - 1.0;
        tick();
        EXPECT_FALSE(DeterminismRootMotionTable::PrebakeDone());
        now += 1.0;
        DeterminismRootMotionTable::PrebakeTick();
        // The peer says that it has finished (TableMessage::Done, 4) when this device doesn't wait for that any more.
        link.OnLockstepTables.Raise({41, 4, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0});
        EXPECT_TRUE(RunFramesUntil([] {
            DeterminismRootMotionTable::PrebakeTick();
            return DeterminismRootMotionTable::PrebakeDone();
        })) << "baking goes on in the background";
        EXPECT_THAT(DeterminismRootMotionTable::Describe(), HasSubstr(c.note));
        for (const std::string& table : AllTables(*ring)) EXPECT_THAT(table, Not(HasSubstr(" 0000000000000000")));
        ring.reset();
    }
}

TEST_F(TableExchange, OutlivesAnyMessage)
{
    BadLink link(true);
    EnterRing();
    std::mt19937 random(1);
    for (int i = 0; i < 20000; ++i) {
        std::vector<uint8_t> packet = {41, static_cast<uint8_t>(1 + i % 3), 0, 0, 0, 0};
        packet.resize(6 + random() % 60);
        bool isNearlyRight = random() % 2 == 0; // half of the packets contain small numbers, as real messages do
        for (size_t k = 6; k < packet.size(); ++k)
            packet[k] = static_cast<uint8_t>(isNearlyRight && k % 2 == 1 ? 0 : random() % (isNearlyRight ? 24 : 256));
        link.OnLockstepTables.Raise(packet);
        if (i % 100 == 0) DeterminismRootMotionTable::PrebakeTick();
    }
    EXPECT_GT(CountOf("bad", DeterminismRootMotionTable::Describe()), 1000);
}

TEST_F(TableExchange, CanBeSwitchedOff)
{
    ASSERT_TRUE(Files::Write(DeterminismArming::PathFor("localmp-tableexchange.off"), ""));
    BadLink link(true);
    EnterRing();
    TableRing::Prebake();
    EXPECT_THAT(DeterminismRootMotionTable::Describe(),
                HasSubstr("exchange: off off (switch) | prebake: queued=22 done=22"));
}
