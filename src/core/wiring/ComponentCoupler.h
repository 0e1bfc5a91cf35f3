// Keeps two members equal: if one changes, the other one gets its value. If both have changed, the first one counts. At
// rest: a layout that uses this component.
#pragma once

#include "core/wiring/LoopBehaviour.h"
#include "core/wiring/ReferenceProperty.h"

#include <vector>

class ComponentCoupler : public LoopBehaviour
{
public:
    struct Record
    {
        ReferenceProperty property;
        ReferenceProperty memberProperty;
        LoopEvent loopEvent = LoopEvent::Enabled;

        void Describe(Fields& f);
        void Link();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void LinkRecords(LoopEvent moment);

protected:
    void RunAt(LoopEvent moment) override;
};
