// At rest: devices whose inputs are read by name. So far, only tests set `getAxis`, `getAxisRaw` and `getButton`.
#include "fight/hands/InputController.h"

#include "engine/base/Fields.h"

InputEvents InputController::ReadInput(Ptr<InputReferences> reference)
{
    if (reference->inputType == InputType::Button)
        return InputEvents(getButton && getButton(reference->inputButtonName));
    auto read = [&](const std::function<float(const std::string&)>& axis) {
        if (!axis) return 0.0f;
        const std::string& joystick = reference->joystickAxisName;
        return axis(reference->inputButtonName) + (joystick.empty() ? 0.0f : axis(joystick));
    };
    return InputEvents(read(getAxis), read(getAxisRaw));
}

void InputController::Describe(Fields& f)
{
    AbstractInputController::Describe(f);
    SKIPPED(f, getAxis, getAxisRaw, getButton);
}
