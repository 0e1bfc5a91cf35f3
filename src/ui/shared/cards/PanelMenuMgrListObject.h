// A team manager's card in lists.
#pragma once

#include "ui/shared/cards/CardLayouts.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

class PanelMenuMgrListObject : public ListCard<PanelMenuMgrObject>
{
public:
    using PanelMenuMgrObject::RefreshSquad;
    void RefreshSquad(const TeamManager* data) override;
};
