// Records a match's decisive moves. Behind the results the last one is shown again, and then the winner's most damaging
// ones, repeatedly. Sits in the fight scene.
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
    /// A move before its first frame, and the members who were in the ring.
    struct ReplayStorage
    {
        Ptr<MoveInfo> move;
        Ref<ControlsScript> controls;
        Ptr<Card> card;
        int playerIndex = -1;
        int opIndex = -1;
        int damage = -1; // damage of the card when this fighter plays it

        bool IsSameAs(const ReplayStorage& other) const; // whether it is the same move of the same fighter
        bool IsLoop() const;                             // whether the move never ends by itself
        int Times() const;                               // how many times in a row it is shown
        bool IsOver() const;
    };

    /// Whether the move should be recorded for replays.
    static bool IsRecordedBySetMove(const MoveInfo& move);
    void RecordMove(const Ptr<MoveInfo>& move, ControlsScript* fighter);
    /// The last move, and up to three more. After the match all of them are the winner's, if there are any, so that
    /// "Victory" isn't shown over the winner's defeats.
    std::vector<ReplayStorage> GetFinalReplayList() const;
    /// Shows the replays; from now on nothing more is recorded.
    void ReplayAllMoves();
    const std::vector<ReplayStorage>& Shown() const { return m_shown; }
    void ReplayMove(const ReplayStorage& stored) const;

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    std::vector<ReplayStorage> replayStore; // the recorded moves, without repetitions
    ReplayStorage latestMove;
    int m_winner = 0; // the winner: player 1 or 2
    std::vector<ReplayStorage> m_shown;
    Connections m_listening;
};
