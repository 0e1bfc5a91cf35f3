// Copies values from one member to another at chosen moments.
#pragma once

#include "core/wiring/LoopBehaviour.h"
#include "core/wiring/ReferenceProperty.h"

#include <vector>

class ComponentInitializer : public LoopBehaviour
{
public:
    struct Record
    {
        LoopEvent loopEvent = LoopEvent::Enabled;
        ReferenceProperty varible;    // the member that receives the value
        ReferenceProperty expression; // the member or literal from which the value is copied

        void Describe(Fields& f);
        void Assign();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void AssignRecords(LoopEvent moment);
    /// Copies the values of all `records` now if `state` is true; otherwise does nothing.
    void ConditionalAssign(bool state);

protected:
    void RunAt(LoopEvent moment) override;
};
