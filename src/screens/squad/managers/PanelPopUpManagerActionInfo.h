// Explains what fills a team manager's meter in a match, and how much of it each of the fighters' actions is worth.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class Picture;
class TeamManager;

/// A fighter's action, and how much of the manager's meter it fills.
class PanelManagerActionInfoObject : public Component
{
public:
    Ref<Label> actionText, actionValue;

    void Describe(Fields& f) override;
    /// Shows the text of the action with this number in ePowerStatsAction.
    void SetText(int action, const std::string& percent);
};

class PanelPopUpManagerActionInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Picture> texManager;
    Ref<Grid> gridActions; // the actions, two in a line

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager);
};
