/*
 * Swaps both sides' human controllers for replay controllers and later puts them back, keeping
 * what it found in a table with one entry per player. Install ends an earlier replay, makes sure
 * that both sides have a controller, then replaces them and starts the replay of the recorded
 * decisions. Uninstall undoes both.
 */
#include "fight/replay/DeterminismReplayWire.h"

#include "engine/scene/SceneObject.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/KRNController.h"
#include "fight/replay/DeterminismReplayInputController.h"

#include <array>

namespace {

struct Side
{
    Ref<DeterminismReplayInputController> replay;
    Ref<AbstractInputController> previousHuman;
    bool wasCpu = false;
};
std::array<Side, 2> sides;

// The player must be 1 or 2, which gives index 0 or 1. Controller tests this before it calls.
Side& SideOf(int player) { return sides[static_cast<size_t>(player - 1)]; }

void Replace(KRNController& controller, const InputRecording& recording, int player)
{
    Side& side = SideOf(player);
    // Has to be read before SetHumanController, or PutBack would have nothing but the replay's own
    // controller to restore.
    side.previousHuman = controller.GetHumanController();
    side.wasCpu = controller.isCPU;
    side.replay = &controller.Object().Add<DeterminismReplayInputController>();
    side.replay->Configure(recording, player);
    controller.SetHumanController(side.replay.Get());
    controller.isCPU = false;
}

void PutBack(int player)
{
    Side& side = SideOf(player);
    KRNController* controller = KRN::GetController(player);
    // Puts the person's controller back, unless other code has replaced the replay's controller by another one
    // meanwhile.
    if (controller && side.replay && controller->GetHumanController() == side.replay.Get() && side.previousHuman) {
        controller->SetHumanController(side.previousHuman.Get());
        controller->isCPU |= side.wasCpu; // the match may have given the side to the computer during the replay
    }
    // Destroyed even if another controller has taken its place. The cleared entry makes a second
    // PutBack do nothing.
    if (side.replay) side.replay->Destroy();
    side = {};
}

}

Result<void> DeterminismReplayWire::Install(const InputRecording& recording)
{
    // Without this, Replace would save the old replay controller as the person's.
    if (IsInstalled()) Uninstall();
    for (int player : {1, 2})
        if (!KRN::GetController(player))
            return Failure{"player " + std::to_string(player) + " controller is null at fight setup"};
    for (int player : {1, 2}) Replace(*KRN::GetController(player), recording, player);
    Decisions::Replay(recording.Decisions());
    return {};
}

void DeterminismReplayWire::Uninstall()
{
    for (int player : {1, 2}) PutBack(player);
    Decisions::EndReplay();
}

bool DeterminismReplayWire::IsInstalled() { return Controller(1) || Controller(2); }

DeterminismReplayInputController* DeterminismReplayWire::Controller(int player)
{
    return player == 1 || player == 2 ? SideOf(player).replay.Get() : nullptr;
}
