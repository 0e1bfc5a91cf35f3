#include "ui/framework/input/MenuKeyboard.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float sliderStep = 0.1f;

/// On the screen, in pixels.
Vec2 MiddleOf(const TouchArea& area) { return UiRoot::WorldToScreen(area.Object().ToWorld(Vec3(area.center, 0.0f))); }

bool DoesSomething(const SceneObject& object)
{
    const Button* button = object.Get<Button>();
    return (button && button->IsEnabled()) || object.Get<Toggle>() || object.Get<DropDown>() ||
           object.Get<TextInput>() || object.Get<Slider>();
}

bool IsOnScreen(Vec2 point)
{
    return point.x >= 0.0f && point.y >= 0.0f && point.x < static_cast<float>(Screen::Width()) &&
           point.y < static_cast<float>(Screen::Height());
}

/// It can be seen, and nothing lies over it.
bool IsInReach(const TouchArea& area)
{
    const Vec2 middle = MiddleOf(area);
    return DoesSomething(area.Object()) && IsOnScreen(middle) && UiPointer::ObjectAt(middle) == &area.Object();
}

std::vector<TouchArea*> InReach()
{
    std::vector<TouchArea*> found;
    std::ranges::copy_if(TouchArea::All(), std::back_inserter(found),
                         [](const auto* area) { return IsInReach(*area); });
    return found;
}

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
                          glm::distance(MiddleOf(*area), middle));
    });
    return nearest == areas.end() || IsPrice(**nearest) ? nullptr : *nearest;
}

/// The nearest that way; what lies aside counts as further. Null at the end.
TouchArea* Next(const std::vector<TouchArea*>& areas, Vec2 from, Vec2 way)
{
    TouchArea* best = nullptr;
    float nearest = INFINITY;
    for (TouchArea* area : areas) {
        const Vec2 to = MiddleOf(*area) - from;
        const float ahead = glm::dot(to, way), aside = glm::length(to - ahead * way);
        if (ahead < 1.0f || aside > 2.0f * ahead || ahead + 2.0f * aside >= nearest) continue;
        best = area;
        nearest = ahead + 2.0f * aside;
    }
    return best;
}

/// The one that takes what is typed now.
TextInput* WritingIn()
{
    const SceneObject* selected = UiPointer::Selected();
    TextInput* input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->IsSelected() && IsInReach(*input->Object().Get<TouchArea>()) ? input : nullptr;
}

}

void MenuKeyboard::Describe(Fields& f) { SKIPPED(f, m_framed, m_isWriting, m_picture); }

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
    const std::vector<TouchArea*> areas = InReach();
    TouchArea* golden = Golden(areas);
    const TouchArea* pressed = Framed() && IsInReach(*m_framed) ? m_framed.Get()
                               : golden && IsPrice(*golden)     ? nullptr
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
    std::vector<TouchArea*> areas = InReach();
    if (areas.empty()) return;
    const auto place = [](const TouchArea* area) {
        constexpr float rowsOnScreen = 16.0f;
        const Vec2 middle = MiddleOf(*area);
        return std::pair(-std::floor(middle.y / static_cast<float>(Screen::Height()) * rowsOnScreen), middle.x);
    };
    std::ranges::stable_sort(areas, {}, place);
    const auto count = static_cast<int>(areas.size());
    const auto now = static_cast<int>(std::ranges::find(areas, m_framed.Get()) - areas.begin());
    const int first = places > 0 ? 0 : count - 1;
    m_framed = areas[static_cast<size_t>(now == count ? first : (now + places + count) % count)];
}

/// Within the list around the framed one first, which scrolls as far as it can, then beyond it.
void MenuKeyboard::Go(Vec2 way)
{
    const std::vector<TouchArea*> areas = InReach();
    if (areas.empty() || MoveSlider(way)) return;
    if (!Framed()) {
        m_framed = First(areas);
        return;
    }
    const auto nextInList = [&] {
        const auto lists = UiPointer::ScrollViewsAround(Framed());
        std::vector<TouchArea*> inList = lists.empty() ? std::vector<TouchArea*>() : InReach();
        std::erase_if(inList, [&](const TouchArea* area) { return !area->Object().IsBelow(lists.front()->Object()); });
        return Next(inList, MiddleOf(*m_framed), way);
    };
    TouchArea* next = nextInList();
    if (!next) next = ScrollList(way) ? nextInList() : Next(areas, MiddleOf(*m_framed), way);
    if (next) m_framed = next;
}

bool MenuKeyboard::MoveSlider(Vec2 way) const
{
    Slider* slider = Framed() ? Framed()->Get<Slider>() : nullptr;
    if (!slider || way.x == 0.0f) return false;
    slider->SetValue(std::clamp(slider->Value() + way.x * sliderStep, 0.0f, 1.0f));
    return true;
}

/// True where there was more to see.
bool MenuKeyboard::ScrollList(Vec2 way) const
{
    constexpr float screens = 0.25f;
    for (const Ref<ScrollView>& view : UiPointer::ScrollViewsAround(Framed())) {
        const Vec2 pixels = -way * screens * static_cast<float>(Screen::Height());
        if (view->CanScroll(way.x != 0.0f) && view->ScrollBy(pixels) != pixels) return true;
    }
    return false;
}

void MenuKeyboard::Show()
{
    constexpr float around = 18.0f; // units
    if (!Framed() || !IsInReach(*m_framed)) {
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
