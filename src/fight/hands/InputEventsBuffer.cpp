#include "fight/hands/InputEventsBuffer.h"

#include "engine/base/Fields.h"

#include <algorithm>

void InputEvents::Describe(Fields& f) { MEMBERS(f, axis, axisRaw, button); }

InputEvents InputEventsBuffer::Get(Ptr<InputReferences> reference) const
{
    return HasPlaceFor(reference) ? values[static_cast<size_t>(reference->bufferIndex)] : InputEvents();
}

void InputEventsBuffer::Set(Ptr<InputReferences> reference, const InputEvents& event)
{
    if (HasPlaceFor(reference)) values[static_cast<size_t>(reference->bufferIndex)] = event;
}

void InputEventsBuffer::Clear() { std::fill(values.begin(), values.end(), InputEvents()); }

bool InputEventsBuffer::HasPlaceFor(Ptr<InputReferences> reference) const
{
    return reference && reference->bufferIndex >= 0 && static_cast<size_t>(reference->bufferIndex) < values.size();
}

void InputEventsBuffer::Describe(Fields& f) { MEMBERS(f, values); }
