// The device's own short message: a line over everything else that disappears after some time. AndroidUtil shows it.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Label;
class Widget;

class NativeToast : public Component
{
public:
    /// Shows a message in place of the current one.
    static void Show(const std::string& message, float seconds);

    void Describe(Fields& f) override;

private:
    Ref<Widget> plate;
    Ref<Label> labelMessage;
};
