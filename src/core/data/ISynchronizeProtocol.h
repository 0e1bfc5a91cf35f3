// Reads and writes objects at the paths of one kind of source. Whoever needs one names its class: see SyncProtocol.
#pragma once

#include "core/components/ReferenceType.h"

struct MemberPlace;

class ISynchronizeProtocol
{
public:
    virtual ~ISynchronizeProtocol() = default;
    /// Fills the value that lies there, of whatever type. It keeps what it has when there is nothing to be read.
    [[nodiscard]] virtual bool GetObject(const std::string& path, const MemberPlace& object) = 0;
    [[nodiscard]] virtual bool SetObject(const MemberPlace& object, const std::string& path) = 0;
};

using SyncProtocol = ReferenceType<ISynchronizeProtocol>;
