// The base of components of which the game has one, made from its own layout when first asked for. It outlives scenes.
//
//     class Notification : public SingletonBehaviour<Notification>
//     {
//     public:
//         static constexpr const char* ClassTag = "Popups & Notifications/Canvas-Notification"; // the layout
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"

template <class T> class SingletonBehaviour : public Component
{
public:
    /// Returns the game's only object of this class, which is created if necessary. Null if there is neither a layout
    /// nor such a component in the scene.
    static T* sharedInstance()
    {
        if (!_sharedInstance && Templates::Exists(T::ClassTag))
            _sharedInstance = Templates::Make<T>(T::ClassTag, UiRoot::Get().Object(), CopyName::Kept);
        if (!_sharedInstance) _sharedInstance = Scenes::FindComponent<T>();
        return _sharedInstance.Get();
    }
    /// Creates a new object with this component. The component becomes the one that sharedInstance() returns.
    static SceneObject& GetTemplate() // At rest: a test that needs a fresh object
    {
        SceneObject& object = SceneObject::Create("(singleton)" + TypeName(typeid(T)));
        _sharedInstance = object.Add<T>();
        return object;
    }

private:
    static inline Ref<T> _sharedInstance;
};
