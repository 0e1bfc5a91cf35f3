/*
 * Fills a team's slots from a layout table, puts wrestlers into them, and carries their health,
 * abilities and manager from one fight to the next. A slot finds its wrestler through the owner,
 * so the lookup is repeated at each use and can give null. Slots keep a health of their own, which
 * Refresh writes into the wrestler when GetCharacters or GetCharacterForSlot hands one out. New
 * members go through SetMember. The slots must exist before LoadData runs, since it only fills the
 * ones that are there.
 */
#include "roster/teams/Team.h"

#include "core/data/PackedText.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "roster/DataTables.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/SquadInfo.h"
#include "roster/teams/TeamOwner.h"

#include <algorithm>

namespace {

struct CharacterSlotHolder
{
    std::vector<CharacterSlot> m_characterSlots;

    void Describe(Fields& f) { MEMBERS(f, m_characterSlots); }
};

// Stands between the slots and the manager's keys in the saved text. Pack writes it and LoadData
// splits at it, so changing it makes older saves lose their manager.
constexpr std::string_view beforeManager = "56;";

}

void Team::InitializeCharacterSlots(const std::string& layout)
{
    // Replaces the whole list, so members that were set before are gone, and pointers from Slot or
    // FindSlot no longer hold.
    m_characterSlots = DataTables::Read<CharacterSlotHolder>("02_PlayerData/" + layout + ".txt").m_characterSlots;
}

// --- The members in their slots

CharacterSlot* Team::Slot(int index)
{
    // The range is checked before the cast, because a negative index would turn into a huge
    // size_t.
    return index >= 0 && index < Count() ? &m_characterSlots[static_cast<size_t>(index)] : nullptr;
}

CharacterSlot* Team::FindSlot(const std::string& characterKey)
{
    // Empty slots are passed over, and the first slot with a matching key wins. The result points
    // into m_characterSlots.
    for (CharacterSlot& slot : m_characterSlots)
        if (CharacterDetails* character = slot.GetCharacter(*m_owner);
            character && character->GetCharacterKey() == characterKey)
            return &slot;
    return nullptr;
}

/// Updates the numbers of the team's member in this slot, and sets the health to what the slot says is left.
void Team::Refresh(CharacterSlot& slot)
{
    CharacterDetails* character = slot.GetCharacter(*m_owner);
    if (!character) return;
    // The slot stores what is left as a part of full health: half of a full health of 800 sets
    // 400.
    character->SetCurrentHealth(slot.HealthPart() * character->m_Health);
    character->CalculateCharStatsForCurrentRankLevel(true);
}

CharacterDetails::Squad Team::GetCharacterListForTeam()
{
    CharacterDetails::Squad squad;
    // Leaves out empty slots, so a position in this list is not a slot index. Slots holding A,
    // nothing and B give two entries here, but three in GetCharacters, the second one null.
    for (CharacterSlot& slot : m_characterSlots)
        if (CharacterDetails* character = slot.GetCharacter(*m_owner)) squad.push_back(character);
    return squad;
}

CharacterDetails::Squad Team::GetCharacters()
{
    CharacterDetails::Squad squad;
    for (CharacterSlot& slot : m_characterSlots) {
        Refresh(slot);
        squad.push_back(slot.GetCharacter(*m_owner));
    }
    // Comes after the loop, because synergies depend on the whole squad and each member's own
    // numbers must be up to date first.
    CharacterDetails::ComputeTotalStatsFromSynergies(squad);
    return squad;
}

CharacterDetails* Team::GetCharacterForSlot(int index)
{
    CharacterSlot* slot = Slot(index);
    if (!slot) return nullptr;
    Refresh(*slot);
    // Only the requested member is refreshed, but the synergies are computed for the whole team,
    // as they arise between members.
    CharacterDetails::ComputeTotalStatsFromSynergies(GetCharacterListForTeam());
    return slot->GetCharacter(*m_owner);
}

CharacterDetails* Team::MemberInSlot(int index)
{
    CharacterSlot* slot = Slot(index);
    return slot ? slot->GetCharacter(*m_owner) : nullptr;
}

std::string Team::GetCharacterForSlotPrev(int index) const
{
    const CharacterSlot* slot = Slot(index);
    return slot ? slot->m_SlotKeyPrev : "";
}

void Team::SetMember(CharacterSlot& slot, std::shared_ptr<CharacterDetails> character)
{
    slot.SetCharacterRef(std::move(character));
    // Asks the slot again instead of using the parameter, which may have been moved from. A null
    // character empties the slot, and the method then ends here.
    CharacterDetails* inside = slot.GetCharacter(*m_owner);
    if (!inside) return;
    // The abilities come before the calculation, so that it runs with them already on the
    // wrestler. Synergies are left to the callers, which compute them once after their last
    // change.
    GiveDynamicAbilities(*inside);
    inside->CalculateCharStatsForCurrentRankLevel(true);
}

void Team::SetCharacterForSlot(std::shared_ptr<CharacterDetails> character, int index)
{
    CharacterSlot* slot = Slot(index);
    if (!slot) return;
    SetMember(*slot, std::move(character));
    CharacterDetails::ComputeTotalStatsFromSynergies(GetCharacterListForTeam());
}

void Team::SetCharactersForSlots(eGameMode mode, const std::vector<CharMasterDictKey>& squad, const std::string& id,
                                 const CharMasterCollection& roster)
{
    // Runs over the slots, not over the squad: with five slots and a squad of three, slots 0 to 2
    // get the squad and slots 3 and 4 are emptied. Squad entries beyond the last slot are ignored.
    for (size_t i = 0; i < m_characterSlots.size(); ++i) {
        std::shared_ptr<CharacterDetails> character;
        if (i < squad.size()) {
            // The player's own wrestler is preferred. The roster makes a copy only if the owner
            // has none, and if that fails too, the slot ends up empty.
            character = m_owner->FindCharacter(SquadInfo{squad[i].characterNames, squad[i].rarity}.Key());
            if (!character) character = roster.MakeCharacter(squad[i].characterNames, squad[i].rarity);
            if (character) character->m_ActiveMode = mode;
        } else if (CharacterDetails* leaving = m_characterSlots[i].GetCharacter(*m_owner)) {
            // Has to happen before SetMember empties the slot, since the wrestler can't be reached
            // through it afterwards.
            leaving->RemoveDynamicAbilities_Revamp();
        }
        SetMember(m_characterSlots[i], std::move(character));
    }
    CharacterDetails::ComputeTotalStatsFromSynergies(GetCharacterListForTeam());
    m_id = id;
    // Marks the team as locked, which IsCharacterInTeam checks when it is called with teamLocked.
    m_bTeamEditOptionEnabled = false;
}

bool Team::IsCharacterInTeam(eCharacterNames name, eRarity rarity, bool teamLocked)
{
    // With teamLocked, members count only while the team can't be edited; without it, they count
    // in either state.
    return !(teamLocked && m_bTeamEditOptionEnabled) && FindSlot(SquadInfo{name, rarity}.Key());
}

// --- Slots

bool Team::IsSlotUnlocked(int index)
{
    CharacterSlot* slot = Slot(index);
    return slot && slot->IsUnlocked(*m_owner);
}

int Team::GetSlotUnlock(int index) const
{
    // A missing slot reports a level so high that GetSlotUnlocked says no for any level below it.
    constexpr int never = 999;
    const CharacterSlot* slot = Slot(index);
    return slot ? slot->m_UnlockNewLevel : never;
}

int Team::GetUnlockedSlotCount()
{
    return static_cast<int>(
        std::ranges::count_if(m_characterSlots, [this](CharacterSlot& slot) { return slot.IsUnlocked(*m_owner); }));
}

int Team::GetUnlockedSlotCountForLevel(int level) const
{
    // Looks only at the levels: slots that open at 1, 1, 5 and 10 give 3 for level 5.
    return static_cast<int>(
        std::ranges::count_if(m_characterSlots, [=](const auto& slot) { return slot.m_UnlockNewLevel <= level; }));
}

void Team::UpdateUnLockKey()
{
    for (CharacterSlot& slot : m_characterSlots) slot.UpdateSlotUnlockKey(m_owner->PlayerLevel());
}

void Team::UpdateVudNewUnlockLevel(const std::string& levels)
{
    constexpr size_t fewest = 5;
    const std::vector<std::string> values = Text::Split(levels, ",");
    // The test for the fewest values is part of the loop's condition, so "1,1,5" changes nothing.
    // "1,1,5,10,20" sets the first five slots and leaves a sixth as it was. An entry that isn't a
    // number becomes 0.
    for (size_t i = 0; values.size() >= fewest && i < std::min(values.size(), m_characterSlots.size()); ++i)
        m_characterSlots[i].m_UnlockNewLevel = Text::ToInt(values[i]).value_or(0);
}

void Team::Reset()
{
    // Empties locked slots too, unlike ResetAllPlayerSelections.
    for (CharacterSlot& slot : m_characterSlots) slot.SetCharacterRef(nullptr);
    m_bTeamEditOptionEnabled = true;
}

void Team::ResetAllPlayerSelections()
{
    for (CharacterSlot& slot : m_characterSlots)
        if (slot.IsUnlocked(*m_owner)) slot.SetCharacterRef(nullptr);
    m_bTeamEditOptionEnabled = true;
}

void Team::ReleaseMembers()
{
    ClearCacheDynamicAbilities();
    for (CharacterSlot& slot : m_characterSlots) {
        // Refills only the slot's health; the wrestler's own current health stays as it is.
        slot.m_SlotHealth = slot.m_SlotMaxHealth;
        if (CharacterDetails* character = slot.GetCharacter(*m_owner)) character->m_ActiveMode = eGameMode::NONE;
    }
    m_bTeamEditOptionEnabled = true;
}

void Team::ResetCharacters()
{
    // Must come first: it refills the slots' health, which the loop then copies into the members.
    ReleaseMembers();
    for (CharacterSlot& slot : m_characterSlots) {
        CharacterDetails* character = slot.GetCharacter(*m_owner);
        if (!character) continue;
        character->SetCurrentHealth(slot.m_SlotHealth);
        character->ResetClassBonusStat();
        character->RemoveDynamicAbilities_Revamp();
    }
}

void Team::ResetPvPCharacters(eGameMode mode, int slots, const std::vector<Team*>& others)
{
    for (int i = 0; i < Count(); ++i) {
        const CharacterDetails* character = GetCharacterForSlot(i);
        if (!character) continue;
        // Copies of wrestlers whom the player doesn't own fail this test, so they are removed only
        // if their slot is beyond the limit.
        const bool isOwned = m_owner->FindCharacter(character->GetCharacterKey()) != nullptr;
        const bool isElsewhere = std::ranges::any_of(others, [&](Team* other) {
            return other->IsCharacterInTeam(character->m_eNames, character->m_characterRarity, false);
        });
        // With `slots` at 3, the members at index 3 and above leave, whoever they are. Slot(i)
        // can't be null here, as i stays below Count().
        if (i >= slots || (isOwned && (mode == eGameMode::VEXHOLD || m_owner->IsResting(*character) || isElsewhere)))
            Slot(i)->SetCharacterRef(nullptr);
    }
}

// --- Health

float Team::GetHealthForSlot(int index) const
{
    const CharacterSlot* slot = Slot(index);
    return slot ? slot->m_SlotHealth : 0.0f;
}

void Team::SetHealthForSlot(float health, int index)
{
    CharacterSlot* slot = Slot(index);
    if (!slot) return;
    // An empty slot keeps this value unchecked. With a member, it is capped below: 900 for a
    // wrestler with a full health of 800 is stored as 800.
    slot->m_SlotHealth = health;
    if (const CharacterDetails* character = slot->GetCharacter(*m_owner)) {
        slot->m_SlotMaxHealth = character->m_Health;
        slot->m_SlotHealth = std::min(health, character->m_Health);
    }
}

void Team::UpdateSlotHealthInRatio(const CharacterDetails& character)
{
    CharacterSlot* slot = FindSlot(character.GetCharacterKey());
    if (!slot) return;
    // The part is taken before the new maximum is stored, so it still refers to the old one: 300
    // of 600 becomes 400 of 800.
    slot->m_SlotHealth = slot->HealthPart() * character.m_Health;
    slot->m_SlotMaxHealth = character.m_Health;
}

void Team::ReduceHealthForCharacter(eCharacterNames name, eRarity rarity, float factor)
{
    if (CharacterSlot* slot = FindSlot(SquadInfo{name, rarity}.Key())) slot->m_SlotHealth *= factor;
}

bool Team::AllCharactersInjured()
{
    // A member counts as fit only if both the slot's health and the wrestler's own are above zero
    // or at least not zero. Empty slots never count, so a team without members is reported as
    // injured.
    return std::ranges::none_of(m_characterSlots, [this](CharacterSlot& slot) {
        const CharacterDetails* character = slot.GetCharacter(*m_owner);
        return character && slot.m_SlotHealth != 0.0f && character->m_CurrentHealth != 0.0f;
    });
}

// --- The team's rating, abilities and manager

float Team::GetTotalRating(bool forDefenseTeam)
{
    float rating = 0.0f;
    for (CharacterSlot& slot : m_characterSlots)
        if (const CharacterDetails* character = slot.GetCharacter(*m_owner))
            rating += forDefenseTeam ? static_cast<float>(slot.DefenseRating(*character)) : character->m_CharRating;
    return rating;
}

void Team::SetNodeIDForSlot(eCharacterNames name, eRarity rarity, int nodeID)
{
    if (CharacterSlot* slot = FindSlot(SquadInfo{name, rarity}.Key())) slot->m_NodeID = nodeID;
}

void Team::CacheDynamicAbilities(const DynamicAbilityGroup& group, bool isNodeAbility)
{
    // Groups meant for the opponent are dropped. The others are only stored; current members get
    // them at the next GiveDynamicAbilities.
    if (!group.m_isForOpponent) (isNodeAbility ? m_nodeAbilityList : m_episodeAbilityList).push_back(group);
}
void Team::ClearCacheDynamicAbilities()
{
    m_nodeAbilityList.clear();
    m_episodeAbilityList.clear();
}

void Team::GiveDynamicAbilities(CharacterDetails& character) const
{
    // Old abilities are taken off before the stored ones are added, so that repeated calls don't
    // pile them up. The manager's are handled in the same way.
    character.RemoveDynamicAbilities_Revamp();
    character.AddDynamicAbilityCachedData_Revamp(m_nodeAbilityList, m_episodeAbilityList);
    character.RemoveManagerAbilities_Revamp();
    if (const auto manager = GetTeamManager()) manager->GiveAbilities(character);
}
void Team::GiveDynamicAbilities()
{
    for (CharacterDetails* character : GetCharacterListForTeam()) GiveDynamicAbilities(*character);
}

void Team::SetTeamManagerSlot(const std::string& key)
{
    m_managerKey = key;
    // The key is stored first because GetTeamManager looks it up from the member. A key that the
    // owner doesn't know is cleared again.
    if (!GetTeamManager()) m_managerKey.clear();
    m_managerKeyPrev = m_managerKey;
    // Also needed when the manager was removed, to take the old manager's abilities off the
    // members.
    GiveDynamicAbilities();
}

std::shared_ptr<TeamManager> Team::GetTeamManager() const
{
    return m_managerKey.empty() ? nullptr : m_owner->FindManager(m_managerKey);
}

// --- The save

void Team::PackSlots(PackedText& f)
{
    // Serves both for writing and for reading, depending on the PackedText, so the two directions
    // can't drift apart. The order of these calls is the format of the save.
    f(m_id);
    f(m_bTeamEditOptionEnabled, false);
    for (CharacterSlot& slot : m_characterSlots)
        f.Part([&] { return slot.Pack(); }, [&](const std::string& text) { return slot.LoadData(text, *m_owner); });
    f.SkipField();
}

std::string Team::Pack() const
{
    PackedText slots("~");
    // The cast is needed because PackSlots can also read into the team; used for writing, it takes
    // values from it.
    const_cast<Team*>(this)->PackSlots(slots);
    return slots.Text() + std::string(beforeManager) + m_managerKey + "|" + m_managerKeyPrev + "|";
}

bool Team::LoadData(const std::string& text)
{
    // An empty text counts as valid and leaves the team as it is.
    if (text.empty()) return true;
    const std::vector<std::string> parts = Text::Split(text, beforeManager);
    PackedText slots(parts[0], "~");
    PackSlots(slots);
    // A text without the manager's part keeps the present keys. The result tells only whether the
    // slots were sound.
    if (parts.size() < 2) return slots.IsSound();
    const std::vector<std::string> manager = Text::Split(parts[1], "|");
    // stores only the manager's key, since the table of managers may not have been read yet
    if (!manager[0].empty()) m_managerKey = manager[0];
    if (manager.size() > 1 && !manager[1].empty()) m_managerKeyPrev = manager[1];
    return slots.IsSound();
}
