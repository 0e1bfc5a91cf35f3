// Several might become the rival of a new season: the player picks one of them. His place among them is the popup's tag
// when it reports.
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
    std::optional<int> m_only; // where nobody else can be picked; -1: nobody at all
};
