// The titles that a player has, and those that can still be earned. The local player can choose which of their own
// titles to wear, or none. Another player's titles can only be looked at.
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
    Ref<SceneObject> objButtons, applyButton, blankButton;

    /// Shows the title that a player wears; null: a text says that they wear none. Profiles use this function, too.
    static void ShowWorn(Sprite& sign, Label& name, const Title* title);

    void Describe(Fields& f) override;
    void ShowPopup();
    void ShowPopup(const PlayerProfileData& other);
    /// Marks the title in the list. The player wears it only after pressing the button below.
    void OnAttemptSelectTitle(int index);
    void OnButton_Apply();
    void OnButton_LeaveBlank();

private:
    void LoadTitles(std::vector<const Title*> owned, bool isSelf);
    void SetTitle(const Title* worn);
    void RefreshOwnedItems();

    // the rows of the list; titles that the player has come first
    std::vector<Ref<PanelPopUpTitleSystemObject>> titleList;
    int selectedTitle = -1;
};
