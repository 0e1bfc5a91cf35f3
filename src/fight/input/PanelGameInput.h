// The screen area that a player fights on: turns touches into moves.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "fight/cards/eMoveType.h"
#include "fight/hud/PanelGameQTE.h"
#include "fight/input/eButton.h"
#include "ui/framework/PanelBase.h"

#include <string_view>

class Card;
class ControlsScript;
class PanelGamePlayerTagObject;
enum class eMatchType : int;

// At rest: touches.
class PanelGameInput : public PanelBase
{
public:
    /// The special that can turn the opponent's round, and for how many seconds; absent: none any more.
    static Event<Ptr<Card>, float>& OnDisplayReversalEvent;
    static Event<>& OnNewTagOutTransitionEvent;
    // The player has chosen a special, or one that turns his opponent's round, or a partner (of his team when true).
    static Event<eButton>& OnAttemptSpecialEvent;
    static Event<eButton>& OnAttemptReversalEvent;
    static Event<bool, PanelGamePlayerTagObject&>& OnAttemptTagEvent3v3;

    bool m_blockTap = false; // a touch holds the block
    // A partner is coming in, by the stages of a tag.
    bool m_IsInTag = false;
    bool m_isInTagInTrans = false;
    bool m_isInTagOutTrans = false;
    bool m_IsTagInputGiven = false;
    bool m_IsTagInit1 = false;
    bool m_IsTagFlowSuccess = false;

    // Quick-time events (QuickTimeEvents.cpp): one is set up, begins, and has its result. A result counts what its kind
    // counts: to three in pins, percent in damage bars.
    static void OnQTEInit(const QTEInfo& info);
    static void OnQTEDisplay(ControlsScript& fighter);
    static void OnQTEResult(QTEInfo::EventType type, PanelGameQTE::EventResult result, int count);
    /// In the step that begins with it.
    static void ApplyQTEResult(QTEInfo::EventType type, PanelGameQTE::EventResult result, int count);
    /// In each step: what a hold takes from whoever is in it.
    static void HurtHeld(float seconds);

    void DisableInputAll() {}
    void EnableInputAll() {}
    void EnableInputsAfterDelay(float seconds) {}
    /// All of them but the block when no button is named.
    void ClearInputs(std::string_view buttonName = {}) {}
    void ClearBlockInputs() {}
    void ResetChargeFlag() {}
    void ResetBufferedInput() {}
    /// Begins the attack where the opponent is near enough, and walks to him otherwise.
    bool CanPerformMoveAttack(bool isPlayer, eMoveType moveType) { return true; }

    // At rest: matches that end by time.
    void SetTimeEnded(eMatchType type) {}

    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
    /// Shared by both sides, rewound with the fight.
    static void DescribeStatics(Fields& f);

    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;

private:
    void ShowReversals();

    std::vector<eButton> m_reversals;        // that turn the running special round
    static inline float s_holdDamage = 0.0f; // a second, while a hold lasts
};
