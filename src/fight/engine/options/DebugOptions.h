// How the hub starts, and what it shows to developers.
#pragma once

class Fields;

struct DebugOptions
{
    bool trainingMode = false;
    bool debugMode = false;

    void Describe(Fields& f);
};
