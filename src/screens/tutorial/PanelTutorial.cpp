#include "screens/tutorial/PanelTutorial.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/InputActionSet.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/UiBounds.h"
#include "fight/engine/KRN.h"
#include "fight/input/FightDeed.h"
#include "roster/Warehouse.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/input/VirtualCursorController.h"
#include "ui/shared/CharacterSpriteConfig.h"

#include <algorithm>
#include <array>

LISTED_COMPONENT(PanelTutorial);

namespace {

constexpr float fadeSeconds = 0.2f;

/// Returns an object's edges in the space of another one: left, bottom, right, top.
Vec4 BoundsIn(const SceneObject& space, const SceneObject& object)
{
    Vec3 low, high;
    if (const Widget* widget = object.Get<Widget>()) {
        const auto corners = widget->WorldCorners();
        low = corners[0];
        high = corners[2];
    } else {
        const Vec4 bounds = UiBounds::InParent(object);
        low = object.Parent()->ToWorld({bounds.x, bounds.y, 0.0f});
        high = object.Parent()->ToWorld({bounds.z, bounds.w, 0.0f});
    }
    low = space.ToLocal(low);
    high = space.ToLocal(high);
    // the edges change places if one of the objects is mirrored
    return {glm::min(Vec2(low), Vec2(high)), glm::max(Vec2(low), Vec2(high))};
}

void Put(Sprite& shade, Vec4 sides)
{
    shade.SetSize(std::max(ToInt(sides.z - sides.x), 0), std::max(ToInt(sides.w - sides.y), 0));
    shade.Object().SetLocalPosition({(sides.x + sides.z) / 2.0f, (sides.y + sides.w) / 2.0f, 0.0f});
    shade.ResizeTouchArea();
}

/// Whether the hand points from above. If the place is near the lower edge, the hand wouldn't fit below it.
bool ComesFromAbove(Vec3 place) { return place.y < -0.2f * UiRoot::Height; }

bool IsEnterPressed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    return keyboard && keyboard->Get(Key::Enter).WasPressed();
}

/// Whether the player has pressed one of the keys with which a wrestler strikes or blocks.
bool IsFightKeyPressed()
{
    using enum FightDeed;
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const auto isPressed = [&](FightDeed deed) {
        return std::ranges::any_of(FightDeeds::KeysFor(deed), [&](Key key) { return keyboard->Get(key).WasPressed(); });
    };
    return keyboard && std::ranges::any_of(std::array{Tap, Swipe, Charge, Block}, isPressed);
}

/// Whether the player has pressed a key to continue. Menus don't receive keys while a fight uses them, so they are read
/// here.
bool WantsToGoOn()
{
    const InputAction* submit = MenuControllerInput::Action("Submit");
    return MenuControllerInput::IsFightInputActive() &&
           (IsEnterPressed() || IsFightKeyPressed() || (submit && submit->WasPressed()));
}

}

void PanelTutorial::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, shadeAbove, shadeBelow, shadeLeft, shadeRight, widgetHighlight, objText, labelSpeaker, labelTutorial,
            labelContinue, textureCharacter, objSkip, animInput, &PanelTutorial::OnButton_Skip);
    SKIPPED(f, _callback, m_pressed, m_isNoticed, m_typed, m_textSkip, m_speaker, m_isDark, m_hasHand, m_showsGesture,
            m_hasWidget, m_widget, m_button);
}

void PanelTutorial::InitializePanel()
{
    untilDestroyed.Add(OnTutorialEnableEvent, this, &PanelTutorial::OnTutorialEnable);
    untilDestroyed.Add(OnTutorialTextEvent, this, &PanelTutorial::OnTutorialText);
    untilDestroyed.Add(OnTutorialHideEvent, this, &PanelTutorial::OnTutorialHide);
    untilDestroyed.Add(OnTutorialBlockEvent, this, &PanelTutorial::OnTutorialBlock);
    untilDestroyed.Add(OnTutorialWidgetEvent, this, &PanelTutorial::OnTutorialWidget);
    untilDestroyed.Add(OnTutorialInputEvent, this, &PanelTutorial::OnTutorialInput);
}

void PanelTutorial::OnTutorialEnable(bool enable, bool instant)
{
    if (enable == GetActive() && !GetInTransition()) return;
    enable ? Enable(instant) : Disable(instant);
}

void PanelTutorial::PrepareEnablePanel(bool)
{
    OnTutorialInput("", {}, true);
    OnTutorialHide(true, false);
    objText->SetActive(false);
}

/// Forgets the callback that follows the last line, since no lines are visible any more.
void PanelTutorial::PrepareDisablePanel(bool)
{
    StopAllRoutines();
    ReleaseWidget();
    _callback = nullptr;
}

// --- What the player can still use

void PanelTutorial::Darken(bool isDark)
{
    m_isDark = isDark;
    for (const auto& shade : {shadeAbove, shadeBelow, shadeLeft, shadeRight}) shade->Object().SetActive(isDark);
    PlaceAroundWidget();
}

void PanelTutorial::OnTutorialHide(bool hide, bool darken)
{
    if (hide) {
        StopAllRoutines();
        objText->SetActive(false);
        objSkip->SetActive(false);
    }
    Darken(darken);
}

void PanelTutorial::OnTutorialBlock(bool block) { objSkip->SetActive(block); }

void PanelTutorial::OnTutorialWidget(SceneObject* widget, bool set)
{
    ReleaseWidget();
    if (set && widget) {
        m_widget = *widget;
        m_hasWidget = true;
        m_button = widget->GetInChildren<Button>();
        if (m_button && m_button->isMain) m_button = nullptr;
        if (m_button) m_button->isMain = true;
    }
    Darken(set);
}

bool PanelTutorial::HoldsPlayer() const { return GetActive() && objText->IsActive() && objSkip->IsActive(); }

bool PanelTutorial::HidesAll() const
{
    return GetActive() && m_isDark && !HoldsPlayer() && !(m_widget && m_widget->IsActive());
}

void PanelTutorial::ReleaseWidget()
{
    if (m_button) m_button->isMain = false;
    m_button = nullptr;
    m_widget = nullptr;
    m_hasWidget = false;
}

/// Places the frame, the shades and the hand around the widget. Called each frame, since the widget may still be
/// moving.
void PanelTutorial::PlaceAroundWidget()
{
    constexpr float around = 10.0f, beyond = 100.0f;
    const bool hasWidget = m_widget && m_widget->IsActive();
    const Vec4 screen = UIManager::GetRelativeBounds(); // left, top, right, bottom
    const Vec4 all = glm::round(Vec4(screen.x - beyond, screen.w - beyond, screen.z + beyond, screen.y + beyond));
    Vec4 free = hasWidget ? BoundsIn(Object(), *m_widget) : Vec4(0.0f);
    if (hasWidget) free += Vec4(-around, -around, around, around);
    // rounded to whole units of the layout, so that no gaps appear between the four dark areas around the widget
    free = glm::round(free);
    widgetHighlight->Object().SetActive(hasWidget && m_isDark);
    if (!m_isDark) return;
    Put(*shadeAbove, {all.x, free.w, all.z, all.w});
    Put(*shadeBelow, {all.x, all.y, all.z, free.y});
    Put(*shadeLeft, {all.x, free.y, free.x, free.w});
    Put(*shadeRight, {free.z, free.y, all.z, free.w});
    if (!hasWidget) return;
    const Vec3 middle{(free.x + free.z) / 2.0f, (free.y + free.w) / 2.0f, 0.0f};
    widgetHighlight->SetSize(ToInt(free.z - free.x), ToInt(free.w - free.y));
    widgetHighlight->Object().SetLocalPosition(middle);
    // the hand points beside the widget's middle, so that the player can read the widget's text
    const float side = ComesFromAbove(middle) ? 0.25f : -0.25f;
    PutHand(middle + Vec3(0.0f, side * (free.w - free.y), 0.0f));
    MoveCursorToWidget(free);
}

/// Moves a gamepad's cursor to the widget, so that the player only has to press a button.
void PanelTutorial::MoveCursorToWidget(Vec4 free) const
{
    VirtualCursorController* cursor = VirtualCursorController::GetInstance();
    if (!cursor) return;
    const Vec3 at = Object().ToLocal(UiRoot::ScreenToWorld(cursor->Position()));
    const bool isThere = at.x > free.x && at.x < free.z && at.y > free.y && at.y < free.w;
    if (!isThere) cursor->LeadTo(UiRoot::WorldToScreen(widgetHighlight->Object().Position()));
}

// --- The text and its speaker

void PanelTutorial::PutText(const SceneObject* about)
{
    auto& text = *objText->Get<Widget>();
    const int height = text.Height();
    const float around = m_hasWidget ? 150.0f : 0.0f; // space around the widget that the hand needs
    const float needed = static_cast<float>(height) + around;
    const float top = UIManager::GetRelativeBounds().y, edge = UIManager::GetRelativeBounds().w;
    const Vec4 spared = about ? BoundsIn(Object(), *about) : Vec4(0.0f);
    const bool isAbove = about && (!m_hasWidget || (spared.y < edge + needed && spared.w + needed <= top));
    // Above a button, the text leaves the middle of the page free, which shows what the button is for.
    constexpr float belowBar = 190.0f; // space for the menu's upper bar, and for the speaker's head
    const float highest = top - belowBar - static_cast<float>(height);
    const float lowest = isAbove ? spared.w + around : edge;
    text.bottomAnchor.absolute = ToInt((isAbove && m_hasWidget ? std::max(lowest, highest) : lowest) - edge);
    text.topAnchor.absolute = text.bottomAnchor.absolute + height;
    text.UpdateAnchors();
}

void PanelTutorial::OnTutorialText(const std::vector<std::string>& text, const SceneObject* about, bool block,
                                   TutorialTextCallback callback)
{
    StopAllRoutines();
    m_pressed = Time::UnscaledNow();
    m_typed.Forget();
    m_isNoticed = false;
    _callback = std::move(callback);
    PutText(about);
    objText->SetActive(!text.empty());
    objSkip->SetActive(!text.empty() && block);
    if (!text.empty()) StartRoutine(DelayedText(text, block));
}

Routine PanelTutorial::DelayedText(std::vector<std::string> text, bool block)
{
    labelTutorial->SetText("");
    labelContinue->SetActive(false);
    TweenAlpha::Begin(*objText, 0.0f, 0.0f);
    TweenAlpha::Begin(*objText, fadeSeconds, 1.0f);
    ShowSpeaker(text.front());
    co_await RealSeconds(fadeSeconds);
    for (const std::string& line : text) {
        ShowSpeaker(line);
        co_await m_typed.Type(labelTutorial, Texts::Get(DeviceInUse::TextForDevice(line)));
        if (!block) continue;
        m_textSkip = false;
        const bool hasKeys = DeviceInUse::Current() == DeviceKind::Keyboard;
        co_await Until([this, hasKeys] { return m_typed.CanBeRead() && (m_isNoticed || hasKeys || HasPaused()); });
        labelContinue->SetActive(true);
        co_await Until([this] { return m_textSkip; });
        labelContinue->SetActive(false);
    }
    objSkip->SetActive(false);
    if (const TutorialTextCallback callback = std::exchange(_callback, nullptr)) callback();
}

void PanelTutorial::ShowSpeaker(const std::string& line)
{
    const auto config = Resources::Load<CharacterSpriteConfig>(CharacterSpriteConfig::ASSET_PATH);
    const std::string speaker = config->TryGetTutorialSpriteName(line);
    if (speaker.empty()) return;
    if (const auto who = EnumFrom<eCharacterNames>(speaker))
        labelSpeaker->SetText(Warehouse::Current().m_CharMasterCollection.GetCharacterNameDisplay(*who));
    if (std::exchange(m_speaker, speaker) == speaker) return;
    textureCharacter->SetTexture(Resources::Load<Texture>("03_UI_Assets/Textures/Characters/" + speaker));
    TweenAlpha::Begin(textureCharacter->Object(), 0.0f, 0.0f);
    TweenAlpha::Begin(textureCharacter->Object(), CHARACTER_SPRITE_FADE_DURATION, 1.0f);
}

/// Whether a press can be meant for the text. In a fight, the player may still be striking, so a press counts only if
/// the text could be read, and the player has made a pause.
bool PanelTutorial::HasPaused() const
{
    // seconds without a press; seconds for which the text must be visible; seconds after which every press counts
    constexpr double pause = 0.6, shortest = 1.5, longest = 4.0;
    const double now = Time::UnscaledNow(), stands = now - m_typed.WrittenAt();
    return (now - m_pressed >= pause && stands >= shortest) || stands >= longest || !KRN::p1ControlsScript;
}

/// Whether the press was certainly meant for the text: the Enter key, or a press on the text itself, neither of which
/// is a strike.
bool PanelTutorial::IsMeant() const
{
    if (IsEnterPressed()) return true;
    const Vec3 at = Object().ToLocal(UiPointer::WorldPosition());
    const Vec4 text = BoundsIn(Object(), *objText);
    return UiPointer::Handling() && at.y > text.y && at.y < text.w;
}

void PanelTutorial::OnButton_Skip()
{
    m_isNoticed |= HasPaused() || IsMeant();
    m_pressed = Time::UnscaledNow();
    if (!m_isNoticed) return;
    if (!m_typed.IsTyping()) {
        m_textSkip = m_typed.CanBeRead();
        return;
    }
    m_typed.Finish();
    m_isNoticed = false; // the whole line is visible now, but the player still has to read it
}

void PanelTutorial::OnFrame()
{
    if (m_widget) PlaceAroundWidget();
    ShowHand();
    if (objSkip->IsActive() && WantsToGoOn()) OnButton_Skip();
}

// --- The hand

void PanelTutorial::PutHand(Vec3 place)
{
    animInput->SetLocalPosition(place);
    animInput->SetLocalRotation(FromEuler({0.0f, 0.0f, ComesFromAbove(place) ? 180.0f : 0.0f}));
}

/// Shows the hand, unless the player has to read first or the hand's target is gone. Players with a keyboard or gamepad
/// see it only on buttons, since it otherwise shows gestures for the touch screen.
void PanelTutorial::ShowHand()
{
    const bool hasTarget =
        m_hasWidget ? m_widget && m_widget->IsActive() : !m_showsGesture || !DeviceInUse::HasButtons();
    animInput->SetActive(m_hasHand && hasTarget && !HoldsPlayer());
}

/// Shows the hand that points at something or demonstrates a gesture. `anim` is the name of one of its animations,
/// which are children of animInput; an empty name hides the hand. If the hand points at no widget, it stands at
/// `place`: measured from the middle of the screen if `isOnScreen`, otherwise in the world.
void PanelTutorial::OnTutorialInput(const std::string& anim, Vec3 place, bool isOnScreen)
{
    m_hasHand = !anim.empty();
    m_showsGesture = isOnScreen;
    for (int i = 0; i < animInput->ChildCount(); ++i) animInput->Child(i).SetActive(animInput->Child(i).Name() == anim);
    m_widget ? PlaceAroundWidget()
             : PutHand(Object().ToLocal(isOnScreen ? UiRoot::Get().Object().Position() + place : place));
    ShowHand();
}
