/*
 * Runs a tile whose pages come from a subclass. Refresh() fetches them through Entries(), shows or
 * hides the tile and picks a page; from then on OnFrame() measures the time and TurnPage() moves
 * on. Subclasses use m_current, through Current(), to look up what a press leads to, so it has to
 * change together with the visible page.
 */
#include "screens/home/PanelMenuHomeWidget.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "game/RemoteSwitches.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/RemotePicture.h"

#include <algorithm>

static constexpr float secondsEach = 5.0f;

void PanelMenuHomeWidget::Describe(Fields& f)
{
    MEMBERS(f, widgetContent, themeFrame, labelTitle, objItem, textureEvent, labelInfo, countdown,
            &PanelMenuHomeWidget::OnButton_Select);
    SKIPPED(f, m_entries, m_current, m_untilTurn);
}

void PanelMenuHomeWidget::Refresh()
{
    m_entries = Entries();
    // True if the tile is shown without pages or hidden with some, so the row is laid out again
    // only when the tile appears or disappears.
    if (m_entries.empty() == Object().IsSetActive()) {
        Object().SetActive(!m_entries.empty());
        if (auto* row = Object().GetInParents<Grid>()) row->Reposition();
    }
    if (m_entries.empty()) return;
    // Stays on the same page if that is ready or if none is. An index beyond a list that has
    // become shorter wraps around: 2 with two waiting pages becomes 2 % 2 = 0.
    m_current = NextPage(m_current);
    Show(m_entries[m_current]);
}

/// Returns the next page to show, looking from page `first` on. Pages with something to collect come before those that
/// have to wait.
size_t PanelMenuHomeWidget::NextPage(size_t first) const
{
    const size_t count = m_entries.size();
    for (size_t i = first; i < first + count; ++i)
        if (m_entries[i % count].isReady) return i % count;
    return first % count;
}

/// Fills the tile with the middle part of its picture.
static void FillTile(Picture& tile)
{
    const Texture* picture = tile.GetTexture().get();
    if (!picture) return;
    const float aspect = static_cast<float>(picture->Width()) / static_cast<float>(picture->Height());
    const float wanted = static_cast<float>(tile.Width()) / static_cast<float>(tile.Height());
    // Half the width and height of the part to show. A picture of 200 x 100 in a square tile has
    // aspect 2 and wanted 1, so x is 0.25 and y is 0.5: the middle half of the width, at full
    // height.
    const float x = 0.5f * std::min(wanted / aspect, 1.0f), y = 0.5f * std::min(aspect / wanted, 1.0f);
    tile.SetTextureRect({0.5f - x, 0.5f - y, 0.5f + x, 0.5f + y});
}

void PanelMenuHomeWidget::ShowPicture(const Entry& entry)
{
    const bool isItem = entry.item.Item != eItemCategory::NONE;
    objItem->Object().SetActive(isItem);
    textureEvent->Object().SetActive(!isItem);
    if (isItem) {
        objItem->InitItem(false);
        objItem->EnableItem(entry.item, false);
        if (!entry.isReady) objItem->ShowWithoutBonus();
        objItem->ShowPicture(entry.picture);
        objItem->ToggleInput(false);
        return;
    }
    textureEvent->SetTexture(entry.banner);
    FillTile(*textureEvent);
    // The picture from the web may have other proportions than the banner, so the part to show is
    // worked out again for it.
    RemotePicture::Show(*textureEvent, entry.picture, [this] { FillTile(*textureEvent); });
}

void PanelMenuHomeWidget::Show(const Entry& entry)
{
    labelTitle->SetText(entry.title);
    ShowPicture(entry);
    labelInfo->SetText(entry.info);
    labelInfo->Object().SetActive(entry.end == 0);
    countdown->Object().SetActive(entry.end != 0);
    if (entry.end != 0) countdown->Show(entry.end, [this] { Refresh(); });
}

void PanelMenuHomeWidget::OnActivated()
{
    m_untilTurn = secondsEach;
    themeFrame->SetActive(RemoteSwitches::Get().IsSpecialThemeEnabled);
}

/// Turns to the next page when its time has come, but not while the player points at the tile and may be about to press
/// it.
void PanelMenuHomeWidget::OnFrame()
{
    const SceneObject* pointedAt = UiPointer::Hovered();
    const bool isChosen = pointedAt && pointedAt->IsBelow(Object());
    // The time runs on while the player points at the tile, so an overdue page turns as soon as
    // the pointer leaves. With fewer than two pages it doesn't run.
    if (m_entries.size() < 2 || (m_untilTurn -= Time::Delta()) > 0.0f || isChosen) return;
    m_untilTurn = secondsEach;
    TurnPage();
}

void PanelMenuHomeWidget::TurnPage()
{
    constexpr float half = 0.15f;
    const Vec3 folded(0.0f, 1.0f, 1.0f);
    // If only the visible page is ready, the search comes back to it and the tile doesn't fold.
    if (NextPage(m_current + 1) == m_current) return;
    // The page changes once the tile is folded flat, so a press before that still leads to what
    // the player sees.
    TweenScale::Begin(*widgetContent, half, folded, {.ease = Ease::In, .then = [this] {
                                                         m_current = NextPage(m_current + 1);
                                                         Show(m_entries[m_current]);
                                                         TweenScale::Begin(*widgetContent, half, Vec3(1.0f),
                                                                           {.ease = Ease::Out});
                                                     }});
}
