// The player's team in one of the game's modes: its slots, and its manager.
#pragma once

#include "game/kinds/eGameMode.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/master/CharMasterCollection.h"
#include "roster/teams/CharacterSlot.h"

class PackedText;
class TeamManager;

class Team
{
public:
    explicit Team(const TeamOwner& owner) : m_owner(&owner) {}

    std::string m_id; // id of the event for which the team was made
    std::vector<CharacterSlot> m_characterSlots;
    std::string m_managerKey;     // key of the team's manager; empty: the team has none
    std::string m_managerKeyPrev; // key of the team's previous manager
    bool m_bTeamEditOptionEnabled = true;

    /// Creates the slots of the layout with that name.
    void InitializeCharacterSlots(const std::string& layout);

    // --- The members in their slots. Null for closed, empty and missing slots.

    int Count() const { return static_cast<int>(m_characterSlots.size()); }
    /// Returns the members, with one entry for each slot. Updates their numbers, including their synergies.
    CharacterDetails::Squad GetCharacters();
    CharacterDetails* GetCharacterForSlot(int index);
    /// Returns the member without changing anything. GetCharacterForSlot also sets the health that the wrestler has in
    /// this team, which would be wrong if the wrestler is about to fight in another one.
    CharacterDetails* MemberInSlot(int index);
    /// Returns the members without empty slots. Their health isn't changed.
    CharacterDetails::Squad GetCharacterListForTeam();
    /// The key of the wrestler who had the slot before; empty if there was none.
    std::string GetCharacterForSlotPrev(int index) const;
    void SetCharacterForSlot(std::shared_ptr<CharacterDetails> character, int index);
    /// Sets the team with which the player goes through an event; it can't be changed on the way. Wrestlers whom the
    /// player doesn't own are added as copies.
    void SetCharactersForSlots(eGameMode mode, const std::vector<CharMasterDictKey>& squad, const std::string& id,
                               const CharMasterCollection& roster);
    bool IsCharacterInTeam(eCharacterNames name, eRarity rarity, bool teamLocked);

    bool IsSlotUnlocked(int index);
    int GetSlotUnlock(int index) const;
    // At rest: nothing calls this yet
    bool GetSlotUnlocked(int index, int level) const { return level >= GetSlotUnlock(index); }
    int GetUnlockedSlotCount();
    /// Returns how many slots a player of that level has, regardless of slots that were opened in other ways.
    int GetUnlockedSlotCountForLevel(int level) const;
    int GetNonEmptySlotCount() { return static_cast<int>(GetCharacterListForTeam().size()); }
    void UpdateUnLockKey();
    /// Sets the player's levels that open the slots: one for each slot, separated by commas. A list with fewer than
    /// five levels changes nothing.
    void UpdateVudNewUnlockLevel(const std::string& levels);

    void Reset();
    /// Removes the wrestlers from all slots that the player has unlocked. Wrestlers in locked slots stay.
    void ResetAllPlayerSelections();
    /// Called when the player leaves the map or event for which the team was made: its members can then fight in other
    /// modes. They aren't healed, since they may be about to fight in another team.
    void ReleaseMembers();
    /// Called after the team's last fight: does what ReleaseMembers does, restores the members' health, and removes
    /// what the fights have added.
    void ResetCharacters();
    /// Removes members whose slot is beyond `slots`. Of the player's own wrestlers, also removes those who must rest or
    /// are in one of the other teams; in a cage tournament, removes all of them.
    void ResetPvPCharacters(eGameMode mode, int slots, const std::vector<Team*>& others);

    // --- Health between fights

    float GetHealthForSlot(int index) const;
    void SetHealthForSlot(float health, int index);
    /// Adapts the health in the wrestler's slot to a new full health: the part that is left stays the same.
    void UpdateSlotHealthInRatio(const CharacterDetails& character);
    void ReduceHealthForCharacter(eCharacterNames name, eRarity rarity, float factor);
    bool AllCharactersInjured();

    // --- The team's rating, abilities and manager

    float GetTotalRating(bool forDefenseTeam);
    float TeamRating() { return CharacterDetails::GetTeamRating(GetCharacterListForTeam()); }
    void SetNodeIDForSlot(eCharacterNames name, eRarity rarity, int nodeID);
    /// Stores the abilities that a node or an episode gives to every member, including those who join later.
    void CacheDynamicAbilities(const DynamicAbilityGroup& group, bool isNodeAbility);
    void ClearCacheDynamicAbilities();
    /// Gives the current members the abilities of the node or episode, and those of their manager.
    void GiveDynamicAbilities();
    /// Sets the team's manager. An empty key removes the manager.
    void SetTeamManagerSlot(const std::string& key);
    /// Null if the team has no manager.
    std::shared_ptr<TeamManager> GetTeamManager() const;

    std::string Pack() const;
    /// Reads the team from the save, as far as the text is valid. Returns false if a part was invalid.
    bool LoadData(const std::string& text);

private:
    CharacterSlot* Slot(int index);
    const CharacterSlot* Slot(int index) const { return const_cast<Team*>(this)->Slot(index); }
    CharacterSlot* FindSlot(const std::string& characterKey);
    void SetMember(CharacterSlot& slot, std::shared_ptr<CharacterDetails> character);
    void Refresh(CharacterSlot& slot);
    void GiveDynamicAbilities(CharacterDetails& character) const;
    void PackSlots(PackedText& f);

    const TeamOwner* m_owner;
    std::vector<DynamicAbilityGroup> m_nodeAbilityList;
    std::vector<DynamicAbilityGroup> m_episodeAbilityList;
};
