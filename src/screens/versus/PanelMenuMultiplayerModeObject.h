// The card of the versus hub that leads to matches between two devices.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class PanelMenuMultiplayerModeObject : public Component
{
public:
    [[clang::no_destroy]] static inline constinit Event<> OnMultiplayerModeSelectEvent;

    void Describe(Fields& f) override;
    /// Shows the card. `offset` is its place in the strip of cards, in units.
    void EnableEvent(float offset);
    void DisableEvent();
    void OnButton_Select();
};
