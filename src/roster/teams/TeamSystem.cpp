/*
 * Holds one team for each mode that has one, and passes calls on to the teams concerned.
 * InitializeTeamSystem builds the slots and then applies the unlock levels, and has to run before
 * LoadData. GetTeam leads from a mode to its team, while ModeThatNeeds and ResetPvPCharacters
 * compare versus teams, so that a wrestler isn't used twice. The save is a list of teams told
 * apart only by their position.
 */
#include "roster/teams/TeamSystem.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"

// Each team keeps a pointer to the owner, who must therefore outlive this object.
TeamSystem::TeamSystem(const TeamOwner& owner)
    : m_pveStoryTeam(owner), m_pveEventTeam(owner), m_pvpEventTeam(owner), m_pvpVexholdTeam(owner),
      m_pvpRivalTeam(owner), m_pvpRivalDefenseTeam(owner), m_allianceEventTeam(owner), m_allianceWarDefenseTeam(owner),
      m_allianceWarAttackTeam(owner), m_campaignEventTeam(owner), m_rtgEventTeam(owner), m_localMultiplayerTeam(owner),
      m_trainingTeam(owner)
{}

void TeamSystem::InitializeTeamSystem()
{
    m_pveStoryTeam.InitializeCharacterSlots("CharacterSlotsStory");
    m_pveEventTeam.InitializeCharacterSlots("CharacterSlotsPvE");
    m_pvpEventTeam.InitializeCharacterSlots("CharacterSlotsPvP");
    m_pvpVexholdTeam.InitializeCharacterSlots("CharacterSlotsVexhold");
    m_pvpRivalTeam.InitializeCharacterSlots("CharacterSlotsPvPRival");
    m_pvpRivalDefenseTeam.InitializeCharacterSlots("DefenseSquadPvP");
    m_allianceEventTeam.InitializeCharacterSlots("CharacterSlotsAllianceEvents");
    m_allianceWarDefenseTeam.InitializeCharacterSlots("CharacterSlotsAllianceWarDefense");
    m_allianceWarAttackTeam.InitializeCharacterSlots("CharacterSlotsAllianceWarAttack");
    m_campaignEventTeam.InitializeCharacterSlots("CharacterSlotsCampaignEvent");
    // These three teams have no layout of their own. They copy slots that were read above, so the
    // order matters; later changes to one list don't reach the other.
    m_rtgEventTeam.m_characterSlots = m_pvpVexholdTeam.m_characterSlots;
    m_localMultiplayerTeam.m_characterSlots = m_pvpRivalTeam.m_characterSlots;
    m_trainingTeam.m_characterSlots = m_pveStoryTeam.m_characterSlots;
    m_trainingTeam.m_id = "TrainingTeam";
    // Comes last, because reading a layout replaces the slots together with their levels.
    UpdateVudNewUnlockLevel();
}

void TeamSystem::UpdateVudNewUnlockLevel()
{
    const VUD_Variable& levels = GameVariables::Instance().m_VUD_Variable;
    m_pveStoryTeam.UpdateVudNewUnlockLevel(levels.VudStorySlotData);
    m_pvpEventTeam.UpdateVudNewUnlockLevel(levels.VudPVPSlotData);
    m_pveEventTeam.UpdateVudNewUnlockLevel(levels.VudPVESlotData);
    m_allianceEventTeam.UpdateVudNewUnlockLevel(levels.VudAllianceSlotData);
    m_campaignEventTeam.UpdateVudNewUnlockLevel(levels.VudCampaignSlotData);
}

Team* TeamSystem::GetTeam(eGameMode mode)
{
    switch (mode) {
    case eGameMode::STORY_MODE:
        return &m_pveStoryTeam;
    case eGameMode::PVE_EVENT:
        return &m_pveEventTeam;
    case eGameMode::PVP_DEFENSE:
        return &m_pvpRivalDefenseTeam;
    case eGameMode::PVP_EVENT:
        return &m_pvpEventTeam;
    case eGameMode::PVP_RIVAL:
        return &m_pvpRivalTeam;
    case eGameMode::ALLIANCE_DEFENSE:
        return &m_allianceWarDefenseTeam;
    case eGameMode::ALLIANCE_EVENT:
        return &m_allianceEventTeam;
    case eGameMode::ALLIANCE_WAR:
        return &m_allianceWarAttackTeam;
    case eGameMode::CAMPAIGN_EVENT:
        return &m_campaignEventTeam;
    case eGameMode::VEXHOLD:
        return &m_pvpVexholdTeam;
    case eGameMode::ROAD_TO_GLORY:
        return &m_rtgEventTeam;
    case eGameMode::TRAINING:
        return &m_trainingTeam;
    case eGameMode::LOCAL_MULTIPLAYER:
        return &m_localMultiplayerTeam;
    // Callers have to expect null here, unlike with the overload for versus modes, which falls
    // back to the event team.
    default:
        return nullptr;
    }
}

Team& TeamSystem::GetTeam(eVersusMode mode)
{
    switch (mode) {
    case eVersusMode::VEXHOLD:
        return m_pvpVexholdTeam;
    case eVersusMode::RIVALS:
        return m_pvpRivalTeam;
    default:
        return m_pvpEventTeam;
    }
}

void TeamSystem::UpdateUnLockKey()
{
    for (Team* team : {&m_pveStoryTeam, &m_pveEventTeam, &m_pvpEventTeam, &m_allianceEventTeam, &m_campaignEventTeam,
                       &m_pvpVexholdTeam, &m_rtgEventTeam})
        team->UpdateUnLockKey();
}

void TeamSystem::UpdateSlotHealthInRatio(const CharacterDetails& character)
{
    // Each team searches for the wrestler itself, and one without that wrestler stays unchanged.
    for (Team* team : {&m_pveStoryTeam, &m_pveEventTeam, &m_pvpRivalTeam, &m_pvpRivalDefenseTeam, &m_pvpEventTeam,
                       &m_allianceEventTeam, &m_rtgEventTeam})
        team->UpdateSlotHealthInRatio(character);
}

eGameMode TeamSystem::ModeThatNeeds(const SquadInfo& who, eGameMode mode)
{
    using enum eGameMode;
    const bool isAttack = mode == PVP_EVENT || mode == PVP_RIVAL;
    // Defenders are checked first and even while their team can be edited. For PVP_EVENT, a
    // wrestler who is in both the defense team and a locked rival team therefore gives
    // PVP_DEFENSE.
    if (isAttack && m_pvpRivalDefenseTeam.IsCharacterInTeam(who.ID, who.Rarity, false)) return PVP_DEFENSE;
    const bool isElsewhere = mode == PVP_EVENT || mode == PVP_DEFENSE;
    // Only a locked rival team holds on to its members. PVP_RIVAL skips this check, since that is
    // the very team the wrestler would join.
    return isElsewhere && m_pvpRivalTeam.IsCharacterInTeam(who.ID, who.Rarity, true) ? PVP_RIVAL : NONE;
}

void TeamSystem::ResetPvPCharacters(eGameMode mode, int slots)
{
    std::vector<Team*> others;
    if (mode != eGameMode::PVP_RIVAL) others.push_back(&m_pvpRivalTeam);
    if (mode != eGameMode::PVP_EVENT) others.push_back(&m_pvpEventTeam);
    if (mode != eGameMode::VEXHOLD) others.push_back(&m_pvpRivalDefenseTeam);
    // A mode without a team changes nothing.
    if (Team* team = GetTeam(mode)) team->ResetPvPCharacters(mode, slots, others);
}

std::function<bool(const std::string&)>& TeamSystem::IsWarOn()
{
    // Created at the first call, so it is ready whenever other code sets it, and never deleted, so
    // it stays usable while the program shuts down. Until it is set, AsWarTeam finds it empty and
    // returns null.
    static auto& answer = *new std::function<bool(const std::string&)>;
    return answer;
}

std::vector<Team*> TeamSystem::SavedTeams()
{
    // LoadData matches teams by position, so a new team belongs at the end; moving one would load
    // saved teams into the wrong modes.
    return {&m_pveStoryTeam,          &m_pveEventTeam,      &m_pvpRivalTeam,
            &m_pvpRivalDefenseTeam,   &m_allianceEventTeam, &m_allianceWarDefenseTeam,
            &m_allianceWarAttackTeam, &m_campaignEventTeam, &m_rtgEventTeam};
}

std::string TeamSystem::Pack() const
{
    std::string text;
    // The separator follows each team, including the last. The cast is needed because SavedTeams
    // hands out pointers that allow changes.
    for (const Team* team : const_cast<TeamSystem*>(this)->SavedTeams()) text += team->Pack() + "^";
    return text;
}

bool TeamSystem::LoadData(const std::string& text)
{
    bool isSound = true;
    const std::vector<std::string> parts = Text::Split(text, "^");
    const std::vector<Team*> teams = SavedTeams();
    // A save with seven parts fills the first seven teams and leaves the rest alone; surplus parts
    // are ignored. The &= still calls LoadData after a failure, so one bad team doesn't keep the
    // later ones from loading.
    for (size_t i = 0; i < std::min(parts.size(), teams.size()); ++i) isSound &= teams[i]->LoadData(parts[i]);
    return isSound;
}
