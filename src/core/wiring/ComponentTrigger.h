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
        std::string keyCode; // name of the key that triggers the methods, such as "escape"; empty: none

        void Describe(Fields& f);
        void Invoke() { (void)method.Invoke(); }
        bool hasParameterUpdate();
    };

    bool autoTrigger = false; // if true, the methods are also called whenever an argument has changed
    std::vector<Record> records;

    void Describe(Fields& f) override;
    void LoopTrigger(LoopEvent moment);
    /// Calls the methods of all records that name no key.
    void Trigger();
    /// Calls all methods if `state` is true.
    void ConditionalTrigger(bool state);
    /// Calls the methods of which an argument has changed.
    void AutoTrigger();

protected:
    void RunAt(LoopEvent moment) override;
};
