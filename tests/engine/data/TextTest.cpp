/*
 * Checks how values become text and text becomes values: format patterns, numbers, Unicode, dates
 * and time spans. The tables of cases pair an input with its expected result, and many tests go
 * both ways, from a value to text and back. Readers answer unfit text with an empty result, while
 * plain formatting leaves in place what it can't fill. The patterns follow the .NET notation.
 */
#include "engine/data/Text.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Text, FormatsAsThePatternsSay)
{
    auto show = [](std::string_view format, const Text::Argument& value) { return value.Show(format); };
    struct Case
    {
        const char* format;
        Text::Argument value;
        const char* text;
    };
    // In custom patterns `0` forces a digit and `#` shows one only if needed. Each comma right
    // before the point divides by a thousand, so 12500000 becomes 12.5. Semicolons separate the
    // forms for positive, negative and zero. The width in `D2` leaves out the sign, and `X` shows
    // a negative int in its 32 bits. Text ignores a number pattern.
    for (const Case& c : {Case{"", 0.1 + 0.2, "0.3"},
                          {"", 0.15f * 100, "15"},
                          {"", 16777217.0, "16777217"},
                          {"", 12345678.0f, "12345678"},
                          {"R", 0.1f, "0.1"},
                          {"", -7, "-7"},
                          {"D2", 5, "05"},
                          {"D2", -5, "-05"},
                          {"D2", 123, "123"},
                          {"X", 255, "FF"},
                          {"x4", 255, "00ff"},
                          {"X", -1, "FFFFFFFF"},
                          {"n0", 1234567, "1,234,567"},
                          {"n0", 999.5, "1,000"},
                          {"n0", -0.4, "0"},
                          {"F1", 0.25, "0.3"},
                          {"F2", 2.675, "2.68"},
                          {"F2", 3, "3.00"},
                          {"F0", 0.5, "1"},
                          {"P", 0.1234, "12.34 %"},
                          {"P0", 0.5f, "50 %"},
                          {"0.#", 2.0, "2"},
                          {"0.#", 2.25f, "2.3"},
                          {"0.##", 0.005, "0.01"},
                          {"0", 0.49, "0"},
                          {"00", 7, "07"},
                          {"#00.00", 3.14159f, "03.14"},
                          {"#,##0.00", 1234.5, "1,234.50"},
                          {"0.0", 0.04, "0.0"},
                          {"#", 0, ""},
                          {"0%", 0.256f, "26%"},
                          {"0,,.0 'M'", 12500000, "12.5 M"},
                          {"+0;-0;none", 5, "+5"},
                          {"+0;(0);none", -5, "(5)"},
                          {"+0;-0;none", 0, "none"},
                          {"0.000000", 1e-7, "0.000000"},
                          {"", 1e-3f, "0.001"},
                          {"n2", std::numeric_limits<int64_t>::min(), "-9,223,372,036,854,775,808.00"},
                          {"", std::nan(""), "NaN"},
                          {"F1", -INFINITY, "-Infinity"},
                          {"D2", "text", "text"},
                          {"", true, "True"},
                          {"", TimeSpan::FromSeconds(90.5), "00:01:30.5000000"}})
        EXPECT_EQ(show(c.format, c.value), c.text) << c.format;
}

TEST(Text, FormatNeverFailsAndFormatAllTells)
{
    const std::array<Text::Argument, 2> arguments{1, 2};
    DateTime noon = *DateTime::From(2024, 3, 2, 12);
    EXPECT_EQ(Text::Format("{0} of {1:D2}, {0}{{x}}", "A", 7), "A of 07, A{x}");
    // The width after the comma counts characters, not bytes: `é` has two bytes but gets four
    // spaces to fill 5. A negative width puts the spaces behind the value.
    EXPECT_EQ(Text::Format("[{0,5}|{0,-4}|{1,6:F1}]", "é", 2.25), "[    é|é   |   2.3]");
    EXPECT_EQ(Text::Format("{0:HH:mm:ss.fff} {1}", noon, std::string("x")), "12:00:00.000 x");
    // With two arguments the highest index is 1, so `{2}` is as unusable as an open brace or a
    // huge width. One function returns such a pattern unchanged, the other reports the failure.
    for (const char* broken : {"{2}", "{", "}", "{0", "{x}", "{0,99999}", "{-1}", "a {0:D2 b", "{99999999999}"}) {
        EXPECT_EQ(Text::FormatWhatFits(broken, arguments), broken);
        EXPECT_FALSE(Text::FormatAll(broken, arguments)) << broken;
    }
    // One bad placeholder doesn't spoil the others: `{5}` stays as written and `{0}` is filled.
    EXPECT_EQ(Text::Format("{5} and {0}", 1), "{5} and 1");
    EXPECT_EQ(Text::FormatAll("{0}%", arguments), "1%");
}

TEST(Text, ReadsNumbersStrictly)
{
    // Space around the number is allowed, but not inside it.
    EXPECT_EQ(Text::ToInt(" +42\n"), 42);
    EXPECT_EQ(Text::ToFloat("1e-3"), 0.001f);
    for (const char* bad : {"", "4 2", "42x", "1.5", "99999999999", "+-1", "--1"})
        EXPECT_FALSE(Text::ToInt(bad)) << bad;
    // Words for infinity are refused, and so is 1e99, which no float can hold.
    for (const char* none : {"nan", "inf", "-Infinity", "1e99", "1.5.0"}) EXPECT_FALSE(Text::ToFloat(none)) << none;
    // `Exact` must write enough digits for the same float to come back, also near both ends of the
    // range.
    for (float value : {0.1f, 1.0f / 3.0f, 16777216.0f, 1e-38f, -3.4e38f})
        EXPECT_EQ(Text::ToFloat(Text::Exact(value)), value);
    EXPECT_EQ(Text::ToBool(" TRUE"), true);
    EXPECT_FALSE(Text::ToBool("1"));
}

TEST(Text, TakesApartAndPutsTogether)
{
    // The separator at the end is followed by one more, empty part.
    EXPECT_THAT(Text::Split("a,,b,", ","), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Text::Split("", ","), ElementsAre(""));
    EXPECT_THAT(Text::SplitWithoutEmpty("a,,b,", ","), ElementsAre("a", "b"));
    // `\r\n` is a single line break, and the break at the end doesn't start another line.
    EXPECT_THAT(Text::Lines("a\r\n\nb\n"), ElementsAre("a", "", "b"));
    // The inserted text contains the searched letter but isn't searched again, or this would never
    // end.
    EXPECT_EQ(Text::Replace("aaa", "a", "ba"), "bababa");
    EXPECT_EQ(Text::Replace("abc", "", "x"), "abc");
    EXPECT_EQ(Text::Trim("\t a b \n"), "a b");
    EXPECT_TRUE(Text::EqualsIgnoringCase("AbC", "aBc"));
    EXPECT_FALSE(Text::EqualsIgnoringCase("abc", "ab"));
}

TEST(Text, CountsCharactersOfEveryAlphabet)
{
    // These four characters take 1 + 2 + 3 + 4 = 10 bytes.
    EXPECT_EQ(Text::Length("añ漢😀"), 4u);
    EXPECT_EQ(Text::Substring("añ漢😀z", 1, 3), "ñ漢😀");
    EXPECT_EQ(Text::Substring("añ", 5), "");
    // `ß` has no single capital in this mapping, so it stays and the number of characters doesn't
    // change.
    EXPECT_EQ(Text::ToUpper("straße ñandú жук"), "STRAßE ÑANDÚ ЖУК");
    EXPECT_EQ(Text::FromCharacters(Text::ToCharacters("añ漢😀")), "añ漢😀");
    // In turn: a null in two bytes, a surrogate, a value above U+10FFFF, a sequence cut short, a
    // continuation byte alone, and a null in four bytes.
    for (const char* broken : {"\xC0\x80", "\xED\xA0\x80", "\xF5\x80\x80\x80", "\xE2\x82", "\x80", "\xF0\x80\x80\x80"})
        for (size_t before = 0; before < 20; ++before) {
            EXPECT_FALSE(Text::IsValidUtf8(std::string(before, 'a') + broken)) << before;
            EXPECT_TRUE(Text::IsValidUtf8(std::string(before, 'a') + "é" + std::string(20 - before, 'a'))) << before;
        }
    // Each byte of the broken sequence gives a replacement character, and the `z` after it
    // survives.
    EXPECT_EQ(Text::FromCharacters(Text::ToCharacters("a\xE2\x82z")), "a\uFFFD\uFFFDz");
    EXPECT_EQ(Text::ToUtf16("añ漢😀"), u"añ漢😀");
    // The loop also visits the zero that ends the literal, which is no letter; hence the
    // comparison with 0.
    for (char32_t letter : U"aZ7ñЖ漢٣") EXPECT_EQ(Text::IsLetterOrDigit(letter), letter != 0);
    for (char32_t other : U" _-.€😀") EXPECT_FALSE(Text::IsLetterOrDigit(other));

    // The byte order mark at the start selects the encoding and isn't part of the text.
    EXPECT_EQ(Text::FromFile("\xEF\xBB\xBFé"), "é");
    EXPECT_EQ(Text::FromFile(std::string_view("\xFF\xFEz\0\x3D\xD8\0\xDE", 8)), "z😀");
    // Here the high byte comes first. `D83D` is the first half of a pair without its second, so it
    // becomes U+FFFD.
    EXPECT_EQ(Text::FromFile(std::string_view("\xFE\xFF\0z\xD8\x3D", 6)), "z\uFFFD");
}

TEST(DateTime, KnowsTheCalendar)
{
    DateTime leapDay = *DateTime::From(2024, 2, 29, 23, 59, 59);
    DateTime next = leapDay + TimeSpan::FromSeconds(1);
    EXPECT_EQ(next.ToText(), "2024-03-01 00:00:00");
    EXPECT_EQ(next.DayOfWeek(), 5);
    // 31 + 29 + 1 = 61, as February has 29 days in 2024.
    EXPECT_EQ(next.DayOfYear(), 61);
    EXPECT_EQ(DateTime::FromUnixSeconds(86400).ToText("yyyy/M/d"), "1970/1/2");
    // Times before 1970 are rounded down: a millisecond earlier lies in second -1, not 0.
    EXPECT_EQ(DateTime::FromUnixMilliseconds(-1).UnixSeconds(), -1);
    EXPECT_EQ(DateTime().ToText(), "0001-01-01 00:00:00");
    // A moment beyond the calendar is held at its last year and doesn't overflow.
    EXPECT_EQ(DateTime::FromUnixMilliseconds(std::numeric_limits<int64_t>::max()).Year(), 9999);
    EXPECT_FALSE(DateTime::From(2023, 2, 29));
    EXPECT_FALSE(DateTime::From(2023, 13, 1));

    // The offset is in minutes: 330 is 5:30 hours. It changes what is shown but not the moment, so
    // both compare equal, though the text is already on the next day.
    DateTime there = leapDay.WithOffset(330);
    EXPECT_EQ(there, leapDay);
    EXPECT_EQ(there.ToText("yyyy-MM-ddTHH:mm:ss.fffzzz"), "2024-03-01T05:29:59.000+05:30");
    // The day begins at midnight of the shown offset, which is kept.
    EXPECT_EQ(there.Date().ToText("yyyy-MM-dd HH:mm K"), "2024-03-01 00:00 +05:30");
}

TEST(DateTime, ReadsWhatPatternsWrite)
{
    // The milliseconds prove that the fraction survives, so each pattern below has to contain it.
    DateTime moment = *DateTime::From(2024, 3, 2, 14, 5, 9) + TimeSpan::FromMilliseconds(7);
    for (const char* pattern : {"yyyy-MM-dd HH:mm:ss.fff zzz", "yyyyMMddHHmmssfff", "o",
                                "dddd, d MMMM yyyy h:m:s.fff tt", "dd MMM yy HH'h'mm\\m ss.FFFFFFF"}) {
        std::string text = moment.WithOffset(0).ToText(pattern);
        EXPECT_EQ(DateTime::Parse(text, pattern), moment) << text;
    }
    const char* header = "ddd, dd MMM yyyy HH':'mm':'ss 'GMT'";
    EXPECT_EQ(DateTime::Parse("Thu, 01 Jan 1970 00:00:01 GMT", header)->UnixMilliseconds(), 1000);
    // The weekday must agree with the date: 1 January 1970 was a Thursday, so `Fri` is refused.
    // Missing parts and hour 24 are refused too.
    for (const char* bad : {"Fri, 01 Jan 1970 00:00:01 GMT", "01 Jan 1970 00:00:01 GMT", "Thu, 01 Jan 1970 00:00:01",
                            "Thu, 01 Jan 1970 24:00:00 GMT", ""})
        EXPECT_FALSE(DateTime::Parse(bad, header)) << bad;
    // Without a zone the text is read as UTC, and 16:05 at +02:00 is the same moment as 14:05.
    for (const char* any : {"2024-03-02T14:05:09.007Z", "2024-03-02T16:05:09.007+02:00", " 2024-03-02 14:05:09.007 "})
        EXPECT_EQ(DateTime::Parse(any), moment) << any;
    // With slashes the month comes first.
    EXPECT_EQ(DateTime::Parse("3/2/2024")->ToText("yyyy-MM-dd"), "2024-03-02");
    EXPECT_FALSE(DateTime::Parse("soon"));
}

TEST(TimeSpan, ShowsPartsAndTotals)
{
    // 93784.5 = 86400 + 2 * 3600 + 3 * 60 + 4.5. The parts are whole numbers, so the half second
    // appears only in totals.
    TimeSpan span = TimeSpan::FromSeconds(93784.5);
    EXPECT_EQ(Text::Format("{0}d {1:D2}:{2:D2}:{3:D2}", span.Days(), span.Hours(), span.Minutes(), span.Seconds()),
              "1d 02:03:04");
    EXPECT_DOUBLE_EQ(span.TotalHours(), 93784.5 / 3600);
    // Days and fraction are written only if they aren't zero, and the sign stands before the
    // whole.
    for (const char* text : {"1.02:03:04.5000000", "00:00:01", "-00:30:00"})
        EXPECT_EQ(TimeSpan::Parse(text)->ToText(), text);
    // Two parts are hours and minutes, while a single number means days.
    EXPECT_EQ(TimeSpan::Parse("18:30"), TimeSpan::FromHours(18.5));
    EXPECT_EQ(TimeSpan::Parse("2"), TimeSpan::FromDays(2));
    // Hours end at 23 and minutes at 59, and a number of days beyond the range is refused, not
    // cut.
    for (const char* bad : {"", "24:00", "1:60", "1:2:3:4", "a", "1.2", "1.5:", "99999999999:1"})
        EXPECT_FALSE(TimeSpan::Parse(bad)) << bad;
    // Spans too large are held at the limit, so adding a day can't wrap round to a negative span.
    EXPECT_GT(TimeSpan::FromSeconds(1e300) + TimeSpan::FromDays(1), TimeSpan::FromDays(1e6));
}
