#include "services/analytics/pipeline/BackoffPolicy.h"

#include "engine/base/Random.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <cmath>

/// Returns how many seconds a server asks to wait, from a text like "120" or a date; 0 if the text is neither.
static double SecondsAskedFor(const std::string& retryAfter)
{
    if (const std::optional<int> seconds = Text::ToInt(retryAfter)) return std::max(*seconds, 0);
    const std::optional<DateTime> date = DateTime::Parse(retryAfter);
    return date ? std::max((*date - DateTime::UtcNow()).TotalSeconds(), 0.0) : 0.0;
}

double BackoffPolicy::Next(const WebHeaders& answer)
{
    constexpr double first = 3.0, spread = 0.2;
    if (const double asked = SecondsAskedFor(answer.Get("Retry-After")); asked > 0.0) return asked;
    const double seconds = std::min(std::ldexp(first, m_attempts++), m_mostSeconds);
    return seconds * (1.0 + spread * (2.0 * Random::Value() - 1.0));
}
