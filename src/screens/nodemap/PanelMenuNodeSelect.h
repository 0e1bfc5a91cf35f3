// The map of an episode: its nodes, the ways between them, and how far the player has come. Each mode that is played
// node by node opens it with its own records, and receives the fight that the player chooses.
//
//     PanelMenuNodeSelect::Show(*this, {.progression = story, .episode = episode, .place = story->GetPlace()},
//                               Bind(this, &PanelMenuMapMode::OnNodeSelect));
//
// The records decide and pay everything; the map only shows it. The map has no `UIManager::MenuState` of its own.
#pragma once

#include "fight/flow/ModeProgression.h"
#include "modes/story/eStatus.h"
#include "roster/teams/SquadInfo.h"
#include "ui/framework/PanelBase.h"

#include <vector>

class CharacterDetails;
class CountdownLabel;
class EpisodeData;
class EpisodeDifficulty;
class EpisodeNode;
class Grid;
class Label;
class LiveFigure;
class MapProgression;
class PanelMenuItemObject;
class PanelMenuNodeSelectBeltObject;
class PanelMenuNodeSelectBoxObject;
class PanelMenuNodeSelectChatObject;
class PanelMenuNodeSelectGroupObject;
class PanelMenuNodeSelectObject;
class PanelMenuNodeSelectRivalObject;
class PanelMenuNodeSelectShardObject;
class PanelMenuNodeSelectWarObject;
class PanelMenuSquadObject;
class PopUpBase;
class RewardItem;
class ScrollView;
class SharedMap;
class Team;
class Widget;
enum class PopupButtonClick : int;

class PanelMenuNodeSelect : public PanelBase
{
public:
    static constexpr int INIT_NODES = 20;

    /// Receives the chosen fight; -1 and -1 if the player wants to change the team.
    using NodeCallback = std::function<void(int node, int fight)>;
    struct Map
    {
        std::shared_ptr<MapProgression> progression;
        std::shared_ptr<EpisodeData> episode;
        ModeProgression::Place place; // the episode, and the node where the player is
        std::string title, subtitle;
        int64_t end = 0; // when the event closes; 0: never
        SquadInfo rival; // the opponent at the end of the season; empty if there is none
        // whether the rival is shown from the beginning, not only after the rival's first words
        bool isRivalKnown = true;
        std::function<void()> onRival = {}; // called by a tap on the rival
        // explains which kind of victory opens further nodes or events; empty if any victory does
        std::function<void()> onWish = {};
        std::function<void()> onCompletions = {}; // explains what further victories on this map bring
        // name of the pictures beside the fights, to which the number of each fight is added; empty if there are none
        std::string cards;
        bool isDefence = false;    // shows a map of the alliance's own defenders, on which the player can't go anywhere
        bool isPreview = false;    // shows a map of other members, at which the player can only look
        bool isPaidAtEnd = false;  // shows the difficulty's reward at the end of the road
        std::string nextStop = {}; // the map that follows, shown in outline behind the reward; empty if there is none
        // the fight at this node has just been won, and OnProgressNodeEvent will show what it has opened
        bool nodeProgress = false;
    };

    [[clang::no_destroy]] static inline constinit Event<int> OnSelectNodeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectNodeAbilityBadgeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectNodeEnhancementBadgeEvent;
    // Raised to list the players who have been at a node.
    [[clang::no_destroy]] static inline constinit Event<int> OnDisplayPlayerListEvent;
    static constexpr int AllNodes = -1;
    [[clang::no_destroy]] static inline constinit Event<> OnQuitEpisodeEvent;
    // raised when the player has given up the episode
    [[clang::no_destroy]] static inline constinit Event<> OnProgressResetEvent;
    // raised when the player has passed the last node
    [[clang::no_destroy]] static inline constinit Event<> OnEpisodeEndEvent;
    [[clang::no_destroy]] static inline constinit Event<std::function<void()>>
        // raised to show what a won fight has brought; the listener calls the argument when everything has been shown
        OnProgressNodeEvent;

    Ref<Label> labelTitle, labelSubtitle;
    Ref<CountdownLabel> labelTime;
    Ref<Widget> areaNodes;
    Ref<ScrollView> scrollNodes;
    Ref<SceneObject> objNodes, objRoad;
    Ref<SceneObject> objAhead, objNextStop, buttonNextStop; // what waits beyond the last node
    Ref<PanelMenuItemObject> itemPrize;
    Ref<Label> labelNextStop;
    Ref<SceneObject> objTeam;
    Ref<Grid> gridTeam;
    Ref<LiveFigure> figureOwn;    // a wrestler of the player, on the road
    Ref<SceneObject> buttonFight; // leads to the next node of a road; maps with branches let the player choose one
    Ref<Label> labelFight;
    Ref<SceneObject> buttonQuit, buttonTeam, buttonWish, buttonCompletions;
    Ref<SceneObject> buttonMultiplier; // explains the factor for the alliance's points
    Ref<Label> labelWish, labelMultiplier;
    Ref<SceneObject> buttonZoom; // shown on maps with branches
    Ref<Label> labelZoom;
    Ref<Grid> gridTopLeftButtons;
    Ref<PanelMenuNodeSelectRivalObject> rivalObject;
    Ref<PanelMenuNodeSelectBeltObject> beltBonus;
    Ref<PanelMenuNodeSelectChatObject> chatObject;
    Ref<PanelMenuNodeSelectBoxObject> boxObject;        // counts the reward boxes that open at the end of the map
    Ref<PanelMenuNodeSelectBoxObject> boxObjectInstant; // counts those that open as soon as the player gets there
    Ref<PanelMenuNodeSelectShardObject> shardObject;
    Ref<PanelMenuNodeSelectWarObject> warObject; // shows what other players do, on maps of alliance wars
    // shows what other players do, on maps that an alliance plays together
    Ref<PanelMenuNodeSelectGroupObject> groupObject;

    void Describe(Fields& f) override;
    static void Show(PanelBase& mode, Map map, NodeCallback callback);
    /// Returns the open map; null if there is none.
    static PanelMenuNodeSelect* Get();
    PanelMenuNodeSelectObject* GetNodeObject(int node) const;
    int NodeCount() const { return m_nodeCount; }
    /// The card of a member of the team below the map. Null if the slot is empty.
    PanelMenuSquadObject* GetTeamObject(int slot) const;
    bool GetNodeTransitionActive() const { return m_nodeTransitionActive; }
    /// Updates the nodes after the player's progress has changed.
    void RefreshNodes();
    /// Updates the fights, which may have other opponents now.
    void RefreshFights();
    /// Tells the player to wait, if other players are fighting at all open nodes. `nodes` are those where somebody
    /// fights.
    void ShowNodesAreTaken(const std::vector<int>& nodes);
    /// Shows the rival (the season's last opponent) from now on. Calls `then` at the end of the animation, or at once
    /// if the rival was shown before or there is none.
    void IntroduceRival(const std::function<void()>& then);

    void OnButton_Fight();
    void OnButton_Quit();
    void OnButton_EditTeam();
    void OnButton_Wish();
    void OnButton_Completions();
    void OnButton_Zoom();
    void OnButton_NextStop();
    void OnButton_Multiplier();
    /// Shows which reward boxes the player has collected.
    void OnButton_RewardBox();
    /// Shows the contents of the reward boxes that open at once.
    void OnButton_RewardBoxInstant();
    Routine DelayedUpdateToggleNodes();

protected:
    void InitializePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    // --- Showing the map
    void EnableNodeSelect();
    void LoadNodes();
    void ShowAhead();
    void RefreshNode(int node);
    void UpdateNode(int node, eStatus status, bool progress = true);
    void ShowNext();
    void LoadTeam();
    void ShowHall();
    void ShowTraveller();
    void WalkTo(int node, float seconds);
    const CharacterDetails* Traveller() const;
    void CallToGiveUp(bool isCalling);
    void LoadAround();
    void ShowWinExplainerButton();
    void ShowMultiplier();
    std::vector<RewardItem> GetRewardBoxItems() const;
    std::vector<RewardItem> GetInstantRewardBoxItems() const;
    void ShowInstantBoxes();
    int CountBoxes() const;
    void ShowWounds(int node);
    void ShowInfluences();
    std::vector<PanelMenuNodeSelectObject*> ToggleNodes() const;
    void ResetToggleNodes();
    int WonShards() const;
    void ScaleNodeScrolling();
    void LimitScrolling();
    eStatus ShownStatus(int node) const;
    eStatus GetNodeStatus(int node) const;
    bool GetNodeNext(int from, int node) const;
    bool GetNodeInactive(int node) const;
    std::vector<int> NodesAfter(int node) const;
    std::vector<eStatus> ParentsOf(int node) const;
    bool IsOpen(int node) const;
    int CurrentNode() const;
    void CenterNode(int node, bool instant = false);
    Vec3 ViewOf(int node) const;
    EpisodeDifficulty& Difficulty() const;
    EpisodeNode& Node(int node) const;
    Team* ModeTeam() const;
    bool HasToChooseTeam() const;
    bool IsOnlyLooking() const;
    bool IsBegun() const;
    bool IsWar() const;
    SharedMap& GetSharedMap() const;

    // --- The player's actions
    void OnSelectNode(int node);
    void GoTo(int node);
    void ExplainNode(int node);
    bool HasWinCondition(int node) const;
    void ShowWinCondition(int node, bool hasFailed);
    void ShowMissedMove(int node);
    void OnSelectNodeAbilityBadge(int node);
    void OnSelectNodeEnhancementBadge(int node);
    bool IsEligible(int node) const;
    void RefuseTeam(int node) const;
    bool TakesFee(int node) const;
    void AskForFee(int node);
    Routine DelayedGoTo(int node);
    Routine DelayedSelectNode(int node);
    Routine DelayedTransitionNode(int node);
    Routine PassNode(int node);
    void ChooseFight(int node);
    bool HasChosenEnhancement(int node);
    bool CanChooseEnhancement(int node) const;
    void ShowAbilities(int node);
    void CallBackWithNode(int node, int fight);
    void SelectTeam(int slot);
    void OnPopupButtonPressed(const std::string& tag, PopupButtonClick click, PopUpBase* popup);

    // --- Results
    void OnProgressNode(const std::function<void()>& callback);
    Routine DelayedProgressNode(std::function<void()> callback);
    Routine ShowProgress();
    Routine ShowOpened(int node);
    void EndTransition();

    /// The zoom that the player chose last, shared by all maps
    static inline size_t nodeBranchZoom = 3;

    Map m_map;
    NodeCallback m_callback;
    int m_nodeCount = 0;
    int m_paidNode = -1; // the node for which the player has just paid
    // whether the player is moving to a node; taps are ignored until the move is over
    bool m_nodeTransitionActive = false;
    std::vector<Ref<PanelMenuNodeSelectObject>> m_nodes;
    std::vector<Ref<PanelMenuSquadObject>> m_team;
};
