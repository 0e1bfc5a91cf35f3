// The ways in which a match ends without a winner: the session's status, and the text that the player reads.
#pragma once

// Gives each way of ending without a winner as a compile-time constant that pairs a status with a
// text key. The session code takes the status: EndWithoutWinner shows it and hands it to
// listeners, and StatusForPeerQuit looks it up from the reason that the other device has sent.
struct MatchEnding
{
    const char* status;
    const char* text;
};

namespace MatchEndings {
inline constexpr MatchEnding OpponentLeft{"Opponent left — no winner", "k_MP_END_OPPONENT_LEFT"};
inline constexpr MatchEnding OpponentGoneInPause{"Opponent's device left the match — no winner",
                                                 "k_MP_END_OPPONENT_DEVICE_LEFT"};
inline constexpr MatchEnding ConnectionLost{"Connection lost — no winner", "k_MP_END_CONNECTION_LOST"};
inline constexpr MatchEnding SyncLost{"Sync lost — no winner", "k_MP_END_SYNC_LOST"};
inline constexpr MatchEnding TookTooLong{"Match timed out — no winner", "k_MP_END_TIMED_OUT"};
// Serves two quit reasons, "fight_timeout" and "select_timeout", while the plain "timeout" leads
// to TookTooLong.
inline constexpr MatchEnding ChoseTooLong{"Match timed out", "k_MP_MATCH_TIMED_OUT"};
inline constexpr MatchEnding PausedTooLong{"You did not resume in time. The match ended with no winner.",
                                           "k_MP_PAUSE_TIMEOUT_SELF"};
inline constexpr MatchEnding OpponentPausedTooLong{
    "Your opponent did not resume in time. The match ended with no winner.", "k_MP_PAUSE_TIMEOUT_OPPONENT"};
inline constexpr MatchEnding SettingsDiffer{
    "Match can't start. These phones couldn't agree on the match settings. Try again.", "k_MP_END_MATCH_SETTINGS"};
inline constexpr MatchEnding VersionsDiffer{
    "Match can't start. Your game versions don't match. Update the game on both phones, then try again.",
    "k_MP_END_VERSIONS_DIFFER"};

// Holds copies of the constants above. An ending that is added there is missing here until it is
// listed by hand as well.
inline constexpr MatchEnding All[] = {OpponentLeft,   OpponentGoneInPause, ConnectionLost, SyncLost,
                                      TookTooLong,    ChoseTooLong,        PausedTooLong,  OpponentPausedTooLong,
                                      SettingsDiffer, VersionsDiffer};
}
