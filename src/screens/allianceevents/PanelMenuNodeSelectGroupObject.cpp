/*
 * Keeps the nodes of the map screen in line with a battle group or a coop event: who is at a node,
 * who fights there and until when. SetProgression finds out which of the two kinds it was given
 * and listens for changes, which lead through Refresh to ShowNodes. The same two pointers decide
 * whether a fight needs a lock first and where the popups get their players from.
 */
#include "screens/allianceevents/PanelMenuNodeSelectGroupObject.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/allianceevents/PanelPopupBattlegroupUserStats.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/nodemap/popups/PanelPopupNodePlayers.h"
#include "social/alliance/MemberNames.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CoopEventProgressionData.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/ProfilePicture.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuNodeSelectGroupObject);

void PanelMenuNodeSelectGroupObject::Describe(Fields& f)
{
    MEMBERS(f, buttonBG_Info, &PanelMenuNodeSelectGroupObject::OnButton_BG_Info);
    SKIPPED(f, m_sets, m_coop, m_listening);
}

static PanelMenuNodeSelect& MapOfGroup() { return *PanelMenuNodeSelect::Get(); }

// A cast to the wrong kind gives null, so m_sets and m_coop also tell which kind of event is
// shown. A null `way` clears both and hides the object.
void PanelMenuNodeSelectGroupObject::SetProgression(const std::shared_ptr<MapProgression>& way)
{
    m_sets = std::dynamic_pointer_cast<AllianceEventProgressionData>(way);
    m_coop = std::dynamic_pointer_cast<CoopEventProgressionData>(way);
    // Emptied before handlers are added, so that repeated calls don't leave several of them
    // redrawing the same map.
    m_listening = {};
    Object().SetActive(m_sets || m_coop);
    if (!m_sets && !m_coop) return;
    // the player is looking at the map, and doesn't need the reserved node any more
    if (m_sets) m_sets->ReleaseLockAndMoveToNodeSelect();
    // The event isn't tied to one progression, so the address is compared to react only to the one
    // on the screen.
    m_listening.Add(AllianceEventProgressionData::OnChanged, this, [this](const auto& changed) {
        if (&changed == m_sets.get()) Refresh();
    });
    m_listening.Add(CoopEventProgressionData::OnChanged, this, [this](const auto& changed) {
        if (&changed == m_coop.get()) Refresh();
    });
    // Refresh would return early during a node transition; the direct call fills in the nodes
    // regardless.
    ShowNodes();
}

void PanelMenuNodeSelectGroupObject::Refresh()
{
    if ((!m_sets && !m_coop) || MapOfGroup().GetNodeTransitionActive()) return;
    MapOfGroup().RefreshFights();
    MapOfGroup().RefreshNodes();
    ShowNodes();
}

// Null if there is no alliance, nobody is at the node, or the first user isn't found among the
// members. The test for an empty list has to come before front().
static std::shared_ptr<Texture> PictureOfFirst(const std::vector<std::string>& users)
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    const auto first = clan && !users.empty() ? clan->GetMember(users.front()) : nullptr;
    if (!first) return nullptr;
    PlayerProfileData profile;
    profile.Load(first->extras);
    return ProfilePicture::PictureOf(profile);
}

// Needs m_sets or m_coop to be set, since m_coop is read unchecked when m_sets is null.
void PanelMenuNodeSelectGroupObject::ShowNodes()
{
    const BattleGroupData* group = m_sets ? m_sets->ShownBattleGroup() : nullptr;
    const auto alliance = PanelMenuAllianceBase::MyClan();
    std::vector<int> taken;
    for (int i = 0; i < MapOfGroup().NodeCount(); ++i) {
        const BattleGroupNodeData* node = group ? group->GetNode(i) : nullptr;
        const bool isTaken =
            group && group->IsFoughtFor(i) && !MemberNames::HasLeft(alliance.get(), node->activeUserName);
        // If nodes 2 and 5 are taken and IsMatched holds for the fighter at 5, the list is just 2,
        // though node 5 still shows its fighter and the end of the fight.
        if (isTaken && !QV_AsyncMultiplayer::IsMatched(node->activeUserName)) taken.push_back(i);
        const auto users = m_sets ? m_sets->GetUsersAtNode(i) : m_coop->GetUsersAtNode(i);
        MapOfGroup().GetNodeObject(i)->SetWarNode(
            {.owner = "",
             .users = users.size(),
             .fighter = isTaken ? AllianceNames::OfMember(alliance.get(), node->activeUserName) : "",
             .fightEnds = isTaken ? node->activeUserEndTime : 0,
             .picture = PictureOfFirst(users)});
    }
    MapOfGroup().ShowNodesAreTaken(taken);
}

// Without sets there is no lock to get, so `then` runs at once; otherwise it runs only if the lock
// is granted. The callback holds its own pointer to the sets, so an answer that comes after m_sets
// was replaced still reads the data it was asked for.
void PanelMenuNodeSelectGroupObject::GetFightAccessLock(int node, const std::function<void()>& then)
{
    if (!m_sets) return then();
    m_sets->AcquireLockForFight(node, [then, sets = m_sets, node](bool isFree) {
        if (isFree) return then();
        const BattleGroupData* group = sets->ShownBattleGroup();
        const bool isTaken = group && group->GetNode(node) && group->GetNode(node)->IsTaken();
        const bool isWon = group && group->IsCompleted(node);
        const bool isOver = !sets->ActiveEventSet().IsRunning();
        // Several reasons can hold at once, so their order matters: a set that isn't running
        // outranks a won node, and a won node outranks a taken one.
        PanelNotificationText::AttemptShowText(Texts::Get(isOver    ? "k_EVENT_SET_NOT_RUNNING"
                                                          : isWon   ? "k_NODE_JUST_WON"
                                                          : isTaken ? "k_WAR_NODE_TAKEN"
                                                                    : "k_WAR_NOT_DONE"));
    });
}

/// Adds players who have come to the node, but haven't done anything there yet.
static void AddThose(std::vector<CoopPlayerStats>& players, const std::vector<std::string>& users)
{
    // Entries that exist keep their scores, and a repeated name is added once: players a with
    // users a, b, b become a, b.
    for (const std::string& user : users)
        if (std::ranges::count(players, user, &CoopPlayerStats::userName) == 0) players.push_back({.userName = user});
}

void PanelMenuNodeSelectGroupObject::ShowPlayers(int node)
{
    // AllNodes asks for the whole map instead of one node, so it is handled before any node is
    // looked up.
    if (node == PanelMenuNodeSelect::AllNodes) return OnButton_BG_Info();
    const BattleGroupData* group = m_sets ? m_sets->ShownBattleGroup() : nullptr;
    const BattleGroupNodeData* data = group ? group->GetNode(node) : nullptr;
    const CooperativeTarget* target = m_coop ? m_coop->coopTargets.GetTargetByFightIndex(node) : nullptr;
    std::vector<CoopPlayerStats> players;
    if (data)
        for (const PlayerContribution_BG& one : data->userContributionList)
            players.push_back({.userName = one.userName, .name = one.name, .totalScore = one.score});
    if (target)
        for (const PlayerContribution& one : target->playerList)
            players.push_back({one.userName, one.name, one.country, one.score, one.bUGEDefeated});
    AddThose(players, m_sets   ? m_sets->GetUsersAtNode(node)
                      : m_coop ? m_coop->GetUsersAtNode(node)
                               : std::vector<std::string>());
    if (!players.empty())
        Popups::Open<PanelPopupNodePlayers>(Texts::Get("k_POP_TEAM_NODE_TITLE"), players, target != nullptr);
}

// The totals go in first, so their scores survive when the same names turn up at the nodes. The
// player is listed too, even without a score or a place at a node.
static std::vector<CoopPlayerStats> AllOnTheWay(const CoopEventProgressionData& coop)
{
    std::vector<CoopPlayerStats> players = coop.coopTargets.GetTotalPlayerList();
    AddThose(players, {coop.coopTargets.NameOf(QV_AsyncMultiplayer::userName)});
    for (int node = 0; node < MapOfGroup().NodeCount(); ++node) AddThose(players, coop.GetUsersAtNode(node));
    return players;
}

void PanelMenuNodeSelectGroupObject::OnButton_BG_Info()
{
    if (m_coop)
        Popups::Open<PanelPopupNodePlayers>(Texts::Get("k_BATTLEGROUP_MEMBERS"), AllOnTheWay(*m_coop), true);
    else if (const BattleGroupData* group = m_sets ? m_sets->ShownBattleGroup() : nullptr)
        Popups::Open<PanelPopupBattlegroupUserStats>(*group, EventSetItemsUsage::Load().limit);
}
