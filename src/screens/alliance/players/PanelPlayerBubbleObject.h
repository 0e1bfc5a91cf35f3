// One of the buttons beside a player in a list.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string>

class Label;

class PanelPlayerBubbleObject : public Component
{
public:
    Ref<Label> labelButton;

    void Describe(Fields& f) override;
    void SetupButton(const std::string& text, std::function<void()> callback);
    void OnButtonPressed();

private:
    std::function<void()> callbackButton;
};
