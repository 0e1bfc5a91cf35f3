/*
 * Shows opened boxes and then their contents in one popup, which is filled twice. ShowOpened takes
 * the mode's unshown rewards, separates those that came from boxes and opens the popup.
 * OnButton_Close then decides by m_contents whether a tap reveals the contents or really closes.
 */
#include "screens/nodemap/popups/PanelPopupBoxReward.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/story/MapPayments.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/effects/StarBurst.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupBoxReward);

void PanelPopupBoxReward::Describe(Fields& f)
{
    PanelPopupItemReward::Describe(f);
    MEMBERS(f, vfxReveal);
    SKIPPED(f, m_contents);
}

void PanelPopupBoxReward::ShowPopup(const std::string& title, const std::vector<ItemInfo>& boxes,
                                    std::vector<ItemInfo> contents)
{
    PanelPopupItemReward::ShowPopup(title, "", boxes);
    m_contents = std::move(contents);
}

void PanelPopupBoxReward::OnButton_Close()
{
    if (m_contents.empty()) return PanelPopupItemReward::OnButton_Close();
    // While the boxes are still loading, a tap only hurries them; the contents stay for a later
    // tap.
    if (!IsLoaded()) return ForceLoadItems();
    vfxReveal->Play();
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
    // The exchange empties m_contents, so the next tap reaches the base class's close.
    PanelPopupItemReward::ShowPopup(labelTitle->Text(), "", std::exchange(m_contents, {}));
    OnOpened();
}

std::vector<ItemInfo> PanelPopupBoxReward::ShowOpened(eGameMode mode)
{
    MapPayments::Unshown& unshown = MapPayments::UnshownOf(mode);
    // Taking the lists out of the store keeps a second call from showing the same rewards again.
    std::vector<RewardItem> others = std::exchange(unshown.earned, {});
    std::vector<ItemInfo> boxes, contents;
    for (const MapPayments::OpenedBox& opened : std::exchange(unshown.opened, {})) {
        boxes.emplace_back(opened.box);
        for (const RewardItem& item : opened.contents) {
            contents.emplace_back(item);
            const auto same = std::ranges::find_if(others, [&](const RewardItem& other) {
                return other.m_ItemCategory == item.m_ItemCategory && other.m_subType1 == item.m_subType1 &&
                       other.m_subType2 == item.m_subType2 && other.m_quantity == item.m_quantity;
            });
            // Removes one equal reward for each item in a box. If two equal rewards were earned
            // and a box held one, the other is still returned.
            if (same != others.end()) others.erase(same);
        }
    }
    if (!boxes.empty())
        Popups::Open<PanelPopupBoxReward>(Texts::Get("k_POP_REWARDS_BOX_TITLE"), boxes, std::move(contents));
    return {others.begin(), others.end()};
}
