// One of the player's numbers, which stand above the versus screens.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class Label;

class PanelMenuVersusStatObject : public Component
{
public:
    Ref<Label> labelTitle, labelStat;

    void Describe(Fields& f) override;
    void EnableStat(const std::string& title, const std::string& value);
    /// Shows a value that has changed, with an effect.
    void ToggleStat(const std::string& value);
    void DisableStat();
};
