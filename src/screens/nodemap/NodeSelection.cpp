// What the player does on a map, and how the map shows the result.
#include "engine/data/Texts.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Spring.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/hud/PanelMenuNodeSelectBadgeObject.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "modes/story/MapPayments.h"
#include "modes/story/MapProgression.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/nodemap/PanelMenuNodeSelectBoxObject.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/nodemap/PanelMenuNodeSelectShardObject.h"
#include "screens/nodemap/SharedMap.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoices.h"
#include "screens/nodemap/popups/PanelPopupAbilityEnhancement.h"
#include "screens/nodemap/popups/PanelPopupAbilityNode.h"
#include "screens/nodemap/popups/PanelPopupBoxReward.h"
#include "screens/nodemap/popups/PanelPopupNodeChoice.h"
#include "screens/nodemap/popups/PanelPopupWinCondition.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "services/analytics/Reports.h"
#include "ui/framework/Guide.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

static constexpr float timeTransition = 0.25f, timeUnlock = 0.25f, timeReward = 0.5f;

// --- A node

void PanelMenuNodeSelect::OnSelectNode(int node)
{
    if (GetInTransition() || m_nodeTransitionActive || GetSharedMap().OnSelectNode(node)) return;
    if (HasWinCondition(node)) return ShowWinCondition(node, false);
    if (IsOnlyLooking() || !m_map.progression->GetNodePlayable(node)) return ExplainNode(node);
    GoTo(node);
}

/// Goes to a node. On an alliance's map, it waits until the server has reserved the fight for this player.
void PanelMenuNodeSelect::GoTo(int node)
{
    GetSharedMap().GetFightAccessLock(node, Bind(this, [this, node] { StartRoutine(DelayedGoTo(node)); }));
}

bool PanelMenuNodeSelect::HasWinCondition(int node) const
{
    return GetNodeObject(node)->Status() < eStatus::COMPLETED && !Node(node).m_exitEligibility.winMoveType2.empty() &&
           !ModeTeam()->GetCharacterListForTeam().empty();
}

/// Explains the move with which the fight at the node must end. If the player can go there now, the popup has a button
/// that leads there.
void PanelMenuNodeSelect::ShowWinCondition(int node, bool hasFailed)
{
    const auto begin = [this, node](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        popup->ClosePopup(true);
        GoTo(node);
    };
    Team& team = *ModeTeam();
    Popups::Ask<PanelPopupWinCondition>(
        "", While(StillOpen(), Bind(this, begin)),
        PanelPopupWinCondition::Opening{.fighter = *team.GetCharacterListForTeam().front(),
                                        .move = Node(node).m_exitEligibility.winMoveType2.front(),
                                        .hasFailed = hasFailed,
                                        .canBegin = !team.m_bTeamEditOptionEnabled &&
                                                    m_map.progression->GetNodePlayable(node)});
}

/// Tells the player that the fight was won, but not with the required move.
void PanelMenuNodeSelect::ShowMissedMove(int node)
{
    if (HasWinCondition(node)) return ShowWinCondition(node, true);
    if (const std::vector<eMoveType>& moves = Node(node).m_exitEligibility.winMoveType; !moves.empty())
        PanelPopupWinCondition::ExplainMove(moves.front(), true);
}

/// Explains a locked node: its conditions, its abilities, the rules of its match, its prize, what its reward box is
/// for, or else why the player can't go there. If only the team is missing, leads to it.
void PanelMenuNodeSelect::ExplainNode(int node)
{
    const EpisodeNode& data = Node(node);
    if (GetNodeObject(node)->Status() != eStatus::LOCKED && !IsOpen(node)) return;
    Team* team = ModeTeam();
    if (data.m_entryEligibility.GetValid()) {
        const auto members = team ? team->GetCharacterListForTeam() : CharacterDetails::Squad();
        team && !IsOnlyLooking() ? Popups::Open<PanelPopupEntryCriteria>(data.RulesFor(members), members)
                                 : Popups::Open<PanelPopupEntryCriteria>(data.RulesFor(members));
        return;
    }
    if (HasToChooseTeam() && !data.m_dynamicAbility.m_abilityGroupList.empty()) return ShowAbilities(node);
    if (const auto& rules = GetNodeObject(node)->badgeMatch; rules->Object().IsActive())
        return rules->OnButton_Select();
    if (data.m_nodeType == eNodeType::REWARD_ONLY) return GetNodeObject(node)->itemObject->OnButton_Select();
    if (m_map.isDefence) return;
    if (buttonTeam->IsSetActive() && IsOpen(node)) return OnButton_EditTeam(); // the way there begins with a team
    ModeProgression::Place place = m_map.place;
    place.node = node;
    const char* text = data.m_nodeType == eNodeType::REWARD_BOX ? "k_NODE_REWARD_BOX"
                       : data.m_nodeType == eNodeType::INSTANT_REWARD_BOX
                           ? m_map.progression->IsInstantRewardNodeClaimed(place) ? "k_NODE_INSTANT_REWARD_BOX_CLAIMED"
                                                                                  : "k_NODE_INSTANT_REWARD_BOX"
                       : HasToChooseTeam() ? "k_NODE_NEEDS_TEAM"
                                           : "k_NODE_LOCKED";
    PanelTooltip::AttemptShowTooltip(GetNodeObject(node)->objButton->Object(), Texts::Get(text),
                                     {.offset = 32.0f, .width = 512, .hue = 0.33f, .seconds = 1.5f, .fontSize = 34});
}

void PanelMenuNodeSelect::OnButton_Fight() { OnSelectNode(CurrentNode()); }

void PanelMenuNodeSelect::OnButton_NextStop()
{
    PanelTooltip::AttemptShowTooltip(*buttonNextStop, Texts::Get("k_NODE_NEXT_STOP"), {.offset = 156.0f});
}

void PanelMenuNodeSelect::OnSelectNodeEnhancementBadge(int node)
{
    if (!GetInTransition() && !m_nodeTransitionActive) ShowAbilities(node);
}

/// Whether the player may still choose one of the node's enhancements: until the first fight with it.
bool PanelMenuNodeSelect::CanChooseEnhancement(int node) const
{
    const DifficultyProgressionData* record = std::as_const(*m_map.progression).GetDifficultyData(m_map.place);
    const NodeProgressionData* known = record ? record->GetNodeData(node) : nullptr;
    return !HasToChooseTeam() && !(known && known->m_userChosenEnhancement);
}

/// Shows the abilities and enhancements that the fight gives to both sides, for the first wrestler of the team. If
/// there is no team yet, any wrestler of the roster stands in.
void PanelMenuNodeSelect::ShowAbilities(int node)
{
    const std::shared_ptr<EpisodeNode> data = m_map.progression->PrepareNode(node);
    if (!data) return;
    const auto team = ModeTeam() ? ModeTeam()->GetCharacterListForTeam() : CharacterDetails::Squad();
    const OpponentData* opponent = data->GetOpponent(0, 0);
    std::shared_ptr<CharacterDetails> anybody;
    if (team.empty()) {
        const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
        const CharMasterDictKey first = roster.CharacterDictionary().begin()->first;
        anybody = roster.MakeCharacter(first.characterNames, first.rarity);
        for (const DynamicAbilityGroup& group : data->m_dynamicAbility.m_abilityGroupList)
            if (!group.m_isForOpponent) anybody->AddDynamicAbility_Revamp(group);
    }
    Popups::Open<PanelPopupAbilityEnhancement>(data, team.empty() ? anybody.get() : team.front(),
                                               opponent ? opponent->m_characterDetails.get() : nullptr,
                                               CanChooseEnhancement(node));
}

/// Explains an ability that the node gives, with the numbers of the first opponent who gets it. If the ability is for
/// the player's team, both sides are shown.
void PanelMenuNodeSelect::OnSelectNodeAbilityBadge(int node)
{
    if (GetInTransition() || m_nodeTransitionActive) return;
    const std::shared_ptr<EpisodeNode> data = m_map.progression->PrepareNode(node);
    if (!data || data->m_dynamicAbility.m_abilityGroupList.empty()) return;
    const eCharacterAbility kind = data->m_dynamicAbility.m_abilityGroupList.front().m_ability;
    for (const OpponentData* opponent : data->GetAllOpponentsList()) {
        if (!opponent->m_characterDetails) continue;
        const auto abilities = CharacterAbilities::GetAbilitiesByKey_Revamp(*opponent->m_characterDetails, kind);
        if (!abilities.empty())
            return void(Popups::Open<PanelPopupAbilityNode>(*opponent->m_characterDetails, abilities));
    }
    ShowAbilities(node);
}

bool PanelMenuNodeSelect::IsEligible(int node) const
{
    Team* team = ModeTeam();
    return !team || node == m_paidNode || Node(node).GetEligible(team->GetCharacterListForTeam());
}

/// Explains why the team can't go to the node: it lacks a man or a woman for the opponents, or doesn't meet the node's
/// rules.
void PanelMenuNodeSelect::RefuseTeam(int node) const
{
    const CharacterDetails::Squad team = ModeTeam()->GetCharacterListForTeam();
    const bool hasMan = std::ranges::any_of(team, [](const auto* member) { return member && member->m_IsMale; });
    if (Node(node).HasFighters(team))
        Popups::Open<PanelPopupEntryCriteria>(Node(node).RulesFor(team), team);
    else
        Popups::Open<PanelPopupOk>(Texts::Get(hasMan ? "k_POP_SQUAD_NO_FEMALE_TITLE" : "k_POP_SQUAD_NO_MALE_TITLE"),
                                   Texts::Get(hasMan ? "k_POP_SQUAD_NO_FEMALE" : "k_POP_SQUAD_NO_MALE"), false);
}

/// Whether the node takes money for the first visit. With some nodes, a suitable wrestler in the team opens the way for
/// free.
bool PanelMenuNodeSelect::TakesFee(int node) const
{
    const EntryEligibilty& entry = Node(node).m_entryEligibility;
    const MapProgression& mode = *m_map.progression;
    if (entry.currencyList.empty() || node == m_paidNode || mode.GetNodeActive(node)) return false;
    if (entry.useOrCondition) {
        const CharacterDetails::Squad team = ModeTeam()->GetCharacterListForTeam();
        if (Node(node).RulesFor(team).IsMetByOneOf(team)) return false;
    }
    const ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(mode.Mode());
    // a player who lacks the energy for the way isn't asked for the fee
    return energy.CheckRequiredEnergy(mode.GetTraversalCost(node));
}

void PanelMenuNodeSelect::AskForFee(int node)
{
    const CharacterDetails::Squad team = ModeTeam()->GetCharacterListForTeam();
    Popups::Ask<PanelPopupEntryCriteria>("", While(StillOpen(), {}), Node(node).RulesFor(team), team,
                                         Bind(this, [this, node] {
                                             m_paidNode = node;
                                             GoTo(node);
                                         }));
}

/// Goes to a node. However that ends, the player can press other nodes afterwards.
Routine PanelMenuNodeSelect::DelayedGoTo(int node)
{
    co_await StartRoutine(DelayedSelectNode(node));
    if (m_nodeTransitionActive) EndTransition();
}

Routine PanelMenuNodeSelect::DelayedSelectNode(int node)
{
    MapProgression& mode = *m_map.progression;
    if (!IsEligible(node)) {
        Reports::Record("OnNodeSelected",
                        {{"mode", mode.Mode()}, {"node", Node(node)}, {"isEligible", false}, {"cost", 0}});
        RefuseTeam(node);
        co_return;
    }
    if (!HasChosenEnhancement(node)) co_return;
    if (TakesFee(node)) {
        AskForFee(node);
        co_return;
    }
    ResetToggleNodes();
    MenuKeyboard::FrameMainButton(); // the keyboard's selection moves on to the next node
    const int cost = mode.GetTraversalCost(node);
    const bool isThere = mode.GetNodeActive(node);
    const eEnergyMode energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(mode.Mode()).m_eModeType;
    if (!mode.EnterNode(node)) {
        PanelMenuEnergy::Show(energy);
        co_return;
    }
    m_nodeTransitionActive = true;
    m_map.place.node = node;
    if (cost > 0) PanelMenuPlayer::OnEnergyConsumeEvent(cost, energy);
    if (!isThere) co_await DelayedTransitionNode(node);
    m_paidNode = -1;
    Reports::Record("OnNodeSelected",
                    {{"mode", mode.Mode()}, {"node", Node(node)}, {"isEligible", true}, {"cost", cost}});
    if (!Node(node).HasFight()) co_await PassNode(node);
    EndTransition();
    if (Node(node).m_nodeType == eNodeType::CHOICE_NODE)
        ChooseFight(node);
    else if (Node(node).HasFight())
        CallBackWithNode(node, 0);
    else
        PanelBlocker::RepeatMissedPress();
}

void PanelMenuNodeSelect::CallBackWithNode(int node, int fight)
{
    GameManager::m_instance->m_currentFightIndex = fight;
    if (const NodeCallback callback = std::exchange(m_callback, nullptr)) callback(node, fight);
}

/// Lets the player choose one of the node's two fights.
void PanelMenuNodeSelect::ChooseFight(int node)
{
    const std::vector<NodeFight>& fights = Node(node).m_nodeFightList;
    if (fights.size() < 2) return CallBackWithNode(node, 0);
    const auto choose = [this, node](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        popup->ClosePopup(true);
        CallBackWithNode(node, click == PopupButtonClick::RightButtonClick ? 1 : 0);
    };
    Popups::Ask<PanelPopupNodeChoice>(std::to_string(node), While(StillOpen(), Bind(this, choose)),
                                      m_map.progression->Mode(), m_map.progression->GetPlace().target,
                                      m_map.episode->m_arenaType, fights[0], fights[1]);
}

/// Whether the player has chosen an enhancement, if the node offers any. If not, the choice opens, and the next tap
/// leads to the fight.
bool PanelMenuNodeSelect::HasChosenEnhancement(int node)
{
    if (Node(node).m_EnhancementChoices.empty() || Node(node).m_UserChosenEnhancement) return true;
    Popups::Open<PanelPopUpEnhancementChoices>(EpisodeData::ShareNode(m_map.episode, m_map.place.difficulty, node),
                                               true);
    return false;
}

/// Moves the player to a node, and closes the ways that were not taken.
Routine PanelMenuNodeSelect::DelayedTransitionNode(int node)
{
    const MenuKeyboard::Pause pause;
    const PanelBlocker::Hold hold;
    for (int i = 0; i < m_nodeCount; ++i)
        if (i != node) RefreshNode(i);
    CenterNode(node);
    const std::vector<eStatus> parents = ParentsOf(node);
    const auto taken = std::ranges::find(parents, eStatus::COMPLETED);
    GetNodeObject(node)->TransitionNode(timeTransition,
                                        taken == parents.end() ? 0 : static_cast<int>(taken - parents.begin()));
    co_await Seconds(timeTransition);
    UpdateNode(node, Node(node).HasFight() ? eStatus::ACTIVE : eStatus::COMPLETED);
    ShowInfluences();
    co_await Seconds(timeTransition);
}

/// Gives the player what lies at the node and opens the next ones. At the end of the episode, the mode shows the
/// result.
Routine PanelMenuNodeSelect::PassNode(int node)
{
    bool mayPass = true;
    co_await m_map.progression->CheckMayPass(mayPass);
    if (!mayPass) {
        UpdateNode(node, eStatus::ACTIVE);
        co_return;
    }
    MapPayments::UnshownOf(m_map.progression->Mode()) = {};
    const bool goesOn = m_map.progression->PassNode();
    // saves at once, since other members of the alliance may have been told already that the player was here
    GameManager::Manager<PlayerSaveData>()->SaveMarkedSections();
    if (!goesOn) {
        OnEpisodeEndEvent();
        co_return;
    }
    PanelMenuPlayer::OnToggleTallyEvent(false);
    // forgets the progress, which the map is showing now, so that it isn't shown again later
    m_map.progression->nodeProgress.reset();
    if (Node(node).m_nodeType == eNodeType::INSTANT_REWARD_BOX)
        GetNodeObject(node)->SetInstantRewardBoxCollectedState();
    const std::vector<ItemInfo> rewards = PanelPopupBoxReward::ShowOpened(m_map.progression->Mode());
    if (!rewards.empty()) PanelPopupItemReward::ShowRewards(Texts::Get("k_PATH_REWARD"), rewards);
    co_await UIManager::UntilUncovered();
    shardObject->SetShards(m_map.progression->Mode(), 0);
    ShowInstantBoxes();
    PanelMenuPlayer::OnToggleTallyEvent(true);
    const ItemInfo* reward = GetNodeObject(node)->itemObject->Info();
    if (Node(node).m_nodeType == eNodeType::REWARD_BOX && reward)
        co_await boxObject->AddRewardBox(GetNodeObject(node)->objScale->Position(), *reward, CountBoxes());
    const PanelBlocker::Hold hold;
    UpdateNode(node, eStatus::COMPLETED);
    co_await Within(timeReward, PanelBlocker::HasMissedPress);
    co_await ShowOpened(node);
}

// --- Results

void PanelMenuNodeSelect::OnProgressNode(const std::function<void()>& callback)
{
    StartRoutine(DelayedProgressNode(callback));
}

Routine PanelMenuNodeSelect::DelayedProgressNode(std::function<void()> callback)
{
    co_await StartRoutine(ShowProgress());
    EndTransition();
    if (callback) callback();
}

Routine PanelMenuNodeSelect::ShowProgress()
{
    const PanelBlocker::Hold hold;
    m_nodeTransitionActive = true;
    const int node = m_map.place.node;
    co_await Until([this] { return !Spring::IsRunning(scrollNodes->Object()) && !GetInTransition(); });
    co_await Seconds(timeTransition);
    UpdateNode(node, eStatus::COMPLETED);
    co_await Seconds(timeTransition);
    co_await shardObject->TallyShards(GetNodeObject(node)->objScale->Position(), WonShards());
    m_map.nodeProgress = false;
    if (!Guide::IsLeadingAway()) co_await ShowOpened(node);
}

/// Ends the animation of the player's move, and shows what other players have done during it.
void PanelMenuNodeSelect::EndTransition()
{
    m_nodeTransitionActive = false;
    GetSharedMap().Refresh();
    ShowNext();
    ShowWinExplainerButton();
}

/// Shows which nodes have opened. On maps that several players share, others may have been at these nodes already.
Routine PanelMenuNodeSelect::ShowOpened(int node)
{
    std::vector<int> opened = NodesAfter(node);
    std::ranges::sort(opened, {}, [this](int next) { return Node(next).m_positions.y; });
    ShowInfluences();
    for (const int next : opened) {
        CenterNode(next);
        UpdateNode(next, GetNodeStatus(next));
        co_await Within(opened.size() > 1 ? timeReward : timeUnlock, PanelBlocker::HasMissedPress);
    }
}

// --- Around the map

void PanelMenuNodeSelect::OnButton_RewardBox()
{
    const std::vector<RewardItem> boxes = GetRewardBoxItems();
    if (!GetInTransition() && !boxes.empty())
        Popups::Open<PanelPopupRewards>(Texts::Get("k_POP_REWARDS_BOX_TITLE"), boxes);
}

/// Explains the first item in each of the reward boxes that open at once.
void PanelMenuNodeSelect::OnButton_RewardBoxInstant()
{
    if (GetInTransition()) return;
    std::vector<RewardItem> contents;
    for (const RewardItem& box : GetInstantRewardBoxItems())
        if (const auto found = ItemTables::GetRewardOfTier(ItemTables::Current().m_rewardBoxDataInstant, box.m_subType1,
                                                           box.m_quantity);
            !found.empty())
            contents.push_back(found.front());
    if (!contents.empty()) Popups::Open<PanelPopupRewards>(Texts::Get("k_POP_INSTANT_REWARDS_BOX_TITLE"), contents);
}

void PanelMenuNodeSelect::OnButton_Wish()
{
    if (GetInTransition()) return;
    if (m_map.onWish) return m_map.onWish();
    if (const std::vector<eMoveType>& moves = Node(CurrentNode()).m_exitEligibility.winMoveType; !moves.empty())
        PanelPopupWinCondition::ExplainMove(moves.front(), false);
}

void PanelMenuNodeSelect::OnButton_Completions()
{
    if (!GetInTransition() && m_map.onCompletions) m_map.onCompletions();
}

void PanelMenuNodeSelect::OnButton_EditTeam()
{
    if (!GetInTransition() && m_callback) m_callback(-1, -1);
}

/// Opens the popup about a member of the team, from which the player can heal this wrestler or see all details.
void PanelMenuNodeSelect::SelectTeam(int slot)
{
    const CharacterDetails* member = ModeTeam()->GetCharacterForSlot(slot);
    if (GetInTransition() || m_nodeTransitionActive || !member) return;
    const SquadInfo who{.ID = member->m_eNames, .Rarity = member->m_characterRarity};
    const auto answer = [this, slot, who](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        popup->ClosePopup(true);
        if (click == PopupButtonClick::LeftButtonClick)
            PanelMenuItems::Show(slot, ModeTeam(), eItemsState::HEAL_REVIVE);
        else
            PanelMenuSquadInfo::ShowSquad(who);
    };
    Popups::Ask<PanelPopupTeamInfo>(std::to_string(slot), While(StillOpen(), Bind(this, answer)), *member,
                                    m_map.progression->Mode(), false, m_map.progression->AllowsHealing());
}

/// Returns the question before giving up, which says what the player would lose in this mode.
static std::pair<const char*, const char*> QuestionOf(eGameMode mode)
{
    switch (mode) {
    case eGameMode::PVP_RIVAL:
        return {"k_POP_QUIT_RIVAL", "k_POP_QUIT_RIVAL_INFO"};
    case eGameMode::CAMPAIGN_EVENT:
        return {"k_POP_QUIT_ALLIANCE_EVENT", "k_POP_QUIT_CAMPAIGN_INFO"};
    case eGameMode::ALLIANCE_EVENT:
        return {"k_POP_QUIT_ALLIANCE_EVENT", "k_POP_QUIT_ALLIANCE_EVENT_INFO"};
    case eGameMode::PVE_EVENT:
    case eGameMode::ROAD_TO_GLORY:
        return {"k_POP_QUIT_EVENT", "k_POP_QUIT_EVENT_INFO"};
    default:
        return {"k_POP_QUIT_EPISODE", "k_POP_QUIT_EPISODE_INFO"};
    }
}

void PanelMenuNodeSelect::OnButton_Quit()
{
    if (GetInTransition() || m_nodeTransitionActive) return;
    const auto [question, info] = QuestionOf(m_map.progression->Mode());
    const std::string boxes = GetRewardBoxItems().empty() ? "" : " " + Texts::Get("k_POP_QUIT_BOXES");
    Popups::Ask<PanelPopupYesNo>("Quit", While(StillOpen(), Bind(this, &PanelMenuNodeSelect::OnPopupButtonPressed)),
                                 PanelPopupYesNo::Question{.title = Texts::Get(question),
                                                           .info = Texts::Get(info) + boxes,
                                                           .left = Texts::Get("k_BUTTON_CANCEL"),
                                                           .right = Texts::Get("k_BUTTON_QUIT")});
}

void PanelMenuNodeSelect::OnPopupButtonPressed(const std::string&, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
    popup->ClosePopup(true);
    const bool leaves = click == PopupButtonClick::RightButtonClick;
    Reports::Record("OnEpisodeExit", {{"mode", m_map.progression->Mode()}, {"leaves", leaves}});
    if (!leaves) return;
    m_map.progression->ResetProgression();
    OnProgressResetEvent();
}
