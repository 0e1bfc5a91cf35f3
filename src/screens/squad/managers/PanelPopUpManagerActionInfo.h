// What fills a team manager's meter in a match: how much of it each deed of his fighters is worth.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class Picture;
class TeamManager;

/// One of them.
class PanelManagerActionInfoObject : public Component
{
public:
    Ref<Label> actionText, actionValue;

    void Describe(Fields& f) override;
    /// By the number of an ePowerStatsAction.
    void SetText(int action, const std::string& percent);
};

class PanelPopUpManagerActionInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Picture> texManager;
    Ref<Grid> gridActions; // two in a line

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager);
};
