/*
 * Resets and describes the stored input values.
 */
#include "fight/hands/InputEventsBuffer.h"

#include "engine/base/Fields.h"

#include <algorithm>

void InputEvents::Describe(Fields& f) { MEMBERS(f, axis, axisRaw, button); }

// Keeps the vector's size, since Set drops values that have no place.
void InputEventsBuffer::Clear() { std::fill(values.begin(), values.end(), InputEvents()); }

void InputEventsBuffer::Describe(Fields& f) { MEMBERS(f, values); }
