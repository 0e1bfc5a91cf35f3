#include "ui/framework/input/MenuKeyboard.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float sliderStep = 0.1f;

bool IsPrice(const TouchArea& area)
{
    const auto costs = area.Object().GetAllInChildren<Cost>();
    return std::ranges::any_of(costs, &Cost::IsDue);
}

/// What the screen hopes for, or all that can be done there. Null where it hopes for nothing.
TouchArea* Golden(const std::vector<TouchArea*>& areas)
{
    if (areas.size() == 1 && !IsPrice(*areas.front())) return areas.front();
    const auto found = std::ranges::find_if(areas, [](const TouchArea* area) {
        const Button* button = area->Object().Get<Button>();
        return button && button->isMain;
    });
    return found == areas.end() ? nullptr : *found;
}

/// One of several among which he chooses.
bool LooksGolden(const TouchArea& area)
{
    const Button* button = area.Object().Get<Button>();
    return button && button->normalSprite == "ButtonYellow";
}

/// Where he looks first: at what the screen hopes for, at a popup's cross, else at the middle. Never at a price, which
/// the next press would pay. Null where there is nothing else.
TouchArea* First(const std::vector<TouchArea*>& areas)
{
    if (TouchArea* golden = Golden(areas)) return golden;
    const Vec2 middle = 0.5f * Vec2(Screen::Width(), Screen::Height());
    const auto nearest = std::ranges::min_element(areas, {}, [=](const TouchArea* area) {
        return std::tuple(IsPrice(*area), !LooksGolden(*area), area->Object().Name() != "buttonClose",
                          glm::distance(Reach::MiddleOf(*area), middle));
    });
    return nearest == areas.end() || IsPrice(**nearest) ? nullptr : *nearest;
}

/// What lies aside counts as further, and infinitely far where it isn't ahead.
float Distance(Vec2 from, Vec2 to, Vec2 way)
{
    const float ahead = glm::dot(to - from, way), aside = glm::length(to - from - ahead * way);
    return ahead < 1.0f || aside > 2.0f * ahead ? INFINITY : ahead + 2.0f * aside;
}

/// The nearest that way. Null at the end.
TouchArea* Next(const std::vector<TouchArea*>& areas, Vec2 from, Vec2 way)
{
    const auto distance = [&](const TouchArea* area) { return Distance(from, Reach::MiddleOf(*area), way); };
    const auto nearest = std::ranges::min_element(areas, {}, distance);
    return nearest == areas.end() || std::isinf(distance(*nearest)) ? nullptr : *nearest;
}

Vec2 MiddleOf(const ScrollView& view)
{
    const std::array<Vec3, 4> corners = view.Panel().WorldCorners();
    return UiRoot::WorldToScreen(0.5f * (corners[0] + corners[2]));
}

/// A text or list that shows and goes that way, in which nothing can be pressed. Null without one.
ScrollView* ToBeRead(const std::vector<TouchArea*>& areas, Vec2 way)
{
    const auto found = std::ranges::find_if(ScrollView::All(), [&](ScrollView* view) {
        return view->CanScroll(way.x != 0.0f) &&
               Contains(UiPointer::ScrollViewsAround(UiPointer::ObjectAt(MiddleOf(*view))), view) &&
               std::ranges::none_of(areas, [=](const auto* area) { return area->Object().IsBelow(view->Object()); });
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

/// The one that takes what is typed now.
TextInput* WritingIn()
{
    const SceneObject* selected = UiPointer::Selected();
    TextInput* input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->IsSelected() && Reach::Has(*input->Object().Get<TouchArea>()) ? input : nullptr;
}

}

void MenuKeyboard::Describe(Fields& f) { SKIPPED(f, m_framed, m_isWriting, m_picture); }

void MenuKeyboard::OnCreated() { s_instance = this; }

SceneObject* MenuKeyboard::Framed() const
{
    return m_framed && m_framed->Object().IsActive() ? &m_framed->Object() : nullptr;
}

void MenuKeyboard::HasChosen()
{
    if (s_instance) s_instance->m_framed = nullptr;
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
    if (!keyboard || MenuControllerInput::IsFightInputActive() || MenuControllerInput::WasPointerUsed())
        m_framed = nullptr;
    else if (const TextInput* input = WritingIn())
        ReadWriting(*keyboard, *input);
    else if (!wasWriting)
        Read(*keyboard);
    Show();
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

void MenuKeyboard::Read(const Keyboard& keyboard)
{
    const auto wasPressed = [&](Key key) { return keyboard.Get(key).WasPressed(); };
    const bool isBackwards = keyboard.Get(Key::LeftShift).IsPressed() || keyboard.Get(Key::RightShift).IsPressed();
    if (wasPressed(Key::Enter) || wasPressed(Key::NumpadEnter)) return Press();
    if (wasPressed(Key::Tab)) return Step(isBackwards ? -1 : 1);
    constexpr std::pair<Key, Vec2> arrows[] = {{Key::LeftArrow, {-1.0f, 0.0f}},
                                               {Key::RightArrow, {1.0f, 0.0f}},
                                               {Key::UpArrow, {0.0f, 1.0f}},
                                               {Key::DownArrow, {0.0f, -1.0f}}};
    for (const auto& [key, way] : arrows)
        if (wasPressed(key)) return Go(way);
}

/// Where nothing is golden, it shows what there is. A golden price is shown, too, before it is paid.
void MenuKeyboard::Press()
{
    const std::vector<TouchArea*> areas = Reach::All();
    TouchArea* golden = Golden(areas);
    const TouchArea* pressed = Framed() && Reach::Has(*m_framed) ? m_framed.Get()
                               : golden && IsPrice(*golden)      ? nullptr
                                                                 : golden;
    if (!pressed && !golden && s_pauses > 0 && !PopupManager::GetInstance()->GetPopupActive()) return;
    if (!pressed)
        m_framed = First(areas);
    else if (!pressed->Object().Get<Slider>())
        UiPointer::Tap(pressed->Object());
}

/// As one reads: row by row.
void MenuKeyboard::Step(int places)
{
    std::vector<TouchArea*> areas = Reach::All();
    if (areas.empty()) return;
    const auto place = [](const TouchArea* area) {
        constexpr float rowsOnScreen = 16.0f;
        const Vec2 middle = Reach::MiddleOf(*area);
        const float along = UiMirror::IsOn() ? -middle.x : middle.x;
        return std::pair(-std::floor(middle.y / static_cast<float>(Screen::Height()) * rowsOnScreen), along);
    };
    std::ranges::stable_sort(areas, {}, place);
    const auto count = static_cast<int>(areas.size());
    const auto now = static_cast<int>(std::ranges::find(areas, m_framed.Get()) - areas.begin());
    const int first = places > 0 ? 0 : count - 1;
    m_framed = areas[static_cast<size_t>(now == count ? first : (now + places + count) % count)];
}

/// Within the list around the framed one first, which scrolls as far as it can, then beyond it. What has no buttons is
/// read on its way.
void MenuKeyboard::Go(Vec2 way)
{
    const std::vector<TouchArea*> areas = Reach::All();
    if (MoveSlider(way)) return;
    ScrollView* text = ToBeRead(areas, way);
    if (!Framed()) {
        if (!text || !Scroll(*text, way)) m_framed = First(areas);
        return;
    }
    const Vec2 from = Reach::MiddleOf(*m_framed);
    const auto nextInList = [&] {
        const auto lists = UiPointer::ScrollViewsAround(Framed());
        std::vector<TouchArea*> inList = lists.empty() ? std::vector<TouchArea*>() : Reach::All();
        std::erase_if(inList, [&](const TouchArea* area) { return !area->Object().IsBelow(lists.front()->Object()); });
        return Next(inList, Reach::MiddleOf(*m_framed), way);
    };
    TouchArea* next = nextInList();
    if (!next) next = ScrollList(way) ? nextInList() : Next(areas, from, way);
    const bool isTextNearer =
        text && (!next || Distance(from, MiddleOf(*text), way) < Distance(from, Reach::MiddleOf(*next), way));
    if (isTextNearer && Scroll(*text, way)) return;
    if (next) m_framed = next;
}

bool MenuKeyboard::MoveSlider(Vec2 way) const
{
    Slider* slider = Framed() ? Framed()->Get<Slider>() : nullptr;
    if (!slider || way.x == 0.0f) return false;
    const float more = UiMirror::IsOn() ? -way.x : way.x;
    slider->SetValue(std::clamp(slider->Value() + more * sliderStep, 0.0f, 1.0f));
    return true;
}

bool MenuKeyboard::ScrollList(Vec2 way) const
{
    return std::ranges::any_of(UiPointer::ScrollViewsAround(Framed()),
                               [=](const Ref<ScrollView>& view) { return Scroll(*view, way); });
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
    m_picture->SetActive(true);
    m_picture->SetPosition(m_framed->Object().ToWorld(Vec3(m_framed->center, 0.0f)));
    const Vec2 size = m_framed->size * Vec2(m_framed->Object().WorldScale() / UiRoot::Get().Object().WorldScale());
    m_picture->GetInChildren<Sprite>()->SetSize(static_cast<int>(size.x + around), static_cast<int>(size.y + around));
}
