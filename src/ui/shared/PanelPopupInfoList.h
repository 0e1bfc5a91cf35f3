// Explains a mode or a system on several pages, each with a picture and a text. The player can close the popup on any
// page, even if it has opened by itself.
//
//     Popups::Open<PanelPopupInfoList>(Texts::Get("k_POP_OBJ_MANAGER_TITLE"), PanelPopupInfoList::OfManagers());
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>
#include <map>
#include <vector>

class Grid;
class Label;
class Picture;

class PanelPopupInfoList : public PopUpBase
{
public:
    struct Pages
    {
        std::vector<std::string> keys;     // keys of the pages' texts
        std::vector<std::string> textures; // one picture for each text
        // for each page, the values for "{0}", "{1}" and so on in its text
        std::map<int, std::vector<std::string>> parameter = {};
        // called with "Back", "Next" or "Close" when the player presses that button; may be empty
        std::function<void(const char*)> onButton = {};
    };

    static Pages OfManagers();
    static void OpenForSeasonPass();

    Ref<Label> labelTitle, labelInfo;
    Ref<Picture> textureInfo;
    Ref<SceneObject> buttonPrev, buttonNext;
    // closes the popup early. At rest: an explanation that hides it, since the player must read to the end
    Ref<SceneObject> buttonClose;
    Ref<Grid> gridDots;
    Ref<SceneObject> objDotBase; // the first of the dots that stand for the pages

    void Describe(Fields& f) override;
    /// Shows the pages. If there are none, or if pictures are missing, the popup closes at once.
    void ShowPopup(const std::string& title, Pages pages);
    void OnButton_Prev();
    void OnButton_Next();
    void OnButton_Close() override;
    bool TurnPagesBy(int by) override;

protected:
    /// Returns how many pages the subclass adds, which it must show by itself.
    virtual int MorePages() const { return 0; }
    virtual void ShowPage(int page);

private:
    int LastPage() const { return static_cast<int>(m_pages.keys.size()) + MorePages() - 1; }
    void OnButtonPressed(const char* button) const;
    void ChangeInfo(int newIndex);
    void ChangeDots();
    std::string TextOf(int page) const;

    Pages m_pages;
    int infoIndex = -1;
    std::vector<Ref<SceneObject>> dotObjects;
};
