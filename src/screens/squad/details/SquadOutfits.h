// What a wrestler can wear. The player tries it on the stage, whether he has it or not, and puts on what he has.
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

    void Describe(Fields& f) override;
    /// Of somebody whom the player lacks, all are locked.
    void Show(const CharacterDetails& details, bool isOwned);
    /// The player looks at those of somebody whom he has.
    void TellOfThem() const;

private:
    void RefreshOutfits();
    void OnOutfitSelect(eCharOutFitIDs outfit);
    void OnPopup(eCharOutFitIDs outfit, PopupButtonClick click, PopUpBase* popup);
    const CharacterDetails* Character() const;
    bool IsLocked(eCharOutFitIDs outfit) const;

    SquadInfo m_who;
    bool m_isOwned = false;
    std::string outfitActive; // the figure that stands on the stage
};
