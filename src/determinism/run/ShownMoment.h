// When something was shown that no state of the fight knows, such as an effect. After steps have run again it is taken
// away, unless one of them has shown it, too.
#pragma once

#include "determinism/run/DeterminismMode.h"

#include <utility>

class ShownMoment
{
public:
    /// Also where a step that runs again would have shown it once more.
    void Note()
    {
        m_frame = DeterminismMode::FixedFrame;
        m_isRepeated = DeterminismMode::IsResimulating();
    }
    /// Once after all steps since that frame have run again.
    bool TakeIsUndone(int sinceFrame) { return !std::exchange(m_isRepeated, false) && m_frame >= sinceFrame; }

private:
    int m_frame = -1;
    bool m_isRepeated = false;
};
