// One running start (stack) of an ability.
#pragma once

class Fields;

struct AbilityTimer
{
    float m_Timer = 0.0f; // seconds until the stack ends
    float m_duration = 0.0f;
    // Whether there is a pause while this stack runs, in which the ability has no effect. The pause begins when
    // CooldownStartTime, a part of the duration, is left; CooldownInProgress is true while it lasts.
    bool IsCooldownTriggered = false;
    float CooldownStartTime = 0.0f;
    float cooldownDuration = 0.0f;
    float cooldownTimer = 0.0f;
    bool CooldownInProgress = false;

    AbilityTimer() = default;
    explicit AbilityTimer(float seconds) : m_Timer(seconds), m_duration(seconds) {}
    void SetCooldownParameters(float startPart, float seconds);
    /// Counts the time down. Returns false when it has run out.
    bool Step(float seconds);

    void Describe(Fields& f);
};
