/*
 * Builds one list from the titles that a player owns and those still to be earned. For the local
 * player, selecting and wearing are separate steps: a tap on a row only changes selectedTitle, and
 * the buttons write to PlayerData. RefreshOwnedItems then reads the worn title back, redraws the
 * rows and clears the selection. LoadTitles has to run before SetTitle, which goes through the
 * rows.
 */
#include "screens/profile/PanelPopUpTitleSystem.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/profile/PanelPopUpTitleSystemObject.h"
#include "services/analytics/Reports.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/input/MenuKeyboard.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopUpTitleSystem);

void PanelPopUpTitleSystem::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, spriteCurrentTitle, labeleCurrentTitle, scrollView, table, objButtons, applyButton, blankButton);
    MEMBERS(f, &PanelPopUpTitleSystem::OnButton_Apply, &PanelPopUpTitleSystem::OnButton_LeaveBlank);
    SKIPPED(f, titleList, selectedTitle);
}

/// Returns the titles that can still be earned, the rarest first. Hidden ones are left out.
static std::vector<const Title*> TitlesToEarn(const std::vector<const Title*>& owned)
{
    std::vector<const Title*> others;
    // Ownership is compared by address, so the owned titles must be pointers into this same
    // collection.
    for (const Title& title : ItemTables::Current().m_TitleCollection)
        if (title.m_IsVisible && std::ranges::count(owned, &title) == 0) others.push_back(&title);
    // Titles of equal rarity keep the order of the collection.
    std::ranges::stable_sort(others, std::greater(), &Title::m_TitleRarity);
    return others;
}

void PanelPopUpTitleSystem::ShowPopup()
{
    Reports::Record("OnTitleSectionVisit");
    LoadTitles(PlayerData::Current().m_inventory->m_ItemsInventory.GetOwnedTitleList(), true);
    RefreshOwnedItems();
}

void PanelPopUpTitleSystem::ShowPopup(const PlayerProfileData& other)
{
    LoadTitles(other.GetAllTitles(), false);
    // Without these buttons, nothing here can change what the local player wears.
    objButtons->SetActive(false);
    SetTitle(other.GetActiveTitle());
}

void PanelPopUpTitleSystem::LoadTitles(std::vector<const Title*> titles, bool isSelf)
{
    // Taken before the list grows, since it marks the border between the two groups. With 3 owned
    // titles and 5 to earn, rows 0 to 2 are owned and rows 3 to 7 are not.
    const size_t ownedCount = titles.size();
    std::ranges::copy(TitlesToEarn(titles), std::back_inserter(titles));
    titleList = Templates::MakeMany<PanelPopUpTitleSystemObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopUpTitleSystemObject", table->Object(), titles.size(), "Title_{0:D2}");
    // A row's id is its index in titleList; OnButton_Apply relies on this.
    for (size_t i = 0; i < titleList.size(); ++i)
        titleList[i]->InitTitle(static_cast<int>(i), *titles[i], i < ownedCount, isSelf);
    table->Reposition();
    scrollView->ResetPosition();
}

void PanelPopUpTitleSystem::RefreshOwnedItems()
{
    SetTitle(ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, PlayerData::Current().GetActiveTitle()));
    // No row has the id -1, so this removes the mark from the list.
    OnAttemptSelectTitle(-1);
}

void PanelPopUpTitleSystem::ShowWorn(Sprite& sign, Label& name, const Title* title)
{
    constexpr float dimmed = 0.35f;
    sign.SetSpriteName(title ? title->GetTitleIcon() : "TitleCommon");
    sign.SetAlpha(title ? 1.0f : dimmed);
    name.SetText(title ? title->GetName() : Texts::Get("k_NO_TITLE_ACTIVE"));
    name.SetColor(title ? title->GetColor() : Color());
}

// Null means that no title is worn. The rows are then compared with eTitle::NONE, and the button
// for leaving it blank is disabled, as there is nothing to take off.
void PanelPopUpTitleSystem::SetTitle(const Title* title)
{
    ShowWorn(*spriteCurrentTitle, *labeleCurrentTitle, title);
    for (const auto& row : titleList) row->ShowActive(title ? title->m_eTitle : eTitle::NONE);
    blankButton->Get<Button>()->SetEnabled(title != nullptr);
}

void PanelPopUpTitleSystem::OnAttemptSelectTitle(int index)
{
    selectedTitle = index;
    for (const auto& row : titleList) row->UpdateSelection(index);
    MainButton::ShowReady(*applyButton->Get<Widget>(), index >= 0);
    MenuKeyboard::FrameMainButton();
}

void PanelPopUpTitleSystem::OnButton_Apply()
{
    // Apply can be pressed before a title is selected. The tooltip tells what to do, and the
    // return keeps -1 from being used as an index.
    if (selectedTitle < 0)
        return PanelTooltip::AttemptShowTooltip(*applyButton, Texts::Get("k_PROFILE_SELECT_TITLE"), {.offset = 75.0f});
    PlayerData::Current().SetActiveTitle(titleList[static_cast<size_t>(selectedTitle)]->GetTitle());
    RefreshOwnedItems();
}

void PanelPopUpTitleSystem::OnButton_LeaveBlank()
{
    PlayerData::Current().SetActiveTitle(eTitle::NONE);
    RefreshOwnedItems();
}
