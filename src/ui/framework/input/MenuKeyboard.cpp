#include "ui/framework/input/MenuKeyboard.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointers.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/ClipArea.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/input/Neighbours.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float sliderStep = 0.1f;

/// Returns how likely the player is to choose a button: 2 for golden ones, 1 for green ones, 0 for all others.
int LikelinessToChoose(const TouchArea& area)
{
    const Button* button = area.Object().Get<Button>();
    const std::string face = button ? button->normalSprite : "";
    return face == "ButtonYellow" ? 2 : face == "ButtonGreen" ? 1 : 0;
}

/// Returns the button that Enter should press: the one that is marked as the main button, the only golden one without a
/// price, or the only one on the screen. Null if there is none.
TouchArea* FindMainButton(const std::vector<TouchArea*>& areas)
{
    if (areas.size() == 1 && !Cost::IsDueFor(*areas.front())) return areas.front();
    const auto found = std::ranges::find_if(areas, [](const TouchArea* area) {
        const Button* button = area->Object().Get<Button>();
        return button && button->isMain;
    });
    if (found != areas.end()) return *found;
    const auto isGolden = [](const TouchArea* area) { return LikelinessToChoose(*area) == 2; };
    const auto only = std::ranges::find_if(areas, isGolden);
    return std::ranges::count_if(areas, isGolden) == 1 && !Cost::IsDueFor(**only) ? *only : nullptr;
}

/// Returns the cross of a popup that only shows something. Null if the popup sells something or offers a choice.
TouchArea* FindCrossOfNotice(const std::vector<TouchArea*>& areas)
{
    const auto isMore = [](const TouchArea* area) { return Cost::IsDueFor(*area) || LikelinessToChoose(*area) > 0; };
    if (!PopupManager::GetInstance()->GetPopupActive() || std::ranges::any_of(areas, isMore)) return nullptr;
    const auto found =
        std::ranges::find(areas, "buttonClose", [](const TouchArea* area) { return area->Object().Name(); });
    return found == areas.end() ? nullptr : *found;
}

/// Returns the button that is framed first; null if there is nothing to press. If the screen has a main button, it is
/// this one, or the next one in the direction of the arrow key (`way`). Otherwise, it is the most important button, and
/// among equals the one nearest to the middle of the screen.
///
/// If the player has pressed Enter and no arrow key, `way` is 0. Then buttons with a price aren't framed, since the
/// next Enter would pay it, unless the player has opened the popup in order to buy (`hasOpened`).
TouchArea* FirstToFrame(const std::vector<TouchArea*>& areas, Vec2 way = Vec2(0.0f), bool hasOpened = false)
{
    // how far the middle is moved in the arrow's direction, as a part of the screen's size: decides between two buttons
    // that are equally near
    constexpr float aside = 0.01f;
    const bool isByArrow = way != Vec2(0.0f);
    if (TouchArea* golden = FindMainButton(areas)) {
        TouchArea* next = isByArrow ? Neighbours::NextInDirection(areas, *golden, way) : nullptr;
        return next ? next : golden;
    }
    const Vec2 middle = (0.5f + aside * way) * Vec2(Screen::Width(), Screen::Height());
    const auto isTooDear = [=](const TouchArea& area) { return !isByArrow && !hasOpened && Cost::IsDueFor(area); };
    const auto nearest = std::ranges::min_element(areas, {}, [=](const TouchArea* area) {
        const bool isCross = area->Object().Name() == "buttonClose";
        return std::tuple(isTooDear(*area), -LikelinessToChoose(*area), isCross == isByArrow,
                          Neighbours::IsInBar(*area), glm::distance(Reach::MiddleOf(*area), middle));
    });
    return nearest == areas.end() || isTooDear(**nearest) ? nullptr : *nearest;
}

/// Returns something that the player may want to read and that can scroll in this direction: a text, or a list that has
/// no buttons. Null if none is visible.
ScrollView* ToBeRead(const std::vector<TouchArea*>& areas, Vec2 way)
{
    const auto isButtonIn = [](const TouchArea* area, const ScrollView* view) {
        return area->Object().IsBelow(view->Object()) && !area->Object().Get<Label>();
    };
    const auto found = std::ranges::find_if(ScrollView::All(), [&](ScrollView* view) {
        return view->CanScroll(way.x != 0.0f) &&
               Contains(UiPointer::ScrollViewsAround(UiPointer::ObjectAt(Neighbours::MiddleOf(*view))), view) &&
               std::ranges::none_of(areas, [=](const auto* area) { return isButtonIn(area, view); });
    });
    return found == ScrollView::All().end() ? nullptr : *found;
}

/// Scrolls a view. False if it was already at its end.
bool Scroll(ScrollView& view, Vec2 way)
{
    constexpr float screens = 0.25f;
    const Vec2 pixels = -way * screens * static_cast<float>(Screen::Height());
    return view.CanScroll(way.x != 0.0f) && view.ScrollBy(pixels) != pixels;
}

/// Scrolls the lists around a button, so that all of it and most of its card are visible.
void BringIntoSight(TouchArea& area)
{
    constexpr float around = 60.0f; // units that stay visible around the button
    const Vec2 half = 0.5f * area.size + around;
    for (const Ref<ScrollView>& list : UiPointer::ScrollViewsAround(&area.Object()))
        list->Reveal(BoundsAfter(list->Object().WorldToLocal() * area.Object().LocalToWorld(),
                                 {area.center - half, area.center + half}));
}

/// Returns the text field that receives the typed letters; null if there is none.
TextInput* WritingIn()
{
    const SceneObject* selected = UiPointer::Selected();
    TextInput* input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->IsSelected() && Reach::IsReachable(*input->Object().Get<TouchArea>()) ? input : nullptr;
}

}

void MenuKeyboard::Describe(Fields& f)
{
    SKIPPED(f, m_framed, m_framedAt, m_isProposed, m_pressed, m_isCovered, m_hasPointed, m_hasGoneBack, m_isAwaited,
            m_ledHere, m_below, m_listening, m_isWriting, m_picture);
}

void MenuKeyboard::OnCreated()
{
    s_instance = this;
    m_listening.Add(UIManager::OnMenuUITransitionEvent, this, [this](UIManager::MenuState) {
        m_ledHere = std::exchange(m_framed, nullptr);
        m_below = nullptr;
    });
}

SceneObject* MenuKeyboard::Framed() const
{
    return m_framed && m_framed->Object().IsActive() ? &m_framed->Object() : nullptr;
}

void MenuKeyboard::FrameMainButton()
{
    if (s_instance) s_instance->m_framed = s_instance->m_below = nullptr;
}

bool MenuKeyboard::LeaveText()
{
    TextInput* input = WritingIn();
    if (input) input->Strike(Key::Escape);
    return input;
}

void MenuKeyboard::OnFrame()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const bool wasWriting = std::exchange(m_isWriting, WritingIn() != nullptr);
    if (!Framed() && m_below && Reach::IsReachable(*m_below)) {
        m_framed = std::exchange(m_below, nullptr);
        m_isProposed = false;
    }
    // the price has changed since the player chose the button, so the frame is removed
    if (Framed() && Cost::IsDueFor(*m_framed) && m_framed->RenewedAt() > m_framedAt)
        m_ledHere = std::exchange(m_framed, nullptr);
    MoveFrameToVisibleCard();
    NoticeOpenedPopups();
    if (!keyboard || MenuControllerInput::IsFightInputActive() || MenuControllerInput::WasPointerUsed())
        m_framed = m_ledHere = m_below = nullptr, m_isAwaited = false;
    else if (const TextInput* input = WritingIn())
        ReadWriting(*keyboard, *input);
    else if (!wasWriting)
        Read(*keyboard);
    Show();
}

/// If cards lie on each other and take turns, moves the frame to the visible one.
void MenuKeyboard::MoveFrameToVisibleCard()
{
    const SceneObject* pile = Framed() && !Reach::IsReachable(*m_framed) ? Framed()->Parent() : nullptr;
    if (!pile) return;
    const auto hasTakenTurn = [&](const TouchArea* area) {
        return area->Object().Parent() == pile && area->size == m_framed->size && !Cost::IsDueFor(*area) &&
               glm::distance(Reach::MiddleOf(*area), Reach::MiddleOf(*m_framed)) < 1.0f && Reach::IsReachable(*area);
    };
    const auto found = std::ranges::find_if(TouchArea::All(), hasTakenTurn);
    if (found != TouchArea::All().end()) m_framed = *found;
}

/// Tab and the arrows up and down leave a text field, and enter the next one at once.
void MenuKeyboard::ReadWriting(const Keyboard& keyboard, const TextInput& input)
{
    const auto wasPressed = [&](Key key) { return keyboard.Get(key).WasPressed(); };
    if (!wasPressed(Key::Tab) && !wasPressed(Key::UpArrow) && !wasPressed(Key::DownArrow)) return;
    m_framed = input.Object().Get<TouchArea>();
    UiPointer::Select(nullptr);
    Read(keyboard);
    if (Framed() && Framed()->Get<TextInput>()) UiPointer::Select(Framed());
}

bool MenuKeyboard::IsBelowPopup() const
{
    return Framed() && PopupManager::GetInstance()->GetPopupActive() && !Framed()->GetInParents<PopUpBase>();
}

/// Notices popups that the player's click opens. Those that open by themselves soon after the click don't count.
void MenuKeyboard::NoticeOpenedPopups()
{
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    const bool isCovered = popups && popups->GetPopupActive();
    if (isCovered != std::exchange(m_isCovered, isCovered))
        m_hasPointed = isCovered && std::ranges::any_of(Pointers::All(), &Pointer::wasReleased);
}

/// Whether the player has opened the popup, and not the game: with a pointer, or by pressing Enter on the button that
/// was framed before the popup covered it.
bool MenuKeyboard::HasOpenedPopup() const
{
    if (m_hasPointed) return true;
    return m_pressed && (m_pressed == m_below || (m_pressed == m_framed && IsBelowPopup()));
}

/// Frames a button, which the next Enter presses. `isProposed`: the player hasn't chosen it with an arrow key, but
/// Enter has framed it by itself. If a popup has covered the button that was framed before, that one is remembered, and
/// framed again when the popup closes.
void MenuKeyboard::FrameButton(TouchArea* area, bool isProposed)
{
    if (IsBelowPopup()) m_below = m_framed;
    m_framed = area;
    m_framedAt = Time::UnscaledNow();
    m_isProposed = isProposed;
    if (area) BringIntoSight(*area);
}

void MenuKeyboard::Read(const Keyboard& keyboard)
{
    const auto wasPressed = [&](Key key) { return keyboard.Get(key).WasPressed(); };
    const bool isBackwards = keyboard.Get(Key::LeftShift).IsPressed() || keyboard.Get(Key::RightShift).IsPressed();
    if (wasPressed(Key::Escape)) m_hasGoneBack = true;
    const bool isAwaited = std::exchange(m_isAwaited, false);
    if (wasPressed(Key::Enter) || wasPressed(Key::NumpadEnter)) return PressFramed();
    if (wasPressed(Key::Tab)) return FrameNextInOrder(isBackwards ? -1 : 1);
    constexpr std::pair<Key, Vec2> arrows[] = {{Key::LeftArrow, {-1.0f, 0.0f}},
                                               {Key::RightArrow, {1.0f, 0.0f}},
                                               {Key::UpArrow, {0.0f, 1.0f}},
                                               {Key::DownArrow, {0.0f, -1.0f}}};
    for (const auto& [key, way] : arrows)
        if (wasPressed(key)) return MoveFrame(way);
    if (isAwaited) PressFramed();
}

/// Whether Enter must wait because the screen is still moving, so that its main button may be missing. `hasButton`:
/// there is a button to press. Then only the change of screens matters, and no other animation, which may be waiting
/// for this very press.
static bool IsScreenMoving(bool hasButton)
{
    if (PopupManager::GetInstance()->GetPopupActive()) return false;
    const UIManager* screens = UIManager::GetInstance();
    const PanelBase* screen = screens ? screens->GetMenuScreen() : nullptr;
    return (MenuKeyboard::IsPaused() && !hasButton) || (screen && screen->GetInTransition());
}

/// Whether the button's screen is still opening, and doesn't react yet.
static bool IsArriving(const TouchArea& area)
{
    const auto* screen = area.Object().GetInParents<PanelBase>();
    return screen && screen->IsOpen() && screen->GetInTransition() && !PopupManager::GetInstance()->GetPopupActive();
}

/// Whether the button costs something or changes places with others, and has only been visible for a moment, so that
/// the press was probably meant for something else.
bool MenuKeyboard::HasJustCome(const TouchArea& area) const
{
    const double since = m_isProposed && m_framed == &area ? std::max(m_framedAt, area.RenewedAt()) : area.RenewedAt();
    return (area.takesTurns || Cost::IsDueFor(area)) && !UiPointer::HasBeenSeen(since);
}

/// Called when the player presses Enter. Presses the framed button, or else the main button. If there is neither,
/// closes a popup that only shows something, or frames the first button.
///
/// A button with a price is only framed by the first Enter, and pressed by the next one, even if it is the main button.
/// The exception is a lesson that leaves the player no other button.
///
/// A button with a price, or one that changes places with others, ignores Enter as long as the player can hardly have
/// seen it. After Escape, Enter waits until the previous screen has stopped moving.
void MenuKeyboard::PressFramed()
{
    if (!Framed() && m_ledHere && Cost::IsDueFor(*m_ledHere) && Reach::IsReachable(*m_ledHere)) return FrameLedButton();
    const std::vector<TouchArea*> areas = Reach::AllReachable();
    TouchArea* golden = FindMainButton(areas);
    if (m_isProposed && golden && golden != m_framed) m_framed = nullptr;
    if (!golden) golden = FindCrossOfNotice(areas);
    const bool isSeen = !golden || !Cost::IsDueFor(*golden) || areas.size() == 1;
    const TouchArea* pressed = Framed() && Reach::IsReachable(*m_framed) ? m_framed.Get() : isSeen ? golden : nullptr;
    const bool isMoving = IsScreenMoving(pressed);
    m_isAwaited = m_hasGoneBack && (isMoving || (pressed && IsArriving(*pressed)));
    if (m_isAwaited || (!pressed && !golden && isMoving)) return;
    m_hasGoneBack = false;
    if (pressed && HasJustCome(*pressed)) return;
    const bool isTab = pressed && pressed->Object().Get<PanelMenuSubNavigationObject>();
    if (!pressed) {
        FrameButton(FirstToFrame(areas, {}, HasOpenedPopup()), true);
    } else if (!pressed->Object().Get<Slider>()) {
        if (!PopupManager::GetInstance()->GetPopupActive()) m_pressed = m_framed;
        UiPointer::Tap(pressed->Object());
    }
    if (isTab && m_framed) m_ledHere = std::exchange(m_framed, nullptr);
}

void MenuKeyboard::FrameLedButton()
{
    if (!Framed() && m_ledHere && Reach::IsReachable(*m_ledHere)) FrameButton(m_ledHere.Get());
    m_ledHere = nullptr;
}

void MenuKeyboard::FrameNextInOrder(int places)
{
    FrameLedButton();
    const std::vector<TouchArea*> areas = Neighbours::InReadingOrder(Reach::AllReachable());
    if (areas.empty()) return;
    const auto count = static_cast<int>(areas.size());
    const auto now = static_cast<int>(std::ranges::find(areas, m_framed.Get()) - areas.begin());
    const auto at = [&](int place) { return areas[static_cast<size_t>((place + count) % count)]; };
    if (now < count) return FrameButton(at(now + places));
    // Enter presses the golden button without a frame, so the first step leads to another one
    const int first = places > 0 ? 0 : count - 1;
    FrameButton(at(first) == FindMainButton(areas) ? at(first + places) : at(first));
}

/// Moves the frame in a direction. First looks for the next button in the lists around the framed one, beginning with
/// the innermost list, and scrolls each as far as it goes. If there is none, looks outside the lists. Texts without
/// buttons are scrolled on the way.
void MenuKeyboard::MoveFrame(Vec2 way)
{
    if (TurnPopupsPage(way)) return;
    FrameLedButton();
    if (MoveSlider(way)) return;
    const std::vector<TouchArea*> areas = Reach::AllReachable();
    ScrollView* text = ToBeRead(areas, way);
    const bool isGone = Framed() && !Reach::IsReachable(*m_framed) && UiPointer::ScrollViewsAround(Framed()).empty();
    if (!Framed() || isGone || IsBelowPopup()) {
        if (!text || !Scroll(*text, way)) FrameButton(FirstToFrame(areas, way));
        return;
    }
    bool hasScrolled = false;
    TouchArea* next = NextInLists(way, hasScrolled);
    if (!next && !hasScrolled) next = Neighbours::NextInDirection(areas, *m_framed, way);
    if (!next && !hasScrolled) next = Neighbours::NextPart(areas, *m_framed, way);
    if (text && (!next || Neighbours::IsBefore(*text, *next, *m_framed, way)) && Scroll(*text, way)) return;
    if (next) FrameButton(next);
}

bool MenuKeyboard::MoveSlider(Vec2 way) const
{
    Slider* slider = Framed() ? Framed()->Get<Slider>() : nullptr;
    if (!slider || way.x == 0.0f) return false;
    const float more = UiMirror::IsOn() ? -way.x : way.x;
    slider->SetValue(std::clamp(slider->Value() + more * sliderStep, 0.0f, 1.0f));
    return true;
}

/// Turns to the popup's next or previous page, depending on the arrow key (`way`); false if it has none. Afterwards, no
/// button of the popup is framed, so that Enter presses the main one.
bool MenuKeyboard::TurnPopupsPage(Vec2 way)
{
    const Ref<PopUpBase> popup = PopupManager::GetInstance()->Shown();
    const int by = (way.x > 0.0f) != UiMirror::IsOn() ? 1 : -1;
    if (!popup || way.x == 0.0f || !popup->TurnPagesBy(by)) return false;
    if (!IsBelowPopup()) m_framed = nullptr;
    return true;
}

/// Returns the next button in this direction within the lists around the framed one. Scrolls until there is one, or
/// until the framed button has left the window. Null if there is none.
TouchArea* MenuKeyboard::NextInLists(Vec2 way, bool& hasScrolled) const
{
    const auto lists = UiPointer::ScrollViewsAround(Framed());
    for (const Ref<ScrollView>& list : lists) {
        const auto next = [&] {
            std::vector<TouchArea*> inList = Reach::AllReachable();
            std::erase_if(inList, [&](const TouchArea* area) { return !area->Object().IsBelow(list->Object()); });
            return Neighbours::NextInDirection(inList, *m_framed, way);
        };
        TouchArea* found = next();
        for (bool isInSight = true; !found && isInSight && Scroll(*list, way); found = next()) {
            hasScrolled = true;
            isInSight = list->Contains(Reach::MiddleOf(*m_framed));
        }
        if (found || hasScrolled) return found;
    }
    return lists.empty() ? nullptr : Neighbours::NextPart(Reach::AllReachable(), *m_framed, way);
}

void MenuKeyboard::Show()
{
    constexpr float around = 18.0f; // units by which the frame is larger than the button
    if (!Framed() || !Reach::IsReachable(*m_framed)) {
        if (m_picture) m_picture->SetActive(false);
        return;
    }
    if (!m_picture) m_picture = Templates::Make("Component/KeyboardFrame", UiRoot::Get().Object());
    if (!m_picture) return;
    const SceneObject& root = UiRoot::Get().Object();
    const Vec2 middle(root.ToLocal(m_framed->Object().ToWorld(Vec3(m_framed->center, 0.0f))));
    const Vec2 half = 0.5f * (m_framed->size * Vec2(m_framed->Object().WorldScale() / root.WorldScale()) + around);
    const Vec2 screen = 0.5f * Vec2(UiRoot::Width(), UiRoot::Height);
    // no frame is shown around a button that fills the screen
    m_picture->SetActive(half.x < screen.x || half.y < screen.y);
    const Vec2 low = glm::max(middle - half, -screen), high = glm::min(middle + half, screen);
    m_picture->SetPosition(root.ToWorld(Vec3(0.5f * (low + high), 0.0f)));
    m_picture->GetInChildren<Sprite>(true)->SetSize(ToInt(high.x - low.x), ToInt(high.y - low.y));
    ShowCost(low, high);
}

/// If Enter has only framed the button so far, shows its price, since the next Enter pays it. The price stands below
/// the frame. Only if there is no room, it stands above, where it may cover the words that explain the button.
void MenuKeyboard::ShowCost(Vec2 low, Vec2 high) const
{
    constexpr float half = 28.0f, gap = 8.0f;
    const Cost* cost = m_isProposed ? Cost::PriceOf(*m_framed) : nullptr;
    SceneObject& told = *m_picture->FindDeep("cost");
    told.SetActive(cost != nullptr);
    if (!cost) return;
    const float away = 0.5f * (high.y - low.y) + gap + half;
    const bool hasRoom = low.y - gap - 2.0f * half > -0.5f * UiRoot::Height;
    told.SetLocalY(hasRoom ? -away : away);
    told.GetInChildren<Label>(true)->SetText(Texts::Format("k_ENTER_AGAIN", cost->Text()));
}
