// The card of an opponent who is much stronger than usual. It also shows the opponent's remaining health.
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
    Ref<SceneObject> objStats; // hidden once the opponent is defeated
    Ref<SceneObject> objDefeated;
    Ref<ProgressBar> barHealth;
    Ref<Label> labelHealth;
    Ref<PanelMenuNodeSelectBadgeObject> objBadge; // tells what makes the opponent stronger
    // the reward for all members of the alliance: ready to collect, or not yet
    Ref<SceneObject> objClaimActive, objClaimInactive;

    void Describe(Fields& f) override;
    void EnableBadge(eNodeType node, eOpponentOverride raised);
    void UpdateHealth(float health, float healthMax, bool defeated) override;
    void UpdateStatus(eNodeType node, eStatus status);
};
