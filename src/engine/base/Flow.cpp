/*
 * Keeps one current log scope per thread.
 */
#include "engine/base/Flow.h"

static thread_local Flow::Scope t_scope;

// A later SetScope changes the referenced value.
const Flow::Scope& Flow::CurrentScope() { return t_scope; }
void Flow::SetScope(Scope scope) { t_scope = std::move(scope); }
