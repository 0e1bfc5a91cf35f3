// Finds where two runs of one fight differ: the first step with another hash or number of random draws, and the values
// that differ there. For tools and tests.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A log that was read from its file.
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
    std::map<int, std::vector<std::pair<std::string, std::string>>> Dumps; // dumps of the state, by frame
    int RoundBeganAt = -1;
    bool Disabled = false;
    std::string DisabledReason;
    bool HasFooter = false;
    int Lines = 0;

    /// The frame counted from the round's first one, if there was a round.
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
    // Frames from the round's start to the first step that differs.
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
