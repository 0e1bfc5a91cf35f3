// The player's teams, one for each mode. The save keeps most of them.
#pragma once

#include "game/kinds/eVersusMode.h"
#include "roster/teams/Team.h"

#include <functional>
#include <string>

class TeamSystem
{
public:
    explicit TeamSystem(const TeamOwner& owner);
    TeamSystem(const TeamSystem&) = delete;
    TeamSystem& operator=(const TeamSystem&) = delete;

    Team m_pveStoryTeam;
    Team m_pveEventTeam;
    Team m_pvpEventTeam;
    Team m_pvpVexholdTeam;
    Team m_pvpRivalTeam;
    Team m_pvpRivalDefenseTeam;
    Team m_allianceEventTeam;
    Team m_allianceWarDefenseTeam;
    Team m_allianceWarAttackTeam;
    Team m_campaignEventTeam;
    Team m_rtgEventTeam;
    Team m_localMultiplayerTeam;
    Team m_trainingTeam;

    /// Their slots, before the save is read.
    void InitializeTeamSystem();
    /// When these open, as the server may have it.
    void UpdateVudNewUnlockLevel();
    /// Null for a mode without one.
    Team* GetTeam(eGameMode mode);
    Team& GetTeam(eVersusMode mode);
    /// Who defends and attacks in the alliance's war. Null unless one goes on, and its team has been made for it.
    Team* GetAllianceWarValidDefenceTeam() { return OfWar(m_allianceWarDefenseTeam); }
    Team* GetAllianceWarValidAttackTeam() { return OfWar(m_allianceWarAttackTeam); }
    /// Whether the war with that league goes on for the player's alliance. Set by who leads it through its wars.
    static std::function<bool(const std::string& league)>& IsWarOn();
    /// Once the player's level is known.
    void UpdateUnLockKey();
    /// The character's numbers have changed.
    void UpdateSlotHealthInRatio(const CharacterDetails& character);

    /// Which versus mode keeps that character from coming to another one: whoever defends stays at home, and whoever is
    /// on his way to a rival is nowhere else. NONE where he may come.
    eGameMode BusyWith(const SquadInfo& who, eGameMode mode);
    /// Of a versus mode's team: whoever rests, stands in another versus team, or has no slot any more leaves it.
    void ResetPvPCharacters(eGameMode mode, int slots);

    std::string Pack() const;
    /// False where some of it made no sense.
    bool LoadData(const std::string& text);

private:
    static Team* OfWar(Team& team) { return IsWarOn() && IsWarOn()(team.m_id) ? &team : nullptr; }
    /// The teams that are saved, in that order.
    std::vector<Team*> Saved();
};
