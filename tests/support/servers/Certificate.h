// A certificate made on the spot that vouches for itself, for tests of encrypted connections.
#pragma once

#include <string>

class Certificate
{
public:
    explicit Certificate(const std::string& host);
    ~Certificate();
    Certificate(const Certificate&) = delete;
    Certificate& operator=(const Certificate&) = delete;

    /// A PEM file with the certificate and its key; removed with this object.
    const std::string& Path() const { return m_path; }

private:
    std::string m_path;
};
