// The sprites and colours of stars and classes.
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/PanelMenuSquadObject.h"

// Four rarities have frame sprites of their own. All others share "SquadFrameBase" and are told
// apart by GetCharacterFrameColor, so the two switches must be changed together.
const char* PanelMenuSquadObject::GetCharacterFrame(eRarity rarity)
{
    switch (rarity) {
    case eRarity::STAR_5:
        return "SquadFrame5StarBase";
    case eRarity::STAR_6:
        return "SquadFrame6StarBase";
    case eRarity::STAR_7:
        return "SquadFrame7StarBase";
    case eRarity::RISING_STAR:
        return "SquadFrameRisingStarBase";
    default:
        return "SquadFrameBase";
    }
}

/// As they are usually written.
static constexpr Color Bytes(float red, float green, float blue)
{
    // Maps channels from 0 to 255 onto 0 to 1, with full opacity: Bytes(0, 255, 84) gives about
    // {0, 1, 0.33, 1}.
    return {red / 255.0f, green / 255.0f, blue / 255.0f, 1.0f};
}

// Gives the colour for the sprite that GetCharacterFrame chooses. Rarities with their own sprite
// keep the default colour.
Color PanelMenuSquadObject::GetCharacterFrameColor(eRarity rarity, bool inactive)
{
    Color color;
    switch (rarity) {
    case eRarity::STAR_1:
        color = Bytes(13, 80, 170);
        break;
    case eRarity::STAR_2:
        color = Bytes(208, 80, 16);
        break;
    case eRarity::STAR_3:
        color = Bytes(198, 212, 235);
        break;
    case eRarity::STAR_4:
        color = Bytes(253, 188, 20);
        break;
    case eRarity::HERO:
        color = Bytes(255, 20, 34);
        break;
    case eRarity::NONE:
    case eRarity::MAX:
        color = Bytes(129, 132, 137);
        break;
    default: // their frames have colours of their own
        break;
    }
    // Halves the three channels but not the opacity, so an inactive frame gets darker without
    // becoming transparent: a red of 198 / 255, about 0.78, becomes 0.39.
    return inactive ? Color{color.r / 2.0f, color.g / 2.0f, color.b / 2.0f, 1.0f} : color;
}

// The sprite doesn't depend on the number of stars: STAR_1 and STAR_7 both get "SquadStar". Only
// RISING_STAR and HERO differ.
const char* PanelMenuSquadObject::GetRaritySprite(eRarity rarity, bool overdrive)
{
    if (rarity == eRarity::RISING_STAR) return overdrive ? "RisingStarOverdrive" : "RisingStar";
    if (rarity == eRarity::HERO) return overdrive ? "StarHeroOverdrive" : "StarHero";
    return overdrive ? "SquadStarOverdrive" : "SquadStar";
}

const char* PanelMenuSquadObject::GetTypeSprite(eCharacterColors type)
{
    // Indexed by the enum's value, so the order must match eCharacterColors and the table in
    // GetTypeColor. Value 1, for example, gives "ClassBrawler" here and Bytes(0, 255, 84) there.
    static constexpr const char* sprites[] = {"ClassGeneral",    "ClassBrawler",   "ClassWildcard", "ClassTechnical",
                                              "ClassPowerhouse", "ClassHighflyer", "ClassShowman"};
    // A negative value would turn into a huge index, so the single comparison below catches values
    // on both sides of the table.
    auto index = static_cast<size_t>(type);
    return index < std::size(sprites) ? sprites[index] : "";
}

// Value 0 and values beyond the table both give the default colour.
Color PanelMenuSquadObject::GetTypeColor(eCharacterColors type)
{
    static constexpr Color colors[] = {{},
                                       Bytes(0, 255, 84),
                                       Bytes(255, 0, 0),
                                       Bytes(255, 216, 0),
                                       Bytes(0, 168, 255),
                                       Bytes(255, 99, 0),
                                       Bytes(240, 0, 255)};
    auto index = static_cast<size_t>(type);
    return index < std::size(colors) ? colors[index] : Color{};
}

std::shared_ptr<Texture> PanelMenuSquadObject::GetCharacterTexture(const CharacterDetails* details)
{
    const std::string folder = "03_UI_Assets/Textures/Characters/";
    // Null details and an icon that can't be loaded end the same way: the picture "None" takes
    // their place.
    auto texture = details ? Resources::Load<Texture>(folder + details->GetCharacterIcon(true)) : nullptr;
    return texture ? texture : Resources::Load<Texture>(folder + "None");
}
