#include "engine/render/FramePace.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/render/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"

#include <algorithm>

FramePace::FramePace() : m_affordsSamples(!Window::IsSoftwareDrawn())
{
    m_sceneLoaded = Scenes::Loaded().Connect([this](Scene&, LoadMode mode) {
        if (mode == LoadMode::Single) m_affordsSamples = !Window::IsSoftwareDrawn();
        m_lateFrames = 0;
    });
}

void FramePace::CountFrame()
{
    constexpr float usualSeconds = 1.0f / 60.0f, patience = 1.2f;
    constexpr int mostLateFrames = 90;
    // if the game was started for a fixed number of frames, the quality stays the same, so that its pictures repeat
    // exactly
    if (Engine::Options().frameCount > 0) return;
    float wanted = std::max(usualSeconds, static_cast<float>(Window::ShortestFrameSeconds()));
    m_lateFrames = std::max(m_lateFrames + (Time::UnscaledDelta() > wanted * patience ? 1 : -1), 0);
    if (m_lateFrames > mostLateFrames) m_affordsSamples = false;
}
