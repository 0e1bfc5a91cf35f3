// A team of a match: its members in their order, of whom one is in the ring. Its fighters stand in the scene as
// "Game/Player10", "Game/Player11" and so on.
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

    /// False where a member can't be made.
    [[nodiscard]] bool CreateCharacters(SceneObject& root, bool isPlayer);
    void AddControlScript();
    void ControlScriptStart();
    /// Who has taken over a signature from the other team also gets what it does there.
    void SetAbilityForStolenMove(const TagTeam& others) const;

    // --- Questions

    int GetSize() const { return static_cast<int>(m_CharDetailsList.size()); }
    Ptr<TagPlayer> GetActiveTagPlayer() const;
    /// Null before the fighters are made; so is the object.
    ControlsScript* GetActivePlayer() const;
    SceneObject* GetActivePlayerObject() const;
    std::string GetActiveCharacterName() const;
    /// Absent where there is no such member.
    Ptr<CharacterDetails> GetPlayerDetails(int index) const;
    /// The first one of them; absent or -1 without one.
    Ptr<CharacterDetails> GetPlayerDetailsByGender(bool isMale) const;
    int GetPlayerIndexByGender(bool isMale) const;
    bool HasFemaleCharacters() const { return GetPlayerIndexByGender(false) >= 0; }
    bool IsFemaleOnlyTeam() const { return GetPlayerIndexByGender(true) < 0; }
    /// But for that member.
    Characters GetTeamMatesCharDetails(int index) const;
    /// There is such a member, who can still fight and isn't in the ring.
    bool CanComeIn(int index) const;
    /// The first of them; -1 for nobody.
    int GetAnotherAlivePlayerIndex() const;

    // --- Partners: their places in the team, or -1

    /// Who had better come in now. The more often they have changed, the more he must be ahead.
    int FindBetterPartner(int tagCount) const;
    /// A partner for one who must go: without anybody better, whoever can still fight.
    int FindPartner(int tagCount) const;
    /// By lot, for a move of two partners that anybody can help with, or only those.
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
