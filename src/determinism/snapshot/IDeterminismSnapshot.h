// What can take in the state of a fight, root by root, and later write it back into the same objects. The path names a
// root in messages.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

class Described;
class FieldTable;

class IDeterminismSnapshot
{
public:
    virtual ~IDeterminismSnapshot() = default;

    /// The object and all that it leads to. Absent ones are no part of the state, here and below.
    virtual void CaptureRoot(std::string_view path, Described* object) = 0;
    /// One static member, or all, of a class: its table is StaticsOf<T>().
    virtual void CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name) = 0;
    virtual void CaptureStatics(std::string_view path, const FieldTable& statics) = 0;
    virtual void CaptureFields(std::string_view path, Described* target,
                               std::initializer_list<std::string_view> names) = 0;
    /// As often as wanted.
    virtual void Restore() = 0;

    virtual int NodeCount() const = 0;  // objects whose contents were saved
    virtual int ValueCount() const = 0; // members of theirs
    /// What could not be saved, each as a text.
    virtual const std::vector<std::string>& Unrestorable() const = 0;
};
