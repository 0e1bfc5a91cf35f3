// A team manager's card before a fight.
#pragma once

#include "ui/shared/cards/CardLayouts.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

class PanelMenuMgrCardObject : public FightCard<PanelMenuMgrObject>
{
public:
    using PanelMenuMgrObject::RefreshSquad;
    void RefreshSquad(const TeamManager* data) override;
};
