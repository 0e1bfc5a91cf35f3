// Who of the player's alliance has fought at a node, and how well.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <string>
#include <vector>

class Grid;
class Label;
class ScrollView;
struct CoopPlayerStats;

class PanelPopupNodePlayers : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelScore, labelDefeats; // the others above their columns
    Ref<ScrollView> panelPlayers;
    Ref<Grid> gridPlayers;

    void Describe(Fields& f) override;
    /// Closes at once where nobody has.
    void ShowPopup(const std::string& title, std::vector<CoopPlayerStats> players, bool countsDefeats = false);
};
