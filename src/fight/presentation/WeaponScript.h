// A weapon that a move brings into the fight: its place in the hand, its movement, and its effects. Its layout is in
// content/18_ModifierAssets/Weapons. Once a model has shown the weapon, the model keeps it (QuickCharacterController).
#pragma once

#include "engine/base/Heap.h"
#include "engine/scene/Component.h"
#include "fight/kinds/arena/eWeaponHelpers.h"
#include "fight/moves/frames/WeaponVFXConfig.h"

#include <string>
#include <string_view>
#include <vector>

class ControlsScript;
class LegacyAnimation;
class MeshRenderer;
class MoveInfo;
class QuickCharacterController;

class WeaponScript : public Component
{
public:
    // --- Of its layout

    // moves the weapon, by the clip "default"; by "default_opp" if player 2's fighter holds a weapon that isn't
    // mirrored; null: the weapon only follows the hand
    Ref<LegacyAnimation> m_animation;
    std::string m_boneName = "zpl R Hand";
    std::string m_oppBone = "zpl L Hand";
    bool m_allowMirror = true; // mirrored in the second player's hand
    // For a weapon that isn't mirrored: in the hand of player 2's fighter, `objectToFlip` is shown instead of
    // `originalObjects`.
    Ref<SceneObject> originalObjects;
    Ref<SceneObject> objectToFlip;

    // --- In the fight

    /// How long the weapon is used: for the rest of a move, or until the frame on which the move puts it away.
    struct Use
    {
        Ptr<MoveInfo> move;
        int lastFrame = 0;
        bool isForTaunt = false;
        std::vector<WeaponVFXConfig> effects;

        void Describe(Fields& f);
    };
    void Show(const QuickCharacterController& holder, bool isPlayer, Use use);
    void Hide();
    bool IsShown() const { return !m_strAnimName.empty(); }
    bool IsForTaunt() const { return m_use.isForTaunt; }
    /// Moves the weapon's clip on by one step of the fight. The weapon disappears by itself when its time is over.
    void Step(const ControlsScript& fighter);
    /// The child object that is named after the place; the weapon's own object if there is none.
    SceneObject& GetWpnVFXTransform(eWeaponHelpers place) const;

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void SetParent(const QuickCharacterController& holder, bool isPlayer);
    void MeshVisible(bool isVisible);
    void PlayEffects(int mirror);
    void Pose();

    std::vector<Ref<MeshRenderer>> m_meshes;
    Use m_use;
    std::string m_strAnimName; // name of the clip; empty: the weapon is put away
    float m_AnimTime = 0.0f;   // seconds of the clip that have played, slowed by slow motion
    float m_shownSeconds = 0.0f;
    int m_stepsUnseen = 0; // steps until the weapon is in the hand and can be shown
    int m_nextEffect = 0;
};
