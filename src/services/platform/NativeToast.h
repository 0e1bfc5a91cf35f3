// The device's short note: a line over everything else that goes by itself. AndroidUtil shows it.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

class Label;
class Widget;

class NativeToast : public Component
{
public:
    /// In place of the one that is there.
    static void Show(const std::string& message, float seconds);

    void Describe(Fields& f) override;

private:
    Ref<Widget> plate;
    Ref<Label> labelMessage;
};
