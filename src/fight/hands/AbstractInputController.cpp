/*
 * Turns readings taken once a frame into inputs that stay the same during a fixed step. DoUpdate
 * fills `currentFrameInputs` through the subclass's ReadInput, and DoFixedUpdate moves them on to
 * `inputs` and `previousInputs`, whose difference shows presses and releases. Initialize must come
 * first, since it sizes these buffers.
 */
#include "fight/hands/AbstractInputController.h"

#include "engine/base/Fields.h"

#include <algorithm>

void AbstractInputController::Initialize(const std::vector<Ptr<InputReferences>>& references)
{
    inputReferences = references;
    buttons.clear();
    for (size_t i = 0; i < references.size(); ++i) {
        const Ptr<InputReferences>& reference = references[i];
        reference->heldDown = 0.0f;
        // Written into the shared object itself, so controllers that share references must get
        // them in the same order.
        reference->bufferIndex = static_cast<int>(i);
        if (reference->inputType == InputType::HorizontalAxis)
            horizontalAxis = reference;
        else if (reference->inputType == InputType::VerticalAxis)
            verticalAxis = reference;
        else
            buttons.push_back(reference);
    }
    inputs = previousInputs = currentFrameInputs = InputEventsBuffer(references.size());
}

void AbstractInputController::DoUpdate()
{
    for (const Ptr<InputReferences>& reference : inputReferences)
        currentFrameInputs.Set(reference, ReadInput(reference));
}

void AbstractInputController::DoFixedUpdate()
{
    // Must come before `inputs` is overwritten, or no press would ever show. If two steps follow
    // one frame, the second sees the same reading twice, so GetButtonDown is true only in the
    // first.
    previousInputs = inputs;
    inputs = currentFrameInputs;
}

bool AbstractInputController::GetButtonDown(Ptr<InputReferences> reference) const
{
    return inputs.Get(reference).button && !previousInputs.Get(reference).button;
}

bool AbstractInputController::GetButtonUp(Ptr<InputReferences> reference) const
{
    return !inputs.Get(reference).button && previousInputs.Get(reference).button;
}

bool AbstractInputController::GetButton(ButtonPress button) const
{
    return std::ranges::any_of(buttons, [&](const Ptr<InputReferences>& reference) {
        return reference->engineRelatedButton == button && GetButton(reference);
    });
}

bool AbstractInputController::GetButtonDown(ButtonPress button) const
{
    // If two inputs have this button, pressing one counts even while the other is held.
    return std::ranges::any_of(buttons, [&](const Ptr<InputReferences>& reference) {
        return reference->engineRelatedButton == button && GetButtonDown(reference);
    });
}

Ptr<InputReferences> AbstractInputController::GetInputReference(ButtonPress button) const
{
    auto found = std::ranges::find(
        inputReferences, button, [](const Ptr<InputReferences>& reference) { return reference->engineRelatedButton; });
    return found == inputReferences.end() ? nullptr : *found;
}

void AbstractInputController::MarkPressed(Ptr<InputReferences> reference)
{
    // Clearing the last step makes GetButtonDown true even for a button that is already held. The
    // next DoFixedUpdate replaces the press with the frame's reading.
    previousInputs.Set(reference, InputEvents());
    inputs.Set(reference, InputEvents(true));
}

void AbstractInputController::Describe(Fields& f)
{
    MEMBERS(f, inputReferences, horizontalAxis, verticalAxis, buttons, m_player, inputs, previousInputs,
            currentFrameInputs);
}
