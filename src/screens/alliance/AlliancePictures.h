// Crests of alliances, and the flags of countries.
#pragma once

#include <memory>
#include <string>

class QV_Clan;
class Texture;

namespace AlliancePictures {

/// "Alliance_01" for 0.
std::string CrestName(int index);
/// By which an alliance tells everybody which of them it has.
std::string CustomData(int index);
/// Counted like these.
int IndexOf(const QV_Clan& clan);
std::shared_ptr<Texture> Crest(const std::string& name);
std::shared_ptr<Texture> CrestOf(const QV_Clan& clan);
std::shared_ptr<Texture> CrestOf(const std::string& customData);
/// Of a country by its two letters. The one for no country where the game knows none of them.
std::shared_ptr<Texture> Flag(const std::string& country);

}
