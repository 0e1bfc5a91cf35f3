// Something seen that stays as a step has set it, such as the light or an effect, and that no state of the fight knows.
// After steps have run again, it is as they say: what only a wrong guess had set gives way to what was there before.
#pragma once

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Event.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// Whoever runs steps again raises them: before the first one, with its frame, and after the last one.
struct StepsAgain
{
    [[clang::no_destroy]] static inline constinit Event<int> OnBeginEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnEndEvent;
};

template <class Value> class ShownInSteps
{
public:
    /// The function shows what there is now.
    explicit ShownInSteps(std::function<void()> show) : m_show(std::move(show)) {}

    /// Shown at once; of what steps set that run again, only the last, and only where it isn't there already.
    void Set(Value value)
    {
        constexpr size_t most = 16; // more than the steps of a guess ever set
        if (m_told.size() == most) m_told.erase(m_told.begin());
        m_told.push_back({std::move(value), DeterminismMode::FixedFrame});
        if (!DeterminismMode::IsResimulating()) m_show();
    }
    /// It has gone by itself.
    void Clear() { m_told.clear(); }

    Value Now() const { return Last().value; }
    /// Since it was set, by steps.
    float Age() const { return static_cast<float>(DeterminismMode::FixedFrame - Last().frame) * Time::FixedDelta(); }
    /// While steps run again: it was there after them the last time, and they have set nothing yet.
    bool IsGuess(const Value& value) const
    {
        return IsRecent(m_before) && !IsRecent(Last()) && m_before.value == value;
    }

private:
    struct Told
    {
        Value value{};
        int frame = -1;
    };
    Told Last() const { return m_told.empty() ? Told() : m_told.back(); }
    bool IsRecent(const Told& told) const { return told.frame >= m_since; }
    void GoBack(int since)
    {
        m_since = since;
        m_before = Last();
        std::erase_if(m_told, [this](const Told& told) { return IsRecent(told); });
    }
    void PutRight()
    {
        const Told last = Last();
        if (last.value != m_before.value || IsRecent(last) != IsRecent(m_before)) m_show();
    }

    std::function<void()> m_show;
    std::vector<Told> m_told;
    Told m_before;   // steps ran again
    int m_since = 0; // the first of them
    Connection m_begins = StepsAgain::OnBeginEvent.Connect([this](int since) { GoBack(since); });
    Connection m_ends = StepsAgain::OnEndEvent.Connect([this] { PutRight(); });
};
