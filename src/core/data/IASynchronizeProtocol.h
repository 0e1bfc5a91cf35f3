// Reads and writes objects at the paths of a slow source, such as the web. The member that gets the value is looked up
// when the data arrives, since it may have moved by then.
#pragma once

#include "core/wiring/MemberPlace.h"
#include "core/wiring/ReferenceType.h"
#include "engine/scene/Routine.h"

class IASynchronizeProtocol
{
public:
    using Place = std::function<MemberPlace()>;
    /// Called exactly once, whether reading succeeds or fails, unless the routine is stopped before. May be empty.
    using CallBack = std::function<void(bool isDone)>;

    virtual ~IASynchronizeProtocol() = default;
    virtual Routine GetObjectAsync(std::string path, Place object, CallBack callBack) = 0;
    virtual Routine SetObjectAsync(std::string path, Place object, CallBack callBack) = 0;
};

using ASyncProtocol = ReferenceType<IASynchronizeProtocol>;
