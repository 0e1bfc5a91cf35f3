// A player who sends the chat's lines one by one, as the game does or as an attacker might.
//
//     Talker bo(server, "Bo", "Bo's phone");
//     bo.Say("JOIN #oaks");
#pragma once

#include "engine/data/Text.h"
#include "support/servers/ServerCalls.h"

class Talker
{
public:
    /// Connects with the data that the server gives this device. `password`: sent instead of the right one.
    Talker(const BackendServer& server, const std::string& name, const std::string& device, std::string password = {})
        : channels(Ask(server, "chat/user/username/" + name + "/join", device)["connect"])
    {
        const std::string address = channels["server"].Text();
        m_line = TcpConnection::Connect("127.0.0.1",
                                        static_cast<uint16_t>(*Text::ToInt(address.substr(address.find(':') + 1))));
        while (m_line->CurrentPhase() < TcpConnection::Phase::Open) m_line->Wait(10);
        if (password.empty()) password = channels["auth"]["password"].Text();
        Say("PASS " + password);
        Say("NICK user-" + name + "-");
        Say("USER username-" + name + " 0 * :" + name);
    }
    void Say(const std::string& line) { EXPECT_TRUE(m_line->Send(line + "\r\n")); }
    /// Waits for the text and forgets everything up to its end. False if it doesn't come.
    bool Hears(const std::string& text, int tries = 400)
    {
        for (; tries > 0; --tries) {
            m_heard += m_line->Receive();
            const size_t at = m_heard.find(text);
            if (at != std::string::npos) return m_heard.erase(0, at + text.size()), true;
            if (m_line->IsClosed()) return false;
            m_line->Wait(10);
        }
        return false;
    }

    const Json channels;

private:
    std::shared_ptr<TcpConnection> m_line;
    std::string m_heard;
};
