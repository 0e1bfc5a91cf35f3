// An alliance with members, for whoever looks at its screens without a server.
#pragma once

#include <memory>

class QV_Clan;

namespace MadeUpAlliance {

std::shared_ptr<QV_Clan> Clan();

}
