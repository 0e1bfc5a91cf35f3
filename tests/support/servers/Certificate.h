// A new self-signed certificate, for tests of encrypted connections.
#pragma once

#include <string>

class Certificate
{
public:
    explicit Certificate(const std::string& host);
    ~Certificate();
    Certificate(const Certificate&) = delete;
    Certificate& operator=(const Certificate&) = delete;

    /// Path of a PEM file with the certificate and its key, which is removed with this object.
    const std::string& Path() const { return m_path; }

private:
    std::string m_path;
};
