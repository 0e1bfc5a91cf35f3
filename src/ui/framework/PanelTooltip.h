// A bubble with a short text that points at a widget for some seconds. It disappears when the screen changes or a popup
// closes.
//
//     const PanelTooltip::Options below{.side = PanelTooltip::Side::Bottom};
//     PanelTooltip::AttemptShowTooltip(*buttonEnergy, Texts::Get("k_ENERGY_HINT"), below);
#pragma once

#include "engine/base/Color.h"
#include "ui/framework/PanelBase.h"

#include <functional>

class Label;
class Widget;

class PanelTooltip : public PanelBase
{
public:
    /// The side of the widget on which the bubble stands.
    enum class Side : int
    {
        Top,
        Bottom,
        Left,
        Right
    };
    enum class Follow : int
    {
        Stay,
        UntilMoved, // the bubble disappears as soon as the widget moves
        Always
    };
    struct Options
    {
        Side side = Side::Top; // if there is no room above, the bubble stands below
        float offset = 40.0f;  // units between the widget's middle and the bubble's arrow
        int width = 460;
        float hue = 0.6f; // hue of the bubble's border, from 0 to 1
        float seconds = 2.5f;
        int fontSize = 34;
        Follow follow = Follow::Stay;
        std::function<void()> button = {};   // called by a button in the bubble; if empty, there is no button
        std::string caption = "k_BUTTON_OK"; // key of the button's text
    };

    /// Shows a bubble at the widget. Does nothing if the panel doesn't exist.
    static void AttemptShowTooltip(SceneObject& widget, const std::string& text, const Options& options);
    static void AttemptHideTooltip();
    static bool IsActive();

    Ref<SceneObject> widgetTooltip; // the bubble with all its parts
    Ref<Widget> spriteBorder;
    Ref<SceneObject> widgetArrow;
    Ref<Widget> spriteArrow;
    Ref<Label> labelTooltip, labelButton;
    Ref<SceneObject> buttonTooltip;
    Color colorBorder;

    void Describe(Fields& f) override;
    void OnButton_ToolTip();
    void OnLateFrame() override;

protected:
    void InitializePanel() override;
    void PrepareDisablePanel(bool instant) override;
    void DestroyPanel() override;

private:
    void ShowTooltip(SceneObject& widget, const std::string& text, const Options& options);
    void Place(Vec3 at);
    Routine PopIn(float seconds);
    void Hide();

    static inline auto& _instance = *new Ref<PanelTooltip>;
    Options m_options;
    Ref<SceneObject> m_target;
    Vec3 m_targetPlace{0.0f}; // the widget's position in the world when the bubble appeared
    Vec3 m_fromTarget{0.0f};
};
