// The screen of a mode whose episodes are played node by node. It leads the player through these parts: choosing an
// episode and a team, the map, the fight, and its result. Each part has a screen of its own. The modes derive from this
// class, and decide what can be played and what is told about it.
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
    /// The part that this screen shows when it opens again. The present one stays until then.
    void OpenNextAt(eMapStep state) { m_state = state; }
    /// Whether the map is showing the result of a fight.
    bool IsShowingResult() const { return m_stateProgress || m_isTellingDefeat; }
    /// Whether the player can't leave just now: the map shows a result, somebody speaks, or the player is moving to a
    /// node.
    bool IsBusy() const;

    /// Begins an episode with this team, or goes on where the player is in it, for this much energy.
    virtual void BeginEpisode(const std::vector<SquadInfo>& ids, int energy);

    /// Whether the player comes from a fight of that mode.
    static bool IsBackFrom(eGameMode mode);
    /// Offers items that make the team stronger, after a defeat in that mode.
    static void OfferHelp(eGameMode mode);
    /// Shows what a fight has paid for quests, one popup after another.
    static Routine ShowEarned();

protected:
    void InitializePanel() override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

    // --- To be defined by each mode

    virtual eGameMode Mode() const = 0;
    /// The player's progress in the chosen episode or event; null if none is chosen yet.
    virtual std::shared_ptr<MapProgression> GetProgression() const = 0;
    /// Reads the player's place on the map; while a won fight is being shown, the place before that fight.
    virtual void RefreshData() = 0;
    /// Shows everything that can be played.
    virtual void ShowOverview() = 0;
    virtual void HideOverview() = 0;
    virtual void ShowEpisodes() = 0;
    /// Goes back from an episode's difficulties to the list of episodes. False if the player didn't come from such a
    /// list.
    virtual bool ReturnToEpisodes() { return false; }
    virtual PanelMenuNodeSelect::Map GetMap() const = 0;
    virtual PanelMenuNarration::Lines GetNarration(const NodeFight& fight) const;
    /// Adds the mode's own rules and prices to the choice of the team.
    virtual void PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const {}
    /// Returns the nodes of an alliance's shared map that nobody has taken yet.
    static std::vector<int> OpenNodes(const MapProgression& way);
    virtual bool IsAdmitted(const CharacterDetails& character) const { return true; }
    /// Receives the answer of the functions below: whether the player has got access to the difficulty or node, and can
    /// go on.
    using Answer = std::function<void(bool isThere)>;
    virtual void EnterDifficulty(const Answer& answer) { answer(true); }
    /// Reserves the node while the player chooses the fighters. Answers false if another player was faster.
    virtual void ReserveNode(const Answer& answer) { answer(true); }
    /// Called when the fighters are chosen. Answers false if the fight can't begin after all.
    virtual void EnterFight(const Answer& answer) { answer(true); }
    /// Whether the back button leads to another screen even from the mode's overview.
    virtual bool HasScreenBefore() const { return false; }
    virtual void OnEpisodeBegun() {}
    /// Returns a function that explains which kind of victory opens further nodes or events; empty if any victory does.
    virtual std::function<void()> GetWinExplainer() const { return {}; }
    /// Shows what a won fight has brought.
    virtual Routine DelayedProgress() = 0;
    /// Shows the result of a lost fight, which may have brought something, too.
    virtual Routine ShowDefeat();
    /// Carries out what had to wait while results were shown.
    virtual void RefreshAfterFight() {}

    // --- For the modes to use

    Team& ModeTeam() const;
    /// Fixes the team for the event, so that it can't be changed any more.
    void LockTeam(const std::vector<SquadInfo>& ids, const std::string& event);
    /// Fills all empty places of the team with the player's best wrestlers who can fight on this map. This includes
    /// places that have just been unlocked.
    void FillTeam(const PanelMenuSquadSelectTeam::Opening& opening);
    /// Shows the part of the mode that the player last saw, or the map after a fight. If a fight of another mode has
    /// closed the menus since, shows the part `afterOthers`.
    void Resume(eMapStep afterOthers = eMapStep::OVERVIEW);
    /// Returns to the map because the player has lost the reserved node, and tells why.
    void ReturnToMap();
    void OnBack();
    void ShowMap();
    /// Shows on the map what the fight has opened.
    Routine ShowNodeProgress();
    /// Celebrates a finished episode, and shows what it has brought.
    Routine Celebrate(std::string title, std::string info = {});
    void EndProgress();

    std::shared_ptr<EpisodeData> m_episode; // the episode whose map is shown
    int m_difficulty = 0;
    int m_node = 0;
    bool m_stateProgress = false; // whether a won fight is being shown

private:
    /// Wraps a handler for an answer that may come late: it isn't called if the player has gone on to another part of
    /// the mode, or left the screen.
    template <class Handler> auto WhileHere(Handler handler);
    void WhileInState(eMapStep state);
    void ShowBack();
    void Leave(eMapStep state);
    Routine ShowFightResult();
    void StopShowingResult();
    int EnergyToBegin() const;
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
    /// The fight before which the last dialogue was heard. It isn't repeated if the player comes back to this fight.
    struct Heard
    {
        std::shared_ptr<EpisodeData> episode;
        int difficulty = 0, node = -1, fight = 0;
        bool operator==(const Heard&) const = default;
    } m_heard;
    eMapStep m_state = eMapStep::NONE;
    bool m_hasJustFought = false, m_isTellingDefeat = false;
    bool m_hasCelebrated = false; // whether the last fight has ended an episode and a popup about that has opened
    Ref<PanelMenuEdgeObject> m_edge;
};
