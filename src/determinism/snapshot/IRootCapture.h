// Takes in the roots of a fight's state, one by one: see CaptureRoots. The path names a root in messages.
#pragma once

#include <initializer_list>
#include <string_view>

class Described;
class FieldTable;

class IRootCapture
{
public:
    virtual ~IRootCapture() = default;

    /// The object and all that it leads to. Absent ones are no part of the state, here and below.
    virtual void CaptureRoot(std::string_view path, Described* object) = 0;
    /// One static member, or all, of a class: its table is StaticsOf<T>().
    virtual void CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name) = 0;
    virtual void CaptureStatics(std::string_view path, const FieldTable& statics) = 0;
    virtual void CaptureFields(std::string_view path, Described* target,
                               std::initializer_list<std::string_view> names) = 0;
};
