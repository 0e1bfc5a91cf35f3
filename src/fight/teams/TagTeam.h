// A team of a match: its members in order, one of whom is in the ring. Its fighters are the objects "Game/Player10",
// "Game/Player11" and so on.
#pragma once

#include "engine/base/Heap.h"

#include <string>
#include <vector>

class CharacterDetails;
class ControlsScript;
class SceneObject;
class TagPlayer;
enum class eCharacterNames : int;

class TagTeam : public HeapObject
{
public:
    using Characters = std::vector<Ptr<CharacterDetails>>;

    Characters m_CharDetailsList;
    int m_currentPlayerIndex = 0;
    int m_playerToBeTaggedIn = 0;
    int m_playerIndexTaggedOut = 0;
    std::string m_characterIdentifier; // "Player1" or "Player2"
    std::vector<Ptr<TagPlayer>> m_playerList;

    void Init(Characters characters, std::string identifier);

    // --- Set-up, in this order

    /// Creates the team's fighters. False if a member can't be made.
    [[nodiscard]] bool CreateCharacters(SceneObject& root, bool isPlayer);
    void AddControlScript();
    void ControlScriptStart();
    /// If a member has taken over a signature of the other team, gives the member the ability that belongs to this
    /// signature, too.
    void SetAbilityForStolenMove(const TagTeam& others) const;

    // --- Questions

    int GetSize() const { return static_cast<int>(m_CharDetailsList.size()); }
    Ptr<TagPlayer> GetActiveTagPlayer() const;
    /// The fighter in the ring, and its object; both are null before the fighters are made.
    ControlsScript* GetActivePlayer() const;
    SceneObject* GetActivePlayerObject() const;
    std::string GetActiveCharacterName() const;
    /// Returns the character of a member; null if there is no such member.
    Ptr<CharacterDetails> GetPlayerDetails(int index) const;
    /// The first member of that gender; null or -1 if there is none.
    Ptr<CharacterDetails> GetPlayerDetailsByGender(bool isMale) const;
    int GetPlayerIndexByGender(bool isMale) const;
    bool HasFemaleCharacters() const { return GetPlayerIndexByGender(false) >= 0; }
    bool IsFemaleOnlyTeam() const { return GetPlayerIndexByGender(true) < 0; }
    /// All members except that one.
    Characters GetTeamMatesCharDetails(int index) const;
    /// Whether the member exists, can still fight and isn't in the ring.
    bool CanComeIn(int index) const;
    /// The first member who can come in; -1 if there is none.
    int GetAnotherAlivePlayerIndex() const;

    // --- Partners: their places in the team, or -1

    /// The member who would fight better now than the one in the ring. The more tags there have been, the greater this
    /// member's lead in health must be.
    int FindBetterPartner(int tagCount) const;
    /// Returns a partner for a fighter who must leave the ring: one who would fight better if possible (see
    /// FindBetterPartner), otherwise any who can still fight.
    int FindPartner(int tagCount) const;
    /// Choose a partner for a joint move at random: the first function among all partners, the second among those with
    /// one of the names.
    int GetTagTandemMateIndexForGenericTandem() const;
    int GetTagTandemMateIndexForCharSpecific(const std::vector<eCharacterNames>& names) const;

    // --- Tags

    void OnTag();
    /// Hides the members outside the ring.
    void DisableNonPlaying();

    void Describe(Fields& f) override;

private:
    Ptr<TagPlayer> CreateSingleCharacter(int index, bool isPlayer);
};
