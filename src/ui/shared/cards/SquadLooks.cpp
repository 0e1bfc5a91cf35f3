// The sprites, sizes and colours of stars and classes.
#include "core/helpers/Utility.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/render/models/Material.h"
#include "engine/ui/widgets/Sprite.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eShowType.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <optional>

// --- Frames

void PanelMenuSquadObject::SetCharacterFrame(Sprite& frame, eRarity rarity, bool inactive)
{
    frame.SetSpriteName(GetCharacterFrame(rarity));
    // The plain frame sprite is shared by several rarities, so this tint is what tells them apart.
    frame.SetColor(GetCharacterFrameColor(rarity, inactive));
}

// With `list` the name is that of the large variant. Rarities without a case, such as STAR_1 to
// STAR_4 and HERO, share the plain frame and differ only in the colour from
// GetCharacterFrameColor.
const char* PanelMenuSquadObject::GetCharacterFrame(eRarity rarity, bool list)
{
    switch (rarity) {
    case eRarity::STAR_5:
        return list ? "SquadFrameLarge5StarBase" : "SquadFrame5StarBase";
    case eRarity::STAR_6:
        return list ? "SquadFrameLarge6StarBase" : "SquadFrame6StarBase";
    case eRarity::STAR_7:
        return list ? "SquadFrameLarge7StarBase" : "SquadFrame7StarBase";
    case eRarity::RISING_STAR:
        return list ? "SquadFrameLargeRisingStarBase" : "SquadFrameRisingStarBase";
    default:
        return list ? "SquadFrameLargeBase" : "SquadFrameBase";
    }
}

// Gives a name for any rarity, even for those whose overlay stays hidden. SetCharacterFrameOverlay
// doesn't ask for the names of STAR_6, STAR_7 and RISING_STAR.
const char* PanelMenuSquadObject::GetCharacterFrameOverlay(eRarity rarity, bool list)
{
    if (rarity == eRarity::STAR_6) return "NA";
    if (rarity == eRarity::STAR_5) return list ? "SquadFrameLarge5StarNoTint" : "SquadFrame5StarNoTint";
    return list ? "SquadFrameLargeNoTint" : "SquadFrameNoTint";
}

void PanelMenuSquadObject::SetCharacterFrameOverlay(Sprite& overlay, eRarity rarity, bool list)
{
    const bool isShown = rarity != eRarity::STAR_6 && rarity != eRarity::STAR_7 && rarity != eRarity::RISING_STAR;
    // A hidden overlay keeps its former sprite name. That doesn't show, because the name is set
    // again whenever the overlay is enabled.
    if (isShown) overlay.SetSpriteName(GetCharacterFrameOverlay(rarity, list));
    overlay.SetEnabled(isShown);
}

std::shared_ptr<Material> PanelMenuSquadObject::GetCharacterFrameMaterial(eRarity rarity, bool scroll)
{
    // This compares the order of the enumerators: a rarity from STAR_5 up to, but not including,
    // MAX gets a sheen. A new rarity gets or lacks it by its place in the enum. Callers must
    // expect null for the others.
    if (rarity < eRarity::STAR_5 || rarity >= eRarity::MAX) return nullptr;
    return Resources::Load<Material>(scroll ? "03_UI_Assets/Materials/Squad/SheenFrameScroll"
                                            : "03_UI_Assets/Materials/Squad/SheenFrame");
}

// An inactive card has about half of each channel of the active colour. STAR_1, for instance, goes
// from 13, 80, 170 to 6.5, 40, 85. If you change an active colour, change its inactive partner as
// well, since both are written out.
Color PanelMenuSquadObject::GetCharacterFrameColor(eRarity rarity, bool inactive)
{
    switch (rarity) {
    case eRarity::STAR_1:
        return inactive ? Utility::ColorConvert(6.5f, 40, 85) : Utility::ColorConvert(13, 80, 170);
    case eRarity::STAR_2:
        return inactive ? Utility::ColorConvert(104, 40, 8) : Utility::ColorConvert(208, 80, 16);
    case eRarity::STAR_3:
        return inactive ? Utility::ColorConvert(99, 106, 117.5f) : Utility::ColorConvert(198, 212, 235);
    case eRarity::STAR_4:
        return inactive ? Utility::ColorConvert(126.5f, 94, 10) : Utility::ColorConvert(253, 188, 20);
    case eRarity::HERO:
        return inactive ? Utility::ColorConvert(128, 10, 17) : Utility::ColorConvert(255, 20, 34);
    // the frames of these rarities have their own colours, so they are shown as they are, or darkened if the card is
    // inactive
    case eRarity::STAR_5:
        return inactive ? Utility::ColorConvert(140, 140, 140) : Color();
    case eRarity::STAR_6:
    case eRarity::STAR_7:
        return inactive ? Utility::ColorConvert(123, 123, 123) : Color();
    case eRarity::RISING_STAR:
        return inactive ? Utility::ColorConvert(128, 128, 128) : Color();
    default:
        return inactive ? Utility::ColorConvert(64.5f, 66, 68.5f) : Utility::ColorConvert(129, 132, 137);
    }
}

// Without `y` the sprite stays where its layout or an earlier call has put it. A `y` of 0 is not
// the same: it moves the sprite back to the middle.
static void Place(Sprite& sprite, const char* name, int width, int height, std::optional<float> y = {})
{
    sprite.SetSpriteName(name);
    sprite.SetSize(width, height);
    if (y) sprite.Object().SetLocalPosition({0.0f, *y, 0.0f});
}

// Each rarity brings its own sprite, size and offset, because the selection has to fit around
// frames of different shapes. `state` matters only for the small sprites of RISING_STAR and of the
// default case.
void PanelMenuSquadObject::SetCharacterFrameSelect(Sprite& select, eRarity rarity, eSquadState state, bool list)
{
    // In these two states the selection encloses a taller plate; in the others it is shorter and
    // sits higher.
    const bool hasWholePlate = state == eSquadState::INFO || state == eSquadState::SELECT;
    switch (rarity) {
    case eRarity::STAR_5:
        // Place returns nothing, so returning its call just ends the method for this rarity.
        return list ? Place(select, "SquadFrameSelect5StarLarge", 310, 334)
                    : Place(select, "SquadFrameSelect5Star", 232, 246, 2.0f);
    case eRarity::STAR_6:
        return list ? Place(select, "SquadFrameSelect6StarLarge", 340, 360, 3.0f)
                    : Place(select, "SquadFrameSelect6Star", 242, 250, 2.0f);
    case eRarity::STAR_7:
        // Both variants use the same sprite, which is stretched from 242 x 250 to 340 x 360 for
        // the list.
        return list ? Place(select, "SquadFrameSelect7Star", 340, 360, 0.0f)
                    : Place(select, "SquadFrameSelect7Star", 242, 250, 2.0f);
    case eRarity::RISING_STAR:
        if (list) return Place(select, "SquadFrameSelectRisingStarLarge", 354, 334);
        return hasWholePlate ? Place(select, "SquadFrameSelectRisingStar", 248, 244, 0.0f)
                             : Place(select, "SquadFrameSelectRisingStar", 248, 238, 2.0f);
    default:
        if (list) return Place(select, "SquadFrameSelect", 344, 344);
        // With a pivot in the middle, both variants have their upper edge at 128: 260 / 2 - 2 and
        // 244 / 2 + 6. Only the lower edge moves, from -132 to -116.
        return hasWholePlate ? Place(select, "SquadFrameSelect", 256, 260, -2.0f)
                             : Place(select, "SquadFrameSelect", 256, 244, 6.0f);
    }
}

// In the list only RISING_STAR differs from the common width of 279. Among small cards, STAR_5 and
// STAR_6 are wider than the common 188, too.
int PanelMenuSquadObject::GetInfoWidth(eRarity rarity, bool list)
{
    if (rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6) return list ? 279 : 204;
    if (rarity == eRarity::RISING_STAR) return list ? 292 : 198;
    return list ? 279 : 188;
}

int PanelMenuSquadObject::GetInfoHeight(eRarity rarity, bool tag)
{
    const bool isHigher = rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6 || rarity == eRarity::RISING_STAR;
    // Without a tag the height is 84 for every rarity. A tag takes 8 units from the three higher
    // ones and 16 from the rest.
    return !tag ? 84 : isHigher ? 76 : 68;
}

// Only the large card of the list raises the character, by 44 units.
Vec3 PanelMenuSquadObject::GetCharacterPosition(bool list) { return {0.0f, list ? 44.0f : 0.0f, 0.0f}; }

// --- Signs and classes

const char* PanelMenuSquadObject::GetRaritySprite(eRarity rarity, bool overdrive)
{
    // RISING_STAR and HERO have signs of their own. The other rarities share one star, so this
    // name doesn't tell how many stars there are.
    if (rarity == eRarity::RISING_STAR) return overdrive ? SPRITE_RISING_OVERDRIVE : SPRITE_RISING;
    if (rarity == eRarity::HERO) return overdrive ? SPRITE_HERO_OVERDRIVE : SPRITE_HERO;
    return overdrive ? SPRITE_STAR_OVERDRIVE : SPRITE_STAR;
}

const char* PanelMenuSquadObject::GetTypeSprite(eCharacterColors type)
{
    // The value of the class is the index, so the order here must match eCharacterColors, as must
    // the order of the colours in GetTypeColor.
    static constexpr const char* sprites[] = {"ClassGeneral",    "ClassBrawler",   "ClassWildcard", "ClassTechnical",
                                              "ClassPowerhouse", "ClassHighflyer", "ClassShowman"};
    // A negative value becomes a huge number when it is cast to size_t, so the single comparison
    // below rejects values on both sides of the table.
    auto index = static_cast<size_t>(type);
    return index < std::size(sprites) ? sprites[index] : "";
}

Color PanelMenuSquadObject::GetTypeColor(eCharacterColors type, bool experience)
{
    // The first entry is the default colour, which is also the answer for a value outside the
    // table.
    static const Color colors[] = {{},
                                   Utility::ColorConvert(0, 255, 84),
                                   Utility::ColorConvert(255, 0, 0),
                                   Utility::ColorConvert(255, 216, 0),
                                   Utility::ColorConvert(0, 168, 255),
                                   Utility::ColorConvert(255, 99, 0),
                                   Utility::ColorConvert(240, 0, 255)};
    // This must come before the lookup, as it replaces the colour from the table. The green is
    // darkened to about three quarters: 255 becomes 192, and 84 becomes 63.
    if (experience && type == eCharacterColors::BRAWLER) return Utility::ColorConvert(0, 192, 63);
    auto index = static_cast<size_t>(type);
    return index < std::size(colors) ? colors[index] : Color{};
}

/// Returns the class that a rank-up material is for. The kinds that suit all classes come first.
static eCharacterColors WrestlerClassOf(eRankUpMaterialTypes type)
{
    constexpr int common = 1;
    // A value of 4 becomes class 3, whose sprite is "ClassTechnical". 0 and 1 both become 0,
    // because max stops the result from going below it. A result beyond the last class is caught
    // by the range checks of GetTypeSprite and GetTypeColor.
    return static_cast<eCharacterColors>(std::max(static_cast<int>(type) - common, 0));
}
const char* PanelMenuSquadObject::GetTypeSprite(eRankUpMaterialTypes type)
{
    // The argument is an eCharacterColors, so this calls the other overload and not itself.
    return GetTypeSprite(WrestlerClassOf(type));
}
Color PanelMenuSquadObject::GetTypeColor(eRankUpMaterialTypes type) { return GetTypeColor(WrestlerClassOf(type)); }

// The names of the icons don't follow those of the enumerators, so they can't be derived from
// them. A show without a case gives an empty name.
const char* PanelMenuSquadObject::GetShowSprite(eShowType type)
{
    switch (type) {
    case eShowType::TORVEL:
    case eShowType::SPECIAL_1: // stands for the anniversary of the show Torvel
        return "IconTorvelSmall";
    case eShowType::SKELDA:
        return "IconSkeldaSmall";
    case eShowType::ICONS:
        return "IconLegendsSmall";
    case eShowType::FREE_AGENT:
        return "IconKravixSmall";
    case eShowType::PLOVAN:
        return "IconPlovanSmall";
    case eShowType::ZOMBIE:
        return "IconZombiesSmall";
    case eShowType::HALL_OF_FAME:
        return "IconHonoursSmall";
    default:
        return "";
    }
}

// Unlike GetShowSprite, this has a usable answer for a show without a case: nearly white.
Color PanelMenuSquadObject::GetShowColor(eShowType type)
{
    switch (type) {
    case eShowType::TORVEL:
        return Utility::ColorConvert(255, 0, 0);
    case eShowType::SKELDA:
        return Utility::ColorConvert(0, 198, 255);
    case eShowType::ICONS:
        return Utility::ColorConvert(255, 204, 0);
    case eShowType::FREE_AGENT:
        return Utility::ColorConvert(93, 255, 0);
    case eShowType::PLOVAN:
        return Utility::ColorConvert(255, 174, 0);
    case eShowType::ZOMBIE:
        return Utility::ColorConvert(166, 127, 89);
    case eShowType::HALL_OF_FAME:
        return Utility::ColorConvert(255, 0, 255);
    default:
        return Utility::ColorConvert(245, 245, 245);
    }
}

// 1 stands for women both in eFightGender and in eMoveGender
static const char* GenderSprite(int gender) { return gender == 1 ? "IconFemaleWhite" : "IconMaleWhite"; }
const char* PanelMenuSquadObject::GetGenderSprite(eFightGender gender)
{
    // Both overloads turn their enum into a number, so that they share one rule: any value other
    // than 1 gets the male icon.
    return GenderSprite(static_cast<int>(gender));
}
const char* PanelMenuSquadObject::GetGenderSprite(eMoveGender gender) { return GenderSprite(static_cast<int>(gender)); }

std::shared_ptr<Texture> PanelMenuSquadObject::GetCharacterTexture(const CharacterDetails* details)
{
    const std::string folder = "03_UI_Assets/Textures/Characters/";
    // No details and a picture that can't be loaded both leave this null, and the next line then
    // shows the "None" picture instead.
    auto texture = details ? Resources::Load<Texture>(folder + details->GetCharacterIcon(true)) : nullptr;
    return texture ? texture : Resources::Load<Texture>(folder + "None");
}
