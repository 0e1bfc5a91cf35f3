// Plays one side of a recording in place of a person. Sits on the side's KRNController's object during the replay.
#pragma once

#include "fight/hands/InputController.h"
#include "fight/kinds/eButton.h"
#include "fight/replay/InputPlayback.h"

#include <map>

class DeterminismReplayInputController : public InputController
{
public:
    // Returns the move that the player's fighter has on this button, by its key. Tests may replace the function before
    // the replay begins.
    std::function<std::string(eButton button, int player)> actionResolver = ResolveActionLive;
    std::function<void(eButton button, int player, bool isPressed)> actionSideEffect = ApplyActionSideEffectLive;

    int FramesWithInput = 0; // number of steps with a press
    int ResolvedActions = 0; // number of presses of the game's buttons
    int UnresolvedActions = 0;

    void Configure(const InputRecording& recording, int player);
    void DoUpdate() override {}
    void DoFixedUpdate() override;
    void Describe(Fields& f) override;

    /// The move on that button of the fighter in the ring; empty if there is none.
    static std::string ResolveActionLive(eButton button, int player);
    static void ApplyActionSideEffectLive(eButton button, int player, bool isPressed);

private:
    struct HeldAction
    {
        Ptr<InputReferences> reference; // the input that the button presses; null if the button has no function
        eButton button = eButton::MAX;

        void Describe(Fields& f);
    };
    void Play(int relativeFrame);
    bool ApplyAction(int index, bool isDown);
    HeldAction Resolve(int index);

    Heap m_heap;
    Ptr<InputPlayback> _playback;
    std::vector<InputRef> _recordedRefs;
    std::map<int, HeldAction> _heldActions; // the actions whose buttons are held, by their index in the recording
};
