#include "server/clans/EventTexts.h"

#include "backend/clans/ClanRewardKey.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "player/rewards/AllianceBoostItem.h"
#include "server/Limits.h"
#include "server/accounts/Players.h"
#include "server/boards/Leagues.h"
#include "server/clans/NodeFights.h"
#include "social/events/CooperativeTargets.h"
#include "social/events/EventSetData.h"
#include "social/events/NodeHealth.h"

#include <algorithm>
#include <set>

namespace Servers {

// how many times as long or as dear as in the tables a set may be, since games may have newer tables
static constexpr int64_t generous = 4;
// seconds by which the clocks of players' devices may differ from that of the servers
static constexpr int64_t apart = 60;
static constexpr int64_t minute = 60;

static bool IsOfKind(Documents& documents, const std::string& league, const char* kind)
{
    return Leagues::Find(documents, league)["configs"]["custom"][0]["subMode"].Text() == kind;
}

/// Whether the alliance plays this league in sets. Their text has the key "LongNightx7:".
static bool HasSets(Documents& documents, const std::string& league)
{
    return IsOfKind(documents, league, "EVENT_SET");
}

/// Reads the sets of an event from a text such as "8~9~<set>|<set>|".
static std::vector<EventSetData> SetsIn(const std::string& text)
{
    constexpr size_t most = 200;
    std::vector<EventSetData> sets;
    const std::vector<std::string> parts = Text::Split(text, "~");
    for (const std::string& set : Text::SplitWithoutEmpty(parts.size() > 2 ? parts[2] : "", "|"))
        if (sets.size() < most) sets.push_back(EventSetData::LoadEventSet(set));
    return sets;
}

static bool IsOver(const EventSetData& set) { return set.m_Status == eEventSetStatus::EXPIRED; }

/// Whether a set can have become this one: it keeps its times and maps, and what was won until its end.
static bool IsSame(const EventSetData& before, const EventSetData& now)
{
    return before.m_StartTimeStamp == now.m_StartTimeStamp && before.m_EndTimeStamp == now.m_EndTimeStamp &&
           before.m_Status <= now.m_Status &&
           std::ranges::equal(before.m_BattleGroupList, now.m_BattleGroupList, {}, &BattleGroupData::m_mapIndex,
                              &BattleGroupData::m_mapIndex) &&
           (!IsOver(before) ||
            (before.Scoring.UserPointsContribution == now.Scoring.UserPointsContribution &&
             std::ranges::equal(before.m_BattleGroupList, now.m_BattleGroupList, {},
                                &BattleGroupData::PercentageCompletion, &BattleGroupData::PercentageCompletion)));
}

/// Whether a set lasts about as long as the tables say. Games may have newer ones.
static bool LastsAsLong(const EventSetData& set)
{
    const int64_t usual = minute * GameVariables::Instance().m_AllianceBGConstants.EventSetDurationInMinutes;
    return set.m_EndTimeStamp - set.m_StartTimeStamp <= generous * usual;
}

static bool HasJustBegun(const EventSetData& set)
{
    constexpr int64_t aMoment = 600;
    return !IsOver(set) && std::abs(set.m_StartTimeStamp - Now()) < aMoment && LastsAsLong(set);
}

/// Whether the sets can have gone on in this way: known ones end when their time is up, and new ones have just begun.
static bool GoOn(Documents& documents, const std::vector<EventSetData>& before, const std::vector<EventSetData>& now,
                 bool mayBegin)
{
    if (now.size() < before.size()) return false;
    for (size_t i = 0; i < now.size(); ++i) {
        const EventSetData& set = now[i];
        if (IsOver(set) && set.m_EndTimeStamp > Now() + apart) return false;
        if (i < before.size()) {
            if (!IsSame(before[i], set)) return false;
            continue;
        }
        // servers that were restored from a copy have forgotten the sets since then, which games tell them at once
        const int64_t told = Leagues::ToldBy(documents, set.m_StartTimeStamp);
        const bool isForgotten = told > set.m_StartTimeStamp && Now() <= told && LastsAsLong(set);
        if (!isForgotten && !(mayBegin && HasJustBegun(set))) return false;
    }
    return true;
}

std::map<std::string, double> EventTexts::PriceOf(Documents& documents, const Json& kept, const Json& sent)
{
    std::map<std::string, double> price;
    for (const Json& entry : sent.AllItems()) {
        const std::string& key = entry["key"].Text();
        if (!key.ends_with(':') || !HasSets(documents, key.substr(0, key.size() - 1))) continue;
        const std::vector<EventSetData> before = SetsIn(kept[key]["value"].Text()), now = SetsIn(entry["value"].Text());
        if (now.size() != before.size() + 1) continue;
        for (const auto& [currency, amount] : now.back().GetCosting())
            price[AllianceWallet::GetCurrencyString(currency)] += static_cast<double>(generous * amount);
    }
    return price;
}

/// Returns the event's maps; null if the servers don't have them.
static std::shared_ptr<BattleGroupEpisodeData> MapsOf(Documents& documents, const std::string& league)
{
    const std::string name = Leagues::SettingsOf(documents, league)["missionData"].Text();
    return name.empty() ? nullptr : BattleGroupEpisodeData::LoadFromFile(name);
}

/// Whether each set after the first `known` ones has maps of its event. Games couldn't read the sets any more
/// otherwise.
static bool HaveMaps(Documents& documents, const std::string& league, const std::vector<EventSetData>& sets,
                     size_t known)
{
    const std::shared_ptr<EpisodeData> maps = sets.size() > known ? MapsOf(documents, league) : nullptr;
    const auto isThere = [&](const BattleGroupData& group) { return maps->IsDifficultyValid(group.m_mapIndex); };
    return !maps || std::ranges::all_of(sets.begin() + static_cast<ptrdiff_t>(known), sets.end(), [&](const auto& set) {
        return std::ranges::all_of(set.m_BattleGroupList, isThere);
    });
}

/// Returns the sets that end with this request, by the names of their rewards ("LongNightx7^2").
static std::set<std::string> EndingIn(Documents& documents, const Json& kept, const Json& sent)
{
    std::set<std::string> ending;
    for (const Json& entry : sent.AllItems()) {
        const std::string& key = entry["key"].Text();
        const std::string league = key.substr(0, key.size() - std::min<size_t>(key.size(), 1));
        if (!key.ends_with(':') || !HasSets(documents, league)) continue;
        const std::vector<EventSetData> before = SetsIn(kept[key]["value"].Text()), now = SetsIn(entry["value"].Text());
        for (size_t i = 0; i < now.size(); ++i)
            if (IsOver(now[i]) && !(i < before.size() && IsOver(before[i])))
                ending.insert(league + "^" + std::to_string(i));
    }
    return ending;
}

/// Whether all boosts in the list were there before, or are among the alliance's rewards.
static bool WereWon(const Json& kept, const std::string& boosts)
{
    std::set<std::string> known;
    for (const AllianceBoostItem& boost :
         AllianceBoostItem::LoadList(kept[AllianceBoostItem::sharedKey]["value"].Text()))
        known.insert(boost.m_ID);
    return std::ranges::all_of(AllianceBoostItem::LoadList(boosts), [&](const AllianceBoostItem& boost) {
        return known.contains(boost.m_ID) || kept.Has(ClanRewardKey::Of(boost.m_ID));
    });
}

// --- The members' results in a set

namespace {

constexpr size_t nowhere = std::string::npos; // number of a set or group that can't exist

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
    if (parts.size() <= before) return {};
    const auto numberIn = [](const std::string& text) {
        const std::optional<int> number = Text::ToInt(text);
        return number && *number >= 0 && std::to_string(*number) == text ? static_cast<size_t>(*number) : nowhere;
    };
    PlaceInSet place{.league = parts[0], .set = numberIn(parts[1]), .group = numberIn(parts[2])};
    const std::string last = Text::Join(std::vector(parts.begin() + before, parts.end()), ":");
    if (last.starts_with('_'))
        place.member = last.substr(1);
    else if (place.node = numberIn(last); place.node == nowhere)
        place.set = nowhere;
    return place;
}

/// Whether servers that were restored from a copy may have forgotten something that has begun in the last `minutes`,
/// such as a set, and still goes on.
static bool MayHaveForgotten(Documents& documents, int64_t minutes)
{
    const int64_t before = Now() - minute * minutes;
    return Leagues::ToldBy(documents, before) > before;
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
/// lock, and bring no more points than the node has.
static void DropImpossible(const Call& call, const std::string& key, const PlaceInSet& place, const EventSetData& set,
                           const BattleGroupNodeData& known, BattleGroupNodeData& told)
{
    constexpr int64_t longestLock = 15; // minutes
    const auto hasMore = [&](const PlayerContribution_BG& result) {
        const PlayerContribution_BG* before = known.ResultOf(result.userName);
        return result.score > (before ? before->score : 0);
    };
    const bool isWon = told.IsCompleted() && !known.IsCompleted();
    if (!isWon && std::ranges::none_of(told.userContributionList, hasMore)) return;
    const std::optional<int> most = MostPointsAt(call.documents, place, set);
    Json& membership = Member(Member(ToChange(call.documents, call.group), "members"), IdOf(call.player));
    const bool isPossible =
        most && (*most == 0 || NodeFights::CanBeOver(membership, key, MayHaveForgotten(call.documents, longestLock)));
    if (!isPossible) return told.userContributionList.clear();
    if (*most > 0) NodeFights::End(membership, key);
    told.Limit(*most);
}

/// Returns a node's text with the result that a member has told. Only the member who holds the node's lock can be shown
/// there, and for no longer than the lock lasts.
static std::string NodeAfter(const Call& call, const std::string& key, const PlaceInSet& place, const EventSetData& set,
                             const std::string& before, const std::string& sent)
{
    const std::vector<std::string> names = Players::UserNamesOf(call.player);
    const auto isOwn = [&](const std::string& name) { return std::ranges::count(names, name) > 0; };
    BattleGroupNodeData node = BattleGroupNodeData::LoadNodeData(before);
    BattleGroupNodeData told = BattleGroupNodeData::LoadNodeData(sent);
    std::erase_if(told.userContributionList, [&](const auto& result) { return !isOwn(result.userName); });
    DropImpossible(call, key, place, set, node, told);
    if (told.userContributionList.empty() && told.IsCompleted()) told.Status = eStatus::ACTIVE;
    const Json& lock = call.group["locks"][key];
    const bool mayEnter = lock["by"].Text() == IdOf(call.player) && Now() <= set.m_EndTimeStamp + apart;
    const bool leaves = told.activeUserName.empty() && isOwn(node.activeUserName);
    if (isOwn(told.activeUserName) && mayEnter)
        told.activeUserEndTime = std::min(told.activeUserEndTime, lock["end"].Int64() + apart);
    else if (!leaves)
        told.UpdateActiveuserDetails(node.activeUserName, node.activeUserStartTime, node.activeUserEndTime);
    node.Merge(told);
    return node.PackNodeData();
}

/// Returns a text about a set's group after a member has sent another one. Only members who belonged to the alliance
/// when the set began can join a group, and only one; only those who have joined it write about its nodes.
static std::string InSetAfter(const Call& call, const Json& kept, const std::string& key, const PlaceInSet& place,
                              const EventSetData& set, const std::string& sent)
{
    const std::string before = kept[key]["value"].Text();
    if (IsOver(set)) return sent.empty() ? sent : before;
    const std::vector<std::string> names = Players::UserNamesOf(call.player);
    const auto hasJoined = [&](size_t group) {
        return std::ranges::any_of(names, [&](const auto& name) { return kept.Has(KeyOfMember(place, group, name)); });
    };
    if (sent.empty() || place.group >= set.m_BattleGroupList.size()) return before;
    if (place.member.empty()) return hasJoined(place.group) ? NodeAfter(call, key, place, set, before, sent) : before;
    if (std::ranges::count(names, place.member) == 0) return before;
    bool isInAny = false;
    for (size_t group = 0; group < set.m_BattleGroupList.size(); ++group) isInAny |= hasJoined(group);
    const bool cameInTime = call.group["members"][IdOf(call.player)]["since"].Int64() < set.m_StartTimeStamp;
    return !before.empty() || (cameInTime && !isInAny) ? sent : before;
}

// --- Opponents whom all members wear down together

/// Returns the number under which such an opponent is stored; absent for other texts.
static std::optional<int> OpponentOf(const std::string& key)
{
    constexpr int most = 100; // nodes of a map
    const std::optional<int> node = Text::ToInt(key);
    return node && *node >= 0 && *node < most && std::to_string(*node) == key ? node : std::nullopt;
}

/// Returns the shared text about these opponents, "8~7~{"3": "3;0;120;...", ...}", after a member has sent another one.
/// Only members can have helped, whoever has helped stays in the list, and an opponent is beaten by somebody.
static std::string OpponentsAfter(const Call& call, const std::string& before, const std::string& sent)
{
    constexpr std::string_view begin = "~{";
    constexpr size_t longestHead = 16;
    const auto opponentsIn = [&](const std::string& text) {
        const size_t place = text.find(begin);
        return place < longestHead ? Json::Parse(text.substr(place + 1)).ValueOr(Json()) : Json();
    };
    const Json told = opponentsIn(sent);
    if (!told.IsObject()) return before;
    std::set<std::string> members;
    for (const auto& [id, membership] : call.group["members"].AllMembers())
        if (const Json* member = Players::Read(call.documents, id))
            for (const std::string& name : Players::UserNamesOf(*member)) members.insert(name);
    Json all = opponentsIn(before);
    if (!all.IsObject()) all = Json::Object();
    for (const auto& [key, text] : told.AllMembers()) {
        const std::optional<int> node = OpponentOf(key);
        if (!node) continue;
        CooperativeTarget opponent{.FightIndex = *node}, news;
        (void)opponent.LoadCommonData(all[key].Text());
        (void)news.LoadCommonData(text.Text());
        for (const PlayerContribution& helper : news.playerList)
            if (members.contains(helper.userName)) (void)opponent.UpdatePlayerList(helper);
        const bool isBeaten = std::ranges::any_of(opponent.playerList, &PlayerContribution::bUGEDefeated);
        if (!news.IsCompleted() || isBeaten) opponent.Status = std::max(opponent.Status, news.Status);
        all.Set(key, opponent.PackCommonData());
    }
    return sent.substr(0, sent.find(begin) + 1) + all.Write();
}

// --- All texts

/// Returns the list of boosts after a member has sent another one: those that run stay as they are.
static std::string BoostsAfter(const std::string& before, const std::string& sent)
{
    std::vector<AllianceBoostItem> boosts = AllianceBoostItem::LoadList(before);
    for (const AllianceBoostItem& boost : AllianceBoostItem::LoadList(sent))
        if (std::ranges::count(boosts, boost.m_ID, &AllianceBoostItem::m_ID) == 0) boosts.push_back(boost);
    return AllianceBoostItem::PackList(boosts);
}

std::optional<std::string> EventTexts::TextAfter(const Call& call, const Json& kept, const std::string& key,
                                                 const std::string& sent)
{
    if (key == AllianceBoostItem::sharedKey) return BoostsAfter(kept[key]["value"].Text(), sent);
    if (key.ends_with(':') && !sent.empty() && IsOfKind(call.documents, key.substr(0, key.size() - 1), "COOP"))
        return OpponentsAfter(call, kept[key]["value"].Text(), sent);
    const std::optional<PlaceInSet> place = PlaceOf(key);
    if (!place || !HasSets(call.documents, place->league)) return {};
    const std::vector<EventSetData> sets = SetsIn(kept[place->league + ":"]["value"].Text());
    if (place->set < sets.size()) return InSetAfter(call, kept, key, *place, sets[place->set], sent);
    const int64_t longestSet = GameVariables::Instance().m_AllianceBGConstants.EventSetDurationInMinutes;
    return place->set != nowhere && MayHaveForgotten(call.documents, longestSet) ? sent : std::string();
}

bool EventTexts::ArePossible(Documents& documents, const Json& kept, const Json& sent, bool mayBegin)
{
    const std::set<std::string> ending = EndingIn(documents, kept, sent);
    return std::ranges::all_of(sent.AllItems(), [&](const Json& entry) {
        const std::string &key = entry["key"].Text(), &text = entry["value"].Text();
        if (text.empty() || kept[key]["value"].Text() == text) return true;
        if (key == AllianceBoostItem::sharedKey) return WereWon(kept, text);
        if (const std::string league = key.substr(0, key.size() - 1);
            key.ends_with(':') && HasSets(documents, league)) {
            const std::vector<EventSetData> before = SetsIn(kept[key]["value"].Text()), now = SetsIn(text);
            return GoOn(documents, before, now, mayBegin) && HaveMaps(documents, league, now, before.size());
        }
        if (!key.starts_with(ClanRewardKey::prefix)) return true;
        const std::string reward = key.substr(std::string_view(ClanRewardKey::prefix).size());
        return !HasSets(documents, reward.substr(0, reward.find('^'))) || ending.contains(reward);
    });
}

}
