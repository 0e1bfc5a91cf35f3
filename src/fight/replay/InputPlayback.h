// One player's side of a recording: the state of each input at any frame. Rewound with the fight.
#pragma once

#include "determinism/proof/InputRecording.h"
#include "engine/base/Heap.h"
#include "fight/hands/InputEventsBuffer.h"

#include <optional>

class InputPlayback : public HeapObject
{
public:
    InputPlayback(const InputRecording& recording, int player);

    /// Returns the input's state at that frame; absent before the input's first change.
    std::optional<InputEvents> StateAt(int refIndex, int frame);
    int RefCount() const { return static_cast<int>(m_tracks.size()); }

    void Describe(Fields& f) override;

private:
    struct Track
    {
        std::vector<InputEdge> edges; // changes of the input, in the order of their frames
        size_t cursor = 0;            // index of the first change after the frame that was requested last
    };
    std::vector<Track> m_tracks;
};
