// Timers that the backend keeps for a user, and the server's clock.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/NamedEnum.h"

#include <cstdint>
#include <memory>
#include <string>

class VXUser;

NAMED_ENUM(TimerType, TIMER_UNKNOWN, TIMER_ONE_SHOT, TIMER_PERIODIC)

namespace Vantorix {

struct Timer
{
    std::shared_ptr<VXUser> owner;
    std::string timer_id;
    int64_t timestamp = 0; // when the timer is due, in seconds since 1970
    TimerType type = TimerType::TIMER_ONE_SHOT;

    static void GetCurrentTime(const ReplyTag& tag);
    /// Starts a timer that ends after `interval` seconds. At rest: a timer that the server keeps.
    static void AddTimer(const std::shared_ptr<VXUser>& owner, int64_t interval, TimerType type, const ReplyTag& tag);
    void Cancel(const ReplyTag& tag) const;
};

}
