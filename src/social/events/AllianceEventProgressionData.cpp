#include "social/events/AllianceEventProgressionData.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/data/PackedText.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"
#include "items/OwnedItem.h"
#include "modes/events/EventData.h"
#include "player/rewards/RewardLedger.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/NodeHealth.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using SetStatus = eEventSetStatus;

// separators of the saved text; the parts between them never contain these characters
static constexpr std::string_view setEnd = "|", partEnd = "~", ownEnd = "&";

AllianceEventProgressionData::AllianceEventProgressionData(EventData& event,
                                                           const std::shared_ptr<BattleGroupEpisodeData>& episode)
    : PvEProgressionData(event, Episodes{episode}),
      m_shared(event.league->id, [this](const Saved& saved) { ReceiveSharedData(saved); }), m_turn(Random::Range(0, 10))
{
    m_shared.onLook = [this] { RequestPlaces(); };
    m_items = OwnedItem::OnItemDebitEvent.Connect([this](const std::optional<ItemInfo>& item, int, int amount) {
        if (item) OnItemDebited(*item, amount);
    });
    CheckAndAddEventSet();
}

std::shared_ptr<AllianceEventProgressionData> AllianceEventProgressionData::Of(const std::shared_ptr<EventData>& event)
{
    return std::dynamic_pointer_cast<AllianceEventProgressionData>(PvEProgressionData::Of(event));
}

std::shared_ptr<BattleGroupEpisodeData> AllianceEventProgressionData::GroupEpisode() const
{
    return std::static_pointer_cast<BattleGroupEpisodeData>(Episode());
}

const EpisodeDifficulty& AllianceEventProgressionData::MapOf(const BattleGroupData& group) const
{
    return *Episode()->GetDifficulty(group.m_mapIndex);
}

// --- The members' shared data

std::string AllianceEventProgressionData::KeyOfSet() const
{
    return m_shared.Key() + std::to_string(ActiveEventSet().id);
}

void AllianceEventProgressionData::RequestPlaces()
{
    if (!CurrentBattleGroup()) return;
    FightProgression::RequestPlaces(m_event, Bind(this, &AllianceEventProgressionData::ReceivePlaces));
}

void AllianceEventProgressionData::Update()
{
    if (m_choosingEnds > 0 && GameManager::TimeInSeconds() >= m_choosingEnds) {
        ReleaseLockAndMoveToNodeSelect();
        OnPlaceLost(*this);
    }
    AskFormerAlliances();
    const bool isFree = m_shared.Update() && !m_isTelling && !m_isClosing;
    if (!isFree || Time::RealSinceStart() < m_nextTry) return;
    if (!m_untold.empty()) return WriteFightResults();
    if (!m_isScoreTold) return SendScore();
    const EventSetData& set = ActiveEventSet();
    if (set.IsExpired() && set.m_Status < SetStatus::EXPIRED) {
        // Each member's game waits for a different time, so that usually one game closes the set and the others only
        // learn of it.
        if (GameManager::TimeInSeconds() > set.m_EndTimeStamp + m_turn) CloseSet();
        return;
    }
    CheckAndAddEventSet();
}

/// Takes over what members have written about the group, with no more points than its map can bring. Returns false if
/// nothing in it is new.
bool AllianceEventProgressionData::ReceiveGroup(BattleGroupData& group, const Saved& saved) const
{
    const bool isNew = group.ReceiveSharedData(saved, m_event.league->id, MapOf(group));
    for (auto& [node, data] : group.userBattleGroupScore)
        if (data.TotalScore() > 0) data.Limit(NodeHealth::MostPoints(MapOf(group), node, this));
    return isNew;
}

void AllianceEventProgressionData::ReceiveSharedData(const Saved& saved)
{
    constexpr float toRead = 4.0f;
    const auto state = [this] { return ActiveEventSet().PackEventSet(); };
    const auto isAt = [this](eBattleGroupStatus status) {
        return CurrentBattleGroup() && CurrentBattleGroup()->Status == status;
    };
    const std::string before = state();
    const bool wasOpen = isAt(eBattleGroupStatus::IN_PROGRESS);
    LoadEventSets(ClanWrite::TextAt(saved, m_shared.Key()));
    EventSetData& set = ActiveEventSet();
    bool isNew = false;
    if (set.HasBegun() && set.m_Status < SetStatus::EXPIRED) {
        m_battleGroupIndex = none;
        for (BattleGroupData& group : set.m_BattleGroupList) {
            isNew |= ReceiveGroup(group, saved);
            if (group.HasJoined(Backend::userName)) m_battleGroupIndex = group.id;
        }
        set.Scoring.AddPointsOfNodes(set.m_BattleGroupList);
    }
    // the member who has captured the last node learns after the fight that the map is complete, not here
    if (wasOpen && isAt(eBattleGroupStatus::COMPLETED))
        PanelNotification::AddMessage("", m_event.league->name, Texts::Get("k_BATTLEGROUP_DONE"), toRead)
            .Opens(eGameMode::ALLIANCE_EVENT);
    if (!Group(m_shownGroup)) ShowBattleGroup(m_battleGroupIndex);
    ShowNodes();
    if (const std::string& clan = AllianceManager::MyClan()->id; clan == m_event.clanId)
        AddExpiredEventSetRewardToInbox(m_EventSetList, clan, saved);
    if (isNew || state() != before) OnChanged(*this);
}

/// Whether a set that comes from another member's game is valid. Also gives the set and its groups their numbers, which
/// the other game doesn't send.
bool AllianceEventProgressionData::IsSound(EventSetData& set, size_t place) const
{
    set.id = static_cast<int>(place);
    for (size_t i = 0; i < set.m_BattleGroupList.size(); ++i) {
        BattleGroupData& group = set.m_BattleGroupList[i];
        group.id = static_cast<int>(i);
        group.setId = set.id;
        group.CompletionPoints = static_cast<double>(GroupEpisode()->m_battleGroupCompletionPoint);
        if (!Episode()->IsDifficultyValid(group.m_mapIndex)) return false;
    }
    return set.HasBegun() && set.m_Status < SetStatus::MAX;
}

/// Reads the sets from "8~9~<set>|<set>|", up to the first one that isn't valid. 8 and 9 stand for the event's mode and
/// objective; if the text has others, there are no sets.
std::vector<EventSetData> AllianceEventProgressionData::SetsIn(const std::string& text) const
{
    constexpr size_t most = 200;
    const std::vector<std::string> parts = Text::Split(text, partEnd);
    const auto is = [&](size_t part, auto value) { return Text::ToInt(parts[part]) == static_cast<int>(value); };
    if (parts.size() < 3 || !is(0, m_event.mode) || !is(1, m_event.pveModeObjective)) return {};
    std::vector<EventSetData> sets;
    for (const std::string& set : Text::SplitWithoutEmpty(parts[2], setEnd)) {
        EventSetData told = EventSetData::LoadEventSet(set);
        if (sets.size() == most || !IsSound(told, sets.size())) break;
        sets.push_back(std::move(told));
    }
    return sets;
}

/// Takes over the sets that other games have written. A known set is only replaced by one with a later status.
void AllianceEventProgressionData::LoadEventSets(const std::string& text)
{
    std::vector<size_t> ended;
    std::vector<EventSetData> sets = SetsIn(text);
    for (size_t i = 0; i < sets.size(); ++i) {
        EventSetData& told = sets[i];
        if (i == m_EventSetList.size()) m_EventSetList.emplace_back();
        EventSetData& own = m_EventSetList[i];
        // If the servers were restored from a copy, this set may be missing there, and another one may have its id.
        // This game then forgets its own set and those after it.
        const bool isAnother = own.HasBegun() && own.m_StartTimeStamp != told.m_StartTimeStamp;
        if (isAnother) m_EventSetList.resize(i + 1);
        if (!isAnother && own.m_Status >= told.m_Status) continue;
        if (!isAnother && own.IsRunning() && told.m_Status == SetStatus::EXPIRED) continue; // nobody can end it early
        const bool hasEnded = own.HasBegun() && told.m_Status == SetStatus::EXPIRED;
        // True if the set was closed without some of the player's points.
        cameTooLate |= hasEnded && told.Scoring.PointsOf(Backend::userName) < own.Scoring.PointsOf(Backend::userName);
        own = std::move(told);
        if (const std::string id = std::to_string(i) + "="; m_savedUsage.starts_with(id))
            own.ItemsUsage.Load(m_savedUsage.substr(id.size()));
        if (hasEnded && i + 1 == m_EventSetList.size()) m_battleGroupIndex = none, m_positions.clear();
        if (hasEnded) ended.push_back(i);
    }
    CheckAndAddEventSet(); // adds the next set before listeners learn that a set is over
    for (const size_t i : ended) OnEventSetExpired(*this, m_EventSetList[i]);
}

/// Returns the event's sets as text, without those that haven't begun.
std::string AllianceEventProgressionData::PackEventSets(const EventSetData& active) const
{
    std::string text = Text::Format("{0}{2}{1}{2}", static_cast<int>(m_event.mode),
                                    static_cast<int>(m_event.pveModeObjective), std::string(partEnd));
    for (const EventSetData& set : m_EventSetList)
        if (const EventSetData& told = set.id == active.id ? active : set; told.HasBegun())
            text += told.PackEventSet() + std::string(setEnd);
    return text;
}

/// Adds the next set once the last one is over.
void AllianceEventProgressionData::CheckAndAddEventSet()
{
    const bool isOver = m_EventSetList.empty() || ActiveEventSet().m_Status == SetStatus::EXPIRED;
    const bool goesOn = m_EventSetList.empty() || m_event.Status() == QV_LeagueStatus::Started;
    if (!isOver || !goesOn) return;
    EventSetData& next = m_EventSetList.emplace_back();
    next.id = static_cast<int>(m_EventSetList.size()) - 1;
    next.ItemsUsage = EventSetItemsUsage::Load();
}

// --- The map of the shown group

BattleGroupData* AllianceEventProgressionData::Group(int index)
{
    EventSetData& set = ActiveEventSet();
    const bool isThere = set.HasBegun() && static_cast<size_t>(index) < set.m_BattleGroupList.size();
    return isThere ? &set.m_BattleGroupList[static_cast<size_t>(index)] : nullptr;
}

const BattleGroupData* AllianceEventProgressionData::CurrentBattleGroup() const
{
    return const_cast<AllianceEventProgressionData*>(this)->Group(m_battleGroupIndex);
}

const BattleGroupData* AllianceEventProgressionData::ShownBattleGroup() const
{
    return const_cast<AllianceEventProgressionData*>(this)->Group(m_shownGroup);
}

void AllianceEventProgressionData::ShowBattleGroup(int group)
{
    m_enteredNode = EnteredNode();
    m_shownGroup = Group(group) ? group : m_battleGroupIndex;
    const BattleGroupData* shown = Group(m_shownGroup);
    m_currentDifficultyIndex = shown ? shown->m_mapIndex : none;
    m_currentNodeIndex = 0;
    if (!shown) return;
    Record().m_currentDifficulty = m_currentDifficultyIndex;
    CurrentMap()->ResetDifficultyProgression();
    for (const NodeProgressionData& node : CurrentMap()->m_nodes)
        if (shown->GetKeyForNode(m_event.league->id, node.m_id) == m_enteredNode) {
            m_currentNodeIndex = node.m_id;
            SetNodeActive(node.m_id);
        }
    ShowNodes();
}

/// Returns the node for which the player has already paid energy. They needn't pay again if they have looked at another
/// map meanwhile.
std::string AllianceEventProgressionData::EnteredNode() const
{
    const BattleGroupData* group = CurrentBattleGroup();
    const bool isThere = group && !IsPreview() && GetNodeActive(m_currentNodeIndex);
    return isThere ? group->GetKeyForNode(m_event.league->id, m_currentNodeIndex) : m_enteredNode;
}

void AllianceEventProgressionData::Stand(int difficulty, bool isPaid)
{
    const int node = m_currentNodeIndex;
    PvEProgressionData::Stand(difficulty, isPaid);
    m_currentNodeIndex = node;
    ShowNodes();
}

bool AllianceEventProgressionData::IsOpen(int difficulty) const
{
    const BattleGroupData* group = CurrentBattleGroup();
    return group && group->m_mapIndex == difficulty && ActiveEventSet().IsRunning();
}

/// Derives the status of the nodes from what all members have done: every reachable node is open. The node for which
/// the player has paid stays ACTIVE.
void AllianceEventProgressionData::ShowNodes()
{
    const BattleGroupData* group = Group(m_shownGroup);
    if (!group || !CurrentMap()) return;
    CurrentMap()->m_status = eStatus::ACTIVE;
    for (NodeProgressionData& node : CurrentMap()->m_nodes) {
        const bool isEntered = node.m_status == eStatus::ACTIVE && node.m_id == m_currentNodeIndex;
        const bool isReached = group->IsReached(node.m_id, MapOf(*group), Episode()->m_IsBranchNode);
        node.m_status = group->IsCompleted(node.m_id) ? eStatus::COMPLETED
                        : !isReached                  ? eStatus::LOCKED
                        : isEntered                   ? eStatus::ACTIVE
                                                      : eStatus::UNLOCKED;
        const BattleGroupNodeData* told = group->GetNode(node.m_id);
        const float worth = std::max(MapOf(*group).m_diffMultiplier, 0.01f);
        NodeHealth::ApplyDamage(*this, node.m_id, told ? ToInt(static_cast<float>(told->TotalScore()) / worth) : 0);
    }
}

// --- The player's save

void AllianceEventProgressionData::PackOwn(PackedText& f)
{
    const auto packNames = [&f](std::set<std::string>& names) {
        f.Part([&] { return Text::Join(std::vector(names.begin(), names.end()), ","); },
               [&](const std::string& text) {
                   for (const std::string& name : Text::SplitWithoutEmpty(text, ",")) names.insert(name);
               });
    };
    const auto packUntold = [this] {
        std::string text;
        for (const auto& [key, node] : m_untold) text += key + "=" + node.PackNodeData() + "|";
        return text;
    };
    const auto loadUntold = [this](const std::string& text) {
        for (const std::string& entry : Text::SplitWithoutEmpty(text, "|"))
            if (const size_t mark = entry.find('='); mark != std::string::npos)
                m_untold[entry.substr(0, mark)] = BattleGroupNodeData::LoadNodeData(entry.substr(mark + 1));
    };
    const auto packUsage = [this] {
        const EventSetData& set = ActiveEventSet();
        // Returns how many items the player may still use in the running set. Until the set has been read from the
        // servers, the saved text is kept.
        return set.HasBegun() ? std::to_string(set.id) + "=" + set.ItemsUsage.Pack() : m_savedUsage;
    };
    // older saves have a list of paid sets here; the ledger of paid rewards takes it over
    f.Part([] { return std::string(); },
           [this](const std::string& text) {
               for (const std::string& set : Text::SplitWithoutEmpty(text, ","))
                   RewardLedger::Current().MarkAsPaid(KeyOfPaidSet(set));
           });
    f.Part(packUntold, loadUntold);
    f.Part([this] { return EnteredNode(); }, [this](const std::string& text) { m_enteredNode = text; });
    f.Part(packUsage, [this](const std::string& text) { m_savedUsage = text; });
    packNames(m_formerAlliances);
    f.SkipField();
}

std::string AllianceEventProgressionData::Pack() const
{
    PackedText f(ownEnd);
    const_cast<AllianceEventProgressionData*>(this)->PackOwn(f);
    return f.Text();
}

bool AllianceEventProgressionData::Load(const std::string& text)
{
    PackedText f(text, ownEnd);
    if (!text.empty()) PackOwn(f);
    return f.IsSound();
}

std::string AllianceEventProgressionData::AfterLeaving(const std::string& text, const std::string& alliance)
{
    // indices of the parts of the saved text that are kept when the player leaves an alliance: the paid sets, and the
    // alliances that the player has left
    constexpr size_t paid = 0, former = 4;
    const std::vector<std::string> parts = Text::Split(text, ownEnd);
    std::vector<std::string> left(former + 2);
    for (const size_t part : {paid, former})
        if (part < parts.size()) left[part] = parts[part];
    if (!alliance.empty()) left[former] += "," + alliance;
    return Text::Join(left, ownEnd);
}
