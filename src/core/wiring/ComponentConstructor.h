// Loads values into members of other components when it wakes up, or when a path changes, and writes them back when it
// is switched off.
// At rest: a layout with one.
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
        SyncProtocol protocol; // reads and writes
        ReferenceProperty memberProperty;
        ReferenceProperty assetPath;

        void Describe(Fields& f);
        /// Only a path that has changed is read again, unless it is forced.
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
