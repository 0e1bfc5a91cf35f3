// A loot case on the menu's stage. While it can be opened, it hovers where its place is on the screen, and moves with
// this place when the player scrolls or drags it. Then it flies into the vault and springs open.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/GachaType.h"

class Gacha;

class LootController : public Component
{
public:
    Ref<SceneObject> Lid;
    Ref<SceneObject> Sign; // the sign on the case, which shows its kind

    /// Sets the colours and the sign for this kind of case.
    void InitLoot(const Gacha& gacha);
    GachaType Type() const { return _type; }
    bool IsFree() const { return !Object().IsSetActive(); }

    void EnableLoot(SceneObject& place);
    void DisableLoot();
    /// Moves the case to the target. It turns over repeatedly on its way.
    void MoveLoot(const SceneObject& target, float seconds);
    /// Puts the closed case at this place.
    void ResetLoot(Vec3 position, Quat rotation, float scale = 1.0f);
    void SpringOpen();

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    void SetSign(const std::string& sprite);
    void MoveToScreenPlace(float step);
    void Fly(float step);

    struct Flight
    {
        Vec3 from{0.0f}, to{0.0f};
        Quat turned{1.0f, 0.0f, 0.0f, 0.0f}, arrives{1.0f, 0.0f, 0.0f, 0.0f};
        float scale = 1.0f;
        float time = 0.0f, seconds = 0.0f;
    };

    GachaType _type{};
    Ref<SceneObject> m_place;
    Flight m_flight;
    float m_time = 0.0f; // seconds since the case began to hover
    float m_tilt = 0.0f; // degrees by which the case leans when it is dragged to the side
};
