// The page before a match: who takes part, how hard it gets and what is allowed. A tap on a wrestler chooses another
// one instead.
#pragma once

#include "fight/flow/MatchChoice.h"
#include "ui/framework/popups/PopUpBase.h"

#include <optional>

class Duelist;
class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;
class Widget;

class PanelPopupMatch : public PopUpBase
{
public:
    Ref<PanelMenuSettingMultipleToggleObject> toggleSize, toggleDifficulty, toggleRules;
    Ref<Grid> gridPlayers, gridOpponents;
    Ref<SceneObject> objChoices;
    Ref<Label> labelVersus, labelNote;
    Ref<Widget> buttonCenter;

    void Describe(Fields& f) override;
    /// Opens the popup for a match between two rivals; without any, the player chooses both sides.
    static void Open(const std::vector<eCharacterNames>& rivals = {});
    void ShowPopup(const std::vector<eCharacterNames>& rivals = {});
    void OnButtonSize(int size);
    void OnButtonDifficulty(int difficulty);
    void OnButtonRules(int index);
    void OnButton_Center() override; // Begins the match.

protected:
    void InitializePanel() override;

private:
    using Cards = std::vector<Ref<Duelist>>;
    Cards MakeCards(const char* layout, Grid& grid, bool (MatchChoice::*replace)(size_t));
    void Refresh();
    void FitWindow();

    std::optional<MatchChoice> m_choice;
    Cards m_players, m_opponents;
};
