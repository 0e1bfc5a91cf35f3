// Describes reports in words, for developers who read them as they arrive.
#pragma once

#include <string>

namespace ReportReader {

/// Returns a report in words: "Wallet_Update  currency=9999 type=Sink". A "?" marks events that no row of the reports'
/// table sends, a "!" those that have another number of fields than their row.
std::string Explain(const std::string& event, const std::string& subEvent);

}
