// An enhancement of a fight, which the player can choose or which applies anyway.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <vector>

class EpisodeNode;
class Grid;
class Label;
class Widget;
struct EnhancementData;

class PanelPopUpEnhancementChoicesObject : public Component
{
public:
    enum class State
    {
        Active,
        Selectable,
        Unavailable
    };

    Ref<Label> labelTitle, labelName;
    Ref<SceneObject> labelActive;
    Ref<Widget> buttonUse;

    void Describe(Fields& f) override;
    void EnableEnhancementChoiceObject(const EnhancementData& enhancement, State state,
                                       std::function<void()> choose = {});
    void SetState(State state);
    void OnButton_Select();

    /// Adds rows for the enhancements that apply.
    static void AddActive(Grid& grid, const std::vector<EnhancementData>& enhancements);
    /// Adds rows for the enhancements that a node offers. The player may change the choice until the first fight there.
    static void AddChoices(Grid& grid, const std::shared_ptr<EpisodeNode>& node, bool isOpen);

private:
    std::function<void()> m_choose;
};
