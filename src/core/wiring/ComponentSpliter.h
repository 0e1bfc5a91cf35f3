// Loads an object when this component starts, and stores chosen members of the object separately, each at a path of its
// own, if they have changed. At rest: a layout that uses this component.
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
