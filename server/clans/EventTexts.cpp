#include "server/clans/EventTexts.h"

#include "backend/clans/ClanRewardKey.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "player/rewards/AllianceBoostItem.h"
#include "server/boards/Leagues.h"
#include "social/events/EventSetData.h"

#include <algorithm>
#include <set>

namespace Servers {

// how many times as long or as dear as in the tables a set may be, since games may have newer tables
static constexpr int64_t generous = 4;
static constexpr int64_t apart =
    60; // seconds by which the clocks of players' devices may differ from that of the servers

/// Whether the alliance plays this league in sets. Their text has the key "LongNightx7:".
static bool HasSets(Documents& documents, const std::string& league)
{
    return Leagues::Find(documents, league)["configs"]["custom"][0]["subMode"].Text() == "EVENT_SET";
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
    constexpr int64_t minute = 60;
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

bool EventTexts::ArePossible(Documents& documents, const Json& kept, const Json& sent, bool mayBegin)
{
    const std::set<std::string> ending = EndingIn(documents, kept, sent);
    return std::ranges::all_of(sent.AllItems(), [&](const Json& entry) {
        const std::string &key = entry["key"].Text(), &text = entry["value"].Text();
        if (text.empty() || kept[key]["value"].Text() == text) return true;
        if (key == AllianceBoostItem::sharedKey) return WereWon(kept, text);
        if (key.ends_with(':') && HasSets(documents, key.substr(0, key.size() - 1)))
            return GoOn(documents, SetsIn(kept[key]["value"].Text()), SetsIn(text), mayBegin);
        if (!key.starts_with(ClanRewardKey::prefix)) return true;
        const std::string reward = key.substr(std::string_view(ClanRewardKey::prefix).size());
        return !HasSets(documents, reward.substr(0, reward.find('^'))) || ending.contains(reward);
    });
}

}
