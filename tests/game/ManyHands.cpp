#include "game/ManyHands.h"

#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "services/remotedata/PluginsManager.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <cmath>

/// Whether the button has a price or answers a question with yes.
static bool Decides(const SceneObject& button)
{
    const std::string path = button.Path();
    return std::ranges::any_of(button.GetAllInChildren<Cost>(), &Cost::IsDue) || Text::Contains(path, "_Node/") ||
           (Text::Contains(path, "PanelPopup") && Text::Contains(path, "buttonRight"));
}

std::string ManyHands::PressTwice(const SceneObject& wanted)
{
    const Vec2 place = Reach::MiddleOf(*wanted.Get<TouchArea>());
    // frames between the two presses; if the first one may lead to a price, they are so few that the player can't have
    // read it
    const int between = 1 + Draw(Decides(wanted) ? 12 : 24);
    std::string second;
    switch (Draw(3)) {
    case 0: {
        Touchscreen& fingers = Input::Add<Touchscreen>();
        const auto hold = [&](Vec2 at, bool isDown) { isDown ? fingers.TouchAt(0, at) : fingers.Lift(0); };
        second = "by a finger " + PressTwice(place, between, 4.0f, hold);
        Input::Remove(fingers);
        break;
    }
    case 1: {
        Mouse& mouse = Input::Add<Mouse>();
        const auto hold = [&](Vec2 at, bool isDown) {
            mouse.MoveTo(at);
            isDown ? mouse.Press() : mouse.Release();
        };
        second = PressTwice(place, between, 0.5f, hold);
        Input::Remove(mouse);
        break;
    }
    default: {
        PadPlayer pad;
        pad.MoveTo(place);
        const auto hold = [&](Vec2, bool isDown) { pad.Pad().Report("buttonSouth", isDown ? 1.0f : 0.0f); };
        second = "by a gamepad " + PressTwice(place, between, 0.0f, hold);
        Input::Remove(pad.Pad());
    }
    }
    UiPlayer::RunFrames();
    return second;
}

std::string ManyHands::PressTwice(Vec2 place, int between, float strays, const std::function<void(Vec2, bool)>& hold)
{
    constexpr float phone = 140.0f; // width of a phone's screen in millimetres
    constexpr int held = 3;         // frames for which the press is held
    const float angle = glm::radians(static_cast<float>(Draw(360)));
    const Vec2 beside =
        place + strays / phone * static_cast<float>(Screen::Width()) * Vec2(std::cos(angle), std::sin(angle));
    hold(place, true);
    UiPlayer::RunFrames(held);
    const double before = Time::UnscaledNow();
    hold(place, false);
    UiPlayer::RunFrames(between);
    std::vector<Connection> hears;
    for (const TouchArea* area : Reach::AllReachable())
        if (Button* button = area->Object().Get<Button>();
            button && area->RenewedAt() > before && Decides(area->Object()))
            hears.push_back(button->clicked.Connect([this, path = area->Object().Path()] { m_unseen = path; }));
    const SceneObject* second = UiPointer::ObjectAt(beside);
    const std::string name = second ? second->Path() : "nothing";
    hold(beside, true);
    UiPlayer::RunFrames(held);
    hold(beside, false);
    UiPlayer::RunFrames(held);
    return "and after " + std::to_string(between) + " frames " + name;
}

std::string ManyHands::Press(const SceneObject& wanted, bool (*mayCost)(const SceneObject&))
{
    const Vec2 place = Reach::MiddleOf(*wanted.Get<TouchArea>());
    const int between = 1 + Draw(12); // frames between the presses
    switch (Draw(5)) {
    case 0:
        return PressTwice(wanted);
    case 1: {
        Touchscreen& fingers = Input::Add<Touchscreen>();
        // the controls on the screen; those that may cost the player something are removed next
        std::vector<TouchArea*> all = Reach::AllReachable();
        std::erase_if(all, [&](const TouchArea* area) { return mayCost(area->Object()); });
        if (all.empty()) all.push_back(wanted.Get<TouchArea>());
        const TouchArea& other = *all[static_cast<size_t>(Draw(all.size()))];
        const std::string name = other.Object().Path();
        fingers.TouchAt(0, place);
        fingers.TouchAt(1, Reach::MiddleOf(other));
        UiPlayer::RunFrames(3);
        fingers.Lift(0);
        fingers.Lift(1);
        UiPlayer::RunFrames(3);
        Input::Remove(fingers);
        return "together with " + name;
    }
    case 2: {
        m_keys.Click(wanted);
        UiPlayer::RunFrames(between);
        const SceneObject* framed = MenuKeyboard::GetInstance()->Framed();
        const std::string second = framed ? framed->Path() : "nothing";
        m_keys.Press(Key::Enter);
        return "by Enter, and again after " + std::to_string(between) + " frames on " + second;
    }
    case 3: {
        Touchscreen& fingers = Input::Add<Touchscreen>();
        const bool isHeld = Draw(2) == 0;
        const Vec2 way = isHeld ? Vec2(0.0f) : Vec2(Draw(61) - 30, Draw(61) - 30);
        fingers.TouchAt(0, place);
        for (int frame = 1; frame <= between; ++frame) {
            UiPlayer::RunFrames(isHeld ? 10 : 1);
            fingers.Move(0, place + static_cast<float>(frame) * way);
        }
        fingers.Lift(0);
        UiPlayer::RunFrames(3);
        Input::Remove(fingers);
        return isHeld ? "for long" : "and draws it away";
    }
    default: {
        PadPlayer pad;
        pad.MoveTo(place);
        pad.Pad().Report("buttonSouth", 1.0f);
        UiPlayer::RunFrames(3);
        if (Draw(2) == 0) pad.Press("buttonSouth");
        Input::Remove(pad.Pad());
        UiPlayer::RunFrames(3);
        return "by a gamepad that goes";
    }
    }
}

std::string ManyHands::Interrupt()
{
    switch (Draw(6)) {
    case 0: {
        constexpr std::pair<int, int> sizes[] = {{1280, 720}, {844, 390}, {960, 720}, {1920, 1080}};
        const auto [width, height] = sizes[Draw(std::size(sizes))];
        Screen::SetSize(width, height);
        return "a window of " + std::to_string(width) + "x" + std::to_string(height);
    }
    case 1: {
        const std::vector<std::string> languages = Texts::Languages();
        const std::string& language = languages[static_cast<size_t>(Draw(languages.size()))];
        Texts::SetLanguage(language);
        return "all in " + language;
    }
    case 2: {
        constexpr const char* places[] = {"STORY", "EVENTS", "STORE", "LOOT_CASES", "PVP_MODE", "ALLIANCE_MODE"};
        const std::string link = std::string("zplkravix://") + places[Draw(std::size(places))];
        PluginsManager::onDeepLinkActivated(link);
        return "the link " + link;
    }
    case 3:
        Loop::SetFocus(false);
        Loop::SetPaused(Draw(2) == 0); // pauses the game, as when its window is hidden, or continues it
        UiPlayer::RunFrames(1 + Draw(60));
        Loop::SetPaused(false);
        Loop::SetFocus(true);
        return "a look at something else";
    case 4:
        Popups::Open<PanelPopupOk>("News", "They come from elsewhere.", false);
        return "a notice";
    default:
        Input::Remove(Input::Add<Gamepad>("Gamepad", DeviceDescription{.interfaceName = "HID"}));
        return "a gamepad comes and goes";
    }
}

std::string ManyHands::Write()
{
    const SceneObject* selected = UiPointer::Selected();
    if (!selected || !selected->Get<TextInput>()) return {};
    static const std::string texts[] = {"Oak",        " ",        "[b]{0}[/b]", "\u0645\u0631\u062d\u0628\u0627",
                                        "\U0001f44d", "%s\\n|;`", "-1",         std::string(300, 'W')};
    const std::string& text = texts[Draw(std::size(texts))];
    UiPlayer::Type(text);
    if (Draw(2) == 0) UiPlayer::PressEnter();
    return ", writes " + text.substr(0, 20);
}

bool ManyHands::IsHeardBelow()
{
    const SceneObject* selected = UiPointer::Selected();
    const TextInput* input = selected ? selected->Get<TextInput>() : nullptr;
    if (!input || !input->IsSelected()) return false;
    const SceneObject* top = UiPointer::ObjectAt(Reach::MiddleOf(*selected->Get<TouchArea>()));
    const std::string before = input->Value();
    UiPlayer::Type("q");
    return top && !top->IsBelow(*selected) && input->Value() != before;
}
