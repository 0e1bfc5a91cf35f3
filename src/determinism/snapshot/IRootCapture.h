// Called with the roots of a fight's state, one by one: the objects from which all others can be reached (see
// IDeterministicFight::CaptureRoots). The path names a root in messages.
#pragma once

#include <initializer_list>
#include <string_view>

class Described;
class FieldTable;

class IRootCapture
{
public:
    virtual ~IRootCapture() = default;

    /// Adds an object and everything to which it refers. Does nothing if it is null.
    virtual void CaptureRoot(std::string_view path, Described* object) = 0;
    /// These add one static member of a class, or all of them. StaticsOf<T>() returns the class's static members.
    virtual void CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name) = 0;
    virtual void CaptureStatics(std::string_view path, const FieldTable& statics) = 0;
    virtual void CaptureFields(std::string_view path, Described* target,
                               std::initializer_list<std::string_view> names) = 0;
};
