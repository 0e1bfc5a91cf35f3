// Something seen that stays as a step has set it, such as the light, and that no state of the fight knows. After steps
// have run again, it is as they say: what only a wrong guess had set gives way to what was there before.
#pragma once

#include "determinism/run/DeterminismMode.h"
#include "engine/scene/Time.h"

#include <utility>
#include <vector>

template <class Value> class ShownInSteps
{
public:
    void Set(Value value)
    {
        constexpr size_t most = 16; // more than the steps of a guess ever set
        if (m_told.size() == most) m_told.erase(m_told.begin());
        m_told.push_back({std::move(value), DeterminismMode::FixedFrame, DeterminismMode::IsResimulating()});
    }
    /// Null where nothing was ever set.
    const Value* Last() const { return m_told.empty() ? nullptr : &m_told.back().value; }
    /// Since that one was set, by steps.
    float Age() const
    {
        return m_told.empty()
                   ? 0.0f
                   : static_cast<float>(DeterminismMode::FixedFrame - m_told.back().frame) * Time::FixedDelta();
    }
    /// Once after all steps since that frame have run again: whether the last one was only a wrong guess, and has gone.
    bool TakeIsUndone(int sinceFrame)
    {
        const auto isUndone = [=](const Told& told) { return !told.isAgain && told.frame >= sinceFrame; };
        const bool wasGuess = !m_told.empty() && isUndone(m_told.back());
        std::erase_if(m_told, isUndone);
        for (Told& told : m_told) told.isAgain = false;
        return wasGuess;
    }

private:
    struct Told
    {
        Value value;
        int frame;
        bool isAgain; // by a step that ran again
    };
    std::vector<Told> m_told;
};
