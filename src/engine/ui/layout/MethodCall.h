// A method called by name on an object: what layouts wire to clicks, changes and the ends of tweens.
#pragma once

#include "engine/base/Ref.h"

#include <string>

class Argument;
class Component;
class Fields;
class SceneObject;

struct MethodCall
{
    Ref<SceneObject> target;
    std::string method;
    std::string argument; // a fixed one, from a layout: "3", "0.5", "true" or a text

    void Describe(Fields& f);
    /// "OnButton_Close" or "OnTab(3)", of the nearest object from there upwards that has such a method.
    bool Find(SceneObject& from, const std::string& text);
    bool IsSet() const { return !method.empty(); }
    /// Every component of the target that has the method gets it, silent where none does. It is handed the fixed
    /// argument, else the value, else the sender's object or the sender itself: whichever it takes.
    void Send(Component& sender) const;
    void Send(Component& sender, const Argument& value) const;
};
