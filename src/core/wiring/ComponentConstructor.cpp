#include "core/wiring/ComponentConstructor.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"

void ComponentConstructor::Record::Describe(Fields& f) { MEMBERS(f, loopEvent, protocol, memberProperty, assetPath); }

void ComponentConstructor::Record::Construct(bool force)
{
    bool hasNewPath = assetPath.hasUpdated();
    if (!(hasNewPath || force) || !assetPath.isValid()) return;
    MemberPlace member = memberProperty.FindMember();
    if (!protocol.isValid()) return Log::Error("there is no loader " + protocol.typeName);
    if (member && protocol.GetInstance()->GetObject(assetPath.GetValue().Text(), member)) member.MarkChanged();
}

void ComponentConstructor::Record::Destruct()
{
    if (!assetPath.isValid()) return;
    MemberPlace member = memberProperty.FindMember();
    std::string path = assetPath.GetValue().Text();
    if (!protocol.isValid()) return Log::Error("there is no loader " + protocol.typeName);
    if (member && !protocol.GetInstance()->SetObject(member, path)) Log::Error("can't write " + path);
}

void ComponentConstructor::Describe(Fields& f) { MEMBERS(f, records); }

void ComponentConstructor::RunAt(LoopEvent moment)
{
    if (moment <= LoopEvent::Started)
        Construct(moment, true);
    else if (moment == LoopEvent::LateFrame)
        Construct(moment, false);
    else if (moment >= LoopEvent::Disabled)
        Destruct(moment);
}

void ComponentConstructor::Construct(LoopEvent moment, bool force)
{
    for (Record& record : records)
        if (Contains(record.loopEvent, moment)) record.Construct(force);
}

void ComponentConstructor::Destruct(LoopEvent moment)
{
    for (Record& record : records)
        if (Contains(record.loopEvent, moment)) record.Destruct();
}
