// A condition that a player must meet: "top;<=;10" asks for rank 10 or better, "score;>=;2500" for points, "per;<=;5"
// for a place among the best 5 percent, "ps.wins;>=;3" for a number in the player's profile. An exclamation mark joins
// several conditions.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Json;

/// What is known of a player. Conditions about anything else are ignored.
struct EventStanding
{
    double rank = -1.0;
    double score = -1.0;
    int64_t totalEntries = -1;
    const Json* profile = nullptr; // the player's ProfileScores as JSON
    // targets of the player's alliance by id, and whether each is reached
    const std::map<std::string, bool>* targets = nullptr;

    /// The player's rank in percent: 15 for rank 15 of 100.
    double TopPercent() const;
};

struct RwdCondition
{
    enum class eOperator : int
    {
        none = -1,
        gt,
        gte,
        lt,
        lte,
        equ,
        range,
        max
    };

    // id of a common target for the alliance's members. If set, the condition is met once they have reached it, and the
    // members below don't count
    std::string coop_id;
    std::string field; // name of the player's value that is compared with the limit, such as "score"
    eOperator operation = eOperator::none;
    double limit = 0.0;
    double limit_min = 0.0, limit_max = 0.0; // smallest and largest value of a range; both belong to the range

    /// Reads a condition; absent if the text is none.
    static std::optional<RwdCondition> Parse(std::string_view text);
    /// Reads a list of conditions. Those on things that the game doesn't know are left out. Absent if one can't be
    /// read.
    static std::optional<std::vector<RwdCondition>> ParseList(std::string_view text);

    bool IsValid() const;
    bool IsTopRanking() const { return field == "top"; }
    bool IsTopPercent() const { return field == "per"; }
    bool IsScoreRanking() const { return field == "score"; }
    bool IsProfileScoreBased() const { return field.starts_with("ps."); }
    bool IsEligible(double value) const;
    /// Whether the player meets the condition; absent if the value in question isn't known.
    std::optional<bool> IsEligible(const EventStanding& player) const;

    /// Whether at least one condition could be checked, and none failed.
    static bool AreMet(const std::vector<RwdCondition>& conditions, const EventStanding& player);
};
