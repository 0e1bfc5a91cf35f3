// Makes objects of a layout's elements: components, their fields, places, references and handlers.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/LayoutNode.h"

#include <unordered_map>

class FieldTable;
struct Field;
struct FieldType;

class LayoutBuilder
{
public:
    explicit LayoutBuilder(LayoutProblems& problems) : m_problems(problems) {}

    /// Builds the object at the root of the active scene, switched off.
    SceneObject& Build(const LayoutNode& root);

private:
    void BuildElement(const LayoutNode& node, SceneObject& object);
    void SetLayer(const LayoutNode& node, SceneObject& object);
    void AddModel(const LayoutNode& node, SceneObject& object);
    Component* AddComponent(const LayoutNode& node, SceneObject& object, const std::string& className);
    void AddComponents(const LayoutNode& node, SceneObject& object);
    void SetFields(const LayoutNode& node, SceneObject& object);
    void SetOwnFields(const LayoutNode& node, Component& component);
    void SetRecords(const LayoutNode& node, Component& component, const FieldTable& members, void* owner);
    bool SetTextKey(const LayoutNode& node, SceneObject& object, const std::string& name, const std::string& text);
    bool SetField(const LayoutNode& node, Component& component, const std::string& name, const std::string& text);
    void SetValue(const LayoutNode& node, Component& component, const FieldType& type, void* value,
                  const std::string& name, const std::string& text);
    void ReportUnknown(const LayoutNode& node, const std::string& attribute, const std::vector<Component*>& components);
    void FillReferences(const LayoutNode& node);
    void FillReference(const LayoutNode& node, Component& component, const Field& field);
    void FillReferencesNamedInFile();
    void WireButton(const LayoutNode& node);

    struct Reference
    {
        const LayoutNode* node;
        // the component that has the reference; the builder searches for `name` from this component's element on
        Component* component;
        const FieldType* type;
        void* value;
        std::string name;
    };

    LayoutProblems& m_problems;
    const LayoutNode* m_root = nullptr;
    std::unordered_map<const LayoutNode*, SceneObject*> m_objects;
    // for each element that is a component: the component that was made of it
    std::unordered_map<const LayoutNode*, Component*> m_components;
    std::vector<Reference> m_references; // references that the file sets by name
};
