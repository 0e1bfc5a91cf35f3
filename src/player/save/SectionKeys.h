// The keys of a save's sections, among all other preferences of a device. A save may have sections that only other
// versions of the game know. They stay with it, wherever it is copied, so that no version loses what another has added.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace SectionKeys {

std::vector<std::string> Of(const Json& save);

/// Returns the keys that this version of the game knows, and those of further sections that the preferences have.
std::vector<std::string> In(const Json& preferences, std::vector<std::string> known);
std::vector<std::string> Here(std::vector<std::string> known);
/// Notes in the preferences which of them are the save's sections.
void StoreIn(Json& preferences, const Json& save);
void StoreHere(const std::vector<std::string>& keys);

/// Whether a save from elsewhere may bring a section with this key. It mustn't replace other preferences.
bool IsFree(const std::string& key);

}
