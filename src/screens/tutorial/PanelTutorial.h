// What a lesson lays over menus and fights: somebody who talks, a hand that points, and a shade that leaves only one
// widget to the player. TutorialChain drives it by its events.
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

    /// Opens it, empty, or closes it; instantly where the second says so.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnTutorialEnableEvent;
    /// Lines by their keys, one after the other. With block the player goes from one to the next, and can do nothing
    /// else; the callback comes once he has seen them all. None: nobody talks any more. They stand above the widget of
    /// which they speak, or at the lower edge.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<std::string>&, const SceneObject*, bool,
                                                        TutorialTextCallback> OnTutorialTextEvent;
    /// Hides who talks; with the second, the screen stays dark.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnTutorialHideEvent;
    /// The player sees everything and can do nothing, but in popups; or again all that he likes.
    [[clang::no_destroy]] static inline constinit Event<bool> OnTutorialBlockEvent;
    /// Only that widget is left to the player, or again everything.
    [[clang::no_destroy]] static inline constinit Event<SceneObject*, bool> OnTutorialWidgetEvent;
    /// The hand does that at a place of the screen, or of the world where the last says no; on the widget that is left
    /// to the player, if there is one. An empty name hides it. Gestures of a fight are for whoever touches the screen:
    /// keys are shown otherwise.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Vec3, bool> OnTutorialInputEvent;

    Ref<Sprite> shadeAbove, shadeBelow, shadeLeft, shadeRight; // of what is left to the player
    Ref<Widget> widgetHighlight;                               // around it
    Ref<SceneObject> objText;
    Ref<Label> labelSpeaker, labelTutorial;
    Ref<SceneObject> labelContinue; // shown once a press does that
    Ref<Picture> textureCharacter;
    Ref<SceneObject> objSkip; // takes a tap anywhere
    Ref<SceneObject> animInput;

    /// It leaves nothing to the player, and nobody talks.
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
    double m_written = 0.0, m_pressed = 0.0; // the line to its end, and by him; by the clock that never stands still
    bool m_isNoticed = false;
    std::string m_speaker;
    bool m_isDark = false;
    bool m_hasHand = false;
    bool m_showsGesture = false; // and no button
    bool m_hasWidget = false;    // though it may have gone since
    Ref<SceneObject> m_widget;   // all that is left to him
    Ref<Button> m_button;        // on it, golden for as long
};
