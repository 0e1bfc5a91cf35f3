// The player's way through a cage tournament. Eight wrestlers meet in four bouts, the winners in two, and the last two
// for the cage. He backs one in each bout and fights as him. Who goes on is decided by all players together: the one
// for whom more fights were won.
//
// Some of the others are made up. What they have won follows from the league and the clock, so that each start finds
// the same champion; who has an account finds the same one as everybody else. It is one cage for all: no difficulty has
// its own.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/Result.h"
#include "fight/flow/ModeProgression.h"
#include "modes/events/EventData.h"
#include "modes/versus/SuperstarWins.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class CharacterDetails;
class PackedText;
enum class eStatus : int;

NAMED_ENUM(eVexholdPhases, NONE, Selection, QuarterFinals, SemiFinals, Finals, Results)
NAMED_ENUM(eVexholdPlayerChoice, NotSelected = -1, Character1, Character2, CanSelect)
/// What became of a try, or could.
NAMED_ENUM(eFightAttemptState, Won, Lost, Current, UnAvailable, isAvailable)

struct NodeWinner
{
    eVexholdPlayerChoice Winner = eVexholdPlayerChoice::NotSelected;
    double Char1WinRate = 0.0, Char2WinRate = 0.0; // in percent
    bool IsDummy = false;                          // nobody has fought for either

    /// By the fights that were won for the two.
    static NodeWinner Of(int first, int second);
};

/// What a bout brings; a league may say otherwise.
struct VexholdScores
{
    double QuarterFinalsWinScore = 100.0, SemiFinalsWinScore = 200.0, FinalsWinScore = 400.0;
    double BaseMultiplier = 100.0, GlobalWinMultiplier = 150.0, LoseMultiplier = 5.0, BaseTimeValue = 1000.0;

    static VexholdScores Read(const Json& said);
    double Of(eVexholdPhases phase) const;
    /// The points of a bout that was won at the first try.
    double PointsOf(eVexholdPhases phase) const { return Of(phase) * BaseMultiplier; }
};

class VexholdProgressionData : public ModeProgression, public EventData::Progress
{
public:
    static constexpr int nodes = 7, finalNode = 6, retriesPerNode = 2, attemptsPerNode = retriesPerNode + 1;
    using Superstar = std::shared_ptr<CharacterDetails>;

    /// The player's way through the cage, which keeps the event alive. Null for an event without a cage.
    static std::shared_ptr<VexholdProgressionData> Of(const std::shared_ptr<EventData>& event);
    explicit VexholdProgressionData(EventData& event);
    /// Whom a league's settings send into the cage. Each of them may meet any other one there.
    static Result<std::vector<const CharacterDetails*>> ReadSuperstars(const Json& extra);
    /// Of those that run, the one for the player: the one in which he is, otherwise one that he can still enter. Null
    /// while there is none.
    static std::shared_ptr<EventData> ForPlayer();

    const EventData& Event() const { return m_event; }

    // --- The clock

    eVexholdPhases CurrentPhase() const;
    /// In server time.
    int64_t StartOf(eVexholdPhases phase) const;
    int64_t EndOf(eVexholdPhases phase) const;
    /// A fight that begins now might not end in time.
    bool IsFightButtonDisabled() const;
    /// The phase in which a bout is fought.
    static eVexholdPhases GetNodePhase(int node);
    /// Where its winner goes on to.
    static int NextNode(int node) { return 4 + node / 2; }

    // --- Who meets whom. Bouts of later phases have nobody yet.

    Superstar GetSuperStarForNode(int node, eVexholdPlayerChoice choice) const;
    /// The winner as the bout stands now; nobody before it begins.
    NodeWinner GetNodeWinner(int node) const;
    /// Null until the last bout is over. Where there is a network, also until the server has told all wins.
    Superstar Champion() const;

    // --- The player

    /// Whom he backs: CanSelect where both whom he has backed before meet now.
    eVexholdPlayerChoice GetChoice(int node) const;
    /// The player hasn't backed anybody yet, or hasn't fought for whom he backs in this round.
    bool GetUserNeedsToTakeAction() const;
    /// Somebody looks at it: what others have won is asked for, now and then.
    void RefreshWins();
    /// Once a second: fights of which the server hasn't heard yet.
    static void TellWins();
    /// False where he can't.
    bool Choose(int node, eVexholdPlayerChoice choice);
    /// UNLOCKED, then COMPLETED or, where he has lost, ACTIVE.
    eStatus GetNodeStatus(int node) const { return m_NodeStatus[static_cast<size_t>(node)]; }
    bool GetNodePlayable(int node) const;
    /// After a defeat. Each costs a token.
    bool IsRetryAvailable(int node) const;
    int GetRetriesLeftForPhase() const;
    int GetMaxRetryCount() const { return m_retries[static_cast<size_t>(CurrentPhase()) - 1]; }
    /// From 0 on: his first fight there, then the retries.
    eFightAttemptState GetAttempt(int node, int attempt) const;
    /// True once for each phase: he is to be told of it.
    bool AnnouncePhase();
    bool IsPhaseAnnounced() const { return m_tutorialPopupDisplayed[static_cast<size_t>(CurrentPhase()) - 1]; }
    /// The player goes into that bout, and pays for it where he has lost before. False where he can't.
    bool EnterFight(int node);
    int justFought = -1;      // the bout whose end the screen has still to show; -1: none
    bool cameTooLate = false; // its round was over by then, and he hasn't been told yet
    /// For the fight that is just over.
    double ScoreFor(bool isWon, float fightSeconds) const;
    /// What a win of that phase is worth, whoever is fought for, before its time counts.
    const VexholdScores& Scores() const { return m_scores; }

    // --- As the progression of a match

    Place GetPlace() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;

    std::string Pack() const override;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    /// From 0 to 7; -1 for nobody yet.
    int SuperstarNumber(int node, int slot) const;
    /// He meets only made-up players there: he has no account, or has made it since he fought. Among people, others
    /// could have won the rounds that are over.
    bool IsAlone() const;
    int WinsFor(int node, int slot) const;
    /// Who has won the rounds before that one is certain, or can't be asked for.
    bool AreSettledBefore(eVexholdPhases phase) const;
    bool BacksAnybodyIn(eVexholdPhases phase) const;
    /// He takes part, and isn't out of it yet; or he has still to see how his fight or the tournament has ended.
    bool IsHis() const;
    void Count(bool isWon);

    EventData& m_event;
    std::array<int64_t, 5> m_phaseSeconds;
    std::array<int, 5> m_retries; // that a phase allows
    VexholdScores m_scores;
    std::vector<Superstar> m_superstars;

    std::array<eVexholdPlayerChoice, nodes> m_playerChoices;
    std::array<eStatus, nodes> m_NodeStatus;
    std::array<int, nodes> m_retryCountPerNode{};
    std::array<int, 2 * nodes> m_ownFights{}; // that were won for the two of each bout in his, while he is alone
    SuperstarWins m_wins;                     // in everybody's, where he isn't
    int m_currentNodeIndex = 0;
    std::array<bool, 5> m_tutorialPopupDisplayed{};
    eVexholdPhases m_currentFightPhase{};
};
