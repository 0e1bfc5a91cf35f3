// One value that grows in PanelMenuSquadInfoLevelUp, with what it gains.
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
    Ref<Widget> widgetAdd; // around what it gains
    Ref<Label> labelAdd;
    Ref<StarBurst> vfxStat;

    void Describe(Fields& f) override;
    /// As it was.
    void Show(const Celebration::Value& value);
    void ShowGain(float seconds);
    /// On the way from before, 0, to now, 1.
    void ShowPart(float part);

private:
    Celebration::Value m_value;
};
