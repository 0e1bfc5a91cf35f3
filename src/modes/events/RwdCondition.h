// What a player must have reached: "top;<=;10" asks for the tenth rank or a better one, "score;>=;2500" for points,
// "per;<=;5" for the best five of a hundred, "ps.wins;>=;3" for one of the numbers in his profile. An exclamation mark
// joins several.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Json;

/// What is known of a player. Conditions about anything else don't count for him.
struct EventStanding
{
    double rank = -1.0;
    double score = -1.0;
    int64_t totalEntries = -1;
    const Json* profile = nullptr;                        // his ProfileScores
    const std::map<std::string, bool>* targets = nullptr; // of his alliance, by their ids: which it has reached

    /// Among how many of a hundred he is: 15 for rank 15 of 100.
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

    std::string coop_id; // of a target that the alliance must have reached; nothing else counts then
    std::string field;   // what is looked at
    eOperator operation = eOperator::none;
    double limit = 0.0;
    double limit_min = 0.0, limit_max = 0.0; // of a range, both included

    /// Absent for a text that is none.
    static std::optional<RwdCondition> Parse(std::string_view text);
    /// Without those that ask for nothing that the game knows. Absent where one can't be read.
    static std::optional<std::vector<RwdCondition>> ParseList(std::string_view text);

    bool IsValid() const;
    bool IsTopRanking() const { return field == "top"; }
    bool IsTopPercent() const { return field == "per"; }
    bool IsScoreRanking() const { return field == "score"; }
    bool IsProfileScoreBased() const { return field.starts_with("ps."); }
    bool IsEligible(double value) const;
    /// Absent where nothing is known about it.
    std::optional<bool> IsEligible(const EventStanding& player) const;

    /// At least one of them could be checked, and none failed.
    static bool AreMet(const std::vector<RwdCondition>& conditions, const EventStanding& player);
};
