// Says in words what a report tells, for whoever reads them as they arrive.
#pragma once

#include <string>

namespace ReportReader {

/// "Wallet_Update  currency=9999 type=Sink". A "?" stands before events that no row of the catalogue sends, a "!"
/// before those with another number of fields than theirs.
std::string Explain(const std::string& event, const std::string& subEvent);

}
