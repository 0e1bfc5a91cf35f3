// Who of the player's alliance has fought at a node, and how well.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <string>
#include <vector>

class Grid;
class Label;
class ScrollView;
struct QV_GameScore;

// At rest: the alliance, which knows its members' names and who of them is online; players of cooperative events, with
// the defeats that they count.
class PanelPopupNodePlayers : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> panelPlayers;
    Ref<Grid> gridPlayers;

    void Describe(Fields& f) override;
    /// Closes at once where nobody has.
    void ShowPopup(const std::string& title, const std::vector<QV_GameScore>& players);

private:
    void LoadPlayers(const std::vector<QV_GameScore>& players);
};
