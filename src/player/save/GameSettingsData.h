// The settings of this device, which are no part of the player's save. The game manager owns them.
#pragma once

#include <span>
#include <string_view>

class GameSettingsData
{
public:
    /// Of the game that runs; without one, those of a new device.
    static GameSettingsData& Current();

    /// A setting that is on or off. The screen of the settings has a row for each.
    struct Switch
    {
        const char* name;    // of the row's switch
        const char* textKey; // of what the player reads there
        const char* key;     // in the preferences
        bool (*isOn)(const GameSettingsData& settings);
        void (*turn)(GameSettingsData& settings, bool isOn);
        bool isOnAtFirst = true;
        bool isKeptAsOff = false; // the preferences have 1 while it is off
    };
    static std::span<const Switch> Switches();

    bool batterySaverOn = false;
    int graphicsLevel = -1; // -1: none was chosen
    float resolutionFactor = -1.0f;

    void Load();
    void Save();
    void ResetData();
    /// Whether one of these settings is kept there.
    static bool IsKey(std::string_view key);
};
