#include "determinism/DeterminismMode.h"

// At rest: runs that are recorded, replayed or played in lockstep.
bool DeterminismMode::IsResimulating() { return false; }
void DeterminismMode::NoteFromLockstep(std::string_view, std::string_view) {}
