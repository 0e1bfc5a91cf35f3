// The catalogue of abilities: one definition for each kind. Read once; fighters work with abilities made from it.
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
    /// The game's: from its remote file, or from the packaged one where that has nothing usable.
    static const AbilityCollection& Current();
    /// Reads them anew, for a game that starts again.
    static void Reload();

    /// Null for NONE, and for kinds that it doesn't know.
    const AbilityDefinition* GetDefinition(eCharacterAbility kind) const;
    /// A new one on that heap; absent as above.
    Ptr<AbilityBase> GetAbility(eCharacterAbility kind, Heap& heap) const;
    eAbilityCategoryType GetCategoryType(eCharacterAbility kind) const;
    bool IsInitialized() const { return !m_ListAbilities.empty(); }

    void OnLoaded() override;
    void Describe(Fields& f) override;

private:
    std::vector<AbilityDefinition> m_ListAbilities;
    std::unordered_map<eCharacterAbility, size_t> m_places;
};
