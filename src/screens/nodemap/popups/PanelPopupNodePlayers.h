// Lists the members of the player's alliance who have fought at a node, and their results.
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
    Ref<Label> labelTitle, labelScore, labelDefeats; // labelScore, labelDefeats: titles of the columns
    Ref<ScrollView> panelPlayers;
    Ref<Grid> gridPlayers;

    void Describe(Fields& f) override;
    /// Shows the players and their results. Closes at once if there are none.
    void ShowPopup(const std::string& title, std::vector<CoopPlayerStats> players, bool countsDefeats = false);
};
