#include "engine/ui/layout/MethodCall.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <charconv>

void MethodCall::Describe(Fields& f) { MEMBERS(f, target, method, argument); }

static Argument FromText(const std::string& text)
{
    if (text == "true" || text == "false") return text == "true";
    const char* end = text.data() + text.size();
    int64_t whole = 0;
    if (std::from_chars(text.data(), end, whole).ptr == end) return whole;
    double real = 0.0;
    if (std::from_chars(text.data(), end, real).ptr == end) return real;
    return text;
}

void MethodCall::Send(Component& sender) const { Send(sender, Argument()); }
void MethodCall::Send(Component& sender, const Argument& value) const
{
    if (!IsSet() || !target) return;
    std::vector<Ref<Component>> receivers; // a handler may add or remove components
    for (const auto& component : target->Components())
        if (FieldsOf(*component).FindMethod(method)) receivers.emplace_back(component.get());
    // The sender may be gone after the first of them.
    const Argument choices[] = {argument.empty() ? value : FromText(argument), &sender.Object(), &sender};
    std::string name = method;
    for (Ref<Component>& receiver : receivers)
        for (const Argument& choice : choices)
            if (!receiver || receiver->Call(name, choice)) break;
}
