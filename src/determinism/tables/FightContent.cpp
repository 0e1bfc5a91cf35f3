/*
 * Folds two hashes for each content folder into a pair of running FNV-1a values, and hands the
 * pair out through a holder that is made at the first call and never freed.
 */
#include "determinism/tables/FightContent.h"

#include "engine/base/Fnv1a.h"
#include "engine/data/OfPackages.h"
#include "engine/data/WarmUp.h"

static FightContent::Hashes HashAll()
{
    FightContent::Hashes hashes{Fnv1a::Offset64, Fnv1a::Offset64};
    // Each step builds on the last one, so the order of the folders counts as well.
    for (const char* folder : {"06_CharacterAssets", "07_CardCollection", "08_CharacterDataAssets", "16_MoveAssets",
                               "18_ModifierAssets", "KRN", "animations", "characters"}) {
        const Resources::WarmFiles files = Resources::WarmUp(folder);
        hashes.shipped = Fnv1a::Step64(hashes.shipped, uint64_t{files.own});
        hashes.all = Fnv1a::Step64(hashes.all, uint64_t{files.all});
    }
    return hashes;
}

const FightContent::Hashes& FightContent::Get()
{
    static auto& hashes = *new OfPackages<Hashes>(HashAll);
    return hashes.GetOrMake();
}
