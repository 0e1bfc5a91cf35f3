// Loads values into members of other components when it is created or a value's path changes, and writes them back when
// it is disabled. At rest: a layout that uses this component.
#pragma once

#include "core/data/ISynchronizeProtocol.h"
#include "core/wiring/LoopBehaviour.h"
#include "core/wiring/ReferenceProperty.h"

#include <vector>

class ComponentConstructor : public LoopBehaviour
{
public:
    struct Record
    {
        LoopEvent loopEvent = LoopEvent::Enabled;
        SyncProtocol protocol; // the class that reads and writes the values
        ReferenceProperty memberProperty;
        ReferenceProperty assetPath;

        void Describe(Fields& f);
        /// Loads the values whose path has changed; all of them if `force` is set.
        void Construct(bool force);
        void Destruct();
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void Construct(LoopEvent moment, bool force);
    void Destruct(LoopEvent moment);

protected:
    void RunAt(LoopEvent moment) override;
};
