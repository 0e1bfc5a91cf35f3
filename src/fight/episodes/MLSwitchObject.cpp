/*
 * Turns a fight's switches into packed text and back. Each Pack that takes a PackedText lists the
 * fields once for both directions, so the order of its calls is the saved format. Each switch is a
 * text of its own with "7;" as its separator, nested in a record that uses "8;".
 */
#include "fight/episodes/MLSwitchObject.h"

#include "core/data/PackedText.h"
#include "engine/base/Fields.h"

#include <algorithm>

namespace {

constexpr std::string_view switchEnd = "7;";
constexpr std::string_view partEnd = "8;";
constexpr int mostSwitches = 1000;

}

void SwitchObject::Pack(PackedText& f)
{
    f(SelectTrigger, eMLTrigger::Start);
    f(SelectAI, eAI_Type::TindraRandomAI);
    f(Value, 0);
}

std::string SwitchObject::Pack() const { return PackedText::Write(switchEnd, *this) + std::string(switchEnd); }

void SwitchObject::Load(const std::string& data)
{
    if (data.empty()) return;
    // The switch's own Pack appends one more "7;" after the written fields, which is cut off here
    // if the text has it.
    const size_t end = data.ends_with(switchEnd) ? data.size() - switchEnd.size() : data.size();
    PackedText::Read(std::string_view(data).substr(0, end), switchEnd, *this);
}

void MLSwitchObject::Pack(PackedText& f)
{
    int count = static_cast<int>(SwitchList.size());
    f(count, 0);
    for (float* number : {&parryPercentage, &antiSpamMinTime, &antiSpamMaxTime}) f(*number, 0.0f);
    // The list needs its final size before the loop, which fills one element per part. A count of
    // -3 gives no switches, 5000 gives 1000.
    if (f.IsReading()) SwitchList.assign(static_cast<size_t>(std::clamp(count, 0, mostSwitches)), {});
    for (SwitchObject& one : SwitchList)
        f.Part([&] { return one.Pack(); }, [&](const std::string& text) { one.Load(text); });
}

std::string MLSwitchObject::Pack() const { return PackedText::Write(partEnd, *this) + std::string(partEnd); }

void MLSwitchObject::Load(const std::string& data)
{
    if (!data.empty()) PackedText::Read(data, partEnd, *this);
}

void SwitchObject::Describe(Fields& f) { MEMBERS(f, SelectAI, SelectTrigger, Value); }
void MLSwitchObject::Describe(Fields& f) { MEMBERS(f, SwitchList, parryPercentage, antiSpamMinTime, antiSpamMaxTime); }
