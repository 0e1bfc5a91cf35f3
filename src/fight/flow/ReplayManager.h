// Remembers a match's decisive moves. Behind its results the last one is seen again, and then those with which the
// winner hurt most, over and over. Sits in the fight scene.
#pragma once

#include "engine/base/Connections.h"
#include "engine/base/Heap.h"
#include "engine/scene/Component.h"

#include <vector>

class Card;
class ControlsScript;
class MoveInfo;

class ReplayManager : public Component
{
public:
    /// A move as it was before its first frame, and who was in the ring.
    struct ReplayStorage
    {
        Ptr<MoveInfo> move;
        Ref<ControlsScript> controls;
        Ptr<Card> card;
        int playerIndex = -1;
        int opIndex = -1;
        int damage = -1; // that the card is worth in his hands

        bool IsSameAs(const ReplayStorage& other) const; // the same fighter's same move
        bool IsLoop() const;                             // it never ends by itself
        int Times() const;                               // that it is seen in a row
        bool IsOver() const;
    };

    /// The move is worth being seen again.
    static bool IsRecordedBySetMove(const MoveInfo& move);
    void RecordMove(const Ptr<MoveInfo>& move, ControlsScript* fighter);
    /// The last one, and up to three more. After the match all are the winner's, if he has any: behind "Victory" nobody
    /// wants to see himself being thrown.
    std::vector<ReplayStorage> GetFinalReplayList() const;
    /// From now on nothing more is recorded.
    void ReplayAllMoves();
    const std::vector<ReplayStorage>& Shown() const { return m_shown; }
    void ReplayMove(const ReplayStorage& stored) const;

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    std::vector<ReplayStorage> replayStore; // each fighter's moves, once
    ReplayStorage latestMove;
    int m_winner = 0; // 1 or 2
    std::vector<ReplayStorage> m_shown;
    Connections m_listening;
};
