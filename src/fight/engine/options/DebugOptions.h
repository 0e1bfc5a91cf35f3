// How the hub starts, and what it shows to developers.
#pragma once

class Fields;

struct DebugOptions
{
    bool trainingMode = false;
    bool debugMode = false; // At rest: texts beside the fighters; developers read the log of the fight

    void Describe(Fields& f);
};
