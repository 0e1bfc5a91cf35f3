/*
 * Gathers what opponents need to know about a player, writes it as one text, and reads such a text
 * back. `Of` copies characters, defenders and versus records out of the running game. Both ways of
 * packing go through `Join`, whose order of sections is the format: `Load` finds each section
 * again by its position alone. Sections hold lists, and lists hold packed characters, so each
 * level is cut with its own separator.
 */
#include "player/profile/SummaryData.h"

#include "engine/data/Text.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/WholeRating.h"
#include "roster/teams/TeamSystem.h"

static constexpr const char *betweenCharacters = "92;", *betweenSections = "93;";

/// Describes a character who defends in this slot. The slot gives a bonus to characters of its class.
static CharacterDataSummary DefenderIn(const CharacterSlot& slot, const CharacterDetails& character)
{
    CharacterDataSummary defender(character);
    // Only defenders have their rating passed through `WholeRating`; the top characters keep the
    // one from their constructor.
    defender.m_rating = static_cast<float>(WholeRating(defender.m_rating));
    if (slot.m_SlotColor == character.m_characterColors) defender.m_classBonusMultiplier = slot.m_SlotBonus;
    return defender;
}

SummaryData SummaryData::Of(PlayerData& player)
{
    SummaryData summary;
    for (const auto& [key, owned] : player.m_ownedCharacters)
        summary.PlayerTopCharacters.emplace_back(*owned->m_character);
    Team& team = player.m_teamSystem->m_pvpRivalDefenseTeam;
    // Empty slots are skipped, so positions in the list can differ from slot numbers: with only
    // slots 0 and 2 filled, the list has entries 0 and 1.
    for (int i = 0; i < team.Count(); ++i)
        if (const CharacterDetails* character = team.MemberInSlot(i))
            summary.PlayerDefenseTeamList.push_back(
                DefenderIn(team.m_characterSlots[static_cast<size_t>(i)], *character));
    // These records come from the running game and not from `player`, so the result is consistent
    // only for the local player.
    const PvPProgressionData& versus = PlayerProgressionData::Current().m_PvPProgressionData;
    summary.Versus = versus.m_PvPStatsData;
    summary.Events = versus.m_EventSpecificDataHandler;
    return summary;
}

static std::string Pack(const std::vector<CharacterDataSummary>& list)
{
    std::vector<std::string> entries;
    for (const CharacterDataSummary& one : list) entries.push_back(one.Pack());
    return Text::Join(entries, betweenCharacters);
}

static std::string Join(const SummaryData& summary, const std::string& wallet)
{
    const std::string unused;
    // The third and fifth sections must be written even when they are empty. Without them, the
    // versus record would no longer be at index 3 and the events at index 5.
    return Text::Join(std::vector{Pack(summary.PlayerTopCharacters), Pack(summary.PlayerDefenseTeamList), wallet,
                                  summary.Versus.Pack(), unused, summary.Events.Pack()},
                      betweenSections);
}

std::string SummaryData::Pack() const { return Join(*this, {}); }

std::string SummaryData::PackPlayerData(PlayerData& player) { return Join(Of(player), player.m_wallet.Pack()); }

SummaryData SummaryData::Load(const std::string& text)
{
    SummaryData summary;
    std::vector<std::string> sections = Text::Split(text, betweenSections);
    constexpr size_t characters = 0, defenders = 1, versus = 3, events = 5;
    // Brings the list to exactly six sections: missing ones become empty, and surplus ones are
    // dropped. The indices below therefore exist for a text of any length.
    sections.resize(events + 1);
    // leaves out wrestlers beyond the number that a player can have, since the text comes from another player's device
    auto read = [](const std::string& section, std::vector<CharacterDataSummary>& list) {
        constexpr size_t most = 1000;
        for (const std::string& entry : Text::SplitWithoutEmpty(section, betweenCharacters))
            if (list.size() < most) list.emplace_back().Load(entry);
    };
    read(sections[characters], summary.PlayerTopCharacters);
    read(sections[defenders], summary.PlayerDefenseTeamList);
    summary.Versus.Load(sections[versus]);
    summary.Events.Load(sections[events]);
    return summary;
}
