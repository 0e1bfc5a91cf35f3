/*
 * Binds a method name from a layout to an object, and calls it later. Find splits the text and
 * climbs through the parents to set the target; Send collects the matching components there and
 * offers each one the possible arguments in turn.
 */
#include "engine/ui/layout/MethodCall.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <charconv>

void MethodCall::Describe(Fields& f) { MEMBERS(f, target, method, argument); }

bool MethodCall::Find(SceneObject& from, const std::string& text)
{
    const size_t bracket = text.find('(');
    method = text.substr(0, bracket);
    // For "OnTab(3)" the brackets are at 5 and 7, so one character from 6 on is taken: "3".
    if (bracket != std::string::npos) argument = text.substr(bracket + 1, text.rfind(')') - bracket - 1);
    for (SceneObject* at = &from; at; at = at->Parent())
        for (const auto& component : at->Components())
            if (FieldsOf(*component).FindMethod(method)) {
                target = at;
                return true;
            }
    return false;
}

static Argument FromText(const std::string& text)
{
    if (text == "true" || text == "false") return text == "true";
    const char* end = text.data() + text.size();
    int64_t whole = 0;
    // Whole numbers are tried first, so "3" stays an integer, while "0.5" stops at the point and
    // is read as a real number below.
    if (std::from_chars(text.data(), end, whole).ptr == end) return whole;
    double real = 0.0;
    if (std::from_chars(text.data(), end, real).ptr == end) return real;
    return text;
}

void MethodCall::Send(Component& sender) const { Send(sender, Argument()); }
void MethodCall::Send(Component& sender, const Argument& value) const
{
    // After a failed Find the method is set but the target isn't, so both are checked.
    if (!IsSet() || !target) return;
    std::vector<Ref<Component>> receivers; // a copy of the list, since a handler may add or remove components
    for (const auto& component : target->Components())
        if (FieldsOf(*component).FindMethod(method)) receivers.emplace_back(component.get());
    // Makes the arguments before it calls any method, since the first method may destroy the sender.
    const Argument choices[] = {argument.empty() ? value : FromText(argument), &sender.Object(), &sender};
    // Copied because a handler may destroy the owner of this call; the loop uses only local
    // values.
    std::string name = method;
    for (Ref<Component>& receiver : receivers)
        for (const Argument& choice : choices)
            if (!receiver || receiver->Call(name, choice)) break;
}
