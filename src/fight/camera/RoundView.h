// Goes round the fighters in a move's own pictures, to where their faces are seen.
#pragma once

class Camera;
class FightersInPicture;

class RoundView
{
public:
    /// Leads the camera to the best side. If it `returns`, it goes back to where it would be without this class.
    void Go(Camera& camera, const FightersInPicture& fighters, bool returns, bool hasCut);

private:
    // degrees by which the drawn camera has gone round the fighters, and where it goes
    float m_turn = 0.0f, m_speed = 0.0f, m_wanted = 0.0f;
    float m_secondsToLook = 0.0f; // seconds until the camera looks again for a clear view
};
