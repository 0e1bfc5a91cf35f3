// The form of lines in the chat: talk, which players see, and notices, which are only for their games. Any member of a
// channel can write any line, so what is read here is only as trustworthy as its sender.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace ChatLine {

/// Separators between the parts of a notice, and between the items of one part.
inline constexpr const char *dataSeparator = "<:>", *dataSubSeparator = "|<>|";

struct Talk
{
    int64_t number = 0; // the line's number, which rises with each line of the same sender
    std::string text;
    std::string toName, toDisplayName; // receiver of a private line
};
std::string Write(const Talk& talk);
/// Reads a line that a player has written. Absent if the line is a notice, or was cut on its way.
std::optional<Talk> ReadTalk(const std::string& line);
/// Splits a long text into parts with a maximum number of bytes, between words if possible and never within a
/// character.
std::vector<std::string> SplitLongText(std::string text, size_t mostBytes);

/// What a notice is about. Notices are lines of the chat that players don't see: with them, a player's game tells those
/// of other players what has changed.
enum class Notice
{
    Online,
    Offline,
    AskStatus,
    Activities,
    Messages,
    SavedData,
    ProfileScores,
    Leaderboard,
    JoiningRequests,
    Invites,
    Custom
};
struct Told
{
    Notice notice;
    // the notice's fields, without the last one, which only makes equal lines different
    std::vector<std::string> fields;

    bool operator==(const Told&) const = default;

    /// Returns a field of the notice; empty if there is no such field.
    const std::string& operator[](size_t field) const;
};
std::string Write(Notice notice, const std::vector<std::string>& fields = {});
std::optional<Told> ReadNotice(const std::string& line);

}
