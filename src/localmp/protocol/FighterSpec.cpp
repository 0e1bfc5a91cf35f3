/*
 * Turns a fighter's talents into compact text and back, and lists the members of the fighter
 * record that are sent. EncodeTalents scales the fractions to whole numbers; DecodeTalents splits
 * the text into entries and leaves out those that DecodeTalent can't read, so one bad entry
 * doesn't cost the others. Limits apply only on reading, so a talent beyond them comes back
 * smaller than it was written.
 */
#include "localmp/protocol/FighterSpec.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <cmath>

namespace LocalMpProtocol {

constexpr float TalentParamScale = 100000.0f;
constexpr float TalentDurationScale = 10.0f;
// Limits for the talents that another device reports, so that both devices build the same fighter.
constexpr float MostParam = 2.0f; // greatest strength of a talent, as a fraction: 200 percent
// In seconds, so the largest duration that takes effect is 6000 in the text.
constexpr float MostDuration = 600.0f;

FighterSpec FighterSpec::CloneWithoutTalents() const
{
    FighterSpec clone = *this;
    clone.talents.clear();
    return clone;
}

void FighterSpec::Describe(Fields& f)
{
    MEMBERS(f, character, rarity, outfit, rank, level, overDriveLevel, rating, ownedHealth, ownedDamage, boostHpId,
            boostAtkId, boostXpId, boostClassId, boostSuperId, talents);
}

// Rounds to the nearest whole number, by default halves to the even one: 0.25 seconds times 10 is
// 2.5 and is sent as 2.
static int Scaled(float value, float scale) { return ToInt(std::nearbyint(value * scale)); }

std::string EncodeTalents(std::span<const TalentSpec> talents)
{
    std::vector<std::string> entries;
    for (const TalentSpec& talent : talents) {
        std::vector<std::string> numbers;
        for (float number : talent.param) numbers.push_back(std::to_string(Scaled(number, TalentParamScale)));
        std::string entry = std::to_string(talent.type) + ":" + Text::Join(numbers, ",");
        int duration = Scaled(talent.duration, TalentDurationScale);
        // A duration that rounds to 0 is left out, and DecodeTalent puts 0 back for an entry of
        // two parts.
        entries.push_back(duration == 0 ? entry : entry + ":" + std::to_string(duration));
    }
    return Text::Join(entries, ";");
}

static std::optional<TalentSpec> DecodeTalent(const std::string& entry)
{
    std::vector<std::string> parts = Text::Split(entry, ":");
    if (parts.size() != 2 && parts.size() != 3) return std::nullopt;
    std::optional<int> type = Text::ToInt(parts[0]), duration = parts.size() == 3 ? Text::ToInt(parts[2]) : 0;
    if (!type || !duration) return std::nullopt;
    TalentSpec talent{.type = *type};
    talent.duration = std::clamp(static_cast<float>(*duration) / TalentDurationScale, 0.0f, MostDuration);
    // An entry such as "7:" is a complete talent without parameters, so there are no numbers to
    // read.
    if (parts[1].empty()) return talent;
    for (const std::string& part : Text::Split(parts[1], ",")) {
        std::optional<int> number = Text::ToInt(part);
        if (!number) return std::nullopt;
        // Too large a value is limited, not refused: 250000 is 2.5 and becomes 2.
        talent.param.push_back(std::clamp(static_cast<float>(*number) / TalentParamScale, -MostParam, MostParam));
    }
    return talent;
}

std::vector<TalentSpec> DecodeTalents(std::string_view encoded, int* skipped)
{
    std::vector<TalentSpec> talents;
    int broken = 0;
    for (const std::string& entry : Text::SplitWithoutEmpty(encoded, ";")) {
        if (std::optional<TalentSpec> talent = DecodeTalent(entry))
            talents.push_back(std::move(*talent));
        else
            ++broken;
    }
    // Written even when nothing was left out, so the caller needn't set it to 0 first.
    if (skipped) *skipped = broken;
    return talents;
}

}
