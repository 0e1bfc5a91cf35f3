#include "engine/ui/widgets/Button.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/ui/widgets/Sprite.h"

#include <cmath>

void Button::Describe(Fields& f)
{
    MEMBERS(f, click, sound, isMain, body, shine, plate, normalSprite, hoverSprite, pressedSprite, disabledSprite);
    SKIPPED(f, clicked, m_isHovered, m_isPressed, m_shownLook, m_bodyScale, m_shineAlpha);
}

void Button::SetEnabled(bool isEnabled)
{
    Component::SetEnabled(isEnabled);
    ShowLook(INFINITY);
}

void Button::OnCreated() { ShowLook(INFINITY); } // shows the right look at once, also for a button that starts disabled
void Button::OnActivated() { ShowLook(INFINITY); }
void Button::OnFrame() { ShowLook(Time::UnscaledDelta()); }
void Button::OnDeactivated()
{
    m_isHovered = m_isPressed = false;
    ShowLook(INFINITY);
}

void Button::OnHover(bool isOver) { m_isHovered = isOver; }
void Button::OnPress(bool isPressed) { m_isPressed = isPressed; }
/// Ends the press: the finger is scrolling a list, or leaving the button.
void Button::OnDragStart() { m_isPressed = false; }

void Button::OnClick()
{
    if (!IsEnabled()) return;
    Ref<Button> self = this; // the first handler may destroy this button by closing the screen
    if (!sound.empty() && (click.IsSet() || clicked.Any())) Sounded(sound);
    clicked.Raise();
    if (self) click.Send(*this);
}

Button::Look Button::GetLook() const
{
    if (!IsEnabled()) return Look::Disabled;
    return m_isPressed ? Look::Pressed : m_isHovered ? Look::Hover : Look::Normal;
}

void Button::ShowLook(float seconds)
{
    struct Style
    {
        float bodyScale;
        float shineAlpha; // above 0: how much the plate shines; below 0: how much it is darkened
    };
    static constexpr Style styles[] = {{1.0f, 0.0f}, {1.03f, 0.14f}, {0.95f, -0.22f}, {1.0f, 0.0f}};
    constexpr float changePerSecond = 22.0f, closeEnough = 0.002f;

    Look look = GetLook();
    const Style& style = styles[static_cast<int>(look)];
    if (look != m_shownLook && plate) {
        const std::string* sprites[] = {&normalSprite, &hoverSprite, &pressedSprite, &disabledSprite};
        const std::string& own = *sprites[static_cast<int>(look)];
        const std::string& name = own.empty() ? normalSprite : own;
        if (!name.empty()) plate->SetSpriteName(name);
        if (look == Look::Disabled || m_shownLook == Look::Disabled) plate->SetGrey(look == Look::Disabled);
        // a main button's plate is so light that it would still look usable in grey
        constexpr float dim = 0.45f;
        if (auto* whole = body ? body->Get<Widget>() : nullptr)
            whole->SetAlpha(isMain && look == Look::Disabled ? dim : 1.0f);
    }
    m_shownLook = look;
    if (m_bodyScale == style.bodyScale && m_shineAlpha == style.shineAlpha) return;

    float weight = 1.0f - std::exp(-seconds * changePerSecond);
    auto approach = [&](float& value, float target) {
        value += (target - value) * weight;
        if (std::abs(target - value) < closeEnough) value = target;
    };
    approach(m_bodyScale, style.bodyScale);
    approach(m_shineAlpha, style.shineAlpha);
    if (body) body->SetLocalScale(Vec3(m_bodyScale, m_bodyScale, 1.0f));
    if (shine) {
        float light = m_shineAlpha >= 0.0f ? 1.0f : 0.0f;
        shine->SetColor({light, light, light, std::abs(m_shineAlpha)});
    }
}
