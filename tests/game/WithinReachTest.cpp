// Whoever has keys, a gamepad or fingers alone presses all that a mouse can press, on each screen, tab and popup, and
// soon. Each run tries some of them; all, or those with such a name, and what each press takes:
//     PLACES=all build/game_tests --gtest_filter=WithinReach.*
//     PLACES=Store TELL=1 build/game_tests --gtest_filter=WithinReach.ByKeys
#include "engine/data/Text.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/OneDevice.h"
#include "game/matches/StoryRoad.h"
#include "player/PlayerData.h"
#include "support/Dice.h"
#include "support/KeyPlayer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/popups/Popups.h"

#include <map>
#include <set>

namespace {

/// Feels what a control would feel, and keeps each click from it: nothing is paid, and no screen is left.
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
    void OnFrame() override { GiveBack(); }

    static void OnAll()
    {
        for (TouchArea* area : std::vector(TouchArea::All())) area->Object().GetOrAdd<Feeler>();
    }

private:
    static void GiveBack()
    {
        for (const Ref<Component>& each : s_kept)
            if (each) each->SetEnabled(true);
        s_kept.clear();
    }

    static inline auto& s_kept = *new std::vector<Ref<Component>>;
};

bool IsControl(const SceneObject& object)
{
    const Button* button = object.Get<Button>();
    return button ? button->IsEnabled()
                  : object.Get<Toggle>() || object.Get<DropDown>() || object.Get<TextInput>() || object.Get<Slider>();
}

}

class WithinReach : public GameTest
{
protected:
    using Controls = std::vector<Ref<TouchArea>>;
    using Lists = std::vector<std::pair<Ref<ScrollView>, Vec2>>; // and where they stood

    /// Fails where something takes him more presses.
    void Try(std::unique_ptr<OneDevice> device, int enough)
    {
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        m_device = std::move(device);
        m_enough = enough;
        if (IsAsked("StoryRoad")) TryStory();
        for (const MenuScreens::Row& row : MenuScreens::All())
            if (row.state >= UIManager::MenuState::HOME && IsAsked(row.layout)) TryScreen(row);
        for (const Popups::Example& popup : Popups::All())
            if (IsAsked(popup.name)) TryPopup(popup);
        std::cout << "presses:controls";
        for (const auto& [presses, controls] : m_counts) std::cout << " " << presses << ":" << controls;
        std::cout << std::endl;
    }
    void TearDown() override
    {
        Input::RemoveAll();
        GameTest::TearDown();
    }

private:
    bool IsAsked(const std::string& name)
    {
        constexpr int oneOf = 10;
        const char* asked = std::getenv("PLACES");
        if (!asked) return std::uniform_int_distribution(1, oneOf)(m_dice) == 1;
        return asked == std::string("all") || Text::Contains(name, asked);
    }

    void TryScreen(const MenuScreens::Row& row)
    {
        UIManager::OnMenuUITransitionEvent(row.state);
        for (int i = 0; i < 4; ++i) CloseAll(0.5f); // some explain themselves once they stand
        TryAllOf(row.layout);
        const Ref<PanelMenuSubNavigation> strip = Scenes::FindComponent<PanelMenuSubNavigation>();
        const int tabs = strip && strip->Object().IsActive() ? strip->gridNav->Object().ChildCount() : 0;
        for (int i = 1; i < tabs && strip; ++i) {
            if (!strip->gridNav->Object().Child(i).IsActive()) continue;
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i);
            CloseAll(0.5f);
            TryAllOf(row.layout + ", tab " + std::to_string(i));
        }
    }
    void TryPopup(const Popups::Example& popup)
    {
        CloseAll(0.0f);
        popup.show();
        UiPlayer::RunSeconds(1.5f);
        TryAllOf(popup.name);
        const Ref<PopUpBase> open = Scenes::FindComponent<PopUpBase>();
        for (int i = 0; i < 3 && open && !open->restrictBackbutton && m_device->GoBack(); ++i)
            UiPlayer::RunSeconds(1.0f); // some show the rest first
        EXPECT_FALSE(open && !open->restrictBackbutton && m_device->GoBack()) << popup.name << " can't be left";
        CloseAll(0.0f);
    }
    void TryStory()
    {
        StoryRoad::ToTeamBuilder();
        TryAllOf("PanelMenuSquadSelectTeam");
        StoryRoad::CommitTeam();
        TryAllOf("PanelMenuNodeSelect");
        StoryRoad::Enter(0);
        TryAllOf("PanelMenuSquadSelect");
    }
    static void CloseAll(float seconds)
    {
        UiPlayer::RunSeconds(seconds);
        for (int i = 0; i < 12 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
            PopupManager::GetInstance()->DeactivatePopup();
            UiPlayer::RunFrames(3);
        }
    }

    void TryAllOf(const std::string& place)
    {
        Lists lists;
        for (ScrollView* view : ScrollView::All())
            if (view->CanScroll()) lists.emplace_back(view, view->Progress());
        for (const Ref<TouchArea>& control : ByMouse(lists)) {
            PutBack(lists);
            if (control && control->IsActive()) TryOne(place, control);
            Feeler::isAwake = false;
        }
        PutBack(lists);
    }
    static void PutBack(const Lists& lists)
    {
        for (const auto& [list, progress] : lists)
            if (list) list->SetProgress(progress);
        UiPlayer::RunFrames(2);
    }

    /// What clicks find, with every list scrolled to its end.
    static Controls ByMouse(const Lists& lists)
    {
        Controls found;
        const auto look = [&] {
            for (TouchArea* area : TouchArea::All())
                if (IsControl(area->Object()) && std::ranges::find(found, area, &Ref<TouchArea>::Get) == found.end() &&
                    OneDevice::SpotOf(*area))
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

    /// As if the screen had just opened.
    void TryOne(const std::string& place, const Ref<TouchArea>& control)
    {
        const SceneObject& wanted = control->Object();
        m_device->Forget();
        MenuKeyboard::HasChosen();
        UiPointer::Select(nullptr);
        Slider* slider = wanted.Get<Slider>();
        if (slider) slider->SetValue(0.0f);
        const auto isPressed = [&] { return slider ? slider->Value() > 0.0f : Feeler::clicked.contains(&wanted); };
        const auto isMissed = [&](const SceneObject* pressed) { return !IsOnOneCard(*pressed, wanted); };
        Feeler::clicked.clear();
        Feeler::isAwake = true;
        int presses = 0;
        for (; presses < m_enough && !isPressed() && !std::ranges::any_of(Feeler::clicked, isMissed); ++presses) {
            Feeler::OnAll();
            m_device->PressTowards(*control);
            if (!control || !control->IsActive()) return; // some show one thing after another
        }
        ++m_counts[presses];
        std::string deed = place + ": " + wanted.Path() + " after " + std::to_string(presses) + " presses";
        for (const SceneObject* each : Feeler::clicked)
            if (isMissed(each)) deed += ", in its place " + each->Path();
        if (std::getenv("TELL")) std::cout << deed << std::endl;
        EXPECT_TRUE(isPressed() && std::ranges::none_of(Feeler::clicked, isMissed)) << deed;
    }
    /// Whoever misses a card's button reads more of the card, and nobody pays who meant the card.
    static bool IsOnOneCard(const SceneObject& pressed, const SceneObject& wanted)
    {
        const auto costs = pressed.GetAllInChildren<Cost>();
        return wanted.IsBelow(pressed) || (pressed.IsBelow(wanted) && std::ranges::none_of(costs, &Cost::IsDue));
    }

    std::unique_ptr<OneDevice> m_device;
    int m_enough = 0;
    std::mt19937 m_dice = NewDice();
    std::map<int, int> m_counts; // controls, by the presses that they took
};

TEST_F(WithinReach, ByKeys) { Try(OnlyKeys(), 45); }
TEST_F(WithinReach, ByGamepad) { Try(OnlyAGamepad(), 15); }
TEST_F(WithinReach, ByFingers) { Try(OnlyFingers(), 12); }
