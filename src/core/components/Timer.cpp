/*
 * Measures real time between two passes with a time stamp kept in the preferences, and hands the
 * seconds to the ITimer components of the same object. Since the stamp outlives the game, the
 * first pass after a start also covers the time in between.
 */
#include "core/components/Timer.h"

#include "core/components/ITimer.h"
#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void Timer::Describe(Fields& f) { MEMBERS(f, updateRate, timePrefsKey); }

void Timer::OnActivated()
{
    if (updateRate > 0.0f) StartRoutine(Run());
}

Routine Timer::Run()
{
    while (true) {
        double seconds = GetDeltaSeconds();
        // The components are collected before the first call, since an update may add or remove
        // some. The references are checked again below for the same reason.
        std::vector<Ref<Component>> components;
        for (const auto& component : Object().Components())
            if (dynamic_cast<ITimer*>(component.get())) components.emplace_back(component.get());
        for (const Ref<Component>& component : components)
            if (component) dynamic_cast<ITimer&>(*component).TimelyUpdate(seconds);
        co_await Seconds(updateRate);
    }
}

double Timer::GetDeltaSeconds()
{
    // The current time is stored in whole seconds. The fraction that is cut off isn't lost: the next call measures it.
    DateTime now =
        DateTime::FromTicks(DateTime::UtcNow().Ticks() / TimeSpan::ticksPerSecond * TimeSpan::ticksPerSecond);
    // A missing or unreadable stamp counts as now, which gives 0 seconds. Timers with the same key
    // share one stamp, so each that needs the full time must have its own key.
    DateTime last = DateTime::Parse(Preferences::GetText(timePrefsKey)).value_or(now);
    Preferences::SetText(timePrefsKey, now.ToText());
    return std::max((now - last).TotalSeconds(), 0.0);
}
