// The player's progress through an event with opponents who are too strong for one player: all members of the alliance
// wear them down together. Each member crosses the map alone; at a target that is beaten already, they get their reward
// and go on.
#pragma once

#include "social/events/CooperativeTargets.h"
#include "social/events/FightProgression.h"
#include "social/events/SharedEventData.h"
#include "social/season/AllianceMapProgression.h"

class CoopEventProgressionData : public AllianceMapProgression, public Tracked
{
public:
    CoopEventProgressionData(EventData& event, const std::shared_ptr<EpisodeData>& episode);
    /// Returns the player's progress in this event; null if all of its opponents can be beaten by one player.
    static std::shared_ptr<CoopEventProgressionData> Of(const std::shared_ptr<EventData>& event);

    /// Raised when members have damaged or beaten a target.
    [[clang::no_destroy]] static inline constinit Event<const CoopEventProgressionData&> OnChanged;

    CooperativeTargets coopTargets;
    /// Reads the current data from the servers. Shows an overlay while waiting.
    void Refresh(const Answer& answer) { m_shared.Refresh(answer); }
    /// Tells the servers how much damage the player has done, and gives the player the rewards after the event. Called
    /// repeatedly during the event and after it.
    void Update();
    /// Whether the event is over and the player has got all rewards for targets.
    bool IsSettled() const { return m_isSettled; }
    /// Returns the user names of members who are at the node, as far as known.
    std::vector<std::string> GetUsersAtNode(int node) const;

    void HandleStart() override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    bool PassNode() override;
    std::string Pack() const override;
    bool Load(const std::string& text) override;

private:
    void Stand(int difficulty, bool isPaid) override;
    MatchOutcome PayNode() override;
    void ReceiveSharedData(const SharedEventData::Saved& saved);
    void ShowTargets();
    bool IsInEventsAlliance() const;
    void NoticeNewAlliance();
    void AskFormerAlliances();
    void AskFormerAlliance(const std::string& id);
    bool SendShares(const CooperativeTargets& ofAll);
    void Count(bool isWon);
    void WriteTargets();
    void SendPlace() const;

    SharedEventData m_shared;
    FightProgression::Positions m_positions;
    // id of the alliance to which the targets belong; empty while the player has none
    std::string m_clan;
    std::set<std::string> m_formerClans; // ids of the player's earlier alliances in this event
    float m_nodeStartHealth = 0.0f;
    bool m_isTold = true, m_isTelling = false, m_isSettled = false;
    double m_nextTry = 0.0; // when a failed request is repeated, in real seconds since the start
    // For each former alliance: when the game asks the servers again for its rewards, in real seconds since the start.
    // An entry isn't used any more once these rewards are paid.
    std::map<std::string, double> m_nextQuestion;
};
