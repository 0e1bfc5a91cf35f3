// Functions that every folder of the game uses: tolerant parsing, short texts, lists and colours. Nothing here keeps a
// state.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"

#include <map>
#include <memory>

class Described;
class Json;
class Picture;
class Routine;
class SceneObject;

namespace Utility {

// --- Parsing: what can't be read gives the default.

int ParseStrToInt(std::string_view a_value, int a_default);
int64_t ParseStrToInt64(std::string_view a_value, int64_t a_default);
/// Commas before the decimal point are ignored, as in "1,500.5".
float ParseStrToFloat(std::string_view a_value, float a_default);
double ParseStrToDouble(std::string_view a_value, double a_default);
/// "true" and "false" in any case, not "1" and "0".
bool ParseStrToBool(std::string_view a_value, bool a_default);
int ParseEnumValue(const EnumTable& names, int a_default, std::string_view a_value, bool ignoreCase);
/// Reads an enumerator's name, or any number.
template <class T> T ParseEnum(T a_default, std::string_view a_value, bool ignoreCase = false)
{
    return static_cast<T>(ParseEnumValue(NamesOf(a_default), static_cast<int>(a_default), a_value, ignoreCase));
}
template <class T> T ToEnum(int value) { return static_cast<T>(value); }
/// Absent if it isn't a date.
std::optional<DateTime> ParseDateTime(std::string_view dateStr);

// --- Comparison

/// Ignores case and surrounding white space.
bool Equals(std::string_view s1, std::string_view s2);
bool Contains(std::string_view s1, std::string_view s2);
template <class Number> bool ValueIsInBetween(Number value, Number min, Number max) // At rest: a caller
{
    return min < value && value < max;
}
template <class Number> bool ValueIsInBetweenInclusive(Number value, Number min, Number max) // At rest: a caller
{
    return min <= value && value <= max;
}
/// A maximum of -1 means that there is none.
bool IsInRange(int value, int min, int max);
bool isDigits(std::string_view text);
/// Whether the text is a web address, and not the name of a packaged picture.
bool isImageUploadedOnServer(std::string_view imageSource); // At rest: tables that name pictures by their addresses

// --- Texts

/// "1d 1h 1m 1s" in the player's language, without leading parts that are 0.
std::string GetTimeString(int64_t Secs);
/// "pt-BR" from "Portuguese (Brazil)"; "en" for what isn't known.
std::string GetMappedLanguageCode(std::string_view language);
/// The application's id in stores and catalogues.
std::string GetBundleIdentifier();
std::string GetLocalizedTextWithoutRTL(std::string_view key);                 // At rest: a caller; labels shape texts
void PrintStrStrDictionary(const std::map<std::string, std::string>& a_dict); // At rest: a caller

// --- Colours, directions and places

/// Makes a colour from channels of 0 to 255; alpha goes from 0 to 1.
Color ColorConvert(float r, float g, float b, float a = 1.0f);
Color ColorMultiply(Color color, float mult);
Color ColorHueShift(Color color, float hue); // At rest: a caller
Vec3 ProjectToPlane(Vec3 v, Vec3 n);
/// Turns the vector into the plane; its length stays the same.
Vec3 RotateToPlane(Vec3 v, Vec3 n); // At rest: a caller
/// Returns the distance between two places on the earth, given in degrees; `unit` is 'K' for kilometres, 'N' for
/// nautical miles, and anything else for miles.
double DistanceTo(double lat1, double lon1, double lat2, double lon2, char unit);

// --- Scene objects and assets

/// Searches the object itself first, then depth first below it.
SceneObject* FindChild(SceneObject& t, std::string_view name); // At rest: a caller
/// Searches only below the object, ignoring upper and lower case.
SceneObject* FindDeepChild(SceneObject& parent, std::string_view childName);
/// Inactive objects below it keep their layer.
void ChangeLayer(SceneObject& parent, std::string_view strLayerName);
void RefreshLabels(SceneObject& obj); // At rest: labels that miss a change
void TextureRemove(Picture* t);       // At rest: pictures that must be freed by hand
/// Whether LoadAsset makes copies.
bool HasAssetsOfItsOwn();
/// Packaged data that the game may change: the asset itself, or a copy if the game manager asks for one.
template <class T> std::shared_ptr<T> LoadAsset(const std::shared_ptr<T>& obj) // At rest: a caller
{
    return obj && HasAssetsOfItsOwn() ? std::make_shared<T>(*obj) : obj;
}
/// At rest: a tool that edits the game's data; the game itself does nothing here.
inline void RefreshAssetOnSave(std::string_view) {}
inline std::string GetProjectPathFromCDNPath(std::string_view) { return {}; }

// --- Lists, routines and experiments

/// Draws one number per item, in order, so that the same source gives the same list on every device.
template <class T, class Source> void ShuffleList(std::vector<T>& a_list, Source& a_rng)
{
    int count = static_cast<int>(a_list.size());
    for (size_t i = 0; i < a_list.size(); ++i) std::swap(a_list[i], a_list[static_cast<size_t>(a_rng.Range(0, count))]);
}
template <class T> void ShuffleList(std::vector<T>& a_list)
{
    struct
    {
        int Range(int from, int below) { return Random::Range(from, below); }
    } engine;
    ShuffleList(a_list, engine);
}
Routine WaitForRealSeconds(float duration); // At rest: a caller; RealSeconds does the same
/// Sets members, named by paths such as "settings^speed", to the second of two values, or back to the first once the
/// experiment has ended. Invalid entries are skipped and logged.
void SetExperimentProperties(Described& obj, const Json& data, bool experimentEnded);

}
