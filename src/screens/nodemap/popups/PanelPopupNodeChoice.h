// Lets the player choose one of the two fights at a node.
#pragma once

#include "game/kinds/eGameMode.h"
#include "items/kinds/eDifficulty.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class PanelMenuNodeSelectBadgeObject;
struct NodeFight;

class PanelPopupNodeChoice : public PopUpBase
{
public:
    Ref<Grid> gridLeft, gridRight;
    Ref<PanelMenuNodeSelectBadgeObject> badgeLeft, badgeRight; // the rules of each fight

    void Describe(Fields& f) override;
    /// Opens the popup for these two fights, which must exist as long as the popup is open.
    void ShowPopup(eGameMode mode, eDifficulty difficulty, int arena, const NodeFight& left, const NodeFight& right);
    void OnButton_RewardsLeft() { ShowRewards(*m_left); }
    void OnButton_RewardsRight() { ShowRewards(*m_right); }

private:
    void ShowRewards(const NodeFight& fight) const;

    const NodeFight* m_left = nullptr;
    const NodeFight* m_right = nullptr;
    eGameMode m_mode = eGameMode::NONE;
    eDifficulty m_difficulty{};
};
