// Asks whether the player keeps the drawn item, or spends a redraw on another one.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class ItemInfo;
class Label;

class PanelMenuLootReroll : public Component
{
public:
    Ref<Label> labelDrawn; // the name of the drawn item
    Ref<Label> labelUse;   // what the item is for
    Ref<Label> labelQuestion;
    Ref<Label> labelRerolls; // how many redraws the player has

    /// Shows the drawn item and asks the question. The callback receives the answer once.
    void EnableReroll(const ItemInfo& drawn, const std::function<void(bool)>& callback);
    void OnButton_Continue() { Answer(false); }
    void OnButton_Reroll() { Answer(true); }

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void Refresh();
    void Answer(bool wants);

    std::function<void(bool)> _callback;
    Connections m_listening;
};
