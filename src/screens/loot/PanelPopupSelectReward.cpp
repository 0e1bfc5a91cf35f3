#include "screens/loot/PanelPopupSelectReward.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "services/analytics/Reports.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/ItemName.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupSelectReward);

void PanelPopupSelectReward::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, gridItems, buttonClaim, &PanelPopupSelectReward::OnButton_Claim);
    SKIPPED(f, m_options, itemObjects, m_selected);
}

void PanelPopupSelectReward::ShowPopup(const std::vector<Loot>& options)
{
    constexpr float largest = 1.9f, room = 1680.0f, pop = 0.25f, between = 0.06f;
    m_options = options;
    itemObjects = Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                           gridItems->Object(), options.size(), "{0:D2}_Reward");
    for (size_t i = 0; i < itemObjects.size(); ++i) {
        itemObjects[i]->InitItem(false);
        itemObjects[i]->EnableItem(ItemInfo(options[i].item), false);
        ItemName::Show(*itemObjects[i], ItemInfo(options[i].item), ItemName::Use::Shown);
        itemObjects[i]->OnSelect = [this, i] { Select(i); };
        itemObjects[i]->Object().SetLocalScale(Vec3(0.0f));
        TweenScale::Begin(itemObjects[i]->Object(), pop + between * static_cast<float>(i), Vec3(1.0f),
                          {.ease = Ease::BackOut});
    }
    const float needed = gridItems->cellWidth * static_cast<float>(std::max<size_t>(options.size(), 1));
    gridItems->Object().SetLocalScale(Vec3(std::clamp(room / needed, 1.0f, largest)));
    gridItems->Reposition();
    buttonClaim->SetActive(false);
}

void PanelPopupSelectReward::Select(size_t index)
{
    m_selected = index + 1;
    for (size_t i = 0; i < itemObjects.size(); ++i) itemObjects[i]->ToggleSpriteSelected(i == index);
    buttonClaim->SetActive(true);
    MenuKeyboard::FrameMainButton();
}

void PanelPopupSelectReward::OnButton_Claim()
{
    if (m_selected == 0) return;
    const Loot chosen = m_options[m_selected - 1];
    const Gacha* from = ItemTables::Current().GetGacha(chosen.type);
    Reports::Record(
        "OnPickerRewardPick",
        {{"case", chosen.type}, {"chosen", chosen.item}, {"offer", m_options}, {"isPicker", from && from->m_Picker}});
    const bool isGiven = LootOpening::ClaimChosen(chosen);
    ClosePopup(true);
    if (isGiven) Popups::Open<PanelPopupItemReward>(Texts::Get("k_REWARDS"), "", std::vector{ItemInfo(chosen.item)});
}
