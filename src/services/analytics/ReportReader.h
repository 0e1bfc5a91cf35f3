// Describes reports in words, for developers who read them as they arrive.
#pragma once

#include <string>

namespace ReportReader {

/// The list of all reports, for programs that read them without having the game's catalogue.
inline constexpr const char* file = "services/reports.txt";
/// Adds the reports of such a list.
void AddKnownReports(const std::string& list);
/// Returns the list of the reports that this program knows.
std::string ListKnownReports();

/// Returns a report in words: "Wallet_Update  currency=9999 type=Sink". A "?" marks events that no row of the reports'
/// table sends, a "!" those that have another number of fields than their row.
std::string DescribeReport(const std::string& event, const std::string& subEvent);
}
