// The definitions of triumphs, their collections and tasks, as the table "TriumphCollection" has them.
#pragma once

#include "engine/base/NamedEnum.h"
#include "items/Reward.h"
#include "modes/quests/TaskBase.h"

NAMED_ENUM(eCollnType, REGULAR, MAX)

struct CollectionDefination
{
    std::string m_strCollnID; // key of the collection's name
    int m_UnlockLevel = 0;    // the player's level from which on the collection is open
    std::vector<TaskDefinition> m_CollnTaskDefn;
    eCollnType m_eCollnType = eCollnType::MAX;
    Reward m_CompletionRwds;

    bool IsValid() const { return m_eCollnType == eCollnType::REGULAR && !m_CollnTaskDefn.empty(); }
    void Describe(Fields& f);
};

/// A triumph's place in saves, which doesn't depend on its place in the table.
NAMED_ENUM(eTriumph, NONE = -1, TRIUMPH_1, TRIUMPH_2, TRIUMPH_3, TRIUMPH_4, TRIUMPH_5, TRIUMPH_6, TRIUMPH_7, TRIUMPH_8,
           TRIUMPH_9, TRIUMPH_10, TRIUMPH_11, TRIUMPH_12, TRIUMPH_13, TRIUMPH_14, TRIUMPH_15, TRIUMPH_16, TRIUMPH_17,
           TRIUMPH_18, TRIUMPH_19, TRIUMPH_20, MAX)

struct TriumphDefination
{
    std::string m_strTriumphID; // key of the triumph's name
    std::vector<CollectionDefination> m_CollnDefn;
    eTriumph m_eTriumph = eTriumph::NONE;
    Reward m_CompletionRwds;

    bool IsValid() const { return eTriumph::NONE < m_eTriumph && m_eTriumph < eTriumph::MAX && !m_CollnDefn.empty(); }
    void Describe(Fields& f);
};
