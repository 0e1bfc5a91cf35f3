// A number that grows in PanelMenuSquadInfoLevelUp, with its gain.
#pragma once

#include "screens/squad/upgrades/Celebration.h"

#include "engine/scene/SceneObject.h"

class Label;
class StarBurst;
class Widget;

class PanelMenuSquadInfoLevelUpObject : public Component
{
public:
    Ref<Label> labelStat, labelValue;
    Ref<Widget> widgetAdd; // the frame around the gain
    Ref<Label> labelAdd;
    Ref<StarBurst> vfxStat;

    void Describe(Fields& f) override;
    /// Shows the value before the improvement.
    void Show(const Celebration::Value& value);
    void ShowGain(float seconds);
    /// Shows a value between the old one (`part` is 0) and the new one (1).
    void ShowPart(float part);

private:
    Celebration::Value m_value;
};
