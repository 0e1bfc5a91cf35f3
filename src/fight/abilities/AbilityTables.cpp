// Reads the catalogues of abilities and of their categories, and finds entries in them.
#include "core/data/iCDNEngineJSON.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "services/logging/GameLog.h"

#include <algorithm>

namespace {

/// The remote table if it can be used, else the packaged one, else an empty one.
template <class Table> std::shared_ptr<const Table> Load(const char* remotePath, const char* packagedPath)
{
    auto remote = std::make_shared<Table>();
    // OnLoaded runs just when the remote data could be read. Whether the table is then used
    // depends on IsInitialized, so a table that was read but isn't usable also falls back to the
    // packaged one.
    if (iCDNEngineJSON().GetObject(remotePath, *remote)) remote->OnLoaded();
    if (remote->IsInitialized()) return remote;
    if (auto packaged = Resources::Load<Table>(packagedPath); packaged && packaged->IsInitialized()) return packaged;
    GameLog::Error(std::string("No table of abilities at ") + packagedPath);
    // Callers get a table in every case, which lets Current() dereference the result without a
    // test. Searches in the empty one simply find nothing.
    return std::make_shared<Table>();
}

std::shared_ptr<const AbilityCollection>& Abilities()
{
    // The pointer is created at the first call and not destroyed at exit, so code that runs during
    // shutdown can still reach it. It is null until the first Reload. Categories() works the same
    // way.
    static auto& table = *new std::shared_ptr<const AbilityCollection>;
    return table;
}

std::shared_ptr<const AbilityCategoryDetails>& Categories()
{
    static auto& table = *new std::shared_ptr<const AbilityCategoryDetails>;
    return table;
}

struct Shades
{
    const char* text;
    Color frame;
    Color fill;
};

// Maps 0 to 255 onto 0 to 1, so 255 gives 1 and 128 gives about 0.5. The colour is opaque.
Color FromBytes(float red, float green, float blue) { return {red / 255.0f, green / 255.0f, blue / 255.0f, 1.0f}; }

const Shades& ShadesOf(eAbilityColors color)
{
    // The place in this list is the numeric value of eAbilityColors, so the order must follow the
    // enum. The hex digits in the text are the fill colour: FF4747 is 255, 71, 71.
    static const std::vector<Shades> all{{"[FF4747]{0}[-]", FromBytes(255, 0, 0), FromBytes(255, 71, 71)},
                                         {"[40FF80]{0}[-]", FromBytes(0, 255, 0), FromBytes(64, 255, 128)},
                                         {"[58ACFF]{0}[-]", FromBytes(0, 158, 255), FromBytes(88, 172, 255)},
                                         {"[FF9900]{0}[-]", FromBytes(255, 128, 0), FromBytes(255, 153, 0)},
                                         {"[AF54FF]{0}[-]", FromBytes(136, 0, 255), FromBytes(175, 84, 255)},
                                         {"[FFFF5E]{0}[-]", FromBytes(255, 255, 0), FromBytes(255, 255, 94)},
                                         {"[34DEEB]{0}[-]", FromBytes(52, 222, 235), FromBytes(52, 222, 235)},
                                         {"[F00AFE]{0}[-]", FromBytes(240, 10, 254), FromBytes(240, 10, 254)}};
    // A value beyond the list, or a negative one, which becomes a huge number here, gets the first
    // entry.
    const size_t index = static_cast<size_t>(color);
    return all[index < all.size() ? index : 0];
}

}

// --- Abilities

const AbilityCollection& AbilityCollection::Current()
{
    // Loads at the first use. The reference lasts until the next Reload puts another table in its
    // place, and so do the pointers that GetDefinition returns; don't keep either across a Reload.
    if (!Abilities()) Reload();
    return *Abilities();
}

void AbilityCollection::Reload()
{
    Abilities() =
        Load<AbilityCollection>(StringIdentifier::CDN_PATH_ABILITY_FILES, StringIdentifier::SO_PATH_ABILITY_COLLECTION);
}

void AbilityCollection::OnLoaded()
{
    // Drops unusable entries and reports each, so that a single bad one doesn't cost the whole
    // catalogue.
    std::erase_if(m_ListAbilities, [](const AbilityDefinition& definition) {
        if (definition.IsValid()) return false;
        GameLog::Warn("The catalogue's ability " + EnumText(definition.m_eAbility) + " can't be used");
        return true;
    });
    // The places are worked out after the removal, because it shifts the entries behind. If a kind
    // occurs twice, say at 2 and 5, the later place 5 wins.
    m_places.clear();
    for (size_t i = 0; i < m_ListAbilities.size(); ++i) m_places[m_ListAbilities[i].m_eAbility] = i;
}

const AbilityDefinition* AbilityCollection::GetDefinition(eCharacterAbility kind) const
{
    const auto place = m_places.find(kind);
    return place == m_places.end() ? nullptr : &m_ListAbilities[place->second];
}

// Makes a new ability on the given heap at each call, or returns null for a kind that isn't in the
// catalogue.
Ptr<AbilityBase> AbilityCollection::GetAbility(eCharacterAbility kind, Heap& heap) const
{
    const AbilityDefinition* definition = GetDefinition(kind);
    return definition ? heap.Make<AbilityBase>(*definition) : nullptr;
}

eAbilityCategoryType AbilityCollection::GetCategoryType(eCharacterAbility kind) const
{
    const AbilityDefinition* definition = GetDefinition(kind);
    return definition ? definition->m_eAbilityType : eAbilityCategoryType::NONE;
}

void AbilityCollection::Describe(Fields& f)
{
    MEMBERS(f, m_ListAbilities);
    // Derived from the list by OnLoaded, so it isn't part of the data.
    SKIPPED(f, m_places);
}

// --- Their categories

const AbilityCategoryDetails& AbilityCategoryDetails::Current()
{
    // As with the abilities, the first use loads the table, and references into it end with the
    // next Reload.
    if (!Categories()) Reload();
    return *Categories();
}

void AbilityCategoryDetails::Reload()
{
    Categories() = Load<AbilityCategoryDetails>(StringIdentifier::CDN_PATH_ABILITY_CATEGORY_FILES,
                                                StringIdentifier::SO_PATH_ABILITY_DETAILS_COLLECTION);
}

void AbilityCategoryDetails::OnLoaded()
{
    // Both ends are excluded. The value serves as an index into the sets below, and an index
    // outside them would be undefined.
    const auto isReal = [](eAbilityCategoryType category) {
        return category > eAbilityCategoryType::NONE && category < eAbilityCategoryType::MAX;
    };
    std::erase_if(m_ListAbilityCategoryParams,
                  [&](const AbilityCategoryParams& record) { return !isReal(record.eAbilCategoryType); });
    // Cleared first, so that running this again on changed records leaves no old marks.
    m_buffs.reset();
    m_debuffs.reset();
    for (const AbilityCategoryParams& record : m_ListAbilityCategoryParams) {
        const auto category = static_cast<size_t>(record.eAbilCategoryType);
        m_buffs[category] = record.isBuff;
        m_debuffs[category] = record.isDebuff;
    }
}

// Answers false for a category outside the set, including a negative one, which turns into a huge
// index.
bool AbilityCategoryDetails::Has(const Set& set, eAbilityCategoryType category)
{
    const auto place = static_cast<size_t>(category);
    return place < set.size() && set[place];
}

// Searches the list in order and returns the first record of the category, or null.
const AbilityCategoryParams* AbilityCategoryDetails::Find(eAbilityCategoryType category) const
{
    const auto found =
        std::ranges::find(m_ListAbilityCategoryParams, category, &AbilityCategoryParams::eAbilCategoryType);
    return found == m_ListAbilityCategoryParams.end() ? nullptr : &*found;
}

AbilityCategoryDetails::Records AbilityCategoryDetails::GetAbilityParamsFromEnhancement(eEnhancementType type) const
{
    // The records are pointers into the table's own list, so they are valid as long as the table
    // is. No match gives an empty list.
    Records records;
    for (const AbilityCategoryParams& record : m_ListAbilityCategoryParams)
        if (Contains(record.enhancementTypes, type)) records.push_back(&record);
    return records;
}

AbilityCategoryDetails::Records AbilityCategoryDetails::GetAbilityParamsFromSynergy(eSynergyMultiplierType type) const
{
    Records records;
    for (const AbilityCategoryParams& record : m_ListAbilityCategoryParams)
        if (Contains(record.synergyTypes, type)) records.push_back(&record);
    return records;
}

// The text still contains {0}, which the caller has to replace with what is to be coloured.
std::string AbilityCategoryDetails::GetColorString(eAbilityColors color) { return ShadesOf(color).text; }
Color AbilityCategoryDetails::GetFrameColor(eAbilityColors color) { return ShadesOf(color).frame; }
Color AbilityCategoryDetails::GetFillColor(eAbilityColors color) { return ShadesOf(color).fill; }

void AbilityCategoryParams::Describe(Fields& f)
{
    MEMBERS(f, eAbilCategoryType, synergyTypes, enhancementTypes, isBuff, isDebuff, spriteName, enhancementType,
            synergyType, abilityColor, frameColor, fillColor);
}

void AbilityCategoryDetails::Describe(Fields& f)
{
    MEMBERS(f, m_ListAbilityCategoryParams);
    // OnLoaded fills both sets from the records, so changing a record's flags alone doesn't change
    // the sets.
    SKIPPED(f, m_buffs, m_debuffs);
}
