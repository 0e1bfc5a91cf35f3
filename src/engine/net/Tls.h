// One end of an encrypted connection over a socket. The other side's certificate is always checked: it must lead to a
// trusted root, be in date and name the host.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

struct ssl_ctx_st;
struct ssl_st;

class Tls
{
public:
    enum class Progress
    {
        Done,
        WantsRead,
        WantsWrite,
        Closed, // the other side has closed the connection in an orderly way
        Failed
    };
    struct Moved
    {
        Progress progress = Progress::Done;
        size_t bytes = 0;
    };

    /// Certificates that many connections share. Reading the system's takes longer than a frame, so do it on a thread.
    using Certificates = std::shared_ptr<ssl_ctx_st>;
    /// Reads the certificates to be trusted from a PEM file, or the system's if no file is given.
    static Result<Certificates> Trusted(const std::string& file);
    /// Reads the certificate that this side shows, and its key, from a PEM file.
    static Result<Certificates> Own(const std::string& file);

    static std::unique_ptr<Tls> ForClient(const Certificates& trusted, int descriptor, const std::string& host);
    static std::unique_ptr<Tls> ForServer(const Certificates& own, int descriptor);
    Progress AdvanceHandshake();
    Moved Read(char* to, size_t most);
    Moved Write(std::string_view bytes);
    /// Tells the other side that no more bytes will come.
    void SendClosing();
    /// Why the last call has failed, in words.
    const std::string& Reason() const { return m_failure; }

private:
    using Session = std::unique_ptr<ssl_st, void (*)(ssl_st*)>;
    explicit Tls(Session session);
    static Session Attach(const Certificates& certificates, int descriptor);
    Progress ProgressAfter(int result);

    Session m_session;
    std::string m_failure;
};
