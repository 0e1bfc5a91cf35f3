// How games write to each other in the chat: talk, which players see, and notices, which are for their games alone.
// Whoever is in a channel can write whatever he likes, so what is read here is only as good as its sender.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace ChatLine {

/// What stands between the parts of a notice, and between the items of one part.
inline constexpr const char *dataSeparator = "<:>", *dataSubSeparator = "|<>|";

struct Talk
{
    int64_t number = 0; // the sender's own, which rises
    std::string text;
    std::string toName, toDisplayName; // of a private line
};
std::string Write(const Talk& talk);
/// Absent where it is something else, or was cut on its way.
std::optional<Talk> ReadTalk(const std::string& line);
/// A long text in parts of so many bytes at most, cut between words or at least between characters.
std::vector<std::string> Cut(std::string text, size_t mostBytes);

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
    std::vector<std::string> fields; // without the last one, by which equal lines differ

    bool operator==(const Told&) const = default;

    /// Empty where there is none.
    const std::string& operator[](size_t field) const;
};
std::string Write(Notice notice, const std::vector<std::string>& fields = {});
std::optional<Told> ReadNotice(const std::string& line);

}
