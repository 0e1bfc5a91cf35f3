// For matches between devices that have other packages.
#pragma once

#include <string>
#include <vector>

namespace Resources {

/// While an OwnContent lives, only the game's own files are used, and none of added packages.
class OwnContent
{
public:
    OwnContent();
    ~OwnContent();
    OwnContent(const OwnContent&) = delete;
    OwnContent& operator=(const OwnContent&) = delete;

private:
    std::vector<std::string> m_leftOut;
};

}
