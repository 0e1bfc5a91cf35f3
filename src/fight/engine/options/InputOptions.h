// How the input devices are read.
#pragma once

class Fields;

struct InputOptions
{
    bool forceDigitalInput = true; // an axis counts as held or not held, with nothing between

    void Describe(Fields& f);
};
