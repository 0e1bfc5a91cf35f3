// Limits for everything that the servers accept and store; requests beyond them are refused. Where the game has such a
// limit itself, the servers use the same one.
#pragma once

#include "online/AsyncAlliance.h"
#include "server/Budgets.h"

#include <cstddef>
#include <cstdint>

namespace Servers::Limits {

// --- Reading requests

// most bytes of a request's header, and of its body; only requests with saves are that long
inline constexpr size_t head = 64 << 10, body = 8 << 20;
// largest body of a request that doesn't send a save, in bytes; it is small, since the servers may have to send the
// received texts on to many players
inline constexpr size_t usualBody = 256 << 10;
// bytes that are still received and dropped after a refusal, so that the client can read the reason
inline constexpr size_t dropped = 64 << 20;
inline constexpr size_t fields = 500;
// most connections at the same time, and most bytes of memory that they may use together
inline constexpr size_t connections = 10'000, heldBytes = 512 << 20;
inline constexpr double secondsForHead = 10.0, slowestBytesASecond = 16 << 10, secondsIdle = 60.0;
// seconds that a request may take while other clients wait for a connection
inline constexpr double secondsWhereFull = 2.0;
// seconds of more requests than answers after which the operator learns that players wait
inline constexpr double rush = 10.0;
inline constexpr size_t guests = 5000;              // most players' connections to the chat
inline constexpr std::ptrdiff_t guestsAtDoor = 500; // most connections to the chat that haven't signed in yet
inline constexpr int guestsOfOne = 5;               // most connections of one player to the chat
inline constexpr size_t unsentToGuests = 64 << 20;  // most bytes that may wait for slow readers of the chat, in total

// --- Costs of a device, and of an address, which may have hundreds of them

inline constexpr double longestWork = 0.2; // seconds of processor time after which a request is ended
inline constexpr double leastWork = 5e-5;  // seconds of work that are charged for each request at least
// a request with this many seconds of work is charged double, one with twice as many threefold, and so on, since others
// must wait for it
inline constexpr double longWork = 0.02;
// seconds of work from which an answer counts as long; a client who asks for many long answers has to wait after each,
// for `restsAfterLong` times as long as it took
inline constexpr double longAnswer = 0.004, restsAfterLong = 6.0;
// A long request gives way to others who wait: its changes are dropped, and it starts again when nobody else waits.
// Usually, this happens after `timeOfOthers` seconds of work. If the sender's requests have lately taken more than
// `muchWork` seconds, which nobody reaches by playing, it happens after only `timeOfMuch` seconds.
inline constexpr double muchWork = 0.25, timeOfMuch = 0.001, timeOfOthers = 0.01;
// A request that has waited for `givesWayFor` seconds, because it gave way to others, may run to its end even if others
// wait. The next request gets this right only after `restsAfterInsisting` times as long as this one took.
inline constexpr double givesWayFor = 5.0, restsAfterInsisting = 50.0;
inline constexpr double megabyte = 1 << 20;
/// What a device may cost the servers. It may create as many accounts as a whole address, since machines that were set
/// up from one image may have the same key. With as many names can people sign in who haven't done so before.
inline constexpr Budget device{
    .atOnce{
        .work = 3.0, .slow = 0.02, .answered = 64 * megabyte, .kept = 8 * megabyte, .accounts = 400.0, .names = 400.0},
    .aMinute{
        .work = 2.0, .slow = 0.005, .answered = 16 * megabyte, .kept = megabyte / 8, .accounts = 0.5, .names = 0.5}};
inline constexpr Budget address{
    .atOnce{.work = 30.0,
            .slow = 0.3,
            .answered = 1024 * megabyte,
            .kept = 128 * megabyte,
            .accounts = 400.0,
            .names = 400.0},
    .aMinute{.work = 15.0, .slow = 0.5, .answered = 256 * megabyte, .kept = megabyte, .accounts = 0.5, .names = 0.5}};
/// What each player's device may always cost, even if other devices at its address have used up the address's budget.
inline constexpr Budget reserve{
    .atOnce{.work = 0.2, .slow = 0.3, .answered = 4 * megabyte, .kept = megabyte / 4, .accounts = 0.0, .names = 0.0},
    .aMinute{.work = 0.1, .slow = 0.5, .answered = megabyte, .kept = megabyte / 256, .accounts = 1e-3, .names = 1e-3}};

// Bytes that must stay free on the disk; on small disks, one `spareRoomPart`th of the disk. Once less is free, nobody
// can create accounts, and a request adds only a little, so that players can go on saving their progress.
inline constexpr uintmax_t spareRoom = 512 << 20, spareRoomPart = 20;
inline constexpr double littleKept = 16 << 10; // bytes that a request may still add when the disk is nearly full
inline constexpr int waitsForRoom = 60;        // seconds after which games ask again when the disk is full

inline constexpr size_t reports = 500;    // most events in one report; games send 200
inline constexpr double reportLine = 150; // bytes that each event takes up in the log, in addition to its text

// --- Repeated requests

inline constexpr size_t onceKey = 100, onceAnswer = 64 << 10;
// seconds for which the servers remember answers, in case a request is repeated; the shorter time is for games that
// forget their open requests when they end
inline constexpr int64_t onceLasts = 7 * 86400, onceLastsSoon = 86400;

// --- Stored data of a player

// longest name of a player, in letters; games allow people 14, but names from the social network are longer
inline constexpr size_t name = 40;
inline constexpr size_t nameShown = 100; // most characters of a displayed name
// largest size of a player's attributes, in bytes; games send some hundred
inline constexpr size_t attributes = 16 << 10;
// most bytes of a player's attributes in answers to other players, since lists contain hundreds of players
inline constexpr size_t shownAttributes = 16 << 10;
// most numbers of one kind (such as currencies or scores) that a player can have, and the longest name of such a number
inline constexpr size_t numbers = 200, numberName = 100;
inline constexpr size_t itemState = 2 << 10;
// most bytes for all data of a player or an alliance, except long parts, which are stored separately
inline constexpr size_t owner = 512 << 10;
inline constexpr size_t leagues = 100;
inline constexpr size_t save = 2 << 20, saveKeys = 5000, saveKey = 200, saveVersions = 10;
// limits for chat lines that others leave for a player who is away: bytes of a line, lines of one sender, and lines of
// all senders
inline constexpr size_t line = 1000, linesOfOne = 2, linesOfAll = 200;

// --- Data that others send to a player

// most players whom a request may name; games name one, and searching for each takes time
inline constexpr size_t peopleAtOnce = 20;
// most invitations that wait for a player, and most requests that wait for an alliance
inline constexpr size_t peopleWaiting = 100;
inline constexpr size_t messages = 200, message = 128 << 10, allMessages = 2 << 20;
// most gifts that wait for a player, in total and from one sender: gifts are never dropped, so some room is left for
// other notifications
inline constexpr std::ptrdiff_t gifts = 150, giftsOfOne = 30;
inline constexpr size_t post = 2000;
inline constexpr std::ptrdiff_t posts = 50, postsOfOne = 5;
inline constexpr size_t matchCustom = 32 << 10;
// most matches in a player's history, in total and against one opponent
inline constexpr size_t matches = 50, matchesOfOne = 10;
// largest size of a player's history in bytes, since each match writes all of it again
inline constexpr size_t history = 512 << 10;
inline constexpr double matchScore = 1e6; // most respect that a match may bring; no fight brings as much
// Most points that a fight may bring in a league: no fight against another player and no quest brings as many, and
// neither does a fight in an alliance's event, where the damage counts.
inline constexpr double leagueScore = 1e3, allianceEventScore = 1e5;
inline constexpr double cageScore = 1e6; // most points in a cage tournament, whose fights bring 167,000 at most
inline constexpr double score = 1e6;     // highest value of general scores that the game's tables don't limit
inline constexpr size_t friendRequests = 200;
// most invitations to the game that a player can send, and most bytes of an invited person's name
inline constexpr size_t invites = 200, invited = 200;
inline constexpr size_t giftRequests = 50, giftItems = 4 << 10;
inline constexpr int64_t giftRequestLasts = 30 * 86400;
// most items in a gift for another player, and most such gifts that a player sends in a day; games send five a day
inline constexpr int64_t inGift = 300, giftsADay = 20;

// --- Alliances

// longest name of an alliance, and longest tag: in some events, strangers form an alliance whose tag is the id of their
// group
inline constexpr size_t clanName = name;
inline constexpr auto clanDescription = static_cast<size_t>(AsyncAlliance::clanDescsetting.maximumCharacters);
inline constexpr size_t clanAttributes = 64 << 10, activity = 16 << 10, feed = 1 << 20;
// largest size of an alliance's attributes in answers to others, not counting those in which members note their gifts
inline constexpr size_t shownClan = 4 << 10;
// largest size of the attributes in which members note their gifts, and of those in which they note their events
inline constexpr size_t clanStats = 300, clanEvents = 8 << 10;
// bytes of texts that each member may store for the whole alliance; leaders may store more
inline constexpr size_t sharedByOne = 512 << 10;
// bytes that a shared text takes of `sharedByOne` at least, however short it is
inline constexpr size_t roomOfKey = save / saveKeys;
// most currencies in an alliance's treasury, not counting those that games know
inline constexpr size_t treasury = 20;
// most locks that a member holds, or waits for; a lock keeps others from doing the same thing
inline constexpr std::ptrdiff_t locksOfOne = 20;

}
