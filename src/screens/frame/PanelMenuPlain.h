// A place of the menus that comes with a later version: what it will be, and the way to what can be played now.
#pragma once

#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

class Label;
class Sprite;

// At rest: all that such places hold.
class PanelMenuPlain : public PanelBase
{
public:
    UIManager::MenuState state = UIManager::MenuState::NULL_; // set by the layout
    Ref<Sprite> spriteNav;
    Ref<Label> labelTitle, labelInfo;

    void Describe(Fields& f) override;
    void OnButton_Fight();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
};
