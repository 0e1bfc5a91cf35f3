/*
 * Finds out whether a press changed the menu by comparing snapshots of its visible widgets. The
 * constructor runs the game for 22 frames and marks as restless whatever changes, appears or
 * vanishes meanwhile; the last snapshot remains for IsChanged to compare with a new one. Objects
 * are known by their addresses, which are compared but not followed once the object may be gone.
 */
#include "game/SeenByPlayer.h"

#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/Label.h"

SeenByPlayer::SeenByPlayer() : m_before(Look())
{
    constexpr int frames = 22; // a little more than a second, so that countdowns tick
    constexpr float frame = 0.05f;
    for (int i = 0; i < frames; ++i) {
        Loop::Frame(frame);
        auto now = Look();
        for (const auto& [object, thing] : now)
            if (const auto was = m_before.find(object); was == m_before.end() || was->second != thing)
                m_restless.insert(object);
        for (const auto& [object, thing] : m_before)
            if (!now.contains(object)) m_restless.insert(object);
        m_before = std::move(now);
    }
}

std::map<const SceneObject*, SeenByPlayer::Thing> SeenByPlayer::Look()
{
    constexpr float visible = 0.05f;
    std::map<const SceneObject*, Thing> things;
    for (const Widget* widget : Scenes::FindComponents<Widget>()) {
        const SceneObject& object = widget->Object();
        if (!object.IsActive() || widget->FinalAlpha() < visible) continue;
        const auto* label = object.Get<Label>();
        const auto* sprite = object.Get<Sprite>();
        // Places are rounded to hundredths: 1.234 and 1.231 both become 123, so a tiny drift is no
        // change.
        things[&object] = {label    ? label->Text()
                           : sprite ? sprite->SpriteName()
                                    : "",
                           glm::round(Vec2(object.Position()) * 100.0f)};
    }
    return things;
}

bool SeenByPlayer::IsChanged(const SceneObject& pressed) const
{
    const auto counts = [&](const SceneObject* object) { return !m_restless.contains(object); };
    const auto now = Look();
    for (const auto& [object, thing] : now) {
        const auto was = m_before.find(object);
        if (!counts(object)) continue;
        if (was == m_before.end() || was->second.shows != thing.shows) return true;
        // What lies below the pressed control may move along with it, but a new text there still
        // counts.
        if (was->second.place != thing.place && !object->IsBelow(pressed)) return true;
    }
    for (const auto& [object, thing] : m_before)
        if (counts(object) && !now.contains(object)) return true;
    return false;
}
