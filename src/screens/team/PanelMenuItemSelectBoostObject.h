// One kind of boost in PanelMenuItems: either nothing, or the running boost with its remaining time.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class CountdownLabel;
class OwnedStack;
class PanelMenuItemObject;
class Sprite;
enum class eBoostType : int;

class PanelMenuItemSelectBoostObject : public Component
{
public:
    Ref<Sprite> spriteType; // the sign of the kind, shown while no boost of it is running
    Ref<PanelMenuItemObject> objItem;
    Ref<CountdownLabel> countdown;

    void Describe(Fields& f) override;
    void EnableBoost(eBoostType type);
    void EnableVersusBoost();

private:
    void Show(const std::shared_ptr<OwnedStack>& running, const std::string& icon, std::function<void()> then);
};
