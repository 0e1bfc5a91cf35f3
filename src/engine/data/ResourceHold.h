// Files that several ask for one after the other are read once.
#pragma once

namespace Resources {

/// While one lives, whatever is loaded stays in memory.
class Hold
{
public:
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
};

}
