/*
 * Shows one chosen text and, while open, a list with one row per item. Open fills the rows, moves
 * the list under the screen object and shows it; Close hides it and brings it back. A click on a
 * row arrives in OnItem, which closes the list and passes the row's place among its siblings to
 * Choose. So row k must always show item k. Choose is the one place that sets the index, updates
 * the label and tells listeners.
 */
#include "engine/ui/widgets/DropDown.h"

#include "engine/base/Fields.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ScrollView.h"

#include <algorithm>

void DropDown::Describe(Fields& f)
{
    MEMBERS(f, items, label, list, window, rows, change);
    f("index", m_index);
    // The rows call OnItem by its name, as a string set in FillRows, so a new name must be changed
    // in both places.
    MEMBERS(f, &DropDown::OnItem);
    SKIPPED(f, changed);
}

void DropDown::OnCreated()
{
    Close();
    Choose(m_index, false);
}

// While open, the list may hang under the screen, where it wouldn't disappear together with the
// drop-down.
void DropDown::OnDeactivated() { Close(); }

std::string DropDown::Value() const
{
    bool isChosen = m_index >= 0 && m_index < static_cast<int>(items.size());
    return isChosen ? items[static_cast<size_t>(m_index)] : std::string();
}

void DropDown::SetItems(std::vector<std::string> texts, int index)
{
    Close();
    items = std::move(texts);
    Choose(index, false);
}

// An index outside the items becomes -1, which shows an empty text. With three items, 0 to 2 are
// kept, while 3 gives -1.
void DropDown::Choose(int index, bool notify)
{
    bool isOther = index != m_index;
    m_index = index >= 0 && index < static_cast<int>(items.size()) ? index : -1;
    if (label) label->SetText(Value());
    if (!notify || !isOther) return;
    // A listener of changed may destroy this drop-down, so self is tested before any member is
    // used again.
    Ref<DropDown> self = this;
    changed.Raise(m_index);
    if (self) change.Send(*this, m_index);
}

// --- The list

bool DropDown::IsOpen() const { return list && list->IsSetActive(); }

void DropDown::OnClick()
{
    if (!IsEnabled()) return;
    if (IsOpen())
        Close();
    else
        Open();
}

void DropDown::Open()
{
    // The first row is the pattern for all others, so without it there is nothing to open.
    if (!list || !rows || rows->Object().ChildCount() == 0) return;
    FillRows();
    if (window) PlaceList();
    list->SetActive(true);
    rows->Reposition();
    if (auto* view = rows->Object().GetInParents<ScrollView>()) view->ResetPosition();
}

/// Places the list below the drop-down, or above it if there is more room. The list becomes a child of the screen,
/// since a scroll view around the drop-down would clip it.
void DropDown::PlaceList()
{
    constexpr float distance = 4.0f;
    SceneObject& screen = UiRoot::Get().Object();
    Vec4 bounds = Get<Widget>()->LocalBounds();
    Vec2 low(screen.ToLocal(Object().ToWorld({bounds.x, bounds.y, 0.0f})));
    Vec2 high(screen.ToLocal(Object().ToWorld({bounds.z, bounds.w, 0.0f})));
    // The screen's origin is in its middle. If it were 720 high, a drop-down from y -200 to -160
    // would have 360 - 200 - 8 = 152 below and 360 + 160 - 8 = 512 above. Five rows of 40 need
    // 200, so the list would go up, with its middle at -160 + 4 + 100 = -56.
    float below = low.y + UiRoot::Height / 2 - 2 * distance, above = UiRoot::Height / 2 - high.y - 2 * distance;
    float needed = rows->cellHeight * static_cast<float>(items.size());
    bool goesUp = needed > below && above > below;
    float height = std::min(needed, goesUp ? above : below);
    window->SetSize(window->Width(), ToInt(height));
    list->SetParent(&screen);
    list->SetLocalPosition(
        {(low.x + high.x) / 2, goesUp ? high.y + distance + height / 2 : low.y - distance - height / 2, 0.0f});
}

void DropDown::FillRows()
{
    SceneObject& first = rows->Object().Child(0);
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        bool isThere = i < rows->Object().ChildCount();
        SceneObject& row = isThere ? rows->Object().Child(i) : SceneObject::Copy(first, &rows->Object(), true);
        if (auto* text = row.GetInChildren<Label>(true)) text->SetText(items[static_cast<size_t>(i)]);
        row.GetOrAdd<Button>().click = {&Object(), "OnItem", {}};
        row.SetActive(true);
    }
    // Rows left over from a longer list are hidden, not destroyed, so that a later call can use
    // them again.
    for (int i = static_cast<int>(items.size()); i < rows->Object().ChildCount(); ++i)
        rows->Object().Child(i).SetActive(false);
}

void DropDown::Close()
{
    if (!list) return;
    list->SetActive(false);
    if (list->Parent() != &Object()) list->SetParent(&Object());
}

/// Closes the list as soon as the player touches anything else.
void DropDown::OnFrame()
{
    if (!IsOpen()) return;
    SceneObject* selected = UiPointer::Selected();
    // Both tests are needed, since an open list may no longer be below the drop-down in the tree.
    // No selection at all closes it too.
    if (!selected || (!selected->IsBelow(Object()) && !selected->IsBelow(*list))) Close();
}

void DropDown::OnItem(SceneObject* row)
{
    Close();
    Choose(row->SiblingIndex());
}
