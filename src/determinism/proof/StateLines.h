// Compares what two DeterminismStateWalkers wrote down. Lines of a figure's pose can be left out, or be allowed tiny
// differences.
#pragma once

#include "determinism/snapshot/FightStateWriter.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace StateLines {

using Lines = std::vector<std::string>;

/// Returns a line's path, and its value, which follows the first "=".
std::pair<std::string_view, std::string_view> Split(std::string_view line);

/// The first difference as "p1.stun=0.5/3f000000|0/00000000"; absent if the lines are equal.
std::optional<std::string> FirstDiff(const Lines& first, const Lines& second);
/// Returns the first difference between the values from which the hashes of two frames were made.
std::optional<std::string> FirstDiff(const std::vector<FightStateWriter::Field>& first,
                                     const std::vector<FightStateWriter::Field>& second);

/// Whether the line describes a fighter's animator, or the pose of their figure.
bool IsAnimatorLine(std::string_view line);
/// Whether the line is a value that the baked motion tables replace.
bool IsTableAsideLine(std::string_view line);
Lines Without(bool (*isLeftOut)(std::string_view line), const Lines& lines);
/// Counts the lines for which `isCounted` is true and that differ from the line at the same index of the other list.
int CountDiffering(bool (*isCounted)(std::string_view line), const Lines& first, const Lines& second);

struct Tolerance
{
    static constexpr double Most = 0.0001; // largest tolerated difference of a number in a bone's position or rotation

    int lines = 0;
    double maxPos = 0.0;
    double maxRot = 0.0;
};
/// Returns the largest differences if only bones differ, and none by more than is tolerated; absent otherwise.
std::optional<Tolerance> BonesOnlyWithinTolerance(const Lines& first, const Lines& second);

/// Writes the lines to a file in the folder of the determinism layer.
[[nodiscard]] bool Save(const std::string& fileName, const Lines& lines);

}
