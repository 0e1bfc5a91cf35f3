#include "fight/presentation/QuickCharacterController.h"

#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/render/lights/ContactShadow.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "fight/presentation/WeaponScript.h"

#include <algorithm>

namespace {

constexpr float flat = 0.1f;
constexpr Vec3 flatPlace{-0.21f, -0.075f, -3.1f};

struct ScaleRoutine : StepRoutine
{
    Ref<QuickCharacterController> looks;
    float from = 1.0f;
    float target = 1.0f;
    float seconds = 0.0f;
    float elapsed = 0.0f;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        for (elapsed = 0.0f; elapsed < seconds; elapsed += Time::FixedDelta()) {
            looks->Object().SetLocalScale(Vec3(std::lerp(from, target, elapsed / seconds)));
            ROUTINE_WAIT(FixedStep());
        }
        looks->Object().SetLocalScale(Vec3(target));
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, looks, from, target, seconds, elapsed);
    }
};

}

void QuickCharacterController::SetRenderers()
{
    m_renderers.clear();
    for (SkinnedMesh* mesh : Object().GetAllInChildren<SkinnedMesh>(true)) m_renderers.push_back(mesh);
}

void QuickCharacterController::Wear(bool isInFight)
{
    for (const Ref<SceneObject>& part : m_accEnableList)
        if (part) part->SetActive(isInFight);
    for (const Ref<SceneObject>& part : m_accDisableList)
        if (part) part->SetActive(!isInFight);
}

// --- Fades

void QuickCharacterController::Fade(bool isIn, float seconds)
{
    m_fade = isIn == (seconds > 0.0f) ? 0.0f : 1.0f;
    m_fadePerSecond = seconds > 0.0f ? (isIn ? 1.0f : -1.0f) / seconds : 0.0f;
    ShowFade();
}

void QuickCharacterController::OnFrame()
{
    if (m_fadePerSecond == 0.0f) return;
    m_fade = std::clamp(m_fade + m_fadePerSecond * Time::Delta(), 0.0f, 1.0f);
    if (m_fade == (m_fadePerSecond > 0.0f ? 1.0f : 0.0f)) m_fadePerSecond = 0.0f;
    ShowFade();
}

void QuickCharacterController::ShowFade()
{
    if (ContactShadow* shadow = Get<ContactShadow>()) shadow->strength = ContactShadow::darkest * m_fade;
    for (const Ref<SkinnedMesh>& mesh : m_renderers)
        if (mesh) mesh->SetOpacity(m_fade);
}

// --- Its shadow

void QuickCharacterController::AddContactShadow(SceneObject& figure)
{
    struct Joint
    {
        const char* name;
        float radius;
    };
    constexpr Joint joints[] = {{"ToeL", 0.3f},  {"ToeR", 0.3f},   {"HandL", 0.15f}, {"HandR", 0.15f},
                                {"Hips", 0.42f}, {"Chest", 0.45f}, {"Head", 0.26f}};
    ContactShadow& shadow = figure.Add<ContactShadow>();
    for (const Joint& joint : joints) shadow.parts.push_back({figure.FindDeep(joint.name), joint.radius});
    for (SkinnedMesh* mesh : figure.GetAllInChildren<SkinnedMesh>(true)) mesh->floorHeight = shadow.floorHeight;
}

void QuickCharacterController::SetFloorHeight(float height)
{
    if (ContactShadow* shadow = Get<ContactShadow>()) shadow->floorHeight = height;
    for (const Ref<SkinnedMesh>& mesh : m_renderers)
        if (mesh) mesh->floorHeight = height;
}

// --- Sizes

void QuickCharacterController::CharacterFlatten()
{
    const Vec3 scale = Object().LocalScale();
    Object().SetLocalScale({scale.x, flat, scale.z});
    Object().SetLocalPosition(flatPlace);
}

void QuickCharacterController::CharacterUnflatten()
{
    Object().SetLocalScale(Vec3(1.0f));
    Object().SetLocalPosition(Vec3(0.0f));
}

void QuickCharacterController::CharacterScale(float target, float seconds)
{
    const Ptr<ScaleRoutine> routine = KRN::Objects().Make<ScaleRoutine>();
    routine->looks = this;
    routine->from = Object().LocalScale().x;
    routine->target = target;
    routine->seconds = seconds;
    Det::StartCoroutine(this, routine);
}

void QuickCharacterController::Describe(Fields& f)
{
    MEMBERS(f, m_renderers, m_accEnableList, m_accDisableList, m_isPlayer);
    SKIPPED(f, m_fade, m_fadePerSecond, m_weaponNodes, m_weaponsList);
}
