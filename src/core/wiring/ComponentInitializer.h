// Copies values from one place to another at chosen moments.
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
        ReferenceProperty varible;    // receives
        ReferenceProperty expression; // gives

        void Describe(Fields& f);
        void Assign();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void AssignRecords(LoopEvent moment);
    /// All of them, whatever their moments; none when the state is false.
    void ConditionalAssign(bool state);

protected:
    void RunAt(LoopEvent moment) override;
};
