#include "server/boards/WrittenLeagues.h"

#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "modes/events/EventDefinition.h"
#include "server/boards/Leagues.h"
#include "server/data/WrittenFiles.h"
#include "social/war/AllianceWarProgressionData.h"

#include <set>

namespace Servers {

/// Returns what is wrong with an item of a reward; empty if it is valid.
static std::string ProblemOfPrize(const Json& prize)
{
    const std::optional<RewardItem> item = RwdData::ParseReward(prize);
    if (!item || item->m_ItemCategory == eItemCategory::NONE ||
        (item->m_subType1 < 0 && !prize["subType1"].Text().empty()))
        return "gives what there isn't, " + prize.Write();
    return item->m_quantity > 0 ? "" : "gives nothing, since \"qty\" says how many: " + prize.Write();
}

/// Returns what is wrong with the first reward that players wouldn't get; empty if all are valid.
static std::string ProblemOfPrizes(const Json& rewards)
{
    for (const auto& [kind, list] : rewards.AllMembers())
        for (const Json& reward : list.AllItems())
            for (const Json& prize : reward["rwds"].AllItems())
                if (std::string problem = ProblemOfPrize(prize); !problem.empty()) return problem;
    return {};
}

/// Returns the first phase that a war's entry lacks; empty if it has all phases.
static std::string MissingPhase(const Json& league)
{
    const bool isWar = league.Has("phases") || league["configs"]["custom"][0]["mode"].Text() == "ALLIANCE_WAR";
    for (const char* phase : AllianceWarProgressionData::phases)
        if (isWar && !league["phases"].Has(phase)) return phase;
    return {};
}

/// Returns what is wrong with a league; empty if it is valid.
static std::string ProblemOf(const Json& league)
{
    if (league["cancelled"].Bool()) return {};
    const int64_t first = league["first"].Int64();
    if (first <= 0 || IsInMilliseconds(first) || Leagues::EndOf(league) <= first)
        return "never runs: \"first\" says when it begins, in seconds since 1970, and \"lastsHours\" how long it is";
    if (const std::string phase = MissingPhase(league); !phase.empty())
        return "is no war that games can play: its \"phases\" lack \"" + phase + "\"";
    QV_League read;
    read.customConfigs = league["configs"]["custom"].AllItems();
    read.rewardConfigs = league["configs"]["rewards"].AllItems();
    EventDefinition event;
    if (const Result<void> known = event.Read(read); !known) return "can't be read by games: " + known.Error();
    if (event.mode == eGameMode::NONE) return "has no \"mode\" that games know";
    if (league["configs"]["leaderboards"].Count() == 0) return "is never shown: it has no \"leaderboards\"";
    for (const Json& rewards : read.rewardConfigs)
        if (std::string problem = ProblemOfPrizes(rewards); !problem.empty()) return problem;
    return {};
}

void TellOfSlips(const std::string& path, const Json& leagues)
{
    std::set<std::string> ids;
    for (const Json& league : leagues.AllItems()) {
        const std::string& id = league["id"].Text();
        if (const std::string problem = id.empty() ? "has no \"id\"" : ProblemOf(league); !problem.empty())
            TellAuthor(path, Text::Format("has a league that makes no sense: \"{0}\" {1}", id, problem));
        // Reports an id that is used twice, since games store a player's progress by the league's id.
        if (!ids.insert(id).second)
            TellAuthor(path, "has \"" + id + "\" twice: each needs an id of its own, though one is over");
    }
}

}
