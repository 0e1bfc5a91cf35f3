// How the hub starts, and what it shows to developers.
#pragma once

class Fields;

struct DebugOptions
{
    bool startGameImmediately = false;
    bool skipLoadingScreen = false;
    bool trainingMode = false;
    bool debugMode = false;

    void Describe(Fields& f);
};
