/*
 * Holds the player's points for each war in a map and stores them as text in the season's event.
 * The constructor reads that text, AddContribution replaces one war's points in memory, and Keep
 * writes the map back and marks the save as changed. Without a call of Keep, new points don't
 * reach the event.
 */
#include "social/war/AllianceWarSeasonProgressionData.h"

#include "engine/data/Text.h"
#include "modes/events/EventManager.h"
#include "player/save/PlayerSaveData.h"

#include <cmath>

AllianceWarSeasonProgressionData::AllianceWarSeasonProgressionData(EventData& season) : _eventData(season)
{
    // The event is held by reference, so it must outlive this object. In other modes the map
    // starts empty.
    if (season.mode == eGameMode::ALLIANCE_WAR_SEASONS) Load(season.savedProgression);
}

bool AllianceWarSeasonProgressionData::AddContribution(const EventData& war, double score)
{
    if (war.mode != eGameMode::ALLIANCE_WAR) return false;
    const double whole = std::trunc(score);
    // A league's first entry counts as a change, even with 0 points. After 230, a score of 230.9
    // is cut to 230 and returns false.
    const auto [known, isNew] = eventsContribution.try_emplace(war.league->id, whole);
    return isNew || std::exchange(known->second, whole) != whole;
}

double AllianceWarSeasonProgressionData::ContributionTo(const EventData& war) const
{
    const auto known = eventsContribution.find(war.league->id);
    return known == eventsContribution.end() ? 0.0 : known->second;
}

double AllianceWarSeasonProgressionData::Total() const
{
    double total = 0.0;
    for (const auto& [league, points] : eventsContribution) total += points;
    return total;
}

void AllianceWarSeasonProgressionData::Keep() const
{
    // shared_from_this needs an event that a shared_ptr already owns.
    if (!_eventData.bIsSelected) EventManager::Current().SelectEvent(_eventData.shared_from_this());
    _eventData.savedProgression = Pack();
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}

// --- The saved text, for example "2" "34;" "Warx17;230" "4;" "Warx18;110" "4;" "34;"

static constexpr const char *seasonPartEnd = "34;", *warEntryEnd = "4;";

std::string AllianceWarSeasonProgressionData::Pack() const
{
    std::string text = std::to_string(NoOfEventsPlayed()) + seasonPartEnd;
    for (const auto& [league, points] : eventsContribution) text += league + ";" + Text::Exact(points) + warEntryEnd;
    return eventsContribution.empty() ? text : text + seasonPartEnd;
}

/// Reads the points. Each value ends with the digit 4 as a separator. Only one 4 is removed, since the points may end
/// in a 4, too. An invalid text changes nothing.
void AllianceWarSeasonProgressionData::Load(const std::string& text)
{
    // The semicolon keeps the count apart from its end mark: in "334;" the match is at index 1,
    // which leaves "3".
    const size_t begin = text.find(seasonPartEnd);
    if (begin == std::string::npos) return;
    const int count = Text::ToInt(text.substr(0, begin)).value_or(0);
    // "Warx17;2304;Warx18;1104;34;" gives each league at an even index and its points right after
    // it. The count stops the loop before the closing "34".
    const std::vector<std::string> parts =
        Text::Split(text.substr(begin + std::string_view(seasonPartEnd).size()), ";");
    // Filled apart from the member, so that a return halfway through keeps the old points.
    OrderedMap<std::string, double> read;
    for (size_t i = 0; i < static_cast<size_t>(std::max(count, 0)); ++i) {
        if (2 * i + 1 >= parts.size() || !parts[2 * i + 1].ends_with('4')) return;
        const std::string& points = parts[2 * i + 1];
        const std::optional<double> number = Text::ToDouble(points.substr(0, points.size() - 1));
        if (!number) return;
        read[parts[2 * i]] = *number;
    }
    eventsContribution = std::move(read);
}
