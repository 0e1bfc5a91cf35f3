// The computer opponent: decides by rules and weights what its side presses.
#pragma once

#include "fight/input/AbstractInputController.h"

// At rest: decisions; it presses nothing.
class TindraRandomAI : public AbstractInputController
{
public:
    /// Null where another kind of controller, or none, stands for the side.
    static TindraRandomAI* Of(int player);

    float m_idleAfterSpecial = 0.0f; // seconds
    // A partner is coming in, by the stages of a tag.
    bool m_isInTag = false;
    bool m_isInTagInTrans = false;
    bool m_isInTagOutTrans = false;
    bool m_IsTagFlowSuccess = false;

    void InitializeMoveMapAI() {}
    void EnableDisableAIDecision(bool isOn) {}
    void DisableAIDecisions(bool isOff) {}
    void ResetInputs() {}
    void CancelAllInvokes() {}
    void ResetBufferedDecision() {}
    void ForceAITagOut() {}
    /// Decisions come back after so many seconds.
    void PauseDecisions(float seconds) {}
    void EnableAIAfterStunWithAnim() {}
    void TakeDecisionForOpponentStun() {}
    bool GetParryAttempted() { return false; }
    void CheckDifficultyArcAfterSpecial() {}

    void Describe(Fields& f) override;

protected:
    InputEvents ReadInput(Ptr<InputReferences>) override { return {}; }
};
