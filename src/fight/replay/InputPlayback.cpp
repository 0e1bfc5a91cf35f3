#include "fight/replay/InputPlayback.h"

#include "engine/base/Fields.h"

#include <algorithm>

InputPlayback::InputPlayback(const InputRecording& recording, int player) : m_tracks(recording.RefsFor(player).size())
{
    for (const InputEdge& edge : recording.Edges())
        if (edge.Player == player && edge.RefIndex >= 0 && edge.RefIndex < RefCount())
            m_tracks[static_cast<size_t>(edge.RefIndex)].edges.push_back(edge);
    for (Track& track : m_tracks) std::ranges::stable_sort(track.edges, {}, &InputEdge::Frame);
}

std::optional<InputEvents> InputPlayback::StateAt(int refIndex, int frame)
{
    if (refIndex < 0 || refIndex >= RefCount()) return std::nullopt;
    Track& track = m_tracks[static_cast<size_t>(refIndex)];
    // starts from the first change again if the fight was rewound
    if (track.cursor > 0 && track.edges[track.cursor - 1].Frame > frame) track.cursor = 0;
    while (track.cursor < track.edges.size() && track.edges[track.cursor].Frame <= frame) ++track.cursor;
    if (track.cursor == 0) return std::nullopt;

    const InputEdge& edge = track.edges[track.cursor - 1];
    InputEvents state(edge.Axis, edge.AxisRaw);
    state.button = edge.Button;
    return state;
}

// Saves nothing of the tracks: the recorded input never changes, and the cursors in it are corrected automatically.
void InputPlayback::Describe(Fields& f) { SKIPPED(f, m_tracks); }
