// Copies members of objects from a slow source, such as the web, and back to it. Each member has a path at the source.
// A member's place in memory is only looked up when its value arrives, since the object may have moved by then.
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
