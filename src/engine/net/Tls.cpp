#include "engine/net/Tls.h"

#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

struct Tls::Session
{
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context{nullptr, SSL_CTX_free};
    std::unique_ptr<SSL, decltype(&SSL_free)> ssl{nullptr, SSL_free};

    bool Open(const SSL_METHOD* method)
    {
        ERR_clear_error();
        context.reset(SSL_CTX_new(method));
        return context && SSL_CTX_set_min_proto_version(context.get(), TLS1_2_VERSION);
    }
    bool Attach(int descriptor)
    {
        ssl.reset(SSL_new(context.get()));
        // What is written again after "wants write" may by then lie elsewhere and be longer.
        if (ssl) SSL_set_mode(ssl.get(), SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
        return ssl && SSL_set_fd(ssl.get(), descriptor);
    }
    bool ExpectHost(const std::string& host)
    {
        X509_VERIFY_PARAM* rules = SSL_get0_param(ssl.get());
        if (X509_VERIFY_PARAM_set1_ip_asc(rules, host.c_str())) return true;
        ERR_clear_error(); // not an address in digits, so a name
        return SSL_set1_host(ssl.get(), host.c_str()) && SSL_set_tlsext_host_name(ssl.get(), host.c_str());
    }
};

static std::string LastFailure()
{
    unsigned long code = ERR_get_error();
    const char* reason = code ? ERR_reason_error_string(code) : nullptr;
    ERR_clear_error();
    return reason ? reason : "the connection broke off";
}

Tls::Tls(std::unique_ptr<Session> session) : m_session(std::move(session)) {}
Tls::~Tls() = default;

std::unique_ptr<Tls> Tls::ForClient(int descriptor, const std::string& host, const std::string& trustedFile,
                                    std::string& failure)
{
    auto session = std::make_unique<Session>();
    bool isReady = session->Open(TLS_client_method()) &&
                   (trustedFile.empty() ? SSL_CTX_set_default_verify_paths(session->context.get())
                                        : SSL_CTX_load_verify_file(session->context.get(), trustedFile.c_str())) &&
                   session->Attach(descriptor) && session->ExpectHost(host);
    if (!isReady) {
        failure = LastFailure();
        return nullptr;
    }
    SSL_set_verify(session->ssl.get(), SSL_VERIFY_PEER, nullptr);
    SSL_set_connect_state(session->ssl.get());
    return std::unique_ptr<Tls>(new Tls(std::move(session)));
}

std::unique_ptr<Tls> Tls::ForServer(int descriptor, const std::string& certificateFile, const std::string& keyFile,
                                    std::string& failure)
{
    auto session = std::make_unique<Session>();
    const std::string& key = keyFile.empty() ? certificateFile : keyFile;
    bool isReady = session->Open(TLS_server_method()) &&
                   SSL_CTX_use_certificate_chain_file(session->context.get(), certificateFile.c_str()) == 1 &&
                   SSL_CTX_use_PrivateKey_file(session->context.get(), key.c_str(), SSL_FILETYPE_PEM) == 1 &&
                   session->Attach(descriptor);
    if (!isReady) {
        failure = LastFailure();
        return nullptr;
    }
    SSL_set_accept_state(session->ssl.get());
    return std::unique_ptr<Tls>(new Tls(std::move(session)));
}

Tls::Progress Tls::After(int result)
{
    switch (SSL_get_error(m_session->ssl.get(), result)) {
    case SSL_ERROR_WANT_READ:
        return Progress::WantsRead;
    case SSL_ERROR_WANT_WRITE:
        return Progress::WantsWrite;
    case SSL_ERROR_ZERO_RETURN:
        return Progress::Closed;
    default:
        break;
    }
    long verdict = SSL_get_verify_result(m_session->ssl.get());
    m_failure = LastFailure();
    if (verdict != X509_V_OK) m_failure += std::string(": ") + X509_verify_cert_error_string(verdict);
    return Progress::Failed;
}

Tls::Progress Tls::ShakeHands()
{
    ERR_clear_error();
    int result = SSL_do_handshake(m_session->ssl.get());
    return result == 1 ? Progress::Done : After(result);
}

Tls::Result Tls::Read(char* to, size_t most)
{
    ERR_clear_error();
    Result read;
    int result = SSL_read_ex(m_session->ssl.get(), to, most, &read.bytes);
    if (result != 1) read = {After(result), 0};
    return read;
}

Tls::Result Tls::Write(std::string_view bytes)
{
    ERR_clear_error();
    Result written;
    int result = SSL_write_ex(m_session->ssl.get(), bytes.data(), bytes.size(), &written.bytes);
    if (result != 1) written = {After(result), 0};
    return written;
}

void Tls::SayGoodbye()
{
    ERR_clear_error();
    SSL_shutdown(m_session->ssl.get());
    ERR_clear_error();
}
