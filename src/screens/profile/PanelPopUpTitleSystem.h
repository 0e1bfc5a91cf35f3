// The titles that a player has, and those that can still be earned. The local player can wear one of their own, or
// none; those of others can only be looked at.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class PanelPopUpTitleSystemObject;
class PlayerProfileData;
class ScrollView;
class Sprite;
class Table;
class Title;

class PanelPopUpTitleSystem : public PopUpBase
{
public:
    Ref<Sprite> spriteCurrentTitle;
    Ref<Label> labeleCurrentTitle;
    Ref<ScrollView> scrollView;
    Ref<Table> table;
    Ref<SceneObject> objButtons, applyButton;

    /// Shows a title, or that none is worn. Profiles use it, too.
    static void ShowWorn(Sprite& sign, Label& name, const Title* title);

    void Describe(Fields& f) override;
    void ShowPopup();
    void ShowPopup(const PlayerProfileData& other);
    /// Marks a title. It is worn only after the player has pressed the button.
    void OnAttemptSelectTitle(int index);
    void OnButton_Apply();
    void OnButton_LeaveBlank();

private:
    void LoadTitles(std::vector<const Title*> owned, bool isSelf);
    void SetTitle(const Title* worn);
    void RefreshOwnedItems();

    std::vector<Ref<PanelPopUpTitleSystemObject>> titleList; // the player's own titles come first
    int selectedTitle = -1;
};
