/*
 * Converts a fight's list of switches to text and back. The text holds the number of switches,
 * three settings of the agent and then the switches, each with its own fields inside. Writing and
 * reading have to keep the same order, since the parts carry no names.
 */
#include "fight/ai/agents/MLSwitchObject.h"

#include "core/data/PackedText.h"
#include "engine/base/EnumTable.h"

#include <algorithm>

namespace {

// The digit belongs to the separator: a last field of 20 is written as "207;".
constexpr std::string_view fieldEnd = "7;";
constexpr std::string_view partEnd = "8;";
// Limits the list that a text can ask for: a count of 5000 becomes 1000, and a negative one 0.
constexpr int mostSwitches = 1000;

}

const EnumTable& NamesOf(eAI_Type)
{
    static const EnumTable names{{"TindraRandomAI", 0}, {"BalancedML", 1}, {"AggresiveML", 2}, {"DefensiveML", 3}};
    return names;
}

const EnumTable& NamesOf(eMLTrigger)
{
    static const EnumTable names{
        {"Start", 0}, {"AI_HealthPercentage", 1}, {"Time", 2}, {"RatingDifference", 3}, {"MAX", 4}};
    return names;
}

// Serves both writing and reading, so the order of these calls is the order of the fields in the
// text.
void SwitchObject::Pack(PackedText& f)
{
    f(SelectTrigger, eMLTrigger::Start);
    f(SelectAI, eAI_Type::TindraRandomAI);
    f(Value, 0);
}

std::string SwitchObject::Pack() const { return PackedText::Write(fieldEnd, *this) + std::string(fieldEnd); }

void SwitchObject::Load(const std::string& data)
{
    if (data.empty()) return;
    // The closing separator is cut off, since it ends the last field and doesn't begin another.
    const size_t end = data.ends_with(fieldEnd) ? data.size() - fieldEnd.size() : data.size();
    PackedText::Read(std::string_view(data).substr(0, end), fieldEnd, *this);
}

std::string MLSwitchObject::Pack() const
{
    PackedText parts(partEnd);
    int count = static_cast<int>(SwitchList.size());
    float numbers[] = {parryPercentage, antiSpamMinTime, antiSpamMaxTime};
    parts(count);
    for (float& number : numbers) parts(number);
    // Each of them ends with a separator that holds this one's, so it is put in whole.
    std::string text = parts.Text() + std::string(partEnd);
    for (const SwitchObject& one : SwitchList) text += one.Pack() + std::string(partEnd);
    return text;
}

void MLSwitchObject::Load(const std::string& data)
{
    if (data.empty()) return;
    PackedText parts(data, partEnd);
    int count = 0;
    parts(count, 0);
    parts(parryPercentage, 0.0f);
    parts(antiSpamMinTime, 0.0f);
    parts(antiSpamMaxTime, 0.0f);
    SwitchList.assign(static_cast<size_t>(std::clamp(count, 0, mostSwitches)), {});
    for (SwitchObject& one : SwitchList) parts.Part([] { return std::string(); }, [&](auto& text) { one.Load(text); });
}
