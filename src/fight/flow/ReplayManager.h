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
    /// A recorded move, as it was before its first frame, and the team members who were in the ring.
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
        int TimesInARow() const;                         // how many times in a row the replay shows the move
        bool IsOver() const;
    };

    /// Whether the move should be recorded for replays.
    static bool IsRecordedBySetMove(const MoveInfo& move);
    void RecordMove(const Ptr<MoveInfo>& move, ControlsScript* fighter);
    /// Returns the moves to show: the last one, then the ones with the most damage, up to four in all. If somebody has
    /// won, only the winner's moves are returned, so that "Victory" isn't shown over the winner's defeats.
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
