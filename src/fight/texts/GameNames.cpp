/*
 * Translates enum values of the game into displayed names. Where the keys follow the enum names,
 * the key is built from the name, so renaming such a value changes the key that is looked up;
 * where they don't, a small constant table pairs each value with its key, and Name searches it.
 * Values that only mark the ends of an enum mostly give an empty string, so callers must expect
 * empty names. Characters are the exception: their names come from their records in the current
 * warehouse.
 */
#include "fight/texts/GameNames.h"

#include "engine/data/Texts.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/kinds/eMoveGender.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemInfo.h"
#include "items/kinds/eCurrency.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eTalentNotification.h"

namespace {

/// A value, and the key of its name.
template <class E> struct Named
{
    E value;
    const char* key;
};
// Searches from the front and returns the first match, which is fast enough for these short
// tables. The array's length is deduced, so a table can grow without other changes.
template <class E, size_t count> std::string Name(const Named<E> (&names)[count], E value, const char* otherwise = "")
{
    for (const Named<E>& it : names)
        if (it.value == value) return Texts::Get(it.key);
    // Without a fallback key, a value missing from the table gives an empty string instead of a
    // lookup with an empty key.
    return *otherwise ? Texts::Get(otherwise) : "";
}

// The collection is fetched anew on each call, so no reference to an earlier warehouse is kept.
const CharMasterCollection& Characters() { return Warehouse::Current().m_CharMasterCollection; }

}

// --- Modes and fights

std::string GameTexts::GetModeName(eGameMode mode)
{
    static constexpr Named<eGameMode> names[] = {{eGameMode::STORY_MODE, "k_MODE_STORY"},
                                                 {eGameMode::PVE_EVENT, "k_MODE_PVE_EVENT"},
                                                 {eGameMode::PVP_DEFENSE, "k_MODE_PVP_DEFENSE"},
                                                 {eGameMode::PVP_EVENT, "k_MODE_PVP_EVENT"},
                                                 {eGameMode::PVP_RIVAL, "k_MODE_PVP_RIVAL"},
                                                 {eGameMode::QUEST, "k_MODE_QUEST"},
                                                 {eGameMode::ALLIANCE_EVENT, "k_MODE_ALLIANCE_EVENTS"},
                                                 {eGameMode::ALLIANCE_RIVAL, "k_MODE_ALLIANCE_RIVAL"},
                                                 {eGameMode::ALLIANCE_SEASONS, "k_MDOE_ALLIANCE_SEASONS"},
                                                 {eGameMode::ALLIANCE_WAR, "k_WAR_TITLE"},
                                                 {eGameMode::CAMPAIGN_EVENT, "k_MODE_CAMPAIGN_EVENT"},
                                                 {eGameMode::VEXHOLD, "k_MODE_VH"},
                                                 {eGameMode::ROAD_TO_GLORY, "k_MODE_RTG"}};
    return Name(names, mode);
}

std::string GameTexts::GetFightTypeOnly(eFightType type)
{
    // Only types strictly between these two have such a text. The test relies on the enum's order,
    // so a new type declared after FIGHT_1v1_VEXHOLD gets an empty name.
    if (type <= eFightType::NONE || type >= eFightType::FIGHT_1v1_VEXHOLD) return {};
    // Cuts off the first six characters without comparing them: FIGHT_3v3_TAG becomes "3v3_TAG"
    // and gives "k_FIGHT_TYPE_3v3_TAG_ONLY". Each type in the range therefore needs a name with
    // this prefix; substr would throw on a name shorter than that.
    std::string name = EnumText(type).substr(std::string("FIGHT_").size());
    // The keys for these two types don't follow their enum names, so the cut name is replaced.
    if (type == eFightType::FIGHT_HANDICAP) name = "TAG_HANDICAP";
    if (type == eFightType::FIGHT_2v2_MIX_TAG) name = "MIXED_TAG";
    return Texts::Get("k_FIGHT_TYPE_" + name + "_ONLY");
}

std::string GameTexts::GetMatchFightName(eFightType type)
{
    using enum eFightType;
    // The three handicap types share one title; GetMatchFightInfo tells them apart. Types that
    // aren't listed give an empty string.
    static constexpr Named<eFightType> names[] = {
        {FIGHT_TAG, "k_MATCH_TAG_2V2_TITLE"},           {FIGHT_TAG_TITLE, "k_MATCH_TAG_2V2_TITLE"},
        {FIGHT_HANDICAP, "k_MATCH_HANDICAP_TITLE"},     {FIGHT_1v3_HANDICAP, "k_MATCH_HANDICAP_TITLE"},
        {FIGHT_2v3_HANDICAP, "k_MATCH_HANDICAP_TITLE"}, {FIGHT_3v3_TAG, "k_MATCH_TAG_3V3_TITLE"},
        {FIGHT_3v3_TAG_TITLE, "k_MATCH_TAG_3V3_TITLE"}, {FIGHT_2v2_MIX_TAG, "k_MATCH_TAG_MIX_TITLE"}};
    return Name(names, type);
}

std::string GameTexts::GetMatchFightInfo(eFightType type)
{
    using enum eFightType;
    // Here tag matches of two and of three share one text, while each handicap type has its own. A
    // type added to the titles needs a row here as well, or its info stays empty.
    static constexpr Named<eFightType> names[] = {
        {FIGHT_TAG, "k_MATCH_TAG_INFO"},
        {FIGHT_TAG_TITLE, "k_MATCH_TAG_INFO"},
        {FIGHT_3v3_TAG, "k_MATCH_TAG_INFO"},
        {FIGHT_3v3_TAG_TITLE, "k_MATCH_TAG_INFO"},
        {FIGHT_HANDICAP, "k_MATCH_HANDICAP_1V2_INFO"},
        {FIGHT_1v3_HANDICAP, "k_MATCH_HANDICAP_1V3_INFO"},
        {FIGHT_2v3_HANDICAP, "k_MATCH_HANDICAP_2V3_INFO"},
        {FIGHT_2v2_MIX_TAG, "k_MATCH_TAG_MIX_INFO"},
    };
    return Name(names, type);
}

/// The key of the match's name, such as "k_MATCH_CAGE"; empty for matches without special rules.
static std::string MatchKey(eMatchType type)
{
    // STANDARD and RANDOM lie inside the enum's range, so they have to be excluded by name.
    bool hasRules =
        type > eMatchType::NONE && type < eMatchType::MAX && type != eMatchType::STANDARD && type != eMatchType::RANDOM;
    return hasRules ? "k_MATCH_" + Text::ToUpper(EnumText(type)) : "";
}
std::string GameTexts::GetMatchTypeName(eMatchType type)
{
    std::string key = MatchKey(type);
    // An empty key is returned as the empty name; otherwise "_TITLE" would be looked up by itself.
    return key.empty() ? key : Texts::Get(key + "_TITLE");
}
std::string GameTexts::GetLastMoveName(eMoveType type) { return Texts::Get("k_CAMPAIGN_MOVE_" + EnumText(type)); }
std::string GameTexts::GetMatchTypeInfo(eMatchType type, bool isInHell)
{
    std::string key = MatchKey(type);
    if (key.empty()) return key;
    // EVENT_B alone has two descriptions, and isInHell chooses between the endings "_1" and "_2".
    // For other types the flag has no effect.
    const char* variant = type != eMatchType::EVENT_B ? "" : isInHell ? "_1" : "_2";
    return Texts::Get(key + "_INFO" + variant);
}

// --- Characters and their properties

std::string GameTexts::GetRarityName(eRarity rarity)
{
    // NONE and MAX are limits without a name. GetItemCatName relies on this check when it casts a
    // plain number to a rarity.
    bool hasName = rarity > eRarity::NONE && rarity < eRarity::MAX;
    return hasName ? Texts::Get("k_RARITY_" + EnumText(rarity)) : "";
}

std::string GameTexts::GetClassName(eCharacterColors color)
{
    // This value has a key that doesn't follow its enum name. The range below begins after it, so
    // without this line it would give an empty string.
    if (color == eCharacterColors::TRANSPERENT) return Texts::Get("k_CLASS_BASIC");
    bool hasName = color > eCharacterColors::TRANSPERENT && color < eCharacterColors::MAX;
    return hasName ? Texts::Get("k_CLASS_" + EnumText(color)) : "";
}

std::string GameTexts::GetShowTypeName(eShowType show)
{
    // The key is in the plural, unlike the enum name, so it can't be built like the others.
    if (show == eShowType::FREE_AGENT) return Texts::Get("k_SHOW_FREE_AGENTS");
    // The values from SPECIAL_1 up to, but not including, ZOMBIE give no name although they lie
    // inside the valid range. A value inserted between them is left without a name too.
    bool isOfEvent = show >= eShowType::SPECIAL_1 && show < eShowType::ZOMBIE;
    bool hasName = show > eShowType::NONE && show < eShowType::MAX && !isOfEvent;
    return hasName ? Texts::Get("k_SHOW_" + EnumText(show)) : "";
}

std::string GameTexts::GetTagTypeName(eCharacterTag tag) { return Texts::Get("k_" + EnumText(tag)); }

std::string GameTexts::GetGenderName(eMoveGender gender)
{
    // Any value other than FEMALE_ONLY gets the male text.
    return Texts::Get(gender == eMoveGender::FEMALE_ONLY ? "k_SQUAD_GENDER_FEMALE" : "k_SQUAD_GENDER_MALE");
}

std::string GameTexts::GetCharacterName(eCharacterNames name)
{
    // A character can exist in several rarities, and the one of lowest rarity supplies the name.
    // If none is found, the enum's name is shown, so the result isn't empty for lack of a record.
    const CharacterDetails* character = Characters().GetCharacterOfLowestRarity(name, false);
    return character ? character->GetNameDisplay() : EnumText(name);
}

std::string GameTexts::GetCharacterNameWithClass(eCharacterNames name, bool matchExactCharacter)
{
    // The second argument differs from that in GetCharacterName, so the two functions may find
    // different records for the same name.
    const CharacterDetails* character = Characters().GetCharacterOfLowestRarity(name, true);
    if (!character) return EnumText(name);
    std::string shown = character->GetNameDisplay();
    // The class is that of the record found above, so it is shown only if the caller means that
    // exact character.
    return matchExactCharacter ? shown + " " + GetClassName(character->m_characterColors) : shown;
}

std::string GameTexts::GetCharacterNameWithClassMultiple(const std::vector<eCharacterNames>& names,
                                                         bool matchExactCharacter)
{
    // Each lambda has the flag written into it and captures nothing, so both can convert to plain
    // function pointers.
    return matchExactCharacter
               ? Joined<eCharacterNames>(names, [](auto it) { return GetCharacterNameWithClass(it, true); })
               : Joined<eCharacterNames>(names, [](auto it) { return GetCharacterNameWithClass(it, false); });
}

// --- Items and notices

static std::string CurrencyName(eCurrency currency)
{
    static constexpr Named<eCurrency> names[] = {{eCurrency::Gold, "k_ITEM_CURRENCY_GOLD"},
                                                 {eCurrency::Hustle, "k_ITEM_CURRENCY_HUSTLE"},
                                                 {eCurrency::MatchChips, "k_ITEM_CURRENCY_MATCH_CHIPS"},
                                                 {eCurrency::Respect, "k_ITEM_CURRENCY_RESPECT"},
                                                 {eCurrency::Special, "k_ITEM_CURRENCY_SPECIAL"},
                                                 {eCurrency::Special2, "k_ITEM_CURRENCY_SPECIAL2"},
                                                 {eCurrency::Special3, "k_ITEM_CURRENCY_SPECIAL3"},
                                                 {eCurrency::Special4, "k_ITEM_CURRENCY_SPECIAL4"},
                                                 {eCurrency::Special5, "k_ITEM_CURRENCY_SPECIAL5"},
                                                 {eCurrency::Special6, "k_ITEM_CURRENCY_SPECIAL6"},
                                                 {eCurrency::Currency1, "k_ITEM_CURRENCY_CURRENCY1"}};
    // Cash isn't in the table; it is the fallback, so an unknown currency is shown as cash too.
    return Name(names, currency, "k_ITEM_CURRENCY_CASH");
}

std::string GameTexts::GetItemCatName(const ItemInfo& item)
{
    return GetItemCatName(item.Item, item.Subtype1, item.Subtype2);
}

std::string GameTexts::GetItemCatName(eItemCategory category, int subtype1, int subtype2)
{
    using enum eItemCategory;
    // Covers the categories whose name doesn't depend on a subtype. Some share a key, such as the
    // three kinds of skill material. CHARACTERS, CURRENCY and TOKEN are handled before the table
    // is searched.
    static constexpr Named<eItemCategory> names[] = {
        {CHAR_LEVELUP_MATERIAL, "k_QUEST_ITEMCAT_LVLUPMAT"},
        {CHAR_RANKUP_MATERIAL, "k_QUEST_ITEMCAT_RANKUPMAT"},
        {HEAL_REVIVE_KIT, "k_QUEST_ITEMCAT_HEAL_REVIVE_KIT"},
        {BOOSTS, "k_QUEST_ITEMCAT_BOOST"},
        {GACHA_SHARDS, "k_ITEM_SHARD"},
        {ENERGY_REFILLS, "k_QUEST_ITEMCAT_ENERGY_REFILL"},
        {OVERDRIVE_MATERIAL, "k_QUEST_ITEMCAT_OVERDRIVE"},
        {SKILL_MATERIAL_SMASH, "k_QUEST_ITEMCAT_SKILL"},
        {SKILL_MATERIAL_STYLE, "k_QUEST_ITEMCAT_SKILL"},
        {SKILL_MATERIAL_STEAL, "k_QUEST_ITEMCAT_SKILL"},
        {ALLIANCE_HEAL_REVIVE_KIT, "k_QUEST_ITEMCAT_ALLIANCE_HEAL_REVIVE_KIT"},
        {GACHA_SHARED_KEYS, "k_GACHA_SHARED_KEY_TITLE"},
        {FREE_AGENT, "k_FREE_AGENT_MAT_NAME"},
        {PROFILE_ICONS, "k_PROFILE_ICON"},
        {VH_TOKEN, "k_VH_TOKEN"},
        {MGR_CONTRACT_MATERIAL, "k_QUEST_ITEMCAT_MGR_CONTRACT"},
        {MGR_RANKUP_CARDS, "k_QUEST_ITEMCAT_MGR_CARD"},
        {CHAR_OUTFIT, "k_SQUAD_NAV_OUTFITS"},
        {VERSUS_BOOST, "k_ITEM_VERSUS_BOOST"},
        {TEAM_MANAGER, "k_TAB_MANAGERS"},
        {TITLE, "k_TITLE_SELECT"},
        {AUTO_WIN_TICKET, "k_ITEM_AUTO_WIN_TICKET"},
        {GACHA_REROLL, "k_ITEM_GACHA_REROLL"},
        {SPONSORED_EV_POINTS, "k_ITEM_SPONSORED_EV_POINTS"},
        {ALLIANCE_LOYALTY_POINTS, "k_ITEM_AL_LOYALTY"},
        {ALLIANCE_POINT_MULTIPLIER, "k_ITEM_AL_MULTIPLIER"},
        {VIP_POINTS, "k_ITEM_VIP_POINTS"},
    };
    // For characters, subtype2 is a rarity, and -1 stands for no particular one, which gives the
    // generic name.
    if (category == CHARACTERS)
        return subtype2 == -1 ? Texts::Get("k_SUPERSTAR_GENERIC")
                              : Texts::Format("k_SUPERSTAR_RARITY", GetRarityName(static_cast<eRarity>(subtype2)));
    // For currencies, subtype1 is the currency's enum value.
    if (category == CURRENCY) return CurrencyName(static_cast<eCurrency>(subtype1));
    // Only subtype 1 has a name. Other tokens return an empty string from here and never reach the
    // fallback to the enum's name.
    if (category == TOKEN) return subtype1 == 1 ? Texts::Get("k_ITEM_TOKEN_TALENT_POINT") : "";
    std::string name = Name(names, category);
    // A category without a row, or whose text is empty, shows its enum name, so that a new
    // category stays recognisable.
    return name.empty() ? EnumText(category) : name;
}

std::string GameTexts::GetTalentNotificationName(eTalentNotification notification)
{
    using enum eTalentNotification;
    // The keys use the talents' displayed names rather than their enum names, so none can be
    // derived. A notification without a row gives an empty string.
    static constexpr Named<eTalentNotification> names[] = {
        {TALENT_INC_ATK_BELOW_50_PERC, "k_GAMEPLAY_NOTIFICATION_TALENT_FIGHTING_SPIRIT"},
        {TALENT_CRIT_IGNORE_BLOCK_RATE, "k_GAMEPLAY_NOTIFICATION_TALENT_CRIT_IGNORE_BLOCK_RATE"},
        {TALENT_ACTIVE_BUFF_REDUCE_TIME, "k_GAMEPLAY_NOTIFICATION_TALENT_PUTTING_YOU_DOWN"},
        {TALENT_DEBUFF_REDUCE_HEALTH_EFFECTS, "k_GAMEPLAY_NOTIFICATION_TALENT_SALT_IN_THE_WOUND"},
        {TALENT_REGEN_FOR_TIME, "k_GAMEPLAY_NOTIFICATION_FEELING_FRESH"},
        {TALENT_PERFECT_BLOCK, "k_GAMEPLAY_NOTIFICATION_PERFECT_BLOCK"},
        {TALENT_INC_HEALTH_OVER_TIME, "k_GAMEPLAY_NOTIFICATION_TALENT_TOUGH_CORE"},
        {TALENT_DEC_OPP_CRIT_DMG_OVER_TIME, "k_GAMEPLAY_NOTIFICATION_TALENT_TOUGH_SHELL"},
        {TALENT_LESS_DMG_FROM_BLEED_POISON, "k_GAMEPLAY_NOTIFICATION_TALENT_FAST_HEALER"},
        {TALENT_CANCEL_BLEED_POISON_EFFECTS, "k_GAMEPLAY_NOTIFICATION_TALENT_BUILT_DIFFERENT"},
        {TALENT_ENERGY_RETURN_SP1, "k_GAMEPLAY_NOTIFICATION_MEDITATION"},
        {TALENT_TAG_IN_ENERGY_GAIN, "k_GAMEPLAY_NOTIFICATION_TEAM_PLAYER"},
        {TALENT_UNBLOCKABLE_ENERGY_GAIN, "k_GAMEPLAY_NOTIFICATION_UNSTOPPABLE"},
    };
    return Name(names, notification);
}
