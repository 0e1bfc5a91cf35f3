// Keeps both devices of a lockstep match at the same pace. The device that is ahead leaves out a step now and then; a
// device that had to wait runs additional steps.
#pragma once

#include <cstdint>
#include <string>

class LocalMpLockstepPacing
{
public:
    static constexpr float Smoothing = 0.05f; // weight of a new measurement in the average
    static constexpr float PaceAbove = 1.0f;  // steps are left out if this device is ahead by more steps than this
    // steps for which this device had to wait are made up for later, unless it is ahead of the other device by more
    // steps than this
    static constexpr float ForgiveAbove = 0.5f;
    static constexpr int PaceEvery = 10; // the least number of steps between two that are left out
    static constexpr int MaxDebt = 25;

    /// By how many steps this device's presses are ahead of the other device's newest ones.
    static int LocalAdvantage(int next, int peerLastFrame, int delay) { return next + delay - peerLastFrame; }
    static int8_t ToWire(int advantage);

    /// Updates the average of how far this device is ahead. Called in each step with the advantage that each device has
    /// measured.
    void Observe(int localAdvantage, int remoteAdvantage);
    /// Returns whether the next step should be left out, and counts it as left out then.
    bool ShouldSkip();
    /// Notes that a step had to wait and must be made up for.
    void OnHeld();
    /// Returns whether an additional step may run now, to make up for one that had to wait, and counts that one as made
    /// up for.
    bool TryTakeDebt();

    std::string Describe() const;

    bool HasSample = false;
    float Advantage = 0.0f; // by how many steps this device is ahead, as a moving average
    float MinAdvantage = 0.0f, MaxAdvantage = 0.0f;
    int Samples = 0;
    int Debt = 0; // number of steps that had to wait and must still be made up for
    int MaxDebtSeen = 0;
    int DebtRepaid = 0, DebtForgiven = 0, DebtDropped = 0;
    int PacingSkips = 0;

private:
    int m_stepsSinceSkip = 0;
};
