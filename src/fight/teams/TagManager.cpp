/*
 * Holds the two teams of a match and runs the steps that concern both. InitTeams comes first and
 * hands the characters to the teams; CreateFighters then deals decks and makes objects, and
 * StartFighters adds the controllers. During the fight, OnTag lets one team change its fighter,
 * and the getters below pass questions on to the team concerned. Without a team they answer with
 * null, false or an empty string, whereas StartFighters and DisableNonPlayingCharacters need both
 * teams.
 */
#include "fight/teams/TagManager.h"

#include "engine/scene/SceneObject.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/EnhancementData.h"

#include <algorithm>

// Callers get a reference in either case and need no null check. The fallback is made once and
// never deleted, so it can still be used while other static objects are being destroyed.
TagManager& TagManager::Current()
{
    // an empty instance for a fight that is still ending when the game manager is already destroyed
    static TagManager& none = *new TagManager;
    auto* teams = GameManager::Manager<TagManager>();
    return teams ? *teams : none;
}

bool TagManager::IsTagFight()
{
    const FightBase* fight = GameManager::CurrentFight();
    return fight && FightBase::GetFightTagAny(fight->m_fightType);
}

// The result holds plain pointers taken from the shared ones, so the squad itself has to be kept
// elsewhere; InitTeams does this in m_characters.
static TagTeam::Characters MembersOf(const TagManager::Squad& squad)
{
    TagTeam::Characters members;
    for (const auto& member : squad) members.push_back(member.get());
    return members;
}

void TagManager::InitTeams(Squad players, Squad opponents)
{
    // Clearing comes first because it also empties m_characters. The member lists are taken from
    // `players` before it is moved away; afterwards it would be empty.
    Clear();
    InitPlayerTagTeam(MembersOf(players), "Player1");
    InitOpponentTagTeam(MembersOf(opponents), "Player2");
    m_characters = std::move(players);
    m_characters.insert(m_characters.end(), opponents.begin(), opponents.end());
}

void TagManager::InitPlayerTagTeam(TagTeam::Characters characters, std::string teamName)
{
    m_playerTagTeam = m_teams->Make<TagTeam>();
    m_playerTagTeam->Init(std::move(characters), std::move(teamName));
}

void TagManager::InitOpponentTagTeam(TagTeam::Characters characters, std::string teamName)
{
    m_opponentTagTeam = m_teams->Make<TagTeam>();
    m_opponentTagTeam->Init(std::move(characters), std::move(teamName));
}

void TagManager::Clear()
{
    // The team pointers are reset before the heap that made the teams is replaced, so they don't
    // point to destroyed objects. The characters are released last, since the teams refer to them.
    m_playerTagTeam = m_opponentTagTeam = nullptr;
    m_teams = std::make_unique<Heap>();
    m_characters.clear();
}

bool TagManager::CreateFighters(SceneObject& root)
{
    // Stops at the first failure: if the player's team can't be made, the opponents aren't
    // attempted. Dealing a deck looks up the other team's characters, which works for both sides
    // because InitTeams has already filled both lists.
    return m_playerTagTeam && m_opponentTagTeam && m_playerTagTeam->CreateCharacters(root, true) &&
           m_opponentTagTeam->CreateCharacters(root, false);
}

void TagManager::StartFighters()
{
    // Two loops, since all fighters' controllers must exist before the first one starts: it looks for the opponent's.
    for (const Ptr<TagTeam>& team : {m_playerTagTeam, m_opponentTagTeam}) team->AddControlScript();
    for (const Ptr<TagTeam>& team : {m_playerTagTeam, m_opponentTagTeam}) team->ControlScriptStart();
    // Needs the decks from CreateFighters: a team looks there for stolen signatures and reads the
    // matching ability from the other team's member of the same gender.
    m_playerTagTeam->SetAbilityForStolenMove(*m_opponentTagTeam);
    m_opponentTagTeam->SetAbilityForStolenMove(*m_playerTagTeam);
    AssistAbilityManager::Setup();
}

void TagManager::InitGameplayStats(eGameMode mode, int diffIndex, int fightIndex,
                                   const std::vector<EnhancementData>& enhancements) const
{
    // Works on the characters themselves, not on copies, so a second call would change them again.
    // Enhancements for the member's side come first, then synergies, then the episode and the
    // fight.
    const auto prepare = [&](CharacterDetails& member, eEnhancementPlayer side) {
        for (const EnhancementData& enhancement : enhancements)
            if (enhancement.IsFor(side)) CharacterAbilities::EnhanceAbilities_Revamp(member, enhancement);
        CharacterAbilities::AdjustAbilitiesForSynergy_Revamp(member);
        CharacterAbilities::CheckForPowerEpisodeIndex(member, mode, diffIndex);
        // A negative index means that the fight has no number, and this step is left out.
        if (fightIndex >= 0) CharacterAbilities::CheckForPowerFightIndex(member, mode, fightIndex);
    };
    // A missing team counts as an empty list, so the other team is still prepared.
    for (const auto& [team, side] :
         {std::pair(m_playerTagTeam, eEnhancementPlayer::PLAYER), std::pair(m_opponentTagTeam, eEnhancementPlayer::AI)})
        for (const Ptr<CharacterDetails>& member : team ? team->m_CharDetailsList : TagTeam::Characters())
            prepare(*member, side);
}

void TagManager::OnTag(bool isPlayer)
{
    const LevelManager* level = LevelManager::_instance.Get();
    if (!m_playerTagTeam || !m_opponentTagTeam || !level) return;
    // This must precede the next line: it moves the team's current index, so the fighter fetched
    // afterwards is the one who came in. Otherwise the energy would go to the one who left.
    TeamOf(isPlayer ? 1 : 2)->OnTag();
    ControlsScript* fighter = isPlayer ? GetActivePlayerControlScript() : GetActiveOpponentControlScript();
    fighter->SetEnergySystemValues();
    SpecialEvents::OnSpecialResetEvent(isPlayer, !isPlayer);
    constexpr auto talent = eTalentType::INCREASE_TAG_IN_ENERGY_RATE;
    // The talent counts for the player's side alone; a tag by the opponent brings no such energy.
    if (isPlayer)
        Talents::GainEnergy(*fighter, talent, Talents::Seconds(1, talent),
                            eTalentNotification::TALENT_TAG_IN_ENERGY_GAIN);
}

void TagManager::DisableNonPlayingCharacters()
{
    m_playerTagTeam->DisableNonPlaying();
    m_opponentTagTeam->DisableNonPlaying();
}

bool TagManager::IsPlayerGroup(const SceneObject& object) const
{
    // Fighters are named by team and place, so "Player11" contains "Player1" and belongs to the
    // player, while "Player20" doesn't.
    return m_playerTagTeam && object.Name().find(m_playerTagTeam->m_characterIdentifier) != std::string::npos;
}

std::string TagManager::GetActivePlayerName() const
{
    return m_playerTagTeam ? m_playerTagTeam->GetActiveCharacterName() : std::string();
}

std::string TagManager::GetActiveOpponentName() const
{
    return m_opponentTagTeam ? m_opponentTagTeam->GetActiveCharacterName() : std::string();
}

ControlsScript* TagManager::GetActivePlayerControlScript() const
{
    return m_playerTagTeam ? m_playerTagTeam->GetActivePlayer() : nullptr;
}

ControlsScript* TagManager::GetActiveOpponentControlScript() const
{
    return m_opponentTagTeam ? m_opponentTagTeam->GetActivePlayer() : nullptr;
}

bool TagManager::IsActive(bool isPlayer, int index) const
{
    const Ptr<TagTeam>& team = TeamOf(isPlayer ? 1 : 2);
    return team && team->m_currentPlayerIndex == index;
}

bool TagManager::HasStars() const
{
    const auto isStar = [](const Ptr<CharacterDetails>& member) {
        return member->m_characterRarity == eRarity::STAR_5 || member->m_characterRarity == eRarity::STAR_6;
    };
    // Looks at all members, including those outside the ring, and skips a team that isn't set.
    return std::ranges::any_of(std::initializer_list{m_playerTagTeam, m_opponentTagTeam}, [&](const auto& team) {
        return team && std::ranges::any_of(team->m_CharDetailsList, isStar);
    });
}
