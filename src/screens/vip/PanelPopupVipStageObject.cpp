/*
 * Fills one row of the stage list with the stage's title, the points it needs and its rewards.
 */
#include "screens/vip/PanelPopupVipStageObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Passes.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupVipStageObject);

void PanelPopupVipStageObject::Describe(Fields& f) { MEMBERS(f, labelStage, labelVipPoints, gridRewards); }

void PanelPopupVipStageObject::EnableStageRewards(const VipPointStageData& stage)
{
    // The entry is stored under the stage that the player leaves, but the row names the one
    // reached: the entry for stage 3 is titled 4.
    labelStage->SetText(Texts::Format("k_STAGE_TEXT", stage.VipStage + 1));
    labelVipPoints->SetText(Texts::Format("k_VIP_STAGE_POINTS", stage.ReqVipPoints));
    PanelMenuItemObject::ShowAll(*gridRewards, {stage.StageLevelUpRewards.begin(), stage.StageLevelUpRewards.end()});
}
