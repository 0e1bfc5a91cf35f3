#include "backend/clans/QV_ClanProfileScores.h"

#include "backend/QV_ProfileScores.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/JsonRecords.h"

void QV_ClanProfileScores::Describe(Fields& f)
{
    MEMBERS(f, id, name, tag, rank, level, wins, losses, played, aWins, aLosses, pWins, pLosses, country, latitude);
    MEMBERS(f, longitude, xp, hp, rp);
    for (size_t i = 0; i < e.size(); ++i) f("e" + std::to_string(i + 1), e[i]);
    for (size_t i = 0; i < x.size(); ++i) f("x" + std::to_string(i + 1), x[i]);
}

void QV_ClanProfileScores::CopyFrom(const VXClan& clan)
{
    id = clan.id;
    name = clan.name;
    const FieldTable& fields = FieldsOf<QV_ClanProfileScores>();
    for (const char* attribute : {"tag", "country", "latitude", "longitude"}) {
        const Field& field = *fields.FindKey(attribute);
        (void)FromJson(clan.attributes[attribute], *field.type, field.In(this));
    }
    FillScores(fields, this, clan.scores);
}

void QV_ClanProfileScores::CopyTo(VXGroupProfileScores& scores) const
{
    const Json own = ToJson(*this);
    scores.scores.clear();
    for (const auto& [key, value] : own.AllMembers())
        if (value.IsNumber() && key != "latitude" && key != "longitude") scores.scores[key] = value.Double();
}
