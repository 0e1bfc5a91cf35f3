// Introduces the season's rival, who is its last opponent. A new rival appears with an animation, during which the
// popup can't be closed.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class PanelMenuSquadObject;
class StarBurst;
struct SquadInfo;

class PanelPopupRivalInfo : public PopUpBase
{
public:
    // the rival, and the player's best wrestler of the same gender, since nobody else may fight the rival
    Ref<PanelMenuSquadObject> objCharacter, objPlayer;
    Ref<Label> labelPlace;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonRewards, buttonCenter, buttonClose; // buttonCenter and buttonClose close the popup
    Ref<StarBurst> vfxNew;

    void Describe(Fields& f) override;
    void ShowPopup(const SquadInfo& rival, bool isNew);
    void OnButton_Rewards() { ShowRewards(m_rival); }
    void OnButton_Close() override;

    /// Shows the rewards for beating a rival. Does nothing if there are none.
    static void ShowRewards(eCharacterNames rival);

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    Routine DelayedShowCharacter();
    void ShowButtons(bool areThere);

    eCharacterNames m_rival{};
};
