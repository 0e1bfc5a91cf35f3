#include "localmp/match/LocalMpSharedTables.h"

#include "engine/base/Fnv1a.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/remotedata/GameBalancingPlugin.h"

namespace {

bool hasPackagedAbilities = false;

bool AreTheSame()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    return !session || session->HasSameTables();
}

const CharMasterCollection& PackagedRoster()
{
    static const Warehouse& packaged = *[] {
        const GameBalancingPlugin::PackagedOnly scope;
        auto* tables = new Warehouse;
        tables->InitializeNow();
        return tables;
    }();
    return packaged.m_CharMasterCollection;
}

void ReloadAbilities()
{
    AbilityCollection::Reload();
    AbilityCategoryDetails::Reload();
}

}

std::string LocalMpSharedTables::Fingerprint()
{
    uint64_t hash = Fnv1a::Offset64;
    const auto add = [&hash](const Json& table) { hash = Fnv1a::Step64(hash, Fnv1a::Hash64(table.Write())); };
    for (const auto& [key, original] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        add(ToJson(static_cast<const CharacterDefinition&>(*original)));
        for (const CharacterRank& rank : original->m_characterRankList) add(ToJson(rank.GetLevelList()));
    }
    add(ToJson(AbilityCollection::Current()));
    add(ToJson(AbilityCategoryDetails::Current()));
    return Text::Format("{0:x16}", hash);
}

std::shared_ptr<CharacterDetails> LocalMpSharedTables::MakeFighter(eCharacterNames name, eRarity rarity)
{
    return LocalMpDualFightBootstrap::MakeFighter(name, rarity, AreTheSame() ? nullptr : &PackagedRoster());
}

void LocalMpSharedTables::BeginMatch()
{
    EndMatch();
    if (AreTheSame()) return;
    const GameBalancingPlugin::PackagedOnly scope;
    ReloadAbilities();
    hasPackagedAbilities = true;
}

void LocalMpSharedTables::EndMatch()
{
    if (std::exchange(hasPackagedAbilities, false)) ReloadAbilities();
}
