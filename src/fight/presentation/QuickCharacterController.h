// How a fighter's model looks: its meshes, accessories and weapons, and how it fades and changes its size when moves
// ask for that. The weapons have a source file of their own.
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
    std::vector<Ref<SceneObject>> m_accEnableList;  // accessories that are worn in a fight
    std::vector<Ref<SceneObject>> m_accDisableList; // accessories that are worn in the menus, but not in a fight
    bool m_isPlayer = false;

    void SetRenderers();
    void ManageAccessories() { Wear(true); }
    void ManageAccessoriesMenu() { Wear(false); }

    /// Adds shadows where parts of the figure touch the floor, or nearly do. The figure doesn't sink into the floor.
    static void AddContactShadow(SceneObject& figure);
    /// Called when a fighter leaves the ring, since the floor is lower there.
    void SetFloorHeight(float height);

    // --- Changes by moves; times in seconds

    void CharacterFadeOut(float seconds) { Fade(false, seconds); }
    void CharacterFadeIn(float seconds) { Fade(true, seconds); }
    void CharacterFlatten();
    void CharacterUnflatten();
    /// Changes the figure's size gradually, with the fight's steps.
    void CharacterScale(float target, float seconds);

    // --- Weapons (Weapons.cpp)

    /// Shows the weapon of the event for the rest of the fighter's move.
    void EnableWeapon(ControlsScript& fighter, const CustomEventParam& param);
    void DisableWeapon(std::string_view name);
    void DisableAllWeapons();
    void DisableTauntWeaponsOnAnimEnd();
    void StepWeapons(const ControlsScript& fighter);
    void SetWeaponBones();
    /// For a weapon that is held with both hands: bends the second arm so that its hand reaches the weapon, if the clip
    /// has that hand nearby. The weapon stops where it meets the opponent's head, whose outermost points are given.
    /// `landed`: how far a blow with the weapon has come down on the head, from 0 to 1. Only changes the drawn picture.
    void HoldWithBothHands(const std::vector<Vec3>& opponentsHead, float landed) const;
    /// Pulls the prize that hangs above the ring down between both hands, before the fighter's move takes it. `now`:
    /// seconds since the move's clip began. Only changes the drawn picture.
    void PullDown(SceneObject& hanging, const ControlsScript& fighter, float now) const;
    /// Returns the object on this bone to which weapons are attached; null if the model has no such bone.
    SceneObject* GetNodeForWeapon(std::string_view bone) const;

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Wear(bool isInFight);
    void Fade(bool isIn, float seconds);
    void ShowFade();
    WeaponScript* FindWeapon(std::string_view name) const;
    WeaponScript* LoadWeapon(const std::string& name, bool isMans);

    float m_fade = 1.0f; // visibility, from 0 to 1
    float m_fadePerSecond = 0.0f;
    std::vector<Ref<SceneObject>> m_weaponNodes;  // the hands, to which weapons are attached
    std::vector<Ref<WeaponScript>> m_weaponsList; // all weapons that the model has shown in this fight
};
