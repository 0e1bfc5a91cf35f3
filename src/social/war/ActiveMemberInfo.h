// What a member of an alliance brings to a war: whom he puts up for its defence, on which node each of them stands, and
// whom he attacks with. Each has a text of his own among what his alliance shares; rivals read it, too.
#pragma once

#include "roster/CharacterDataSummary.h"

#include <vector>

struct DefendingCharacterData : CharacterDataSummary
{
    int m_NodeID = -1; // -1: he has no place yet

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
    bool IsDirty = false; // changed here, and not written yet

    int DefendersPlaced() const;
    /// Null where none of his stands there.
    const DefendingCharacterData* GetDefenderAtNode(int node) const;
    /// The first one who stands there goes elsewhere.
    void UpdateNodeIndex(int node, int target);
    /// The member whose defender stands at the node. Null where none has one there.
    static const ActiveMemberInfo* AtNode(const std::vector<ActiveMemberInfo>& members, int node);

    std::string Pack() const;
    /// What a text names beyond the places of a team is left out.
    void Load(const std::string& text);
};
