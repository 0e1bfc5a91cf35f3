// Servers once kept a file for each account and each clan. They are taken over into the database when it is new, and
// stay where they are.
#pragma once

#include "server/data/Documents.h"

namespace Servers::OldFolder {

void TakeOver(const std::string& folder, Documents& documents);

}
