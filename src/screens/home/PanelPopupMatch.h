// Before a match: who is in it, how hard it gets and what is allowed. A tap on a wrestler sends in another one.
#pragma once

#include "fight/flow/MatchChoice.h"
#include "ui/framework/popups/PopUpBase.h"

#include <optional>

class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSquadObject;

class PanelPopupMatch : public PopUpBase
{
public:
    Ref<PanelMenuSettingMultipleToggleObject> toggleSize, toggleDifficulty, toggleRules;
    Ref<Grid> gridPlayers, gridOpponents;
    Ref<Label> labelNote;

    void Describe(Fields& f) override;
    /// Two who have something to settle; none: whoever the player sends in.
    static void Open(const std::vector<eCharacterNames>& rivals = {});
    void ShowPopup(const std::vector<eCharacterNames>& rivals = {});
    void OnButtonSize(int size);
    void OnButtonDifficulty(int difficulty);
    void OnButtonRules(int index);
    void OnButton_Center() override; // to the ring

private:
    using Cards = std::vector<Ref<PanelMenuSquadObject>>;
    void MakeCards(Cards& cards, Grid& grid, void (MatchChoice::*replace)(size_t));
    void Refresh();

    std::optional<MatchChoice> m_choice;
    Cards m_players, m_opponents;
};
