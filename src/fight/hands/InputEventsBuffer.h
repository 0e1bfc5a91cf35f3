// The values of all inputs of one controller in one frame or fixed step.
#pragma once

#include "fight/hands/InputReferences.h"

#include <vector>

/// The value of one input.
struct InputEvents
{
    float axis = 0.0f;
    float axisRaw = 0.0f;
    bool button = false;

    InputEvents() = default;
    explicit InputEvents(bool isPressed) : button(isPressed) {}
    InputEvents(float smoothed, float raw) : axis(smoothed), axisRaw(raw), button(raw != 0.0f) {}
    bool operator==(const InputEvents&) const = default;
    void Describe(Fields& f);
};

class InputEventsBuffer
{
public:
    explicit InputEventsBuffer(size_t capacity = 0) : values(capacity) {}

    /// Returns the value of an input; if the buffer doesn't have the input, it isn't pressed.
    InputEvents Get(Ptr<InputReferences> reference) const
    {
        return HasPlaceFor(reference) ? values[static_cast<size_t>(reference->bufferIndex)] : InputEvents();
    }
    /// Stores the value of an input, if the buffer has this input.
    void Set(Ptr<InputReferences> reference, const InputEvents& event)
    {
        if (HasPlaceFor(reference)) values[static_cast<size_t>(reference->bufferIndex)] = event;
    }
    void Clear();
    void Describe(Fields& f);

private:
    bool HasPlaceFor(Ptr<InputReferences> reference) const
    {
        return reference && reference->bufferIndex >= 0 && static_cast<size_t>(reference->bufferIndex) < values.size();
    }

    std::vector<InputEvents> values;
};
