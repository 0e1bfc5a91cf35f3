/*
 * Resolves a path of the form component/members/method and calls the method with the current
 * values of the parameters. Both isValid and Invoke resolve the path anew each time through Find.
 */
#include "core/components/ReferenceMethod.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/Component.h"

void ReferenceMethod::Describe(Fields& f)
{
    ReferenceObject::Describe(f);
    MEMBERS(f, methodPath, parameters);
}

std::pair<Described*, std::string> ReferenceMethod::Find() const
{
    std::vector<std::string> names = Text::Split(methodPath, "/");
    // A path needs at least a component and a method; a shorter one yields a null object, which
    // isValid reports as false.
    if (names.size() < 2) return {};
    MemberPlace component = MemberPlace::Of(FindComponent(GetEngineObject(), names[0]));
    // Walks the names between the first and the last. For "A/b/c" that is "b"; for "A/c" there are
    // none, and the component itself is the object.
    return {component.Walk(std::span(names).subspan(1, names.size() - 2)).Object(), names.back()};
}

bool ReferenceMethod::isValid() const
{
    auto [object, name] = Find();
    return object && FieldsOf(*object).FindMethod(name);
}

bool ReferenceMethod::Invoke()
{
    std::vector<Argument> arguments;
    for (ReferenceProperty& parameter : parameters) {
        parameter.hasUpdated();
        arguments.push_back(parameter.GetValue().AsArgument());
    }
    auto [object, name] = Find();
    // Components are called through their own Call; other objects, through the method in their
    // field table.
    if (auto* component = dynamic_cast<Component*>(object)) return component->Call(name, arguments);
    const Method* method = object ? FieldsOf(*object).FindMethod(name) : nullptr;
    return method && method->call(*object, arguments);
}
