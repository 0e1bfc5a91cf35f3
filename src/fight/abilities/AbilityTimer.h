// One running start of an ability: its stack. A value of the ability.
#pragma once

class Fields;

struct AbilityTimer
{
    float m_Timer = 0.0f; // seconds left
    float m_duration = 0.0f;
    // A rest, which begins when that part of the duration is left; the ability counts for nothing meanwhile.
    bool IsCooldownTriggered = false;
    float CooldownStartTime = 0.0f;
    float cooldownDuration = 0.0f;
    float cooldownTimer = 0.0f;
    bool CooldownInProgress = false;

    AbilityTimer() = default;
    explicit AbilityTimer(float seconds) : m_Timer(seconds), m_duration(seconds) {}
    void SetCooldownParameters(float startPart, float seconds);
    /// False when it has run out.
    bool Step(float seconds);

    void Describe(Fields& f);
};
