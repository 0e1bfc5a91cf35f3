// Activates objects if two values have the same text, and deactivates them if not.
// At rest: a layout with one.
#pragma once

#include "core/wiring/LoopBehaviour.h"
#include "core/wiring/ReferenceProperty.h"

#include <vector>

class ComponentActivator : public LoopBehaviour
{
public:
    struct Record
    {
        ReferenceObject referenceObject;
        ReferenceProperty property;
        ReferenceProperty value;

        void Describe(Fields& f);
        /// Only when either has changed: others may switch the object in between.
        void UpdateComponent();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void UpdatePanel();

protected:
    void RunAt(LoopEvent moment) override;
};
