#include "engine/data/Texts.h"

#include "engine/base/Contains.h"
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
#include <set>

namespace Texts {
namespace {

constexpr const char* folder = "texts/";
constexpr const char* ending = ".json";
constexpr const char* fallback = "English";
constexpr const char* preference = "Language";

struct Table
{
    bool isRightToLeft = false;
    NumberStyle numbers;
    std::map<std::string, std::string> texts;

    void Describe(Fields& f)
    {
        f("isRightToLeft", isRightToLeft).Key("rightToLeft");
        f("group", numbers.group).Key("numberGroup");
        f("point", numbers.point).Key("numberPoint");
        f("percent", numbers.percent).Key("numberPercent");
        f("texts", texts);
    }
};

struct State
{
    std::map<std::string, Table> tables; // tables of the languages used so far
    // number of changes of the packages when the tables were made
    int madeAfter = 0;
    std::map<std::string, std::map<std::string, std::string>> added; // by language, see Texts::Add
    std::string language;
    std::set<std::string> missing; // missing keys that were reported
    Event<> changed;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

std::string FileOf(const std::string& language) { return folder + language + ending; }

/// The texts of one file: those of the latest package, and for missing ones those of earlier packages.
std::optional<Table> ReadTable(const std::string& path)
{
    std::optional<Table> table;
    Resources::AnyCopy(path, [&](const std::string& text) {
        Result<Table> read = ParseRecord<Table>(text);
        if (!read)
            Log::Error(path + ": " + read.Error());
        else if (table)
            table->texts.merge(read->texts);
        else
            table = std::move(*read);
        return false;
    });
    return table;
}

/// All texts of a language: those that many screens share from the language's file, the others from its folder.
Table ReadLanguage(const std::string& language)
{
    Table table = ReadTable(FileOf(language)).value_or(Table());
    for (const std::string& path : Resources::ListFiles(folder + language))
        if (std::optional<Table> family = ReadTable(path)) table.texts.merge(family->texts);
    return table;
}

Table& Keep(const std::string& language, Table table)
{
    for (const auto& [key, text] : Get().added[language]) table.texts.insert_or_assign(key, text);
    return Get().tables[language] = std::move(table);
}

void ForgetOlderThanPackages()
{
    State& state = Get();
    const int changes = Resources::Changes();
    if (std::exchange(state.madeAfter, changes) == changes) return;
    state.tables.clear();
    state.missing.clear();
}

Table& TableOf(const std::string& language)
{
    ForgetOlderThanPackages();
    const auto known = Get().tables.find(language);
    return known == Get().tables.end() ? Keep(language, ReadLanguage(language)) : known->second;
}

const std::string* Find(const std::string& language, const std::string& key)
{
    const auto& texts = TableOf(language).texts;
    auto known = texts.find(key);
    return known == texts.end() || known->second.empty() ? nullptr : &known->second;
}

bool HasTexts(const std::string& language)
{
    std::vector<std::string> languages = Texts::Languages();
    return Contains(languages, language);
}

std::string FirstLanguage()
{
    for (const std::string& wish : {Preferences::GetText(preference), Texts::DeviceLanguage()})
        if (HasTexts(wish)) return wish;
    return fallback;
}

bool HasRightToLeftLetters(std::string_view text)
{
    std::u32string characters = Text::ToCharacters(text);
    return std::any_of(characters.begin(), characters.end(), [](char32_t c) {
        FriBidiCharType type = fribidi_get_bidi_type(c);
        return FRIBIDI_IS_RTL(type) && FRIBIDI_IS_LETTER(type);
    });
}

/// Colours and other marks in brackets take no room.
int ShownLength(std::string_view word)
{
    size_t length = Text::Length(word);
    for (size_t open = word.find('['); open != std::string_view::npos; open = word.find('[', open + 1)) {
        size_t close = word.find(']', open);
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
        if (used > 0 && used + 1 + length > lineLength) {
            lines.emplace_back();
            used = 0;
        }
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
    if (Get().missing.insert(key).second) Log::Warning("no language has the text " + key);
    return {};
}

std::string Texts::Get(std::string_view key, int lineLength) { return FixRightToLeft(GetPlain(key), lineLength); }

std::string Texts::FixRightToLeft(std::string_view text, int lineLength)
{
    if (!IsRightToLeft() || !HasRightToLeftLetters(text)) return std::string(text);
    // A line takes its direction from its first letter. The mark keeps the order of lines that begin with a foreign
    // name.
    constexpr const char* rightToLeftMark = "\u200F";
    std::vector<std::string> fixed;
    for (const std::string& line : Text::Split(text, "\n"))
        for (const std::string& part : Wrapped(line, lineLength)) fixed.push_back(rightToLeftMark + part);
    return Text::Join(fixed, "\n");
}

std::string Texts::FillAll(std::string_view format, std::span<const Text::Argument> arguments)
{
    return NumberText::Fill(format, arguments, TableOf(Language()).numbers);
}

bool Texts::IsRightToLeft() { return TableOf(Language()).isRightToLeft; }

std::string Texts::Listed(const std::vector<std::string>& parts)
{
    return Text::Join(parts, IsRightToLeft() ? "، " : ", ");
}

const std::string& Texts::Language()
{
    if (Get().language.empty()) Get().language = FirstLanguage();
    return Get().language;
}

std::vector<std::string> Texts::Languages()
{
    std::vector<std::string> languages;
    for (const std::string& path : Resources::ListFiles(folder))
        if (path.ends_with(ending))
            languages.push_back(path.substr(std::string_view(folder).size(), path.size() - FileOf("").size()));
    return languages;
}

bool Texts::SetLanguage(const std::string& name)
{
    if (name == Language()) return true;
    if (!HasTexts(name)) return false;
    Get().language = name;
    Preferences::SetText(preference, name);
    Changed().Raise();
    return true;
}

void Texts::InEachLanguage(const std::function<void()>& write)
{
    struct Own
    {
        std::string language = Texts::Language();
        ~Own() { Get().language = language; }
    } own;
    for (const std::string& language : Languages()) {
        if (language == own.language) continue;
        Get().language = language;
        write();
    }
    Get().language = own.language;
    write();
}

std::function<void()> Texts::ReadEachLanguage()
{
    const int changes = Resources::Changes();
    std::map<std::string, Table> read;
    for (const std::string& language : Languages()) read[language] = ReadLanguage(language);
    return [changes, read = std::move(read)]() mutable {
        ForgetOlderThanPackages();
        if (Get().madeAfter != changes) return;
        for (auto& [language, table] : read)
            if (!Get().tables.contains(language)) Keep(language, std::move(table));
    };
}

std::string Texts::DeviceLanguage()
{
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
                                                                          {"nl", "Dutch"},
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
    for (const std::string& name : {locale, locale.substr(0, locale.find('_'))})
        if (auto known = names.find(name); known != names.end()) return known->second;
    return fallback;
}

std::string Texts::DeviceLocale()
{
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        std::string_view value = std::getenv(variable) ? std::getenv(variable) : "";
        if (!value.empty()) return std::string(value.substr(0, value.find_first_of(".@"))); // "de_AT.UTF-8"
    }
    return {};
}

void Texts::Add(const std::string& language, const std::map<std::string, std::string>& texts)
{
    for (const auto& [key, text] : texts)
        for (auto* all : {&Get().added[language], &TableOf(language).texts}) all->insert_or_assign(key, text);
    Changed().Raise();
}

Event<>& Texts::Changed() { return Get().changed; }
