// Fills its object with copies of templates, depending on a reference: one cell for each item of a list, or the panel
// whose tag equals a text. Without that reference, each panel has its own, and shows while its value equals the panel's
// tag.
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
    /// A panel: its templates, and their copies while it shows.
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
    void OnCreated() override { ReferenceProperty::Adopt(*this); }
    void OnActivated() override;
    void OnLateFrame() override;

    void CreateGroup();
    void ClearGroup();
    /// Returns the index of the list item in whose cell the component lies.
    int PositionOf(const Component& component) const;

private:
    void CreateCollectionGroup();
    void CreateTemplateGroup();
    void CreateControlGroup();
    void Show(Record& panel);
    void UpdateCommonPanel();

    std::vector<Ref<SceneObject>> collectionItems;
    std::vector<Ref<SceneObject>> collectionSeperators;
};
