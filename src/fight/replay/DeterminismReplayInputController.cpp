/*
 * Feeds a recording into a fighter's controls in place of a player. In each fixed update the
 * controller clears its inputs, looks up the recorded state for the current frame of the round and
 * sets it before the base class does its own update. Recorded inputs whose index lies within the
 * controller's own references are copied directly. Those beyond are named actions, which are
 * resolved to an input when pressed and kept in _heldActions until their release. Configure has to
 * come first; without a playback nothing is pressed.
 */
#include "fight/replay/DeterminismReplayInputController.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Guarded.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveMapBase.h"

void DeterminismReplayInputController::HeldAction::Describe(Fields& f) { MEMBERS(f, reference, button); }

// Also serves to start over: held actions and counters are cleared, without calling the side
// effect for actions that were still held.
void DeterminismReplayInputController::Configure(const InputRecording& recording, int player)
{
    SetPlayer(player);
    _playback = m_heap.Make<InputPlayback>(recording, player);
    _recordedRefs = recording.RefsFor(player);
    _heldActions.clear();
    FramesWithInput = ResolvedActions = UnresolvedActions = 0;
}

void DeterminismReplayInputController::DoFixedUpdate()
{
    // The order matters: clearing drops the last frame's inputs, and the base class has to run
    // after Play to see the new ones.
    ClearAllInputs();
    const int began = DeterminismMode::RoundBeganAt, frame = DeterminismMode::FixedFrame;
    // Recorded frames count from the round's beginning: with began at 100, frame 130 plays
    // recorded frame 30. A negative began means that no round has begun.
    if (_playback && IsInitialized() && began >= 0 && frame >= began) Play(frame - began);
    InputController::DoFixedUpdate();
}

void DeterminismReplayInputController::Play(int relativeFrame)
{
    const int ownInputs = static_cast<int>(GetInputReferences().size());
    bool hasInput = false;
    for (int i = 0; i < _playback->RefCount(); ++i) {
        const std::optional<InputEvents> state = _playback->StateAt(i, relativeFrame);
        // Without a recorded state the input stays cleared, and an action that is held remains in
        // _heldActions.
        if (!state) continue;
        if (i >= ownInputs) {
            hasInput |= ApplyAction(i, state->button);
            continue;
        }
        const Ptr<InputReferences>& reference = GetInputReferences()[static_cast<size_t>(i)];
        currentFrameInputs.Set(reference, reference->inputType == InputType::Button
                                              ? InputEvents(state->button)
                                              : InputEvents(state->axis, state->axisRaw));
        // Counts only a state that differs from the neutral one.
        hasInput |= *state != InputEvents();
    }
    // Adds at most 1 a frame, however many inputs were active.
    FramesWithInput += hasInput;
}

/// Presses or releases the input of the recorded action with this index, as `isDown` tells. Returns whether the action
/// presses an input now.
bool DeterminismReplayInputController::ApplyAction(int index, bool isDown)
{
    auto held = _heldActions.find(index);
    if (isDown && held == _heldActions.end()) {
        // Resolved once for each press, so the input stays the same until the release even if the
        // fighter's moves change meanwhile. An unresolved action is kept too, with a null
        // reference, which stops it from being looked up and counted again in every frame.
        held = _heldActions.emplace(index, Resolve(index)).first;
        if (held->second.reference) actionSideEffect(held->second.button, GetPlayer(), true);
    } else if (!isDown && held != _heldActions.end()) {
        // A copy, since erasing the entry would leave a reference to it dangling.
        const HeldAction released = held->second;
        _heldActions.erase(held);
        if (released.reference) actionSideEffect(released.button, GetPlayer(), false);
        return false;
    }
    if (!isDown || !held->second.reference) return false;
    currentFrameInputs.Set(held->second.reference, InputEvents(true));
    return true;
}

DeterminismReplayInputController::HeldAction DeterminismReplayInputController::Resolve(int index)
{
    const std::string& name = _recordedRefs[static_cast<size_t>(index)].Name;
    // A recorded action is an @ followed by the button's name: "@BLOCK" gives eButton::BLOCK. Any
    // other name yields no button and ends up unresolved.
    const std::optional<eButton> button = name.starts_with('@') ? EnumFrom<eButton>(name.substr(1)) : std::nullopt;
    std::string input;
    // If the look-up throws, input stays empty, so the action counts as unresolved and the
    // playback goes on.
    if (button)
        Guarded([&] { input = actionResolver(*button, GetPlayer()); }, [&] { return "in the look-up of " + name; });
    for (const Ptr<InputReferences>& reference : GetInputReferences())
        if (!input.empty() && reference->inputButtonName == input) {
            ++ResolvedActions;
            return {reference, *button};
        }
    ++UnresolvedActions;
    return {};
}

// Asks the fighter's current move map for the key. An empty text, for want of a fighter or a map,
// makes Resolve give up.
std::string DeterminismReplayInputController::ResolveActionLive(eButton button, int player)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    const Ptr<MoveMapBase> moves = fighter ? fighter->GetMyMoveMap() : nullptr;
    return moves ? moves->GetButtonKey(button, true, nullptr, player) : std::string();
}

// Blocking is also kept as a flag in the player's Hands, which setting the input alone wouldn't
// change. Other buttons need nothing here.
void DeterminismReplayInputController::ApplyActionSideEffectLive(eButton button, int player, bool isPressed)
{
    if (button == eButton::BLOCK) Hands::Of(player).m_blockTap = isPressed;
}

void DeterminismReplayInputController::Describe(Fields& f)
{
    InputController::Describe(f);
    MEMBERS(f, FramesWithInput, ResolvedActions, UnresolvedActions, _playback, _heldActions);
    SKIPPED(f, actionResolver, actionSideEffect, m_heap, _recordedRefs);
}
