// How devices are read.
#pragma once

class Fields;

struct InputOptions
{
    float controlFreakDeadZone = 0.5f; // of the axes on the touch panel
    bool forceDigitalInput = true;     // an axis counts as held or not

    void Describe(Fields& f);
};
