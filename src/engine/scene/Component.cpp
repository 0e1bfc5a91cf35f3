/*
 * Passes a component's requests on to Moments, which calls its handlers and destroys it, and to
 * Routines, which keeps its routines and delayed calls. The component holds little beyond its
 * flags and the pointer to its object. Methods given by name are looked up in its fields at the
 * time of the call, and the shorter overloads end in the one that takes arguments.
 */
#include "engine/scene/Component.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Moments.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneObject.h"

Component::~Component() = default;

const std::string& Component::Name() const { return Object().Name(); }
// A component without an object counts as inactive; Name, in contrast, needs the object.
bool Component::IsActive() const { return m_isEnabled && m_object && m_object->IsActive(); }

void Component::SetEnabled(bool enabled)
{
    if (m_isEnabled == enabled) return;
    m_isEnabled = enabled;
    // Without an object, only the flag is kept. Wake reads it once the object is activated.
    if (!m_object) return;
    if (enabled)
        Moments::Wake(*this);
    else
        Moments::Sleep(*this);
}

RoutineHandle Component::StartRoutine(Routine routine) { return Routines::Start(*this, std::move(routine)); }

RoutineHandle Component::StartRoutine(std::string_view method) { return StartRoutine(method, Argument()); }
RoutineHandle Component::StartRoutine(std::string_view method, const Argument& argument)
{
    const Method* found = FieldsOf(*this).FindMethod(method);
    // An unknown name and a method that isn't a routine end the same way: an error in the log and
    // an empty handle.
    if (!found || !found->IsRoutine()) {
        Log::Error("no routine named " + std::string(method) + " on " + Object().Path());
        return {};
    }
    return Routines::Start(*this, found->Start(*this, {&argument, 1}), std::string(method));
}

void Component::StopRoutine(std::string_view method) { Routines::Stop(*this, method); }
void Component::StopAllRoutines() { Routines::StopBegun(*this); }
void Component::CallLater(std::string_view method, float seconds, float repeatSeconds)
{
    Routines::CallLater(*this, method, seconds, repeatSeconds);
}
bool Component::IsCallPending(std::string_view method) const { return Routines::IsCallPending(*this, method); }
void Component::CancelCalls(std::string_view method) { Routines::CancelCalls(*this, method); }

bool Component::Call(std::string_view method) { return Call(method, Argument()); }
bool Component::Call(std::string_view method, const Argument& argument)
{
    return Call(method, std::span(&argument, 1));
}
bool Component::Call(std::string_view method, std::span<const Argument> arguments)
{
    const Method* found = FieldsOf(*this).FindMethod(method);
    if (!found) return false;
    // A routine is only started here, so true doesn't mean that it has finished. It is started
    // under its name, as in StartRoutine.
    if (found->IsRoutine()) {
        Routines::Start(*this, found->Start(*this, arguments), std::string(method));
        return true;
    }
    return found->Call(*this, arguments);
}

std::unique_ptr<Component> Component::MakeSame() const
{
    auto made =
        m_makeSame ? std::unique_ptr<Component>(m_makeSame()) : ComponentTypes::Make(ComponentTypes::NameOf(*this));
    // The new component gets the function too, so that MakeSame works on it in turn.
    if (made) made->m_makeSame = m_makeSame;
    return made;
}

// The component stays alive until Moments::DestroyDoomed runs, whereas DestroyNow calls its last
// handlers before it returns.
void Component::Destroy() { Moments::DestroyLater(*this); }
void Component::DestroyNow() { Moments::DestroyNow(*this); }
