// What a build of the game sets for its services: keys, ids and addresses. Packaged, read once.
#pragma once

#include <string>

class Fields;

struct ServiceSettings
{
    std::string cipherKey;    // 32 characters
    std::string cipherVector; // 16 characters
    std::string saveKey;      // 32 characters; saves of one key can't be read with another
    std::string storePageUrl; // the game's own, where players rate it; empty: nobody is asked to
    // Pages that the settings lead to, each a button where there is one
    std::string supportUrl, faqUrl, helpUrl, followUrl, visitUrl, watchUrl, likeUrl, privacyUrl;
    std::string contentNetworkUrl; // without a slash at its end; empty: nothing is asked of it
    std::string crashReportUrl;    // empty: reports wait on the device
    std::string remoteLogUrl;      // of a Loki server's push path; empty: no line is sent
    std::string remoteLogTenant, remoteLogUser, remoteLogPassword; // each where the server wants one
    std::string analyticsCollectionUrl; // with a slash at its end; empty: events stay on the device
    // Keys of services that a build may bring along: see VendorSdk.
    std::string attributionKey, secondAttributionKey, secondAttributionSecret, analyticsVendorKey;
    std::string offerScoringUrl; // of the service that scores new players; empty: nobody is scored
    std::string offerScoringKey;
    std::string accountDeletionUrl; // a page where players have their accounts deleted; empty: there is none

    std::string backendUrl; // https, or http on this machine, without a slash at its end; empty: nobody has an account
    std::string backendAppId;     // under which the backend knows the game
    std::string backendSecretKey; // by which it knows that it is the game
    // Of what the game's own server knows beside it: wars, sponsors, codes and leagues. With a slash at its end; empty:
    // there is none of it, and leagues come from the backend
    std::string gamesApiUrl;

    // A social network, by which players find their account on another machine. They sign in there in their browser.
    std::string socialSignInUrl; // empty: there is none
    std::string socialTokenUrl, socialProfileUrl;
    std::string socialClientId;

    float longestSilenceSeconds = 0.0f; // until a server that says nothing is given up; 0: as each request has it

    void Describe(Fields& f);
    static const ServiceSettings& Get();
    /// Where a picture lies that a server or a table names: an https address, or "/pictures/Ring.png" for one of the
    /// backend's own. Empty where it isn't safe.
    static std::string PictureUrl(const std::string& named);
    static inline std::string backendInstead; // for the program's start; before anybody has asked for the settings
};
