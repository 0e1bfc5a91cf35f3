// A figure's face. It shows the expression that the playing clip names, blinks, and looks at the opponent. Only for
// drawing. tools/art/faces.py paints the eyes and mouths; tools/art/expressions.py writes into the clips which faces
// they show.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/presentation/DrawnPoses.h"

#include <memory>
#include <optional>

class Material;

/// Expressions of a face. Strain: gritted teeth; Brace: gritted teeth and shut eyes; Out: unconscious.
NAMED_ENUM(eFace, Calm, Fight, Strain, Shout, Pain, Brace, Alarm, Triumph, Dazed, Out, Beaten)

class LivingFace final : public Component
{
public:
    /// Another figure's head, which the eyes follow.
    void Watch(SceneObject* head) { m_watched = head; }
    /// Turns the head a little to the camera, as actors do on a stage. Call for each drawn picture; without a camera
    /// the head goes back to where it belongs.
    void ShowTo(const SceneObject* camera, float seconds);
    /// A tired figure breathes through its mouth.
    void SetTired(bool isTired) { m_isTired = isTired; }
    /// The figure shows this face, whatever the clip says; without one, that of the clip.
    void Wear(std::optional<eFace> face) { m_worn = face; }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnLateFrame() override;

private:
    enum class Eyes : int;
    enum class Mouth : int;
    /// The eyes or the mouth, which fade from one cell of the picture to another.
    struct Part
    {
        std::shared_ptr<Material> look; // the material of this part of the face; null if the figure has no such part
        int cell = 0, next = 0;
        float fade = 0.0f;
        void Show(int wanted, float seconds);
    };
    struct Look
    {
        Eyes eyes;
        Mouth mouth;
    };
    static Look LookOf(eFace face);
    /// Open eyes look at the watched figure; if there is none, they look around now and then.
    Eyes Aimed(Eyes eyes);
    eFace Now() const;
    /// Returns whether the eyes are shut for a moment. If they have just opened, chooses when they blink next.
    bool Blink();
    void OpenJaw();

    Ref<SceneObject> m_neck, m_head, m_jaw, m_watched;
    Part m_eyes, m_mouth;
    float m_open = 0.0f;    // how far the jaw is open, in degrees
    float m_turn = 0.0f;    // degrees by which the head is turned to the camera
    float m_seconds = 0.0f; // seconds since the figure appeared
    float m_nextBlink = 0.0f, m_nextGlance = 0.0f;
    bool m_isTired = false;
    std::optional<eFace> m_worn;
    DrawnPoses m_pose; // the jaw's pose in the drawn picture
    ForPicture m_picture;
};
