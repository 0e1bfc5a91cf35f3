// The time as the game's server tells it. The game continues it between the server's answers. Players can't change it
// by setting their device's clock.
#pragma once

#include "backend/async/QV_AsyncEvents.h"

class QV_AsyncMultiplayer;

class ServerClock : QV_AsyncEvents
{
public:
    explicit ServerClock(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

    static inline double now = 0.0; // the server's time in seconds since 1970; 0: no server has told it yet

    bool blockTimeHack = false; // true: slows the time down for players who make their device's counters run faster

    /// Asks the game's server for the time.
    void RequestTime(Tag tag);
    /// Called once a frame: lets the time go on between the server's answers.
    void Advance();
    /// Called when a pause of the game begins or ends. During a pause, the device may sleep, and its clock may be
    /// changed.
    void OnPause(bool isPaused);

private:
    void ReceiveTime(int64_t seconds, Tag tag);

    QV_AsyncMultiplayer& m_backend;
    // when the time was last advanced, requested from the server, and received, in seconds since the start
    double m_advancedAt = 0.0, m_askedAt = 0.0, m_toldAt = 0.0;
    int m_slowSteps = 0;
    bool runOnFixedDelta = false;

    bool m_isPaused = false;
    double m_pausedAt = 0.0, m_pauseSeconds = 0.0;
    DateTime pauseDateTime; // when the game was last paused, by the device's clock
};
