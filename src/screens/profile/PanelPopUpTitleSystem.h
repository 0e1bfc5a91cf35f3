// The titles that somebody has, and those that he may still earn. The player wears one of his, or none; those of others
// are only looked at.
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

    /// On somebody's profile, too: his title, or that he wears none.
    static void ShowWorn(Sprite& sign, Label& name, const Title* title);

    void Describe(Fields& f) override;
    void ShowPopup();
    void ShowPopup(const PlayerProfileData& other);
    /// Marks one; it is worn once he says so.
    void OnAttemptSelectTitle(int index);
    void OnButton_Apply();
    void OnButton_LeaveBlank();

private:
    void LoadTitles(std::vector<const Title*> owned, bool isSelf);
    void SetTitle(const Title* worn);
    void RefreshOwnedItems();

    std::vector<Ref<PanelPopUpTitleSystemObject>> titleList; // his own come first
    int selectedTitle = -1;
};
