// The base of all classes that list their members in Describe. Their objects can be saved, copied, filled and called by
// name.
#pragma once

class Fields;

class Described
{
public:
    virtual ~Described() = default;
    virtual void Describe(Fields& f) {}

protected:
    Described() = default;
    Described(const Described&) = default;
    Described& operator=(const Described&) = default;
};
