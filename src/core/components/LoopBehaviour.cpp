#include "core/components/LoopBehaviour.h"

#include "engine/base/EnumTable.h"
#include "core/components/ReferenceProperty.h"

const EnumTable& NamesOf(LoopEvent)
{
    static const EnumTable names{{"Never", 0},      {"Created", 1},   {"Enabled", 2},
                                 {"Started", 4},    {"FixedStep", 8}, {"Frame", 16},
                                 {"LateFrame", 32}, {"Disabled", 64}, {"Destroyed", 128}};
    return names;
}

void LoopBehaviour::OnCreated()
{
    ReferenceProperty::Adopt(*this);
    RunAt(LoopEvent::Created);
}
