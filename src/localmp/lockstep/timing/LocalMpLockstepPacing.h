// Keeps both devices of a lockstep match at the same pace. Whoever runs ahead leaves a step out now and then; whoever
// had to wait for the other one makes up for it.
#pragma once

#include <cstdint>
#include <string>

class LocalMpLockstepPacing
{
public:
    static constexpr float Smoothing = 0.05f;   // weight of a new sample
    static constexpr float PaceAbove = 1.0f;    // frames ahead from which steps are left out ...
    static constexpr float ForgiveAbove = 0.5f; // ... and from which nothing has to be made up for
    static constexpr int PaceEvery = 10;        // steps between two that are left out
    static constexpr int MaxDebt = 25;

    /// How far this device's presses lie beyond the newest of the other's.
    static int LocalAdvantage(int next, int peerLastFrame, int delay) { return next + delay - peerLastFrame; }
    static int8_t ToWire(int advantage);

    /// In each step: what this device thinks, and the other one.
    void Observe(int localAdvantage, int remoteAdvantage);
    /// The next step is left out.
    bool ShouldSkip();
    /// A step had to wait.
    void OnHeld();
    /// One of the steps that have waited is made up for now.
    bool TryTakeDebt();

    std::string Describe() const;

    bool HasSample = false;
    float Advantage = 0.0f; // in frames, smoothed
    float MinAdvantage = 0.0f, MaxAdvantage = 0.0f;
    int Samples = 0;
    int Debt = 0; // steps
    int MaxDebtSeen = 0;
    int DebtRepaid = 0, DebtForgiven = 0, DebtDropped = 0;
    int PacingSkips = 0;

private:
    int m_stepsSinceSkip = 0;
};
