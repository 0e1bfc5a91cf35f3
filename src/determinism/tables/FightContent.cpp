#include "determinism/tables/FightContent.h"

#include "determinism/snapshot/Fnv1a.h"
#include "engine/data/WarmUp.h"

static uint64_t HashAll()
{
    uint64_t hash = Fnv1a::Offset64;
    for (const char* folder : {"06_CharacterAssets", "07_CardCollection", "08_CharacterDataAssets", "16_MoveAssets",
                               "18_ModifierAssets", "KRN", "animations", "characters"})
        hash = Fnv1a::Step64(hash, uint64_t{Resources::WarmUp(folder)});
    return hash;
}

uint64_t FightContent::Hash()
{
    static const uint64_t hash = HashAll();
    return hash;
}
