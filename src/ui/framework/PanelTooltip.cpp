#include "ui/framework/PanelTooltip.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelTooltip);

static constexpr float popSeconds = 0.25f;

void PanelTooltip::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetTooltip, spriteBorder, widgetArrow, spriteArrow, labelTooltip, labelButton, buttonTooltip,
            colorBorder);
    SKIPPED(f, m_options, m_target, m_targetPlace, m_fromTarget);
    MEMBERS(f, &PanelTooltip::OnButton_ToolTip);
}

void PanelTooltip::InitializePanel()
{
    _instance = this;
    untilDestroyed.Add(UIManager::OnMenuUITransitionEvent, this, [this](UIManager::MenuState) { Hide(); });
    auto hide = [this](const std::string&, const std::string&) { Hide(); };
    untilDestroyed.Add(PopupManager::OnPopupCloseEvent, this, hide);
    untilDestroyed.Add(PopupManager::OnPopupDisableEvent, this, hide);
}

void PanelTooltip::DestroyPanel()
{
    if (_instance == this) _instance = nullptr;
}

// --- Showing

void PanelTooltip::AttemptShowTooltip(SceneObject& widget, const std::string& text, const Options& options)
{
    if (_instance) _instance->ShowTooltip(widget, text, options);
}
void PanelTooltip::AttemptHideTooltip()
{
    if (_instance) _instance->Hide();
}
bool PanelTooltip::IsActive() { return _instance && _instance->GetActive(); }

/// Returns the colour with another hue, equally bright and saturated.
static Color WithHue(Color color, float hue)
{
    float high = std::max({color.r, color.g, color.b}), low = std::min({color.r, color.g, color.b});
    auto channel = [&](float shift) {
        float away = std::abs(std::fmod(hue + shift, 1.0f) * 6.0f - 3.0f);
        return low + (high - low) * std::clamp(away - 1.0f, 0.0f, 1.0f);
    };
    return {channel(1.0f), channel(2.0f / 3.0f), channel(1.0f / 3.0f), color.a};
}

void PanelTooltip::ShowTooltip(SceneObject& widget, const std::string& text, const Options& options)
{
    if (!GetActive() || GetInTransition()) Enable(true);
    StopAllRoutines();
    m_options = options;
    m_target = widget;
    m_targetPlace = widget.Position();
    Color border = WithHue(colorBorder, std::clamp(options.hue, 0.0f, 1.0f));
    spriteBorder->SetColor(border);
    spriteArrow->SetColor(border);
    buttonTooltip->SetActive(static_cast<bool>(options.button));
    labelTooltip->SetSize(options.width, labelTooltip->Height());
    labelTooltip->SetFontSize(options.fontSize);
    labelTooltip->SetText(text);
    labelButton->SetText(Texts::Get(options.caption));
    Place(Object().ToLocal(m_targetPlace));
    m_fromTarget = widgetTooltip->Position() - m_targetPlace;
    StartRoutine(PopIn(options.seconds));
}

/// Places the bubble beside the widget, as large as its text needs, and the arrow between the two.
void PanelTooltip::Place(Vec3 at)
{
    constexpr float padding = 28.0f, arrow = 26.0f, roomAbove = 292.0f, edge = 24.0f;
    float buttonRoom = m_options.button ? 90.0f : 0.0f;
    const Vec2 content =
        glm::max(labelTooltip->PrintedSize(), Vec2(m_options.button ? buttonTooltip->Get<Widget>()->Width() : 0, 0));
    Vec2 half = content / 2.0f + Vec2(padding, padding + buttonRoom / 2.0f);
    Side side = m_options.side;
    if (side == Side::Top && at.y >= UiRoot::Height / 2.0f - roomAbove) side = Side::Bottom;

    static constexpr Vec2 ways[] = {{0.0f, 1.0f}, {0.0f, -1.0f}, {1.0f, 0.0f}, {-1.0f, 0.0f}};
    // degrees by which the arrow is turned for each side; its picture points to the left
    static constexpr float turns[] = {90.0f, -90.0f, 0.0f, 180.0f};
    Vec2 way = ways[static_cast<size_t>(side)];
    Vec2 middle = Vec2(at) + way * (m_options.offset + arrow + half * glm::abs(way));
    float room = UiRoot::Width() / 2.0f - half.x - edge;
    Vec2 kept(std::clamp(middle.x, -std::max(room, 0.0f), std::max(room, 0.0f)), middle.y);

    widgetTooltip->SetLocalPosition({kept, 0.0f});
    spriteBorder->SetSize(static_cast<int>(half.x * 2.0f), static_cast<int>(half.y * 2.0f));
    labelTooltip->Object().SetLocalPosition({0.0f, buttonRoom / 2.0f, 0.0f});
    buttonTooltip->SetLocalPosition({0.0f, padding + 32.0f - half.y, 0.0f});
    Vec2 tip = Vec2(at) + way * (m_options.offset + arrow / 2.0f) - kept;
    widgetArrow->SetLocalPosition({tip, 0.0f});
    widgetArrow->SetLocalRotation(FromEuler({0.0f, 0.0f, turns[static_cast<size_t>(side)]}));
}

Routine PanelTooltip::PopIn(float seconds)
{
    SceneObject& bubble = *widgetTooltip;
    bubble.SetLocalScale(Vec3(0.1f));
    bubble.Get<DrawGroup>()->SetAlpha(0.0f);
    TweenScale::Begin(bubble, popSeconds, Vec3(1.0f), {.ease = Ease::BackOut});
    TweenAlpha::Begin(bubble, popSeconds, 1.0f);
    co_await RealSeconds(popSeconds + seconds);
    Disable(false);
}

/// Moves the bubble along with its widget, and hides it when the widget disappears.
void PanelTooltip::OnLateFrame()
{
    if (!m_target || !m_target->IsActive()) return Hide();
    if (m_options.follow == Follow::Stay) return;
    widgetTooltip->SetPosition(m_target->Position() + m_fromTarget);
    constexpr float still = 0.03f;
    if (m_options.follow == Follow::UntilMoved && glm::distance(m_target->Position(), m_targetPlace) > still) Hide();
}

void PanelTooltip::OnButton_ToolTip()
{
    if (m_options.button) m_options.button();
}

// --- Hiding

void PanelTooltip::Hide()
{
    if (GetActive() && !GetInTransition()) Disable(false);
}

void PanelTooltip::PrepareDisablePanel(bool instant)
{
    StopAllRoutines();
    float seconds = instant ? 0.0f : popSeconds;
    TweenScale::Begin(*widgetTooltip, seconds, Vec3(0.1f), {.ease = Ease::In});
    TweenAlpha::Begin(*widgetTooltip, seconds, 0.0f);
}
