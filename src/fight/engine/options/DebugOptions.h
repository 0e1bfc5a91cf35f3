// How KRN, the class that runs a fight, starts, and what it shows to developers.
#pragma once

class Fields;

struct DebugOptions
{
    bool trainingMode = false;
    bool debugMode = false; // At rest: texts beside the fighters, for developers, who read the log of the fight instead

    void Describe(Fields& f);
};
