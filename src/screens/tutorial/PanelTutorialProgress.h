// The task of a lesson during a fight: a short text, the key for the action, and how often the player has already done
// it.
#pragma once

#include "fight/input/FightDeed.h"
#include "ui/framework/PanelBase.h"

#include <optional>
#include <string>

class FightButtonHint;
class Label;

class PanelTutorialProgress : public PanelBase
{
public:
    // Shows or hides the task. If the second argument is true, there is no animation.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnProgressEnableEvent;
    /// Sets the task: the key of its text, how often the player has to do it (0: it isn't counted), and the action
    /// whose button is shown, if any.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, int, std::optional<FightDeed>>
        OnProgressInitEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnProgressUpdateEvent;

    Ref<SceneObject> plate;
    Ref<Label> labelTitle;
    Ref<Label> labelCount;
    Ref<SceneObject> objHint;
    Ref<FightButtonHint> hint;

    void Describe(Fields& f) override;
    /// The action that the player is asked for now. Absent if the task names no action.
    std::optional<FightDeed> ActionAskedFor() const { return GetActive() ? m_asked : std::nullopt; }

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    void OnProgressEnable(bool enable, bool instant);
    void OnProgressInit(const std::string& text, int max, std::optional<FightDeed> deed);
    void OnProgressUpdate(int count);
    void PlacePlate();
    void ShowTask();
    void ShowCount(int count);

    std::string m_text; // key of the text
    int progressMax = 0;
    std::optional<FightDeed> m_asked;
};
