// What the members of clans share: money, texts, scores and a feed.
#include "backend/ScoreNames.h"
#include "backend/clans/ClanRewardKey.h"
#include "engine/data/Text.h"
#include "player/rewards/AllianceBoostItem.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Saves.h"
#include "server/boards/Leagues.h"
#include "server/clans/DefenderTexts.h"
#include "server/clans/EventTexts.h"
#include "server/clans/Groups.h"
#include "server/items/Wallets.h"
#include "server/wars/Sides.h"
#include "social/alliance/AllianceWallet.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

namespace Servers {

// --- Saved texts and scores

/// Returns the texts that the clan's members share. Requests name a collection of texts, but there is only this one.
static const Json& TextsOf(const Call& call)
{
    return ReadPartOf(call.documents, call.group, "states")[Groups::keptTexts];
}

static bool IsMember(const Call& call)
{
    return Players::IsTheirs(call.player, call.device) && Groups::IsIn(call.group, call.player);
}

/// Returns how many bytes the member's texts take up.
static size_t WrittenBy(const Call& call)
{
    size_t size = 0;
    for (const auto& [key, text] : TextsOf(call).AllMembers())
        if (text["by"].Text() == IdOf(call.player))
            size += std::max(key.size() + text["value"].Write().size(), Limits::roomOfKey);
    return size;
}

/// Whether an event's data can be deleted: a month after its end, and once all participants have been back.
static bool IsForgotten(Documents& documents, const Json& group, const std::string& league)
{
    constexpr int64_t longestGame = 7 * 86400;
    const Json event = Leagues::Find(documents, league);
    const bool isMeant = event["configs"]["custom"][0]["mode"].Text() == "ALLIANCE_EVENT";
    if (!isMeant || Leagues::EndOf(event) + Leagues::askedFor > Now()) return false;
    return std::ranges::none_of(group["members"].AllMembers(), [&](const auto& member) {
        const Json* who = Players::Read(documents, member.first);
        const auto visit = who && !Players::IsMadeUp(*who) ? Players::LastVisit(documents, *who) : std::nullopt;
        const int64_t lastVisit = visit.value_or(Now());
        return lastVisit + longestGame > event["first"].Int64() && lastVisit < Leagues::EndOf(event);
    });
}

/// Deletes all texts about old events. For the event LongNightx7, these are the texts with keys like "LongNightx7:"
/// (its state), "LongNightx7:0:2:1" (a fight) and "PERFRWD::LongNightx7^0" (a reward).
static void DropForgotten(Documents& documents, const Json& group)
{
    constexpr std::string_view reward = ClanRewardKey::prefix;
    Json& texts = Member(PartOf(documents, group, "states"), Groups::keptTexts);
    std::map<std::string, bool> isForgotten; // for each league, whether its data can be deleted
    RemoveIf(texts, [&](const std::string& key, const auto&) {
        const size_t begin = key.starts_with(reward) ? reward.size() : 0;
        const std::string league = key.substr(begin, key.find_first_of(":^", begin) - begin);
        const auto [known, isNew] = isForgotten.try_emplace(league);
        if (isNew) known->second = IsForgotten(documents, group, league);
        return known->second;
    });
}

/// Whether a text belongs to all who play there, whoever has written it last: a set or a node of an event, or the
/// boosts that run.
static bool IsOfWholeAlliance(const std::string& key)
{
    return (Groups::IsOfEvents(key) && !Text::Contains(key, ":_") && !key.starts_with(ClanRewardKey::prefix)) ||
           key == AllianceBoostItem::sharedKey;
}

/// Deletes texts until there is room: each time the latest one of whoever has written the most, so that nobody can take
/// up the room of all others. Leaders' texts stay, what belongs to all, and the defenders in a war. Returns false and
/// deletes nothing if that isn't enough.
static bool MakeRoom(const Call& call)
{
    constexpr size_t enough = Limits::save * 9 / 10;
    struct Written
    {
        size_t size = 0;
        std::vector<std::pair<std::string, size_t>> texts = {}; // keys and sizes, the latest one last
    };
    std::map<std::string, Written> writers;
    size_t taken = 0;
    Json& texts = Member(PartOf(call.documents, call.group, "states"), Groups::keptTexts);
    for (const auto& [key, text] : texts.AllMembers()) {
        const size_t size = std::max(key.size() + text.Write().size(), Limits::roomOfKey);
        const std::string& by = text["by"].Text();
        taken += size;
        const auto team = Wars::TeamOf(key);
        const bool stays = Groups::IsOfLeader(call.group["members"][by]["role"].Text()) || IsOfWholeAlliance(key) ||
                           (team && Leagues::Runs(Leagues::Find(call.documents, team->first)));
        if (by.empty() || stays) continue;
        writers[by].size += size;
        writers[by].texts.emplace_back(key, size);
    }
    std::set<std::string> gone;
    while (taken > enough) {
        const auto most = std::ranges::max_element(writers, {}, [](const auto& each) { return each.second.size; });
        if (most == writers.end() || most->second.texts.empty()) return false;
        const auto [key, size] = most->second.texts.back();
        most->second.texts.pop_back();
        most->second.size -= size;
        taken -= size;
        gone.insert(key);
    }
    RemoveIf(texts, [&](const std::string& key, const auto&) { return gone.contains(key); });
    return !gone.empty();
}

/// Whether a sent text is the state of an event.
static bool IsOfEvent(const Json& entry) { return entry["key"].Text().ends_with(':'); }

/// Stores the texts that a member's game has sent, if the member may change all of them. If one of them is about an
/// event's state, many more texts about this event will follow. To make room for them, the texts about forgotten events
/// are deleted first.
static Json Keep(const Call& call)
{
    const Json sent = call.Parsed("states");
    const Result<Saves::Believed> after = SharedTexts::After(call, TextsOf(call), sent);
    if (!after) return Groups::Denied(after.Error());
    if (const char* why = DefenderTexts::WhyRefused(call, TextsOf(call), sent)) return Groups::Denied(why);
    DefenderTexts::DropFormer(call, sent);
    if (std::ranges::any_of(sent.AllItems(), IsOfEvent)) DropForgotten(call.documents, call.group);
    const size_t before = WrittenBy(call);
    const auto take = [&] { return Saves::Take(call, call.group, Groups::keptTexts, *after); };
    Json answer = take();
    if (IsRefused(answer) && MakeRoom(call)) answer = take();
    const bool isWithinShare = Groups::May(call.group, call.player, "update_attribs") ||
                               WrittenBy(call) <= std::max(before, Limits::sharedByOne);
    return isWithinShare ? answer : Refuse(-130004, "E_STORAGE_FULL", "The others need room, too.");
}

/// Whether the text under this key is the result of an event that is over. It is stored under the event's own name.
/// Players who aren't members may see it, too, since former members may have helped.
static bool IsResult(Documents& documents, const std::string& key)
{
    const Json league = key.ends_with(':') ? Leagues::Find(documents, key.substr(0, key.size() - 1)) : Json();
    return !league.IsNull() && Leagues::EndOf(league) <= Now();
}

/// Returns the texts for players who aren't members: defenders and progress in wars, and the results of events that are
/// over. Former members get all texts about events, and the time at which they left.
static Json ForOthers(const Call& call, const Json& player, const Json& states)
{
    const std::optional<int64_t> left =
        Players::IsTheirs(player, call.device) ? Groups::WhenLeft(call.documents, player, call.parts[0]) : std::nullopt;
    Json open = Json::Object();
    for (const auto& [key, state] : states.AllMembers())
        if (Wars::IsOfWar(key) || IsResult(call.documents, key) || (left && Groups::IsOfEvents(key)))
            open.Set(key, state);
    if (left) open.Set(ClanRewardKey::left, Json::Members{{"value", std::to_string(*left)}, {"time", TimeText(*left)}});
    return open;
}

static Json SetScores(Call& call)
{
    // Whether the request only asks for the scores, which games do by adding nothing to one of them.
    const bool isQuestion = std::ranges::all_of(call.fields, [](const auto& field) { return field.second == "+0"; });
    if (isQuestion) return Pick(call.group, {"profile_scores"});
    if (!IsMember(call)) return Groups::Denied("The player isn't in the clan.");
    const size_t ratings = std::erase_if(call.fields, [](const auto& field) {
        return field.first == ScoreNames::rating || field.first == ScoreNames::prestige;
    });
    Json& group = ToChange(call.documents, call.group);
    if (ratings > 0) Groups::ReckonRatings(call.documents, group);
    Json& scores = Member(group, "profile_scores");
    for (const auto& [name, change] : call.fields) {
        if (!name.starts_with('e')) return Groups::Denied("Only what its members win changes that.");
        ChangeNumber(scores, name, change);
    }
    if (AreTooMany(scores)) return Groups::Denied("It has too many scores.");
    return Pick(call.group, {"profile_scores"});
}

// --- The feed

/// Returns the clan's feed, the newest entry first: one page or, with a start time, all entries since then, so that the
/// game misses none.
static Json Activities(Call& call)
{
    Json activities = Json::List();
    for (const Json& entry : ReadPartOf(call.documents, call.group, "activities").AllItems()) {
        const Json* by = call.documents.Look("player", entry["by"].Text());
        if (!by || entry["time"].Int64() < call.Number("since")) continue;
        Json& activity = activities.Add(Json::Members{{"activity_id", entry["id"]}, {"activity_type", entry["type"]}});
        activity.Set("source", entry["type"].Text().starts_with("CLAN") ? "clan" : "user");
        activity.Set("extra_data", entry["data"]);
        activity.Set("creator", Players::Shown(*by)).Set("is_bot", Players::IsMadeUp(*by));
        activity.Set("creation_time", TimeText(entry["time"].Int64()));
    }
    return Reply({{"activities", call.Has("since") ? activities.AllItems() : Page(activities.AllItems(), call)}});
}

static Json PostActivity(Call& call)
{
    if (call["type"].empty() || call["extra_data"].size() > Limits::activity)
        return Groups::Denied("That is nothing that members tell.");
    const Json told = call.Parsed("extra_data");
    if (Groups::IsNews(call.documents, call.group, call.player, call["type"], told))
        Groups::PutActivity(call.documents, call.group, call.player, call["type"], told);
    return Json::Object();
}

// --- Operations

/// Returns how many currencies in the treasury are unknown to games. Only these are limited.
static size_t UnknownCurrencies(const Json& group)
{
    return static_cast<size_t>(std::ranges::count_if(group["currencies"].AllMembers(), [](const Json::Member& money) {
        return !AllianceWallet::LimitOf(money.first);
    }));
}

void ServeGroups(Operations& on)
{
    const std::string path = "groups/clan/*";
    const auto walletOf = [](const Call& call) {
        return Reply({{"currencies", Groups::MoneyFor(call.group, call.player)}});
    };
    on.ForMember("GET wallet/" + path, "", [=](Call& call) { return Reply({{"wallet", walletOf(call)}}); });
    // Stores the texts that belong to a payment. They are stored together with the payment, or not at all. Guests of a
    // made-up alliance only pay the price of an event's next round, whose text comes with the payment.
    const auto keep = [](Call& call) {
        auto price = EventTexts::PriceOf(call.documents, TextsOf(call), call.Parsed("states"));
        const auto isTooMuch = [&](const HttpRequest::Field& field) {
            return IsMoney(field.first) && Call::AmountIn(field.second) > price[field.first];
        };
        if (call.group["isMadeUp"].Bool() && std::ranges::any_of(call.fields, isTooMuch))
            return Groups::Denied("Nothing is bought with that.");
        if (!call.Has("states")) return Json();
        Json answer = Keep(call);
        return IsRefused(answer) ? answer : Json();
    };
    const auto change = [=](Call& call, char sign) {
        Json wallet = walletOf(call);
        Json refused = ChangeMoney(call, wallet, sign);
        const size_t before = UnknownCurrencies(call.group);
        if (refused.IsNull()) refused = ChangeMoney(call, ToChange(call.documents, call.group), sign);
        if (UnknownCurrencies(call.group) > std::max(before, Limits::treasury))
            return Refuse(-20002, "E_WALLET_FULL", "It has too many currencies.");
        return refused.IsNull() ? Reply({{"updated_wallet", walletOf(call)}}) : refused;
    };
    // Every member may put money in; only those who may start events can take it out.
    on.ForMember({"POST wallet/" + path + "/credit", Money()}, "", [=](Call& call) { return change(call, '+'); });
    on.ForMember({"POST wallet/" + path + "/debit", Money(), Saves::Texts()}, "initiate_event", [=](Call& call) {
        Json refused = keep(call);
        return refused.IsNull() ? change(call, '-') : refused;
    });

    const auto tellStates = [](Call& call, const Json& states) {
        Json reply = Saves::Reply(call, states, call.parts[1]);
        return reply["states"].Count() > 0 ? reply : Saves::Reply(call, Json::Object(), call.parts[1]);
    };
    on.AboutGroup(
        {"GET storage/" + path + "/*", Saves::Keys()},
        [=](Call& call) {
            const Json& all = TextsOf(call);
            return tellStates(call, IsMember(call) ? all : ForOthers(call, call.player, all));
        },
        [=](Call& call) {
            const Json* player = Players::Named(call);
            const Json& left = Groups::LeftBy(call.documents, call.parts[0]);
            return tellStates(call, ForOthers(call, player ? *player : Call::nobody, left));
        });
    on.ForMember({"POST storage/" + path + "/*", Saves::Texts()}, "", Keep);

    on.AboutGroup("GET scores/" + path + "/user/*/*", [](Call& call) { return Pick(call.group, {"profile_scores"}); });
    on.AboutGroup({"POST scores/" + path + "/user/*/*/set", Amount("*", -Call::mostNumber, Call::mostNumber).Times(40)},
                  Who::IsChecked, SetScores);

    on.ForMember({"GET " + path + "/activities", Pages(), Number("since", 0, Call::mostNumber)}, "", Activities);
    // All other activities are told by the servers, which know who has done them.
    std::vector<const char*> told = {"CLAN_CUSTOM_MSG", "CLAN_EVENT_START", "CLAN_EVENT_END", "CLAN_INFO_UPDATED"};
    if (on.IsForDevelopment()) told.push_back("GIFT_RECEIVED"); // At rest: a screen on which members ask for items
    on.ForMember({"POST " + path + "/activities", OneOf("type", told), Data("extra_data", 100, 8)}, "", PostActivity);
    if (!on.IsForDevelopment()) return;
    // At rest: code that needs the keys without their texts, and a message of the leader's to all members.
    on.ForMember("GET storage/" + path + "/*/keys", "", [](Call& call) {
        const Json& states = TextsOf(call);
        return Reply({{"version", call.parts[1]}, {"keys", KeysOf(states)}});
    });
    on.ForMember({"POST " + path + "/msg/post", Player("sender:"), Data("msg", 100, 8)}, "update_group_message",
                 [](Call& call) {
                     if (call["msg"].size() > Limits::activity) return Groups::Denied("That is too long.");
                     Groups::PutActivity(call.documents, call.group, call.player, "CLAN_MSG", call.Parsed("msg"));
                     return Json::Object();
                 });
}

}
