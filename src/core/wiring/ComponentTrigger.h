// Calls methods at chosen moments, when a key is pressed, when their arguments change, or when told to.
// At rest: a layout that uses this component.
#pragma once

#include "core/wiring/LoopBehaviour.h"
#include "core/wiring/ReferenceMethod.h"

#include <vector>

class ComponentTrigger : public LoopBehaviour
{
public:
    struct Record
    {
        ReferenceMethod method;
        LoopEvent loopEvent = LoopEvent::Never;
        std::string keyCode; // a key's name, "escape"; empty: none

        void Describe(Fields& f);
        void Invoke() { (void)method.Invoke(); }
        bool hasParameterUpdate();
    };

    bool autoTrigger = false; // also calls the methods whenever an argument has changed
    std::vector<Record> records;

    void Describe(Fields& f) override;
    void LoopTrigger(LoopEvent moment);
    /// Runs the records without a key.
    void Trigger();
    /// Runs all records if `state` is true.
    void ConditionalTrigger(bool state);
    /// Runs the records whose argument has changed.
    void AutoTrigger();

protected:
    void RunAt(LoopEvent moment) override;
};
