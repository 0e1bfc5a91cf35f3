#include "server/clans/EventTexts.h"

#include "backend/ScoreNames.h"
#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/QV_ClanPerformanceRewards.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/kinds/eGameMode.h"
#include "modes/events/EventKinds.h"
#include "server/Limits.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"
#include "server/clans/NodeFights.h"
#include "social/events/EventSetData.h"
#include "social/events/EventSetRewards.h"
#include "social/events/NodeHealth.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <set>

namespace Servers {

// how many times as long or as dear as in the tables a set may be, since games may have newer tables
static constexpr int64_t generous = 4;
static constexpr int64_t minute = 60;

bool EventTexts::IsOfKind(Documents& documents, const std::string& league, const char* kind)
{
    return Leagues::SettingsOf(documents, league)["subMode"].Text() == kind;
}

/// Whether the alliance plays this league in sets. Their text has the key "LongNightx7:".
static bool HasSets(Documents& documents, const std::string& league)
{
    return EventTexts::IsOfKind(documents, league, "EVENT_SET");
}

std::string EventTexts::BeginOf(Documents& documents, const std::string& league)
{
    const Json settings = Leagues::SettingsOf(documents, league);
    const auto mode = EnumFrom<eGameMode>(settings["mode"].Text()).value_or(eGameMode::ALLIANCE_EVENT);
    const auto kind = EnumFrom<ePvEEventMode>(settings["subMode"].Text()).value_or(ePvEEventMode::NONE);
    return Text::Format("{0}~{1}~", static_cast<int>(mode), static_cast<int>(kind));
}

bool EventTexts::MayBeForgotten(Documents& documents, int64_t minutes)
{
    const int64_t before = Now() - minute * minutes;
    return Leagues::MayHaveForgotten(documents) && Leagues::ToldBy(documents, before) > before;
}

static int64_t MinutesOfSet() { return GameVariables::Instance().m_AllianceBGConstants.EventSetDurationInMinutes; }

/// Reads the sets of an event from a text such as "8~9~<set>|<set>|".
static std::vector<EventSetData> SetsIn(const std::string& text)
{
    constexpr size_t most = 200;
    std::vector<EventSetData> sets;
    const std::vector<std::string> parts = Text::Split(text, "~");
    for (const std::string& packed : Text::SplitWithoutEmpty(parts.size() > 2 ? parts[2] : "", "|")) {
        if (sets.size() == most) break;
        EventSetData& set = sets.emplace_back(EventSetData::LoadEventSet(packed));
        set.id = static_cast<int>(sets.size()) - 1;
        for (size_t i = 0; i < set.m_BattleGroupList.size(); ++i) {
            set.m_BattleGroupList[i].id = static_cast<int>(i);
            set.m_BattleGroupList[i].setId = set.id;
        }
    }
    return sets;
}

/// Returns the league of an event from the key of its state.
static std::string LeagueOf(const std::string& key) { return key.substr(0, key.find(':')); }
static std::string KeyOfState(const std::string& league) { return league + ":"; }
static bool IsKeyOfState(const std::string& key) { return key.find(':') == key.size() - 1 && key.size() > 1; }

static bool IsOver(const EventSetData& set) { return set.m_Status == eEventSetStatus::EXPIRED; }

// --- How sets begin and end

/// Whether a set can have become this one: it keeps its times and maps.
static bool IsSame(const EventSetData& before, const EventSetData& now)
{
    return before.m_StartTimeStamp == now.m_StartTimeStamp && before.m_EndTimeStamp == now.m_EndTimeStamp &&
           before.m_Status <= now.m_Status &&
           std::ranges::equal(before.m_BattleGroupList, now.m_BattleGroupList, {}, &BattleGroupData::m_mapIndex,
                              &BattleGroupData::m_mapIndex);
}

/// Whether a set lasts about as long as the tables say, or until the event's end. Games may have newer tables.
static bool LastsAsLong(const EventSetData& set, int64_t eventEnds)
{
    const int64_t usual = minute * MinutesOfSet(), lasts = set.m_EndTimeStamp - set.m_StartTimeStamp;
    return lasts <= generous * usual && lasts >= std::min(usual, eventEnds - set.m_StartTimeStamp) / generous;
}

static bool HasJustBegun(const EventSetData& set)
{
    constexpr int64_t aMoment = 600;
    return !IsOver(set) && std::abs(set.m_StartTimeStamp - Now()) < aMoment;
}

/// Whether servers that were restored from a copy have forgotten this set, which games tell them at once.
static bool WasForgotten(Documents& documents, const EventSetData& set)
{
    const int64_t told = Leagues::ToldBy(documents, set.m_StartTimeStamp);
    return Leagues::MayHaveForgotten(documents) && told > set.m_StartTimeStamp && Now() <= told;
}

/// Returns the event's maps; null if the servers don't have them.
static std::shared_ptr<BattleGroupEpisodeData> MapsOf(Documents& documents, const std::string& league)
{
    const std::string name = Leagues::SettingsOf(documents, league)["missionData"].Text();
    return name.empty() ? nullptr : BattleGroupEpisodeData::LoadFromFile(name);
}

static bool HasMapsOf(const EventSetData& set, const BattleGroupEpisodeData& maps)
{
    return std::ranges::all_of(set.m_BattleGroupList,
                               [&](const BattleGroupData& group) { return maps.IsDifficultyValid(group.m_mapIndex); });
}

bool EventTexts::CanGoOn(const TextChange& change)
{
    Documents& documents = change.call.documents;
    const std::vector<EventSetData> before = SetsIn(change.Before()), now = SetsIn(change.text);
    const bool mayBegin = Groups::May(change.call.group, change.call.player, "initiate_event");
    const auto maps = now.size() > before.size() ? MapsOf(documents, LeagueOf(change.key)) : nullptr;
    const auto event = Leagues::When(documents, LeagueOf(change.key));
    if (now.size() < before.size()) return false;
    for (size_t i = 0; i < now.size(); ++i) {
        const EventSetData& set = now[i];
        if (IsOver(set) && set.m_EndTimeStamp > Now() + apart) return false;
        if (i < before.size()) {
            if (!IsSame(before[i], set)) return false;
            continue;
        }
        const bool isNext = i == 0 || IsOver(now[i - 1]); // who still plays in the last one would lose everything
        const bool mayBe = WasForgotten(documents, set) || (mayBegin && HasJustBegun(set));
        const bool isPlayable = !set.m_BattleGroupList.empty() && (!maps || HasMapsOf(set, *maps));
        if (!isNext || !mayBe || !isPlayable || !LastsAsLong(set, event ? event->ends : set.m_EndTimeStamp))
            return false;
    }
    return true;
}

std::map<std::string, double> EventTexts::PriceOf(Documents& documents, const Json& kept, const Json& sent)
{
    std::map<std::string, double> price;
    for (const Json& entry : sent.AllItems()) {
        const std::string& key = entry["key"].Text();
        if (!IsKeyOfState(key) || !HasSets(documents, LeagueOf(key))) continue;
        const std::vector<EventSetData> before = SetsIn(kept[key]["value"].Text()), now = SetsIn(entry["value"].Text());
        if (now.size() != before.size() + 1) continue;
        for (const auto& [currency, amount] : now.back().GetCosting())
            price[AllianceWallet::GetCurrencyString(currency)] += static_cast<double>(generous * amount);
    }
    return price;
}

/// Takes over what is known of the nodes of a set's maps.
static void CountNodes(const TextChange& change, const std::string& league, BattleGroupEpisodeData& maps,
                       EventSetData& set)
{
    const std::string begin = Text::Format("{0}:{1}:", league, set.id);
    BattleGroupData::Texts texts;
    for (const auto& [key, state] : change.kept.AllMembers())
        if (key.starts_with(begin)) texts[key] = state["value"].Text();
    for (BattleGroupData& group : set.m_BattleGroupList) {
        group.Status = eBattleGroupStatus::NONE;
        group.CompletionPoints = static_cast<double>(maps.m_battleGroupCompletionPoint);
        (void)group.ReceiveSharedData(texts, league, *maps.GetDifficulty(group.m_mapIndex));
    }
}

/// Returns a set that begins now, in which nobody has won anything yet.
static EventSetData Begun(EventSetData set)
{
    set.m_Status = eEventSetStatus::INITIALIZED;
    set.Scoring.UserPointsContribution.clear();
    set.Scoring.Points = set.Scoring.Performance = 0.0;
    set.ItemsUsage = EventSetItemsUsage::Load();
    for (BattleGroupData& group : set.m_BattleGroupList) {
        group.Status = eBattleGroupStatus::NONE;
        group.PercentageCompletion = 0.0f;
    }
    return set;
}

std::string EventTexts::StateAfter(const TextChange& change)
{
    Documents& documents = change.call.documents;
    const std::string league = LeagueOf(change.key);
    const std::shared_ptr<BattleGroupEpisodeData> maps = MapsOf(documents, league);
    std::vector<EventSetData> sets = SetsIn(change.Before());
    for (const EventSetData& told : SetsIn(change.text)) {
        const auto place = static_cast<size_t>(told.id);
        if (place == sets.size()) {
            sets.push_back(WasForgotten(documents, told) ? told : Begun(told));
            continue;
        }
        EventSetData& set = sets[place];
        if (IsOver(set) || !IsOver(told)) continue;
        if (!maps || !HasMapsOf(set, *maps) || MayBeForgotten(documents, MinutesOfSet())) {
            set = told; // only games know what was won
            continue;
        }
        CountNodes(change, league, *maps, set);
        set.Scoring.AddPointsOfNodes(set.m_BattleGroupList);
        set.End();
    }
    if (sets.empty()) return {};
    std::string text = BeginOf(documents, league);
    for (const EventSetData& set : sets) text += set.PackEventSet() + "|";
    return text;
}

// --- The reward of a set

/// Returns the id of a reward from its key.
static std::string IdOfReward(const std::string& key)
{
    const std::string_view prefix = ClanRewardKey::prefix;
    return key.starts_with(prefix) ? key.substr(prefix.size()) : std::string();
}

bool EventTexts::IsReward(const TextChange& change)
{
    const std::string id = IdOfReward(change.key);
    return Text::Contains(id, "^") && HasSets(change.call.documents, id.substr(0, id.find('^')));
}

std::string EventTexts::RewardAfter(const TextChange& change)
{
    constexpr int64_t never = 0;
    if (!change.Before().empty()) return change.Before();
    const std::string id = IdOfReward(change.key), league = id.substr(0, id.find('^'));
    std::vector<EventSetData> sets = SetsIn(change.Next(KeyOfState(league)));
    const auto place = static_cast<size_t>(Text::ToInt(id.substr(league.size() + 1)).value_or(-1));
    if (place >= sets.size() || !IsOver(sets[place])) return {};
    EventSetData& set = sets[place];
    const std::shared_ptr<BattleGroupEpisodeData> maps = MapsOf(change.call.documents, league);
    if (!maps || !HasMapsOf(set, *maps)) return change.text;
    CountNodes(change, league, *maps, set);
    return QV_ClanReward::Create(id, EventSetRewards::Of(set, *maps), EventSetRewards::type, never).Pack();
}

// --- The members' results in a set

namespace {

constexpr size_t nowhere = std::string::npos; // number of a node that doesn't exist

/// A text about a group of members who play one of a set's maps together: "LongNightx7:2:0:4" is about the map's fifth
/// node, and "LongNightx7:2:0:_Ann" about a member.
struct PlaceInSet
{
    std::string league;
    size_t set = 0, group = 0;
    size_t node = nowhere;
    std::string member; // empty if the text is about a node
};

}

static std::string KeyOfMember(const PlaceInSet& place, size_t group, const std::string& name)
{
    return Text::Format("{0}:{1}:{2}:_{3}", place.league, place.set, group, name);
}

/// Reads what a text is about from its key; absent for texts of another kind.
static std::optional<PlaceInSet> PlaceOf(const std::string& key)
{
    constexpr size_t before = 3; // parts before the node or the member
    const std::vector<std::string> parts = Text::Split(key, ":");
    if (parts.size() <= before || parts[0].empty()) return {};
    const auto numberIn = [](const std::string& text) {
        const std::optional<int> number = Text::ToInt(text);
        return number && *number >= 0 && std::to_string(*number) == text ? static_cast<size_t>(*number) : nowhere;
    };
    PlaceInSet place{.league = parts[0], .set = numberIn(parts[1]), .group = numberIn(parts[2])};
    const std::string last = Text::Join(std::vector(parts.begin() + before, parts.end()), ":");
    if (last.starts_with('_'))
        place.member = last.substr(1);
    else
        place.node = numberIn(last);
    const bool isSound =
        place.set != nowhere && place.group != nowhere && (place.node == nowhere) != place.member.empty();
    return isSound ? std::optional(place) : std::nullopt;
}

static bool IsInSet(const TextChange& change, bool isNode)
{
    const std::optional<PlaceInSet> place = PlaceOf(change.key);
    return place && place->member.empty() == isNode && HasSets(change.call.documents, place->league);
}
bool EventTexts::IsNode(const TextChange& change) { return IsInSet(change, true); }
bool EventTexts::IsMember(const TextChange& change) { return IsInSet(change, false); }
bool EventTexts::IsState(const TextChange& change)
{
    return IsKeyOfState(change.key) && HasSets(change.call.documents, LeagueOf(change.key));
}

/// Returns the number of the group that the player has joined; absent if there is none. `isThere` tells whether there
/// is a text under a key.
static std::optional<size_t> GroupOf(const Json& player, const PlaceInSet& place, const EventSetData& set,
                                     const std::function<bool(const std::string& key)>& isThere)
{
    const std::vector<std::string> names = Players::UserNamesOf(player);
    for (size_t group = 0; group < set.m_BattleGroupList.size(); ++group)
        if (std::ranges::any_of(names, [&](const auto& name) { return isThere(KeyOfMember(place, group, name)); }))
            return group;
    return {};
}

/// Whether the player was a member when the set began. Only then can they join one of its groups.
static bool CameInTime(const Call& call, const EventSetData& set)
{
    return call.group["members"][IdOf(call.player)]["since"].Int64() < set.m_StartTimeStamp;
}

bool EventTexts::MayEnter(const Call& call, const std::string& node)
{
    const std::optional<PlaceInSet> place = PlaceOf(node);
    if (!place || !HasSets(call.documents, place->league)) return true;
    const Json& kept = ReadPartOf(call.documents, call.group, "states")[Groups::keptTexts];
    const std::vector<EventSetData> sets = SetsIn(kept[KeyOfState(place->league)]["value"].Text());
    if (place->set >= sets.size()) return true; // servers that were restored from a copy don't know it yet
    const std::optional<size_t> group =
        GroupOf(call.player, *place, sets[place->set], [&](const std::string& key) { return kept.Has(key); });
    return group ? *group == place->group : CameInTime(call, sets[place->set]);
}

/// Returns what becomes of a text about a set in which nobody can have done anything now; absent for others.
static std::optional<std::string> AfterSet(const TextChange& change, const PlaceInSet& place,
                                           const std::vector<EventSetData>& sets)
{
    if (place.set >= sets.size())
        return EventTexts::MayBeForgotten(change.call.documents, MinutesOfSet()) ? change.text : std::string();
    const EventSetData& set = sets[place.set];
    if (!IsOver(set)) return change.text.empty() ? std::optional(change.Before()) : std::nullopt;
    // whoever begins the next set removes the results of those that are over
    const bool mayClear = Groups::May(change.call.group, change.call.player, "initiate_event");
    return change.text.empty() && mayClear ? std::string() : change.Before();
}

/// Returns the most points that a member can win at a node; 0 if there is no fight, and absent if the map has no such
/// node.
static std::optional<int> MostPointsAt(Documents& documents, const PlaceInSet& place, const EventSetData& set)
{
    const int index = set.m_BattleGroupList[place.group].m_mapIndex;
    const std::shared_ptr<BattleGroupEpisodeData> maps = MapsOf(documents, place.league);
    const EpisodeDifficulty* map = maps && maps->IsDifficultyValid(index) ? maps->GetDifficulty(index) : nullptr;
    if (map && place.node >= map->Nodes.size()) return std::nullopt;
    // in some events, the opponents grow stronger for each player
    const bool grows = Leagues::SettingsOf(documents, place.league)["extra"].Has("EnableDifficultyScaling");
    return map && !grows ? NodeHealth::MostPoints(*map, static_cast<int>(place.node))
                         : static_cast<int>(Limits::allianceEventScore);
}

/// Drops a member's results at a node if they can't be true: they take a fight, for which the member has had the node's
/// lock, and all members together have no more points than the node. A node is captured once they have most of them.
static void DropImpossible(const TextChange& change, const PlaceInSet& place, const EventSetData& set,
                           const BattleGroupNodeData& known, BattleGroupNodeData& told)
{
    constexpr int64_t longestLock = 15; // minutes
    const Call& call = change.call;
    const auto hasMore = [&](const PlayerContribution_BG& result) {
        const PlayerContribution_BG* before = known.ResultOf(result.userName);
        return result.score > (before ? before->score : 0);
    };
    const bool isWon = told.IsCompleted() && !known.IsCompleted();
    if (!isWon && std::ranges::none_of(told.userContributionList, hasMore)) return;
    const std::optional<int> most = MostPointsAt(call.documents, place, set);
    Json& membership = Member(Member(ToChange(call.documents, call.group), "members"), IdOf(call.player));
    const bool isForgotten = EventTexts::MayBeForgotten(call.documents, longestLock);
    if (!most || (*most > 0 && !NodeFights::CanBeOver(membership, change.key, isForgotten)))
        return told.userContributionList.clear();
    if (*most == 0) return;
    NodeFights::End(membership, change.key);
    int others = 0;
    for (const PlayerContribution_BG& result : known.userContributionList)
        if (!change.IsOwnName(result.userName)) others += result.score;
    told.Limit(std::max(*most - others, 0));
    BattleGroupNodeData all = known;
    all.Merge(told);
    if (told.IsCompleted() && all.TotalScore() < *most / 3) told.Status = eStatus::ACTIVE;
}

/// Adds the result that a member has told. Only the member who holds the node's lock can be shown there, and for no
/// longer than the lock lasts.
std::string EventTexts::NodeAfter(const TextChange& change)
{
    const PlaceInSet place = *PlaceOf(change.key);
    const std::vector<EventSetData> sets = SetsIn(change.kept[KeyOfState(place.league)]["value"].Text());
    if (const auto after = AfterSet(change, place, sets)) return *after;
    const EventSetData& set = sets[place.set];
    const auto isKept = [&](const std::string& key) { return change.kept.Has(key); };
    if (GroupOf(change.call.player, place, set, isKept) != place.group) return change.Before();
    BattleGroupNodeData node = BattleGroupNodeData::LoadNodeData(change.Before());
    BattleGroupNodeData told = BattleGroupNodeData::LoadNodeData(change.text);
    std::erase_if(told.userContributionList, [&](const auto& result) {
        const std::string member = KeyOfMember(place, place.group, result.userName);
        return !change.IsOwnName(result.userName) || change.Next(member).empty(); // played under another name
    });
    DropImpossible(change, place, set, node, told);
    if (told.userContributionList.empty() && told.IsCompleted()) told.Status = eStatus::ACTIVE;
    const Json& lock = change.call.group["locks"][change.key];
    const bool mayEnter = lock["by"].Text() == IdOf(change.call.player) && Now() <= set.m_EndTimeStamp + apart;
    const bool leaves = told.activeUserName.empty() && change.IsOwnName(node.activeUserName);
    if (change.IsOwnName(told.activeUserName) && mayEnter)
        told.activeUserEndTime = std::min(told.activeUserEndTime, lock["end"].Int64() + apart);
    else if (!leaves)
        told.UpdateActiveuserDetails(node.activeUserName, node.activeUserStartTime, node.activeUserEndTime);
    node.Merge(told);
    return node.PackNodeData();
}

/// Returns the points that the member has won at the nodes of a group's map.
static double PointsIn(const TextChange& change, const PlaceInSet& place)
{
    const std::string nodes = Text::Format("{0}:{1}:{2}:", place.league, place.set, place.group);
    std::set<std::string> keys;
    for (const auto& [key, state] : change.kept.AllMembers()) keys.insert(key);
    for (const auto& [key, text] : change.next) keys.insert(key);
    double points = 0.0;
    for (const std::string& key : keys) {
        if (!key.starts_with(nodes) || key[nodes.size()] == '_') continue;
        for (const auto& result : BattleGroupNodeData::LoadNodeData(change.Next(key)).userContributionList)
            if (change.IsOwnName(result.userName)) points += result.score;
    }
    return points;
}

std::optional<int64_t> EventTexts::FirstSetOf(Documents& documents, const Json& player, const std::string& league)
{
    if (!HasSets(documents, league) || MayBeForgotten(documents, MinutesOfSet())) return std::nullopt;
    const Json* clan = Groups::Of(documents, player);
    const Json& kept = clan ? ReadPartOf(documents, *clan, "states")[Groups::keptTexts] : Call::nobody;
    const std::vector<EventSetData> sets = SetsIn(kept[KeyOfState(league)]["value"].Text());
    return sets.empty() ? std::numeric_limits<int64_t>::max() : sets.front().m_StartTimeStamp;
}

/// Members tell which group they play with, their team and its health. Their points follow from the nodes. Only members
/// who belonged to the alliance when the set began can join a group, and only one.
std::string EventTexts::MemberAfter(const TextChange& change)
{
    const PlaceInSet place = *PlaceOf(change.key);
    const std::vector<EventSetData> sets = SetsIn(change.kept[KeyOfState(place.league)]["value"].Text());
    if (const auto after = AfterSet(change, place, sets)) return *after;
    const EventSetData& set = sets[place.set];
    const auto isThere = [&](const std::string& key) { return !change.Next(key).empty(); };
    const bool mayJoin = place.group < set.m_BattleGroupList.size() && CameInTime(change.call, set) &&
                         place.member == change.call.player["attribs"]["username"].Text() &&
                         !GroupOf(change.call.player, place, set, isThere);
    constexpr size_t longest = 4096; // of a text with five wrestlers, several times over
    const bool isSound = change.IsOwnName(place.member) && change.text.size() <= longest;
    if (!isSound || (change.Before().empty() && !mayJoin)) return change.Before();
    const size_t end = std::min(change.text.find('@'), change.text.size()); // "120@2@<fighter>@<fighter>@"
    return Text::Exact(PointsIn(change, place)) + change.text.substr(end);
}

// --- Events that the servers don't know

bool EventTexts::IsOfOther(const TextChange& change) { return IsKeyOfState(change.key) || PlaceOf(change.key); }

/// Members who have come since may change nothing, unless no league of this name is known at all.
bool EventTexts::MayWriteOther(const TextChange& change)
{
    const Call& call = change.call;
    const Json& state = change.kept[change.key];
    if (state.IsNull() || change.IsOwn() || Groups::May(call.group, call.player, "initiate_event")) return true;
    const std::optional<DateTime> written = DateTime::Parse(state["time"].Text());
    return !Leagues::When(call.documents, LeagueOf(change.key)) ||
           (written && written->UnixSeconds() > call.group["members"][IdOf(call.player)]["since"].Int64());
}

/// Only leaders delete an event that hasn't ended, not even whoever has written its last state.
bool EventTexts::MayDeleteOther(const TextChange& change)
{
    return change.IsByLeader() || (change.IsOwn() && !IsKeyOfState(change.key));
}

}
