#include "server/wars/Sides.h"

#include "backend/ScoreNames.h"
#include "engine/data/Text.h"
#include "modes/story/NodeStatsData.h"
#include "modes/story/eStatus.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"

#include <algorithm>

namespace Servers::Wars {

int64_t EndOf(const Json& league, const char* phase) { return league["configs"]["extras"][0][phase].Int64(); }

static constexpr const char *war = "war", *warSide = "war side";

static constexpr const char* fighter = "fighter"; // key of each player who has fought for the alliance
static std::string FighterIn(const std::string& league, const std::string& player) { return league + " " + player; }
static std::string IdOfSide(const std::string& league, const std::string& clan) { return league + " " + clan; }

Documents::Keys KeysOfSide(const Json& side)
{
    const std::string& league = side[ofWar].Text();
    Documents::Keys keys{{ofWar, league}};
    const bool hasRival = !side["rival"].Text().empty();
    if (!hasRival && side["status"].Int() == 1) keys.push_back({RatingsIn(league), side["rating"].Double()});
    if (hasRival && !side.Has(hasBegun)) keys.push_back({beforeBattle, league});
    if (hasRival && !side.Has(isSettled)) {
        keys.push_back({beforeEnd, league});
        if (side["isMadeUp"].Bool()) keys.push_back({ofMadeUp, league});
    }
    for (const auto& [player, isOne] : side["fighters"].AllMembers())
        keys.push_back({fighter, FighterIn(league, player)});
    return keys;
}

/// Earlier versions kept all sides in the war's own document. Gives each a document of its own.
static void TakeApart(Documents& documents, const std::string& league, Json& record)
{
    if (!record.Has("clans")) return;
    const Json clans = record["clans"], late = record["late"];
    for (const char* part : {"clans", "late"}) record.Remove(part);
    int phase = record["isPaired"].Bool() ? 1 : 0;
    for (const auto& [id, known] : clans.AllMembers()) {
        Json& side = documents.Make(warSide, IdOfSide(league, id));
        side = known;
        side.Set(ofWar, league);
        side.Set("clan", id);
        const Json* clan = documents.Find("clan", id);
        if (clan && (*clan)["isMadeUp"].Bool()) side.Set("isMadeUp", true);
        phase = std::max(phase, side.Has(isSettled) ? 3 : side.Has(hasBegun) ? 2 : 0);
    }
    for (const auto& [by, packed] : late.AllMembers())
        if (const Json* player = Players::Read(documents, by.substr(0, by.find(' '))))
            if (const Json* clan = Groups::Of(documents, *player); clan && clans.Has(IdOf(*clan)))
                Member(SideToChange(documents, league, IdOf(*clan)), "late").Set(by, packed);
    record.Set("phase", phase);
}

Json& RecordOf(Documents& documents, const std::string& league)
{
    Json& record = documents.Make(war, league);
    TakeApart(documents, league, record);
    return record;
}

const Json& SideIn(Documents& documents, const std::string& league, const std::string& clan)
{
    if (const Json* side = documents.Find(warSide, IdOfSide(league, clan))) return *side;
    const Json* record = documents.Find(war, league);
    return (record ? *record : Call::nobody)["clans"][clan];
}

Json& SideToChange(Documents& documents, const std::string& league, const std::string& clan)
{
    RecordOf(documents, league);
    Json& side = documents.Make(warSide, IdOfSide(league, clan));
    side.Set(ofWar, league);
    side.Set("clan", clan);
    return side;
}

void RemoveSide(Documents& documents, const std::string& league, const std::string& clan)
{
    documents.Remove(warSide, IdOfSide(league, clan));
}

static std::vector<std::string> SidesWhere(Documents& documents, const std::string& league, const char* key,
                                           const std::string& value, int64_t most)
{
    std::vector<std::string> clans = documents.IdsWhere(warSide, {{key, "=", value}}, most);
    for (std::string& id : clans) id.erase(0, IdOfSide(league, "").size());
    return clans;
}

std::vector<std::string> SidesWith(Documents& documents, const char* key, const std::string& league, int64_t most)
{
    return SidesWhere(documents, league, key, league, most);
}

std::vector<std::string> SidesOf(Documents& documents, const std::string& league, const Json& player)
{
    return SidesWhere(documents, league, fighter, FighterIn(league, IdOf(player)), 10);
}

void TellAlliance(Documents& documents, const Json& clan, const Json& by, eAllianceActivityCustomMessageState what,
                  const std::string& league, const std::vector<std::string>& fields)
{
    Json told = Json::Members{{"customData", Text::Join(fields, "^")}, {"tag", AllianceMessage::TagOf(what, league)}};
    Groups::PutActivity(documents, clan, by, "CLAN_CUSTOM_MSG", std::move(told));
}

void TakeBack(Documents& documents, const Json& clan, eAllianceActivityCustomMessageState what,
              const std::string& league)
{
    Json::Items told = ReadPartOf(documents, clan, "activities").AllItems();
    const std::string tag = AllianceMessage::TagOf(what, league);
    const auto is = [&](const Json& activity) { return activity["data"]["tag"].Text() == tag; };
    if (std::erase_if(told, is) > 0) PartOf(documents, clan, "activities") = std::move(told);
}

static constexpr std::string_view ofMember = ":_MemInfo-";

std::string KeyOf(const std::string& league, const std::string& member)
{
    return league + std::string(ofMember) + member;
}

std::optional<std::pair<std::string, std::string>> TeamOf(const std::string& key)
{
    const size_t end = key.find(ofMember);
    if (end == std::string::npos) return std::nullopt;
    return std::pair(key.substr(0, end), key.substr(end + ofMember.size()));
}

bool IsOfWar(const std::string& key) { return TeamOf(key) || IsProgress(key); }

bool IsProgress(const std::string& key) { return key.ends_with(":_WarMap"); }

std::string ProgressAfter(Documents& documents, const Json& clan, const std::string& key, const std::string& sent)
{
    const std::string league = key.substr(0, key.find(':'));
    const Json& side = SideIn(documents, league, IdOf(clan));
    if (side.IsNull() || (sent.empty() && !Leagues::Runs(Leagues::Find(documents, league)))) return {};
    // After the battle, a game may still count nodes whose victories came too late. These are shown, too, since they
    // don't change the result any more: older games write their map again until the text has as many nodes as they do.
    const bool isOver = Now() > EndOf(Leagues::Find(documents, league), "war_end_ts");
    const auto isTold = [&](int node) {
        return Text::Contains(sent, Text::Format("|{0}0;{1}0;", node, static_cast<int>(eStatus::COMPLETED)));
    };
    // For each node that was reached, tells whether it is captured, and how often it was fought for. The members'
    // scores tell who has won it, and who fights now. WarMapData reads this text.
    std::string reached;
    int count = 0;
    for (int node = 0; node < nodes; ++node) {
        const bool isCaptured = side["nodes"].Has(NameOf(node)) || (isOver && isTold(node));
        const NodeStatsData stats{.attempts = side["attempts"][NameOf(node)].Int()};
        if (!isCaptured && stats.attempts == 0) continue;
        const eStatus status = isCaptured ? eStatus::COMPLETED : eStatus::UNLOCKED;
        reached += Text::Format("{0}0;{1}0;{2}0;0|", node, static_cast<int>(status), stats.Pack());
        ++count;
    }
    return Text::Format("{0}#{1}#0#0#0#|NPD|0|{2}0|{2}0|{3}0|{4}#|IFU|,#", Now(), IdOf(clan),
                        static_cast<int>(eStatus::ACTIVE), count, reached);
}

std::vector<DefendingCharacterData> PutUpBy(const Json& text)
{
    std::vector<DefendingCharacterData> defenders = ActiveMemberInfo("", text.Text()).m_ListOfDefendingCharacters;
    for (DefendingCharacterData& defender : defenders) {
        // calculates the defender's ratings again, since those in the text come from the player's game
        defender.ComputeWithinLimits();
        if (defender.m_NodeID >= nodes) defender.m_NodeID = -1; // the map has no such node
    }
    return defenders;
}

std::string NameOf(int node) { return Text::Format("{0:000}", node); }

double ScoreOf(const Json& side)
{
    double score = 0.0;
    for (const auto& [node, points] : side["nodes"].AllMembers()) score += points.Double();
    return score;
}

void Publish(Documents& documents, const std::string& clan, const std::string& league, const Json& side)
{
    if (Json* found = documents.Change("clan", clan))
        Leagues::ScoresIn(documents, *found, league).Set(ScoreNames::progress, ScoreOf(side));
}

}
