/*
 * Lists the themes' fields for Describe and carries a theme's colours to the widgets:
 * UIThemeColor::Refresh asks GetColor for the colour of its Type and sets it on the widget of its
 * object.
 */
#include "ui/framework/UITheme.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Widget.h"

void UITheme::Describe(Fields& f)
{
    MEMBERS(f, ColorMenu, ColorMenuNav, ColorNav, ColorSubnav, ColorLED, ColorLoot, ColorPopupOuter, ColorPopupInner,
            ColorPopupGlow, ColorNavActive, ColorNavInactive, TextureLoading);
}

Color UITheme::GetColor(UIThemeType type) const
{
    // Holds pointers to members, so one table serves every theme. A new type needs a row here, or
    // its widgets become transparent.
    static constexpr std::pair<UIThemeType, Color UITheme::*> colors[] = {
        {UIThemeType::MENU, &UITheme::ColorMenu},
        {UIThemeType::NAV, &UITheme::ColorNav},
        {UIThemeType::SUBNAV, &UITheme::ColorSubnav},
        {UIThemeType::LED, &UITheme::ColorLED},
        {UIThemeType::LOOT, &UITheme::ColorLoot},
        {UIThemeType::POPUP_OUTER, &UITheme::ColorPopupOuter},
        {UIThemeType::POPUP_INNER, &UITheme::ColorPopupInner},
        {UIThemeType::POPUP_GLOW, &UITheme::ColorPopupGlow},
        {UIThemeType::NAVACTIVECOLOR, &UITheme::ColorNavActive},
        {UIThemeType::NAVINACTIVECOLOR, &UITheme::ColorNavInactive},
        {UIThemeType::MENU_NAV, &UITheme::ColorMenuNav}};
    for (auto [known, color] : colors)
        if (known == type) return this->*color;
    return {0.0f, 0.0f, 0.0f, 0.0f};
}

void UIConfig::Describe(Fields& f) { MEMBERS(f, ThemeDefault, ThemeBrand1, ThemeBrand2, ThemeHoliday, ThemeSpecial); }

void UIThemeColor::Describe(Fields& f) { MEMBERS(f, Type); }

void UIThemeColor::Refresh(const UITheme& theme)
{
    // An object without a widget is skipped, while a component left at NONE makes its widget
    // transparent.
    if (auto* widget = Get<Widget>()) widget->SetColor(theme.GetColor(Type));
}
