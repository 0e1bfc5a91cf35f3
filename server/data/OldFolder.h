// Older servers had a file for each account and each clan. A new database takes them over; the files stay where they
// are.
#pragma once

#include "server/data/Documents.h"

namespace Servers::OldFolder {

void TakeOver(const std::string& folder, Documents& documents);

}
