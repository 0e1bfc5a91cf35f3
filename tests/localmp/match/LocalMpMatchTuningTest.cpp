/*
 * Plays host and joiner in one process: the numbers are captured as the host's, put back, and then
 * applied as if they had been received. Applying keeps the player's own numbers aside, and
 * EndMatch restores them. LiveHash shows whether the numbers in use have changed.
 */
#include "localmp/match/LocalMpMatchTuning.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/bytes/Compression.h"

#include <gtest/gtest.h>

TEST(LocalMpMatchTuning, TheJoinerPlaysByTheHostsNumbersOnlyInTheMatch)
{
    int& energy = GameVariables::Instance().GameplayVariables.BLOCKED_STUNFRAMES;
    const int own = energy;
    energy = own + 7;
    const std::string hosts = LocalMpMatchTuning::CaptureForMatch();
    const uint64_t hostsHash = LocalMpMatchTuning::LiveHash();
    energy = own;
    EXPECT_NE(LocalMpMatchTuning::LiveHash(), hostsHash);

    ASSERT_TRUE(LocalMpMatchTuning::ApplyFromHost(hosts));
    EXPECT_EQ(energy, own + 7);
    EXPECT_EQ(LocalMpMatchTuning::LiveHash(), hostsHash);
    // The player's own numbers must not be saved again here, since the host's are in place now;
    // EndMatch would then leave own + 7.
    ASSERT_TRUE(LocalMpMatchTuning::ApplyFromHost(hosts)) << "a second match";
    EXPECT_TRUE(LocalMpMatchTuning::IsInUse())
        << "a player who gets new numbers should wait with them until the match is over";
    bool hasEnded = false;
    // A listener may ask IsInUse() itself, so it must already be false when the event is raised.
    const Connection hears = LocalMpMatchTuning::OnEnd.Connect([&] { hasEnded = !LocalMpMatchTuning::IsInUse(); });
    LocalMpMatchTuning::EndMatch();
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(energy, own);
    // With no match to end, a second call changes nothing.
    LocalMpMatchTuning::EndMatch();
    EXPECT_EQ(energy, own);
}

TEST(LocalMpMatchTuning, NothingChangesByDataThatMakeNoSense)
{
    const uint64_t own = LocalMpMatchTuning::LiveHash();
    const std::string good = LocalMpMatchTuning::CaptureForMatch();
    const auto pack = [](const std::string& text) { return Compression::Deflate(text, Compression::Wrapper::Gzip); };
    std::string text = *Compression::Inflate(good, Compression::Wrapper::Gzip);
    const auto with = [&](const std::string& from, const std::string& to) {
        // The text to replace must occur in the captured data; otherwise find returns npos, and
        // replace throws.
        std::string changed = text;
        changed.replace(changed.find(from), from.size(), to);
        return pack(changed);
    };
    // The spaces shrink to very little when packed, so the size limit has to hold for the unpacked
    // text. In the last case 1e999 is too large for a number, and the added "x" takes over the old
    // value, so that the JSON itself stays valid.
    const std::string cases[] = {"",
                                 "nonsense",
                                 good.substr(0, good.size() / 2),
                                 pack("{}"),
                                 pack(std::string(LocalMpMatchTuning::MaxPayloadBytes + 1, ' ')),
                                 with("\"format\":1", "\"format\":2"),
                                 with("\"BLOCKED_STUNFRAMES\":", "\"BLOCKED_STUNFRAMES\":1e999,\"x\":")};
    for (const std::string& data : cases) {
        // A refusal must come before the first number is written, so the hash is compared after
        // each case.
        EXPECT_FALSE(LocalMpMatchTuning::ApplyFromHost(data));
        EXPECT_FALSE(LocalMpMatchTuning::Installed());
        EXPECT_EQ(LocalMpMatchTuning::LiveHash(), own);
    }
}
