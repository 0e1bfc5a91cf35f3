/*
 * Shows one title and sorts out what a tap on it means. The popup gives the row its id and its
 * flags in InitTitle, then calls ShowActive and UpdateSelection whenever the worn or selected
 * title changes. A tap goes back to the popup as that id, or opens the title's information.
 */
#include "screens/profile/PanelPopUpTitleSystemObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "items/tables/Collectables.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupItemInfo.h"

LISTED_COMPONENT(PanelPopUpTitleSystemObject);

void PanelPopUpTitleSystemObject::Describe(Fields& f)
{
    MEMBERS(f, objSelection, spriteBkg, labelTitle, spriteTitleIcon, activeColor);
    MEMBERS(f, &PanelPopUpTitleSystemObject::OnButton_Selected, &PanelPopUpTitleSystemObject::OnButton_Info);
    SKIPPED(f, _id, _eTitle, _isOwned, _isSelf);
}

void PanelPopUpTitleSystemObject::InitTitle(int id, const Title& title, bool isOwned, bool isSelf)
{
    constexpr float dimmed = 0.4f;
    // colour of titles that the player doesn't have; still readable, since the player may want to earn them
    constexpr Color pale(0.6f, 0.66f, 0.78f);
    _id = id;
    _eTitle = title.m_eTitle;
    _isOwned = isOwned;
    _isSelf = isSelf;
    objSelection->SetActive(false);
    labelTitle->SetText(title.GetName());
    labelTitle->SetColor(isOwned ? title.GetColor() : pale);
    spriteTitleIcon->SetSpriteName(title.GetTitleIcon());
    spriteTitleIcon->SetAlpha(isOwned ? 1.0f : dimmed);
}

// Only an owned title can get activeColor. The others keep the default colour and are dimmed.
void PanelPopUpTitleSystemObject::ShowActive(eTitle worn)
{
    constexpr float dimmed = 0.31f;
    spriteBkg->SetColor(_isOwned && _eTitle == worn ? activeColor : Color());
    spriteBkg->SetAlpha(_isOwned ? 1.0f : dimmed);
}

// Each row compares the id with its own, so one call on all rows moves the mark.
void PanelPopUpTitleSystemObject::UpdateSelection(int selectionId) { objSelection->SetActive(selectionId == _id); }

void PanelPopUpTitleSystemObject::OnButton_Selected()
{
    // A title that can't be chosen shows its information instead. This also holds for an owned
    // title in another player's list, where _isSelf is false.
    if (!_isOwned || !_isSelf) return OnButton_Info();
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Button");
    // The row keeps no pointer to its popup but looks for it among its parents.
    if (auto* popup = Object().GetInParents<PanelPopUpTitleSystem>()) popup->OnAttemptSelectTitle(_id);
}

void PanelPopUpTitleSystemObject::OnButton_Info()
{
    Reports::Record("OnTitleViewed", {{"title", _eTitle}});
    Popups::Open<PanelPopupItemInfo>(ItemInfo(eItemCategory::TITLE, static_cast<int>(_eTitle), 0, 0, 0));
}
