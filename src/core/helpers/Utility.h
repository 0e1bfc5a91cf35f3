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
/// Reads a number. Commas before the decimal point are ignored, as in "1,500.5".
float ParseStrToFloat(std::string_view a_value, float a_default);
double ParseStrToDouble(std::string_view a_value, double a_default);
/// Reads "true" or "false", in upper or lower case; "1" and "0" give the default.
bool ParseStrToBool(std::string_view a_value, bool a_default);
int ParseEnumValue(const EnumTable& names, int a_default, std::string_view a_value, bool ignoreCase);
/// Reads an enumerator's name, or any number.
template <class T> T ParseEnum(T a_default, std::string_view a_value, bool ignoreCase = false)
{
    return static_cast<T>(ParseEnumValue(NamesOf(a_default), static_cast<int>(a_default), a_value, ignoreCase));
}
template <class T> T ToEnum(int value) { return static_cast<T>(value); }
/// Reads a date; absent if the text isn't one.
std::optional<DateTime> ParseDateTime(std::string_view dateStr);

// --- Comparison

/// Returns whether the texts are equal, apart from upper and lower case and surrounding white space.
bool Equals(std::string_view s1, std::string_view s2);
bool Contains(std::string_view s1, std::string_view s2);
// At rest: code that needs a range without its ends
template <class Number> bool ValueIsInBetween(Number value, Number min, Number max)
{
    return min < value && value < max;
}
// At rest: code that needs a range with its ends
template <class Number> bool ValueIsInBetweenInclusive(Number value, Number min, Number max)
{
    return min <= value && value <= max;
}
/// Returns whether the value is in the range. A maximum of -1 means that there is none.
bool IsInRange(int value, int min, int max);
bool isDigits(std::string_view text);
/// Whether the text is a web address, and not the name of a packaged picture.
bool isImageUploadedOnServer(std::string_view imageSource); // At rest: tables that name pictures by their web addresses

// --- Texts

/// Returns a time as "1d 1h 1m 1s" in the player's language, without leading parts that are 0.
std::string GetTimeString(int64_t Secs);
/// Returns a language's code, such as "pt-BR" for "Portuguese (Brazil)"; "en" for unknown languages.
std::string GetMappedLanguageCode(std::string_view language);
/// Returns the application's id in stores and catalogues.
std::string GetBundleIdentifier();
std::string GetLocalizedTextWithoutRTL(std::string_view key); // At rest: a text that no label draws
// At rest: a developer who wants to see a map's contents in the log
void PrintStrStrDictionary(const std::map<std::string, std::string>& a_dict);

// --- Colours, directions and places

/// Makes a colour from channels of 0 to 255; alpha goes from 0 to 1.
Color ColorConvert(float r, float g, float b, float a = 1.0f);
Color ColorMultiply(Color color, float mult);
Color ColorHueShift(Color color, float hue); // At rest: pictures in several colours
Vec3 ProjectToPlane(Vec3 v, Vec3 n);
/// Returns the vector, turned into the plane whose normal is `n`. Its length stays the same.
Vec3 RotateToPlane(Vec3 v, Vec3 n); // At rest: an object that turns along a slope
/// Returns the distance between two places on the earth, given in degrees; `unit` is 'K' for kilometres, 'N' for
/// nautical miles, and anything else for miles.
double DistanceTo(double lat1, double lon1, double lat2, double lon2, char unit);

// --- Scene objects and assets

/// Returns the object with this name: the given one itself, or one below it.
SceneObject* FindChild(SceneObject& t, std::string_view name); // At rest: code that looks for an object by its name
/// Returns the object with this name below `parent`. Upper and lower case are equal.
SceneObject* FindDeepChild(SceneObject& parent, std::string_view childName);
/// Changes the layer of the object and of all active objects below it.
void ChangeLayer(SceneObject& parent, std::string_view strLayerName);
void RefreshLabels(SceneObject& obj); // At rest: labels that don't notice a change of their text
void TextureRemove(Picture* t);       // At rest: pictures that aren't freed with their last user
/// Returns whether LoadAsset returns a copy of each asset, instead of the asset itself.
bool HasAssetsOfItsOwn();
/// Returns packaged data that the game may change: the asset itself, or a copy if the game manager asks for one.
// At rest: code that changes packaged data
template <class T> std::shared_ptr<T> LoadAsset(const std::shared_ptr<T>& obj)
{
    return obj && HasAssetsOfItsOwn() ? std::make_shared<T>(*obj) : obj;
}
/// At rest: a tool that edits the game's data; the game itself does nothing here.
inline void RefreshAssetOnSave(std::string_view) {}
inline std::string GetProjectPathFromCDNPath(std::string_view) { return {}; }

// --- Lists, routines and experiments

/// Shuffles the list. One random number is drawn for each item, in order, so that equal sources give equal lists on
/// every device.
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
Routine WaitForRealSeconds(float duration); // At rest: code that doesn't know RealSeconds, which does the same
/// Changes members of an object for an experiment. `data` names them by paths such as "settings^speed", each with its
/// usual value and that of the experiment. Once the experiment has ended, they get their usual values back. Invalid
/// entries are skipped and logged.
void SetExperimentProperties(Described& obj, const Json& data, bool experimentEnded);

}
