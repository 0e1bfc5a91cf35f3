// The banner with a drill's present objective: a short text, the key for it, and how often it has been done. Changes of
// the objective are animated.
#pragma once

#include "fight/input/FightDeed.h"
#include "ui/framework/PanelBase.h"

#include <optional>
#include <string>

class FightButtonHint;
class Label;

class PanelTutorialProgress_Practice : public PanelBase
{
public:
    struct Content
    {
        std::string title;
        int count = 0;
        int max = 0;                   // how often the action must be done; 0: not counted
        std::optional<FightDeed> deed; // the action whose key is shown, if any
    };

    static constexpr float TRANSITION_FADE_DURATION = 0.2f;
    static constexpr float TRANSITION_SCALE_START = 0.7f;

    // shows or hides the banner; the second argument leaves out the animation
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnProgressEnableEvent;
    // shows another objective; the second argument says whether the change is animated
    [[clang::no_destroy]] static inline constinit Event<const Content&, bool> OnProgressInitEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnProgressUpdateEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnProgressVisibilityEvent;

    Ref<SceneObject> objContent;
    Ref<Label> labelTitle;
    Ref<Label> labelCount;
    Ref<SceneObject> objHint;
    Ref<FightButtonHint> hint;

    /// The action that the player is asked for now. Absent if there is no key for it.
    std::optional<FightDeed> ActionAskedFor() const { return GetActive() ? m_content.deed : std::nullopt; }
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    void OnProgressEnable(bool enable, bool instant);
    void OnProgressInit(const Content& content, bool animate);
    void OnProgressUpdate(int count);
    void OnProgressVisibility(bool visible);
    void Apply();
    void FinishTransition();
    Routine CrossFade();

    Content m_content;
    bool _awaitingContentSwap = false; // whether the last objective is still fading out
};
