// The card of an opponent who is stronger than any of his kind: it also shows how much health he has left.
#pragma once

#include "ui/shared/cards/PanelMenuSquadObject.h"

class PanelMenuNodeSelectBadgeObject;
class ProgressBar;

// At rest: a mark of what each member gets once he is beaten.
class PanelMenuSquadGiantObject : public PanelMenuSquadObject
{
public:
    Ref<SceneObject> objStats; // unless he is
    Ref<SceneObject> objDefeated;
    Ref<ProgressBar> barHealth;
    Ref<Label> labelHealth;
    Ref<PanelMenuNodeSelectBadgeObject> objBadge; // what makes him one

    void Describe(Fields& f) override;
    void UpdateHealth(float health, float healthMax, bool defeated) override;
};
