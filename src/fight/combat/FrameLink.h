// Frames of a move in which other moves may follow it. A move owns its links.
#pragma once

#include "fight/kinds/CounterMoveType.h"
#include "fight/kinds/LinkType.h"
#include "fight/kinds/eReversalResult.h"
#include "fight/kinds/hits/HitBoxType.h"
#include "fight/kinds/hits/HitStrengh.h"
#include "fight/kinds/hits/HitType.h"

#include "engine/base/Heap.h"

class MoveInfo;

class FrameLink : public HeapObject
{
public:
    LinkType linkType = LinkType::NoConditions;
    bool allowBuffer = true; // whether a button also counts if it is pressed shortly before the link opens
    // Which outcomes of the move's hit open the link. `onStrike` only counts for links of the kind HitConfirm,
    // `onBlock` and `onParry` for links of all kinds.
    bool onStrike = true;
    bool onBlock = true;
    bool onParry = true;
    float moveCancelDistance = 0.0f;
    int activeFramesBegins = 0;
    int activeFramesEnds = 0; // the last frame of the move in which another one may follow
    // The hits on this fighter that the link can counter.
    CounterMoveType counterMoveType = CounterMoveType::MoveFilter;
    Ptr<MoveInfo> counterMoveFilter;
    bool disableHitImpact = true; // hits that the link counters do no damage
    bool anyHitStrength = true;
    HitStrengh hitStrength = HitStrengh::Weak;
    bool anyStrokeHitBox = true;
    HitBoxType hitBoxType = HitBoxType::high;
    bool anyHitType = true;
    HitType hitType = HitType::Mid;

    bool ignoreInputs = false;
    bool ignorePlayerConditions = false;
    int nextMoveStartupFrame = 1;
    std::vector<Ptr<MoveInfo>> linkableMoves;
    bool cancelable = false;        // whether the link is open now
    bool counterCancelable = false; // whether the link is open because a hit was countered
    // the link is taken once the fighter's special has this outcome
    eReversalResult m_isSuccessCase = eReversalResult::NONE;

    void Describe(Fields& f) override;
};
