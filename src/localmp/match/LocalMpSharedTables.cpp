/*
 * Decides whether a match uses the current tables or those shipped with the game. Fingerprint sums
 * up this device's tables in a short text. If the session reports unlike tables, Roster and
 * MakeFighter use the packaged wrestlers, and BeginMatch reloads the abilities from packaged data
 * until EndMatch brings the current ones back.
 */
#include "localmp/match/LocalMpSharedTables.h"

#include "engine/base/Fnv1a.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/OwnContent.h"
#include "engine/data/Text.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/remotedata/GameBalancingPlugin.h"

#include <optional>

namespace {

// absent unless the devices of the match have unlike tables or packs: then both use what was shipped with the game
[[clang::no_destroy]] std::optional<Resources::OwnContent> ownContent;

// Without a session there is nobody to differ from, so the current tables stay in use.
bool AreTheSame()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    return !session || session->HasSameTables();
}

const CharMasterCollection& PackagedRoster()
{
    // Loaded at the first call and kept from then on. The scope ends with the lambda, so loads
    // after it aren't restricted to packaged data.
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
    // Folds the hash of each table into the running one, so the order of the tables counts as well
    // as their content.
    const auto add = [&hash](const Json& table) { hash = Fnv1a::Step64(hash, Fnv1a::Hash64(table.Write())); };
    for (const auto& [key, original] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        add(ToJson(static_cast<const CharacterDefinition&>(*original)));
        for (const CharacterRank& rank : original->m_characterRankList) add(ToJson(rank.GetLevelList()));
    }
    add(ToJson(AbilityCollection::Current()));
    add(ToJson(AbilityCategoryDetails::Current()));
    // Padded to 16 digits: a hash of 0x1f gives 000000000000001f.
    return Text::Format("{0:x16}", hash);
}

const CharMasterCollection* LocalMpSharedTables::Roster() { return AreTheSame() ? nullptr : &PackagedRoster(); }

std::shared_ptr<CharacterDetails> LocalMpSharedTables::MakeFighter(eCharacterNames name, eRarity rarity)
{
    return LocalMpDualFightBootstrap::MakeFighter(name, rarity, Roster());
}

void LocalMpSharedTables::BeginMatch()
{
    // Ends an earlier match first, so that its packaged abilities don't remain when the tables are
    // the same this time.
    EndMatch();
    if (AreTheSame()) return;
    ownContent.emplace();
    const GameBalancingPlugin::PackagedOnly scope;
    ReloadAbilities();
}

void LocalMpSharedTables::EndMatch()
{
    if (!ownContent) return;
    // Must come before the reload, or the abilities would be read again while the match's content
    // is still in force.
    ownContent.reset();
    ReloadAbilities();
}
