// The pictures of items.
#include "core/balancing/GameVariables.h"
#include "items/ItemKind.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eEnergyMode.h"
#include "items/kinds/ePasses.h"
#include "items/kinds/eTitle.h"
#include "items/kinds/eVSBoostID.h"
#include "items/tables/ItemTables.h"
#include "player/SpecialCurrencyManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <array>

namespace {

// The name given for numbers that fit no picture.
constexpr const char* unknown = "Check";

/// Returns the name at `index`, counted from `first`.
template <size_t Count> std::string Nth(const std::array<const char*, Count>& names, int index, int first = 0)
{
    // With `first` at 1, index 1 gives the first name and index 0 becomes -1, which is out of
    // range. The check follows the subtraction, so a negative number never reaches the cast to
    // size_t.
    index -= first;
    return index >= 0 && index < static_cast<int>(Count) ? names[static_cast<size_t>(index)] : unknown;
}

std::string KitIcon(int type)
{
    constexpr int sizes = 4;
    static constexpr std::array kits{"HealKit", "ReviveKit", "HealTeamKit", "ReviveTeamKit"};
    // The numbers run through the four sizes of one kit before the next kit begins: type 6 gives 6
    // / 4 = 1 and 6 % 4 + 1 = 3, so ReviveKit3. Types 0 to 15 are valid. The check must come
    // first: -1 / 4 is 0 in C++, so -1 would otherwise pass as a HealKit, and for 16 a digit would
    // be added to the name for unknown numbers.
    if (type < 0 || type >= sizes * static_cast<int>(kits.size())) return unknown;
    return Nth(kits, type / sizes) + std::to_string(type % sizes + 1);
}

std::string BoostIcon(int boost)
{
    static constexpr std::array icons{"BoostBrawler",   "BoostWildcard", "BoostTechnical", "BoostPowerhouse",
                                      "BoostHighflyer", "BoostShowman",  "BoostXP1",       "BoostHealth1",
                                      "BoostAttack1",   "BoostSuper1",   "BoostXP2",       "BoostHealth2",
                                      "BoostAttack2",   "BoostSuper2"};
    constexpr int firstCash = static_cast<int>(eBoostID::CASH_MULTIPLIER_1);
    // Cash boosts are numbered from their own first ID, which gives BoostCash1. They are sorted
    // out before the list is used, since it has no names for them.
    if (boost >= firstCash && boost < static_cast<int>(eBoostID::MAX))
        return "BoostCash" + std::to_string(boost - firstCash + 1);
    // The list starts at boost 1: 1 gives BoostBrawler and 14 gives BoostSuper2. The order of the
    // names must therefore follow the boost IDs.
    return Nth(icons, boost, 1);
}

// Numbers (tiers) of reward boxes: the first box with a large picture, which needs no frame; the last one with a
// picture of its own.
constexpr int firstBareBox = 13, lastOwnBox = 18;

std::string IconOfCard(eMgrRankUpTier card)
{
    const MgrRankUpCard* known =
        ItemTables::Current().m_MgrRankUpCardCollection.Find(&MgrRankUpCard::m_eMgrRankUpTier, card);
    // The picture's number is at least 1, even if the card's rank type is lower. A card that isn't
    // in the table still gets a picture, the one without the F.
    const int grade = std::max(MgrRankUpCard::GetMgrRankUpMaterialRankType(card), 1);
    return "MgrRankUpMat" + std::to_string(grade) + (known && known->IsForFemale ? "F" : "");
}

std::string RewardBoxIcon(int tier)
{
    constexpr int firstOwnBox = 8, firstCommon = 31, lastCommon = 40;
    // Tier 7 and tiers 31 to 40 share one picture. Tiers 8 to 18 have their own, numbered one
    // higher than the tier: 8 gives EventRewardBox9 and 18 gives EventRewardBox19. Whatever is
    // left gets the base picture, which IsPaintedBox recognises by its name.
    if (tier == firstOwnBox - 1 || (tier >= firstCommon && tier <= lastCommon)) return "EventRewardBox8";
    if (tier >= firstOwnBox && tier <= lastOwnBox) return "EventRewardBox" + std::to_string(tier + 1);
    return "EventRewardBoxBase";
}

/// Whether the box has a picture of its own. All other boxes share one picture, which is tinted with ColorOfBox.
bool IsPaintedBox(int tier) { return RewardBoxIcon(tier) != "EventRewardBoxBase"; }

Color ColorOfBox(int tier)
{
    static constexpr std::array<Color, 6> colors{{{0.325f, 0.439f, 0.639f},
                                                  {0.698f, 0.337f, 0.118f},
                                                  {0.451f, 0.459f, 0.471f},
                                                  {0.835f, 0.6f, 0.157f},
                                                  {0.122f, 0.122f, 0.122f},
                                                  {0.718f, 0.075f, 0.075f}}};
    constexpr int last = 40;
    // A painted box gets the default colour, so the tints below are only for the shared base
    // picture.
    if (IsPaintedBox(tier)) return {};
    if (tier < 1 || tier > last) return {0.694f, 0.694f, 0.694f};
    // Tiers 1 to 6 have a colour each. The other tiers that get this far are 19 to 30, as 7 to 18
    // and 31 to 40 are painted; they take the first colour. Tiers below 1 or above 40 have already
    // been given the light grey.
    return tier <= static_cast<int>(colors.size()) ? colors[static_cast<size_t>(tier - 1)] : colors[0];
}

/// Training gear and belts for all classes are steel blue.
Color OfClass(const Color& color)
{
    constexpr Color forAll{0.36f, 0.47f, 0.78f};
    // The default colour is taken as the sign that the item belongs to no single class.
    return color == Color() ? forAll : color;
}

Color ColorOf(eVSBoostID boost)
{
    static constexpr std::array<Color, 9> colors{{{0.392f, 0.471f, 0.482f},
                                                  {0.945f, 0.345f, 0.945f},
                                                  {0.494f, 0.533f, 1.0f},
                                                  {0.031f, 0.6f, 1.0f},
                                                  {0.176f, 0.988f, 0.675f},
                                                  {0.384f, 1.0f, 0.239f},
                                                  {1.0f, 0.929f, 0.263f},
                                                  {1.0f, 0.349f, 0.0f},
                                                  {0.953f, 0.161f, 0.161f}}};
    // NONE and MAX are both left out, and boost 1 takes the first colour. The index is checked
    // against the enum, not against the list, so a boost that is added before MAX needs a colour
    // here too.
    const bool isKnown = boost > eVSBoostID::NONE && boost < eVSBoostID::MAX;
    return isKnown ? colors[static_cast<size_t>(boost) - 1] : Color();
}

/// Returns the icon of an event's currency, as the game's tables name it.
std::string ConfiguredIcon(eCurrency type)
{
    const std::string& configured = SpecialCurrencyManager::PublishedSettings(type)->iconName;
    if (!configured.empty()) return configured;
    // Without a configured name, the icon follows from the currency's distance to Special: Special
    // itself gets no number, and the next one has index 1 and gets IconSpecial2.
    const int index = static_cast<int>(type) - static_cast<int>(eCurrency::Special);
    return index == 0 ? "IconSpecial" : "IconSpecial" + std::to_string(index + 1);
}

}

// Builds the name from the subtypes for the categories listed here and takes it from ItemKind for
// the others. `isSmall` only affects the two kinds of tokens; currencies get their large icon
// here, and whoever needs the small one calls GetCurrencyIcon.
std::string PanelMenuItemObject::GetIcon(eItemCategory item, int subType1, int subType2, bool isSmall)
{
    using enum eItemCategory;
    const std::string number = std::to_string(subType1);
    const std::string small = isSmall ? "Small" : "";
    switch (item) {
    case CHAR_LEVELUP_MATERIAL:
        return "LevelMatMisc" + number;
    case CHAR_RANKUP_MATERIAL:
        // The parentheses make the number follow both names: subtypes 3 and 1 give
        // RankMatAdvance3, while 3 and 0 give RankMatMisc3.
        return (subType2 == 1 ? "RankMatAdvance" : "RankMatMisc") + number;
    case CURRENCY:
        return GetCurrencyIcon(static_cast<eCurrency>(subType1), false);
    case HEAL_REVIVE_KIT:
    case ALLIANCE_HEAL_REVIVE_KIT:
        return KitIcon(subType1);
    case BOOSTS:
        return BoostIcon(subType1);
    case ENERGY_REFILLS:
        return subType2 == 1 || subType2 == 2 ? "EnergyRefillAlliance" : "EnergyRefill1";
    case OVERDRIVE_MATERIAL:
        return "OverdriveMat" + number;
    case REWARD_BOX:
        return RewardBoxIcon(subType1);
    case MGR_CONTRACT_MATERIAL:
        // These materials are counted from 0, their pictures from 1, so subtype 0 gives
        // MgrContractMat1.
        return "MgrContractMat" + std::to_string(subType1 + 1);
    case MGR_RANKUP_CARDS:
        return IconOfCard(static_cast<eMgrRankUpTier>(subType1));
    case TITLE: {
        const Title* title = ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, eTitle(subType1));
        // A title that isn't in the table gets the icon of a default-constructed Title.
        return title ? title->GetTitleIcon() : Title().GetTitleIcon();
    }
    case SUBSCRIPTION_VIP_PASS:
        return GetVipPassIcon(static_cast<eSubscriptionVipPassType>(subType1));
    case VH_TOKEN:
        return "IconToken" + small;
    case TOKEN:
        return subType1 == 1 ? "IconTalentPoint" + small : unknown; // only one kind of token exists
    default:
        return ItemKind::Of(item).icon;
    }
}

std::string PanelMenuItemObject::GetCurrencyIcon(eCurrency type, bool small)
{
    std::string icon;
    switch (type) {
    case eCurrency::Gold:
        icon = "IconGold";
        break;
    case eCurrency::Cash:
        icon = "IconCash";
        break;
    case eCurrency::Hustle:
        icon = "IconCurrencyAlliance";
        break;
    case eCurrency::MatchChips:
        icon = "IconCurrencyMic";
        break;
    case eCurrency::Respect:
        icon = "IconRespect";
        break;
    case eCurrency::Special:
    case eCurrency::Special2:
    case eCurrency::Special3:
    case eCurrency::Special4:
    case eCurrency::Special5:
    case eCurrency::Special6:
        // The ending for small icons is added to a configured name as well, so such a currency
        // needs a second sprite with that ending wherever its small icon is shown.
        icon = ConfiguredIcon(type);
        break;
    case eCurrency::Currency1:
        icon = "IconTalentResetToken";
        break;
    default:
        // Leaves before the ending is added; otherwise an unknown currency would give the name
        // "Small" instead of an empty one.
        return {};
    }
    return small ? icon + "Small" : icon;
}

const char* PanelMenuItemObject::GetEnergyIcon(eEnergyMode mode)
{
    return mode == eEnergyMode::DEFAULT ? "IconStaminaSmall" : "IconStaminaAlliance";
}

std::string PanelMenuItemObject::GetVipPassIcon(eSubscriptionVipPassType pass)
{
    // The order must follow the values of the normal passes from 0 on. ExtendedToNormal is applied
    // first, so an extended pass shows the picture of its normal one.
    static constexpr std::array icons{"VIPPassDisable", "VIPPass", "VIPPassPlus", "VIPPassPremium"};
    return Nth(icons, static_cast<int>(ExtendedToNormal(pass)));
}

Color PanelMenuItemObject::GetIconColor(eItemCategory item, int subType1, int subType2)
{
    using enum eItemCategory;
    switch (item) {
    case CHAR_LEVELUP_MATERIAL:
        // The cast decides how the second subtype is read: as a character's class here, as a type
        // of rank-up material in the next case. Both go through OfClass, which replaces the
        // default colour with steel blue.
        return OfClass(PanelMenuSquadObject::GetTypeColor(static_cast<eCharacterColors>(subType2)));
    case CHAR_RANKUP_MATERIAL:
        return OfClass(PanelMenuSquadObject::GetTypeColor(static_cast<eRankUpMaterialTypes>(subType2)));
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STEAL:
        // These materials keep the colour as it is, even the default one.
        return PanelMenuSquadObject::GetTypeColor(static_cast<eCharacterColors>(subType2));
    case REWARD_BOX:
        return ColorOfBox(subType1);
    case VERSUS_BOOST:
        return ColorOf(static_cast<eVSBoostID>(subType1));
    default:
        return {};
    }
}

std::string PanelMenuItemObject::GetIconOverlay(eItemCategory item, int subType1)
{
    using enum eItemCategory;
    switch (item) {
    case CHAR_LEVELUP_MATERIAL:
        return "LevelMatShine";
    case CHAR_RANKUP_MATERIAL:
        return "RankMatShine";
    case OVERDRIVE_MATERIAL:
        return "OverdriveMatShine";
    case SKILL_MATERIAL_SMASH:
        return "SkillMatSmashShine";
    case SKILL_MATERIAL_STEAL:
        return "SkillStealShine";
    case VERSUS_BOOST:
        return "VersusBoostOverlay";
    case REWARD_BOX:
        // The overlay goes with the tinted base picture. ColorOfBox asks IsPaintedBox too, so tint
        // and overlay appear for the same boxes.
        return IsPaintedBox(subType1) ? "" : "EventRewardBoxOverlay";
    default:
        return "";
    }
}

std::string PanelMenuItemObject::GetBadgeIcon(eItemCategory item) { return ItemKind::Of(item).badge; }

bool PanelMenuItemObject::EnableFrame(eItemCategory item, int subType1)
{
    // Boxes 13 to 18 have no frame, while 12 and 19 have one. Reward boxes are handled before
    // ItemKind is asked, as its answer is for a whole category and can't depend on the tier.
    if (item == eItemCategory::REWARD_BOX) return subType1 < firstBareBox || subType1 > lastOwnBox;
    return ItemKind::Of(item).isFramed;
}
