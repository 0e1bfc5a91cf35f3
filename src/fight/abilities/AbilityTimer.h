// One running start (stack) of an ability.
#pragma once

class Fields;

struct AbilityTimer
{
    float m_Timer = 0.0f; // seconds left
    float m_duration = 0.0f;
    // A rest begins when this part of the duration is left; the ability has no effect meanwhile.
    bool IsCooldownTriggered = false;
    float CooldownStartTime = 0.0f;
    float cooldownDuration = 0.0f;
    float cooldownTimer = 0.0f;
    bool CooldownInProgress = false;

    AbilityTimer() = default;
    explicit AbilityTimer(float seconds) : m_Timer(seconds), m_duration(seconds) {}
    void SetCooldownParameters(float startPart, float seconds);
    /// False when the time has run out.
    bool Step(float seconds);

    void Describe(Fields& f);
};
