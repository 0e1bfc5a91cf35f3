// Signs in to the social network. The player does it in the browser, which returns to a port of this device with a code
// that only this game can exchange for a token. Without an address of the network, there is no such sign-in. The
// network isn't told what players do or buy: only its advertisers would use that.
#pragma once

#include "engine/data/DateTime.h"
#include "engine/net/TcpListener.h"
#include "engine/scene/Component.h"

#include <string>

class FacebookController : public Component
{
public:
    /// Whether players can sign in with a social network.
    static bool IsOffered();

    using Done = std::function<void(bool isSignedIn)>;
    /// Opens the browser, and calls back when the player has returned from it. A new call replaces the last one.
    void Login(Done callback);
    void Logout();
    bool IsUserLoggedIn() const { return !m_AccessToken.empty(); }

    void Describe(Fields& f) override;

    std::string FB_ID; // the player's id in the network
    std::string m_FirstName, m_LastName, m_Email, m_ProfilePictureURL;
    std::string m_AccessToken;
    DateTime m_AccessTokenExpiry;

private:
    Routine SignIn(Done callback);
    /// Returns the code in the browser's request; empty if the player has refused. Absent if the request doesn't belong
    /// to this sign-in.
    static std::optional<std::string> CodeOf(const std::string& request, const std::string& state);

    TcpListener m_listener;
    RoutineHandle m_signIn;
};
