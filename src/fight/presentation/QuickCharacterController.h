// What a fighter's model shows: its meshes, its accessories, the weapons in its hands, and how it fades and changes its
// size when moves ask for that. One class; its weapons have a source of their own.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <vector>

class ControlsScript;
class CustomEventParam;
class SkinnedMesh;
class WeaponScript;

class QuickCharacterController : public Component
{
public:
    std::vector<Ref<SkinnedMesh>> m_renderers;
    std::vector<Ref<SceneObject>> m_accEnableList;  // worn in a fight
    std::vector<Ref<SceneObject>> m_accDisableList; // worn in the menus
    bool m_isPlayer = false;

    void SetRenderers();
    void ManageAccessories() { Wear(true); }
    void ManageAccessoriesMenu() { Wear(false); }

    /// Where its parts touch the floor, or nearly do.
    static void AddContactShadow(SceneObject& figure);
    /// For whoever leaves the ring.
    void SetFloorHeight(float height);

    // --- Changes that a move makes, in seconds

    void CharacterFadeOut(float seconds) { Fade(false, seconds); }
    void CharacterFadeIn(float seconds) { Fade(true, seconds); }
    void CharacterFlatten();
    void CharacterUnflatten();
    /// With the fight's steps.
    void CharacterScale(float target, float seconds);

    // --- Weapons (Weapons.cpp)

    /// For the rest of the fighter's move, as its event says.
    void EnableWeapon(ControlsScript& fighter, const CustomEventParam& param);
    void DisableWeapon(std::string_view name);
    void DisableAllWeapons();
    void DisableTauntWeaponsOnAnimEnd();
    void StepWeapons(const ControlsScript& fighter);
    void SetWeaponBones();
    /// Null where the model has no such bone.
    SceneObject* GetNodeForWeapon(std::string_view bone) const;

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Wear(bool isInFight);
    void Fade(bool isIn, float seconds);
    void ShowFade();
    WeaponScript* FindWeapon(std::string_view name) const;
    WeaponScript* LoadWeapon(const std::string& name, bool isMans);

    float m_fade = 1.0f; // how much of it is to be seen
    float m_fadePerSecond = 0.0f;
    std::vector<Ref<SceneObject>> m_weaponNodes;  // its hands
    std::vector<Ref<WeaponScript>> m_weaponsList; // that it has shown in this fight
};
