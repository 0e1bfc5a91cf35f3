// After a won fight of a war: what it was worth, counted up over the map until the player goes on.
#pragma once

#include "social/war/WarScores.h"
#include "ui/framework/PanelBase.h"

class Label;
class Widget;

// At rest: how far the season's next prize is.
class PanelMenuAllianceWarProgress : public PanelBase
{
public:
    Ref<Label> labelTitle;
    Ref<Widget> widgetPointsBase, widgetPointsBonus;
    Ref<Label> labelPointsBase, labelPointsBonus;
    Ref<Label> labelPointsTotal;
    Ref<SceneObject> buttonClose; // once all is counted

    void Describe(Fields& f) override;
    Routine TallyProgress(std::string title, WarScores::Points points);
    void OnButton_Close();

private:
    Routine TallyPoints(Ref<Widget> line, int from, int to);

    bool m_canClose = false;
};
