// "level>=10": what is searched for.
#pragma once

#include "server/data/Documents.h"

namespace Servers {

struct Query
{
    std::string name, sign, value;

    static Query Of(const std::string& text);
    Documents::Condition AsCondition() const;
};

}
