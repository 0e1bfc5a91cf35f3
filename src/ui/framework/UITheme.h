// The menus' colours that a theme can change, and the component that applies them.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/DataAsset.h"
#include "engine/scene/Component.h"

NAMED_ENUM(UIThemeType, NONE = -1, MENU, NAV, SUBNAV, LED, LOOT, POPUP_OUTER, POPUP_INNER, POPUP_GLOW, NAVACTIVECOLOR,
           NAVINACTIVECOLOR, MENU_NAV)

struct UITheme
{
    Color ColorMenu, ColorMenuNav, ColorNav, ColorSubnav, ColorLED, ColorLoot, ColorPopupOuter, ColorPopupInner,
        ColorPopupGlow, ColorNavActive, ColorNavInactive;
    std::string TextureLoading; // name of the picture on the loading screen

    void Describe(Fields& f);
    /// Returns the theme's colour for widgets of this type; transparent for NONE.
    Color GetColor(UIThemeType type) const;
};

/// The game's themes: the default, one for each of the two shows, one for holidays, and one for special occasions.
class UIConfig : public DataAsset
{
public:
    static constexpr const char* ASSET_PATH = "03_UI_Assets/Configs/UIConfig";
    UITheme ThemeDefault, ThemeBrand1, ThemeBrand2, ThemeHoliday, ThemeSpecial;

    void Describe(Fields& f) override;
};

/// Gives the widget on its object a colour of the theme.
class UIThemeColor : public Component
{
public:
    UIThemeType Type = UIThemeType::NONE;

    void Describe(Fields& f) override;
    void Refresh(const UITheme& theme);
};
