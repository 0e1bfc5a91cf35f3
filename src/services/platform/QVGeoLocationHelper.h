// The player's country, without access to the player's location: the content network sends it with every answer. It is
// requested once a day, and the last answer is stored. Main thread only; objects must live as long as the program.
// At rest: code that asks; the country comes from QVCountryUtil.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

class Fields;

struct QVGeoLocationInfo
{
    std::string CountryCode;
    std::string CountryName;

    void Describe(Fields& f);
    static std::optional<QVGeoLocationInfo> LoadFromPlayerPrefs();
    void SaveInPlayerPrefs() const;
};

class QVGeoLocationHelper
{
public:
    using Answer = std::optional<QVGeoLocationInfo>;

    /// Sets the addresses that are asked. The second one is used if the first one doesn't answer. Empty addresses
    /// aren't used.
    QVGeoLocationHelper(std::string contryUrl, std::string fallbackCountryUrl, float requestTimeoutSeconds = 5.0f);
    /// Returns the object that asks the content network from the build's settings.
    static QVGeoLocationHelper& Default();

    /// Finds out the country. The callback is always called, in a later frame: with the new answer, or else with the
    /// last known one; empty if there is none.
    void UpdateGeoLocation(std::function<void(const Answer&)> callback);
    /// Returns whether the country may be requested, which is done once a day.
    static bool CanRequestForUserLocation();
    const Answer& GeoLocationInfo() const { return m_info; }

private:
    void Ask(size_t urlIndex);
    void Finish();

    std::vector<std::string> m_urls;
    float m_requestTimeoutSeconds;
    Answer m_info;
    std::vector<std::function<void(const Answer&)>> m_waiting; // callbacks that wait for the current request
};
