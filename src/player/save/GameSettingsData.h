// The settings of this device, which are no part of the player's save. The game manager owns them.
#pragma once

class GameSettingsData
{
public:
    /// Of the game that runs; without one, those of a new device.
    static GameSettingsData& Current();

    bool batterySaverOn = false;
    int graphicsLevel = -1; // -1: none was chosen
    float resolutionFactor = -1.0f;

    void Load();
    void Save();
    void ResetData();
};
