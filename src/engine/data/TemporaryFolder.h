// A new, empty folder, which is deleted with everything in it when this object is destroyed. If the system can't make
// one, writing files there fails.
#pragma once

#include <filesystem>
#include <stdlib.h>
#include <string>

class TemporaryFolder
{
public:
    TemporaryFolder()
    {
        std::error_code isMissing;
        m_path = (std::filesystem::temp_directory_path(isMissing) / "kravix-XXXXXX").string();
        mkdtemp(m_path.data());
    }
    ~TemporaryFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& Path() const { return m_path; }
    std::string operator/(const std::string& name) const { return m_path + "/" + name; }

private:
    std::string m_path;
};
