#include "screens/nodemap/PanelMenuNodeSelectBeltObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "game/kinds/eGameMode.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "screens/nodemap/popups/PanelPopupBeltBonus.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelMenuNodeSelectBeltObject);

void PanelMenuNodeSelectBeltObject::Describe(Fields& f)
{
    MEMBERS(f, labelTimer, &PanelMenuNodeSelectBeltObject::OnButton_Info);
    SKIPPED(f, m_mode);
}

static const BeltBonus* BeltOf(eGameMode mode)
{
    const BeltBonus* belt = PlayerData::Current().m_activeBeltBonusList->GetActiveBelt(mode);
    return belt && belt->IsActive() ? belt : nullptr;
}

void PanelMenuNodeSelectBeltObject::InitBelt(eGameMode mode)
{
    m_mode = mode;
    const BeltBonus* belt = BeltOf(mode);
    Object().SetActive(belt != nullptr);
    if (belt) labelTimer->Show(belt->m_beltTimer.m_TimeInSeconds, [this] { Object().SetActive(false); });
}

void PanelMenuNodeSelectBeltObject::OnButton_Info()
{
    if (const BeltBonus* belt = BeltOf(m_mode)) Popups::Open<PanelPopupBeltBonus>(*belt);
}
