// The card of an opponent who is stronger than any of his kind: it also shows how much health he has left.
#pragma once

#include "ui/shared/cards/PanelMenuSquadObject.h"

class PanelMenuNodeSelectBadgeObject;
class ProgressBar;
enum class eNodeType : int;
enum class eOpponentOverride : int;
enum class eStatus : int;

class PanelMenuSquadGiantObject : public PanelMenuSquadObject
{
public:
    Ref<SceneObject> objStats; // unless he is
    Ref<SceneObject> objDefeated;
    Ref<ProgressBar> barHealth;
    Ref<Label> labelHealth;
    Ref<PanelMenuNodeSelectBadgeObject> objBadge;      // what makes him one
    Ref<SceneObject> objClaimActive, objClaimInactive; // what all members of an alliance get for him: now, or not yet

    void Describe(Fields& f) override;
    void EnableBadge(eNodeType node, eOpponentOverride raised);
    void UpdateHealth(float health, float healthMax, bool defeated) override;
    void UpdateStatus(eNodeType node, eStatus status);
};
