/*
 * Reads the engine's times and adds a fixed offset to each, which is zero unless the clock
 * continues from another one.
 */
#include "determinism/services/EngineGameClock.h"

#include "engine/scene/Time.h"

// If the earlier clock shows 12.5 s when the engine shows 100 s, the offset is -87.5, and one
// second later Time() returns 13.5.
EngineGameClock::EngineGameClock(const IGameClock& before)
    : _time(before.Time() - Time::Now()), _realtime(before.RealtimeSinceStartup() - Time::RealSinceStart()),
      _unscaled(before.UnscaledTime() - Time::UnscaledNow()),
      _levelLoad(before.TimeSinceLevelLoad() - Time::SinceSceneLoad())
{}

float EngineGameClock::DeltaTime() const { return Time::Delta(); }
float EngineGameClock::FixedDeltaTime() const { return Time::FixedDelta(); }
float EngineGameClock::Time() const { return static_cast<float>(Time::Now() + _time); }
float EngineGameClock::RealtimeSinceStartup() const { return static_cast<float>(Time::RealSinceStart() + _realtime); }
float EngineGameClock::UnscaledTime() const { return static_cast<float>(Time::UnscaledNow() + _unscaled); }
float EngineGameClock::TimeSinceLevelLoad() const { return static_cast<float>(Time::SinceSceneLoad() + _levelLoad); }
