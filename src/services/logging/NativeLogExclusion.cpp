#include "services/logging/NativeLogExclusion.h"

// At rest: the exclusion rules and the handler that applies them to the engine's log.
void NativeLogExclusion::Install() {}
void NativeLogExclusion::Uninstall() {}
std::map<std::string, int64_t> NativeLogExclusion::GetSuppressedCounts() { return {}; }
