// The titles that the player has, and those that he may still earn. He wears one of his, or none. Opened with the
// template "PanelPopUpTitleSystem".
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class PanelPopUpTitleSystemObject;
class ScrollView;
class Sprite;
class Table;

// At rest: the titles of others.
class PanelPopUpTitleSystem : public PopUpBase
{
public:
    Ref<Sprite> spriteCurrentTitle;
    Ref<Label> labeleCurrentTitle;
    Ref<ScrollView> scrollView;
    Ref<Table> table;
    Ref<SceneObject> applyButton;

    void Describe(Fields& f) override;
    void ShowPopup();
    /// Marks one; it is worn once he says so.
    void OnAttemptSelectTitle(int index);
    void OnButton_Apply();
    void OnButton_LeaveBlank();

private:
    void RefreshOwnedItems();

    std::vector<Ref<PanelPopUpTitleSystemObject>> titleList; // his own come first
    int selectedTitle = -1;
};
