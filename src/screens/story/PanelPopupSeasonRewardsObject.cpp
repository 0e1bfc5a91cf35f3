#include "screens/story/PanelPopupSeasonRewardsObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "items/Reward.h"
#include "ui/shared/PanelMenuRewardObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupSeasonRewardsObject);

void PanelPopupSeasonRewardsObject::Describe(Fields& f)
{
    MEMBERS(f, labelTitle, objComplete, objCompleteFull, gridComplete, gridCompleteFull);
}

int PanelPopupSeasonRewardsObject::LoadRewards(Grid& grid, const Reward& reward, bool isClaimed)
{
    const auto rows = Templates::MakeMany<PanelMenuRewardObject>("03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject",
                                                                 grid.Object(), reward.m_ItemList.size(), "Reward_{0}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableReward(ItemInfo(reward.m_ItemList[i]), isClaimed);
    grid.Reposition();
    return static_cast<int>(rows.size());
}

void PanelPopupSeasonRewardsObject::EnableRewards(const std::string& title, const Reward& complete, bool isClaimed,
                                                  const Reward& full, bool isFullClaimed)
{
    constexpr int around = 70;
    labelTitle->SetText(title);
    const int count = LoadRewards(*gridComplete, complete, isClaimed);
    const int fullCount = LoadRewards(*gridCompleteFull, full, isFullClaimed);
    objComplete->Object().SetActive(count > 0);
    objCompleteFull->Object().SetActive(fullCount > 0);
    Object().SetActive(count + fullCount > 0);
    const int perLine = std::max(gridComplete->maxPerLine, 1);
    const int lines = (std::max(count, fullCount) + perLine - 1) / perLine;
    const int height = lines * ToInt(gridComplete->cellHeight) + around;
    for (const auto& part : {objComplete, objCompleteFull}) {
        part->SetHeight(height);
        if (count > 0 && fullCount > 0) continue;
        part->leftAnchor.absolute = -part->Width() / 2; // the only part stands in the middle
        part->rightAnchor.absolute = part->Width() / 2;
        part->UpdateAnchors();
    }
    Get<Widget>()->SetHeight(height + around);
}
