/*
 * Adds health, a badge and the state of the alliance's reward to the usual card of an opponent.
 * The three update methods don't depend on each other's order; each sets its own parts anew, so a
 * card can be updated repeatedly.
 */
#include "screens/nodemap/PanelMenuSquadGiantObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/eNodeType.h"
#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"
#include "modes/story/eStatus.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuSquadGiantObject);

void PanelMenuSquadGiantObject::Describe(Fields& f)
{
    PanelMenuSquadObject::Describe(f);
    MEMBERS(f, objStats, objDefeated, barHealth, labelHealth, objBadge, objClaimActive, objClaimInactive);
}

void PanelMenuSquadGiantObject::EnableBadge(eNodeType node, eOpponentOverride raised)
{
    node == eNodeType::ALLIANCE_COOP_NODE ? objBadge->EnableCoopBadge() : objBadge->EnableBadge(raised);
}

void PanelMenuSquadGiantObject::UpdateHealth(float health, float healthMax, bool defeated)
{
    constexpr Color grey{0.25f, 0.25f, 0.25f, 1.0f};
    // Rounded up, so an opponent with 0.4 health left shows 1 and not 0 while he is still
    // undefeated.
    labelHealth->SetText(defeated ? "0" : Texts::Fill("{0:n0} / {1:n0}", std::ceil(health), std::ceil(healthMax)));
    // The lower bound of 1 avoids a division by zero if the maximum is 0.
    barHealth->SetValue(health / std::max(healthMax, 1.0f), false);
    textureCharacter->SetColor(defeated ? grey : Color());
    objDefeated->SetActive(defeated);
    objStats->SetActive(!defeated);
}

void PanelMenuSquadGiantObject::UpdateStatus(eNodeType node, eStatus status)
{
    const bool isOfAlliance = node == eNodeType::ALLIANCE_COOP_NODE;
    const bool isNext = status == eStatus::UNLOCKED || status == eStatus::ACTIVE;
    objBadge->SetInactive(status == eStatus::COMPLETED || status == eStatus::INVALID);
    // On an alliance's node exactly one of the two is shown; on other nodes neither is.
    objClaimActive->SetActive(isOfAlliance && isNext);
    objClaimInactive->SetActive(isOfAlliance && !isNext);
}
