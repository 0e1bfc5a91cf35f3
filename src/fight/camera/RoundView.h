// Goes round the fighters in a move's own pictures, and up or down, to where both faces will be seen in a moment.
#pragma once

#include "fight/camera/ClearView.h"

class Camera;
class FightersInPicture;
struct CameraShot;

class RoundView
{
public:
    /// Leads the camera to the best side. If it `returns`, it goes back to where it would be without this class. `last`
    /// is how the last picture was drawn.
    void MoveToBestSide(Camera& camera, FightersInPicture& fighters, const CameraShot& last, bool returns, bool hasCut);

private:
    ViewTurn m_turn{0.0f}, m_speed{0.0f}, m_wanted{0.0f}; // how the drawn camera has gone round, and where it goes
    float m_secondsToLook = 0.0f;                         // seconds until the camera looks again for a clear view
};
