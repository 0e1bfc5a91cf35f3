// Something seen that stays as a step has set it, such as the light, and that no state of the fight knows. After steps
// have run again, it is as they say: what only a wrong guess had set gives way to what was there before.
#pragma once

#include "determinism/run/DeterminismMode.h"

#include <optional>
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
    /// Once after all steps since that frame have run again: what holds now; none where nothing was ever set.
    std::optional<Value> TakeBackUndone(int sinceFrame)
    {
        std::erase_if(m_told, [=](const Told& told) { return !told.isAgain && told.frame >= sinceFrame; });
        for (Told& told : m_told) told.isAgain = false;
        return m_told.empty() ? std::nullopt : std::optional(m_told.back().value);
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
