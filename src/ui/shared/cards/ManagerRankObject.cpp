/*
 * Shows a manager's rank as a coloured frame and a translated name.
 */
#include "ui/shared/cards/ManagerRankObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

LISTED_COMPONENT(ManagerRankObject);

void ManagerRankObject::Describe(Fields& f) { MEMBERS(f, MgrFrame, MgrRankName); }

void ManagerRankObject::SetManagerRankObject(eTeamManagerRank tier)
{
    MgrFrame->SetColor(PanelMenuMgrObject::GetManagerFrameColor(static_cast<int>(tier)));
    // The text's key contains the enumerator's name, so renaming an enumerator also changes the
    // key that is looked up.
    MgrRankName->SetText(Texts::Get("k_MGR_STATE_" + EnumText(tier)));
}
