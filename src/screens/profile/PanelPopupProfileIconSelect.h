// The player chooses a profile picture: the portrait of their best wrestler, or one that they have earned.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>

class Grid;
class PanelPopupProfileIconSelectObject;

class PanelPopupProfileIconSelect : public PopUpBase
{
public:
    /// Receives the player's choice. 0: the portrait of the best wrestler; from 1 on: an earned picture, whose name is
    /// `icon`; -1: the player chose none.
    using IconCallback = std::function<void(int index, const std::string& icon)>;

    Ref<Grid> gridIcons;
    Ref<SceneObject> selectButton;

    void Describe(Fields& f) override;
    void ShowPopup(IconCallback callback);
    /// Marks the picture that was tapped. OnButton_Select then chooses it.
    void OnIconSelect(int index);
    void OnButton_Select();
    void OnButton_Close() override;

private:
    IconCallback _callback;
    int iconIndex = -1;
    std::vector<std::string> iconList; // the names of the pictures; the first stands for the best wrestler's portrait
    std::vector<Ref<PanelPopupProfileIconSelectObject>> iconObjects;
};
