// Shows messages as a banner that slides in while no popup is open. It covers as little as possible: it waits a while
// for a screen that has a place for it, and moves when the player goes to another screen. The most important messages
// come one by one, the others together. Any code can add a message at any time; the menus show them.
//
//     PanelNotification::AddMessage("Shop", Texts::Get("k_NAV_STORE"), Texts::Get("k_HOME_WIDGET_OFFER"))
//         .Opens(UIManager::MenuState::STORE);
#pragma once

#include "engine/base/Event.h"
#include "game/kinds/eGameMode.h"
#include "ui/framework/EdgeMargin.h"
#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

#include <vector>

class Label;
class Picture;
class Sprite;
class Widget;

struct NotificationMessage
{
    std::string Tag; // identifies the message, so that it can be replaced or removed
    std::string Title;
    std::string Message;   // the text below the title; may be empty
    float Duration = 1.0f; // seconds for which the message is shown
    int Priority = 0;      // messages with a higher priority come first; those below 0 only tell something in passing
    std::string Picture = {}; // the sprite beside the text; may be empty
    std::string Texture = {}; // the path of a portrait beside the text; may be empty
    std::string Frame = {};   // a sprite around the portrait; may be empty
    Color FrameColor = {};
    std::function<void()> Open = {}; // called when the message is pressed; may be empty
    // returns false if the message isn't true any more and should be dropped; empty: always true
    std::function<bool()> Holds = {};
    // whether the message tells how much the player has earned; it is then always shown, even if many others wait
    bool IsSum = false;

    /// Whether the message can be dropped if many others wait, or if its banner would cover something.
    bool IsInPassing() const { return Priority < 0 && !IsSum; }

    void Opens(UIManager::MenuState screen)
    {
        Open = [screen] { UIManager::OnMenuUITransitionEvent(screen); };
    }
    /// Makes a press on the message open the screen of this mode.
    void Opens(eGameMode mode)
    {
        Open = [mode] { OnShowModeEvent(mode); };
    }
    /// Raised when the player has pressed a message about a mode. MenuNotices opens its screen.
    [[clang::no_destroy]] static inline constinit Event<eGameMode> OnShowModeEvent;
};

class PanelNotification : public PanelBase
{
public:
    Ref<Widget> widgetContent;
    Ref<Label> labelTitle, labelMessage;
    Ref<Sprite> spriteReward, spriteFrame;
    Ref<Picture> textureCharacter;
    // receives presses on the banner; stays for a moment after the banner has gone, since a press there is still meant
    // for it
    Ref<SceneObject> buttonOpen;

    /// Adds a message, and replaces a waiting one with the same tag. Returns the message, so that the caller can give
    /// it an action.
    static NotificationMessage& AddMessage(const std::string& tag, const std::string& title, const std::string& message,
                                           float duration = 1.75f, int priority = 0);
    /// Tells the player about a reward, with its sprite or texture.
    static void AddRewardMessage(const std::string& message, const std::string& sprite, const std::string& texture);
    /// Tells the player about another player's success, with that player's picture and frame.
    static void AddAnnouncement(const std::string& title, const std::string& message, const std::string& texture,
                                const std::string& frame, Color frameColor);
    static bool IsWaiting(const std::string& tag);
    static void RemoveNotifications(const std::string& tag);
    /// Drops all messages, when another player's data are loaded.
    static void RemoveAll() { queuedMessages.clear(); }
    static void ShowPendingNotifications();

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    void FitWindow();
    void OnButton_Open();
    Until ReadFor(float seconds);
    void MoveToScreensPlace();
    void PlaceTitle(bool isAlone);
    Routine Display();
    static NotificationMessage TakeNextMessage();
    static NotificationMessage TakeAllMessages();

    EdgeMargin m_margin;
    Vec3 m_place{0.0f}; // the banner's position
    std::function<void()> m_open;
    bool m_isInPassing = false; // whether the message can leave early
    bool m_isPressed = false;

    static inline auto& queuedMessages = *new std::vector<NotificationMessage>;
    static inline auto& _instance = *new Ref<PanelNotification>;
};
