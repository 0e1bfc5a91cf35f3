// A piece of behaviour on a scene object, which owns it. The engine calls its handlers in this order: created,
// activated, started (before the first frame), fixed step, frame, late frame, deactivated, destroyed.
#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>

class Argument;
class SceneObject;

class Component : public Tracked
{
public:
    ~Component() override;

    SceneObject& Object() const { return *m_object; }
    const std::string& Name() const;

    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool enabled);
    /// Whether the component is enabled and its object is active, with all its ancestors.
    bool IsActive() const;

    template <class T> T* Get() const;

    RoutineHandle StartRoutine(Routine routine);
    /// Starts a method by name: one listed in Describe that returns a Routine.
    RoutineHandle StartRoutine(std::string_view method);
    RoutineHandle StartRoutine(std::string_view method, const Argument& argument);
    void StopRoutine(std::string_view method);
    void StopAllRoutines();
    void CallLater(std::string_view method, float seconds, float repeatSeconds = 0.0f);
    bool IsCallPending(std::string_view method) const;
    void CancelCalls(std::string_view method);
    /// Calls a method listed in Describe; false if there is none of that name, or it needs another argument.
    bool Call(std::string_view method);
    bool Call(std::string_view method, const Argument& argument);
    bool Call(std::string_view method, std::span<const Argument> arguments);

    /// A new component of the same class; null if the class isn't registered and the component wasn't added by its
    /// type.
    std::unique_ptr<Component> MakeSame() const;

    /// Destroys the component before the frame is drawn; its object stays.
    void Destroy();
    void DestroyNow();

    virtual void OnCreated() {}
    virtual void OnActivated() {}
    virtual void OnStarted() {}
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDeactivated() {}
    virtual void OnDestroyed() {}
    virtual void OnPause(bool isPaused) {}
    virtual void OnFocus(bool hasFocus) {}
    virtual void OnQuit() {}

    /// Components with lower values are called first. The value is the same for all components of a class.
    virtual int ExecutionOrder() const { return 0; }

private:
    friend class SceneObject;
    friend class Moments;
    SceneObject* m_object = nullptr;
    // creates another component of the same class; null if this one was created by the name of its class
    Component* (*m_makeSame)() = nullptr;
    int m_order = 0; // ExecutionOrder at the time when the component was added
    bool m_isEnabled = true;
    bool m_wasCreated = false;
    bool m_wasActivated = false; // whether the component was activated and not yet deactivated
    bool m_wasStarted = false;
    bool m_isListed = false; // whether the component is among those that are called in each frame
    bool m_isGoing = false;  // whether the component's destruction has begun
};
