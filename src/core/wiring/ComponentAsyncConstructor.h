// Loads values from slow sources, such as the web, into members of other components, all at the same time. At rest: a
// layout that uses this component.
#pragma once

#include "core/data/IASynchronizeProtocol.h"
#include "core/wiring/LoopBehaviour.h"
#include "core/wiring/ReferenceProperty.h"

#include <vector>

class ComponentAsyncConstructor : public LoopBehaviour
{
public:
    struct Record
    {
        LoopEvent loopEvent = LoopEvent::Enabled;
        ASyncProtocol protocol;
        ReferenceProperty memberProperty;
        ReferenceProperty assetPath;

        void Describe(Fields& f);
    };

    std::vector<Record> records;

    void Describe(Fields& f) override;
    void Construct(LoopEvent moment) { StartAll(moment, &IASynchronizeProtocol::GetObjectAsync); }
    void Destruct(LoopEvent moment) { StartAll(moment, &IASynchronizeProtocol::SetObjectAsync); }

protected:
    void RunAt(LoopEvent moment) override;

private:
    using Transfer = decltype(&IASynchronizeProtocol::GetObjectAsync);
    void StartAll(LoopEvent moment, Transfer transfer);
};
