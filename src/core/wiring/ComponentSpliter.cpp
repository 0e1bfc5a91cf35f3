#include "core/wiring/ComponentSpliter.h"

#include "core/data/ObjectExtensions.h"
#include "engine/base/program/Log.h"

void ComponentSpliter::Record::Describe(Fields& f) { MEMBERS(f, memberName, protocol, dataPath); }
void ComponentSpliter::Describe(Fields& f) { MEMBERS(f, objectType, protocol, dataPath, records); }

void ComponentSpliter::Record::Split(const MemberPlace& parent)
{
    if (dataPath.empty()) return;
    if (!ObjectExtensions::CheckHASHAndUpdateObject(parent.Member(memberName), dataPath, protocol))
        Log::Error("can't write " + memberName + " to " + dataPath);
}

void ComponentSpliter::OnStarted()
{
    if (!objectType.isValid() || !protocol.isValid())
        return Log::Error("there is no class " + objectType.typeName + ", or no loader " + protocol.typeName);
    MemberPlace object = MemberPlace::Of(objectType.GetInstance().get());
    if (!protocol.GetInstance()->GetObject(dataPath, object)) return;
    for (Record& record : records) record.Split(object);
}
