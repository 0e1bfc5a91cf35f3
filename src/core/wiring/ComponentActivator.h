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
        /// Switches the objects only when one of the two values has changed, since other code may switch them in
        /// between.
        void UpdateComponent();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void UpdatePanel();

protected:
    void RunAt(LoopEvent moment) override;
};
