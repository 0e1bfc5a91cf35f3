#include "core/wiring/GroupConstructor.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/ui/widgets/Grid.h"

#include <algorithm>

// --- Panels

void GroupConstructor::Record::Describe(Fields& f)
{
    MEMBERS(f, requiresCommon, toWorld, tag, control, panels, inHierachy, panelObjects);
}

void GroupConstructor::Record::InstantiateTo(SceneObject& parent)
{
    inHierachy = true;
    for (const ReferenceObject& panel : panels)
        if (SceneObject* made = panel.Instantiate(toWorld ? nullptr : &parent)) panelObjects.emplace_back(made);
}

void GroupConstructor::Record::Clear()
{
    inHierachy = false;
    for (const Ref<SceneObject>& object : panelObjects)
        if (object) object->Destroy();
    panelObjects.clear();
}

// --- The group

void GroupConstructor::Describe(Fields& f)
{
    MEMBERS(f, collection, m_commonPanel, m_panels, collectionItems, collectionSeperators);
    f("TemplateCell", TemplateCell).SetByCode();
    f("TemplateSeperator", TemplateSeperator).SetByCode();
}

void GroupConstructor::OnActivated()
{
    if (!collection.GetTable() && collection.GetValue().IsNull())
        CreateControlGroup();
    else
        CreateGroup();
}

void GroupConstructor::OnLateFrame()
{
    if (collection.hasUpdated())
        CreateGroup();
    else if (!collection.GetTable() && collection.GetValue().IsNull())
        CreateControlGroup();
}

void GroupConstructor::CreateGroup()
{
    if (collection.IsCollection())
        CreateCollectionGroup();
    else
        CreateTemplateGroup();
}

void GroupConstructor::ClearGroup()
{
    for (auto* objects : {&collectionSeperators, &collectionItems})
        for (const Ref<SceneObject>& object : std::exchange(*objects, {}))
            if (object) object->DestroyNow();
}

static void AddCopy(const SceneObject& original, SceneObject& parent, std::vector<Ref<SceneObject>>& made)
{
    SceneObject& copy = SceneObject::Copy(original, &parent, true);
    made.emplace_back(copy);
    copy.SetActive(true); // the copy is activated, since the original may be inactive in its layout
}

void GroupConstructor::CreateCollectionGroup()
{
    ClearGroup();
    int left = collection.Count();
    collection.ForEachItem([&](const MemberPlace&) {
        if (TemplateCell) AddCopy(*TemplateCell, Object(), collectionItems);
        if (TemplateSeperator && --left > 0) AddCopy(*TemplateSeperator, Object(), collectionSeperators);
    });
    if (auto* grid = Get<Grid>()) grid->Reposition();
}

int GroupConstructor::CellPositionOf(const Component& component) const
{
    const SceneObject* cell = &component.Object();
    while (cell && cell->Parent() != &Object()) cell = cell->Parent();
    // The cell's index in the list. A cell that isn't in the list yet is just being created, and will be the last one.
    return static_cast<int>(std::find(collectionItems.begin(), collectionItems.end(), cell) - collectionItems.begin());
}

/// Shows the common panel, such as a dark background, while any visible panel needs it.
void GroupConstructor::UpdateCommonPanel()
{
    bool isNeeded = std::any_of(m_panels.begin(), m_panels.end(),
                                [](const Record& panel) { return panel.inHierachy && panel.requiresCommon; });
    if (isNeeded && !m_commonPanel.inHierachy)
        m_commonPanel.InstantiateTo(Object());
    else if (!isNeeded && m_commonPanel.inHierachy)
        m_commonPanel.Clear();
}

void GroupConstructor::CreateTemplateGroup()
{
    std::string tag = collection.GetValue().Text();
    auto found = std::find_if(m_panels.begin(), m_panels.end(),
                              [&](const Record& panel) { return Text::EqualsIgnoringCase(panel.tag, tag); });
    if (found == m_panels.end() || found->inHierachy) return;
    for (Record& panel : m_panels)
        if (panel.inHierachy) panel.Clear();
    Show(*found);
}

void GroupConstructor::CreateControlGroup()
{
    for (Record& panel : m_panels) {
        if (!panel.control.hasUpdated()) continue;
        bool isWanted = Text::EqualsIgnoringCase(panel.control.GetValue().Text(), panel.tag);
        if (isWanted && !panel.inHierachy)
            Show(panel);
        else if (!isWanted && panel.inHierachy)
            panel.Clear();
    }
    UpdateCommonPanel();
}

/// Shows a panel, in front of the common one (such as a dark background) if the panel needs it.
void GroupConstructor::Show(Record& panel)
{
    panel.inHierachy = true;
    UpdateCommonPanel();
    panel.InstantiateTo(Object());
}
