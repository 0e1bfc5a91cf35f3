// The player chooses the picture of his profile: the portrait of his best wrestler, or one of those that he has earned.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>

class Grid;
class PanelPopupProfileIconSelectObject;

class PanelPopupProfileIconSelect : public PopUpBase
{
public:
    /// 0 is the portrait, others count from 1 and come with their names. -1: he chose none.
    using IconCallback = std::function<void(int index, const std::string& icon)>;

    Ref<Grid> gridIcons;
    Ref<SceneObject> selectButton;

    void Describe(Fields& f) override;
    void ShowPopup(IconCallback callback);
    /// Marks one; another tap is needed to take it.
    void OnIconSelect(int index);
    void OnButton_Select();
    void OnButton_Close() override;

private:
    IconCallback _callback;
    int iconIndex = -1;
    std::vector<std::string> iconList; // their names; the first is the portrait
    std::vector<Ref<PanelPopupProfileIconSelectObject>> iconObjects;
};
