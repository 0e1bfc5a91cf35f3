/*
 * Switches a card between states and applies the looks that go with them. ChangeState undoes the
 * parts of the old state, shows those of the new one and stores it; FadeColors reads the stored
 * state, so it has to run afterwards. Parts that a layout may leave out are tested before use.
 */
#include "ui/shared/cards/MenuCard.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "roster/stats/WholeRating.h"

void MenuCard::Describe(Fields& f)
{
    MEMBERS(f, widgetCard, spriteFrame, spriteFrameOverlay, widgetInfo, spriteInfoBkg, labelRating, labelName,
            spriteType, objHero, spriteHero, widgetHidden, spriteSelected, &MenuCard::OnButton_Select);
    SKIPPED(f, OnSelect, _owned, _rating, _state);
}

void MenuCard::OnButton_Select()
{
    if (!OnSelect) return;
    Button::Sounded("Button");
    OnSelect();
}

// --- States

static void SetActive(const Ref<SceneObject>& part, bool isOn)
{
    if (part) part->SetActive(isOn);
}

void MenuCard::ShowStateParts(eSquadState state, bool isOn)
{
    switch (state) {
    case eSquadState::NONE:
        // Reversed, since entering NONE hides the whole card and leaving it shows the card again.
        return Object().SetActive(!isOn);
    case eSquadState::PROGRESS:
        // Leaves the plate as the previous state's exit left it: hidden after INFO, visible after
        // HIDDEN.
        return;
    case eSquadState::HIDDEN:
        SetActive(widgetHidden, isOn);
        return SetActive(widgetInfo, !isOn);
    case eSquadState::INACTIVE:
        return SetActive(widgetInfo, !isOn);
    default:
        return SetActive(widgetInfo, isOn);
    }
}

void MenuCard::ChangeState(eSquadState state, bool alternate)
{
    if (state == _state) {
        // hides the card again, since other code may have shown it in the meantime
        if (state == eSquadState::NONE) Object().SetActive(false);
        return;
    }
    // Leaving must come before entering. From INFO to SELECT, the first call hides the plate and
    // the second shows it; the other way round it would end up hidden.
    ShowStateParts(_state, false);
    ShowStateParts(state, true);
    _state = state;
    if (state == eSquadState::HIDDEN) TintCover(alternate);
}

void MenuCard::TintCover(bool alternate)
{
    constexpr Color red{1.0f, 0.0f, 0.0f, 1.0f};
    Sprite* cover = widgetHidden && widgetHidden->ChildCount() > 0 ? widgetHidden->Child(0).Get<Sprite>() : nullptr;
    if (cover) cover->SetColor(alternate ? red : Color());
}

void MenuCard::ToggleSelected(bool selected, float seconds)
{
    // A frame that is already invisible needs no fading out.
    if (!spriteSelected || (!selected && !spriteSelected->IsEnabled())) return;
    if (selected) ShowFrameSelect();
    // The frame must be enabled during both fades, or nothing of them would be seen. A fade-out
    // disables it only at its end.
    spriteSelected->SetEnabled(true);
    TweenAlpha::Begin(spriteSelected->Object(), seconds, selected ? 1.0f : 0.0f,
                      {.then = [frame = spriteSelected, selected] {
                          // The frame may be gone by the time the fade ends.
                          if (frame) frame->SetEnabled(selected);
                      }});
}

// --- Looks

void MenuCard::ShowName(const std::string& name)
{
    if (labelName) labelName->SetText(Text::ToUpper(name));
}

/// Changes the widget's colour slowly, within this many seconds; 0: at once. A change that is still running ends.
static void Fade(Widget& widget, Color color, float seconds)
{
    // Even with 0 seconds, an existing TweenColor has to take the new colour, since a running one
    // could overwrite a colour set directly.
    if (seconds > 0.0f || widget.Get<TweenColor>())
        TweenColor::Begin(widget.Object(), seconds, color);
    else
        widget.SetColor(color);
}

void MenuCard::FadeColors(Color frame)
{
    constexpr Color white, black{0.0f, 0.0f, 0.0f, 1.0f}, grey{0.25f, 0.25f, 0.25f, 1.0f};
    const bool isInactive = _state == eSquadState::INACTIVE;
    const float seconds = isInactive ? 0.5f : 0.0f;
    Fade(Portrait(), isInactive ? grey : _state == eSquadState::HIDDEN ? black : white, seconds);
    if (spriteFrameOverlay) Fade(*spriteFrameOverlay, isInactive ? grey : white, seconds);
    // The frame's colour is used as given, so the caller has to darken it for INACTIVE.
    Fade(*spriteFrame, frame, seconds);
}

void MenuCard::EnableSquadInactive(bool inactive)
{
    // Works through the widgets' light and not their colours, so it doesn't replace what
    // FadeColors sets.
    const Ref<Widget> dimmed[] = {spriteFrameOverlay, spriteHero,  spriteType,   labelRating,
                                  labelName,          &Portrait(), spriteInfoBkg};
    for (const Ref<Widget>& widget : dimmed)
        if (widget) widget->SetLight(inactive ? 0.5f : 1.0f);
}

void MenuCard::ShowRating(float rating, int smallest)
{
    _rating = WholeRating(rating);
    // Only the text is left empty for a low rating; Rating() still returns the number.
    if (labelRating) labelRating->SetText(_rating < smallest ? "" : Texts::Fill("{0:n0}", _rating));
}

void MenuCard::WriteRating(int rating)
{
    // Leaves _rating alone, so Rating() can differ from the text.
    if (labelRating) labelRating->SetText(Texts::Fill("{0:n0}", rating));
}
