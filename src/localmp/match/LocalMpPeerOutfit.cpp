/*
 * Turns the outfit number sent by the other device into an outfit for the local fighter: Resolve
 * checks its range, then Apply looks it up in the item tables.
 */
#include "localmp/match/LocalMpPeerOutfit.h"

#include "items/tables/ItemTables.h"
#include "localmp/protocol/FighterSpec.h"
#include "roster/CharacterDetails.h"

eCharOutFitIDs LocalMpPeerOutfit::Resolve(const LocalMpProtocol::FighterSpec& spec)
{
    // Checked before the cast: 0, negative numbers, and Max or above all give None.
    const bool exists = spec.outfit > 0 && spec.outfit < static_cast<int>(eCharOutFitIDs::Max);
    return exists ? static_cast<eCharOutFitIDs>(spec.outfit) : eCharOutFitIDs::None;
}

eCharOutFitIDs LocalMpPeerOutfit::Apply(CharacterDetails& details, const LocalMpProtocol::FighterSpec& spec)
{
    const eCharOutFitIDs worn = Resolve(spec);
    if (worn == eCharOutFitIDs::None) return worn;
    const CharOutfit* outfit = ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, worn);
    // The rarity counts in both cases; the outfit may be meant for either of the fighter's two
    // identifiers. Without a match, details stays unchanged.
    const bool fits = outfit && (outfit->IsFor(details.m_eNames, details.m_characterRarity) ||
                                 outfit->IsFor(details.m_IsActualChar, details.m_characterRarity));
    if (fits) details.m_eAppliedOutFit = worn;
    return fits ? worn : eCharOutFitIDs::None;
}
