#include "engine/ui/widgets/DropDown.h"

#include "engine/base/Fields.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"

void DropDown::Describe(Fields& f)
{
    f("items", items);
    f("label", label);
    f("list", list);
    f("rows", rows);
    f("change", change);
    f("index", m_index);
    f("OnItem", &DropDown::OnItem);
    SKIPPED(f, changed);
}

void DropDown::OnCreated()
{
    Close();
    Choose(m_index, false);
}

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

void DropDown::Choose(int index, bool notify)
{
    bool isOther = index != m_index;
    m_index = index >= 0 && index < static_cast<int>(items.size()) ? index : -1;
    if (label) label->SetText(Value());
    if (!notify || !isOther) return;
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
    if (!list || !rows || rows->Object().ChildCount() == 0) return;
    SceneObject& first = rows->Object().Child(0);
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        bool isThere = i < rows->Object().ChildCount();
        SceneObject& row = isThere ? rows->Object().Child(i) : SceneObject::Copy(first, &rows->Object(), true);
        if (auto* text = row.GetInChildren<Label>(true)) text->SetText(items[static_cast<size_t>(i)]);
        row.GetOrAdd<Button>().click = {&Object(), "OnItem", {}};
        row.SetActive(true);
    }
    for (int i = static_cast<int>(items.size()); i < rows->Object().ChildCount(); ++i)
        rows->Object().Child(i).SetActive(false);
    list->SetActive(true);
    rows->Reposition();
}

void DropDown::Close()
{
    if (list) list->SetActive(false);
}

/// A touch anywhere else closes the list.
void DropDown::OnFrame()
{
    if (!IsOpen()) return;
    SceneObject* selected = UiPointer::Selected();
    if (selected && !selected->IsBelow(Object())) Close();
}

void DropDown::OnItem(SceneObject* row)
{
    Close();
    Choose(row->SiblingIndex());
}
