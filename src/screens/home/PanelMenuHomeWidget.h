// A small tile on the home screen that leads to something for the player. It is hidden while there is nothing; several
// things take turns.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class CountdownLabel;
class Label;
class PanelMenuItemObject;
class Picture;
class Texture;

class PanelMenuHomeWidget : public Component
{
public:
    Ref<SceneObject> widgetContent; // folds up when the page changes
    Ref<SceneObject> themeFrame;    // decoration while the special theme is switched on (`IsSpecialThemeEnabled`)
    Ref<Label> labelTitle;
    Ref<PanelMenuItemObject> objItem; // shown unless the page has a banner
    Ref<Picture> textureEvent;        // the picture of a page that isn't about an item
    Ref<Label> labelInfo;             // shown unless there is a countdown
    Ref<CountdownLabel> countdown;    // replaces labelInfo if the page is about something that ends

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
    /// Updates the tile; called whenever something may have changed.
    void Refresh();
    virtual void OnButton_Select() = 0;

    struct Entry
    {
        std::string title; // the translated title
        ItemInfo item;
        std::shared_ptr<Texture> banner; // the picture of a page that isn't about an item
        std::string picture;             // address of a picture on the web, which replaces the item or the banner
        std::string info;
        int64_t end = 0; // when the page's offer or event ends, by the game's clock; a countdown then replaces `info`
        bool isReady = false; // whether the player can get something now
    };

protected:
    virtual std::vector<Entry> Entries() = 0;
    /// The index of the visible page.
    size_t Current() const { return m_current; }

private:
    void Show(const Entry& entry);
    void ShowPicture(const Entry& entry);
    void TurnPage();
    size_t NextPage(size_t first) const;

    std::vector<Entry> m_entries;
    size_t m_current = 0;
    float m_untilTurn = 0.0f; // seconds until the next page
};
