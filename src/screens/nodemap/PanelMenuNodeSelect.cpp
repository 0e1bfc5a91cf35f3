#include "screens/nodemap/PanelMenuNodeSelect.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Spring.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/EpisodeArena.h"
#include "fight/presentation/LiveFigure.h"
#include "game/GameManager.h"
#include "items/tables/Gacha.h"
#include "modes/story/DifficultyProgressionData.h"
#include "modes/story/MapProgression.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/allianceevents/PanelMenuNodeSelectGroupObject.h"
#include "screens/boosts/PanelPopupMultiplier.h"
#include "screens/chat/PanelMenuNodeSelectChatObject.h"
#include "screens/frame/PanelMenuBackground.h"
#include "screens/nodemap/PanelMenuNodeSelectBeltObject.h"
#include "screens/nodemap/PanelMenuNodeSelectBoxObject.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/nodemap/PanelMenuNodeSelectRivalObject.h"
#include "screens/nodemap/PanelMenuNodeSelectShardObject.h"
#include "screens/war/PanelMenuNodeSelectWarObject.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/season/AllianceBoostManager.h"
#include "social/season/AllianceMapProgression.h"
#include "ui/framework/Badge.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNodeSelect);

void PanelMenuNodeSelect::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTitle, labelSubtitle, labelTime, areaNodes, scrollNodes, objNodes, objRoad, objAhead, objNextStop,
            buttonNextStop, itemPrize, labelNextStop, objTeam, gridTeam, figureOwn, buttonFight, labelFight, buttonQuit,
            buttonTeam, buttonWish, labelWish, buttonCompletions, buttonMultiplier, labelMultiplier, buttonZoom,
            labelZoom, gridTopLeftButtons, rivalObject, beltBonus, chatObject, boxObject, boxObjectInstant, shardObject,
            warObject, groupObject);
    MEMBERS(f, &PanelMenuNodeSelect::OnButton_Fight, &PanelMenuNodeSelect::OnButton_Quit,
            &PanelMenuNodeSelect::OnButton_EditTeam, &PanelMenuNodeSelect::OnButton_Wish,
            &PanelMenuNodeSelect::OnButton_Completions, &PanelMenuNodeSelect::OnButton_NextStop,
            &PanelMenuNodeSelect::OnButton_Zoom, &PanelMenuNodeSelect::OnButton_Multiplier,
            &PanelMenuNodeSelect::OnButton_RewardBox, &PanelMenuNodeSelect::OnButton_RewardBoxInstant,
            &PanelMenuNodeSelect::DelayedUpdateToggleNodes);
    SKIPPED(f, m_map, m_callback, m_nodeCount, m_paidNode, m_nodeTransitionActive, m_nodes, m_team);
}

PanelMenuNodeSelect* PanelMenuNodeSelect::Get() { return MenuScreens::Get<PanelMenuNodeSelect>(); }

void PanelMenuNodeSelect::Show(PanelBase& mode, Map map, NodeCallback callback)
{
    MenuScreens::OpenOver<PanelMenuNodeSelect>(mode, [=](PanelMenuNodeSelect& panel) {
        panel.m_map = map;
        panel.m_callback = callback;
        panel.m_paidNode = -1;
        panel.Enable(false);
        panel.EnableNodeSelect();
    });
}

void PanelMenuNodeSelect::InitializePanel()
{
    m_nodes = Templates::MakeMany<PanelMenuNodeSelectObject>("03_UI_Assets/Prefabs/Menu/PanelMenuNodeSelectObject",
                                                             *objNodes, INIT_NODES, "{0:D2}_Node");
    for (const auto& node : m_nodes) node->InitNode();
    untilDestroyed.Add(OnSelectNodeEvent, this, &PanelMenuNodeSelect::OnSelectNode);
    untilDestroyed.Add(OnSelectNodeAbilityBadgeEvent, this, &PanelMenuNodeSelect::OnSelectNodeAbilityBadge);
    untilDestroyed.Add(OnSelectNodeEnhancementBadgeEvent, this, &PanelMenuNodeSelect::OnSelectNodeEnhancementBadge);
    untilDestroyed.Add(OnDisplayPlayerListEvent, this, [this](int node) { GetSharedMap().ShowPlayers(node); });
    untilDestroyed.Add(OnQuitEpisodeEvent, this, &PanelMenuNodeSelect::OnButton_Quit);
    untilDestroyed.Add(OnProgressNodeEvent, this, &PanelMenuNodeSelect::OnProgressNode);
    untilDestroyed.Add(Screen::SizeChanged(), this, [this] {
        if (GetActive()) LimitScrolling();
    });
    untilDestroyed.Add(AllianceBoostManager::OnMultiplierChanged, this, [this] {
        if (GetActive()) ShowMultiplier();
    });
    untilDestroyed.Add(QV_AsyncMultiplayer::OnChatChannelsRefreshedEvent, this, [this](const auto&...) {
        if (!GetActive()) return;
        chatObject->EnableChat(); // updates the chat's button, since channels may open or close while the map is shown
        gridTopLeftButtons->Reposition();
    });
}

void PanelMenuNodeSelect::PrepareDisablePanel(bool)
{
    StopAllRoutines();
    warObject->Disable();
    groupObject->Disable();
    m_nodeTransitionActive = false;
    MenuManager::OnStageArenaEvent(eScene::MAX);
    PanelMenuBackground::OnHallSeenEvent(false);
}

/// Shows the hall in which the episode takes place, without anybody in the ring.
void PanelMenuNodeSelect::ShowHall()
{
    constexpr auto view = MenuManager::CameraState::DEFAULT;
    for (auto* preview : {&MenuManager::OnUnitPlayerPreviewWithOutfitEvent, &MenuManager::OnUnitOpponentPreviewEvent})
        (*preview)(SquadInfo(), {}, view);
    MenuManager::OnCameraTransitionEvent(view);
    MenuManager::OnStageArenaEvent(EpisodeArena::Of(*m_map.episode));
    PanelMenuBackground::OnHallSeenEvent(true);
}

EpisodeDifficulty& PanelMenuNodeSelect::Difficulty() const
{
    return *m_map.episode->GetDifficulty(m_map.place.difficulty);
}
EpisodeNode& PanelMenuNodeSelect::Node(int node) const { return *Difficulty().GetNode(node); }
Team* PanelMenuNodeSelect::ModeTeam() const
{
    const eGameMode mode = m_map.isDefence ? eGameMode::ALLIANCE_DEFENSE : m_map.progression->Mode();
    return PlayerData::Current().m_teamSystem->GetTeam(mode);
}
bool PanelMenuNodeSelect::HasToChooseTeam() const
{
    const Team* team = ModeTeam();
    return team && team->m_bTeamEditOptionEnabled;
}
/// Whether the player can't go anywhere on the map.
bool PanelMenuNodeSelect::IsOnlyLooking() const { return m_map.isPreview || HasToChooseTeam(); }
bool PanelMenuNodeSelect::IsWar() const { return m_map.progression->Mode() == eGameMode::ALLIANCE_WAR; }
SharedMap& PanelMenuNodeSelect::GetSharedMap() const
{
    if (IsWar()) return *warObject;
    return *groupObject;
}

PanelMenuNodeSelectObject* PanelMenuNodeSelect::GetNodeObject(int node) const
{
    return static_cast<size_t>(node) < m_nodes.size() ? m_nodes[static_cast<size_t>(node)].Get() : nullptr;
}

PanelMenuSquadObject* PanelMenuNodeSelect::GetTeamObject(int slot) const
{
    return static_cast<size_t>(slot) < m_team.size() ? m_team[static_cast<size_t>(slot)].Get() : nullptr;
}

// --- Showing the map

void PanelMenuNodeSelect::RefreshNodes()
{
    for (int i = 0; i < m_nodeCount; ++i) RefreshNode(i);
}

void PanelMenuNodeSelect::RefreshNode(int node)
{
    if (const eStatus status = ShownStatus(node); status != GetNodeObject(node)->Status()) UpdateNode(node, status);
    GetNodeObject(node)->UpdateLines(ParentsOf(node));
}

void PanelMenuNodeSelect::UpdateNode(int node, eStatus status, bool progress)
{
    GetNodeObject(node)->UpdateNode(status, progress);
    ShowNext();
}

/// Shows the button that leads to the next node of a road. On maps with branches and on those that members of an
/// alliance share, several nodes may be open, so the player presses one of them, and the Enter key the likeliest.
void PanelMenuNodeSelect::ShowNext()
{
    const int next = CurrentNode();
    const bool canGo = IsOpen(next) && !IsOnlyLooking();
    const bool isShared = m_map.progression->Mode() == eGameMode::ALLIANCE_EVENT || IsWar();
    const bool hasButton = canGo && !m_map.episode->m_IsBranchNode && !isShared;
    for (int i = 0; i < m_nodeCount; ++i) GetNodeObject(i)->objButton->isMain = i == next && canGo && !hasButton;
    WalkTo(next, 0.6f);
    buttonFight->SetActive(hasButton && !m_map.nodeProgress);
    const bool isFork = Node(next).m_nodeType == eNodeType::CHOICE_NODE;
    labelFight->SetText(Texts::Get(isFork                  ? "k_BUTTON_SELECT"
                                   : Node(next).HasFight() ? "k_BUTTON_FIGHT"
                                                           : "k_BUTTON_CONTINUE"));
}

void PanelMenuNodeSelect::RefreshFights()
{
    const auto isOther = [](const auto& node) { return node->HasOtherFace(); };
    if (std::any_of(m_nodes.begin(), m_nodes.begin() + m_nodeCount, isOther)) {
        LoadNodes(); // places all nodes anew, since those that have changed need more or less room
        if (!m_map.episode->m_IsBranchNode) objNodes->Get<CenterOnChild>()->Recenter();
        return;
    }
    Difficulty().SetFights(m_map.progression.get());
    for (int i = 0; i < m_nodeCount; ++i) {
        ShowWounds(i);
        GetNodeObject(i)->RefreshFight(m_map.episode->m_arenaType);
    }
}

void PanelMenuNodeSelect::ShowNodesAreTaken(const std::vector<int>& nodes)
{
    bool waits = !nodes.empty();
    for (int i = 0; i < m_nodeCount && waits; ++i) {
        const eStatus status = GetNodeStatus(i);
        waits = (status != eStatus::UNLOCKED && status != eStatus::ACTIVE) || Contains(nodes, i);
    }
    labelSubtitle->SetText(waits ? Texts::Get("k_NODE_ALL_TAKEN") : m_map.subtitle);
}

void PanelMenuNodeSelect::EnableNodeSelect()
{
    GameManager::m_instance->m_currentEpisode = m_map.episode;
    m_map.episode->SetOverrideTraversalCost(m_map.place.difficulty);
    labelTitle->SetText(m_map.title);
    labelSubtitle->SetText(m_map.subtitle);
    labelTime->Object().SetActive(m_map.end > 0);
    if (m_map.end > 0) labelTime->Show(m_map.end);
    ShowHall();
    LoadNodes();
    CenterNode(CurrentNode(), true);
    LoadTeam();
    LoadAround();
    ShowTraveller();
    StopRoutine("DelayedUpdateToggleNodes");
    StartRoutine("DelayedUpdateToggleNodes");
    MenuKeyboard::FrameMainButton(); // moves the keyboard's selection to the map, so that Enter goes on to the next
                                     // fight
    if (std::exchange(m_map.progression->hasMissedMove, false)) ShowMissedMove(CurrentNode());
}

static std::shared_ptr<Texture> LoadCard(const std::string& name)
{
    const std::string folder = "03_UI_Assets/Textures/RoadToGlory/";
    const auto card = Resources::Load<Texture>(folder + name);
    return card ? card : Resources::Load<Texture>(folder + "RtgDefaultcard");
}

/// Returns the side of a fight on which the next picture stands. The sides alternate, unless the episode has all
/// pictures on one side.
static eRoadToGloryCardPivot OtherSide(eRoadToGloryCardPivot side)
{
    using enum eRoadToGloryCardPivot;
    return side == NONE ? NONE : side == LEFT_OR_UP ? RIGHT_OR_DOWN : LEFT_OR_UP;
}

void PanelMenuNodeSelect::LoadNodes()
{
    EpisodeDifficulty& map = Difficulty();
    const DifficultyProgressionData* record = std::as_const(*m_map.progression).GetDifficultyData(m_map.place);
    for (EpisodeNode& node : map.Nodes)
        if (const NodeProgressionData* known = record ? record->GetNodeData(node.m_id) : nullptr;
            known && known->m_userChosenEnhancement)
            node.m_UserChosenEnhancement = known->m_userChosenEnhancement;
    map.SetFights(m_map.progression.get());
    m_nodeCount = static_cast<int>(map.Nodes.size());
    while (static_cast<int>(m_nodes.size()) < m_nodeCount) {
        m_nodes.push_back(Templates::Make<PanelMenuNodeSelectObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuNodeSelectObject", *objNodes));
        m_nodes.back()->InitNode();
    }
    for (int i = 0; i < m_nodeCount; ++i) ShowWounds(i);
    const PanelMenuNodeSelectObject* previous = nullptr;
    eRoadToGloryCardPivot side = m_map.episode->m_rtgCardSpawnPivot;
    for (int i = 0, fights = 0; i < m_nodeCount; ++i) {
        PanelMenuNodeSelectObject& node = *GetNodeObject(i);
        PanelMenuNodeSelectObject::Card card;
        if (!m_map.cards.empty() && Node(i).HasFight()) {
            if (fights > 0) side = OtherSide(side);
            card = {.picture = LoadCard(Text::Format("{0}_{1}", m_map.cards, fights++)), .side = side};
        }
        node.EnableNode(i, *m_map.episode, m_map.place.difficulty, previous, std::move(card));
        ModeProgression::Place place = m_map.place;
        place.node = i;
        if (m_map.progression->IsInstantRewardNodeClaimed(place)) node.SetInstantRewardBoxCollectedState();
        node.ValidateRequirements(IsEligible(i));
        UpdateNode(i, ShownStatus(i), false);
        node.UpdateLines(ParentsOf(i));
        previous = &node;
    }
    for (size_t i = static_cast<size_t>(m_nodeCount); i < m_nodes.size(); ++i) m_nodes[i]->DisableNode();
    const bool hasWays = m_map.episode->m_IsBranchNode && record;
    for (int i = 0; i < m_nodeCount; ++i)
        GetNodeObject(i)->SetLinesCompletePrevious(hasWays ? record->GetTraversedPathNodeList() : std::vector<int>());
    ShowInfluences();
    scrollNodes->movement = m_map.episode->m_IsBranchNode ? ScrollMovement::Unrestricted : ScrollMovement::Horizontal;
    objNodes->Get<CenterOnChild>()->SetEnabled(!m_map.episode->m_IsBranchNode);
    objRoad->SetActive(!m_map.episode->m_IsBranchNode);
    buttonZoom->SetActive(m_map.episode->m_IsBranchNode);
    ShowAhead();
    ScaleNodeScrolling();
    LimitScrolling();
}

/// Shows the reward and the following map beyond the last node.
void PanelMenuNodeSelect::ShowAhead()
{
    const std::vector<RewardItem>& prizes = Difficulty().m_difficultyReward.m_ItemList;
    const bool isShown = m_map.isPaidAtEnd && !m_map.episode->m_IsBranchNode && !prizes.empty();
    objAhead->SetActive(isShown);
    if (!isShown) return;
    const PanelMenuNodeSelectObject& last = *GetNodeObject(m_nodeCount - 1);
    constexpr float usual = 200.0f; // half the width of the cards beside which the prize has room in the layout
    const float cards = 0.5f * static_cast<float>(last.objButton->Get<Widget>()->Width());
    const float beside = std::max(0.5f * (last.NodeWidth() - PanelMenuNodeSelectObject::WIDTH_DEFAULT), cards - usual);
    objAhead->SetLocalPosition(objNodes->LocalPosition() + last.Pos() + Vec3(beside, 0.0f, 0.0f));
    itemPrize->InitItem(false);
    itemPrize->EnableItem(ItemInfo(prizes.front()), false);
    objNextStop->SetActive(!m_map.nextStop.empty());
    labelNextStop->SetText(m_map.nextStop);
}

/// Shows how much health the opponents have left after earlier fights.
void PanelMenuNodeSelect::ShowWounds(int node)
{
    if (Node(node).HasFight())
        m_map.progression->ShowWounds(Node(node).m_nodeFightList.front().m_fight->GetAllOpponents(), node);
}

void PanelMenuNodeSelect::ShowInfluences()
{
    for (int i = 0; i < m_nodeCount; ++i) {
        std::vector<Vec3> places;
        for (const int influenced : m_map.progression->GetInfluenced(i))
            places.push_back(GetNodeObject(influenced)->Pos());
        GetNodeObject(i)->UpdateInfluenceLinkLines(places);
    }
}

/// Returns the nodes that are still to come and only admit certain wrestlers. Their requirements are shown and hidden
/// in turn.
std::vector<PanelMenuNodeSelectObject*> PanelMenuNodeSelect::ToggleNodes() const
{
    std::vector<PanelMenuNodeSelectObject*> asking;
    for (int i = 0; i < m_nodeCount; ++i)
        if (PanelMenuNodeSelectObject* node = GetNodeObject(i);
            node->GetRequirements() && node->Status() <= eStatus::ACTIVE)
            asking.push_back(node);
    return asking;
}

Routine PanelMenuNodeSelect::DelayedUpdateToggleNodes()
{
    constexpr float cycle = 2.5f;
    for (;;) {
        co_await Seconds(cycle);
        if (m_nodeTransitionActive) continue;
        for (PanelMenuNodeSelectObject* node : ToggleNodes()) node->ToggleRequirements();
    }
}

void PanelMenuNodeSelect::ResetToggleNodes()
{
    for (PanelMenuNodeSelectObject* node : ToggleNodes()) node->ResetRequirements();
}

eStatus PanelMenuNodeSelect::GetNodeStatus(int node) const
{
    ModeProgression::Place place = m_map.place;
    place.node = node;
    return m_map.progression->GetNodeStatus(place);
}

/// Whether the player has won the road's first fight before, and goes on from there.
bool PanelMenuNodeSelect::IsBegun() const
{
    const DifficultyProgressionData* road = std::as_const(*m_map.progression).GetDifficultyData(m_map.place);
    return road && !m_map.episode->m_IsBranchNode && !road->IsAhead(0);
}

/// Returns the status that the map shows. Until the result of a won fight has been shown, this is the status from
/// before the fight.
eStatus PanelMenuNodeSelect::ShownStatus(int node) const
{
    if (m_map.nodeProgress) {
        if (node == m_map.place.node) return eStatus::ACTIVE;
        // whether another member of the alliance has won the node before
        const bool isTaken = GetNodeStatus(node) == eStatus::COMPLETED;
        if (GetNodeNext(m_map.place.node, node) && !isTaken) return eStatus::LOCKED;
    }
    const eStatus status = GetNodeStatus(node);
    if (m_map.isDefence) return status == eStatus::COMPLETED ? status : eStatus::LOCKED;
    if (m_map.isPreview) return status;
    if (!m_map.nodeProgress && HasToChooseTeam() && !IsBegun())
        return node == 0 && !m_map.episode->m_IsBranchNode ? eStatus::UNLOCKED : eStatus::LOCKED;
    const bool isBehind = status == eStatus::COMPLETED && (m_map.nodeProgress || GetNodeInactive(node));
    return isBehind ? eStatus::INACTIVE : status;
}

std::vector<int> PanelMenuNodeSelect::NodesAfter(int node) const
{
    if (m_map.episode->m_IsBranchNode) return Node(node).m_childrenID;
    return node + 1 < m_nodeCount ? std::vector{node + 1} : std::vector<int>();
}
bool PanelMenuNodeSelect::GetNodeNext(int from, int node) const
{
    return std::ranges::count(NodesAfter(from), node) > 0;
}

/// Whether the player has gone on from the node.
bool PanelMenuNodeSelect::GetNodeInactive(int node) const
{
    return std::ranges::any_of(NodesAfter(node), [&](int next) { return GetNodeStatus(next) > eStatus::UNLOCKED; });
}

std::vector<eStatus> PanelMenuNodeSelect::ParentsOf(int node) const
{
    std::vector<eStatus> parents;
    if (!m_map.episode->m_IsBranchNode && node > 0) parents.push_back(GetNodeStatus(node - 1));
    for (const int parent : Node(node).m_parentID) parents.push_back(GetNodeStatus(parent));
    return parents;
}

bool PanelMenuNodeSelect::IsOpen(int node) const
{
    const eStatus status = GetNodeObject(node)->Status();
    return status == eStatus::UNLOCKED || status == eStatus::ACTIVE;
}

/// Returns the node that the player can play next. This is the first of the following that exists: the node where the
/// player is, if it is open; an open node right after it; the last open node of the map; the last finished one.
int PanelMenuNodeSelect::CurrentNode() const
{
    const int here = m_map.place.node;
    if (IsOpen(here)) return here;
    int open = -1, done = 0;
    for (int i = 0; i < m_nodeCount; ++i) {
        if (IsOpen(i) && GetNodeNext(here, i)) return i;
        if (IsOpen(i)) open = i;
        if (GetNodeObject(i)->Status() == eStatus::COMPLETED) done = i;
    }
    return open >= 0 ? open : done;
}

/// Sets how far the map scrolls. On a road, each node can be scrolled to the middle, but not the empty road beyond the
/// ends.
void PanelMenuNodeSelect::LimitScrolling()
{
    scrollNodes->restrictWithinPanel = !m_map.episode->m_IsBranchNode;
    if (!scrollNodes->restrictWithinPanel) return scrollNodes->SetWholeContent({});
    const Vec2 half = 0.5f * Vec2(UIManager::GetRelativeSize());
    const Vec2 first(GetNodeObject(0)->Pos()), last(GetNodeObject(m_nodeCount - 1)->Pos());
    scrollNodes->SetWholeContent(Vec4(first - half, last + half));
}

/// Returns the position of the map that shows the node in the middle. On maps with branches, as much as possible of the
/// whole map stays visible.
Vec3 PanelMenuNodeSelect::ViewOf(int node) const
{
    constexpr float height = 420.0f, beside = 280.0f;
    const float above = IsWar() ? 78.0f : 50.0f; // on maps of wars, the defenders' names need room below the nodes
    const float scale = objNodes->LocalScale().x, width = UIManager::GetRelativeSize().x - beside;
    Vec3 view = -GetNodeObject(node)->Pos() * scale;
    if (!m_map.episode->m_IsBranchNode) return {view.x, 0.0f, 0.0f};
    Vec3 lowest{0.0f}, highest{0.0f};
    for (int i = 0; i < m_nodeCount; ++i) {
        lowest = glm::min(lowest, GetNodeObject(i)->Pos() * scale);
        highest = glm::max(highest, GetNodeObject(i)->Pos() * scale);
    }
    // the map's positions at which its left end and its right end touch the sides of the view
    const float left = -0.5f * width - lowest.x, right = 0.5f * width - highest.x;
    view.x = left <= right ? 0.5f * (left + right) : std::clamp(view.x, right, left);
    if (highest.y - lowest.y <= height) view.y = above - 0.5f * (lowest.y + highest.y);
    return view;
}

void PanelMenuNodeSelect::CenterNode(int node, bool instant)
{
    const Vec3 target = ViewOf(node);
    scrollNodes->StopMoving();
    if (!instant) return void(Spring::Begin(scrollNodes->Object(), target, 12.0f));
    Spring::Stop(scrollNodes->Object());
    scrollNodes->MoveRelative(target - scrollNodes->Object().LocalPosition());
}

// --- Maps that branch can be seen from nearer and farther

static constexpr struct
{
    int percent;
    float scale;
} zooms[] = {{10, 0.1f}, {25, 0.25f}, {50, 0.5f}, {100, 0.65f}, {150, 0.9f}};

void PanelMenuNodeSelect::ScaleNodeScrolling()
{
    const bool isBranching = m_map.episode->m_IsBranchNode;
    objNodes->SetLocalScale(Vec3(isBranching ? zooms[nodeBranchZoom].scale : 1.0f));
    // An enlarged map needs a margin, since it would cover the title and the team.
    const int margin = isBranching && zooms[nodeBranchZoom].percent > 100 ? 272 : 0;
    areaNodes->topAnchor.absolute = -margin;
    areaNodes->bottomAnchor.absolute = margin;
    areaNodes->UpdateAnchors();
    labelZoom->SetText(Texts::Fill("{0}%", zooms[nodeBranchZoom].percent));
}

/// Changes the zoom. The view stays on the same place of the map.
void PanelMenuNodeSelect::OnButton_Zoom()
{
    if (GetInTransition() || !m_map.episode->m_IsBranchNode) return;
    const float before = zooms[nodeBranchZoom].scale;
    nodeBranchZoom = (nodeBranchZoom + 1) % std::size(zooms);
    scrollNodes->StopMoving();
    Spring::Stop(scrollNodes->Object());
    scrollNodes->MoveRelative(scrollNodes->Object().LocalPosition() * (zooms[nodeBranchZoom].scale / before - 1.0f));
    ScaleNodeScrolling();
}

// --- Around the map

/// Returns the reward boxes at the nodes that the player has passed on this way.
std::vector<RewardItem> PanelMenuNodeSelect::GetRewardBoxItems() const
{
    const DifficultyProgressionData* record = std::as_const(*m_map.progression).GetDifficultyData(m_map.place);
    return record ? Difficulty().GetRewardBoxItems(record->m_currentPath) : std::vector<RewardItem>();
}

/// Returns the reward boxes that open at once: on a road, all of them; on a map with branches, those on the player's
/// way.
std::vector<RewardItem> PanelMenuNodeSelect::GetInstantRewardBoxItems() const
{
    const DifficultyProgressionData* record = std::as_const(*m_map.progression).GetDifficultyData(m_map.place);
    std::vector<int> nodes = record && m_map.episode->m_IsBranchNode ? record->m_currentPath : std::vector<int>();
    for (int i = 0; i < m_nodeCount && !m_map.episode->m_IsBranchNode; ++i) nodes.push_back(i);
    return Difficulty().GetInstantRewardBoxItems(nodes);
}

void PanelMenuNodeSelect::ShowInstantBoxes()
{
    boxObjectInstant->SetRewardBoxes(static_cast<int>(GetInstantRewardBoxItems().size()));
}

/// Returns how many reward boxes the player has, added up over all nodes that gave some.
int PanelMenuNodeSelect::CountBoxes() const
{
    int count = 0;
    for (const RewardItem& box : GetRewardBoxItems()) count += std::max(box.m_quantity, 1);
    return count;
}

/// Returns how many shards (parts of a loot case) the fight has just brought.
int PanelMenuNodeSelect::WonShards() const
{
    const auto kind = static_cast<int>(Gacha::GetGachaType(m_map.progression->Mode()));
    int shards = 0;
    for (const ItemInfo& item : ModeProgression::outcome.Items())
        if (item.Item == eItemCategory::GACHA_SHARDS && item.Subtype1 == kind) shards += item.Quantity;
    return shards;
}

void PanelMenuNodeSelect::IntroduceRival(const std::function<void()>& then)
{
    constexpr float seconds = 1.25f;
    if (std::exchange(m_map.isRivalKnown, true) || !m_map.rival.Valid()) return then();
    rivalObject->EnableRival(m_map.rival);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
    rivalObject->Object().SetLocalScale(Vec3(0.0f));
    TweenScale::Begin(rivalObject->Object(), seconds, Vec3(1.0f), {.ease = Ease::BackOut, .then = then});
}

void PanelMenuNodeSelect::LoadAround()
{
    rivalObject->EnableRival(m_map.isRivalKnown ? m_map.rival : SquadInfo());
    rivalObject->OnInfo = m_map.onRival;
    beltBonus->InitBelt(m_map.progression->Mode());
    boxObject->SetRewardBoxes(CountBoxes());
    boxObjectInstant->objInstant->SetActive(true);
    ShowInstantBoxes();
    shardObject->SetShards(m_map.progression->Mode(), m_map.nodeProgress ? WonShards() : 0);
    ShowWinExplainerButton();
    buttonCompletions->SetActive(m_map.onCompletions != nullptr);
    ShowMultiplier();
    warObject->Enable(m_map);
    groupObject->Enable(m_map);
    chatObject->EnableChat();
    gridTopLeftButtons->Reposition();
}

/// Shows the button that explains how the next fight must end. If the mode has an explanation of its own, the button
/// shows that one.
void PanelMenuNodeSelect::ShowWinExplainerButton()
{
    buttonWish->SetActive(m_map.onWish || !Node(CurrentNode()).m_exitEligibility.winMoveType.empty());
    labelWish->SetText(Texts::Get(m_map.onWish ? "k_NODE_WISH" : "k_WIN_CONDITION_BUTTON"));
    gridTopLeftButtons->Reposition();
}

/// Shows the factor for the alliance's points, if victories on this map count for its season.
void PanelMenuNodeSelect::ShowMultiplier()
{
    const auto* season = dynamic_cast<const AllianceMapProgression*>(m_map.progression.get());
    const bool counts = season && AllianceManager::MyClan();
    buttonMultiplier->SetActive(counts);
    // counts the boosts for these points that nobody has started yet
    const size_t waiting = counts ? AllianceBoostManager::GetWaiting().size() : 0;
    buttonMultiplier->GetInChildren<Badge>(true)->Show(static_cast<int>(waiting));
    labelMultiplier->SetText(Texts::Format("k_NODE_MULTIPLIER", AllianceBoostManager::AllianceMultiplier()));
}

void PanelMenuNodeSelect::OnButton_Multiplier()
{
    if (!GetInTransition()) Popups::Open<PanelPopupMultiplier>();
}

void PanelMenuNodeSelect::LoadTeam()
{
    Team* team = ModeTeam();
    objTeam->SetActive(!IsOnlyLooking());
    buttonTeam->SetActive(HasToChooseTeam() && !m_map.isPreview && !m_map.nodeProgress);
    // In a war and in an alliance's rounds, the player can't give up: the alliance counts on the player, and a new team
    // would be well again without the round's first aid.
    const bool isForAll = IsWar() || dynamic_cast<const AllianceEventProgressionData*>(m_map.progression.get());
    buttonQuit->SetActive(!IsOnlyLooking() && !isForAll);
    for (const auto& card : m_team) card->Object().SetActive(false);
    if (IsOnlyLooking() || !team) return;
    for (int slot = 0; slot < team->Count(); ++slot) {
        const auto place = static_cast<size_t>(slot);
        if (place >= m_team.size())
            m_team.push_back(Templates::Make<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadCardObject",
                                                                   gridTeam->Object()));
        CharacterDetails* member = team->GetCharacterForSlot(slot);
        PanelMenuSquadObject& card = *m_team[place];
        card.Object().SetActive(member != nullptr);
        if (!member) continue;
        card.InitSquad(*member, true);
        if (m_map.isDefence)
            // defenders fight alone, so the card shows their rating without the team's bonuses
            card.EnableSquad(eSquadState::ALL, *member);
        else
            card.EnableSquadSelect(*member, nullptr);
        card.EnableSquadInactive(false); // cards are used again, so this one may still be dark from the last map
        card.OnSelect = [this, slot] {
            if (!GetSharedMap().OnSelectMember(slot)) SelectTeam(slot);
        };
    }
    gridTeam->Reposition();
    CallToGiveUp(team->AllCharactersInjured());
}

/// Lets a wrestler of the team stand on the road, before the next node. Before there is a team, the player's best
/// wrestler stands there. Maps with branches, with pictures beside the fights, or of alliances have no room for that.
void PanelMenuNodeSelect::ShowTraveller()
{
    using enum eGameMode;
    const eGameMode mode = m_map.progression->Mode();
    const bool isOwnWay = mode == STORY_MODE || mode == PVE_EVENT || mode == CAMPAIGN_EVENT || mode == PVP_RIVAL;
    const bool hasRoom = isOwnWay && !m_map.isPreview && !m_map.episode->m_IsBranchNode && m_map.cards.empty();
    const CharacterDetails* own = hasRoom ? Traveller() : nullptr;
    figureOwn->Object().SetActive(own != nullptr);
    if (own) figureOwn->Show(*own, LiveFigure::Mood::Waits);
    WalkTo(CurrentNode(), 0.0f);
}

/// Moves the wrestler on the road to the place before this node.
void PanelMenuNodeSelect::WalkTo(int node, float seconds)
{
    constexpr float before = 280.0f; // units between the wrestler and the node
    Vec3 place = figureOwn->Object().LocalPosition();
    place.x = objNodes->LocalPosition().x + GetNodeObject(node)->Pos().x - before;
    TweenPosition::Begin(figureOwn->Object(), seconds, place);
}

const CharacterDetails* PanelMenuNodeSelect::Traveller() const
{
    Team* team = ModeTeam();
    if (!team) return nullptr;
    const CharacterDetails::Squad members = team->GetCharacterListForTeam();
    const SquadInfo& best = PlayerData::Current().m_bestCharacter;
    return members.empty() ? PlayerData::Current().GetOwnedCharacterDetails(best.ID, best.Rarity) : members.front();
}

/// Lets the button for giving up pulse if the whole team is beaten, since without healing kits the player can do
/// nothing else.
void PanelMenuNodeSelect::CallToGiveUp(bool isCalling)
{
    constexpr float seconds = 0.5f, large = 1.15f;
    auto& pulse = TweenScale::Begin(*buttonQuit, isCalling ? seconds : 0.0f, Vec3(isCalling ? large : 1.0f));
    pulse.style = isCalling ? TweenStyle::PingPong : TweenStyle::Once;
}
