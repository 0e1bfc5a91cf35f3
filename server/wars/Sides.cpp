#include "server/wars/Sides.h"

#include "backend/ScoreNames.h"
#include "engine/data/Text.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"

namespace Servers::Wars {

int64_t EndOf(const Json& league, const char* phase) { return league["configs"]["extras"][0][phase].Int64(); }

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

bool IsOfWar(const std::string& key) { return TeamOf(key) || key.ends_with(":_WarMap"); }

std::vector<DefendingCharacterData> PutUpBy(const Json& text)
{
    std::vector<DefendingCharacterData> defenders = ActiveMemberInfo("", text.Text()).m_ListOfDefendingCharacters;
    for (DefendingCharacterData& defender : defenders)
        // calculates the defender's ratings again, since those in the text come from the player's game
        defender.Reckon();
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
