#include "fight/presentation/ropes/RopeScript.h"

#include "engine/base/Fields.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

void RopeScript::PlayAnimation(std::shared_ptr<const RopeAnim> clip)
{
    const eRopeAnimations kind = clip ? clip->m_ropeAnimationType : eRopeAnimations::RESET;
    m_shownAt.Note();
    if (!DeterminismMode::ShowsNow("Ropes " + Name(), static_cast<int>(kind))) return;
    m_clip = std::move(clip);
    m_seconds = 0.0f;
    m_next = 0;
}

void RopeScript::StopUndone(int sinceFrame)
{
    if (m_shownAt.TakeIsUndone(sinceFrame)) m_clip = nullptr;
}

void RopeScript::ShowRopes(bool isVisible)
{
    for (const Ref<Rope>& rope : m_ropes)
        if (rope) rope->SetEnabled(isVisible);
}

void RopeScript::SetOpacity(float opacity)
{
    for (const Ref<Rope>& rope : m_ropes) {
        if (!rope || std::exchange(rope->tint.a, opacity) == opacity) continue;
        if (Material* material = rope->OwnMaterial()) material->isTransparent = opacity < 1.0f;
    }
}

void RopeScript::SetMaterial(const std::shared_ptr<Material>& material)
{
    for (const Ref<Rope>& rope : m_ropes)
        if (rope) rope->materials = {material};
}

bool RopeScript::IsInFront(Vec3 eye) const
{
    constexpr float nearest = 0.4f;
    if (m_ropes.empty() || !m_ropes.front()) return true;
    const Rope& rope = *m_ropes.front();
    return glm::dot(rope.Object().ToWorld(rope.start) - eye, Object().Rotation() * Vec3(0.0f, 0.0f, 1.0f)) > nearest;
}

void RopeScript::OnFrame()
{
    if (!m_clip) return;
    m_seconds += Time::Delta() * speed;
    while (m_next < m_clip->m_pushes.size() && m_clip->m_pushes[m_next].seconds <= m_seconds)
        Push(m_clip->m_pushes[m_next++]);
}

void RopeScript::Push(const RopePush& push) const
{
    for (const Ref<Rope>& rope : m_ropes)
        if (rope)
            rope->Push(rope->Object().ToWorld(glm::mix(rope->start, rope->end, push.part)),
                       Object().Rotation() * push.velocity);
}

void RopeScript::Describe(Fields& f)
{
    MEMBERS(f, m_ropes, speed);
    SKIPPED(f, m_clip, m_seconds, m_next, m_shownAt);
}

void RopePush::Describe(Fields& f) { MEMBERS(f, seconds, part, velocity); }

void RopeAnim::Describe(Fields& f) { MEMBERS(f, m_ropeAnimationType, m_pushes); }
