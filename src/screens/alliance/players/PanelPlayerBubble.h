// A few buttons beside a player in a list. Any press closes them; a press on a button also carries out the button's
// action.
//
//     PanelPlayerBubble::ShowPlayerBubble(row, {{Texts::Get("k_PLAYER_BUBBLE_BUTTON_PROFILE"), [] { ... }}});
#pragma once

#include "ui/framework/PanelBase.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class Grid;
class Widget;

class PanelPlayerBubble : public PanelBase
{
public:
    struct PlayerBubbleButtons
    {
        std::string buttonName;
        std::function<void()> onButtonPressed;
    };
    using Buttons = std::vector<PlayerBubbleButtons>;

    Ref<Widget> widgetBubble;
    Ref<Grid> gridButtons;

    /// Shows the buttons beside `anchor`. Does nothing if the scene has no such panel.
    static void ShowPlayerBubble(SceneObject& anchor, Buttons buttons);

    void Describe(Fields& f) override;
    void OnLateFrame() override;
    void OnButton_Disable();

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    void Show(SceneObject& anchor, Buttons buttons);

    static inline auto& _instance = *new Ref<PanelPlayerBubble>;
    Ref<SceneObject> m_anchor;
    std::optional<Vec3> m_anchorPlace; // the row's place when the buttons opened
};
