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

/// Returns the first difference, such as "p1.stun=0.5/3f000000|0/00000000"; absent if all lines are equal.
std::optional<std::string> FirstDiff(const Lines& first, const Lines& second);
/// Returns the first value in which two states of the fight differ. The states' hashes are made from these values.
std::optional<std::string> FirstDiff(const std::vector<FightStateWriter::Field>& first,
                                     const std::vector<FightStateWriter::Field>& second);

/// Whether the line describes a fighter's animator, or the pose of the fighter's figure.
bool IsAnimatorLine(std::string_view line);
/// Whether the fight ignores this value because it reads the motion of clips from tables (see MotionTable).
bool IsTableAsideLine(std::string_view line);
Lines Without(bool (*isLeftOut)(std::string_view line), const Lines& lines);
/// Compares the lines with the same index in both lists. Returns how many differ, of those for which `isCounted` is
/// true.
int CountDiffering(bool (*isCounted)(std::string_view line), const Lines& first, const Lines& second);

struct Tolerance
{
    // a difference of a bone's position or rotation up to this number doesn't count as an error
    static constexpr double Most = 0.0001;

    int lines = 0;
    double maxPos = 0.0;
    double maxRot = 0.0;
};
/// If only bones differ, and none by more than Tolerance::Most, returns the largest differences. Absent otherwise.
std::optional<Tolerance> BonesOnlyWithinTolerance(const Lines& first, const Lines& second);

/// Writes the lines to a file in the data folder.
[[nodiscard]] bool Save(const std::string& fileName, const Lines& lines);

}
