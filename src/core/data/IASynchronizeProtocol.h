// Reads and writes objects as ISynchronizeProtocol does, from sources that take their time. The value's place is asked
// for when the data is there, since it may lie elsewhere by then.
#pragma once

#include "core/wiring/MemberPlace.h"
#include "core/wiring/ReferenceType.h"
#include "engine/scene/Routine.h"

class IASynchronizeProtocol
{
public:
    using Place = std::function<MemberPlace()>;
    /// Called exactly once, whatever happened, unless the routine is stopped before. May be empty.
    using CallBack = std::function<void(bool isDone)>;

    virtual ~IASynchronizeProtocol() = default;
    virtual Routine GetObjectAsync(std::string path, Place object, CallBack callBack) = 0;
    virtual Routine SetObjectAsync(std::string path, Place object, CallBack callBack) = 0;
};

using ASyncProtocol = ReferenceType<IASynchronizeProtocol>;
