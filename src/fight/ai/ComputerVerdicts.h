// Decides quick-time events that no person plays on a screen: counts pins, and says how holds and damage bars end. The
// more health a fighter has left, the likelier they get free. Sits on any object of a fight's scene.
#pragma once

#include "determinism/services/Pcg32RandomSource.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/flow/QuickTimeEvents.h"

class ComputerVerdicts : public Component
{
public:
    void OnStarted() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Begin(QTEInfo::EventType type, float value, int counted = 0);
    void LetPersonDecide();
    void CountPin();
    void KickFromLadder();
    void EndDamageBar();
    void End(QuickTimeEvents::EventResult result, int count);

    Pcg32RandomSource m_random{0};
    Connection m_begins;
    Connection m_takesOver;
    Connection m_ends;
    QTEInfo::EventType m_type = QTEInfo::EventType::NULL_; // the type of the running quick-time event
    float m_health = 0.0f;                                 // health of the held fighter, from 0 to 1
    float m_secondsLeft = 0.0f;
    int m_count = 0;
    bool m_hasDecided = false; // whether the computer has already decided something in the running quick-time event
};
