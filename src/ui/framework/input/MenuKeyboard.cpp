#include "ui/framework/input/MenuKeyboard.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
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

/// One of several among which the player chooses, golden or green; 0 for anything else.
int Worth(const TouchArea& area)
{
    const Button* button = area.Object().Get<Button>();
    const std::string face = button ? button->normalSprite : "";
    return face == "ButtonYellow" ? 2 : face == "ButtonGreen" ? 1 : 0;
}

/// What the screen hopes for: the marked one, or the only golden one that takes nothing from him, or all that can be
/// done there. Null where it hopes for nothing.
TouchArea* Golden(const std::vector<TouchArea*>& areas)
{
    if (areas.size() == 1 && !Cost::IsDueFor(*areas.front())) return areas.front();
    const auto found = std::ranges::find_if(areas, [](const TouchArea* area) {
        const Button* button = area->Object().Get<Button>();
        return button && button->isMain;
    });
    if (found != areas.end()) return *found;
    const auto isGolden = [](const TouchArea* area) { return Worth(*area) == 2; };
    const auto only = std::ranges::find_if(areas, isGolden);
    return std::ranges::count_if(areas, isGolden) == 1 && !Cost::IsDueFor(**only) ? *only : nullptr;
}

/// The cross of a popup that only shows something. Null where it sells or lets him choose.
TouchArea* CrossOfNotice(const std::vector<TouchArea*>& areas)
{
    const auto isMore = [](const TouchArea* area) { return Cost::IsDueFor(*area) || Worth(*area) > 0; };
    if (!PopupManager::GetInstance()->GetPopupActive() || std::ranges::any_of(areas, isMore)) return nullptr;
    const auto found =
        std::ranges::find(areas, "buttonClose", [](const TouchArea* area) { return area->Object().Name(); });
    return found == areas.end() ? nullptr : *found;
}

/// Where he looks first: at what the screen hopes for, which Enter would press, or, by an arrow, at what lies that way
/// from there. Else at what it offers, or at its middle, on the side to which his arrow points. Whoever presses Enter,
/// without a way, never looks at a price, which the next press would pay, but at the cross, unless he has opened a
/// popup to buy; null where there is nothing else.
TouchArea* First(const std::vector<TouchArea*>& areas, Vec2 way = Vec2(0.0f), bool hasOpened = false)
{
    constexpr float aside = 0.01f; // of the screen: one of two that lie alike is nearer then
    const bool isByArrow = way != Vec2(0.0f);
    if (TouchArea* golden = Golden(areas)) {
        TouchArea* next = isByArrow ? Neighbours::Next(areas, *golden, way) : nullptr;
        return next ? next : golden;
    }
    const Vec2 middle = (0.5f + aside * way) * Vec2(Screen::Width(), Screen::Height());
    const auto isTooDear = [=](const TouchArea& area) { return !isByArrow && !hasOpened && Cost::IsDueFor(area); };
    const auto nearest = std::ranges::min_element(areas, {}, [=](const TouchArea* area) {
        const bool isCross = area->Object().Name() == "buttonClose";
        return std::tuple(isTooDear(*area), -Worth(*area), isCross == isByArrow, Neighbours::IsInBar(*area),
                          glm::distance(Reach::MiddleOf(*area), middle));
    });
    return nearest == areas.end() || isTooDear(**nearest) ? nullptr : *nearest;
}

/// A text or list that shows and goes that way, in which nothing can be pressed but words. Null without one.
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

/// True where there was more to see.
bool Scroll(ScrollView& view, Vec2 way)
{
    constexpr float screens = 0.25f;
    const Vec2 pixels = -way * screens * static_cast<float>(Screen::Height());
    return view.CanScroll(way.x != 0.0f) && view.ScrollBy(pixels) != pixels;
}

/// All of it, where the lists around it show only a part, and of the card that it stands on.
void BringIntoSight(TouchArea& area)
{
    constexpr float around = 60.0f; // units
    const Vec2 half = 0.5f * area.size + around;
    for (const Ref<ScrollView>& list : UiPointer::ScrollViewsAround(&area.Object()))
        list->Reveal(BoundsAfter(list->Object().WorldToLocal() * area.Object().LocalToWorld(),
                                 {area.center - half, area.center + half}));
}

/// The field that takes what is typed now.
TextInput* WritingIn()
{
    const SceneObject* selected = UiPointer::Selected();
    TextInput* input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->IsSelected() && Reach::Has(*input->Object().Get<TouchArea>()) ? input : nullptr;
}

}

void MenuKeyboard::Describe(Fields& f)
{
    SKIPPED(f, m_framed, m_framedAt, m_isProposed, m_pressed, m_hasGoneBack, m_isAwaited, m_ledHere, m_below,
            m_listening, m_isWriting, m_picture);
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

void MenuKeyboard::HasChosen()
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
    if (!Framed() && m_below && Reach::Has(*m_below)) {
        m_framed = std::exchange(m_below, nullptr);
        m_isProposed = false;
    }
    if (Framed() && Cost::IsDueFor(*m_framed) && m_framed->RenewedAt() > m_framedAt) // it isn't what he has chosen
        m_ledHere = std::exchange(m_framed, nullptr);
    FollowCards();
    if (!keyboard || MenuControllerInput::IsFightInputActive() || MenuControllerInput::WasPointerUsed())
        m_framed = m_ledHere = m_below = nullptr, m_isAwaited = false;
    else if (const TextInput* input = WritingIn())
        ReadWriting(*keyboard, *input);
    else if (!wasWriting)
        Read(*keyboard);
    Show();
}

/// Where several lie on each other and take turns, the frame stays around the one that shows.
void MenuKeyboard::FollowCards()
{
    const SceneObject* pile = Framed() && !Reach::Has(*m_framed) ? Framed()->Parent() : nullptr;
    if (!pile) return;
    const auto hasTakenTurn = [&](const TouchArea* area) {
        return area->Object().Parent() == pile && area->size == m_framed->size && !Cost::IsDueFor(*area) &&
               glm::distance(Reach::MiddleOf(*area), Reach::MiddleOf(*m_framed)) < 1.0f && Reach::Has(*area);
    };
    const auto found = std::ranges::find_if(TouchArea::All(), hasTakenTurn);
    if (found != TouchArea::All().end()) m_framed = *found;
}

/// Tab, up and down lead out of a text, and straight into the next one.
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

/// By Enter, from what is framed below it.
bool MenuKeyboard::HasOpenedPopup() const
{
    return m_pressed && (m_pressed == m_below || (m_pressed == m_framed && IsBelowPopup()));
}

/// What is framed below a popup is so again once that has closed.
void MenuKeyboard::Frame(TouchArea* area, bool isProposed)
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
    if (wasPressed(Key::Enter) || wasPressed(Key::NumpadEnter)) return Press();
    if (wasPressed(Key::Tab)) return Step(isBackwards ? -1 : 1);
    constexpr std::pair<Key, Vec2> arrows[] = {{Key::LeftArrow, {-1.0f, 0.0f}},
                                               {Key::RightArrow, {1.0f, 0.0f}},
                                               {Key::UpArrow, {0.0f, 1.0f}},
                                               {Key::DownArrow, {0.0f, -1.0f}}};
    for (const auto& [key, way] : arrows)
        if (wasPressed(key)) return Go(way);
    if (isAwaited) Press();
}

/// What it hopes for may not have arrived yet. Where it is there, a pause may wait for his press.
static bool IsScreenMoving(bool isThere)
{
    if (PopupManager::GetInstance()->GetPopupActive()) return false;
    const UIManager* screens = UIManager::GetInstance();
    const PanelBase* screen = screens ? screens->GetMenuScreen() : nullptr;
    return (MenuKeyboard::IsPaused() && !isThere) || (screen && screen->GetInTransition());
}

/// Its screen doesn't hear of it yet.
static bool IsArriving(const TouchArea& area)
{
    const auto* screen = area.Object().GetInParents<PanelBase>();
    return screen && screen->IsOpen() && screen->GetInTransition() && !PopupManager::GetInstance()->GetPopupActive();
}

/// He wanted to press what was there before, or has only been shown it, and would pay or undo that instead.
bool MenuKeyboard::HasJustCome(const TouchArea& area) const
{
    constexpr double toBeSeen = 0.7; // seconds
    const double since = m_isProposed && m_framed == &area ? std::max(m_framedAt, area.RenewedAt()) : area.RenewedAt();
    return (area.takesTurns || Cost::IsDueFor(area)) && Time::UnscaledNow() - since < toBeSeen;
}

/// Where nothing is golden, it closes a notice, or shows what there is, until something is. A golden price is shown,
/// too, before it is paid, but where a lesson has left him nothing else, and so is one that took the framed one's
/// place. Whoever has gone back presses what comes, however quick he is; else it would be the second of two quick
/// presses.
void MenuKeyboard::Press()
{
    if (!Framed() && m_ledHere && Cost::IsDueFor(*m_ledHere) && Reach::Has(*m_ledHere)) return TakeUp();
    const std::vector<TouchArea*> areas = Reach::All();
    TouchArea* golden = Golden(areas);
    if (m_isProposed && golden && golden != m_framed) m_framed = nullptr;
    if (!golden) golden = CrossOfNotice(areas);
    const bool isSeen = !golden || !Cost::IsDueFor(*golden) || areas.size() == 1;
    const TouchArea* pressed = Framed() && Reach::Has(*m_framed) ? m_framed.Get() : isSeen ? golden : nullptr;
    const bool isMoving = IsScreenMoving(pressed);
    m_isAwaited = m_hasGoneBack && (isMoving || (pressed && IsArriving(*pressed)));
    if (m_isAwaited || (!pressed && !golden && isMoving)) return;
    m_hasGoneBack = false;
    if (pressed && HasJustCome(*pressed)) return;
    const bool isTab = pressed && pressed->Object().Get<PanelMenuSubNavigationObject>();
    if (!pressed) {
        Frame(First(areas, {}, HasOpenedPopup()), true);
    } else if (!pressed->Object().Get<Slider>()) {
        if (!PopupManager::GetInstance()->GetPopupActive()) m_pressed = m_framed;
        UiPointer::Tap(pressed->Object());
    }
    if (isTab && m_framed) m_ledHere = std::exchange(m_framed, nullptr);
}

void MenuKeyboard::TakeUp()
{
    if (!Framed() && m_ledHere && Reach::Has(*m_ledHere)) Frame(m_ledHere.Get());
    m_ledHere = nullptr;
}

void MenuKeyboard::Step(int places)
{
    TakeUp();
    const std::vector<TouchArea*> areas = Neighbours::AsOneReads(Reach::All());
    if (areas.empty()) return;
    const auto count = static_cast<int>(areas.size());
    const auto now = static_cast<int>(std::ranges::find(areas, m_framed.Get()) - areas.begin());
    const int first = places > 0 ? 0 : count - 1;
    Frame(areas[static_cast<size_t>(now == count ? first : (now + places + count) % count)]);
}

/// Within the lists around the framed one first, from the inside out, each of which scrolls as far as it can, then
/// beyond them. What has no buttons is read on its way.
void MenuKeyboard::Go(Vec2 way)
{
    if (Leaf(way)) return;
    TakeUp();
    if (MoveSlider(way)) return;
    const std::vector<TouchArea*> areas = Reach::All();
    ScrollView* text = ToBeRead(areas, way);
    const bool isGone = Framed() && !Reach::Has(*m_framed) && UiPointer::ScrollViewsAround(Framed()).empty();
    if (!Framed() || isGone || IsBelowPopup()) {
        if (!text || !Scroll(*text, way)) Frame(First(areas, way));
        return;
    }
    bool hasScrolled = false;
    TouchArea* next = NextInLists(way, hasScrolled);
    if (!next && !hasScrolled) next = Neighbours::Next(areas, *m_framed, way);
    if (!next && !hasScrolled) next = Neighbours::NextPart(areas, *m_framed, way);
    if (text && (!next || Neighbours::IsBefore(*text, *next, *m_framed, way)) && Scroll(*text, way)) return;
    if (next) Frame(next);
}

bool MenuKeyboard::MoveSlider(Vec2 way) const
{
    Slider* slider = Framed() ? Framed()->Get<Slider>() : nullptr;
    if (!slider || way.x == 0.0f) return false;
    const float more = UiMirror::IsOn() ? -way.x : way.x;
    slider->SetValue(std::clamp(slider->Value() + more * sliderStep, 0.0f, 1.0f));
    return true;
}

/// Enter goes on from there, too.
bool MenuKeyboard::Leaf(Vec2 way)
{
    const Ref<PopUpBase> popup = PopupManager::GetInstance()->Shown();
    const int by = (way.x > 0.0f) != UiMirror::IsOn() ? 1 : -1;
    if (!popup || way.x == 0.0f || !popup->Leaf(by)) return false;
    if (!IsBelowPopup()) m_framed = nullptr;
    return true;
}

/// Scrolls until something new comes, or what is framed has left. Its own parts come before what lies beyond the list.
TouchArea* MenuKeyboard::NextInLists(Vec2 way, bool& hasScrolled) const
{
    const auto lists = UiPointer::ScrollViewsAround(Framed());
    for (const Ref<ScrollView>& list : lists) {
        const auto next = [&] {
            std::vector<TouchArea*> inList = Reach::All();
            std::erase_if(inList, [&](const TouchArea* area) { return !area->Object().IsBelow(list->Object()); });
            return Neighbours::Next(inList, *m_framed, way);
        };
        TouchArea* found = next();
        for (bool isInSight = true; !found && isInSight && Scroll(*list, way); found = next()) {
            hasScrolled = true;
            isInSight = list->Contains(Reach::MiddleOf(*m_framed));
        }
        if (found || hasScrolled) return found;
    }
    return lists.empty() ? nullptr : Neighbours::NextPart(Reach::All(), *m_framed, way);
}

void MenuKeyboard::Show()
{
    constexpr float around = 18.0f; // units
    if (!Framed() || !Reach::Has(*m_framed)) {
        if (m_picture) m_picture->SetActive(false);
        return;
    }
    if (!m_picture) m_picture = Templates::Make("Component/KeyboardFrame", UiRoot::Get().Object());
    if (!m_picture) return;
    const SceneObject& root = UiRoot::Get().Object();
    const Vec2 middle(root.ToLocal(m_framed->Object().ToWorld(Vec3(m_framed->center, 0.0f))));
    const Vec2 half = 0.5f * (m_framed->size * Vec2(m_framed->Object().WorldScale() / root.WorldScale()) + around);
    const Vec2 screen = 0.5f * Vec2(UiRoot::Width(), UiRoot::Height);
    m_picture->SetActive(half.x < screen.x || half.y < screen.y); // around everything it would mean nothing
    const Vec2 low = glm::max(middle - half, -screen), high = glm::min(middle + half, screen);
    m_picture->SetPosition(root.ToWorld(Vec3(0.5f * (low + high), 0.0f)));
    m_picture->GetInChildren<Sprite>(true)->SetSize(ToInt(high.x - low.x), ToInt(high.y - low.y));
    ShowCost(low, high);
}

/// Enter has only shown a price, which the next one pays. It stands above the frame, or below where there is no room.
void MenuKeyboard::ShowCost(Vec2 low, Vec2 high) const
{
    constexpr float half = 28.0f, gap = 8.0f;
    const Cost* cost = m_isProposed ? Cost::Of(*m_framed) : nullptr;
    SceneObject& told = *m_picture->FindDeep("cost");
    told.SetActive(cost != nullptr);
    if (!cost) return;
    const float away = 0.5f * (high.y - low.y) + gap + half;
    const bool hasRoom = high.y + gap + 2.0f * half < 0.5f * UiRoot::Height;
    told.SetLocalY(hasRoom ? away : -away);
    told.GetInChildren<Label>(true)->SetText(Texts::Format("k_ENTER_AGAIN", cost->Text()));
}
