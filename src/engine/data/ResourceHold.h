// Keeps loaded files in memory, so that several users, one after the other, read them once.
#pragma once

namespace Resources {

/// While a Hold lives, loaded assets stay in memory.
class Hold
{
public:
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
};

}
