/*
 * Turns a tree of layout nodes into scene objects with components, and fills their fields from the
 * nodes' attributes. Build first makes everything from the top down, and notes in m_objects and
 * m_components what the nodes became. Only then does it set references: those named in the file,
 * then those whose field name matches an element. Buttons are wired last. The notes hold addresses
 * of nodes, so the node tree must stay where it is during a build. Mistakes in the file are
 * reported to m_problems, and the build goes on.
 */
#include "engine/ui/layout/LayoutBuilder.h"

#include "engine/base/Contains.h"
#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/models/Model.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Layers.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/layout/DidYouMean.h"
#include "engine/ui/layout/LayoutPlaces.h"
#include "engine/ui/layout/LayoutScope.h"
#include "engine/ui/layout/LayoutValues.h"
#include "engine/ui/layout/MethodCall.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/Table.h"
#include "engine/ui/widgets/TextKey.h"

#include <algorithm>

// --- Components

namespace {

struct Element
{
    const char* tag;
    std::vector<const char*> components;
};

const std::vector<Element>& PlainElements()
{
    static const auto& elements = *new std::vector<Element>{
        {"object", {}},         {"widget", {"Widget"}},   {"label", {"Label"}},
        {"sprite", {"Sprite"}}, {"picture", {"Picture"}}, {"group", {"DrawGroup", "Widget"}},
    };
    return elements;
}

/// Attributes that the builder itself reads, not a component.
constexpr std::string_view reservedNames[] = {"name",  "class", "enabled",  "absent",   "active", "tag",   "rect",
                                              "x",     "y",     "anchor",   "margin",   "size",   "touch", "cell",
                                              "layer", "model", "position", "rotation", "scale"};
// SetFields skips these names, so a component's field that is called "size", say, can only be set
// in an element of its own, through SetOwnFields.
bool IsReserved(std::string_view attribute) { return Contains(reservedNames, attribute); }

/// Short names of fields that most files set.
constexpr std::pair<std::string_view, const char*> shortNames[] = {
    {"font", "fontSize"}, {"sprite", "spriteName"}, {"lines", "maxLines"}, {"perLine", "maxPerLine"}};
// Turns "font" into "fontSize"; a name without a short form comes back unchanged. SetRecords
// doesn't call this, so records need the full names.
std::string FieldName(const std::string& attribute)
{
    for (auto [shortName, name] : shortNames)
        if (attribute == shortName) return name;
    return attribute;
}

}

// Returns the object's component of that class, and makes it only if there is none yet. The tag,
// the class attribute and a child element can therefore ask for the same class without doubling
// it. Null if the class isn't registered.
Component* LayoutBuilder::AddComponent(const LayoutNode& node, SceneObject& object, const std::string& className)
{
    for (const auto& component : object.Components())
        if (ComponentTypes::NameOf(*component) == className) return component.get();
    std::unique_ptr<Component> made = ComponentTypes::Make(className);
    if (made) return &object.AddComponent(std::move(made));
    node.Report(m_problems, "has a class that nobody registered: " + className);
    return nullptr;
}

// The order counts: the checks for a Widget and for a click field look at what the earlier steps
// added. Values aren't set here but in SetFields, when all components exist.
void LayoutBuilder::AddComponents(const LayoutNode& node, SceneObject& object)
{
    auto plain = std::find_if(PlainElements().begin(), PlainElements().end(),
                              [&](const Element& element) { return node.tag == element.tag; });
    if (plain == PlainElements().end())
        node.Report(m_problems, "is neither a plain element nor an archetype");
    else
        for (const char* className : plain->components) AddComponent(node, object, className);
    bool hasRectangle = node.Find("size") || node.Find("rect") || node.Find("anchor") || node.Find("touch");
    if (hasRectangle && !object.Get<Widget>()) AddComponent(node, object, "Widget");

    for (const std::string& className : LayoutScope::ClassesOf(node)) AddComponent(node, object, className);
    // For an unregistered class, null is stored. SetFields and FillReference test for it.
    for (const LayoutNode& child : node.children)
        if (child.IsComponent()) m_components[&child] = AddComponent(child, object, child.tag);
    if (node.Get("touch") == "true" || node.Find("click")) {
        AddComponent(node, object, "TouchArea");
        if (auto* widget = object.Get<Widget>()) widget->resizesTouchArea = true;
    }
    // Another class may have a click field of its own. SetFields then finds a taker for the
    // attribute, and no Button is needed.
    bool isClickTaken = std::any_of(object.Components().begin(), object.Components().end(),
                                    [](const auto& component) { return FieldsOf(*component).Find("click"); });
    if (node.Find("click") && !isClickTaken) AddComponent(node, object, "Button");
}

// --- Fields

static std::vector<std::string> MethodsAround(const SceneObject& object)
{
    std::vector<std::string> names;
    for (const SceneObject* at = &object; at; at = at->Parent())
        for (const auto& component : at->Components())
            for (const Method& method : FieldsOf(*component).Methods()) names.push_back(method.name);
    return names;
}

// False means that the component has no such field, so the caller can try the next one. A bad
// value still counts as taken: SetValue reports it, and the attribute goes no further.
bool LayoutBuilder::SetField(const LayoutNode& node, Component& component, const std::string& name,
                             const std::string& text)
{
    const Field* field = FieldsOf(component).Find(FieldName(name));
    if (!field || field->isSkipped) return false;
    SetValue(node, component, *field->type, field->In(static_cast<Described*>(&component)), name, text);
    return true;
}

// Writes the text to the field at value. A method is looked up at once, since the components of
// the objects above already exist. A reference may name an element that isn't built yet, so it
// only joins m_references, and the field must stay at its address until FillReferencesNamedInFile.
void LayoutBuilder::SetValue(const LayoutNode& node, Component& component, const FieldType& type, void* value,
                             const std::string& name, const std::string& text)
{
    if (type.kind == FieldKind::Ref) {
        m_references.push_back({&node, &component, &type, value, text});
    } else if (&type == &FieldTypeOf<MethodCall>()) {
        auto& call = *static_cast<MethodCall*>(value);
        if (!call.Find(component.Object(), text))
            node.Report(m_problems,
                        "calls a method that no class around it lists: " + call.method +
                            (m_root->Find("class") ? DidYouMean(call.method, MethodsAround(component.Object()))
                                                   : " (nobody registered a class " + m_root->Name() + ")"));
    } else if (LayoutValues::Read(type, value, text)) {
        return;
    } else if (type.kind == FieldKind::Shared) {
        node.Report(m_problems, "needs an asset that doesn't exist for its " + name + ": " + text);
    } else {
        // Only types with named values give candidates. For others the list stays empty, and
        // DidYouMean adds nothing.
        std::vector<std::string> known;
        if (type.names)
            for (auto [enumerator, number] : type.names().All()) known.emplace_back(enumerator);
        node.Report(m_problems, "can't have " + name + "=\"" + text + "\"" + DidYouMean(text, known));
    }
}

/// For enabled="false": disables the component that reacts to the player, such as a button or a text input. If there is
/// none, disables everything that is drawn or touched.
static void Disable(SceneObject& object)
{
    auto isDrawn = [](const Component& component) {
        return dynamic_cast<const Widget*>(&component) || dynamic_cast<const DrawGroup*>(&component) ||
               dynamic_cast<const TouchArea*>(&component);
    };
    // One component that is neither drawn nor touched makes the object a control. A Widget beside
    // such a component stays enabled, and only the other is disabled; a Widget alone is disabled
    // itself.
    bool isControl = !std::all_of(object.Components().begin(), object.Components().end(),
                                  [&](const auto& component) { return isDrawn(*component); });
    for (const auto& component : object.Components())
        if (!isControl || !isDrawn(*component)) component->SetEnabled(false);
}

/// The object's components in the order in which a name is looked up. A screen's own class comes before the widgets on
/// the same object, and a list before its widget, since both have a "pivot".
static std::vector<Component*> OwnClassesFirst(const LayoutNode& node, const SceneObject& object)
{
    std::vector<Component*> components;
    for (const auto& component : object.Components()) components.push_back(component.get());
    std::stable_partition(components.begin(), components.end(), [](Component* component) {
        return dynamic_cast<Grid*>(component) || dynamic_cast<Table*>(component);
    });
    std::vector<std::string> classes = LayoutScope::ClassesOf(node);
    // This second sort outranks the first, and both keep the order within a group. With
    // class="MyScreen", the components Widget, Grid, MyScreen become Grid, Widget, MyScreen, and
    // then MyScreen, Grid, Widget.
    std::stable_partition(components.begin(), components.end(),
                          [&](Component* component) { return Contains(classes, ComponentTypes::NameOf(*component)); });
    return components;
}

/// Handles text="k_...", which names a text in the player's language.
bool LayoutBuilder::SetTextKey(const LayoutNode& node, SceneObject& object, const std::string& name,
                               const std::string& text)
{
    // False passes the attribute on to the components, so a text without "k_", or on an object
    // without a Label, is set as an ordinary field.
    if (name != "text" || !text.starts_with("k_") || !object.Get<Label>()) return false;
    object.GetOrAdd<TextKey>().SetKey(text);
    if (!Texts::Has(text)) node.Report(m_problems, "has a text that no language knows: " + text);
    return true;
}

void LayoutBuilder::ReportUnknown(const LayoutNode& node, const std::string& attribute,
                                  const std::vector<Component*>& components)
{
    // Reserved and short names are candidates too, so the slip "anchr" brings up "anchor".
    std::vector<std::string> known(std::begin(reservedNames), std::end(reservedNames));
    for (const auto& [shortName, name] : shortNames) known.emplace_back(shortName);
    for (Component* component : components)
        for (const Field& field : FieldsOf(*component).All())
            if (!field.isSkipped) known.push_back(field.name);
    node.Report(m_problems, "has nothing called " + attribute + DidYouMean(attribute, known));
}

// The element's own attributes come first, then its component elements, so the latter win if both
// set a field. Disabling comes after them, and therefore overrides an enabled="true" in a
// component element.
void LayoutBuilder::SetFields(const LayoutNode& node, SceneObject& object)
{
    // This is a list of its own, because SetTextKey can add a component to the object while the
    // attributes are walked.
    std::vector<Component*> components = OwnClassesFirst(node, object);
    for (const auto& [name, text] : node.attributes) {
        auto takesIt = [&](Component* component) { return SetField(node, *component, name, text); };
        if (IsReserved(name) || SetTextKey(node, object, name, text)) continue;
        // The search stops at the first component that takes the attribute, so the order from
        // OwnClassesFirst decides which one gets it.
        if (std::none_of(components.begin(), components.end(), takesIt)) ReportUnknown(node, name, components);
    }
    for (const LayoutNode& child : node.children)
        if (Component* component = child.IsComponent() ? m_components[&child] : nullptr)
            SetOwnFields(child, *component);

    // SetField writes straight into the fields' memory, so the widget has to be told of the
    // changes.
    if (auto* widget = object.Get<Widget>()) widget->MarkChanged();
    if (node.Get("enabled") == "false") Disable(object);
    auto* sprite = object.Get<Sprite>();
    if (sprite && !sprite->SpriteName().empty() && !sprite->IsFound())
        node.Report(m_problems, "shows a sprite that doesn't exist: " + sprite->SpriteName());
}

/// Sets the fields of an element that is a component.
void LayoutBuilder::SetOwnFields(const LayoutNode& node, Component& component)
{
    for (const auto& [name, text] : node.attributes) {
        if (name == "enabled")
            component.SetEnabled(text != "false");
        else if (name != "name" && !SetField(node, component, name, text))
            ReportUnknown(node, name, {&component});
    }
    // The owner travels on as a void*, so it must become a Described* first, the same starting
    // point that SetField gives to Field::In.
    SetRecords(node, component, FieldsOf(component), static_cast<Described*>(&component));
}

/// Fills the component's records from the elements within it. For a list, each element is one item.
void LayoutBuilder::SetRecords(const LayoutNode& node, Component& component, const FieldTable& members, void* owner)
{
    // Counting first gives a list its full size with its first item, so items don't move after
    // SetValue has noted addresses in them. Three elements with the same tag ask for size 3 each
    // time, and done picks the items 0, 1 and 2.
    std::map<std::string, size_t> counts;
    for (const LayoutNode& child : node.children) ++counts[child.tag];
    std::map<std::string, size_t> done;
    for (const LayoutNode& child : node.children) {
        const Field* field = members.Find(child.tag);
        const FieldType* type = field ? field->type : nullptr;
        void* value = field ? field->In(owner) : nullptr;
        if (type && type->kind == FieldKind::List && type->resize(value, counts[child.tag])) {
            value = type->at(value, done[child.tag]++);
            type = &type->element();
        }
        // Unknown names end up here with a null type, and so do simple fields, lists that couldn't
        // be resized and lists of anything but records.
        if (!type || type->kind != FieldKind::Record) {
            child.Report(m_problems, "is no record of " + ComponentTypes::NameOf(component));
            continue;
        }
        const FieldTable& parts = type->record();
        for (const auto& [name, text] : child.attributes) {
            const Field* part = parts.Find(name);
            if (part && !part->isSkipped)
                SetValue(child, component, *part->type, part->In(value), name, text);
            else
                child.Report(m_problems, "has nothing called " + name);
        }
        SetRecords(child, component, parts, value);
    }
}

// --- References and handlers

/// Returns the object or component to which a reference of that type can point: one of the element itself, or else the
/// first one below it.
static const Tracked* Acceptable(const FieldType& type, const SceneObject& object)
{
    // The search goes depth first: a match deep within the first child comes before the second
    // child itself.
    if (type.accepts(&object)) return &object;
    for (const auto& component : object.Components())
        if (type.accepts(component.get())) return component.get();
    for (int i = 0; i < object.ChildCount(); ++i)
        if (const Tracked* found = Acceptable(type, object.Child(i))) return found;
    return nullptr;
}

// Points a member at the element that bears the member's name. A single reference that is already
// set is left alone; a list of references is filled anew if there are such elements.
void LayoutBuilder::FillReference(const LayoutNode& node, Component& component, const Field& field)
{
    void* value = field.In(static_cast<Described*>(&component));
    const bool isOpen = field.type->kind == FieldKind::Ref && !*static_cast<AnyRef*>(value);
    const bool isList = field.type->kind == FieldKind::List && field.type->element().kind == FieldKind::Ref;
    if (!isOpen && !isList) return;
    std::vector<const LayoutNode*> named = LayoutScope::FindAll(node, field.name);
    auto targetOf = [&](const LayoutNode& element, const FieldType& type) -> const Tracked* {
        if (element.IsComponent()) {
            Component* own = m_components[&element]; // null if the class isn't registered
            return own && type.accepts(own) ? own : nullptr;
        }
        return Acceptable(type, *m_objects.at(&element));
    };
    if (isOpen) {
        for (const LayoutNode* element : named)
            if (const Tracked* target = targetOf(*element, *field.type)) {
                *static_cast<AnyRef*>(value) = AnyRef(target);
                return;
            }
        if (!named.empty()) named[0]->Report(m_problems, "is another kind of element than its class expects");
        // Parts of models are tried only if no element has the name. A member without any match
        // stays null, and that isn't reported.
        const LayoutNode* figure = named.empty() ? LayoutScope::FindByModel(node, field.name) : nullptr;
        if (figure) *static_cast<AnyRef*>(value) = Acceptable(*field.type, *m_objects.at(figure)->FindDeep(field.name));
    }
    // A member that is a list refers to all elements with its name.
    if (isList && !named.empty()) {
        field.type->resize(value, named.size());
        // The list may not have taken the size asked for, so its real count bounds the loop. An
        // element of the wrong kind leaves a null at its position, so the others keep their
        // places.
        size_t count = std::min(named.size(), field.type->count(value));
        for (size_t i = 0; i < count; ++i)
            *static_cast<AnyRef*>(field.type->at(value, i)) = AnyRef(targetOf(*named[i], field.type->element()));
    }
}

// Component elements and the records in them have no object of their own, so the walk ends there.
// A reference that the element names in an attribute is left out, even if its target wasn't found:
// the file's word counts, not the field's name.
void LayoutBuilder::FillReferences(const LayoutNode& node)
{
    auto object = m_objects.find(&node);
    if (object == m_objects.end()) return;
    for (const auto& component : object->second->Components())
        for (const Field& field : FieldsOf(*component).All())
            if (!field.isSkipped && !field.isSetByCode &&
                !(field.type->kind == FieldKind::Ref && node.Find(field.name)))
                FillReference(node, *component, field);
    for (const LayoutNode& child : node.children) FillReferences(child);
}

/// A button named "buttonClose" calls OnButton_Close, unless the file names another method.
void LayoutBuilder::WireButton(const LayoutNode& node)
{
    // "buttonClose" without the 6 letters of the prefix leaves "Close", which gives
    // OnButton_Close. If there is no such method, click is emptied, and nothing is reported.
    constexpr std::string_view prefix = "button";
    auto object = m_objects.find(&node);
    if (object == m_objects.end()) return;
    auto* button = object->second->Get<Button>();
    std::string name = node.Name();
    if (button && !button->click.IsSet() && name.starts_with(prefix))
        if (!button->click.Find(*object->second, "OnButton_" + name.substr(prefix.size()))) button->click = {};
    for (const LayoutNode& child : node.children) WireButton(child);
}

// --- The whole

void LayoutBuilder::SetLayer(const LayoutNode& node, SceneObject& object)
{
    const std::string* name = node.Find("layer");
    if (!name) return;
    int layer = Layers::Find(*name);
    if (layer < 0)
        node.Report(m_problems, "lies on a layer that doesn't exist: " + *name);
    else
        object.SetLayer(layer);
}

void LayoutBuilder::AddModel(const LayoutNode& node, SceneObject& object)
{
    const std::string* path = node.Find("model");
    if (!path) return;
    if (auto model = Resources::Load<Model>(*path))
        model->AddTo(object);
    else
        node.Report(m_problems, "shows a model that doesn't exist: " + *path);
}

// An element gets its components, fields and depth before its children are made, since their
// method calls and draw groups look upwards.
void LayoutBuilder::BuildElement(const LayoutNode& node, SceneObject& object)
{
    m_objects[&node] = &object;
    object.SetTag(node.Get("tag"));
    SetLayer(node, object);
    AddModel(node, object);
    AddComponents(node, object);
    SetFields(node, object);
    // The file gives the depth relative to the draw group around this one, so that a popup's content lies in front of
    // its frame.
    auto* group = object.Get<DrawGroup>();
    auto* around = object.Parent() ? object.Parent()->GetInParents<DrawGroup>() : nullptr;
    // The outer group's depth is already final here, so depths add up from the outside in: a group
    // with 2 inside one with 10 gets 12, and a group with 1 inside that gets 13. A second run for
    // the same group would add the outer depth again.
    if (group && around) group->SetDepth(around->Depth() + group->Depth());
    LayoutPlaces::Place(node, object, m_problems);
    for (const LayoutNode& child : node.children) {
        if (child.IsComponent()) continue;
        std::string name = child.Name().empty() ? child.tag : child.Name();
        SceneObject& made = SceneObject::Create(std::move(name), &object);
        BuildElement(child, made);
        // This comes after the child's whole subtree is built, and only the exact text "false"
        // switches it off.
        if (child.Get("active") == "false") made.SetActive(false);
    }
}

/// Sets references to elements by their names. A name means the nearest element in the tree that has it.
void LayoutBuilder::FillReferencesNamedInFile()
{
    for (const Reference& reference : m_references) {
        const Tracked* target = nullptr;
        // Each step up searches everything below that object, then the object itself. If the name
        // is found but nothing there has the right type, the search goes on one level higher.
        for (SceneObject* at = &reference.component->Object(); at && !target; at = at->Parent()) {
            SceneObject* named = at->FindDeep(reference.name);
            if (!named && at->Name() == reference.name) named = at;
            if (named) target = Acceptable(*reference.type, *named);
        }
        if (!target) reference.node->Report(m_problems, "refers to something that isn't there: " + reference.name);
        *static_cast<AnyRef*>(reference.value) = AnyRef(target);
    }
}

SceneObject& LayoutBuilder::Build(const LayoutNode& root)
{
    m_root = &root;
    SceneObject& object = SceneObject::Create(root.Name());
    // The root is inactive during the build and is returned that way, so the caller has to
    // activate it.
    object.SetActive(false);
    BuildElement(root, object);
    // Needs the finished tree, since a name can point to an element further down the file. It runs
    // before FillReferences, which fills only single references that are still empty. WireButton
    // likewise leaves a click alone that the file has set.
    FillReferencesNamedInFile();
    FillReferences(root);
    WireButton(root);
    return object;
}
