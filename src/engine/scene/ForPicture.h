// What a component changes for the drawn picture alone, such as the place of the camera.
#pragma once

#include "engine/base/Event.h"

/// The order in which a picture is prepared: each stage can rely on what those before it have moved.
enum class PictureStage
{
    FACES,
    BODIES,
    LOOSE_PARTS, // what hangs on bodies
    CAMERA,
    SURROUNDINGS // what must not stand between the camera and the bodies, or follows them
};

/// While this exists, `change` is called in each frame between Loop::BeforeDraw and Loop::Draw. `putBack` is called
/// once the picture is drawn, in the reverse order of stages.
class [[nodiscard]] ForPicture
{
public:
    ForPicture() = default;
    ForPicture(PictureStage stage, std::function<void()> change, std::function<void()> putBack = {});

    /// For the loop: calls all that was given for this frame's picture.
    static void Change();
    static void PutBack();

private:
    Connection m_change, m_putBack;
};
