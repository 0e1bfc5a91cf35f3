// One wrestler in the list of PanelPopupRoster.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;
class ProgressBar;
class Sprite;
struct RosterEntry;

class PanelPopupRosterObject : public Component
{
public:
    void Describe(Fields& f) override;
    void ShowEntry(const RosterEntry& entry);

private:
    // Tinted with the entry's class colour, like labelClass and the foreground of barPower.
    Ref<Sprite> spriteClass;
    Ref<Label> labelName;
    Ref<Label> labelNickname;
    Ref<Label> labelClass;
    // A whole number without a percent sign; barPower shows the same value.
    Ref<Label> labelPower;
    Ref<ProgressBar> barPower;
};
