/*
 * Finds an object of the scene by a path, reads the arguments afresh and calls the object's method
 * by its name. The object isn't kept between calls, so isValid and Invoke each search for it
 * again.
 */
#include "core/wiring/ReferenceMethod.h"

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

void ReferenceMethod::Describe(Fields& f)
{
    ReferenceObject::Describe(f);
    MEMBERS(f, methodPath, parameters);
}

std::pair<Described*, std::string> ReferenceMethod::Find() const
{
    // "A/b/c/Run" gives the component A, the path "b/c" from there, and the name "Run". With a
    // single slash, the component itself has the method.
    size_t first = methodPath.find('/'), last = methodPath.rfind('/');
    if (first == std::string::npos) return {};
    std::string_view path = methodPath;
    MemberPlace place = MemberPlace::Of(FindComponent(GetEngineObject(), path.substr(0, first)));
    if (first < last) place = place.FindByPath(path.substr(first + 1, last - first - 1));
    return {place.Object(), methodPath.substr(last + 1)};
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
        // GetValue alone could return the value of an earlier call.
        parameter.hasUpdated();
        arguments.push_back(parameter.GetValue().AsArgument());
    }
    auto [object, name] = Find();
    if (auto* component = dynamic_cast<Component*>(object)) return component->Call(name, arguments);
    const Method* method = object ? FieldsOf(*object).FindMethod(name) : nullptr;
    return method && method->Call(*object, arguments);
}
