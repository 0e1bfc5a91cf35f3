// The cuts of the fight's own camera, which goes from one view to the next within some frames.
#pragma once

#include "engine/base/Math.h"

class SceneObject;
struct CameraShot;

class FightCuts
{
public:
    enum class Since // what has happened since the last picture
    {
        NOTHING,
        CUT,
        ON_WAY, // the camera is between two views: the old one should be shown once more
    };

    /// Looks where the camera is in this picture. `last` is how the last picture was drawn, so many `seconds` ago.
    Since RecordView(const SceneObject& camera, const CameraShot& last, float seconds);
    /// Where the camera is drawn before it is moved otherwise.
    Vec3 Place() const { return m_place; }
    /// Whether the camera is so far from where the last picture found it that this one will show another view.
    bool IsCutComing(const SceneObject& camera) const;

private:
    bool IsBeyond(const SceneObject& camera, float metres, float degrees) const;

    Vec3 m_place{0.0f}, m_ahead{0.0f}; // the camera's place and direction in the last picture
    Since m_last = Since::NOTHING;     // what the last picture was told
    bool m_isOnWay = false;
    int m_framesOnWay = 0;
};
