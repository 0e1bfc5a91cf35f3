/*
 * Reads leaderboards, platforms and groupings from a league's JSON blocks, and derives from a
 * leaderboard's texts what it ranks. The Read overloads fall back on the field's present value, so
 * a key that is missing leaves a default in place. The questions about clans and users aren't
 * stored as answers but worked out from field, extra_param and m_ranksClans, and are thus
 * meaningful only after CopyFrom.
 */
#include "backend/QV_LeagueConfigs.h"

#include "engine/data/Text.h"

namespace {

constexpr std::string_view clanGroup = "user.groups.clan.segment.segment_id", userGroup = "user.segment.segment_id",
                           clan = "user.groups.clan.id";

/// Reads a number, which servers may also write as a text.
std::optional<double> Number(const Json& value)
{
    // A text that isn't a number gives no value, just like any other type, and so callers keep
    // what they have.
    return value.IsText()     ? Text::ToDouble(value.Text())
           : value.IsNumber() ? std::optional(value.Double())
                              : std::nullopt;
}
void Read(const Json& value, std::string& field) { field = value.Text(field); }
void Read(const Json& value, int64_t& field) { field = value.Int64(field); }
void Read(const Json& value, double& field) { field = Number(value).value_or(field); }

QV_GameScore ReadYou(const Json& entry)
{
    QV_GameScore you;
    Read(entry["rank_global"], you.rank);
    Read(entry["score"], you.score);
    // Stays absent if no whole number is given, since DidPlayed takes a present delta, even 0, as
    // proof that the player took part.
    if (entry["global_delta"].IsInt()) you.delta = entry["global_delta"].Int64();
    return you;
}

void ReadSize(const Json& group, int& size)
{
    if (std::optional<double> given = Number(group["segment_size"])) size = Json(*given).Int();
}

}

std::string QV_LeaderboardConfig::scoreParam() const
{
    // The longer prefix has to go as a whole, or "league_" would be left over.
    // league_scores['points'] becomes ['points'], and then points once the marks are removed.
    std::string name = Text::Replace(field, IsLeagueBased() ? "league_scores" : "scores", "");
    for (const char* mark : {"[", "]", "'"}) name = Text::Replace(name, mark, "");
    return Text::Trim(name);
}

// At rest: leaderboards that take their scores from stored matches. The game sends all scores itself.
bool QV_LeaderboardConfig::IsLeagueBased() const { return Text::Contains(field, "league_scores["); }
// "league_scores[" contains "scores[" too, so league boards must be ruled out first.
bool QV_LeaderboardConfig::IsProfileScoreBased() const { return !IsLeagueBased() && Text::Contains(field, "scores["); }

// The questions build on each other: a board grouped by clan segments also counts as ranking clan
// users, and that in turn as clan-based.
bool QV_LeaderboardConfig::IsClanBased() const { return m_ranksClans || IsClanUserBased(); }
bool QV_LeaderboardConfig::IsClanUserBased() const { return extra_param == clan || IsClanGroupBased(); }
bool QV_LeaderboardConfig::IsUserGroupBased() const { return extra_param == userGroup; }
bool QV_LeaderboardConfig::IsClanGroupBased() const { return extra_param == clanGroup; }

void QV_LeaderboardConfig::CopyFrom(const Json& config, int64_t now)
{
    Read(config["lb_name"], name);
    Read(config["lb_description"], description);
    Read(config["lb_field"], field);
    Read(config["lb_id"], id);
    // A missing or unknown word leaves the type as it was.
    const std::string& save = config["lb_save_order"].Text();
    if (save == "replace") scoreSaveType = QV_Score_Save_Type::Replace;
    if (save == "add") scoreSaveType = QV_Score_Save_Type::Add;
    const std::string& order = config["lb_ordering"].Text();
    if (order == "asc") scoreOredring = QV_Score_Order_Type::Ascending;
    if (order == "desc") scoreOredring = QV_Score_Order_Type::Descending;
    if (config["lb_bottom_clamp"].IsInt()) bottomClamp = config["lb_bottom_clamp"].Double();
    if (config["lb_top_clamp"].IsInt()) topClamp = config["lb_top_clamp"].Double();
    bIsExcludeClamped = config["lb_exclude_clamped"].Int() == 1;
    m_ranksClans = config["lb_target"].Text() == "groups:clan";
    Read(config["lb_params"][0], extra_param);
    Read(config["total_entries"], totalEntries);
    Read(config["total_score"], totalScore);
    // Without the player's rank, you stays untouched, which lets QV_League::CopyFrom keep the
    // entry known before.
    if (!config["user_rank"].IsObject()) return;
    you = ReadYou(config["user_rank"]);
    // Id and totals come from the board itself, so they must have been read by now.
    you->id = id;
    you->totalEntries = totalEntries;
    you->totalScore = totalScore;
    you->timestamp = now;
}

bool QV_PlatformConfig::IsCrossPlatform() const
{
    // An empty game_id rules this out, so an empty block doesn't open a league to all devices.
    return !game_id.empty() && (device.empty() || Text::EqualsIgnoringCase(device, "none"));
}

void QV_PlatformConfig::CopyFrom(const Json& config)
{
    Read(config["game_id"], game_id);
    Read(config["device"], device);
}

void QV_GroupConfig::CopyFrom(const Json& config)
{
    IsClanBased = config.Has("groups:clan");
    IsUserBased = config.Has("user");
    ReadSize(config["groups:clan"], groupSize);
    // Read last, so if both kinds give a size, that of the users counts: 5 for clans and 20 for
    // users yields 20.
    ReadSize(config["user"], groupSize);
}
