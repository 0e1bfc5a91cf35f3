// The map of an episode: its nodes, joined by the ways between them, and how far the player has come. Every mode whose
// episodes are crossed node by node opens it with its own records, and gets the fight that he chooses.
//
//     PanelMenuNodeSelect::Show(*this, {.progression = story, .episode = episode, .place = story->GetPlace()},
//                               Bind(this, &PanelMenuMapMode::OnNodeSelect));
//
// The records decide all and pay all; the map shows it. No state of the menu.
#pragma once

#include "fight/flow/ModeProgression.h"
#include "modes/story/eStatus.h"
#include "roster/teams/SquadInfo.h"
#include "ui/framework/PanelBase.h"

#include <vector>

class CountdownLabel;
class EpisodeData;
class EpisodeDifficulty;
class EpisodeNode;
class Grid;
class Label;
class MapProgression;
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
class Team;
class Widget;
enum class PopupButtonClick : int;

class PanelMenuNodeSelect : public PanelBase
{
public:
    static constexpr int INIT_NODES = 20;

    /// With -1 and -1, the player wants to change his team.
    using NodeCallback = std::function<void(int node, int fight)>;
    struct Map
    {
        std::shared_ptr<MapProgression> progression;
        std::shared_ptr<EpisodeData> episode;
        ModeProgression::Place place; // of the episode, and the node from which he goes on
        std::string title, subtitle;
        int64_t end = 0;                          // when the event closes; 0 for what stays
        SquadInfo rival;                          // who waits at the season's end; nobody where there is none
        bool isRivalKnown = true;                 // otherwise he shows up once he has spoken
        std::function<void()> onRival = {};       // a tap on him
        std::function<void()> onWish = {};        // tells how it must be won to open more, where any win doesn't do
        std::function<void()> onCompletions = {}; // tells what it has brought to win there again and again
        std::string cards;                        // pictures beside its fights, by number; none where it has none
        bool isDefence = false;    // of a war: his own alliance's defenders stand there, and he goes nowhere
        bool isPreview = false;    // another battle group's: he only looks
        bool nodeProgress = false; // that node's fight has just been won: OnProgressNodeEvent shows what it has opened
    };

    [[clang::no_destroy]] static inline constinit Event<int> OnSelectNodeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectNodeAbilityBadgeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnSelectNodeEnhancementBadgeEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnDisplayPlayerListEvent; // who has been there
    static constexpr int AllNodes = -1;
    [[clang::no_destroy]] static inline constinit Event<> OnQuitEpisodeEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnProgressResetEvent; // the player has given up the episode
    [[clang::no_destroy]] static inline constinit Event<> OnEpisodeEndEvent;    // he has passed its last node
    [[clang::no_destroy]] static inline constinit Event<std::function<void()>>
        OnProgressNodeEvent; // called back once all is shown

    Ref<Label> labelTitle, labelSubtitle;
    Ref<CountdownLabel> labelTime;
    Ref<Widget> areaNodes;
    Ref<ScrollView> scrollNodes;
    Ref<SceneObject> objNodes, objRoad;
    Ref<SceneObject> objTeam;
    Ref<Grid> gridTeam;
    Ref<SceneObject> buttonQuit, buttonTeam, buttonWish, buttonCompletions;
    Ref<SceneObject> buttonMultiplier; // of the alliance's points
    Ref<Label> labelWish, labelMultiplier;
    Ref<SceneObject> buttonZoom; // on maps that branch
    Ref<Label> labelZoom;
    Ref<Grid> gridTopLeftButtons;
    Ref<PanelMenuNodeSelectRivalObject> rivalObject;
    Ref<PanelMenuNodeSelectBeltObject> beltBonus;
    Ref<PanelMenuNodeSelectChatObject> chatObject;
    Ref<PanelMenuNodeSelectBoxObject> boxObject;        // those that open at the end
    Ref<PanelMenuNodeSelectBoxObject> boxObjectInstant; // and those that open at once
    Ref<PanelMenuNodeSelectShardObject> shardObject;
    Ref<PanelMenuNodeSelectWarObject> warObject;     // on maps of wars
    Ref<PanelMenuNodeSelectGroupObject> groupObject; // on those that an alliance fights on together

    void Describe(Fields& f) override;
    static void Show(PanelBase& mode, Map map, NodeCallback callback);
    /// Null while it isn't there.
    static PanelMenuNodeSelect* Get();
    PanelMenuNodeSelectObject* GetNodeObject(int node) const;
    int NodeCount() const { return m_nodeCount; }
    /// Of the team that stands below the map. Null where nobody does.
    PanelMenuSquadObject* GetTeamObject(int slot) const;
    bool GetNodeTransitionActive() const { return m_nodeTransitionActive; }
    /// Its records have changed.
    void RefreshNodes();
    /// Others wait there by now.
    void RefreshFights();
    /// Others fight at these nodes: where nothing else is open, he reads that he has to wait.
    void TellOfTaken(const std::vector<int>& nodes);
    /// From now on the rival is seen. Calls back at once where he is known, or where there is none.
    void IntroduceRival(const std::function<void()>& then);

    void OnButton_Quit();
    void OnButton_EditTeam();
    void OnButton_Wish();
    void OnButton_Completions();
    void OnButton_Zoom();
    void OnButton_Multiplier();
    /// Which boxes the player has collected.
    void OnButton_RewardBox();
    /// What there is in the boxes that open at once.
    void OnButton_RewardBoxInstant();
    Routine DelayedUpdateToggleNodes();

protected:
    void InitializePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    // --- What it shows
    void EnableNodeSelect();
    void LoadNodes();
    void RefreshNode(int node);
    void UpdateNode(int node, eStatus status, bool progress = true);
    void LoadTeam();
    void CallToGiveUp(bool isCalling);
    void LoadAround();
    void ShowWish();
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
    bool IsWar() const;

    // --- What the player does there
    void OnSelectNode(int node);
    void GoTo(int node);
    void ExplainNode(int node);
    bool HasWinCondition(int node) const;
    void ShowWinCondition(int node, bool hasFailed);
    void TellOfMissedMove(int node);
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
    void HandOver(int node, int fight);
    void SelectTeam(int slot);
    void OnPopupButtonPressed(const std::string& tag, PopupButtonClick click, PopUpBase* popup);

    // --- What has become of it
    void OnProgressNode(const std::function<void()>& callback);
    Routine DelayedProgressNode(std::function<void()> callback);
    Routine ShowProgress();
    Routine ShowOpened(int node);
    void EndTransition();

    /// As the player chose it last, whatever the map.
    static inline size_t nodeBranchZoom = 3;

    Map m_map;
    NodeCallback m_callback;
    int m_nodeCount = 0;
    int m_paidNode = -1;                 // where the player has just paid to get in
    bool m_nodeTransitionActive = false; // taps wait
    std::vector<Ref<PanelMenuNodeSelectObject>> m_nodes;
    std::vector<Ref<PanelMenuSquadObject>> m_team;
};
