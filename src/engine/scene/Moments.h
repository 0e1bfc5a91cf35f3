// Calls components' handlers in the right order and at the right time. Internal to the scene system.
#pragma once

#include "engine/scene/SceneObject.h"

class Moments
{
public:
    // These functions activate or deactivate objects and components. Objects below an inactive parent wait until it is
    // activated.
    static void Activate(const std::vector<SceneObject*>& roots);
    static void Deactivate(SceneObject& root);
    static void Wake(Component& component);
    static void Sleep(Component& component);

    // Each of these functions calls one handler of all active components.
    static void StartNewcomers();
    static void FixedStep();
    static void Frame();
    static void LateFrame();
    static void Pause(bool isPaused);
    static void Focus(bool hasFocus);
    static void Quit();

    static void DestroyLater(const Tracked& target);
    static void DestroyNow(SceneObject& object);
    static void DestroyNow(Component& component);
    /// Destroys the scene's objects. Their handlers may still ask for their scene.
    static void DestroyScene(std::unique_ptr<Scene> scene);
    /// Destroys the objects for which SceneObject::Destroy was called.
    static void DestroyDoomed();
    /// Destroys the objects that still wait for it, and frees the memory of all destroyed ones.
    static void EndOfFrame();
    static void HoldMemory(int change);

private:
    static std::vector<Component*> AllBelow(const std::vector<SceneObject*>& roots);
    static void CallLastHandlers(Component& component);
    static void Forget(SceneObject& root);
};
