/*
 * Turns a recording into text and back. Save writes the magic line, the header values and then one
 * line for each input, change and decision; the first word of a line names its kind. Load goes
 * through the lines in turn, lets Pieces cut each one into fields, and picks the reader by that
 * first word. It ends with a Failure at the first line it can't read, so a caller gets a whole
 * recording or none. The order of the fields in Save must match the indexes used for reading.
 */
#include "determinism/proof/InputRecording.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <span>

namespace {

// ReadRef makes a list as long as the index in the file demands, so without this limit one damaged
// line could ask for a huge amount of memory.
constexpr int maxInputs = 1024; // most inputs that a player may have in a recording; a fighter has some eighty

bool IsPlayer(int player) { return player == 1 || player == 2; }

size_t IndexOf(int player)
{
    // Numbers from a file are checked with IsPlayer before they get here, so that a bad file leads
    // to a Failure and not to this assertion.
    ASSERT(IsPlayer(player), "player must be 1 or 2");
    return static_cast<size_t>(player - 1);
}

/// The fields of one line of the file, without the first one, which names the kind of record.
class Pieces
{
public:
    explicit Pieces(const std::string& line) : m_pieces(Text::Split(line, " ")) {}

    // Load skips blank lines before it makes Pieces, so there is a first piece to return.
    const std::string& Kind() const { return m_pieces[0]; }
    // Index 0 is the kind, so the values of a record begin at 1. In "ref 2 4 Button Kick", index 1
    // is the player and index 2 the input's number.
    bool Read(size_t index, int& value) const { return Take(index, &Text::ToInt, value); }
    bool Read(size_t index, float& value) const { return Take(index, &Text::ToFloat, value); }
    bool Read(size_t index, std::string& value) const
    {
        if (index >= m_pieces.size()) return false;
        value = m_pieces[index];
        return true;
    }
    /// Returns the fields from `index` on as one text, since a name may contain blanks.
    std::string Rest(size_t index) const
    {
        return index < m_pieces.size() ? Text::Join(std::span(m_pieces).subspan(index), " ") : std::string();
    }

private:
    // If the field is absent or can't be parsed, `value` keeps what it had.
    template <class T> bool Take(size_t index, std::optional<T> (*parse)(std::string_view), T& value) const
    {
        const std::optional<T> parsed = index < m_pieces.size() ? parse(m_pieces[index]) : std::nullopt;
        if (parsed) value = *parsed;
        return parsed.has_value();
    }

    std::vector<std::string> m_pieces;
};

bool ReadRef(const Pieces& pieces, std::array<std::vector<InputRef>, 2>& allRefs)
{
    int player = 0, index = 0;
    InputRef ref;
    if (!pieces.Read(1, player) || !pieces.Read(2, index) || !pieces.Read(3, ref.Type)) return false;
    if (!IsPlayer(player) || index < 0 || index >= maxInputs) return false;
    ref.Name = pieces.Rest(4);

    std::vector<InputRef>& refs = allRefs[IndexOf(player)];
    // The lines may come in any order. If index 4 comes first, the list gets 5 entries, and 0 to 3
    // stay empty until their own lines come. A later index 2 leaves the size at 5, since std::max
    // keeps the list from shrinking.
    refs.resize(std::max(refs.size(), static_cast<size_t>(index) + 1));
    refs[static_cast<size_t>(index)] = std::move(ref);
    return true;
}

bool ReadEdge(const Pieces& pieces, InputEdge& edge)
{
    // Save writes the button as 1 or 0. Any text but "1" is read as released.
    std::string button;
    const bool isWhole = pieces.Read(1, edge.Frame) && pieces.Read(2, edge.Player) && pieces.Read(3, edge.RefIndex) &&
                         pieces.Read(4, button) && pieces.Read(5, edge.Axis) && pieces.Read(6, edge.AxisRaw);
    edge.Button = button == "1";
    return isWhole;
}

}

void Decision::Describe(Fields& f) { MEMBERS(f, Frame, Player, Kind, A, B, C); }
void InputEdge::Describe(Fields& f) { MEMBERS(f, Frame, Player, RefIndex, Button, Axis, AxisRaw); }

const std::vector<InputRef>& InputRecording::RefsFor(int player) const { return m_refs[IndexOf(player)]; }

void InputRecording::SetRefs(int player, std::vector<InputRef> refs) { m_refs[IndexOf(player)] = std::move(refs); }

int InputRecording::LastFrame() const
{
    // Looks at every entry, because nothing here keeps the changes or decisions sorted by step.
    int last = -1;
    for (const InputEdge& edge : m_edges) last = std::max(last, edge.Frame);
    for (const Decision& decision : m_decisions) last = std::max(last, decision.Frame);
    return last;
}

int InputRecording::LastStep() const
{
    // In steps: if the last change came at step 300, the replay ends at step 1500.
    constexpr int longestEnd = 20 * 60;
    return EndedAt >= 0 ? EndedAt : LastFrame() + longestEnd;
}

std::string InputRecording::Save() const
{
    std::string text =
        fmt::format("{}\nfixedDt {}\nroundBeganAt {}\n", Magic, Text::Exact(FixedDeltaTime), RoundBeganAt);
    // The line is left out if the end isn't known, and Load then keeps the default of -1.
    if (EndedAt >= 0) text += fmt::format("endedAt {}\n", EndedAt);
    // The index is written because changes refer to their input by it. The name comes last, as it
    // may contain blanks; a type must not, or Load would take its second word for part of the
    // name.
    for (int player : {1, 2})
        for (size_t i = 0; i < RefsFor(player).size(); ++i)
            text += fmt::format("ref {} {} {} {}\n", player, i, RefsFor(player)[i].Type, RefsFor(player)[i].Name);
    for (const InputEdge& edge : m_edges)
        text += fmt::format("e {} {} {} {:d} {} {}\n", edge.Frame, edge.Player, edge.RefIndex, edge.Button,
                            Text::Exact(edge.Axis), Text::Exact(edge.AxisRaw));
    for (const Decision& made : m_decisions)
        text += fmt::format("d {} {} {} {} {} {}\n", made.Frame, made.Player, made.Kind, made.A, made.B, made.C);
    return text;
}

Result<InputRecording> InputRecording::Load(std::string_view text)
{
    const std::vector<std::string> lines = Text::Lines(text);
    if (lines.empty() || Text::Trim(lines[0]) != Magic)
        return Failure{"not a determinism input recording (bad magic): " + (lines.empty() ? "" : lines[0])};

    InputRecording recording;
    for (size_t i = 1; i < lines.size(); ++i) {
        // blanks at the line's end aren't removed, since an input without a name ends in blanks
        const std::string& line = lines[i];
        if (Text::Trim(line).empty()) continue;
        const Pieces pieces(line);
        bool isWhole = false;
        if (pieces.Kind() == "fixedDt") {
            isWhole = pieces.Read(1, recording.FixedDeltaTime);
        } else if (pieces.Kind() == "roundBeganAt") {
            isWhole = pieces.Read(1, recording.RoundBeganAt);
        } else if (pieces.Kind() == "endedAt") {
            isWhole = pieces.Read(1, recording.EndedAt);
        } else if (pieces.Kind() == "ref") {
            isWhole = ReadRef(pieces, recording.m_refs);
        } else if (pieces.Kind() == "e") {
            InputEdge edge;
            isWhole = ReadEdge(pieces, edge);
            // An incomplete change may be added here, but the check after the branches then drops
            // the whole recording.
            recording.AddEdge(edge);
        } else if (pieces.Kind() == "d") {
            Decision made;
            isWhole = pieces.Read(1, made.Frame) && pieces.Read(2, made.Player) && pieces.Read(3, made.Kind) &&
                      pieces.Read(4, made.A) && pieces.Read(5, made.B) && pieces.Read(6, made.C);
            recording.AddDecision(made);
        } else {
            return Failure{fmt::format("unknown record at line {}: {}", i + 1, line)};
        }
        if (!isWhole) return Failure{fmt::format("malformed record at line {}: {}", i + 1, line)};
    }
    return recording;
}
