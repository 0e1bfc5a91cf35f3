/*
 * Remembers the mode and the wrestlers of a fight in progress and applies the penalty if the game
 * was closed during it. AddSquad fills the record, ResetSquad empties it, and Pack and Load carry
 * it over to the next start. There UpdateCharactersForUnFinishedFights, which needs the loaded
 * data, reads it once and clears it.
 */
#include "player/progress/UnFinishedFightData.h"

#include "core/data/PackedText.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"

void UnFinishedFightData::AddSquad(const SquadInfo& fighter, eGameMode mode)
{
    // Called once for each wrestler and adds to the list, so wrestlers of an earlier fight must
    // have been removed with ResetSquad. The mode of the last call counts for the whole squad.
    m_squadInfo.push_back({.ID = fighter.ID, .Rarity = fighter.Rarity});
    m_gameMode = mode;
    RelaunchingFromForceKilled = true;
}

void UnFinishedFightData::ResetSquad()
{
    // Unlike Reset, this keeps the count of punished fights and the saved time.
    m_gameMode = eGameMode::NONE;
    m_squadInfo.clear();
    RelaunchingFromForceKilled = false;
}

// A loss of 30 percent leaves 0.7. The percentage should lie between 0 and 100, as larger numbers
// give a negative part.
static float PartLeft(int percentLost) { return static_cast<float>(100 - percentLost) / 100.0f; }

void UnFinishedFightData::UpdateCharactersForUnFinishedFights()
{
    using enum eGameMode;
    if (!RelaunchingFromForceKilled) return;
    PlayerData& player = PlayerData::Current();
    const RemoteSwitches& switches = RemoteSwitches::Get();
    const bool hasWounds = m_gameMode == STORY_MODE || m_gameMode == PVE_EVENT || m_gameMode == ALLIANCE_EVENT ||
                           m_gameMode == ROAD_TO_GLORY;
    for (const SquadInfo& fighter : m_squadInfo) {
        // In modes that are neither in hasWounds nor PVP_EVENT, both pointers are null: the
        // wrestlers lose nothing, but the fight is still counted and forgotten.
        if (Team* team = hasWounds ? player.m_teamSystem->GetTeam(m_gameMode) : nullptr)
            team->ReduceHealthForCharacter(fighter.ID, fighter.Rarity, PartLeft(switches.ForceQuitHealthPercentage));
        const auto owned = m_gameMode == PVP_EVENT ? player.GetOwnedCharacter(fighter.ID, fighter.Rarity) : nullptr;
        if (owned)
            owned->SetPVPCoolDownTimer(PlayerData::Level(), GameManager::TimeInSeconds(),
                                       PartLeft(switches.ForceQuitExhaustionPercentagePVP));
    }
    ++m_forceKillCountInCurrentSession;
    // Comes after the loop, which needs the list and the mode. It also clears the flag, so a
    // second call does nothing.
    ResetSquad();
    PlayerSaveData::MarkDirty(eSave::PROGRESSION | eSave::MY_CHARACTERS);
}

// --- The saved text, "0^1^0^1^2^12^3^40^2^": the mode and, during a fight, the wrestlers with their stars

std::string UnFinishedFightData::Pack() const
{
    UnFinishedFightData packed = *this;
    int isFighting = RelaunchingFromForceKilled, count = static_cast<int>(m_squadInfo.size());
    PackedText f("^");
    f(packed.m_forceKillCountInCurrentSession);
    f(isFighting);
    f(packed.m_timeInSeconds);
    // Without wrestlers, the text ends after the time, and Load falls back to no mode and a count
    // of 0. In the example above, "1^2^" is the mode and the count, followed by the pairs 12, 3
    // and 40, 2.
    if (count > 0) {
        f(packed.m_gameMode);
        f(count);
    }
    for (SquadInfo& fighter : packed.m_squadInfo) {
        f(fighter.ID);
        f(fighter.Rarity);
    }
    f.SkipField();
    return f.Text();
}

void UnFinishedFightData::Load(const std::string& text)
{
    if (text.empty()) return;
    int isFighting = 0, count = 0;
    PackedText f(text, "^");
    f(m_forceKillCountInCurrentSession, 0);
    f(isFighting, 0);
    f(m_timeInSeconds, 0);
    f(m_gameMode, eGameMode::NONE);
    f(count, 0);
    RelaunchingFromForceKilled = isFighting == 1;
    m_squadInfo.clear();
    // Stops at the end of the text even if the count promises more wrestlers.
    while (count-- > 0 && f.HasMore()) {
        SquadInfo fighter;
        f(fighter.ID, eCharacterNames::None);
        f(fighter.Rarity, eRarity::NONE);
        if (fighter.Valid()) m_squadInfo.push_back(fighter);
    }
}
