// Signing in at the social network: the player does it in his browser, which comes back to a port of this machine with
// a code that only this game can turn into his token. There is none where the network has no address.
#pragma once

#include "engine/data/DateTime.h"
#include "engine/net/TcpListener.h"
#include "engine/scene/Component.h"

#include <string>

class FacebookController : public Component
{
public:
    /// Whether the game has such a network at all.
    static bool IsOffered();

    using Done = std::function<void(bool isSignedIn)>;
    /// Opens the browser. Called back once he has come back from it; another call takes the place of this one.
    void Login(Done callback);
    void Logout();
    bool IsUserLoggedIn() const { return !m_AccessToken.empty(); }

    void Describe(Fields& f) override;

    std::string FB_ID; // as the network knows him
    std::string m_FirstName, m_LastName, m_Email, m_ProfilePictureURL;
    std::string m_AccessToken;
    DateTime m_AccessTokenExpiry;

private:
    Routine SignIn(Done callback);
    /// What the browser brings: absent where it isn't an answer to this question, empty where he has refused.
    static std::optional<std::string> CodeOf(const std::string& request, const std::string& state);

    TcpListener m_listener;
    RoutineHandle m_signIn;
};
