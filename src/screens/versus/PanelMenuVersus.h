// The versus hub: a strip of cards for all modes and events against other players' teams. From here, the player chooses
// an opponent, goes into the ring, and comes back.
#pragma once

#include "game/kinds/eVersusMode.h"
#include "modes/versus/MadeUpOpponents.h"
#include "modes/versus/VersusMode.h"
#include "roster/CharacterDetails.h"
#include "screens/versus/VersusSearch.h"
#include "screens/versus/eVersusState.h"
#include "ui/framework/PanelBase.h"

class EpisodeData;
class EventData;
class EpisodeNode;
class Grid;
class PanelMenuEdgeObject;
class PanelMenuMultiplayerModeObject;
class PanelMenuVersusEventObject;
class PanelMenuVersusMatch;
class PanelMenuVersusModeObject;
class PanelMenuVersusProgress;
class PanelMenuVersusSeasonObject;
class PanelMenuVersusStatObject;
class ScrollView;
struct SquadInfo;

class PanelMenuVersus : public PanelBase
{
public:
    [[clang::no_destroy]] static inline constinit Event<eVersusMode> OnVersusModeSelectEvent;
    using EventPtr = std::shared_ptr<EventData>;
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&> OnVersusEventSelectEvent;
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&> OnVersusEventRewardsEvent;
    [[clang::no_destroy]] static inline constinit Event<const EventPtr&> OnVersusEventLeaderboardEvent;

    Ref<SceneObject> panelModes;
    Ref<ScrollView> panelModesScroll;
    Ref<SceneObject> objModes; // the strip of cards
    Ref<PanelMenuVersusSeasonObject> objSeason;
    Ref<SceneObject> objStats; // the player's numbers above the result of a fight
    Ref<Grid> gridStats;
    Ref<PanelMenuVersusMatch> panelMatch;
    Ref<PanelMenuVersusProgress> panelProgress;

    void Describe(Fields& f) override;
    /// Shows the card of this league's event. If the player has found an opponent for another event, they are asked
    /// first whether to give up that opponent.
    static void ShowModesFor(const std::string& league);
    eVersusState State() const { return m_state; }
    void SetState(eVersusState state) { AttemptChangeState(state, !GetActive()); }
    /// Returns the card at this place. Null if there is none.
    PanelMenuVersusModeObject* GetModeObject(size_t index) const; // At rest: no code calls it yet
    PanelMenuVersusEventObject* GetEventObject(size_t index) const;
    /// The price of entering an event; none once the player has paid it.
    static Currency EntryFee(const EventData& event);
    /// The opponent who was found for the player's next match.
    static const Opponent& ModeOpponent();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    Routine ShowModesAnew();
    void AttemptChangeState(eVersusState state, bool instant);
    void ShowState(eVersusState state, bool instant);
    void Leave(eVersusState state, bool instant);
    void OnVersusBack();
    void AskToLeave();

    // --- Modes and events
    void ShowModes(bool instant);
    void LoadEvents();
    PanelMenuVersusModeObject& ModeCard(size_t index);
    PanelMenuVersusEventObject& EventCard(size_t index);
    void LayoutModes(float width);
    void Reveal(const PanelMenuVersusEventObject& card);
    void OnVersusModeSelect(eVersusMode mode);
    void SelectMode(eVersusMode mode);
    /// Chooses the mode or event again in which the player has just fought.
    void SelectAgain();
    void OnMultiplayerCardSelect();
    void OnVersusEventSelect(const EventPtr& event);
    void EnterEvent(const EventPtr& event);
    void BeginTeam();
    void SelectEvent(const EventPtr& event);
    void OnVersusEventRewards(const EventPtr& event);
    void OnVersusEventLeaderboard(const EventPtr& event);
    void ListenToEvents();
    void OnVersusEventRefresh();
    bool IsChoosingTeamOrFighter() const;
    bool LeaveEndedEvent();

    // --- The way to a fight
    void ContinueToFight(bool instant);
    void ShowFoundOpponentAgain();
    void ShowLeftOpponentAgain();
    void RestoreModeAndEvent();
    void ShowTeam();
    void StoreChosenTeam() const;
    void OnSquadSelectTeam(const std::vector<SquadInfo>& ids);
    void ShowAwaitingOpponent();
    void FindMatch(const Currency& cost);
    Opponent MakeOpponent(const std::shared_ptr<const QV_User>& user);
    void ShowOpponent(const Opponent& opponent, const Currency& cost);
    void ShowSquad();
    void OnSquadSelect(const CharacterDetails::Squad& fighters);
    std::shared_ptr<EpisodeNode> PrepareNode();

    // --- Results of a fight
    void LoadStats();
    Routine UpdateRestingLine();
    Routine DelayedVersusProgress();
    Routine TallyProgress();
    Routine TallyMilestones(EventPtr event, VersusProgressDisplay::Standing before);

    eVersusState m_state = eVersusState::NONE;
    std::vector<Ref<PanelMenuVersusModeObject>> m_modeObjects;
    std::vector<Ref<PanelMenuVersusEventObject>> m_eventObjects;
    Ref<PanelMenuMultiplayerModeObject> m_multiplayerObject;
    std::vector<Ref<PanelMenuVersusStatObject>> m_stats;
    Ref<PanelMenuEdgeObject> m_edge;
    // whether this screen, when it is next opened, asks the player about giving up the opponent who was found
    bool m_asksToLeave = false;
    bool m_showsCompleted = false; // whether the strip shows events that are over instead of those that can be played
    std::string m_wanted;          // the league of the event that should be scrolled into view
    float m_modesWidth = 0.0f;

    // the price of finding an opponent, and the price of replacing this opponent by another one
    Currency m_matchCost, m_rematchCost;
    VersusSearch m_search;
    std::shared_ptr<EpisodeData> m_episode;
    VersusMode m_left; // the mode and event that the player had chosen when this screen was last left
    // keys of the wrestlers whom the game has proposed as a team, to notice whether the player has changed it
    std::vector<std::string> m_proposed;
    MadeUpOpponents m_madeUp;
};
