// The player's teams, one for each mode. Most of them are saved.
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

    /// Creates the teams' slots. Called before the save is read.
    void InitializeTeamSystem();
    /// Sets the levels that the player needs for the teams' slots. The server can change these levels.
    void UpdateVudNewUnlockLevel();
    /// Returns the player's team for that mode; null for a mode without a team.
    Team* GetTeam(eGameMode mode);
    Team& GetTeam(eVersusMode mode);
    /// The teams that defend and attack in the alliance's war. Null if no war is going on, or if the team was made for
    /// another war.
    Team* GetAllianceWarValidDefenceTeam() { return AsWarTeam(m_allianceWarDefenseTeam); }
    Team* GetAllianceWarValidAttackTeam() { return AsWarTeam(m_allianceWarAttackTeam); }
    /// Whether the player's alliance is at war in that league. Set by the code that runs the alliance's wars.
    static std::function<bool(const std::string& league)>& IsWarOn();
    /// Opens the slots for the player's level. Called once the level is known.
    void UpdateUnLockKey();
    /// Adapts the wrestler's health in the slots of all teams to a new full health: its percentage stays the same.
    void UpdateSlotHealthInRatio(const CharacterDetails& character);

    /// Returns the versus mode whose team prevents the wrestler from joining that of `mode`; NONE if the wrestler is
    /// free. Defenders can't attack, and members of the team that is crossing the map to a rival can't join other
    /// teams.
    eGameMode ModeThatNeeds(const SquadInfo& who, eGameMode mode);
    /// Removes members from a versus mode's team who are resting, are in another versus team, or have no slot any more.
    void ResetPvPCharacters(eGameMode mode, int slots);

    std::string Pack() const;
    /// Reads the teams from the save. Returns false if a part of the text was invalid.
    bool LoadData(const std::string& text);

private:
    static Team* AsWarTeam(Team& team) { return IsWarOn() && IsWarOn()(team.m_id) ? &team : nullptr; }
    /// The teams that are saved, in the order of the save.
    std::vector<Team*> SavedTeams();
};
