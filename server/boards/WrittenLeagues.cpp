#include "server/boards/WrittenLeagues.h"

#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "modes/events/EventDefinition.h"
#include "server/boards/Leagues.h"
#include "server/data/WrittenFiles.h"
#include "social/war/AllianceWarProgressionData.h"

#include <set>

namespace Servers {

static bool IsKnown(const Json& prize)
{
    const std::optional<RewardItem> item = RwdData::ParseReward(prize);
    return item && item->m_ItemCategory != eItemCategory::NONE &&
           (item->m_subType1 >= 0 || prize["subType1"].Text().empty());
}

/// Returns the first reward that doesn't exist, as it was written; empty if all exist.
static std::string UnknownPrize(const Json& rewards)
{
    for (const auto& [kind, list] : rewards.AllMembers())
        for (const Json& reward : list.AllItems())
            for (const Json& prize : reward["rwds"].AllItems())
                if (!IsKnown(prize)) return prize.Write();
    return {};
}

/// Returns the first phase that a war lacks; empty if it has all.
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
    if (league["first"].Int64() <= 0 || Leagues::EndOf(league) <= league["first"].Int64())
        return "never runs: \"first\" says when it begins, in seconds since 1970, and \"lastsHours\" how long it is";
    if (const std::string phase = MissingPhase(league); !phase.empty())
        return "is no war that games can play: its \"phases\" lack \"" + phase + "\"";
    QV_League read;
    read.customConfigs = league["configs"]["custom"].AllItems();
    read.rewardConfigs = league["configs"]["rewards"].AllItems();
    EventDefinition event;
    if (const Result<void> known = event.Read(read); !known) return "can't be read by games: " + known.Error();
    if (event.mode == eGameMode::NONE) return "has no \"mode\" that games know";
    for (const Json& rewards : read.rewardConfigs)
        if (const std::string prize = UnknownPrize(rewards); !prize.empty()) return "gives what there isn't, " + prize;
    return {};
}

void TellOfSlips(const std::string& path, const Json& leagues)
{
    std::set<std::string> ids;
    for (const Json& league : leagues.AllItems()) {
        const std::string& id = league["id"].Text();
        if (const std::string problem = id.empty() ? "has no \"id\"" : ProblemOf(league); !problem.empty())
            TellWhoeverWrote(path, Text::Format("has a league that makes no sense: \"{0}\" {1}", id, problem));
        // Games store a player's progress by the league's id, so that it must be unique.
        if (!ids.insert(id).second)
            TellWhoeverWrote(path, "has \"" + id + "\" twice: each needs an id of its own, though one is over");
    }
}

}
