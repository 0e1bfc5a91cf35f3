// Records every change of both sides' inputs.
#pragma once

#include "determinism/proof/InputRecording.h"

#include <map>
#include <utility>

class InputRecorder
{
public:
    /// Records which inputs have changed in this fixed step. Called at its end.
    void Capture(int fixedFrame);
    InputRecording Finish(int roundBeganAt, float fixedDeltaTime) const;

private:
    int m_lastFrame = -1;
    std::vector<InputEdge> m_edges;    // recorded changes of inputs, each with the number of its fixed step
    std::vector<Decision> m_decisions; // recorded decisions, each with the number of its fixed step
    std::map<std::pair<int, int>, InputEdge> m_last; // the last recorded value of each input, by player and input
    std::array<std::vector<InputRef>, 2> m_refs;
};
