// A weapon that a move brings into the fight: how it lies in a hand, how it moves there, and what it throws up. Its
// layout lies in content/18_ModifierAssets/Weapons. The model that has shown it once keeps it
// (QuickCharacterController).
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

    Ref<LegacyAnimation> m_animation; // with the clips "default" and "default_opp"; none: it only follows the hand
    std::string m_boneName = "zpl R Hand";
    std::string m_oppBone = "zpl L Hand";
    bool m_allowMirror = true; // in the second player's hand it is its own mirror image
    // Where it isn't: the second takes the first one's place there.
    Ref<SceneObject> originalObjects;
    Ref<SceneObject> objectToFlip;

    // --- In the fight

    /// For the rest of a move, or until the frame on which the move puts it away.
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
    /// One step of the fight. The weapon goes by itself when its time is over.
    void Step(const ControlsScript& fighter);
    /// The object below it that is named after the place; without one, itself.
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
    std::string m_strAnimName; // of the clip; empty: it is put away
    float m_AnimTime = 0.0f;   // seconds into it, which slow motion stretches
    float m_shownSeconds = 0.0f;
    int m_stepsUnseen = 0; // until it lies in the hand
    int m_nextEffect = 0;
};
