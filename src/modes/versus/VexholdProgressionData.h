// The player's progress through a cage tournament. Eight wrestlers meet in four bouts, the winners in two, and the last
// two in the final. The player backs one wrestler in each bout and fights as that wrestler. All players together decide
// who advances: the wrestler for whom more fights were won.
//
// Some of the other players are made up. Their wins follow from the league and the clock, so that each start of the
// game finds the same champion, and all players with an account find the same one. There is one tournament for all
// difficulties.
#pragma once

#include "core/data/PackedRecord.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/Result.h"
#include "fight/flow/ModeProgression.h"
#include "modes/events/EventData.h"
#include "modes/versus/CageTimes.h"
#include "modes/versus/SuperstarWins.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class CharacterDetails;
class PackedText;
enum class eStatus : int;

NAMED_ENUM(eVexholdPlayerChoice, NotSelected = -1, Character1, Character2, CanSelect)
/// The result or the state of one attempt at a bout.
NAMED_ENUM(eFightAttemptState, Won, Lost, Current, UnAvailable, isAvailable)

struct NodeWinner
{
    eVexholdPlayerChoice Winner = eVexholdPlayerChoice::NotSelected;
    // each wrestler's share of the fights that players have won in this bout, in percent
    double Char1WinRate = 0.0, Char2WinRate = 0.0;
    bool IsDummy = false; // no player has fought for either wrestler

    /// Returns which of two wrestlers wins, by the numbers of fights that were won for them.
    static NodeWinner Of(int first, int second);
};

/// Points for a bout, unless a league sets others.
struct VexholdScores
{
    double QuarterFinalsWinScore = 100.0, SemiFinalsWinScore = 200.0, FinalsWinScore = 400.0;
    double BaseMultiplier = 100.0, GlobalWinMultiplier = 150.0, LoseMultiplier = 5.0, BaseTimeValue = 1000.0;

    static VexholdScores Read(const Json& said);
    double Of(eVexholdPhases phase) const;
    /// Returns the points for winning a bout at the first attempt.
    double PointsOf(eVexholdPhases phase) const { return Of(phase) * BaseMultiplier; }
};

class VexholdProgressionData : public ModeProgression, public EventData::Progress, public PackedRecord
{
public:
    static constexpr int nodes = 7, finalNode = 6, retriesPerNode = 2, attemptsPerNode = retriesPerNode + 1;
    using Superstar = std::shared_ptr<CharacterDetails>;

    /// Returns the player's progress in the event's cage tournament, and keeps the event in memory as long as the
    /// result is used. Null for other events.
    static std::shared_ptr<VexholdProgressionData> Of(const std::shared_ptr<EventData>& event);
    explicit VexholdProgressionData(EventData& event);
    /// Returns the wrestlers of a tournament from the league's settings. Fails unless they are eight men or eight
    /// women, since each may meet any other.
    static Result<std::vector<const CharacterDetails*>> ReadSuperstars(const Json& extra);
    /// Returns the running tournament in which the player takes part, or else one that the player can still enter, or
    /// else any other; null if none is running.
    static std::shared_ptr<EventData> FindForPlayer();

    const EventData& Event() const { return m_event; }

    // --- Phases and their times

    eVexholdPhases CurrentPhase() const;
    /// Time at which the phase begins, in seconds of the server's clock.
    int64_t StartOf(eVexholdPhases phase) const;
    int64_t EndOf(eVexholdPhases phase) const;
    SuperstarWins::Ends RoundEnds() const;
    /// Whether the phase ends so soon that a fight might not end in time.
    bool IsFightButtonDisabled() const;
    /// Returns the phase in which the bout is fought.
    static eVexholdPhases GetNodePhase(int node);
    /// Returns the bout to which the winner advances.
    static int NextNode(int node) { return 4 + node / 2; }

    // --- Pairings. Bouts of later phases have no wrestlers yet.

    Superstar GetSuperStarForNode(int node, eVexholdPlayerChoice choice) const;
    /// Returns who wins the bout by the current numbers; nobody before the bout begins.
    NodeWinner GetNodeWinner(int node) const;
    /// The winner of the tournament. Null until the last bout is over and, if there is a network, until the server has
    /// reported all wins.
    Superstar Champion() const;

    // --- The player's choices and fights

    /// Returns which wrestler of the bout the player backs. Without a new choice, it is the one whom the player backed
    /// in the last round. CanSelect: the player backed both of them there, and must choose one.
    eVexholdPlayerChoice GetChoice(int node) const;
    /// Whether the player must still choose a wrestler, or must still fight in this round.
    bool GetUserNeedsToTakeAction() const;
    /// Called while a screen shows the tournament: asks the server for other players' wins from time to time.
    void RefreshWins();
    /// Called once a second: sends wins that the server hasn't confirmed.
    static void SendWins();
    /// Whether the player can choose one of the bout's two wrestlers now, and hasn't done so yet.
    bool WaitsForChoice(int node) const;
    /// Backs a wrestler in the bout. Returns false if the player can't choose there now.
    bool Choose(int node, eVexholdPlayerChoice choice);
    /// UNLOCKED: the player hasn't fought in the bout; COMPLETED: the player has won there; ACTIVE: the player has lost
    /// there.
    eStatus GetNodeStatus(int node) const { return m_NodeStatus[static_cast<size_t>(node)]; }
    bool GetNodePlayable(int node) const;
    /// Whether the player may fight again after a loss. Each retry costs a token.
    bool IsRetryAvailable(int node) const;
    int GetRetriesLeftForPhase() const;
    int GetMaxRetryCount() const { return m_retries[static_cast<size_t>(CurrentPhase()) - 1]; }
    /// Returns how one of the player's attempts at the bout went. Attempt 0 is the first fight; the retries follow.
    eFightAttemptState GetAttempt(int node, int attempt) const;
    /// Returns true if the player must be told that a phase has begun. This happens once for each phase.
    bool AnnouncePhase();
    bool IsPhaseAnnounced() const { return m_tutorialPopupDisplayed[static_cast<size_t>(CurrentPhase()) - 1]; }
    /// Starts the player's fight in the bout, and pays for it if it is a retry. Returns false if the player can't fight
    /// there.
    bool EnterFight(int node);
    int justFought = -1;      // the bout whose result the screen has still to show; -1: none
    bool cameTooLate = false; // the round ended before the player's fight did; kept until the player was told
    /// Returns the points for the fight that has just ended.
    double ScoreFor(bool isWon, float fightSeconds) const;
    /// The points for winning in each round of the tournament, and the factors that the fight's duration adds.
    const VexholdScores& Scores() const { return m_scores; }

    // --- Functions of ModeProgression

    Place GetPlace() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;

    std::string Pack() const override;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    /// Returns the wrestler's number from 0 to 7; -1 if the place is still empty.
    int SuperstarNumber(int node, int slot) const;
    /// Whether all others in this tournament are made-up players. This is so if the player has no account, or had none
    /// when winning a fight of this tournament. In the second case, a new account changes nothing, since real players'
    /// wins could change rounds that are over.
    bool IsAlone() const;
    int WinsFor(int node, int slot) const;
    /// Whether the winners of all earlier rounds are final, or the server can't be asked.
    bool AreRoundsFinalBefore(eVexholdPhases phase) const;
    bool BacksAnybodyIn(eVexholdPhases phase) const;
    /// Whether the player takes part and isn't out yet, or has still to see how their fight or the tournament has
    /// ended.
    bool IsPlayers() const;
    void Count(bool isWon);

    EventData& m_event;
    CageTimes m_times;
    std::array<int, CageTimes::phases> m_retries; // retries that each phase allows
    VexholdScores m_scores;
    std::vector<Superstar> m_superstars;

    std::array<eVexholdPlayerChoice, nodes> m_playerChoices;
    std::array<eStatus, nodes> m_NodeStatus;
    std::array<int, nodes> m_retryCountPerNode{};
    // the player's own wins for both wrestlers of each bout; only used if IsAlone()
    std::array<int, 2 * nodes> m_ownFights{};
    SuperstarWins m_wins; // the wins of all real players; used unless IsAlone()
    int m_currentNodeIndex = 0;
    std::array<bool, 5> m_tutorialPopupDisplayed{};
    eVexholdPhases m_currentFightPhase{};
};
