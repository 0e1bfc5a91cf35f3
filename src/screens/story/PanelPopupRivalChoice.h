// Lets the player choose the rival of a new season. The popup's tag is the index of the chosen one.
#pragma once

#include "roster/teams/SquadInfo.h"
#include "ui/framework/popups/PopUpBase.h"

#include <optional>
#include <vector>

class Grid;

class PanelPopupRivalChoice : public PopUpBase
{
public:
    Ref<Grid> gridRivals;

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<SquadInfo>& rivals);
    void OnSelectRival(int index);

protected:
    void OnOpened() override;

private:
    std::optional<int> m_only; // the only rival, if there is no choice; -1: there is none at all
};
