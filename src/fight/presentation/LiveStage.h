// Where the living wrestlers of a page's picture stand: far from all other scenery, in light that suits a portrait. Its
// camera draws them into the picture.
#pragma once

#include "engine/scene/SceneObject.h"

class Picture;

class LiveStage
{
public:
    LiveStage() = default;
    ~LiveStage() { Close(); }
    LiveStage(const LiveStage&) = delete;
    LiveStage& operator=(const LiveStage&) = delete;

    /// Builds the stage, with its lights and its camera, in place of the previous one.
    void Open(Picture& picture);
    void Close();
    bool IsOpen() const { return m_root.Get() != nullptr; }
    /// Lets the wrestlers move and be drawn, or not. Call it when the picture is activated or deactivated.
    void SetActive(bool isActive) const
    {
        if (IsOpen()) m_root->SetActive(isActive);
    }
    /// The object to which the wrestlers belong.
    SceneObject& Root() const { return *m_root; }
    SceneObject& Eye() const { return *m_eye; }
    /// How far away the camera must be to show this height, in metres.
    static float DistanceFor(float height);
    /// Draws the stage as long as the picture is seen, with as many pixels as it has on the screen. Call it once a
    /// frame.
    void Show(Picture& picture);

private:
    void AddLights();
    void FitPixels(Picture& picture);

    Ref<SceneObject> m_root, m_eye;
    Vec2 m_pixels{0.0f}; // the picture's size on the screen in the last frame
};
