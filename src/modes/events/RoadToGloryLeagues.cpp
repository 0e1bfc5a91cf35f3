/*
 * Keeps the time at which each seven-star wrestler's road began and builds his league from it.
 * AddLeagues records wrestlers it hasn't seen yet, then gives the source the leagues that it
 * lacks. Pack and Load carry the start times from one session to the next. Load has to run before
 * AddLeagues, or roads from earlier sessions would be recorded as begun just now.
 */
#include "modes/events/RoadToGloryLeagues.h"

#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

RoadToGloryLeagues& RoadToGloryLeagues::Current()
{
    // Created once and never deleted, so the reference stays valid until the program ends.
    static RoadToGloryLeagues& nobodys = *new RoadToGloryLeagues;
    auto* road = GameManager::Manager<RoadToGloryLeagues>();
    return road ? *road : nobodys;
}

/// What the league of a wrestler's road to glory consists of: its episode, and the rule that only this wrestler may
/// take part.
static constexpr const char* configs = R"({
    "platform": [{"game_id": "any"}],
    "leaderboards": [{"lb_id": "RTG_{name}:points", "lb_description": "points", "total_entries": 1, "user_rank": {}}],
    "custom": [{"mode": "ROAD_TO_GLORY", "subMode": "SINGLE_DIFFICULTY", "category": "RTG",
                "missionData": "33_RoadToGlory/Rtg_Ep_{name}", "extra": {"teamSlots": "1"},
                "modeData": {"res": {"bg": "Road{name}"},
                             "eligibility": {"character": ["{name}"], "starRating": ["STAR_7"]}}}]})";

// Only the start is stored, so a changed EventDuration also moves the end of a road under way once
// its league is built again. With a start of 1000, a duration of 2 hours and the time 5000, the
// league ends at 8200 and 3200 seconds remain.
static VXLeague LeagueOf(const CharacterDetails& wrestler, int64_t begun, int64_t now)
{
    constexpr float hour = 3600.0f;
    const std::string name = EnumText(wrestler.m_eNames);
    const auto lasts = static_cast<int64_t>(GameVariables::Instance().m_RTG_DATA.EventDuration * hour);
    const int64_t left = begun + lasts - now;
    return {.id = RoadToGloryLeagues::IdFor(wrestler.m_eNames),
            .name = wrestler.GetNameDisplay(),
            .startTimeStamp = begun,
            .endTimeStamp = begun + lasts,
            .remaining = left > 0 ? static_cast<double>(left) : VXLeague::over,
            .configs = *Json::Parse(Text::Replace(configs, "{name}", name))};
}

void RoadToGloryLeagues::AddLeagues(LeagueSource& source, int64_t now)
{
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters) {
        if (owned->m_RarityType != eRarity::STAR_7) continue;
        // An existing start is left alone, so a second copy of a wrestler shares the first one's
        // road and doesn't restart it. Only a new entry has to be saved.
        const auto [begun, isNew] = m_begun.try_emplace(owned->m_CharacterName, now);
        if (isNew) PlayerSaveData::MarkDirty(eSave::RTG_PROGRESS_DATA);
        const std::string id = IdFor(owned->m_CharacterName);
        const QV_Leagues::League known = source.leagues.GetLeague(id);
        // after a change of the language, the league gets the wrestler's name in the new language
        const bool isCalledSo = known && known->name == owned->m_character->GetNameDisplay();
        // The earlier time goes into the league only; the recorded start stays as it is.
        const int64_t start = std::min(begun->second, now); // the clock may have been ahead when the road began
        if (!source.HasLeft(id) && !isCalledSo)
            source.leagues.AddLeague(LeagueOf(*owned->m_character, start, now), now);
    }
}

// --- Saves

Json RoadToGloryLeagues::Pack() const
{
    Json saved = Json::Object();
    for (const auto& [name, begun] : m_begun) saved.Set(EnumText(name), begun);
    return saved;
}

bool RoadToGloryLeagues::Load(const Json& saved)
{
    m_begun.clear();
    // Names that match no wrestler are skipped, so the next save no longer has them.
    for (const auto& [name, begun] : saved.AllMembers())
        if (const auto wrestler = EnumFrom<eCharacterNames>(name)) m_begun[*wrestler] = begun.Int64();
    return saved.IsObject();
}
