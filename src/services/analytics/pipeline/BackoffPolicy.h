// How long to wait before the next attempt: twice as long each time, or as long as the server asks for.
#pragma once

#include "engine/net/WebHeaders.h"

class BackoffPolicy
{
public:
    explicit BackoffPolicy(double mostSeconds) : m_mostSeconds(mostSeconds) {}

    double Next(const WebHeaders& answer = {});
    void Reset() { m_attempts = 0; }
    /// Returns how often sending was tried since the last reset. Attempts after which the server said how long to wait
    /// don't count.
    int Attempts() const { return m_attempts; }

private:
    const double m_mostSeconds;
    int m_attempts = 0;
};
