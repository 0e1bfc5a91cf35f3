// The catalogue of abilities: one definition for each kind. It is read once; fighters use abilities made from it.
#pragma once

#include "engine/base/Heap.h"
#include "engine/data/DataAsset.h"
#include "fight/abilities/AbilityDefinition.h"

#include <unordered_map>
#include <vector>

class AbilityBase;
class Heap;

class AbilityCollection : public DataAsset
{
public:
    /// The catalogue in use: from the remote file, or the packaged one if the remote file has nothing usable.
    static const AbilityCollection& Current();
    /// Reads the catalogue again, for a game that restarts.
    static void Reload();

    /// Returns the definition of a kind of ability; null for NONE and for unknown kinds.
    const AbilityDefinition* GetDefinition(eCharacterAbility kind) const;
    /// Makes a new ability on that heap; null for NONE and for unknown kinds.
    Ptr<AbilityBase> GetAbility(eCharacterAbility kind, Heap& heap) const;
    eAbilityCategoryType GetCategoryType(eCharacterAbility kind) const;
    bool IsInitialized() const { return !m_ListAbilities.empty(); }

    void OnLoaded() override;
    void Describe(Fields& f) override;

private:
    std::vector<AbilityDefinition> m_ListAbilities;
    std::unordered_map<eCharacterAbility, size_t> m_places;
};
