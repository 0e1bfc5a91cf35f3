// The opponent who has beaten the player, with the health that was left: how close the match was.
#pragma once

#include "engine/scene/Component.h"

class ControlsScript;
class Label;
class Picture;
class ProgressBar;

class WinnerBar : public Component
{
public:
    Ref<Picture> textureFace;
    Ref<Label> labelName;
    Ref<Label> labelHealth;
    Ref<ProgressBar> barHealth;

    /// Shows the winner's health; hidden if `winner` is null.
    void Show(const ControlsScript* winner);
    void Describe(Fields& f) override;
};
