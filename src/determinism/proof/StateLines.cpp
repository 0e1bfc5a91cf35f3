/*
 * Compares two lists of "path=value" lines, or two lists of state fields, index by index. Both
 * lists must be in the same order, since a line that only one of them has shifts all lines after
 * it. Where closeness matters, the numbers are rebuilt from the hexadecimal bits in the value, not
 * from the decimal text beside them. Split is the base of the line comparisons that look at path
 * and value separately.
 */
#include "determinism/proof/StateLines.h"

#include "determinism/run/DeterminismArming.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>

std::pair<std::string_view, std::string_view> StateLines::Split(std::string_view line)
{
    // Without "=", find returns npos, which becomes the line's length: the whole line is the path
    // and the value is empty. The second min is needed because substr throws if it starts beyond
    // the end. For "a=1", `equals` is 1 and the value starts at 2.
    const size_t equals = std::min(line.find('='), line.size());
    return {line.substr(0, equals), line.substr(std::min(equals + 1, line.size()))};
}

static std::string Joined(std::string_view name, std::string_view first, std::string_view second)
{
    return std::string(name).append(first).append("|").append(second);
}

std::optional<std::string> StateLines::FirstDiff(const Lines& first, const Lines& second)
{
    const auto [one, other] = std::ranges::mismatch(first, second);
    if (one == first.end() && other == second.end()) return std::nullopt;
    // mismatch stops where the shorter list ends, so here all lines before that point were equal
    // and only the lengths tell the lists apart.
    if (one == first.end() || other == second.end())
        return Joined("lineCount ", std::to_string(first.size()), std::to_string(second.size()));
    const auto [path, value] = Split(*one);
    const auto [otherPath, otherValue] = Split(*other);
    if (path == otherPath) return Joined(std::string(path) + "=", value, otherValue);
    // The paths differ, so the lists describe different things at this index. Both whole lines are
    // returned, with the index counted from 0.
    return "line#" + std::to_string(one - first.begin()) + " " + *one + " | " + *other;
}

std::optional<std::string> StateLines::FirstDiff(const std::vector<FightStateWriter::Field>& first,
                                                 const std::vector<FightStateWriter::Field>& second)
{
    for (size_t i = 0; i < std::min(first.size(), second.size()); ++i) {
        // The name is compared first, since the bits of two different fields say nothing about
        // each other.
        if (first[i].Name != second[i].Name)
            return Joined("field#" + std::to_string(i) + " ", first[i].Name, second[i].Name);
        if (first[i].Bits != second[i].Bits)
            return Joined(first[i].Name + "=", first[i].Display(), second[i].Display());
    }
    // Unlike the overload for lines, this one returns a text even for equal lists, so a present
    // result doesn't prove that a field differs. It fits callers that already know the hashes to
    // be unequal.
    if (first.size() == second.size()) return "no field differs (hash only)";
    return Joined("fieldCount ", std::to_string(first.size()), std::to_string(second.size()));
}

// --- Lines of a pose

static bool Has(std::string_view line, std::string_view part) { return line.find(part) != std::string_view::npos; }

bool StateLines::IsAnimatorLine(std::string_view line) { return Has(line, ".bone[") || Has(line, ".animator."); }
bool StateLines::IsTableAsideLine(std::string_view line)
{
    return Has(line, ".bone[") || Has(line, ".animator.figure.m_delta");
}

StateLines::Lines StateLines::Without(bool (*isLeftOut)(std::string_view line), const Lines& lines)
{
    Lines rest;
    std::ranges::copy_if(lines, std::back_inserter(rest), [&](const std::string& line) { return !isLeftOut(line); });
    return rest;
}

int StateLines::CountDiffering(bool (*isCounted)(std::string_view line), const Lines& first, const Lines& second)
{
    int count = 0;
    // Lines beyond the end of the shorter list aren't counted, and `isCounted` sees only the line
    // of the first list.
    for (size_t i = 0; i < std::min(first.size(), second.size()); ++i)
        count += first[i] != second[i] && isCounted(first[i]);
    return count;
}

/// Reads the number from the bits after the slash in "1.5/3fc00000".
static std::optional<float> FromBits(std::string_view scalar)
{
    uint32_t bits = 0;
    const size_t slash = scalar.find('/');
    if (slash == std::string_view::npos) return std::nullopt;
    const char* end = scalar.data() + scalar.size();
    const auto [read, error] = std::from_chars(scalar.data() + slash + 1, end, bits, 16);
    // The digits must reach up to the end: "1.5/3fc0x" is refused, and so are more digits than 32
    // bits can hold.
    return error == std::errc() && read == end ? std::optional(std::bit_cast<float>(bits)) : std::nullopt;
}

/// Returns the largest difference between the numbers of two lines; absent if they can't be compared.
static std::optional<double> Distance(const std::string& line, const std::string& other)
{
    const auto [path, value] = StateLines::Split(line);
    const auto [otherPath, otherValue] = StateLines::Split(other);
    const std::vector<std::string> parts = Text::Split(value, ","), otherParts = Text::Split(otherValue, ",");
    if (path != otherPath || parts.size() != otherParts.size()) return std::nullopt;
    double most = 0.0;
    for (size_t i = 0; i < parts.size(); ++i) {
        const std::optional<float> a = FromBits(parts[i]), b = FromBits(otherParts[i]);
        if (!a || !b) return std::nullopt;
        const double distance = std::abs(static_cast<double>(*a) - static_cast<double>(*b));
        // std::max would keep the old value when compared with NaN, so the difference would go
        // unnoticed. Infinity minus infinity also ends here.
        if (std::isnan(distance)) return std::nullopt;
        // For "x=1/3f800000,2/40000000" and "x=1/3f800000,2.5/40200000" the distances are 0 and
        // 0.5, so 0.5 is returned.
        most = std::max(most, distance);
    }
    return most;
}

std::optional<StateLines::Tolerance> StateLines::BonesOnlyWithinTolerance(const Lines& first, const Lines& second)
{
    if (first.size() != second.size()) return std::nullopt;
    Tolerance result;
    for (size_t i = 0; i < first.size(); ++i) {
        // Equal lines are passed over before any parsing, so they may hold text that isn't a
        // number.
        if (first[i] == second[i]) continue;
        const std::optional<double> distance =
            IsTableAsideLine(first[i]) ? Distance(first[i], second[i]) : std::nullopt;
        // One changed line that isn't about a bone, can't be parsed or lies too far apart makes
        // the whole result absent, whatever was gathered before.
        if (!distance || *distance > Tolerance::Most) return std::nullopt;
        const bool isPosition = Has(first[i], ".pos=") || Has(first[i], "Position=");
        double& most = isPosition ? result.maxPos : result.maxRot;
        most = std::max(most, *distance);
        ++result.lines;
    }
    // Lists without any difference also give an absent result, so a caller must tell equal lists
    // from badly differing ones in another way.
    return result.lines > 0 ? std::optional(result) : std::nullopt;
}

bool StateLines::Save(const std::string& fileName, const Lines& lines)
{
    return Files::Write(DeterminismArming::PathFor(fileName), lines.empty() ? "" : Text::Join(lines, "\n") + "\n");
}
