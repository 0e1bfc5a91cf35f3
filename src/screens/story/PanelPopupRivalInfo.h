// The rival of the season: he waits at its end. A new one steps forward first, and nobody can look away.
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
    Ref<PanelMenuSquadObject> objCharacter;
    Ref<Label> labelPlace;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonRewards, buttonCenter, buttonClose; // the last two: he has seen him
    Ref<StarBurst> vfxNew;

    void Describe(Fields& f) override;
    void ShowPopup(const SquadInfo& rival, bool isNew);
    void OnButton_Rewards() { ShowRewards(m_rival); }
    void OnButton_Close() override;

    /// What beating him brings. Nothing happens where that is nothing.
    static void ShowRewards(eCharacterNames rival);

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    Routine DelayedShowCharacter();
    void ShowButtons(bool areThere);

    eCharacterNames m_rival{};
};
