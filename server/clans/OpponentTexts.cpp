#include "server/clans/OpponentTexts.h"

#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "server/boards/Leagues.h"
#include "server/boards/Winnings.h"
#include "server/clans/EventTexts.h"
#include "social/events/CooperativeTargets.h"
#include "social/events/NodeHealth.h"

#include <algorithm>
#include <map>

namespace Servers {

static std::string EventOf(const TextChange& change) { return change.key.substr(0, change.key.size() - 1); }

bool OpponentTexts::Are(const TextChange& change)
{
    return change.key.ends_with(':') && EventTexts::IsOfKind(change.call.documents, EventOf(change), "COOP");
}

/// Returns the number of the node under which such an opponent is stored; absent for other texts.
static std::optional<int> OpponentOf(const std::string& key)
{
    constexpr int most = 100; // nodes of a map
    const std::optional<int> node = Text::ToInt(key);
    return node && *node >= 0 && *node < most && std::to_string(*node) == key ? node : std::nullopt;
}

/// Reads the opponents from a text such as "8~7~{"3": "3;0;120;...", ...}".
static Json OpponentsIn(const std::string& text)
{
    const size_t begin = text.find("~{");
    const Json all = begin == std::string::npos ? Json() : Json::Parse(text.substr(begin + 1)).ValueOr(Json());
    return all.IsObject() ? all : Json::Object();
}

/// Returns the event's map; null if the servers don't know how strong its opponents are.
static std::shared_ptr<EpisodeData> MapWithOpponents(const TextChange& change)
{
    const Json settings = Leagues::SettingsOf(change.call.documents, EventOf(change));
    const std::string& name = settings["missionData"].Text();
    // in some events, the opponents grow stronger for each player
    if (name.empty() || settings["extra"].Has("EnableDifficultyScaling")) return nullptr;
    const std::shared_ptr<EpisodeData> map = EpisodeData::LoadFromFile(name);
    return map && map->IsDifficultyValid(0) ? map : nullptr;
}

/// Returns the members' homes, by all names that they have had.
static std::map<std::string, double> HomesOf(const Call& call)
{
    std::map<std::string, double> homes;
    for (const auto& [id, membership] : call.group["members"].AllMembers())
        if (const Json* member = Players::Read(call.documents, id))
            for (const std::string& name : Players::UserNamesOf(*member)) homes[name] = Players::HomeOf(*member);
    return homes;
}

/// Keeps some places in the list of helpers free, since games have room for fifty: those who have left the alliance go
/// first, then those who share a home with most others, and of them whoever has done least.
static void KeepPlaces(CooperativeTarget& opponent, const std::map<std::string, double>& homes)
{
    constexpr size_t enough = 40;
    std::vector<PlayerContribution>& helpers = opponent.playerList;
    while (helpers.size() > enough) {
        std::map<double, size_t> count;
        for (const PlayerContribution& helper : helpers)
            if (const auto home = homes.find(helper.userName); home != homes.end()) ++count[home->second];
        const auto crowdOf = [&](const PlayerContribution& helper) {
            const auto home = homes.find(helper.userName);
            return home == homes.end() ? enough + 1 : count[home->second];
        };
        const auto last = std::ranges::max_element(
            helpers, {}, [&](const PlayerContribution& helper) { return std::pair(crowdOf(helper), -helper.score); });
        if (crowdOf(*last) == 1) return; // each has a home of their own
        helpers.erase(last);
    }
}

/// Only members can have helped, and only after they have been there for as long as a fight lasts. Whoever has helped
/// stays in the list.
std::string OpponentTexts::After(const TextChange& change)
{
    constexpr double nearly = 0.9; // part of the health that must be gone, since games round, or have other tables
    constexpr int64_t aWhile = 60; // minutes
    const Call& call = change.call;
    const Json told = OpponentsIn(change.text);
    if (told.Count() == 0) return change.Before();
    const std::map<std::string, double> homes = HomesOf(call);
    const std::shared_ptr<EpisodeData> map = MapWithOpponents(change);
    const bool isForgotten = EventTexts::MayBeForgotten(call.documents, aWhile);
    const auto when = Leagues::When(call.documents, EventOf(change));
    const int64_t since =
        std::max(call.group["members"][IdOf(call.player)]["since"].Int64(), when ? when->begins : int64_t{0});
    double fights = Winnings::FightsIn(since) - 1.0; // for which the member has had time
    Json all = OpponentsIn(change.Before());
    for (const auto& [key, text] : told.AllMembers()) {
        const std::optional<int> node = OpponentOf(key);
        if (!node) continue;
        CooperativeTarget opponent{.FightIndex = *node}, news;
        (void)opponent.LoadCommonData(all[key].Text());
        (void)news.LoadCommonData(text.Text());
        const int health = map ? NodeHealth::FullHealth(*map->GetDifficulty(0), *node) : 0;
        for (PlayerContribution& helper : news.playerList) {
            // others tell of themselves, unless the servers have lost that
            const bool isPossible =
                change.IsOwnName(helper.userName) ? --fights >= 0.0 : isForgotten && homes.contains(helper.userName);
            if (map) helper.score = std::min(helper.score, health);
            if (isPossible) (void)opponent.UpdatePlayerList(helper);
        }
        KeepPlaces(opponent, homes);
        const bool isBeaten = std::ranges::any_of(opponent.playerList, &PlayerContribution::bUGEDefeated) &&
                              opponent.Score() >= nearly * health;
        if (isBeaten)
            opponent.Status = CooperativeTarget::eStatus::completed;
        else if (!opponent.playerList.empty())
            opponent.Status = std::max(opponent.Status, CooperativeTarget::eStatus::started);
        all.Set(key, opponent.PackCommonData());
    }
    return EventTexts::BeginOf(call.documents, EventOf(change)) + all.Write();
}

}
