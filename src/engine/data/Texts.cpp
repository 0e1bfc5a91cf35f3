/*
 * Looks up texts by key in the current language, falls back to English, and prepares the result
 * for labels. One State holds texts, styles and the chosen language; it is reached through the
 * inner Get(), which reads the packages again when Resources::Changes() returns another number.
 * Pointers and references into its text and style maps hold only until such a reading. A lookup
 * runs from Texts::Get through GetPlain and FindInAnyLanguage to Find, then FixRightToLeft adds
 * marks and line breaks. SetLanguage and Add change the State before they raise Changed(), so that
 * listeners already find the new texts.
 */
#include "engine/data/Texts.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/EachLanguage.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/NumberText.h"
#include "engine/data/Preferences.h"
#include "engine/data/ResourceCopies.h"
#include "engine/data/Resources.h"

#include <algorithm>
#include <cstdlib>
#include <fribidi.h>
#include <functional>
#include <set>

namespace Texts {
namespace {

constexpr const char* folder = "texts/";
constexpr const char* ending = ".json";
constexpr const char* fallback = "English";
// SetLanguage saves the player's choice under this name and FirstLanguage reads it, so another
// name would lose the saved choices.
constexpr const char* preference = "Language";

/// The writing direction of a language, and how it writes numbers.
struct Style
{
    bool isRightToLeft = false;
    NumberStyle numbers;

    void Describe(Fields& f)
    {
        f("isRightToLeft", isRightToLeft).Key("rightToLeft");
        f("group", numbers.group).Key("numberGroup");
        f("point", numbers.point).Key("numberPoint");
        f("percent", numbers.percent).Key("numberPercent");
    }
};

using TextMap = std::map<std::string, std::string>;

struct State
{
    std::map<std::string, Style> styles; // the style of each language
    // texts by language, then by key: those from files, and those from Texts::Add
    std::map<std::string, TextMap> texts, added;
    int readAfter = -1; // Resources::Changes() when the texts were read
    // Empty until Language() is first called. Read leaves it alone, so the choice outlasts a
    // change of packages.
    std::string language;
    std::set<std::string> missing; // missing keys that were reported
    Event<> changed;
};

/// Reads this file's texts from all packages, the latest one first.
void ReadFile(const std::string& path, const std::function<void(const Json& file)>& take)
{
    if (path.ends_with(ending))
        Resources::AnyCopy(path, [&](const std::string& text) {
            const Result<Json> file = Json::ParseObject(text);
            // A copy that can't be parsed is logged and left out; the copies in other packages
            // still count.
            file ? take(*file) : Log::Error(path + ": " + file.Error());
            return false;
        });
}

/// Packages for earlier versions have a folder for each language, such as "texts/German". Their texts replace others.
void ReadFolder(const std::string& language, TextMap& all)
{
    // Collected apart from `all`, because two rules meet here: among the folder's files the first
    // text read wins, which is the latest package's, but the winner must replace what `all` has.
    // Writing straight into `all` would break one or the other.
    TextMap read;
    for (const std::string& path : Resources::ListFiles(folder + language))
        ReadFile(path, [&](const Json& file) {
            for (const auto& [key, words] : file["texts"].AllMembers()) read.try_emplace(key, words.Text());
        });
    for (auto& [key, words] : read) all.insert_or_assign(key, std::move(words));
}

/// Reads the texts of all packages. If several packages have the same key, the latest one counts.
void Read(State& state)
{
    // The order below decides which text wins: first the shared files, then the language folders,
    // then the texts from Add, each replacing the ones before.
    state.styles.clear();
    state.texts.clear();
    state.missing.clear();
    for (const std::string& path : Resources::ListFiles(folder))
        ReadFile(path, [&](const Json& file) {
            for (const auto& [language, style] : file["languages"].AllMembers())
                if (!state.styles.contains(language)) (void)FromJson(style, state.styles[language]);
            for (const auto& [key, texts] : file["texts"].AllMembers())
                for (const auto& [language, words] : texts.AllMembers())
                    state.texts[language].try_emplace(key, words.Text());
        });
    // Only languages that the shared files name have their folder read.
    for (auto& [language, texts] : state.texts) ReadFolder(language, texts);
    // Clearing `texts` above also removed what Texts::Add had put there, so it is put back from
    // `added`.
    for (const auto& [language, texts] : state.added)
        for (const auto& [key, words] : texts) state.texts[language].insert_or_assign(key, words);
}

State& Get()
{
    // Never deleted, so that code running while the program ends can still use it.
    static State& state = *new State;
    const int changes = Resources::Changes();
    if (std::exchange(state.readAfter, changes) != changes) Read(state);
    return state;
}

// A language without a style gets the defaults, and so runs from left to right.
const Style& StyleOf(const std::string& language)
{
    static const Style& usual = *new Style;
    const auto known = Get().styles.find(language);
    return known == Get().styles.end() ? usual : known->second;
}

// An empty text counts as missing, so that an untranslated entry falls back to English instead of
// leaving a label blank.
const std::string* Find(const std::string& language, const std::string& key)
{
    const auto texts = Get().texts.find(language);
    if (texts == Get().texts.end()) return nullptr;
    const auto known = texts->second.find(key);
    return known == texts->second.end() || known->second.empty() ? nullptr : &known->second;
}

// A saved or device language counts only if there are texts in it. With neither, it is English,
// without a check.
std::string FirstLanguage()
{
    for (const std::string& wish : {Preferences::GetText(preference), Texts::DeviceLanguage()})
        if (Get().texts.contains(wish)) return wish;
    return fallback;
}

bool HasRightToLeftLetters(std::string_view text)
{
    std::u32string characters = Text::ToCharacters(text);
    return std::any_of(characters.begin(), characters.end(), [](char32_t c) {
        FriBidiCharType type = fribidi_get_bidi_type(c);
        // The second test leaves out invisible controls such as the right-to-left embedding, which
        // have a direction but are no letters.
        return FRIBIDI_IS_RTL(type) && FRIBIDI_IS_LETTER(type);
    });
}

/// The number of visible characters: colours and other marks in brackets take no room.
int ShownLength(std::string_view word)
{
    // Starts with the whole length and takes off each bracketed part: "[b]Hi[/b]" has 9
    // characters, less 3 and 4 leaves 2.
    size_t length = Text::Length(word);
    for (size_t open = word.find('['); open != std::string_view::npos; open = word.find('[', open + 1)) {
        size_t close = word.find(']', open);
        // A bracket that is never closed is no mark, so it and what follows count as visible.
        if (close == std::string_view::npos) break;
        length -= Text::Length(word.substr(open, close + 1 - open));
    }
    return static_cast<int>(length);
}

std::vector<std::string> Wrapped(const std::string& line, int lineLength)
{
    if (lineLength <= 0) return {line};
    std::vector<std::string> lines(1);
    int used = 0;
    for (const std::string& word : Text::Split(line, " ")) {
        int length = ShownLength(word);
        // A word longer than the limit isn't broken but gets a line of its own. Without `used >
        // 0`, an empty line would come before it if it were the first.
        if (used > 0 && used + 1 + length > lineLength) {
            lines.emplace_back();
            used = 0;
        }
        // Split gives an empty word between two spaces, so double spaces within a line survive,
        // while those at its start are dropped.
        lines.back() += (lines.back().empty() ? "" : " ") + word;
        used += (used > 0 ? 1 : 0) + length;
    }
    return lines;
}

const std::string* FindInAnyLanguage(const std::string& key)
{
    const std::string* text = Find(Texts::Language(), key);
    return text ? text : Find(fallback, key);
}

}
}

bool Texts::Has(std::string_view key) { return FindInAnyLanguage(std::string(key)) != nullptr; }

std::string Texts::GetPlain(std::string_view given)
{
    std::string key(given);
    if (const std::string* text = FindInAnyLanguage(key)) return *text;
    // Read empties `missing`, so a key that is still missing after a change of packages is
    // reported once more.
    if (Get().missing.insert(key).second) Log::Warning("no language has the text " + key);
    return {};
}

std::string Texts::Get(std::string_view key, int lineLength) { return FixRightToLeft(GetPlain(key), lineLength); }

std::string Texts::FixRightToLeft(std::string_view text, int lineLength)
{
    if (!IsRightToLeft() || !HasRightToLeftLetters(text)) return std::string(text);
    // A line takes its direction from its first letter. With this mark in front, lines that begin with a Latin name run
    // from right to left, too.
    constexpr const char* rightToLeftMark = "\u200F";
    // Splitting at line feeds first keeps the text's own breaks. Each wrapped part then gets its
    // own mark, since each line finds its direction anew; added after the wrapping, the mark
    // doesn't count towards `lineLength`.
    std::vector<std::string> fixed;
    for (const std::string& line : Text::Split(text, "\n"))
        for (const std::string& part : Wrapped(line, lineLength)) fixed.push_back(rightToLeftMark + part);
    return Text::Join(fixed, "\n");
}

std::string Texts::FillAll(std::string_view format, std::span<const Text::Argument> arguments)
{
    return NumberText::Fill(format, arguments, StyleOf(Language()).numbers);
}

bool Texts::IsRightToLeft() { return StyleOf(Language()).isRightToLeft; }

std::string Texts::Listed(const std::vector<std::string>& parts)
{
    return Text::Join(parts, IsRightToLeft() ? "، " : ", ");
}

// Chosen at the first call, not at the start of the program. The reference shows later changes
// too, so code that needs the old name after a change must copy it.
const std::string& Texts::Language()
{
    if (Get().language.empty()) Get().language = FirstLanguage();
    return Get().language;
}

std::vector<std::string> Texts::Languages()
{
    std::vector<std::string> languages;
    for (const auto& [language, texts] : Get().texts) languages.push_back(language);
    return languages;
}

bool Texts::SetLanguage(const std::string& name)
{
    // The current language succeeds without saving or raising anything, even if it has no texts.
    if (name == Language()) return true;
    if (!Get().texts.contains(name)) return false;
    Get().language = name;
    Preferences::SetText(preference, name);
    Changed().Raise();
    return true;
}

// Switches the language directly, without saving it or raising Changed(), so that visible screens
// don't follow. If the player's language is French among English, French and German, `write` runs
// for English, German and then French.
void Texts::InEachLanguage(const std::function<void()>& write)
{
    struct Own
    {
        std::string language = Texts::Language();
        // Restores the player's language even if `write` throws.
        ~Own() { Get().language = language; }
    } own;
    for (const std::string& language : Languages()) {
        if (language == own.language) continue;
        Get().language = language;
        write();
    }
    // The player's own language comes last, so that whatever `write` leaves behind is in it.
    Get().language = own.language;
    write();
}

std::string Texts::DeviceLanguage()
{
    // The names must be spelled like the languages in the text files, because FirstLanguage looks
    // for them there.
    static const std::map<std::string, std::string, std::less<>> names = {{"ar", "Arabic"},
                                                                          {"cs", "Czech"},
                                                                          {"da", "Danish"},
                                                                          {"de", "German"},
                                                                          {"el", "Greek"},
                                                                          {"en", "English"},
                                                                          {"es", "Spanish"},
                                                                          {"fi", "Finnish"},
                                                                          {"fr", "French"},
                                                                          {"he", "Hebrew"},
                                                                          {"hu", "Hungarian"},
                                                                          {"id", "Indonesian"},
                                                                          {"it", "Italian"},
                                                                          {"ja", "Japanese"},
                                                                          {"ko", "Korean"},
                                                                          {"nb", "Norwegian"},
                                                                          {"nl", "Dutch"},
                                                                          {"nn", "Norwegian"},
                                                                          {"no", "Norwegian"},
                                                                          {"pl", "Polish"},
                                                                          {"pt", "Portuguese"},
                                                                          {"ro", "Romanian"},
                                                                          {"ru", "Russian"},
                                                                          {"sv", "Swedish"},
                                                                          {"th", "Thai"},
                                                                          {"tr", "Turkish"},
                                                                          {"uk", "Ukrainian"},
                                                                          {"vi", "Vietnamese"},
                                                                          {"zh_TW", "ChineseTraditional"},
                                                                          {"zh", "ChineseSimplified"}};
    std::string locale = DeviceLocale();
    // The full locale goes first, so "zh_TW" finds ChineseTraditional, while "zh_CN" isn't listed
    // and finds ChineseSimplified by its "zh". An empty or unknown locale ends in English.
    for (const std::string& name : {locale, locale.substr(0, locale.find('_'))})
        if (auto known = names.find(name); known != names.end()) return known->second;
    return fallback;
}

std::string Texts::DeviceLocale()
{
    // LC_ALL overrides the others, as is usual on POSIX systems, and an empty variable counts as
    // unset.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        std::string_view value = std::getenv(variable) ? std::getenv(variable) : "";
        // "de_AT.UTF-8" becomes "de_AT"
        if (!value.empty()) return std::string(value.substr(0, value.find_first_of(".@")));
    }
    return {};
}

void Texts::Add(const std::string& language, const std::map<std::string, std::string>& texts)
{
    // Stored twice: in `texts` to be found at once, and in `added` to outlast the next Read. A
    // language that had no texts before can be chosen from then on.
    for (const auto& [key, text] : texts)
        for (auto* all : {&Get().added[language], &Get().texts[language]}) all->insert_or_assign(key, text);
    Changed().Raise();
}

Event<>& Texts::Changed() { return Get().changed; }
