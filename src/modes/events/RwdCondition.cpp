/*
 * Turns text such as "fight;==;3" into conditions and checks a player's standing in an event
 * against them. ParseList splits the text at "!", and Parse splits each part at ";" into field,
 * operator and limit. AreMet then goes through the conditions in order. Each gives true, false or
 * an empty outcome, which means that the standing lacks what the condition asks about.
 */
#include "modes/events/RwdCondition.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"

#include <cmath>

using Operator = RwdCondition::eOperator;

// Rounds up, so that the first player counts as top 1 percent, not 0: rank 1 of 1000 gives 0.1 and
// thus 1, rank 11 gives 1.1 and thus 2. There must be at least one entry, which IsEligible checks
// before the call.
double EventStanding::TopPercent() const { return std::ceil(rank * 100.0 / static_cast<double>(totalEntries)); }

static Operator OperatorOf(std::string_view text)
{
    // The position in this table is cast to the operator, so the order here must be that of the
    // enumerators.
    constexpr std::string_view operators[] = {">", ">=", "<", "<=", "==", "<>"};
    for (int i = 0; std::string_view known : operators) {
        if (known == text) return static_cast<Operator>(i);
        ++i;
    }
    return Operator::none;
}

/// Reads the limit of a condition: with single precision, as it always has been, so that the same players meet the
/// condition.
static bool ReadLimit(std::string_view text, double& limit)
{
    // A limit of "0.1" becomes about 0.1000000015, so a value of 0.1 in double precision lies just
    // below it.
    const std::optional<float> number = Text::ToFloat(text);
    limit = number.value_or(0.0f);
    return number.has_value();
}

std::optional<RwdCondition> RwdCondition::Parse(std::string_view text)
{
    const std::vector<std::string> parts = Text::Split(text, ";");
    if (parts.size() < 3) return std::nullopt;
    RwdCondition condition;
    condition.field = Text::Trim(parts[0]);
    // An unknown operator is no error here: ParseList drops the condition later because it isn't
    // valid. An unreadable limit, in contrast, makes ParseList reject the whole list.
    condition.operation = OperatorOf(Text::Trim(parts[1]));
    bool isSound = true;
    if (condition.operation == Operator::range) {
        const std::vector<std::string> limits = Text::Split(parts[2], "|");
        if (limits.size() >= 2)
            isSound = ReadLimit(limits[0], condition.limit_min) && ReadLimit(limits[1], condition.limit_max);
    } else {
        isSound = ReadLimit(parts[2], condition.limit);
    }
    return isSound ? std::optional(condition) : std::nullopt;
}

std::optional<std::vector<RwdCondition>> RwdCondition::ParseList(std::string_view text)
{
    std::vector<RwdCondition> conditions;
    const std::string trimmed = Text::Trim(text);
    if (trimmed.size() < 2) return conditions;
    for (const std::string& part : Text::Split(trimmed, "!")) {
        const std::optional<RwdCondition> condition = Parse(part);
        if (!condition) return std::nullopt;
        if (condition->IsValid()) conditions.push_back(*condition);
    }
    return conditions;
}

bool RwdCondition::IsValid() const
{
    const bool isKnown =
        IsTopRanking() || IsTopPercent() || IsScoreRanking() || IsProfileScoreBased() || field == "fight";
    return isKnown && operation != Operator::none;
}

bool RwdCondition::IsEligible(double value) const
{
    if (!coop_id.empty()) return false;
    switch (operation) {
    case Operator::gt:
        return value > limit;
    case Operator::gte:
        return value >= limit;
    case Operator::lt:
        return value < limit;
    case Operator::lte:
        return value <= limit;
    case Operator::equ:
        return value == limit;
    case Operator::range:
        return limit_min <= value && value <= limit_max;
    default:
        return false;
    }
}

std::optional<bool> RwdCondition::IsEligible(const EventStanding& player) const
{
    // With a coop_id, only the player's targets decide, whatever the field says. A target that
    // isn't among them leaves the outcome empty.
    if (!coop_id.empty()) {
        const bool isKnown = player.targets && player.targets->contains(coop_id);
        return isKnown ? std::optional(player.targets->at(coop_id)) : std::nullopt;
    }
    // A rank or score of -1 counts as unknown, as does a percentage without entries. Such a
    // condition ends with an empty outcome unless it is also based on the profile.
    if (IsTopRanking() && player.rank != -1.0) return IsEligible(player.rank);
    if (IsTopPercent() && player.totalEntries > 0) return IsEligible(player.TopPercent());
    if (IsScoreRanking() && player.score != -1.0) return IsEligible(player.score);
    if (!IsProfileScoreBased() || !player.profile) return std::nullopt;
    const Json* value = player.profile->Find(Text::Replace(field, "ps.", ""));
    // If there is a profile but the value isn't in it, the condition fails; it isn't left open.
    return value && IsEligible(value->Double(-1.0));
}

bool RwdCondition::AreMet(const std::vector<RwdCondition>& conditions, const EventStanding& player)
{
    bool isMet = false;
    for (const RwdCondition& condition : conditions) {
        // A condition that names a certain fight isn't checked here, since other code checks which fight was won. It
        // counts as met if a condition before it in the list was met.
        const bool isOfFight = condition.field == "fight" && condition.coop_id.empty();
        const std::optional<bool> outcome = isOfFight ? isMet : condition.IsEligible(player);
        // An empty outcome doesn't equal false, so it is passed over and doesn't count as met
        // either. A list that is empty or has only empty outcomes is therefore not met.
        if (outcome == false) return false;
        isMet |= outcome.has_value();
    }
    return isMet;
}
