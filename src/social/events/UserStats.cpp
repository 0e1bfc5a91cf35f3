/*
 * Turns a member's points, used items and team into text and back. Each Pack with a PackedText
 * handles both directions, so the order of its calls is the format itself. The members' texts are
 * nested in the text of the stats, which is why the two levels end their fields with different
 * marks.
 */
#include "social/events/UserStats.h"

#include "core/data/PackedText.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/Team.h"

#include <algorithm>
#include <cmath>

static constexpr std::string_view summaryFieldEnd = "91;", statsFieldEnd = "@";
// Limits how many members are read, however long the text is.
static constexpr size_t mostInTeam = 10;

void PlayerSummaryData::Pack(PackedText& f)
{
    f(m_eName, {});
    f(m_eRarityType, {});
    f(m_rank, 0);
    f(m_level, 0);
    f(m_rating, 0.0f);
    f(m_OverDriveLevel, 0);
    f(m_health, 0.0f);
    // One more field follows the health in the text; its content isn't used.
    f.SkipField();
}

std::string PlayerSummaryData::Pack() const { return PackedText::Write(summaryFieldEnd, *this); }
void PlayerSummaryData::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, summaryFieldEnd, *this);
}

void UserStats::AssignTeam(Team& team)
{
    CharacterList.clear();
    // Empty slots are skipped, so an index in CharacterList needn't be the slot's number.
    for (int slot = 0; slot < team.Count(); ++slot)
        if (const CharacterDetails* character = team.GetCharacterForSlot(slot))
            CharacterList.push_back({CharacterDataSummary(*character), team.GetHealthForSlot(slot)});
}

/// Writes or reads "120@2@<member>@<member>@": the points, the number of used items, and the team's members.
void UserStats::Pack(PackedText& f)
{
    f(Points, 0.0);
    f(ItemUsageCount, 0);
    if (f.IsReading()) {
        // Points are whole and never negative: 12.7 becomes 12, and -3 becomes 0. NaN becomes 0 as
        // well, since std::max returns its first argument if the comparison fails.
        Points = std::max(0.0, std::trunc(Points));
        CharacterList.clear();
        // Empty parts, such as the field skipped at the end when writing, don't become members.
        const auto load = [this](const std::string& text) {
            if (!text.empty()) CharacterList.emplace_back().Load(text);
        };
        while (f.HasMore() && CharacterList.size() < mostInTeam) f.Part([] { return std::string(); }, load);
        return;
    }
    for (const PlayerSummaryData& member : CharacterList) f.Part([&] { return member.Pack(); }, [](const auto&) {});
    f.SkipField();
}

std::string UserStats::Pack() const { return PackedText::Write(statsFieldEnd, *this); }
void UserStats::Load(const std::string& text)
{
    // An empty text leaves the stats as they are instead of resetting them.
    if (!text.empty()) PackedText::Read(text, statsFieldEnd, *this);
}
