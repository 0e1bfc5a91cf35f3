// Crests of alliances, and the flags of countries.
#pragma once

#include <memory>
#include <string>

class QV_Clan;
class Texture;

namespace AlliancePictures {

/// Returns the name of a crest; "Alliance_01" for 0.
std::string CrestName(int index);
/// Returns the text that an alliance stores on the servers to name its crest.
std::string CustomData(int index);
/// Returns the number of an alliance's crest, counted from 0.
int IndexOf(const QV_Clan& clan);
std::shared_ptr<Texture> Crest(const std::string& name);
std::shared_ptr<Texture> CrestOf(const QV_Clan& clan);
std::shared_ptr<Texture> CrestOf(const std::string& customData);
/// Returns the flag for a country's two letters. Unknown countries get the flag for "no country".
std::shared_ptr<Texture> Flag(const std::string& country);

}
