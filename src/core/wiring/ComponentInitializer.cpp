#include "core/wiring/ComponentInitializer.h"

#include "engine/base/Fields.h"

void ComponentInitializer::Record::Describe(Fields& f) { MEMBERS(f, loopEvent, varible, expression); }

void ComponentInitializer::Record::Assign()
{
    if (varible.isValid() && expression.isValid()) varible.SetValue(expression.GetValue());
}

void ComponentInitializer::Describe(Fields& f) { MEMBERS(f, records, &ComponentInitializer::ConditionalAssign); }

void ComponentInitializer::RunAt(LoopEvent moment)
{
    if (moment != LoopEvent::Created && moment != LoopEvent::FixedStep) AssignRecords(moment);
}

void ComponentInitializer::AssignRecords(LoopEvent moment)
{
    for (Record& record : records)
        if (Contains(record.loopEvent, moment)) record.Assign();
}

void ComponentInitializer::ConditionalAssign(bool state)
{
    if (!state) return;
    for (Record& record : records) record.Assign();
}
