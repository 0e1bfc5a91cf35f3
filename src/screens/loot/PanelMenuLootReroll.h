// Asks whether the player keeps what the reel stopped at, or spends a reroll on something else.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class ItemInfo;
class Label;

class PanelMenuLootReroll : public Component
{
public:
    Ref<Label> labelDrawn;   // its name
    Ref<Label> labelUse;     // what it is for
    Ref<Label> labelQuestion;
    Ref<Label> labelRerolls; // how many he has

    /// Hears the answer once.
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
