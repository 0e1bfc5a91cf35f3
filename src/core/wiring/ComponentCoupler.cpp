#include "core/wiring/ComponentCoupler.h"

#include "engine/base/Fields.h"

void ComponentCoupler::Record::Describe(Fields& f) { MEMBERS(f, property, memberProperty, loopEvent); }

void ComponentCoupler::Record::Link()
{
    if (property.hasUpdated())
        memberProperty.SetValue(property.GetValue());
    else if (memberProperty.hasUpdated())
        property.SetValue(memberProperty.GetValue());
}

void ComponentCoupler::Describe(Fields& f) { MEMBERS(f, records); }

void ComponentCoupler::RunAt(LoopEvent moment)
{
    if (moment != LoopEvent::FixedStep) LinkRecords(moment);
}

void ComponentCoupler::LinkRecords(LoopEvent moment)
{
    for (Record& record : records)
        if (Contains(record.loopEvent, moment)) record.Link();
}
