// All synergies of the game.
#pragma once

#include "engine/scene/Routine.h"
#include "roster/synergies/SynergyData.h"

#include <memory>
#include <unordered_map>

class SynergyCollection
{
public:
    /// Whether synergies are switched off, because a sponsor wants all teams to be equal. Set by events.
    static inline bool (*AreOff)() = [] { return false; };

    // These three functions must be called in this order.
    void Load();
    /// Waits for the server's file with changes to single synergies, and applies them.
    Routine CheckAndMergeSynergyCollectionLite();
    /// Makes the synergies available by their ids.
    void InitializeData();
    bool IsInitialized() const { return !m_SynergyList.empty(); }

    /// Returns the synergy with that id; null if there is none.
    std::shared_ptr<const SynergyData> GetSynergy(eSynergyID id) const;
    /// The synergy's place in lists.
    static int GetSynergyOrder(eSynergyID id);
    static bool IsThisCharacterClassSpecificSynergy(eSynergyID id)
    {
        return id >= eSynergyID::CLASS_BRAWLER && id <= eSynergyID::CLASS_SHOWMAN;
    }

private:
    std::vector<SynergyData> m_SynergyList;
    std::unordered_map<eSynergyID, std::shared_ptr<const SynergyData>> m_CollectionSynergies;
};
