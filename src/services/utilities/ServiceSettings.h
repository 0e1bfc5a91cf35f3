// What a build of the game sets for its services: keys, ids and addresses. Read once from a packaged file.
#pragma once

#include <string>

class Fields;

struct ServiceSettings
{
    std::string cipherKey;    // key with which the services encrypt their texts: 32 characters
    std::string cipherVector; // initialisation vector with which the services encrypt their texts: 16 characters
    // key for saves: 32 characters; saves can only be read with the key with which they were written
    std::string saveKey;
    std::string storePageUrl; // the game's page in the store, where players rate it; empty: players aren't asked to
    // Pages that the settings screen links to; each has a button if its address is set
    std::string supportUrl, faqUrl, helpUrl, followUrl, visitUrl, watchUrl, likeUrl, privacyUrl;
    std::string contentNetworkUrl; // address of the content network, without a slash at its end; empty: it isn't used
    std::string crashReportUrl;    // address for crash reports; empty: they are only stored on the device
    std::string remoteLogUrl;      // the push address of a Loki server; empty: no lines are sent
    // what the log server needs to know about the sender; empty if it doesn't ask for it
    std::string remoteLogTenant, remoteLogUser, remoteLogPassword;
    // address for analytics events, with a slash at its end; empty: events stay on the device
    std::string analyticsCollectionUrl;
    // Keys of external services that a build may contain: see VendorSdk.
    std::string attributionKey, secondAttributionKey, secondAttributionSecret, analyticsVendorKey;
    // address of the service that chooses a starter pack for each new player; empty: no service is asked
    std::string offerScoringUrl;
    std::string offerScoringKey;
    std::string accountDeletionUrl; // a page where players can have their accounts deleted; empty: there is none

    // address of the game's backend, without a slash at its end: https, or http for this machine; empty: there are no
    // accounts
    std::string backendUrl;
    std::string backendAppId;     // the game's id at the backend
    std::string backendSecretKey; // proves to the backend that a request comes from the game
    // The game's own server, which provides wars, sponsors, codes and leagues. With a slash at its end; empty: these
    // don't exist, and leagues come from the backend
    std::string gamesApiUrl;

    // A social network with which players can find their account from another device. They sign in there in their web
    // browser.
    std::string socialSignInUrl; // the network's page for signing in; empty: there is no social network
    std::string socialTokenUrl, socialProfileUrl;
    std::string socialClientId;

    /// Seconds without data until a request is given up; 0: each request has its own limit.
    float longestSilenceSeconds = 0.0f;

    void Describe(Fields& f);
    static const ServiceSettings& Get();
    /// Returns the address of a picture that a server or a table names: an https address, or "/pictures/Ring.png" for a
    /// picture of the backend. Empty if the address isn't secure.
    static std::string PictureUrl(const std::string& named);
    // address that is used instead of `backendUrl`; set at the program's start, before the settings are first read
    static inline std::string backendInstead;
};
