/*
 * Runs TLS over a socket that the caller has opened, through OpenSSL. Trusted or Own makes a
 * context that several connections can share; ForClient or ForServer builds one session on it, and
 * the caller repeats AdvanceHandshake until it returns Done. Handshakes, reads and writes that
 * don't succeed go through ProgressAfter, which says what to wait for or stores the reason.
 */
#include "engine/net/Tls.h"

#include <mutex>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

static std::string LastFailure()
{
    // Takes the oldest error in the thread's queue. The queue can be empty, for instance when the
    // socket just ends, hence the fallback text.
    unsigned long code = ERR_get_error();
    const char* reason = code ? ERR_reason_error_string(code) : nullptr;
    ERR_clear_error();
    return reason ? reason : "the connection broke off";
}

static Result<Tls::Certificates> Load(const SSL_METHOD* method, auto read)
{
    ERR_clear_error();
    Tls::Certificates made(SSL_CTX_new(method), SSL_CTX_free);
    if (made && SSL_CTX_set_min_proto_version(made.get(), TLS1_2_VERSION) && read(made.get())) return made;
    return Failure{LastFailure()};
}

Result<Tls::Certificates> Tls::Trusted(const std::string& file)
{
    auto load = [&] {
        return Load(TLS_client_method(), [&](SSL_CTX* made) {
            SSL_CTX_set_verify(made, SSL_VERIFY_PEER, nullptr);
            return file.empty() ? SSL_CTX_set_default_verify_paths(made) : SSL_CTX_load_verify_file(made, file.c_str());
        });
    };
    if (!file.empty()) return load();
    static std::mutex lock;
    static Certificates system;
    std::lock_guard guard(lock);
    if (system) return system;
    Result<Certificates> loaded = load();
    // Only a success is kept, so the next call tries again after a failure. Threads that come
    // during the load wait at the lock, then share its result.
    if (loaded) system = *loaded;
    return loaded;
}

Result<Tls::Certificates> Tls::Own(const std::string& file)
{
    return Load(TLS_server_method(), [&](SSL_CTX* made) {
        // The certificate goes first: loading the key then also checks that the two belong
        // together.
        return SSL_CTX_use_certificate_chain_file(made, file.c_str()) == 1 &&
               SSL_CTX_use_PrivateKey_file(made, file.c_str(), SSL_FILETYPE_PEM) == 1;
    });
}

Tls::Tls(Session session) : m_session(std::move(session)) {}

Tls::Session Tls::Attach(const Certificates& certificates, int descriptor)
{
    Session session(SSL_new(certificates.get()), SSL_free);
    // The session doesn't own the descriptor: the caller must keep it open meanwhile and close it
    // afterwards.
    SSL_set_fd(session.get(), descriptor);
    // Data that the socket couldn't take may be sent again from another place in memory, together with newer data.
    SSL_set_mode(session.get(), SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
    return session;
}

std::unique_ptr<Tls> Tls::ForClient(const Certificates& trusted, int descriptor, const std::string& host)
{
    Session session = Attach(trusted, descriptor);
    if (!X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(session.get()), host.c_str())) {
        // `host` isn't an IP address, so the certificate must have it as a name.
        SSL_set1_host(session.get(), host.c_str());
        // Tells the server which host is wanted, so that it can pick the certificate. This field
        // is for names only, so an IP address skips it.
        SSL_set_tlsext_host_name(session.get(), host.c_str());
    }
    SSL_set_connect_state(session.get());
    return std::unique_ptr<Tls>(new Tls(std::move(session)));
}

std::unique_ptr<Tls> Tls::ForServer(const Certificates& own, int descriptor)
{
    Session session = Attach(own, descriptor);
    SSL_set_accept_state(session.get());
    return std::unique_ptr<Tls>(new Tls(std::move(session)));
}

Tls::Progress Tls::ProgressAfter(int result)
{
    switch (SSL_get_error(m_session.get(), result)) {
    case SSL_ERROR_WANT_READ:
        return Progress::WantsRead;
    case SSL_ERROR_WANT_WRITE:
        return Progress::WantsWrite;
    case SSL_ERROR_ZERO_RETURN:
        return Progress::Closed;
    default:
        break;
    }
    long verdict = SSL_get_verify_result(m_session.get());
    // Must come after SSL_get_error, which looks at the queue that this empties.
    m_failure = LastFailure();
    if (verdict != X509_V_OK) m_failure += std::string(": ") + X509_verify_cert_error_string(verdict);
    return Progress::Failed;
}

Tls::Progress Tls::AdvanceHandshake()
{
    // An error left in the queue by another connection on this thread could make a mere WantsRead
    // look like Failed.
    ERR_clear_error();
    int result = SSL_do_handshake(m_session.get());
    return result == 1 ? Progress::Done : ProgressAfter(result);
}

Tls::Moved Tls::Read(char* to, size_t most)
{
    ERR_clear_error();
    Moved read;
    int result = SSL_read_ex(m_session.get(), to, most, &read.bytes);
    if (result != 1) read = {ProgressAfter(result), 0};
    return read;
}

Tls::Moved Tls::Write(std::string_view bytes)
{
    ERR_clear_error();
    Moved written;
    // May take only a part: of 40000 bytes, `written.bytes` can be 16384, and the caller must
    // offer the rest again.
    int result = SSL_write_ex(m_session.get(), bytes.data(), bytes.size(), &written.bytes);
    if (result != 1) written = {ProgressAfter(result), 0};
    return written;
}

void Tls::SendClosing()
{
    ERR_clear_error();
    // Sends the notice without waiting for the other side's. Its errors are dropped, so they can't
    // reach a later call.
    SSL_shutdown(m_session.get());
    ERR_clear_error();
}
