// Connects crash reporting to the running game: reports how the game ended the last time and the errors in the engine's
// log, and records breadcrumbs of scenes, pauses and focus. Belongs to an object of its own that survives every scene
// load. At rest: reports of a game that hangs, for which phones have a watchdog.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Scenes.h"

#include <optional>

class CrashlyticsEngine;

class CrashlyticsLifecycleHost : public Component
{
public:
    static void Start(CrashlyticsEngine& engine);

    void OnPause(bool isPaused) override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void ReportLastRun();
    void OnSceneLoaded(Scene& scene, LoadMode mode);

    CrashlyticsEngine* m_engine = nullptr; // the engine that processes the reports; it exists until the program ends
    int m_logListener = 0;
    Connection m_sceneLoaded; // only connected if the configuration wants scenes as breadcrumbs
    std::optional<double> m_pausedAt;
    bool m_hasFocus = true;
};
