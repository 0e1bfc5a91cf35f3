// Fills its object with copies of templates, depending on the value to which `collection` refers. For a list, it makes
// one cell for each item; for a text, it shows the panel whose tag equals the text. Without `collection`, each panel
// has a reference of its own (`control`), and is shown while the value there equals the panel's tag.
//
//     <grid name="gridRewards">
//       <GroupConstructor TemplateCell="cell">
//         <collection m_Object="PanelPopupRewards" attributePath="PanelPopupRewards/rewards"/>
//       </GroupConstructor>
//       <row name="cell" active="false"/>
//     </grid>
#pragma once

#include "core/wiring/ReferenceIterator.h"
#include "engine/scene/SceneObject.h"

class GroupConstructor : public Component
{
public:
    /// A panel: the objects of the layout from which it is copied, and the copies while it is shown.
    struct Record
    {
        bool requiresCommon = false; // true: the common panel is shown behind this one
        bool toWorld = false;        // if true, the panel's objects are created at the root of the scene
        std::string tag;
        ReferenceProperty control;
        std::vector<ReferenceObject> panels;

        bool inHierachy = false;
        std::vector<Ref<SceneObject>> panelObjects;

        void Describe(Fields& f);
        void InstantiateTo(SceneObject& parent);
        void Clear();
    };

    ReferenceIterator collection;
    Record m_commonPanel;
    std::vector<Record> m_panels;
    Ref<SceneObject> TemplateCell;
    Ref<SceneObject> TemplateSeperator; // the template for what stands between two cells

    void Describe(Fields& f) override;
    void OnCreated() override { ReferenceProperty::SetOwnerOfAll(*this); }
    void OnActivated() override;
    void OnLateFrame() override;

    void CreateGroup();
    void ClearGroup();
    /// Returns the index of the list item in whose cell the component lies.
    int CellPositionOf(const Component& component) const;

private:
    void CreateCollectionGroup();
    void CreateTemplateGroup();
    void CreateControlGroup();
    void Show(Record& panel);
    void UpdateCommonPanel();

    std::vector<Ref<SceneObject>> collectionItems;
    std::vector<Ref<SceneObject>> collectionSeperators;
};
