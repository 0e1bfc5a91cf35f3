// A backdrop for menus. Behind some screens the player sees the stage, a scene with figures; behind all others, this
// panel covers it. Pages that lie in the hall let it be seen, a little darker.
#pragma once

#include "engine/base/Event.h"
#include "ui/framework/PanelBase.h"

class Picture;

class PanelMenuBackground : public PanelBase
{
public:
    /// Raised by a page behind which the hall should be seen (true), and again when the page is left (false).
    [[clang::no_destroy]] static inline constinit Event<bool> OnHallSeenEvent;

    Ref<Picture> textureHall, textureSection;
    Ref<SceneObject> objShade;          // darkens the hall
    Ref<SceneObject> specialMenuObject; // decoration while the special theme is switched on (`IsSpecialThemeEnabled`)

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    void ShowSection();
    void CoverStage();

    bool m_isHallSeen = false;
};
