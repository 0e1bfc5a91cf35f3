// Raises events about the actions of one side's fighters. The fight scene has one for each side, above its fighters.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/scene/Component.h"

class Hit;
class MoveInfo;

class CallBackManager : public Component
{
public:
    Event<> Del_OnIdle;
    Event<Ptr<MoveInfo>> Del_OnSetMove;
    Event<Ptr<Hit>> Del_OnPreHit; // raised for a hit that has landed, before Del_OnHit
    Event<Ptr<Hit>> Del_OnHit;
    Event<Ptr<Hit>> Del_OnBlockHit;
    Event<> Del_OnSetBlock;
    // Raised when a member of the team begins to leave the ring for a partner; the events with "Finished", when the
    // member has left it.
    Event<> Del_OnTagPlayer;
    Event<> Del_OnTagAI;
    Event<> Del_OnTagPlayerFinished;
    Event<> Del_OnTagAIFinished;
    /// Raised when the other side can reverse a move, with the seconds that are left for it.
    Event<float> Del_OnReversalWindowOpen;
    Event<> Del_OnReversalWindowClose;
    Event<> Del_OnReverse;
    bool m_isPlayer = false; // whether the events are about player 1's side

    void OnIdle() { Del_OnIdle(); }
    void OnSetMove(Ptr<MoveInfo> move) { Del_OnSetMove(move); }
    void OnHit(Ptr<Hit> hit)
    {
        Del_OnPreHit(hit);
        Del_OnHit(hit);
    }
    void OnBlockHit(Ptr<Hit> hit) { Del_OnBlockHit(hit); }
    void OnSetBlock() { Del_OnSetBlock(); }
    void OnTagPlayer() { Del_OnTagPlayer(); }
    void OnTagAI() { Del_OnTagAI(); }
    void OnTagPlayerFinished() { Del_OnTagPlayerFinished(); }
    void OnTagAIFinished() { Del_OnTagAIFinished(); }
    void OnReversalWindowOpen(float seconds) { Del_OnReversalWindowOpen(seconds); }
    void OnReversalWindowClose() { Del_OnReversalWindowClose(); }
    void OnReverse() { Del_OnReverse(); }

    void Describe(Fields& f) override;
};
