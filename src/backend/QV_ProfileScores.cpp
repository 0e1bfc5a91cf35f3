#include "backend/QV_ProfileScores.h"

#include "backend/QV_Account.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/client/VXUser.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <cmath>

void QV_ProfileScores::Describe(Fields& f)
{
    MEMBERS(f, type, userName, uType, loggedInOn, name, rank, level, wins, losses, played, aWins, aLosses, pWins);
    MEMBERS(f, pLosses, country, latitude, longitude, days, xp, hp, rp);
    for (size_t i = 0; i < x.size(); ++i) f("x" + std::to_string(i + 1), x[i]);
    MEMBERS(f, IsClanBased);
}

/// Returns the name of the record's member for a score of the backend. Some scores have longer names than their
/// members: "active_wins" belongs to "aWins". A clan's sum or average, such as "sum_x1", belongs to the member of the
/// plain score.
static std::string FieldOf(std::string score)
{
    for (const char* kind : {"sum_", "avg_"}) score = Text::Replace(score, kind, "");
    if (score == "active_wins") return "aWins";
    if (score == "active_losses") return "aLosses";
    if (score == "passive_wins") return "pWins";
    if (score == "passive_losses") return "pLosses";
    return score;
}

void FillScores(const FieldTable& fields, void* record, const ScoreValues& told)
{
    for (const bool isOfGroup : {false, true}) {
        for (const auto& [score, value] : told.scores) {
            const std::string key = FieldOf(score);
            const Field* field = fields.FindKey(key);
            // texts are left out: a score may be called "name", and must not replace the player's name
            if (!field || field->type->kind == FieldKind::Text) continue;
            if ((Text::Contains(score, "sum_") || Text::Contains(score, "avg_")) != isOfGroup) continue;
            const Json number(field->type->kind == FieldKind::Int ? std::trunc(value) : value);
            (void)FromJson(number, *field->type, field->In(record));
        }
    }
}

void QV_ProfileScores::CopyFrom(const VXUser& user)
{
    const FieldTable& fields = FieldsOf<QV_ProfileScores>();
    userName = user.UserName();
    name = userName;
    for (const char* key : {"uType", "country", "latitude", "longitude"})
        if (user.attribs().contains(key)) QV_Account::FillAttribute(fields, this, key, user.Attribute(key));
    if (loggedInOn.empty() && QV_AsyncMultiplayer::IsTimerInitialized())
        loggedInOn = std::to_string(QV_AsyncMultiplayer::TimeInSeconds());
    FillScores(fields, this, user.profile_scores);
}

OrderedMap<std::string, std::string> QV_ProfileScores::PlainChanges(OrderedMap<std::string, std::string> changes)
{
    for (auto& [name, change] : changes)
        if (change.starts_with("--") || change.starts_with("++")) change.erase(0, 1);
    return changes;
}

std::string QV_ProfileScores::LeagueOfBackend(const std::string& league_id)
{
    return league_id.starts_with("QV") ? "" : league_id;
}
