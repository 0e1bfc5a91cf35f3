// A small tile on the home screen that leads to something for the player. It shows only while there is something; where
// there are several things, they take turns.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Badge;
class CountdownLabel;
class Label;
class PanelMenuItemObject;
class Picture;
class Texture;

class PanelMenuHomeWidget : public Component
{
public:
    Ref<SceneObject> widgetContent; // folds when it changes
    Ref<Label> labelTitle;
    Ref<PanelMenuItemObject> objItem; // one of the two
    Ref<Picture> textureEvent;        // of what isn't an item
    Ref<Label> labelInfo;             // one of the two
    Ref<CountdownLabel> countdown;    // until it changes
    Ref<Badge> objBadge;              // he should look

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;
    /// Whenever something may have changed.
    void Refresh();
    virtual void OnButton_Select() = 0;

    struct Entry
    {
        std::string title; // as it is shown
        ItemInfo item;
        std::shared_ptr<Texture> banner; // of what isn't one
        std::string picture;             // of the web, in the place of either
        std::string info;
        int64_t end = 0; // by the game's clock; in place of the info
        bool isReady = false;
        int count = -1; // of things that are
    };

protected:
    virtual std::vector<Entry> Entries() = 0;
    /// The place of the one that shows.
    size_t Current() const { return m_current; }

private:
    void Show(const Entry& entry);
    void ShowPicture(const Entry& entry);
    void Turn();
    size_t Next(size_t first) const;

    std::vector<Entry> m_entries;
    size_t m_current = 0;
    float m_untilTurn = 0.0f; // seconds
};
