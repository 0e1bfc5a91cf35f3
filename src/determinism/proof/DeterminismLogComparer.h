// Finds where two runs of one fight differ: the first step with another hash or another number of random numbers, and
// the values that differ there. For tools and tests.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A run's log, as read from its file.
struct RunLogData
{
    struct HashLine
    {
        int Frame = 0;
        uint64_t Hash = 0;
        int64_t Rng = 0;
    };
    std::map<std::string, std::string, std::less<>> Header;
    std::vector<HashLine> Hashes;
    // the fight's whole state after some steps, by the step's number
    std::map<int, std::vector<std::pair<std::string, std::string>>> Dumps;
    int RoundBeganAt = -1;
    bool Disabled = false;
    std::string DisabledReason;
    bool HasFooter = false;
    int Lines = 0;

    /// Returns the number of a step, counted from the round's first step; unchanged if the round hasn't begun.
    int RelativeOf(int frame) const { return RoundBeganAt < 0 ? frame : frame - RoundBeganAt; }
    bool IsLockstep() const;
};

enum class CompareVerdict : int
{
    Identical,
    Divergent,
    NoOverlap,
    NoVerdict
};

struct CompareResult
{
    struct FieldDiff
    {
        std::string field, a, b;
    };
    CompareVerdict Verdict = CompareVerdict::Identical;
    int FramesCompared = 0;
    // The first steps, counted from the round's start, in which the runs differ in their hashes, in the number of
    // random numbers, and in a recorded state; -1: there is none.
    int FirstDivergentRel = -1;
    int FirstRngDivergentRel = -1;
    int DiffDumpRel = -1;
    int RoundA = -1;
    int RoundB = -1;
    std::vector<FieldDiff> FieldDiffs;
    std::string Note; // why the runs couldn't be compared

    std::string Summary(float fixedDeltaTime) const;
};

namespace DeterminismLogComparer {

Result<RunLogData> ParseFile(const std::string& path);
Result<RunLogData> Parse(std::string_view text);
CompareResult Compare(const RunLogData& a, const RunLogData& b);

}
