#include "screens/vip/PanelPopupVipStageObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "items/tables/Passes.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupVipStageObject);

void PanelPopupVipStageObject::Describe(Fields& f) { MEMBERS(f, labelStage, labelVipPoints, gridRewards); }

void PanelPopupVipStageObject::EnableStageRewards(const VipPointStageData& stage)
{
    labelStage->SetText(Texts::Format("k_STAGE_TEXT", stage.VipStage + 1));
    labelVipPoints->SetText(Texts::Format("k_VIP_STAGE_POINTS", stage.ReqVipPoints));
    const std::vector<RewardItem>& rewards = stage.StageLevelUpRewards;
    const auto items =
        Rows::For<PanelMenuItemObject>(*gridRewards, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", rewards.size());
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->InitItem(false);
        items[i]->EnableItem(ItemInfo(rewards[i]), false);
    }
    gridRewards->Reposition();
}
