// A member's wrestlers in an alliance war: the defenders with their nodes, and the attackers. Each member has a text of
// their own in the alliance's shared data, which the rival reads, too.
#pragma once

#include "roster/CharacterDataSummary.h"

#include <vector>

struct DefendingCharacterData : CharacterDataSummary
{
    int m_NodeID = -1; // the node that the defender guards; -1: none yet

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};

struct ActiveMemberInfo
{
    explicit ActiveMemberInfo(std::string userName, const std::string& text = {});

    std::string UserName;
    std::vector<DefendingCharacterData> m_ListOfDefendingCharacters;
    std::vector<CharacterDataSummary> m_ListOfAttackingCharaters;
    bool IsDirty = false; // whether this game has changed the member's wrestlers, and not written them yet

    int DefendersPlaced() const;
    /// Returns the member's defender at the node; null if there is none.
    const DefendingCharacterData* GetDefenderAtNode(int node) const;
    /// Moves the member's defender from `node` to `target`.
    void UpdateNodeIndex(int node, int target);
    /// Returns the member whose defender stands at the node; null if there is none.
    static const ActiveMemberInfo* AtNode(const std::vector<ActiveMemberInfo>& members, int node);

    std::string Pack() const;
    /// Reads the member's wrestlers from a text. Those beyond the places of a team are left out.
    void Load(const std::string& text);
};
