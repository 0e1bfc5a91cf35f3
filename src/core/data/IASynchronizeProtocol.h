// The same for sources that take their time. The value's place is asked for when the data is there, since it may lie
// elsewhere by then.
#pragma once

#include "core/components/MemberPlace.h"
#include "core/components/ReferenceType.h"
#include "engine/scene/Routine.h"

class IASynchronizeProtocol
{
public:
    using Place = std::function<MemberPlace()>;

    virtual ~IASynchronizeProtocol() = default;
    virtual Routine GetObjectAsync(std::string path, Place object) = 0;
    virtual Routine SetObjectAsync(std::string path, Place object) = 0;
};

using ASyncProtocol = ReferenceType<IASynchronizeProtocol>;
