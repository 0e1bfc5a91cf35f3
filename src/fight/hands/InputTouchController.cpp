/*
 * Runs both of InputController's updates in the fixed step, and lets a button that Hands holds
 * override the inherited reading.
 */
#include "fight/hands/InputTouchController.h"

#include "fight/hands/Hands.h"

void InputTouchController::DoFixedUpdate()
{
    InputController::DoUpdate();
    InputController::DoFixedUpdate();
}

InputEvents InputTouchController::ReadInput(Ptr<InputReferences> reference)
{
    const bool isHeld = Hands::Of(GetPlayer()).Holds(reference->engineRelatedButton);
    return isHeld ? InputEvents(true) : InputController::ReadInput(reference);
}
