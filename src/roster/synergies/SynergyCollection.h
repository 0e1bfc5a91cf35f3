// All synergies of the game.
#pragma once

#include "engine/scene/Routine.h"
#include "roster/synergies/SynergyData.h"

#include <memory>
#include <unordered_map>

class SynergyCollection
{
public:
    /// Where a sponsor wants all teams to be alike. Events install it.
    static inline bool (*AreOff)() = [] { return false; };

    // In this order
    void Load();
    /// Waits for the file that changes single synergies.
    Routine CheckAndMergeSynergyCollectionLite();
    /// Makes them known by their ids.
    void InitializeData();
    bool IsInitialized() const { return !m_SynergyList.empty(); }

    /// Null for an id that there isn't.
    std::shared_ptr<const SynergyData> GetSynergy(eSynergyID id) const;
    /// Its place in lists.
    static int GetSynergyOrder(eSynergyID id);
    static bool IsThisCharacterClassSpecificSynergy(eSynergyID id)
    {
        return id >= eSynergyID::CLASS_BRAWLER && id <= eSynergyID::CLASS_SHOWMAN;
    }

private:
    std::vector<SynergyData> m_SynergyList;
    std::unordered_map<eSynergyID, std::shared_ptr<const SynergyData>> m_CollectionSynergies;
};
