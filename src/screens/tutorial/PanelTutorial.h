// What lessons show over menus and fights: a speaker with text, a hand that points, and a shade that leaves only one
// widget usable. TutorialChain controls this panel through its events.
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

    /// Opens the panel, still empty, or closes it. If the second argument is true, there is no animation.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnTutorialEnableEvent;
    /// Shows lines of text one after the other, given by their keys; no lines: the speaker disappears. The second
    /// argument is the widget that the text is about. The text stands above it, or at the lower edge if there is none.
    /// If the hand points at the widget, the text only moves up if it would cover the widget, and if there is room
    /// above. If the third argument is true, the player has to read line by line and can't do anything else; the
    /// callback is called after the last line.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<std::string>&, const SceneObject*, bool,
                                                        TutorialTextCallback> OnTutorialTextEvent;
    /// Hides the speaker. With the second argument, the screen stays dark.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnTutorialHideEvent;
    /// True: the player sees everything, but can only use popups. False: everything can be used again.
    [[clang::no_destroy]] static inline constinit Event<bool> OnTutorialBlockEvent;
    /// True: only this widget can be used. False: everything can be used again.
    [[clang::no_destroy]] static inline constinit Event<SceneObject*, bool> OnTutorialWidgetEvent;
    /// Starts the animation of the hand with this name; an empty name hides the hand. The place is on the screen, or in
    /// the world if the last argument is false. If only one widget can be used, the hand points at that widget instead.
    /// Gestures of a fight are only shown to players who use the touch screen.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Vec3, bool> OnTutorialInputEvent;

    Ref<Sprite> shadeAbove, shadeBelow, shadeLeft, shadeRight; // cover everything around the usable widget
    Ref<Widget> widgetHighlight;                               // the frame around the usable widget
    Ref<SceneObject> objText;
    Ref<Label> labelSpeaker, labelTutorial;
    Ref<SceneObject> labelContinue; // tells the player to press; shown as soon as a press leads to the next line
    Ref<Picture> textureCharacter;
    Ref<SceneObject> objSkip; // receives taps anywhere on the screen, which lead to the next line
    Ref<SceneObject> animInput;

    /// Whether the player has to read the text before they can do anything else.
    bool HoldsPlayer() const;
    /// Whether the screen is dark and the player can't press anything, not even to read the next line.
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
    void ShowSpeaker(const std::string& line);
    void Darken(bool isDark);
    void PlaceAroundWidget();
    void MoveCursorToWidget(Vec4 free) const;
    void PutHand(Vec3 place);
    void ShowHand();
    void ReleaseWidget();

    TutorialTextCallback _callback;
    TypedText m_typed;
    bool m_textSkip = false;
    double m_pressed = 0.0; // the unscaled time at which the player last pressed something
    bool m_isNoticed = false;
    std::string m_speaker;
    bool m_isDark = false;
    bool m_hasHand = false;
    bool m_showsGesture = false; // whether the hand shows a gesture rather than a button
    bool m_hasWidget = false;    // whether only one widget is usable, even if it has been destroyed since
    Ref<SceneObject> m_widget;   // the only usable widget
    Ref<Button> m_button; // the only usable widget's button, which is highlighted as long as the lesson points at it
};
