// The settings of this device, which aren't part of the player's save. The game manager owns them.
#pragma once

#include <span>
#include <string_view>

class GameSettingsData
{
public:
    /// Returns the running game's settings; without a game, those of a new device.
    static GameSettingsData& Current();

    /// A setting that is on or off. The settings screen has a row for each.
    struct Switch
    {
        const char* name;    // name of the widget that switches the setting
        const char* textKey; // key of the setting's name, which its row on the screen shows
        const char* key;     // key of the setting in the preferences
        bool (*isOn)(const GameSettingsData& settings);
        void (*turn)(GameSettingsData& settings, bool isOn);
        bool isOnAtFirst = true;
        bool isKeptAsOff = false; // the preferences have 1 if the setting is off
        // for sounds, their volume from 0 to 1, and its key in the preferences; null for other settings
        const char* volumeKey = nullptr;
        float (*volume)() = nullptr;
        void (*setVolume)(float volume) = nullptr;
    };
    static std::span<const Switch> Switches();

    bool batterySaverOn = false;
    int graphicsLevel = -1; // the chosen quality of the graphics; -1: none was chosen
    float resolutionFactor = -1.0f;

    void Load();
    void Save();
    void ResetData();
    /// Whether the preferences' key belongs to one of these settings.
    static bool IsKey(std::string_view key);
};
