// What lists its members once, in Describe, and can be saved, copied, filled and called by name.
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
