#include "screens/war/PanelMenuNodeSelectWarObject.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "modes/story/MapProgression.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/nodemap/popups/PanelPopupNodePlayers.h"
#include "screens/war/PanelMenuAllianceWars.h"
#include "social/events/CooperativeTargets.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNodeSelectWarObject);

void PanelMenuNodeSelectWarObject::Describe(Fields& f)
{
    MEMBERS(f, buttonWarToggleMap, labelWarToggleMap, buttonSave, labelEditTimeRemaining,
            &PanelMenuNodeSelectWarObject::OnButton_WarToggleMap, &PanelMenuNodeSelectWarObject::OnButton_EditWarTeam);
    SKIPPED(f, m_isDefence, m_slot, m_picked, m_listening);
}

static AllianceWarManager& War() { return *AllianceWarManager::Instance(); }
static PanelMenuNodeSelect& Map() { return *PanelMenuNodeSelect::Get(); }

void PanelMenuNodeSelectWarObject::Enable(const PanelMenuNodeSelect::Map& map)
{
    if (map.progression->Mode() != eGameMode::ALLIANCE_WAR) return Disable();
    m_isDefence = map.isDefence;
    m_slot = m_picked = -1;
    // the player is back on the map, so the node that was reserved for their fight is released
    if (const auto& data = War().MapData(); data && data->untold.empty()) War().ReleaseFightLock();
    m_listening = {};
    m_listening.Add(AllianceWarManager::OnRefreshMemsInfoEvent, this, &PanelMenuNodeSelectWarObject::RefreshDefence);
    for (auto* event : {&AllianceWarManager::OnRefreshMapInfoEvent, &AllianceWarManager::OnRefreshRivalMapInfoEvent})
        m_listening.Add(*event, this, &PanelMenuNodeSelectWarObject::Refresh);
    buttonWarToggleMap->SetActive(War().CanAttack());
    // the battle has begun, so defenders can't be placed any more
    if (m_isDefence && War().CanAttack()) Map().buttonTeam->SetActive(false);
    labelWarToggleMap->SetText(Texts::Get(m_isDefence ? "k_WAR_MAP_ATTACK" : "k_WAR_MAP_DEFENCE"));
    Object().SetActive(true);
    ShowEditTime();
    OnRefreshWarNodes();
}

void PanelMenuNodeSelectWarObject::Refresh()
{
    if (!Map().GetNodeTransitionActive()) Map().RefreshNodes();
    OnRefreshWarNodes();
}

void PanelMenuNodeSelectWarObject::Disable()
{
    if (!Object().IsSetActive()) return;
    m_listening = {};
    Object().SetActive(false);
    if (War().HasEditLock()) OnButton_EditWarTeam();
}

// --- Which players are at which nodes

void PanelMenuNodeSelectWarObject::OnRefreshWarNodes()
{
    const auto ours = PanelMenuAllianceBase::MyClan();
    const RivalInfo* rival = War().Rival();
    const std::shared_ptr<WarMapData> map = m_isDefence ? War().DefenceMap() : War().MapData();
    if (!ours || !rival || !map) return;
    const QV_Clan *defenders = m_isDefence ? ours.get() : rival->ClanRef.get(),
                  *attackers = m_isDefence ? rival->ClanRef.get() : ours.get();
    const auto nameOf = [](const QV_Clan* side, const QV_Clan* other, const std::string& userName) {
        // the member may have changed to the other alliance, which then knows the name
        const std::string otherwise = AllianceNames::OfMember(other, userName);
        return AllianceNames::OfMember(side, userName, otherwise);
    };
    std::vector<int> taken;
    for (int i = 0; i < Map().NodeCount(); ++i) {
        const ActiveMemberInfo* owner =
            m_isDefence ? War().GetMemberDefenderAtNode(i) : rival->GetMemberDefenderAtNode(i);
        const WarMapData::InFightUser* fighter = map->GetInFightUserAtNode(i);
        if (fighter && !QV_AsyncMultiplayer::IsMatched(fighter->UserName)) taken.push_back(i);
        Map().GetNodeObject(i)->SetWarNode({.owner = owner ? nameOf(defenders, attackers, owner->UserName) : "",
                                            .users = map->GetUsersAtNode(i).size(),
                                            .fighter = fighter ? nameOf(attackers, defenders, fighter->UserName) : "",
                                            .fightEnds = fighter && !m_isDefence ? fighter->LockExpiry : 0,
                                            .isPlacement = m_isDefence && War().CanPerformDefence()});
    }
    if (m_isDefence) return;
    Map().ShowNodesAreTaken(taken);
    if (taken.empty() && map->NodesCompleted() == map->TotalNodes() - 1)
        Map().labelSubtitle->SetText(Texts::Get("k_WAR_MAP_LAST"));
}

void PanelMenuNodeSelectWarObject::ShowPlayers(int node)
{
    const std::shared_ptr<WarMapData> map = m_isDefence ? War().DefenceMap() : War().MapData();
    const QV_Clan* rivals = m_isDefence && War().Rival() ? War().Rival()->ClanRef.get() : nullptr;
    std::vector<CoopPlayerStats> players;
    for (const std::string& user : map ? map->GetUsersAtNode(node) : std::vector<std::string>())
        players.push_back({.userName = user,
                           .name = rivals ? AllianceNames::OfMember(rivals, user) : "",
                           .totalScore = map->PointsAt(node, user)});
    if (!players.empty()) Popups::Open<PanelPopupNodePlayers>(Texts::Get("k_POP_TEAM_NODE_TITLE"), players, false);
}

void PanelMenuNodeSelectWarObject::RefreshDefence()
{
    if (m_isDefence) Map().RefreshFights();
    ShowAdvice();
    ShowTeam();
    OnRefreshWarNodes();
}

void PanelMenuNodeSelectWarObject::GetFightAccessLock(int node, const std::function<void()>& then)
{
    if (War().HasFightLock(node)) return then();
    War().TryGetFightAccessLock(node, [then, node](bool isFree) { isFree ? then() : ExplainClosedNode(node); });
}

void PanelMenuNodeSelectWarObject::ExplainClosedNode(int node)
{
    const std::shared_ptr<WarMapData> map = War().MapData();
    PanelNotificationText::AttemptShowText(Texts::Get(map && map->IsCaptured(node)             ? "k_NODE_JUST_WON"
                                                      : map && map->GetInFightUserAtNode(node) ? "k_WAR_NODE_TAKEN"
                                                                                               : "k_WAR_NOT_DONE"));
}

void PanelMenuNodeSelectWarObject::OnButton_WarToggleMap()
{
    using enum eAllianceWarMapState;
    PanelMenuAllianceWars::OnAllianceWarMapEvent(m_isDefence ? ATTACK_MAP : DEFENCE_MAP);
}

// --- Defenders are put up

static const std::vector<DefendingCharacterData>& OwnDefenders()
{
    static const auto& none = *new std::vector<DefendingCharacterData>;
    const ActiveMemberInfo* own = War().OwnMemberInfo();
    return own ? own->m_ListOfDefendingCharacters : none;
}

static bool HaveAllPlaces()
{
    return !OwnDefenders().empty() && std::ranges::count(OwnDefenders(), -1, &DefendingCharacterData::m_NodeID) == 0;
}

/// Whether the player may change the defence now. If another member may be changing it, asks the server for the lock
/// and returns false; a later tap may then succeed.
bool PanelMenuNodeSelectWarObject::GetEditAccessLock()
{
    if (War().HasEditLock()) return true;
    War().TryGetEditAccessLock(Bind(this, [this](bool hasLock) {
        if (!hasLock) PanelNotificationText::AttemptShowText(Texts::Get("k_WAR_EDIT_TAKEN"));
        if (hasLock) Choose(-1);
        ShowEditTime();
    }));
    return false;
}

/// Shows how long the player may still change the defence. Each tap extends this time, but only a little, since the
/// other members have to wait.
void PanelMenuNodeSelectWarObject::ShowEditTime()
{
    constexpr int64_t moment = 20; // for so many seconds after a tap, the player may go on changing the defence
    const bool hasLock = War().HasEditLock();
    buttonSave->SetActive(hasLock);
    labelEditTimeRemaining->Object().SetActive(hasLock);
    if (hasLock)
        labelEditTimeRemaining->Show(GameManager::TimeInSeconds() + std::min(War().EditTimeRemaining(), moment),
                                     [this] { OnButton_EditWarTeam(); });
    ShowAdvice();
    if (!m_isDefence || !War().CanPerformDefence()) return;
    for (int i = 0; i < Map().NodeCount(); ++i) Map().GetNodeObject(i)->objMarker->SetActive(i == m_picked);
    ShowTeam();
}

void PanelMenuNodeSelectWarObject::ShowAdvice() const
{
    if (!m_isDefence || !War().CanPerformDefence()) return;
    const bool hasLock = War().HasEditLock(), isReady = HaveAllPlaces();
    const bool isLeftOut = War().IsDefenceFull() && !OwnDefenders().empty() && !isReady;
    Map().labelSubtitle->SetText(Texts::Get(m_picked >= 0 ? "k_WAR_EDIT_MOVE"
                                            : isLeftOut   ? "k_WAR_EDIT_FULL"
                                            : !hasLock    ? (isReady ? "k_WAR_EDIT_ALL" : "k_WAR_EDIT_BEGIN")
                                            : m_slot >= 0 ? "k_WAR_EDIT_PLACE"
                                                          : "k_WAR_EDIT_DONE"));
}

/// Dims the cards of defenders who have a place already.
void PanelMenuNodeSelectWarObject::ShowTeam()
{
    if (!m_isDefence) return;
    const std::vector<DefendingCharacterData>& own = OwnDefenders();
    for (size_t i = 0; i < own.size(); ++i)
        if (PanelMenuSquadObject* card = Map().GetTeamObject(static_cast<int>(i))) {
            card->EnableSquadInactive(own[i].m_NodeID >= 0);
            card->ToggleSelected(static_cast<int>(i) == m_slot);
        }
}

/// Chooses a defender; -1: the first one without a place.
void PanelMenuNodeSelectWarObject::Choose(int slot)
{
    const std::vector<DefendingCharacterData>& own = OwnDefenders();
    const auto next = std::ranges::find(own, -1, &DefendingCharacterData::m_NodeID);
    m_slot = slot >= 0 ? slot : next == own.end() ? -1 : static_cast<int>(next - own.begin());
    m_picked = -1;
}

bool PanelMenuNodeSelectWarObject::OnSelectMember(int slot)
{
    if (!m_isDefence || !War().CanPerformDefence()) return false;
    if (!GetEditAccessLock() || static_cast<size_t>(slot) >= OwnDefenders().size()) return true;
    if (OwnDefenders()[static_cast<size_t>(slot)].m_NodeID >= 0) War().PlaceDefender(slot, -1);
    Choose(slot);
    ShowEditTime();
    return true;
}

bool PanelMenuNodeSelectWarObject::OnSelectNode(int node)
{
    if (m_isDefence) OnSelectPlacementNode(node);
    return m_isDefence;
}

/// A tap on a place of the defence. Does nothing if defenders can't be placed now.
void PanelMenuNodeSelectWarObject::OnSelectPlacementNode(int node)
{
    if (!War().CanPerformDefence()) return;
    // the button that opens the choice of defenders is only shown while none are chosen; a tap on a place then does the
    // same
    if (Map().buttonTeam->IsSetActive()) return Map().OnButton_EditTeam();
    if (!War().HasEditLock() && HaveAllPlaces() && !War().GetMemberDefenderAtNode(node))
        return PanelNotificationText::AttemptShowText(Texts::Get("k_WAR_EDIT_ALL"));
    if (!GetEditAccessLock()) return;
    PlaceOn(node);
    ShowEditTime();
}

void PanelMenuNodeSelectWarObject::PlaceOn(int node)
{
    const bool isTaken = War().GetMemberDefenderAtNode(node);
    if (m_picked >= 0) {
        if (m_picked != node) War().SwapNodeIndex(m_picked, node);
        return Choose(-1);
    }
    if (isTaken) {
        m_picked = node;
        m_slot = -1;
    } else if (m_slot >= 0) {
        War().PlaceDefender(m_slot, node);
        Choose(-1);
    }
}

void PanelMenuNodeSelectWarObject::OnButton_EditWarTeam()
{
    War().UpdateMemsInfo(Bind(this, [this](bool isDone) {
        // no message if defenders can't be placed any more: the player knows that the defence is final
        if (War().CanPerformDefence())
            PanelNotificationText::AttemptShowText(Texts::Get(isDone ? "k_WAR_EDIT_SAVED" : "k_WAR_NOT_DONE"));
        m_slot = m_picked = -1;
        if (Object().IsSetActive()) ShowEditTime();
    }));
}
