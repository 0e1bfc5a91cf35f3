/*
 * Feeds the CSV reader and the reader of term lines with short texts, mostly edge cases of quotes,
 * separators and line breaks.
 */
#include "services/remotedata/CSVFileReader.h"

#include <gmock/gmock.h>

using CSVFileReader::ReadCSV;
using Rows = std::vector<CSVFileReader::Row>;

TEST(CSVFileReader, QuotedFieldsHoldSeparatorsLineBreaksAndQuotes)
{
    EXPECT_EQ(ReadCSV("a,b\nc,,\n"), (Rows{{"a", "b"}, {"c", "", ""}}));
    // A separator at the very end of the text opens no further field, unlike the one before a line
    // break above.
    EXPECT_EQ(ReadCSV("a,b,"), (Rows{{"a", "b"}}));
    EXPECT_EQ(ReadCSV("\"a,b\nc\",\"say \"\"hi\"\"\"\nd"), (Rows{{"a,b\nc", "say \"hi\""}, {"d"}}));
    EXPECT_EQ(ReadCSV("a;b,c", ';'), (Rows{{"a", "b,c"}}));
    EXPECT_EQ(ReadCSV("\"\""), (Rows{{"\""}}));
    // A quote that is never closed stays in the field, along with all that follows it.
    EXPECT_EQ(ReadCSV("\"open,\n"), (Rows{{"\"open,\n"}}));
    EXPECT_EQ(ReadCSV(""), Rows());
    EXPECT_EQ(CSVFileReader::ReadMarkedText("a[*]b[ln]"), (Rows{{"a", "b"}, {""}}));
}

TEST(CSVFileReader, TermsLoseCommentsAndFurtherSlashes)
{
    auto term = CSVFileReader::TextAsset_ReadLine("[Text]Title\\Sub/Item = one<\\n>two // for <\\n>translators");
    ASSERT_TRUE(term);
    EXPECT_EQ(term->termType, "Text");
    EXPECT_EQ(term->key, "Title/SubItem");
    EXPECT_EQ(term->value, "one\r\ntwo");
    EXPECT_EQ(term->comment, "for \r\ntranslators");
    EXPECT_FALSE(CSVFileReader::TextAsset_ReadLine("// a = b"));
    // The later a wins, and lines without a key or a value are dropped.
    EXPECT_THAT(CSVFileReader::ReadTextAsset("a=1\rb=\r\na=2\n=3"), testing::ElementsAre(testing::Pair("a", "2")));
    EXPECT_EQ(CSVFileReader::EncodeString("a\r\nb\rc\nd"), "a<\\n>b<\\n>c<\\n>d");
}
