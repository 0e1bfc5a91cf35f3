/*
 * Reads the logs of two runs and finds the first step at which they differ. Parse sorts a log's
 * lines into hashes of single steps, dumps of the whole state and details of the run. Compare then
 * lines the runs up by steps counted from the start of the round, so their absolute step numbers
 * may differ. The hashes tell when the runs part, the dumps tell in which values, and Summary puts
 * the result into words.
 */
#include "determinism/proof/DeterminismLogComparer.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <charconv>

namespace {

using HashesByRel = std::map<int, RunLogData::HashLine>;

// The whole text must be a number: "ff" gives 255, while "ffg", "0xff", an empty text or a number
// beyond 64 bits give nothing.
std::optional<uint64_t> FromHex(std::string_view text)
{
    uint64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

/// Returns the rest of a line after `beginning`; absent if the line begins differently.
std::optional<std::string_view> After(std::string_view line, std::string_view beginning)
{
    return line.starts_with(beginning) ? std::optional(line.substr(beginning.size())) : std::nullopt;
}

std::optional<std::pair<std::string, std::string>> KeyAndValue(std::string_view text)
{
    const size_t equals = text.find('=');
    // Only the first equals sign splits: "a=b=c" gives "a" and "b=c". The value may be empty, the
    // key may not.
    if (equals == std::string_view::npos || equals == 0) return std::nullopt;
    return std::pair(std::string(text.substr(0, equals)), std::string(text.substr(equals + 1)));
}

/// Reads the hash of a step from a log's line. Returns false if a number is invalid.
bool ReadHash(std::string_view line, RunLogData& data)
{
    // "h 120 ff 37" is step 120 with the hash 255 and 37 draws.
    const std::vector<std::string> pieces = Text::Split(line, " ");
    // A line that is too short is passed over without an error; only a piece that should be a
    // number and isn't makes the log invalid.
    if (pieces.size() < 4) return true;
    const auto frame = Text::ToInt(pieces[1]);
    const auto hash = FromHex(pieces[2]);
    const auto draws = Text::ToInt64(pieces[3]);
    if (!frame || !hash || !draws) return false;
    data.Hashes.push_back({*frame, *hash, *draws});
    return true;
}

HashesByRel ByRelative(const RunLogData& data)
{
    HashesByRel hashes;
    // Steps before the round are left out. If a step occurs twice, its last line counts.
    for (const RunLogData::HashLine& line : data.Hashes)
        if (const int rel = data.RelativeOf(line.Frame); rel >= 0) hashes[rel] = line;
    return hashes;
}

using Dump = std::vector<std::pair<std::string, std::string>>;

std::vector<CompareResult::FieldDiff> Differences(const Dump& a, const Dump& b)
{
    // the last value of a repeated name counts: it comes first here, and later ones aren't added
    const std::map<std::string, std::string> others(b.rbegin(), b.rend());
    std::vector<CompareResult::FieldDiff> differences;
    // The result follows the order of `a`; names that only `b` has aren't listed.
    for (const auto& [field, value] : a) {
        auto other = others.find(field);
        if (other == others.end())
            differences.push_back({field, value, "<missing>"});
        else if (other->second != value)
            differences.push_back({field, value, other->second});
    }
    return differences;
}

/// Lists the values that differ between the two logs. Each log has the whole state only after some steps; this compares
/// the last such step before the runs differ, or else the first one after that.
void FillFieldDiffs(const RunLogData& a, const RunLogData& b, int targetRel, CompareResult& result)
{
    // Dumps are paired by their distance from the round's start: if the round began at 100 in `a`
    // and at 130 in `b`, dump 160 of `a` belongs to dump 190 of `b`.
    std::map<int, std::pair<const Dump*, const Dump*>> pairs;
    for (const auto& [frame, dump] : a.Dumps) {
        const int rel = a.RelativeOf(frame);
        auto other = b.Dumps.find(b.RoundBeganAt < 0 ? rel : rel + b.RoundBeganAt);
        if (rel >= 0 && other != b.Dumps.end()) pairs[rel] = {&dump, &other->second};
    }
    // With pairs at 0, 60 and 120 and a target of 75, `after` is the pair at 120, and the one
    // before it is 60. A pair exactly at the target counts as the earlier one.
    auto after = pairs.upper_bound(targetRel);
    if (after != pairs.begin()) {
        const auto& [rel, dumps] = *std::prev(after);
        result.DiffDumpRel = rel;
        result.FieldDiffs = Differences(*dumps.first, *dumps.second);
    }
    // The earlier dumps may agree, since the runs can part after them; then the next pair is
    // tried.
    if (!result.FieldDiffs.empty() || after == pairs.end()) return;
    result.FieldDiffs = Differences(*after->second.first, *after->second.second);
    // If there are no differences here either, DiffDumpRel keeps the earlier step.
    if (!result.FieldDiffs.empty()) result.DiffDumpRel = after->first;
}

CompareResult& RefuseToCompare(CompareResult& result, CompareVerdict verdict, std::string why)
{
    result.Verdict = verdict;
    result.Note = std::move(why);
    return result;
}

std::string DivergenceText(const CompareResult& result, float fixedDeltaTime)
{
    // This text stays if the hashes agree and only the numbers of draws differ.
    std::string text = "draw-count divergence without a hash divergence";
    if (result.FirstDivergentRel >= 0)
        text = Text::Format("first divergence at R+{0} ({1:0.00} s)", result.FirstDivergentRel,
                            static_cast<float>(result.FirstDivergentRel) * fixedDeltaTime);
    if (result.FirstRngDivergentRel >= 0)
        text += Text::Format("; rngDraws first differ at R+{0}", result.FirstRngDivergentRel);
    if (result.FieldDiffs.empty()) return text + "; no dump pair available to name fields (lower dumpEvery)";

    constexpr size_t shown = 12;
    std::vector<std::string> fields;
    for (const CompareResult::FieldDiff& diff : result.FieldDiffs)
        if (fields.size() < shown) fields.push_back(diff.field + " " + diff.a + " vs " + diff.b);
    text += Text::Format("; fields (dump R+{0}): ", result.DiffDumpRel) + Text::Join(fields, ", ");
    // With 15 differences, 12 are written out and ", +3 more" follows.
    if (result.FieldDiffs.size() > shown) text += Text::Format(", +{0} more", result.FieldDiffs.size() - shown);
    return text;
}

}

bool RunLogData::IsLockstep() const
{
    auto mode = Header.find("mode");
    return mode != Header.end() && Text::EqualsIgnoringCase(mode->second, "lockstep");
}

Result<RunLogData> DeterminismLogComparer::ParseFile(const std::string& path)
{
    Result<std::string> text = Files::Read(path);
    if (!text) return text.Why();
    Result<RunLogData> run = Parse(*text);
    return run ? std::move(run) : Failure{path + ": " + run.Error()};
}

Result<RunLogData> DeterminismLogComparer::Parse(std::string_view text)
{
    RunLogData data;
    // While this is set, each line belongs to the dump until a line with just a dot, even if it
    // starts like another kind of line. The pointer stays valid because a std::map doesn't move
    // its elements.
    Dump* dump = nullptr; // the whole state that is being read
    for (const std::string& line : Text::Lines(text)) {
        ++data.Lines;
        const Failure malformed{Text::Format("no number where one belongs, line {0}: {1}", data.Lines, line)};
        if (dump) {
            if (line == ".")
                dump = nullptr;
            else if (auto field = KeyAndValue(line))
                dump->push_back(std::move(*field));
        } else if (line.starts_with("h ")) {
            if (!ReadHash(line, data)) return malformed;
        } else if (auto dumped = After(line, "d ")) {
            const auto frame = Text::ToInt(*dumped);
            if (!frame) return malformed;
            // A second dump of the same step replaces the first.
            dump = &(data.Dumps[*frame] = {});
        } else if (auto header = After(line, "# det ")) {
            // Pieces without an equals sign are ignored, and a repeated key keeps its last value.
            for (const std::string& piece : Text::Split(*header, " "))
                if (auto value = KeyAndValue(piece)) data.Header[value->first] = value->second;
        } else if (auto began = After(line, "# roundBeganAt=")) {
            const auto frame = Text::ToInt(*began);
            if (!frame) return malformed;
            data.RoundBeganAt = *frame;
        } else if (line.starts_with("# disabled")) {
            data.Disabled = true;
            data.DisabledReason = line;
        } else if (line.starts_with("# end")) {
            data.HasFooter = true;
        }
    }
    return data;
}

CompareResult DeterminismLogComparer::Compare(const RunLogData& a, const RunLogData& b)
{
    CompareResult result;
    result.RoundA = a.RoundBeganAt;
    result.RoundB = b.RoundBeganAt;
    // This comes before the check of the rounds, so a disabled run gives NoVerdict even if its
    // round never began.
    for (const auto& [name, data] : {std::pair("A", &a), std::pair("B", &b)})
        if (data->Disabled)
            return RefuseToCompare(result, CompareVerdict::NoVerdict,
                                   Text::Format("a run was disabled ({0}): ", name) + data->DisabledReason);
    for (const auto& [name, data] : {std::pair("A", &a), std::pair("B", &b)})
        if (data->RoundBeganAt < 0)
            return RefuseToCompare(result, CompareVerdict::NoOverlap, Text::Format("round never began in {0}", name));

    const HashesByRel hashesA = ByRelative(a), hashesB = ByRelative(b);
    if (hashesA.empty() || hashesB.empty())
        return RefuseToCompare(result, CompareVerdict::NoOverlap, "no frames at or after round start in both runs");
    // In matches between two devices, the comparison begins at the round's second step, since the devices' states still
    // differ in the first one.
    const int first = a.IsLockstep() && b.IsLockstep() ? 1 : 0;
    // The map is sorted, so the first difference met is the earliest. Steps that only one run has
    // are passed over and not counted.
    for (const auto& [rel, lineA] : hashesA) {
        auto lineB = hashesB.find(rel);
        if (rel < first || lineB == hashesB.end()) continue;
        ++result.FramesCompared;
        // The draws are compared before the hash, so a difference at the very step where the
        // hashes part is noted too.
        if (result.FirstRngDivergentRel < 0 && lineA.Rng != lineB->second.Rng) result.FirstRngDivergentRel = rel;
        if (lineA.Hash == lineB->second.Hash) continue;
        result.FirstDivergentRel = rel;
        // Nothing after the first differing hash is compared, so FramesCompared ends with that
        // step.
        break;
    }
    if (result.FramesCompared == 0) return RefuseToCompare(result, CompareVerdict::NoOverlap, "no overlapping frames");
    if (result.FirstDivergentRel < 0 && result.FirstRngDivergentRel < 0) return result;

    result.Verdict = CompareVerdict::Divergent;
    // The step at which the draws differ is the target only if no hash differs.
    FillFieldDiffs(a, b, result.FirstDivergentRel >= 0 ? result.FirstDivergentRel : result.FirstRngDivergentRel,
                   result);
    return result;
}

std::string CompareResult::Summary(float fixedDeltaTime) const
{
    std::string text;
    switch (Verdict) {
    case CompareVerdict::Identical:
        // 600 frames with a step of 0.02 s are shown as 12.0 s.
        text = Text::Format("identical over {0} frames ({1:0.0} s) from round start", FramesCompared,
                            static_cast<float>(FramesCompared) * fixedDeltaTime);
        break;
    case CompareVerdict::Divergent:
        text = DivergenceText(*this, fixedDeltaTime);
        break;
    case CompareVerdict::NoOverlap:
        text = "no comparable frames: " + Note;
        break;
    case CompareVerdict::NoVerdict:
        text = "NO VERDICT: " + Note;
        break;
    }
    text += Text::Format(" | R_A={0} R_B={1}", RoundA, RoundB);
    // Rounds that began at 100 in A and 130 in B give 30; the number is negative if B's began
    // earlier.
    if (RoundA >= 0 && RoundB >= 0) text += Text::Format(" (pre-round length differs by {0} frames)", RoundB - RoundA);
    return text;
}
