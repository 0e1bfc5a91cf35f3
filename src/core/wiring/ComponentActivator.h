// Activates objects if two values have the same text, and deactivates them if not.
// At rest: a layout that uses this component.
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
        /// Switches the objects if one of the two values has changed. Otherwise they are left alone, since other code
        /// may have switched them.
        void UpdateComponent();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void UpdatePanel();

protected:
    void RunAt(LoopEvent moment) override;
};
