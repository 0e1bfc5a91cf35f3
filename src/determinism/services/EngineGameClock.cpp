#include "determinism/services/EngineGameClock.h"

#include "engine/scene/Time.h"

float EngineGameClock::DeltaTime() const { return Time::Delta(); }
float EngineGameClock::FixedDeltaTime() const { return Time::FixedDelta(); }
float EngineGameClock::Time() const { return static_cast<float>(Time::Now()); }
float EngineGameClock::RealtimeSinceStartup() const { return static_cast<float>(Time::RealSinceStart()); }
float EngineGameClock::UnscaledTime() const { return static_cast<float>(Time::UnscaledNow()); }
float EngineGameClock::TimeSinceLevelLoad() const { return static_cast<float>(Time::SinceSceneLoad()); }
