// The settings of this device, which are no part of the player's save. The game manager owns them.
#pragma once

class GameSettingsData
{
public:
    bool batterySaverOn = false;
    int graphicsLevel = -1; // -1: none was chosen
    float resolutionFactor = -1.0f;

    void Load();
    void Save();
    void ResetData();
};
