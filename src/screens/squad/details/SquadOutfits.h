// The looks of a wrestler. The player can try all of them on the stage, but put on only those that they have.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "roster/teams/SquadInfo.h"

class CharacterDetails;
class Grid;
class PopUpBase;
enum class PopupButtonClick : int;

class SquadOutfits : public Component
{
public:
    Ref<Grid> gridOutfits;
    Ref<SceneObject> labelNoOthers; // shown if the usual look is the only one

    void Describe(Fields& f) override;
    /// Shows the looks. If the player doesn't have the wrestler, all are locked.
    void Show(const CharacterDetails& details, bool isOwned);
    /// Shows anew which looks the player has, and which one is worn.
    void RefreshOutfits();
    /// Reports that the player looks at the outfits of an owned wrestler.
    void ReportVisit() const;

private:
    void OnOutfitSelect(eCharOutFitIDs outfit);
    void OnPopup(eCharOutFitIDs outfit, PopupButtonClick click, PopUpBase* popup);
    const CharacterDetails* Character() const;
    bool IsLocked(eCharOutFitIDs outfit) const;

    SquadInfo m_who;
    bool m_isOwned = false;
    std::string outfitActive; // name of the figure that shows the look on the stage
};
