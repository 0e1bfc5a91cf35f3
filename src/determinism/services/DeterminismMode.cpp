/*
 * Creates the services that a fight uses without a run, and answers the questions about runs as
 * for a fight that has none. The flag set through SetFightIsLive is the only answer here that can
 * change.
 */
#include "determinism/services/DeterminismMode.h"

#include "determinism/services/BootStreamScope.h"
#include "determinism/services/DefaultDeterminismPolicy.h"
#include "determinism/services/EngineDeferredScheduler.h"
#include "determinism/services/EngineDeterministicMath.h"
#include "determinism/services/EngineGameClock.h"
#include "determinism/services/EngineRandomSource.h"

// Created during static initialization, in no fixed order relative to other source files, so
// static initializers elsewhere can't count on these services.
std::shared_ptr<IRandomSource> DeterminismMode::Rng = std::make_shared<EngineRandomSource>();
std::shared_ptr<IGameClock> DeterminismMode::Clock = std::make_shared<EngineGameClock>();
std::shared_ptr<IDeferredScheduler> DeterminismMode::Scheduler = std::make_shared<EngineDeferredScheduler>();
std::shared_ptr<IDeterministicMath> DeterminismMode::Math = std::make_shared<EngineDeterministicMath>();
std::shared_ptr<IDeterminismPolicy> DeterminismMode::Policy = std::make_shared<DefaultDeterminismPolicy>();

// At rest: runs that are recorded, replayed or played in lockstep.
bool DeterminismMode::IsLockstep() { return false; }
bool DeterminismMode::InLockstepMatch() { return false; }
bool DeterminismMode::IgnoresAccountTalents() { return InLockstepMatch(); }
bool DeterminismMode::SilencesAi() { return false; }
bool DeterminismMode::IsResimulating() { return false; }
bool DeterminismMode::FightIsLive() { return _fightIsLive; }
void DeterminismMode::SetFightIsLive(bool isLive) { _fightIsLive = isLive; }
void DeterminismMode::NoteLockstepEvent(std::string_view, std::string_view) {}
void DeterminismMode::NoteFromLockstep(std::string_view, std::string_view) {}
// An empty scope has saved nothing, so its end leaves Rng as it is.
BootStreamScope DeterminismMode::BootStream(bool) { return {}; }
