// The screen of a mode whose episodes are crossed node by node. From here the player walks through an episode: he picks
// it, fills his team, goes from node to node, and comes back from each fight to see what it has brought. Each step is a
// screen of its own; this one leads from one to the next. What there is to be played, and what is said about it, lies
// with the mode that derives from it.
#pragma once

#include "screens/nodemap/PanelMenuNarration.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"

#include "engine/base/NamedEnum.h"

class PanelMenuEdgeObject;
class StarBurst;
struct NodeFight;

NAMED_ENUM(eMapStep, NONE = -1, OVERVIEW, SELECT_EPISODE, SELECT_NODE, SELECT_TEAM, SELECT_SQUAD)

class PanelMenuMapMode : public PanelBase
{
public:
    Ref<StarBurst> vfxEpisode;

    void Describe(Fields& f) override;
    eMapStep State() const { return m_state; }
    /// The node that the player has chosen on the map.
    int Node() const { return m_node; }
    void AttemptChangeState(eMapStep state);
    /// The map shows what a fight has brought.
    bool IsTelling() const { return m_stateProgress || m_isTellingDefeat; }
    /// The map tells something, or somebody speaks, or the player is on his way to a node: nobody leaves just now.
    bool IsBusy() const;

    /// With that team, for that much energy: it goes through the episode from where the player stands in it.
    virtual void SetOut(const std::vector<SquadInfo>& ids, int energy);

    /// The player comes from a fight of that mode.
    static bool IsBackFrom(eGameMode mode);
    /// After a defeat in that mode.
    static void OfferHelp(eGameMode mode);
    /// What a fight has paid for quests, one after another.
    static Routine ShowEarned();

protected:
    void InitializePanel() override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

    // --- What the mode says

    virtual eGameMode Mode() const = 0;
    /// Null where nothing is chosen yet.
    virtual std::shared_ptr<MapProgression> Way() const = 0;
    /// Where the player stands; or, while a won fight is being shown, where he has stood.
    virtual void RefreshData() = 0;
    /// All that can be played.
    virtual void ShowOverview() = 0;
    virtual void HideOverview() = 0;
    virtual void ShowEpisodes() = 0;
    /// From the difficulties of an episode. False where the player came straight to them.
    virtual bool ReturnToEpisodes() { return false; }
    virtual PanelMenuNodeSelect::Map GetMap() const = 0;
    virtual PanelMenuNarration::Lines GetNarration(const NodeFight& fight) const;
    /// What else the mode asks of a team, and what it takes.
    virtual void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const {}
    /// Of a map that several take together: some of it may be taken already.
    static std::vector<int> OpenNodes(const MapProgression& way);
    virtual bool IsAdmitted(const CharacterDetails& character) const { return true; }
    /// The player's team is ready. False: he can't go there after all.
    using Answer = std::function<void(bool isThere)>;
    virtual void EnterDifficulty(const Answer& answer) { answer(true); }
    /// While he chooses his fighters, nobody else goes there. False: somebody has been faster.
    virtual void TakePlace(const Answer& answer) { answer(true); }
    /// The player's fighters are chosen. False: the fight can't begin after all.
    virtual void EnterFight(const Answer& answer) { answer(true); }
    /// Back leads to another screen even from its overview.
    virtual bool HasScreenBefore() const { return false; }
    virtual void OnSetOut() {}
    /// Tells how he must win to open more. Empty where any win does.
    virtual std::function<void()> Wish() const { return {}; }
    /// Back from a won fight.
    virtual Routine DelayedProgress() = 0;
    /// Back from a lost one, which may have brought something, too.
    virtual Routine TellOfDefeat();
    /// With what had to wait while it was telling.
    virtual void CatchUp() {}

    // --- What it can use

    Team& ModeTeam() const;
    /// The team goes into that event as it is, and stays so.
    void LockTeam(const std::vector<SquadInfo>& ids, const std::string& event);
    /// The player's best who can fight there stand in all places that nobody has left, also where one has opened since.
    void FillTeam(const PanelMenuSquadSelectTeam::Opening& opening);
    /// Where he left it, or on the map that he comes back to. Where a fight elsewhere has taken the menus down, at
    /// that step.
    void Resume(eMapStep afterOthers = eMapStep::OVERVIEW);
    /// It isn't his any more: others want to go there, too.
    void LeavePlace();
    void OnBack();
    void ShowMap();
    /// The map shows what the fight has opened.
    Routine ShowNodeProgress();
    /// The episode is won: he gets to see what it has brought.
    Routine Celebrate(std::string title, std::string info = {});
    void EndProgress();

    std::shared_ptr<EpisodeData> m_episode; // whose map is shown
    int m_difficulty = 0;
    int m_node = 0;
    bool m_stateProgress = false; // a won fight is being shown

private:
    /// For answers that may come late: they are dropped once he has taken another step, or has gone elsewhere.
    template <class Handler> auto WhileHere(Handler handler);
    void Enter(eMapStep state);
    void ShowBack();
    void Leave(eMapStep state);
    Routine TellOfFight();
    void LeaveProgress();
    int EnergyToSetOut() const;
    void ShowTeam();
    void ShowSquad();
    void OnTeamSelect(const std::vector<SquadInfo>& ids);
    void OnNodeSelect(int node, int fight);
    void OnNarrationDisplay();
    void GoToFight();
    void OnSquadSelect(const std::vector<CharacterDetails*>& fighters);
    void OnProgressReset();
    void OnEpisodeEnd();

    int m_fight = 0;
    eMapStep m_state = eMapStep::NONE;
    bool m_hasJustFought = false, m_isTellingDefeat = false;
    Ref<PanelMenuEdgeObject> m_edge;
};
