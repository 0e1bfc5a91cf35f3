// One end of an encrypted connection over a socket. The other side's certificate is always checked: it must lead to a
// trusted root, be in date and name the host.
#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

class Tls
{
public:
    enum class Progress
    {
        Done,
        WantsRead,
        WantsWrite,
        Closed, // by the other side, in order
        Failed
    };
    struct Result
    {
        Progress progress = Progress::Done;
        size_t bytes = 0;
    };

    /// Certificates are PEM files. Without trusted ones the system's count. Null, with the reason, when they don't
    /// load.
    static std::unique_ptr<Tls> ForClient(int descriptor, const std::string& host, const std::string& trustedFile,
                                          std::string& failure);
    /// The key may stand in the same file as the certificate.
    static std::unique_ptr<Tls> ForServer(int descriptor, const std::string& certificateFile,
                                          const std::string& keyFile, std::string& failure);
    ~Tls();

    Progress ShakeHands();
    Result Read(char* to, size_t most);
    Result Write(std::string_view bytes);
    /// Tells the other side that nothing more will come.
    void SayGoodbye();
    /// Why something failed, in words.
    const std::string& Failure() const { return m_failure; }

private:
    struct Session;
    explicit Tls(std::unique_ptr<Session> session);
    Progress After(int result);

    std::unique_ptr<Session> m_session;
    std::string m_failure;
};
