// How devices are read.
#pragma once

class Fields;

struct InputOptions
{
    bool forceDigitalInput = true; // an axis counts as held or not

    void Describe(Fields& f);
};
