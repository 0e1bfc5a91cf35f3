#include "core/wiring/ComponentAsyncConstructor.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"

void ComponentAsyncConstructor::Record::Describe(Fields& f)
{
    MEMBERS(f, loopEvent, protocol, memberProperty, assetPath);
}

void ComponentAsyncConstructor::Describe(Fields& f) { MEMBERS(f, records); }

void ComponentAsyncConstructor::RunAt(LoopEvent moment)
{
    if (moment <= LoopEvent::Started)
        Construct(moment);
    else if (moment >= LoopEvent::Disabled)
        Destruct(moment);
}

void ComponentAsyncConstructor::StartAll(LoopEvent moment, Transfer transfer)
{
    for (size_t i = 0; i < records.size(); ++i) {
        Record& record = records[i];
        if (!Contains(record.loopEvent, moment) || !record.assetPath.isValid()) continue;
        if (!record.protocol.isValid()) {
            Log::Error("there is no loader " + record.protocol.typeName);
            continue;
        }
        // the routine ends with this component, so `this` stays valid
        auto findMember = [this, i] {
            return i < records.size() ? records[i].memberProperty.FindMember() : MemberPlace();
        };
        StartRoutine((*record.protocol.GetInstance().*transfer)(record.assetPath.GetValue().Text(), findMember, {}));
    }
}
