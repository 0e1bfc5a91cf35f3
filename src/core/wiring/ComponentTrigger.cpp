#include "core/wiring/ComponentTrigger.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"

#include <algorithm>

void ComponentTrigger::Record::Describe(Fields& f) { MEMBERS(f, method, loopEvent, keyCode); }

bool ComponentTrigger::Record::hasParameterUpdate()
{
    return std::any_of(method.parameters.begin(), method.parameters.end(),
                       [](ReferenceProperty& parameter) { return parameter.hasUpdated(); });
}

void ComponentTrigger::Describe(Fields& f)
{
    MEMBERS(f, autoTrigger, records, &ComponentTrigger::Trigger, &ComponentTrigger::ConditionalTrigger,
            &ComponentTrigger::AutoTrigger);
}

static bool WasPressed(const std::string& keyName)
{
    std::optional<Key> key = EnumFrom<Key>(keyName);
    auto keyboards = Input::All<Keyboard>();
    return key && std::any_of(keyboards.begin(), keyboards.end(),
                              [&](const Keyboard* keyboard) { return keyboard->Get(*key).WasPressed(); });
}

void ComponentTrigger::RunAt(LoopEvent moment)
{
    if (moment == LoopEvent::LateFrame && autoTrigger) AutoTrigger();
    if (moment <= LoopEvent::Started || moment == LoopEvent::LateFrame) LoopTrigger(moment);
    if (moment != LoopEvent::LateFrame) return;
    for (Record& record : records)
        if (WasPressed(record.keyCode)) record.Invoke();
}

void ComponentTrigger::LoopTrigger(LoopEvent moment)
{
    for (Record& record : records)
        if (Contains(record.loopEvent, moment)) record.Invoke();
}

void ComponentTrigger::Trigger()
{
    for (Record& record : records)
        if (record.keyCode.empty()) record.Invoke();
}

void ComponentTrigger::ConditionalTrigger(bool state)
{
    if (!state) return;
    for (Record& record : records) record.Invoke();
}

void ComponentTrigger::AutoTrigger()
{
    for (Record& record : records)
        if (record.hasParameterUpdate()) record.Invoke();
}
