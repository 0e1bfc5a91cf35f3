// What a drill asks for just now: a few words, the key that does it, and how often it has been done. One objective
// gives way to the next before the player's eyes.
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
        int max = 0;                   // 0: it isn't counted
        std::optional<FightDeed> deed; // what does it, if any key
    };

    static constexpr float TRANSITION_FADE_DURATION = 0.2f;
    static constexpr float TRANSITION_SCALE_START = 0.7f;

    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnProgressEnableEvent; // instantly with the second
    [[clang::no_destroy]] static inline constinit Event<const Content&, bool> OnProgressInitEvent; // before his eyes
    [[clang::no_destroy]] static inline constinit Event<int> OnProgressUpdateEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnProgressVisibilityEvent;

    Ref<SceneObject> objContent;
    Ref<Label> labelTitle;
    Ref<Label> labelCount;
    Ref<SceneObject> objHint;
    Ref<FightButtonHint> hint;

    /// What the player is to do just now, if there is a key for it.
    std::optional<FightDeed> Asked() const { return GetActive() ? m_content.deed : std::nullopt; }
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
    bool _awaitingContentSwap = false; // the last one is still fading
};
