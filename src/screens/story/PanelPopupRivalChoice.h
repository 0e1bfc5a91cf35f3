// Lets the player choose the rival of a new season. The popup's tag is the index of the chosen rival.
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
    // index of the only rival, -1 if there is no rival at all; absent if the player has a choice
    std::optional<int> m_only;
};
