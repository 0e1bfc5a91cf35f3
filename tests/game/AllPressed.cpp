#include "game/AllPressed.h"

#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/ScrollView.h"
#include "support/UiPlayer.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/input/MenuKeyboard.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <set>

/// Lies on a control and records its clicks. While `isAwake`, the control itself doesn't receive them.
class Feeler : public Component, public PointerTarget
{
public:
    static inline std::set<const SceneObject*> clicked;
    static inline bool isAwake = false;

    void OnPress(bool isPressed) override
    {
        if (isPressed || !isAwake) return;
        for (const auto& other : Object().Components())
            if (other->IsEnabled() && other.get() != this && dynamic_cast<PointerTarget*>(other.get())) {
                other->SetEnabled(false);
                s_kept.emplace_back(other.get());
            }
    }
    void OnClick() override { clicked.insert(&Object()); }
    void OnFrame() override
    {
        for (const Ref<Component>& each : s_kept)
            if (each) each->SetEnabled(true);
        s_kept.clear();
    }

    static void OnAll()
    {
        for (TouchArea* area : std::vector(TouchArea::All())) area->Object().GetOrAdd<Feeler>();
    }

private:
    static inline auto& s_kept = *new std::vector<Ref<Component>>;
};

namespace {

bool IsControl(const SceneObject& object)
{
    const Button* button = object.Get<Button>();
    return button ? button->IsEnabled()
                  : object.Get<Toggle>() || object.Get<DropDown>() || object.Get<TextInput>() || object.Get<Slider>();
}

/// Whether both controls belong to one card, so that it does no harm to press the wrong one. If the card is pressed
/// instead of a button on it, it only shows more. If a button on the card is pressed instead of the card, the button
/// mustn't cost anything.
bool IsOnOneCard(const SceneObject& pressed, const SceneObject& wanted)
{
    const auto costs = pressed.GetAllInChildren<Cost>();
    return wanted.IsBelow(pressed) || (pressed.IsBelow(wanted) && std::ranges::none_of(costs, &Cost::IsDue));
}

using Lists = std::vector<std::pair<Ref<ScrollView>, Vec2>>; // scroll lists and their positions

void PutBack(const Lists& lists)
{
    for (const auto& [list, progress] : lists)
        if (list) list->SetProgress(progress);
    UiPlayer::RunFrames(2);
}

/// Returns the controls that clicks reach, with every list scrolled to its end.
std::vector<Ref<TouchArea>> ByMouse(const Lists& lists)
{
    std::vector<Ref<TouchArea>> found;
    const auto look = [&] {
        for (TouchArea* area : TouchArea::All())
            if (!area->isPassing && IsControl(area->Object()) &&
                std::ranges::find(found, area, &Ref<TouchArea>::Get) == found.end() && OneDevice::SpotOf(*area))
                found.emplace_back(area);
    };
    look();
    for (const auto& [list, progress] : lists) {
        const Vec2 step = (list && list->CanScroll(true) ? Vec2(-0.2f, 0.0f) : Vec2(0.0f, 0.2f)) *
                          static_cast<float>(Screen::Height());
        for (int i = 0; i < 20 && list && glm::length(list->ScrollBy(step)) < 0.5f * glm::length(step); ++i) {
            UiPlayer::RunFrames(2);
            look();
        }
    }
    return found;
}

}

void AllPressed::On(const std::string& place)
{
    Lists lists;
    for (ScrollView* view : ScrollView::All())
        if (view->CanScroll()) lists.emplace_back(view, view->Progress());
    for (const Ref<TouchArea>& control : ByMouse(lists)) {
        PutBack(lists);
        if (!control || !control->IsActive()) continue;
        Feeler::isAwake = true;
        Try(place, control);
        Feeler::isAwake = false;
    }
    PutBack(lists);
    UiPointer::Select(nullptr);
}

/// Tries to press the control. Starts as if the screen had just opened: nothing is selected, and the device has
/// forgotten earlier tries.
void AllPressed::Try(const std::string& place, const Ref<TouchArea>& control)
{
    const SceneObject& wanted = control->Object();
    m_device->Forget();
    MenuKeyboard::FrameMainButton();
    UiPointer::Select(nullptr);
    Slider* slider = wanted.Get<Slider>();
    if (slider) slider->SetValue(0.0f);
    const auto isPressed = [&] { return slider ? slider->Value() > 0.0f : Feeler::clicked.contains(&wanted); };
    const auto isMissed = [&](const SceneObject* pressed) { return !IsOnOneCard(*pressed, wanted); };
    Feeler::clicked.clear();
    int presses = 0;
    for (; presses < m_enough && !isPressed() && !std::ranges::any_of(Feeler::clicked, isMissed); ++presses) {
        Feeler::OnAll();
        m_device->PressTowards(*control);
        // some controls are replaced by others after a while, and can't be pressed any more
        if (!control || !control->IsActive()) return;
        // keys that turn a popup's pages have led to where this dot leads
        if (Feeler::clicked.empty() && !IsControl(control->Object())) return;
    }
    ++m_counts[presses];
    std::string deed = place + ": " + wanted.Path() + " after " + std::to_string(presses) + " presses";
    for (const SceneObject* each : Feeler::clicked)
        if (isMissed(each)) deed += ", in its place " + each->Path();
    if (std::getenv("TELL")) std::cout << deed << std::endl;
    EXPECT_TRUE(isPressed() && std::ranges::none_of(Feeler::clicked, isMissed)) << deed;
}
