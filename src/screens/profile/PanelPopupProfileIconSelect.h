// The player chooses a profile picture: the portrait of their best wrestler, or one that they have earned.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>

class Grid;
class PanelPopupProfileIconSelectObject;

class PanelPopupProfileIconSelect : public PopUpBase
{
public:
    /// Receives the choice. 0: the portrait; from 1 on: the other pictures, with their names; -1: none was chosen.
    using IconCallback = std::function<void(int index, const std::string& icon)>;

    Ref<Grid> gridIcons;
    Ref<SceneObject> selectButton;

    void Describe(Fields& f) override;
    void ShowPopup(IconCallback callback);
    /// Marks a picture; a second tap on it chooses it.
    void OnIconSelect(int index);
    void OnButton_Select();
    void OnButton_Close() override;

private:
    IconCallback _callback;
    int iconIndex = -1;
    std::vector<std::string> iconList; // the names of the pictures; the first is the portrait
    std::vector<Ref<PanelPopupProfileIconSelectObject>> iconObjects;
};
