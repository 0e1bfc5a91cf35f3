// What lessons show over menus and fights: somebody who talks, a hand that points, and a shade that leaves only one
// widget usable. TutorialChain controls it through its events.
#pragma once

#include "ui/framework/PanelBase.h"
#include "ui/shared/effects/TypedText.h"

#include <functional>
#include <string>
#include <vector>

class Button;
class Label;
class Picture;
class Sprite;
class Widget;

class PanelTutorial : public PanelBase
{
public:
    using TutorialTextCallback = std::function<void()>;

    static constexpr float CHARACTER_SPRITE_FADE_DURATION = 0.12f;

    /// Opens the empty panel or closes it. The second argument leaves out the animation.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnTutorialEnableEvent;
    /// Shows lines of text one after the other, given by their keys. With the third argument, the player goes from line
    /// to line and can't do anything else; the callback is called after the last one. No lines: nobody talks any more.
    /// The text stands at the lower edge, or above the widget that it is about. If the hand points at that widget, the
    /// text only moves up where it would cover it, and has room above.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<std::string>&, const SceneObject*, bool,
                                                        TutorialTextCallback> OnTutorialTextEvent;
    /// Hides the speaker. With the second argument, the screen stays dark.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnTutorialHideEvent;
    /// True: the player sees everything, but can only use popups. False: everything can be used again.
    [[clang::no_destroy]] static inline constinit Event<bool> OnTutorialBlockEvent;
    /// True: only this widget can be used. False: everything can.
    [[clang::no_destroy]] static inline constinit Event<SceneObject*, bool> OnTutorialWidgetEvent;
    /// Starts an animation of the hand, at a place on the screen, or in the world if the last argument is false; if
    /// only one widget can be used, at that one. An empty name hides the hand. Gestures of a fight are only shown to
    /// players who use the touch screen.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Vec3, bool> OnTutorialInputEvent;

    Ref<Sprite> shadeAbove, shadeBelow, shadeLeft, shadeRight; // cover everything around the usable widget
    Ref<Widget> widgetHighlight;                               // the frame around the usable widget
    Ref<SceneObject> objText;
    Ref<Label> labelSpeaker, labelTutorial;
    Ref<SceneObject> labelContinue; // shown once a press goes on
    Ref<Picture> textureCharacter;
    Ref<SceneObject> objSkip; // takes taps anywhere
    Ref<SceneObject> animInput;

    /// Whether the player has to read before anything else.
    bool HoldsPlayer() const;
    /// Whether the player can use nothing, not even to read on.
    bool HidesAll() const;
    void OnButton_Skip();
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void OnTutorialEnable(bool enable, bool instant);
    void OnTutorialText(const std::vector<std::string>& text, const SceneObject* about, bool block,
                        TutorialTextCallback callback);
    void OnTutorialHide(bool hide, bool darken);
    void OnTutorialBlock(bool block);
    void OnTutorialWidget(SceneObject* widget, bool set);
    void OnTutorialInput(const std::string& anim, Vec3 place, bool isOnScreen);

    Routine DelayedText(std::vector<std::string> text, bool block);
    void PutText(const SceneObject* about);
    bool HasPaused() const;
    bool IsMeant() const;
    bool CanBeRead() const;
    void ShowSpeaker(const std::string& line);
    void Darken(bool isDark);
    void FollowWidget();
    void LeadCursor(Vec4 free) const;
    void PutHand(Vec3 place);
    void ShowHand();
    void LetGo();

    TutorialTextCallback _callback;
    TypedText m_typed;
    bool m_textSkip = false;
    // when the line was complete, and when the player last pressed something; in unscaled time
    double m_written = 0.0, m_pressed = 0.0;
    bool m_isNoticed = false;
    std::string m_speaker;
    bool m_isDark = false;
    bool m_hasHand = false;
    bool m_showsGesture = false; // whether the hand shows a gesture rather than a button
    bool m_hasWidget = false;    // whether only one widget is usable, even if it has been destroyed since
    Ref<SceneObject> m_widget;   // the only usable widget
    Ref<Button> m_button;        // the widget's button, which is highlighted meanwhile
};
