#include "screens/nodemap/PanelMenuSquadGiantObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/nodemap/PanelMenuNodeSelectBadgeObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSquadGiantObject);

void PanelMenuSquadGiantObject::Describe(Fields& f)
{
    PanelMenuSquadObject::Describe(f);
    MEMBERS(f, objStats, objDefeated, barHealth, labelHealth, objBadge);
}

void PanelMenuSquadGiantObject::UpdateHealth(float health, float healthMax, bool defeated)
{
    constexpr Color grey{0.25f, 0.25f, 0.25f, 1.0f};
    labelHealth->SetText(defeated ? "0" : Text::Format("{0} / {1}", ToInt(health), ToInt(healthMax)));
    barHealth->SetValue(health / std::max(healthMax, 1.0f), false);
    textureCharacter->SetColor(defeated ? grey : Color());
    objDefeated->SetActive(defeated);
    objStats->SetActive(!defeated);
}
