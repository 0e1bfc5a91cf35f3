/*
 * Asks the backend for its time, and starts and cancels a user's timers there. A Timer is a plain
 * local record: its due time is worked out here, and its id comes from the reply.
 */
#include "backend/client/VXTimer.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"

using TimerEvents = Vantorix::Events::Timer;

void Vantorix::Timer::GetCurrentTime(const ReplyTag& tag)
{
    Request(TimerEvents::currentTime, {}, tag).Execute([](const Json& reply) {
        const int64_t seconds = Reply::Need(reply, "timestamp").Int64();
        // If the time's text can't be read, the date is made from the seconds instead.
        return std::tuple(
            seconds, Reply::Date(reply["time_str"]).value_or(DateTime::FromUnixSeconds(static_cast<double>(seconds))));
    });
}

void Vantorix::Timer::AddTimer(const std::shared_ptr<VXUser>& owner, int64_t interval, TimerType type,
                               const ReplyTag& tag)
{
    // Prefers the manager's time and uses the device's clock only if that isn't positive. With
    // 1000 as the time and an interval of 60, the timer is due at 1060.
    const int64_t known = ::VXManager::TimeInSeconds, now = known > 0 ? known : DateTime::UtcNow().UnixSeconds();
    Request request(TimerEvents::add, owner->Path(), tag);
    if (type != TimerType::TIMER_UNKNOWN)
        request.Add(type == TimerType::TIMER_PERIODIC ? "period" : "timeout", interval);
    request.Execute([made = Timer{owner, {}, now + interval, type}](const Json& reply) mutable {
        made.timer_id = Reply::Text(Reply::Need(reply, "timer_id"));
        return made;
    });
}

void Vantorix::Timer::Cancel(const ReplyTag& tag) const
{
    Request(TimerEvents::cancel, {timer_id}, tag).Execute([cancelled = *this](const Json&) { return cancelled; });
}
