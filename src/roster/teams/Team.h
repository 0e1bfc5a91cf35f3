// The player's team in one of the game's modes: its slots, and the manager beside them.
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

    std::string m_id; // of the event that it was made for
    std::vector<CharacterSlot> m_characterSlots;
    std::string m_managerKey;     // who stands beside it; empty for nobody
    std::string m_managerKeyPrev; // and who did last
    bool m_bTeamEditOptionEnabled = true;

    /// As the layout of that name says.
    void InitializeCharacterSlots(const std::string& layout);

    // --- Who stands where. Null for closed, empty and missing slots.

    int Count() const { return static_cast<int>(m_characterSlots.size()); }
    /// Of all slots, with their numbers as they are now and what they give each other.
    CharacterDetails::Squad GetCharacters();
    CharacterDetails* GetCharacterForSlot(int index);
    /// As he is: the two above give him the health that he has in this team. For whoever only looks, while he may be
    /// about to fight in another one.
    CharacterDetails* MemberInSlot(int index);
    /// The members who are there, as they are.
    CharacterDetails::Squad GetCharacterListForTeam();
    /// The key of whoever stood there last; empty for nobody.
    std::string GetCharacterForSlotPrev(int index) const;
    void SetCharacterForSlot(std::shared_ptr<CharacterDetails> character, int index);
    /// For an event: from then on it is closed. Whoever isn't owned comes as a copy.
    void SetCharactersForSlots(eGameMode mode, const std::vector<CharMasterDictKey>& squad, const std::string& id,
                               const CharMasterCollection& roster);
    bool IsCharacterInTeam(eCharacterNames name, eRarity rarity, bool teamLocked);

    bool IsSlotUnlocked(int index);
    int GetSlotUnlock(int index) const;
    bool GetSlotUnlocked(int index, int level) const { return level >= GetSlotUnlock(index); }
    int GetUnlockedSlotCount();
    /// As it would be for a player of that level, whatever has been opened here.
    int GetUnlockedSlotCountForLevel(int level) const;
    int GetNonEmptySlotCount() { return static_cast<int>(GetCharacterListForTeam().size()); }
    void UpdateUnLockKey();
    /// Levels for all slots, with commas between; one for fewer than five changes nothing.
    void UpdateVudNewUnlockLevel(const std::string& levels);

    void Reset();
    /// What closed slots hold stays.
    void ResetAllPlayerSelections();
    /// Nobody is on a way with it any more. Its members may be about to fight in another one, and stay as they are.
    void LetGo();
    /// After its last fight they rest, too.
    void ResetCharacters();
    /// Whoever may not fight in that versus mode leaves, as those who stand in other teams, or beyond that many slots.
    void ResetPvPCharacters(eGameMode mode, int slots, const std::vector<Team*>& others);

    // --- Health between fights

    float GetHealthForSlot(int index) const;
    void SetHealthForSlot(float health, int index);
    /// When his own has changed.
    void UpdateSlotHealthInRatio(const CharacterDetails& character);
    void ReduceHealthForCharacter(eCharacterNames name, eRarity rarity, float factor);
    bool AllCharactersInjured();

    // --- Others

    float GetTotalRating(bool forDefenseTeam);
    float TeamRating() { return CharacterDetails::GetTeamRating(GetCharacterListForTeam()); }
    void SetNodeIDForSlot(eCharacterNames name, eRarity rarity, int nodeID);
    /// What a node or an episode gives to everybody who joins.
    void CacheDynamicAbilities(const DynamicAbilityGroup& group, bool isNodeAbility);
    void ClearCacheDynamicAbilities();
    /// To those who stand in it now, and what their manager has for them.
    void GiveDynamicAbilities();
    /// An empty key for none.
    void SetTeamManagerSlot(const std::string& key);
    /// Null without one.
    std::shared_ptr<TeamManager> GetTeamManager() const;

    std::string Pack() const;
    /// Reads what makes sense of it; false where some didn't.
    bool LoadData(const std::string& text);

private:
    CharacterSlot* Slot(int index);
    const CharacterSlot* Slot(int index) const { return const_cast<Team*>(this)->Slot(index); }
    CharacterSlot* FindSlot(const std::string& characterKey);
    void PutIn(CharacterSlot& slot, std::shared_ptr<CharacterDetails> character);
    void Refresh(CharacterSlot& slot);
    void GiveDynamicAbilities(CharacterDetails& character) const;
    void PackSlots(PackedText& f);

    const TeamOwner* m_owner;
    std::vector<DynamicAbilityGroup> m_nodeAbilityList;
    std::vector<DynamicAbilityGroup> m_episodeAbilityList;
};
