// The large screen above the stage. It shows words in place of its own picture for as long as somebody wants.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>

class Camera;
class Label;

class BigScreen : public Component
{
public:
    Vec2 size{12.0f, 5.0f}; // metres

    /// Large letters before that colour.
    void Show(const std::string& text, Color color, Color background);
    /// Its own picture again, after so many seconds.
    void Clear(float seconds = 0.0f);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void MakeSurface();
    void MakeWriter();

    Ref<SceneObject> m_surface;  // in front of its own picture
    Ref<SceneObject> m_writer;   // where nobody sees it: the words, and the camera that takes their picture
    float m_secondsLeft = -1.0f; // below 0: until somebody clears it
};
