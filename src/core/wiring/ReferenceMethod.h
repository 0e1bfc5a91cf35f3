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
    /// Calls the method. Returns false if there is no such method, or it needs other arguments.
    bool Invoke();

private:
    /// Returns the object with the method, and the method's name.
    std::pair<Described*, std::string> Find() const;
};
