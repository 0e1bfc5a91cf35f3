// A method somewhere in the running scene, named by a path ("ScrollView/ResetPosition"), with its arguments.
#pragma once

#include "core/wiring/ReferenceProperty.h"

#include <vector>

class ReferenceMethod : public ReferenceObject
{
public:
    std::string methodPath;
    std::vector<ReferenceProperty> parameters;

    void Describe(Fields& f);
    bool isValid() const;
    /// False when there is no such method, or when it wants other arguments.
    bool Invoke();

private:
    /// The object that has the method, and the method's name.
    std::pair<Described*, std::string> Find() const;
};
