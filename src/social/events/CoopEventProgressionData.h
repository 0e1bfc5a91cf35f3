// The player's way through an event in which some opponents are too strong for one alone: all members of his alliance
// wear them down together. Each crosses the map by himself; whoever comes to one that is beaten takes his share and
// goes on.
#pragma once

#include "social/events/CooperativeTargets.h"
#include "social/events/FightProgression.h"
#include "social/events/SharedEventData.h"
#include "social/season/AllianceMapProgression.h"

class CoopEventProgressionData : public AllianceMapProgression, public Tracked
{
public:
    CoopEventProgressionData(EventData& event, const std::shared_ptr<EpisodeData>& episode);
    /// Null for all other events.
    static std::shared_ptr<CoopEventProgressionData> Of(const std::shared_ptr<EventData>& event);

    /// Members have taken something from one of them, or beaten him.
    [[clang::no_destroy]] static inline constinit Event<const CoopEventProgressionData&> OnChanged;

    CooperativeTargets coopTargets;
    /// What the members know by now. He sees the overlay until then.
    void Refresh(const Answer& answer) { m_shared.Refresh(answer); }
    /// Again and again, while the event runs, and afterwards.
    void Update();
    /// It is over, and he has his shares.
    bool IsSettled() const { return m_isSettled; }
    /// Who stands there, by their user names, as far as he has heard.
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
    void TakeSaved(const SharedEventData::Saved& saved);
    void ShowTargets();
    bool IsAmongThem() const;
    void FollowClan();
    void AskFormerAlliances();
    void AskFormerAlliance(const std::string& id);
    bool SendShares(const CooperativeTargets& ofAll);
    void Count(bool isWon);
    void TellTargets();
    void TellPlace() const;

    SharedEventData m_shared;
    FightProgression::Positions m_positions;
    std::string m_clan;                  // whose targets these are, by its id; empty while he is alone with them
    std::set<std::string> m_formerClans; // with whom he was before
    float m_nodeStartHealth = 0.0f;
    bool m_isTold = true, m_isTelling = false, m_isSettled = false;
    double m_nextTry = 0.0;                       // after a failure, in real seconds since the start
    std::map<std::string, double> m_nextQuestion; // to each former one, likewise; none once he has his shares
};
