/*
 * Reads the pause that a server asks for: with status 429, a Retry-After of 30 gives 30, and one
 * of 61 gives 0.
 */
#include "engine/net/WebResponse.h"

#include "engine/data/Text.h"

float WebResponse::SecondsToRest() const
{
    constexpr int tooMuch = 429;
    constexpr int64_t longest = 60;
    const int64_t seconds = status == tooMuch ? Text::ToInt64(headers.Get("Retry-After")).value_or(0) : 0;
    return seconds > 0 && seconds <= longest ? static_cast<float>(seconds) : 0.0f;
}
