// A kind of loot case beside the vault, whose model hovers in its place. A tap opens a case. It can also be dragged to
// the vault, and opens when it is held before the door.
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
    Ref<SceneObject> objCount; // shown if there are several cases of this kind
    Ref<Label> labelCount;
    Ref<Widget> spriteCount; // the background of the number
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
    Vec3 m_home{0.0f}; // the original position of objPlace
    Vec2 mDragStart{0.0f};
    bool _drag = false;
    bool _world = false; // whether the player holds the case before the vault's door
};
