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
    std::string argument; // a fixed argument from a layout: "3", "0.5", "true" or a text

    void Describe(Fields& f);
    /// Reads "OnButton_Close" or "OnTab(3)", and finds the nearest object, from `from` upwards, that has such a method.
    bool Find(SceneObject& from, const std::string& text);
    bool IsSet() const { return !method.empty(); }
    /// Calls the method on every component of the target that has it. The method gets the first of these that fits its
    /// parameter: the fixed argument, the value, the sender's object, the sender itself.
    void Send(Component& sender) const;
    void Send(Component& sender, const Argument& value) const;
};
