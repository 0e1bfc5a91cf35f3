// Receives the roots of a fight's state, one by one: see CaptureRoots. The path names a root in messages.
#pragma once

#include <initializer_list>
#include <string_view>

class Described;
class FieldTable;

class IRootCapture
{
public:
    virtual ~IRootCapture() = default;

    /// Captures the object and everything it refers to. Does nothing if it is null.
    virtual void CaptureRoot(std::string_view path, Described* object) = 0;
    /// Captures one static member of a class, or all of them. The class's table is StaticsOf<T>().
    virtual void CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name) = 0;
    virtual void CaptureStatics(std::string_view path, const FieldTable& statics) = 0;
    virtual void CaptureFields(std::string_view path, Described* target,
                               std::initializer_list<std::string_view> names) = 0;
};
