// How many packets the two devices of a match exchange in a second, and how many frames this device draws.
#pragma once

struct LocalMpFightRates
{
    // packets sent, packets received and frames drawn per second, since the last measurement
    float sent = 0.0f, received = 0.0f, frames = 0.0f;

    void Measure();

private:
    struct Counted
    {
        double at = 0.0;
        int sent = 0, received = 0, frames = 0;
    };
    Counted m_last;
};
