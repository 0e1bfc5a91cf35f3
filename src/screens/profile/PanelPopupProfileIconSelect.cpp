#include "screens/profile/PanelPopupProfileIconSelect.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/profile/PanelPopupProfileIconSelectObject.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/ProfilePicture.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupProfileIconSelect);

void PanelPopupProfileIconSelect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridIcons, selectButton);
    MEMBERS(f, &PanelPopupProfileIconSelect::OnButton_Select);
    SKIPPED(f, _callback, iconIndex, iconList, iconObjects);
}

static bool IsOwned(const PlayerData& player, const ProfileIcon& icon)
{
    return player.m_inventory->m_ItemsInventory.Count(
               {eItemCategory::PROFILE_ICONS, static_cast<int>(icon.m_eProfileIcon)}) > 0;
}

static std::string LockOf(const PlayerData& player, const ProfileIcon& icon)
{
    if (IsOwned(player, icon)) return {};
    const std::string source =
        PanelMenuItemObject::GetSource({eItemCategory::PROFILE_ICONS, static_cast<int>(icon.m_eProfileIcon), -1, 0, 0});
    return source.empty() ? Texts::Get("k_PROFILE_ICON_LOCKED") : source;
}

void PanelPopupProfileIconSelect::ShowPopup(IconCallback callback)
{
    _callback = std::move(callback);
    const PlayerData& player = PlayerData::Current();
    std::vector<ProfileIcon> icons = ItemTables::Current().m_ProfileIconCollection.All();
    std::ranges::stable_partition(icons, [&](const ProfileIcon& icon) { return IsOwned(player, icon); });

    iconList = {""};
    for (const ProfileIcon& icon : icons) iconList.push_back(icon.m_IconPath);
    iconObjects = Templates::MakeMany<PanelPopupProfileIconSelectObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupProfileIconSelectObject", gridIcons->Object(), iconList.size(),
        "Icon_{0:D2}");
    for (size_t i = 0; i < iconObjects.size(); ++i) {
        auto texture = i == 0 ? ProfilePicture::OfBest(player) : ProfilePicture::FindByName(iconList[i]);
        iconObjects[i]->EnableIcon(static_cast<int>(i), std::move(texture), i > 0 ? LockOf(player, icons[i - 1]) : "");
    }
    gridIcons->Reposition();
    MainButton::ShowReady(*selectButton->Get<Widget>(), false);
}

void PanelPopupProfileIconSelect::OnIconSelect(int index)
{
    iconIndex = index;
    for (size_t i = 0; i < iconObjects.size(); ++i) iconObjects[i]->SelectIcon(static_cast<int>(i) == index, false);
    MainButton::ShowReady(*selectButton->Get<Widget>(), true);
    MenuKeyboard::FrameMainButton();
}

void PanelPopupProfileIconSelect::OnButton_Select()
{
    if (iconIndex < 0)
        return PanelTooltip::AttemptShowTooltip(*selectButton, Texts::Get("k_PROFILE_SELECT_ICON"), {.offset = 75.0f});
    if (_callback) _callback(iconIndex, iconList[static_cast<size_t>(iconIndex)]);
    ClosePopup(true);
}

void PanelPopupProfileIconSelect::OnButton_Close()
{
    if (_callback) _callback(-1, "");
    PopUpBase::OnButton_Close();
}
