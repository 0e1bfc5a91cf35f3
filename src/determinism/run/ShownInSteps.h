// Something visible that the fight's steps set and that then stays, such as the light, but that isn't part of the
// fight's state. Steps run again if the other player's inputs were guessed wrongly. Afterwards, the player sees the
// value that the repeated steps have set; a value that was only set because of the wrong guess disappears.
#pragma once

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Event.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// Events about steps that run again: OnBeginEvent is raised before the first of them, with its number, and OnEndEvent
/// after the last one.
struct StepsAgain
{
    [[clang::no_destroy]] static inline constinit Event<int> OnBeginEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnEndEvent;
};

template <class Value> class ShownInSteps
{
public:
    /// `show` displays the current value.
    explicit ShownInSteps(std::function<void()> show) : m_show(std::move(show)) {}

    /// Shows the value at once. While steps run again, only the last value is shown, and only if it differs.
    void Set(Value value)
    {
        constexpr size_t most = 16; // so many earlier values are kept; the steps that may run again never set more
        if (m_told.size() == most) m_told.erase(m_told.begin());
        m_told.push_back({std::move(value), DeterminismMode::FixedFrame});
        if (!DeterminismMode::IsResimulating()) m_show();
    }
    /// Called when what was shown has disappeared by itself: forgets the value.
    void Clear() { m_told.clear(); }

    Value Now() const { return Last().value; }
    /// Returns how many seconds ago the value was set, by the fight's steps.
    float Age() const { return static_cast<float>(DeterminismMode::FixedFrame - Last().frame) * Time::FixedDelta(); }
    /// Whether the value is only a guess: it was set in a step that is now run again, and hasn't been set there yet.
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
    void ShowFinal()
    {
        const Told last = Last();
        if (last.value != m_before.value || IsRecent(last) != IsRecent(m_before)) m_show();
    }

    std::function<void()> m_show;
    std::vector<Told> m_told;
    Told m_before;   // the value that was shown before the steps ran again
    int m_since = 0; // the first step that runs again
    Connection m_begins = StepsAgain::OnBeginEvent.Connect([this](int since) { GoBack(since); });
    Connection m_ends = StepsAgain::OnEndEvent.Connect([this] { ShowFinal(); });
};
