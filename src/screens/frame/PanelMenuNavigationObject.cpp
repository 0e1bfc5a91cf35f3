#include "screens/frame/PanelMenuNavigationObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/RemoteSwitches.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "ui/framework/Badge.h"
#include "ui/framework/UITheme.h"

LISTED_COMPONENT(PanelMenuNavigationObject);

void PanelMenuNavigationObject::Describe(Fields& f)
{
    MEMBERS(f, widgetSelect, objActive, objInactive, spriteLock, spriteNav, spriteNavInActive, labelNav,
            labelNavInactive, objBadge, objBadgeNew, labelNew, &PanelMenuNavigationObject::OnButton_Select);
    SKIPPED(f, state);
}

void PanelMenuNavigationObject::InitializeNav(NavigationState s)
{
    state = s;
    for (const Ref<Sprite>& icon : {spriteNav, spriteNavInActive})
        icon->SetSpriteName(PanelMenuNavigation::GetNavigationSprite(s));
    for (const Ref<Label>& label : {labelNav, labelNavInactive})
        label->SetText(PanelMenuNavigation::GetNavigationText(s));
    if (RemoteSwitches::Get().IsSpecialThemeEnabled) WearSpecialTheme();
    labelNew->SetText(Texts::Get(s == NavigationState::ALLIANCE ? "k_ALLIANCE_BUTTON_JOIN" : "k_NEW"));
}

void PanelMenuNavigationObject::WearSpecialTheme()
{
    const auto config = Resources::Load<UIConfig>(UIConfig::ASSET_PATH);
    if (!config) return;
    for (Widget* widget : {static_cast<Widget*>(spriteNav.Get()), static_cast<Widget*>(labelNav.Get())})
        widget->SetColor(config->ThemeSpecial.ColorNavActive);
    for (Widget* widget : {static_cast<Widget*>(spriteNavInActive.Get()), static_cast<Widget*>(labelNavInactive.Get())})
        widget->SetColor(config->ThemeSpecial.ColorNavInactive);
}

void PanelMenuNavigationObject::SetLocked(bool isLocked, bool opensInTime)
{
    constexpr float pale = 0.6f;
    spriteLock->SetActive(isLocked);
    spriteLock->Get<Sprite>()->SetSpriteName(opensInTime ? "IconLock" : "IconWifi");
    spriteNavInActive->SetAlpha(isLocked ? pale : 1.0f);
    labelNavInactive->SetAlpha(isLocked ? pale : 1.0f);
}

void PanelMenuNavigationObject::ShiftNav(float x, float width, float seconds, bool active)
{
    constexpr float fadeSeconds = 0.25f;
    auto& widget = *Object().Get<Widget>();
    TweenPosition::Begin(Object(), seconds, {x, Object().LocalPosition().y, 0.0f}, {.ease = Ease::InOut});
    TweenSize::Begin(Object(), seconds, {width, static_cast<float>(widget.Height())}, {.ease = Ease::InOut});
    const bool isSpecial = RemoteSwitches::Get().IsSpecialThemeEnabled;
    widgetSelect->SetSpriteName(isSpecial ? active ? "NavButtonOnHalloween" : "NavButtonOffHalloween"
                                : active  ? "NavButtonOnYellow"
                                          : "NavButtonOff");
    objActive->SetActive(active);
    objInactive->SetActive(!active);
    SceneObject& shown = active ? *objActive : *objInactive;
    shown.Get<Widget>()->SetAlpha(0.0f);
    TweenAlpha::Begin(shown, seconds > 0.0f ? fadeSeconds : 0.0f, 1.0f);
}

void PanelMenuNavigationObject::SetBadge(int amt) { objBadge->Show(amt); }

void PanelMenuNavigationObject::SetNewBadge(bool isNew) { objBadgeNew->SetActive(isNew); }

void PanelMenuNavigationObject::OnButton_Select() { PanelMenuNavigation::OnAttemptNavigationEvent(state); }
