// A banner that slides in with news while no popup lies open, below the player's name or over it: the most important by
// themselves, what is left together.
// Anybody may leave a message at any time; the menus show them.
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
    std::string Tag; // to find it by
    std::string Title;
    std::string Message;      // may be empty
    float Duration = 1.0f;    // seconds
    int Priority = 0;         // higher ones first; below 0: only where little else waits
    std::string Picture = {}; // a sprite; may be empty
    std::string Texture = {}; // a portrait, by its path; may be empty
    std::string Frame = {};   // around it, a sprite; may be empty
    Color FrameColor = {};
    std::function<void()> Open = {};  // once it is pressed; may be empty
    std::function<bool()> Holds = {}; // false: it isn't so any more, and nobody hears of it; empty: it always is

    void Opens(UIManager::MenuState screen)
    {
        Open = [screen] { UIManager::OnMenuUITransitionEvent(screen); };
    }
    /// Where that is played.
    void Opens(eGameMode mode)
    {
        Open = [mode] { OnShowModeEvent(mode); };
    }
    /// The player has pressed such news. Screens know the way.
    [[clang::no_destroy]] static inline constinit Event<eGameMode> OnShowModeEvent;
};

class PanelNotification : public PanelBase
{
public:
    Ref<Widget> widgetContent;
    Ref<Label> labelTitle, labelMessage;
    Ref<Sprite> spriteReward, spriteFrame;
    Ref<Picture> textureCharacter;
    Ref<SceneObject> buttonOpen; // stays for a moment when the banner goes: whoever presses there then means it

    /// One that waits under the same tag takes the new words. What it opens can be added at once.
    static NotificationMessage& AddMessage(const std::string& tag, const std::string& title, const std::string& message,
                                           float duration = 1.75f, int priority = 0);
    /// Tells what the player has got, with its sprite or its texture.
    static void AddRewardMessage(const std::string& message, const std::string& sprite, const std::string& texture);
    /// Tells what somebody else has got, with the picture that he shows and its frame.
    static void AddAnnouncement(const std::string& title, const std::string& message, const std::string& texture,
                                const std::string& frame, Color frameColor);
    static void RemoveNotifications(const std::string& tag);
    /// They were for somebody else than who plays from now on.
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
    Routine Display();
    static NotificationMessage TakeNext();
    static NotificationMessage TakeRest();

    EdgeMargin m_margin;
    std::function<void()> m_open;
    bool m_isPressed = false;

    static inline auto& queuedMessages = *new std::vector<NotificationMessage>;
    static inline auto& _instance = *new Ref<PanelNotification>;
};
