// Loads an object when it starts, and writes chosen members to paths of their own, each only if it has changed.
// At rest: a layout that uses this component.
#pragma once

#include "core/data/ISynchronizeProtocol.h"
#include "engine/scene/Component.h"

class ComponentSpliter : public Component
{
public:
    struct Record
    {
        std::string memberName;
        SyncProtocol protocol;
        std::string dataPath;

        void Describe(Fields& f);
        void Split(const MemberPlace& parent);
    };

    ReferenceType<Described> objectType; // class of the objects that are created and filled
    SyncProtocol protocol;
    std::string dataPath;
    std::vector<Record> records;

    void Describe(Fields& f) override;
    void OnStarted() override;
};
