// A kind of loot case that can be opened, beside the vault. Its model hovers at its place. A tap opens one; dragged
// towards the vault, it goes along with the finger, and opens where the door stands open.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "items/kinds/GachaType.h"

class Label;
class Sprite;
class Widget;
struct LootSelectData;

class PanelMenuLootSelectObject : public Component, public PointerTarget
{
public:
    Ref<SceneObject> objPlace;
    Ref<Label> labelName;
    Ref<SceneObject> objCount; // with several
    Ref<Label> labelCount;
    Ref<Widget> spriteCount; // its plate
    Ref<Sprite> spriteVipPass;

    void EnableLoot(const LootSelectData& data);
    bool IsDragged() const { return _drag; }

    void Describe(Fields& f) override;
    void OnButton_Select();
    void OnPress(bool isPressed) override;
    void OnDragStart() override;
    void OnDrag(Vec2 delta) override;
    void OnDragEnd(bool isLost) override;

private:
    void SetBeforeDoor(bool isBefore);

    GachaType _id{};
    Vec3 m_home{0.0f}; // of the place
    Vec2 mDragStart{0.0f};
    bool _drag = false;
    bool _world = false; // held before the door
};
