#include "fight/input/InputTouchController.h"

#include "fight/flow/LevelManager.h"
#include "fight/input/PanelGameInput.h"

void InputTouchController::DoFixedUpdate()
{
    InputController::DoUpdate();
    InputController::DoFixedUpdate();
}

InputEvents InputTouchController::ReadInput(Ptr<InputReferences> reference)
{
    const PanelGameInput* panel = LevelManager::InputHandler();
    return panel ? InputEvents(panel->GetButton(reference->inputButtonName)) : InputController::ReadInput(reference);
}
