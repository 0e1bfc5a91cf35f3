/*
 * Decides which names players may take, what they may write to each other, and which name a
 * made-up opponent shows. IsValid joins the rules for names, and IsRude is the central word test:
 * names pass through it directly, chat lines word by word through HasRudeWord and CensorLine. The
 * tests decode text into whole characters or lower its case first, because the tables they compare
 * with hold small letters only. Apart from the rude words, which are loaded once on first use, the
 * functions share no state.
 */
#include "backend/UserNames.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"

#include <algorithm>

// IsValid compares the result with the name itself, so whatever is removed here also makes a name
// invalid.
std::string UserNames::Filter(const std::string& name)
{
    // Works on whole characters instead of bytes, so that a letter outside ASCII is kept or
    // dropped as one.
    std::u32string characters = Text::ToCharacters(name);
    std::erase_if(characters, [](char32_t it) { return it != U'_' && !Text::IsLetterOrDigit(it); });
    return Text::FromCharacters(characters);
}

// Ignores case, and the prefix alone is enough: "BOT_x" is refused to players as well as "Bot_07".
bool UserNames::IsBotUserName(const std::string& name) { return Text::ToLower(name).starts_with("bot_"); }

// Names are put into small letters before they are compared, so an entry with a capital letter
// can't match.
struct RudeWords
{
    std::vector<std::string> anywhere; // words that are offensive even as a part of other words
    // words that are offensive only as a whole part between underscores
    std::vector<std::string> alone;

    void Describe(Fields& f) { MEMBERS(f, anywhere, alone); }
};

/// Replaces digits that stand for letters, as in "5h1t". Pure numbers like "455" stay.
static std::string WithoutDisguise(std::string name)
{
    if (Utility::isDigits(name)) return name;
    // The strings are paired by position: 0 becomes o, 1 becomes i, 3 becomes e, 4 becomes a, 5
    // becomes s and 7 becomes t.
    constexpr std::string_view digits = "013457", letters = "oieast";
    for (char& it : name)
        if (const size_t place = digits.find(it); place != std::string_view::npos) it = letters[place];
    return Text::ToLower(name);
}

bool UserNames::IsRude(const std::string& name)
{
    // Read on the first call and then kept until the program ends. If the file can't be read or
    // parsed, both lists are empty and no name counts as rude.
    static const RudeWords& words =
        *new RudeWords(ParseRecord<RudeWords>(Resources::ReadFile("services/RudeWords.json").value_or("")).ValueOr({}));
    // Underscores go before the digits are replaced: "b_4_d" becomes "b4d" and then "bad", while
    // the part "4" alone would stay a number.
    const std::string whole = WithoutDisguise(Text::Replace(name, "_", ""));
    std::vector<std::string> parts = Text::Split(name, "_");
    std::ranges::transform(parts, parts.begin(), WithoutDisguise);
    return std::ranges::any_of(words.anywhere,
                               [&](const auto& word) { return whole.find(word) != std::string::npos; }) ||
           std::ranges::any_of(words.alone, [&](const auto& word) { return std::ranges::count(parts, word) > 0; });
}

std::string UserNames::NameOfBot(const std::string& userName)
{
    // The order matters: a bot's number picks its name by remainder, so moving or adding entries
    // renames existing bots. With these 20 names, "Bot_23" gets number 3, counted from 0: "Kip Up
    // Kate".
    static constexpr const char* names[] = {
        "Suplex Sal",  "Mat Attack", "Lariat Lena", "Kip Up Kate",   "Iron Nora",     "Two Count Ted", "Hold On Hana",
        "Bodyslam Bo", "Ropes Rita", "Bell Ringer", "Dropkick Dee",  "Slow Pin Sam",  "Big Oleg",      "Elbow Elsa",
        "Apron Arjun", "Tag Me Tia", "Turnbuckle",  "Overtime Otto", "Tap Out Tilda", "Corner Chidi"};
    if (!IsBotUserName(userName)) return userName;
    // An underscore is sure to be found, as the prefix has one. Without a number behind it, or
    // with a negative one, the user name itself is shown.
    const std::optional<int> number = Text::ToInt(std::string_view(userName).substr(userName.rfind('_') + 1));
    return number && *number >= 0 ? names[static_cast<size_t>(*number) % std::size(names)] : userName;
}

bool UserNames::MixesAlphabets(const std::string& name)
{
    using Blocks = std::vector<std::pair<char32_t, char32_t>>; // first and last characters
    // alphabets with letters that look alike
    static const auto& alphabets =
        *new std::vector<Blocks>{{{U'a', U'z'}, {U'\u00DF', U'\u024F'}, {U'\u1E00', U'\u1EFF'}},           // Latin
                                 {{U'\u0370', U'\u03E1'}, {U'\u03F0', U'\u03FF'}, {U'\u1F00', U'\u1FFF'}}, // Greek
                                 {{U'\u03E2', U'\u03EF'}, {U'\u2C80', U'\u2CFF'}},                         // Coptic
                                 {{U'\u0400', U'\u052F'}, {U'\u1C80', U'\u1C8F'}, {U'\uA640', U'\uA69F'}}, // Cyrillic
                                 {{U'\u0530', U'\u058F'}},                                                 // Armenian
                                 {{U'\u13A0', U'\u13FF'}, {U'\uAB70', U'\uABBF'}},                         // Cherokee
                                 {{U'\uA4D0', U'\uA4FF'}}};                                                // Lisu
    // letters of the phonetic alphabet, and Latin ones in other forms, such as wide or mathematical
    static const auto& forms = *new Blocks{{U'\u0250', U'\u02AF'},
                                           {U'\u1D00', U'\u1DBF'},
                                           {U'\u2100', U'\u218F'},
                                           {U'\uFF21', U'\uFF5A'},
                                           {U'\U0001D400', U'\U0001D7FF'}};
    // The table lists plain Latin letters only as small ones, so without lowering, "PAUL" would
    // belong to no alphabet.
    const std::u32string characters = Text::ToCharacters(Text::ToLower(name));
    const auto hasAny = [&](const Blocks& blocks) {
        return std::ranges::any_of(characters, [&](char32_t c) {
            return std::ranges::any_of(blocks, [c](const auto& ends) { return ends.first <= c && c <= ends.second; });
        });
    };
    // One unusual form is enough, but an alphabet must meet a second one from the table. Digits,
    // underscores and scripts that aren't listed don't count, so Latin letters beside Chinese ones
    // pass.
    return hasAny(forms) || std::ranges::count_if(alphabets, hasAny) > 1;
}

// The result is for comparing names, not for showing them. Cyrillic "ВОВ" is lowered and then
// mapped letter by letter to "bob", the same as for Latin "Bob".
std::string UserNames::WithoutLookalikes(const std::string& name)
{
    // small letters that look like a Latin one, at least as capitals, and these Latin letters
    static constexpr std::u32string_view others = U"авекмнорстухіјѕԁһԛԝӏαβεζηικμνορτυχı",
                                         latin = U"abekmhopctyxijsdhqwlabezhikmnoptyxi";
    // Letters are paired by position, so a letter added to only one of the strings must stop the
    // build.
    static_assert(others.size() == latin.size());
    std::u32string characters = Text::ToCharacters(Text::ToLower(name));
    std::erase_if(characters, [](char32_t c) {
        // Unicode classes these Hangul fillers as letters although they look blank, so they are
        // named here instead of being left to the test for letters.
        const bool isInvisible = c == U'\u115F' || c == U'\u1160' || c == U'\u3164' || c == U'\uFFA0';
        return isInvisible || (c != U'_' && !Text::IsLetterOrDigit(c));
    });
    for (char32_t& c : characters)
        if (const size_t place = others.find(c); place != others.npos) c = latin[place];
    return Text::FromCharacters(characters);
}

bool UserNames::IsValid(const std::string& name)
{
    // Counted in characters, not bytes, so that the limits are the same for all alphabets.
    size_t length = Text::Length(name);
    return length >= shortest && length <= longest && Filter(name) == name && !IsBotUserName(name) && !IsRude(name) &&
           !MixesAlphabets(name);
}

// --- Texts of players

std::string UserNames::FilterLine(const std::string& line)
{
    // The space is the only white space here, so tabs and line breaks are removed and a message
    // stays on one line.
    constexpr std::u32string_view signs = U" !_@*.,()%#$&'+?:;-/\"،؟؛";
    std::u32string characters = Text::ToCharacters(line);
    std::erase_if(characters, [&](char32_t c) { return !Text::IsLetterOrDigit(c) && signs.find(c) == signs.npos; });
    // If there are only spaces, none is found to stop at, and the result is empty.
    characters.erase(0, std::min(characters.find_first_not_of(U' '), characters.size()));
    return Text::FromCharacters(characters);
}

/// Splits the text into words of letters and digits. With `withDots`, dots between them are kept.
static std::vector<std::string> WordsOf(const std::string& text, bool withDots)
{
    std::u32string characters = Text::ToCharacters(text);
    // Signs become spaces instead of vanishing, so that "one,two" gives two words and not
    // "onetwo".
    for (char32_t& c : characters)
        if (!Text::IsLetterOrDigit(c) && !(withDots && c == U'.')) c = U' ';
    return Text::SplitWithoutEmpty(Text::FromCharacters(characters), " ");
}

/// True for "example.com", false for "well.done".
static bool IsWebAddress(const std::string& word)
{
    static constexpr std::string_view endings[] = {"com", "net", "org", "info", "io",  "gg",  "tv",
                                                   "me",  "co",  "app", "de",   "uk",  "eu",  "ru",
                                                   "fr",  "ly",  "xyz", "site", "biz", "top", "to"};
    if (word.starts_with("www.")) return true;
    std::vector<std::string> parts = Text::Split(word, ".");
    while (!parts.empty() && parts.back().empty()) parts.pop_back(); // ignores a full stop at the end
    // The part before the ending must not be empty, so "...to" is no address, while "example.com."
    // is one.
    return parts.size() > 1 && !parts[parts.size() - 2].empty() && std::ranges::count(endings, parts.back()) > 0;
}

bool UserNames::HasWebAddress(const std::string& text)
{
    return Text::Contains(text, "://") || std::ranges::any_of(WordsOf(Text::ToLower(text), true), IsWebAddress);
}

bool UserNames::HasRudeWord(const std::string& text) { return std::ranges::any_of(WordsOf(text, false), IsRude); }

/// Replaces web addresses and rude words by asterisks, even if the words are spelt with dots: "s.p.e.l.t".
std::string UserNames::CensorLine(const std::string& line)
{
    // Splitting and joining at the same single space leaves the rest of the line as it was.
    std::vector<std::string> words = Text::Split(line, " ");
    for (std::string& word : words)
        if (HasWebAddress(word) || HasRudeWord(word) || IsRude(Text::Join(WordsOf(word, false), ""))) word = "***";
    return Text::Join(words, " ");
}
