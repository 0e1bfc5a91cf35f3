/*
 * Checks which of two saves the game goes on with, or whether it asks the player. A table gives
 * both saves and the right choice, and one loop builds a TwoSaves from each row, applies the row's
 * change and calls Choose. The rows differ in progress and time, measured against the save that
 * both devices had in common.
 */
#include "player/save/TwoSaves.h"

#include <gtest/gtest.h>

using enum SaveChoice;

namespace {

SyncInfo Oak(double progression, double seconds)
{
    return {.uniqueID = "oak", .userName = "Oak", .progression = progression, .timeStampSec = seconds};
}

struct Case
{
    const char* what;
    SaveChoice choice;
    SyncInfo ours, theirs;
    // Sets what a row needs beyond the two summaries. It runs after the loop has filled in its
    // defaults, so it can replace them.
    void (*change)(TwoSaves& saves) = [](TwoSaves&) {};
};

}

/// Two devices went on from the same save. It was written at second 100, when the player's progress in the whole game
/// was 10: Oak(10, 100). Each row has the right choice, this device's save, and the other one.
TEST(TwoSaves, GoOnWithoutALoss)
{
    const SyncInfo none, elm{.uniqueID = "elm", .userName = "Elm", .progression = 50, .timeStampSec = 500};
    // Without a common save, only the two saves can be compared with each other. The player is
    // asked if one is further and the other later.
    const auto isUnknown = [](TwoSaves& saves) { saves.common = {}; };
    // In the row with the filled case, ours rose from 10 to 15, and all 5 were gained with time
    // alone. Nobody played here, so theirs wins with 11, though it is both earlier and lower.
    // Without that gain, both sides would have gone on, as in the rows that ask.
    const Case cases[] = {
        {"nothing has happened", Ours, Oak(10, 100), Oak(10, 100)},
        {"the player went on here", Ours, Oak(12, 200), Oak(10, 100)},
        {"the player went on there", Theirs, Oak(10, 100), Oak(12, 200)},
        {"and touched this device since", Theirs, Oak(10, 300), Oak(12, 200)},
        {"the player went on here, and has only spent money there", Ask, Oak(12, 200), Oak(10, 300)},
        {"the player went on here and there", Ask, Oak(12, 200), Oak(17, 300)},
        {"and further here", Ask, Oak(17, 300), Oak(12, 200)},
        {"a case has filled here while the player went on there", Theirs, Oak(15, 300), Oak(11, 200),
         [](TwoSaves& saves) { saves.gained = 5; }},
        {"theirs is ours, and nobody answered", Ours, Oak(12, 200), Oak(12, 200)},
        {"both devices have saved in the same second", Ask, Oak(12, 200), Oak(12, 200),
         [](TwoSaves& saves) { saves.theirs.progress.gold = 7000; }},
        {"ours has gone on since, and nobody answered", Ours, Oak(17, 300), Oak(12, 200),
         [](TwoSaves& saves) { saves.sent = saves.theirs.info; }},
        {"the player has turned theirs down", Ours, Oak(17, 300), Oak(12, 200),
         [](TwoSaves& saves) { saves.turnedDown = saves.theirs.info; }},
        {"nothing in common is known: ours is further, theirs later", Ask, Oak(17, 200), Oak(12, 300), isUnknown},
        {"nothing in common is known: theirs is both", Theirs, Oak(12, 200), Oak(17, 300), isUnknown},
        {"nothing in common is known: ours is both", Ours, Oak(17, 300), Oak(12, 200), isUnknown},
        {"the server goes on from an earlier copy", Ours, Oak(12, 200), Oak(4, 50)},
        {"the server was given an earlier save", Theirs, Oak(10, 100), Oak(4, 200)},
        {"an earlier save was put in the place of ours", Theirs, Oak(4, 50), Oak(10, 100)},
        {"this device has no save", Theirs, none, Oak(10, 100)},
        {"ours is another account's", Theirs, elm, Oak(10, 100)},
        {"the server has no save", Ours, Oak(10, 100), none},
        {"the server's is another account's", Ours, Oak(10, 100), elm},
        {"the server has a newer one each time", Ask, Oak(10, 100), Oak(11, 200),
         [](TwoSaves& saves) { saves.hasJustTaken = true; }},
        {"the server's save is nearly empty", Ask, Oak(10, 100), Oak(11, 200),
         [](TwoSaves& saves) { saves.theirs.progress.level = 1; }},
    };
    for (const Case& one : cases) {
        // Both levels are 9, so neither save looks nearly empty unless a row says so. The account
        // is Oak's in all rows, which makes Elm's save a foreign one on either side.
        TwoSaves saves{.ours = {one.ours, {.level = 9}},
                       .theirs = {one.theirs, {.level = 9}},
                       .account = Oak(0, 0),
                       .common = Oak(10, 100)};
        one.change(saves);
        EXPECT_EQ(saves.Choose(), one.choice) << one.what;
    }
}
