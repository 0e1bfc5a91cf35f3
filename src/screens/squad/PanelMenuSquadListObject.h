// A wrestler's card in the squad: it also says that he is new, and that he can be made stronger.
#pragma once

#include "ui/shared/PanelMenuSquadObject.h"

class PanelMenuSquadListObject : public PanelMenuSquadObject
{
public:
    Ref<SceneObject> widgetNewBadge;
    Ref<SceneObject> widgetUpgrade;

    void Describe(Fields& f) override;
    void ShowNew();
    /// While the player has all that the next training or promotion takes.
    void ShowUpgrade();
};
