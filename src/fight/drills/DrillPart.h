// Base of the objects that each lead a part of a drill. They survive scene loads, and there is one of each from the
// first drill on.
#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/Scenes.h"

template <class T> class DrillPart : public Component
{
public:
    /// Returns the object that leads this part of the drill; null before the first drill.
    static T* Instance() { return s_instance.Get(); }
    /// Returns the object that leads this part of the drill, and makes it at the first call.
    static T& Current()
    {
        if (!s_instance) {
            SceneObject& object = SceneObject::Create(std::string(TypeName(typeid(T))));
            Scenes::KeepAcrossLoads(object);
            s_instance = object.Add<T>();
        }
        return *s_instance;
    }

private:
    static inline auto& s_instance = *new Ref<T>;
};
