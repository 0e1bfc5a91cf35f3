/*
 * Checks how labels measure, wrap, shrink and draw their text, how marks in the text are read, and
 * how a row of captions agrees on one font size. Most tests make a label under the UI root, set
 * its text and ask for its printed size at once, without a frame in between. Widths are mostly
 * compared with those of other labels, so that few numbers depend on the font. Links are found
 * through world positions, which also reveals the order in which right-to-left text is laid out.
 */
#include "engine/ui/widgets/Label.h"

#include "engine/render/Canvas.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/text/Markup.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

static Label& MakeLabel(int width, int height, int fontSize = 40)
{
    Label& label = SceneObject::Create("Label", &UiRoot::Get().Object()).Add<Label>();
    label.SetSize(width, height);
    label.SetFontSize(fontSize);
    return label;
}

// Measures text by printing it on a label that may grow in both directions, so neither wrapping
// nor shrinking falsifies the result. Each call leaves one more label under the UI root.
static float WidthOf(std::string_view text, int fontSize = 40)
{
    Label& label = MakeLabel(0, 0, fontSize);
    label.SetOverflow(Overflow::Grow);
    label.SetText(text);
    return label.PrintedSize().x;
}

TEST(Label, PrintsTheSameSizesOnEveryMachine)
{
    Label& label = MakeLabel(0, 0, 100);
    label.SetOverflow(Overflow::Grow);
    label.SetText("Ready?");
    EXPECT_NEAR(label.PrintedSize().x, 250.52f, 0.1f);
    EXPECT_EQ(label.PrintedSize().y, 100.0f);
    label.SetFontName("title");
    // The new font must count at once, though the text isn't set again.
    EXPECT_NEAR(label.PrintedSize().x, 239.82f, 0.1f);
    label.SetText("0:11");
    Vec2 size = label.PrintedSize();
    label.SetText("0:48");
    // Holds only if the digits 1, 4 and 8 are equally wide in this font.
    EXPECT_EQ(label.PrintedSize(), size) << "clocks must not tremble";
}

TEST(Label, FitsItsTextAsToldToDo)
{
    const char* sentence = "The champion defends the belt tonight";
    struct Case
    {
        const char* name;
        const char* text;
        Overflow overflow;
        int width, height, maxLines;
        int lines;
        float fontSize;
    };
    // A limit of 0 lines means no limit. A line is as high as the font size, so at size 40 a
    // height of 80 holds two lines and a height of 40 holds one. The champion sentence needs more
    // than 400 units at size 40, and therefore wraps in the second case and shrinks to 29 in the
    // third.
    const Case cases[] = {
        {"fits as it is", "Belt", Overflow::Shrink, 400, 40, 0, 1, 40},
        {"wraps while there is height", sentence, Overflow::Shrink, 400, 80, 0, 2, 40},
        {"then shrinks", sentence, Overflow::Shrink, 400, 40, 0, 1, 29},
        {"shrinks rather than use a second line", sentence, Overflow::Shrink, 400, 400, 1, 1, 29},
        {"shrinks to a low box", "Belt", Overflow::Shrink, 400, 22, 0, 1, 22},
        {"shrinks rather than split a word", "Championship", Overflow::Shrink, 150, 400, 0, 1, 30},
        {"leaves out lines that don't fit", sentence, Overflow::Clamp, 250, 80, 0, 2, 40},
        {"leaves out letters of a single line", sentence, Overflow::Clamp, 250, 80, 1, 1, 40},
        {"splits a word that is wider than the label", "Championship", Overflow::GrowHeight, 120, 0, 0, 2, 40},
        {"grows with its line breaks", "One\nTwo\n\nFour", Overflow::Grow, 0, 0, 0, 4, 40},
        {"grows to a limit of lines", "One\nTwo\n\nFour", Overflow::GrowHeight, 300, 0, 2, 2, 40},
        {"shows nothing", "", Overflow::Shrink, 400, 40, 0, 0, 40},
    };
    for (const Case& given : cases) {
        SCOPED_TRACE(given.name);
        Label& label = MakeLabel(given.width, given.height);
        label.SetOverflow(given.overflow);
        label.SetMaxLines(given.maxLines);
        label.SetText(given.text);
        EXPECT_EQ(label.LineCount(), given.lines);
        EXPECT_EQ(label.PrintedFontSize(), given.fontSize);
        // This also covers the empty text, which has 0 lines and a height of 0 but keeps its font
        // size of 40.
        EXPECT_EQ(label.PrintedSize().y, static_cast<float>(given.lines) * given.fontSize);
        // Labels that grow sideways are given a width of 0 and have no limit to check. The 0.01
        // allows for rounding.
        if (given.width > 0) EXPECT_LE(label.PrintedSize().x, static_cast<float>(given.width) + 0.01f);
    }
    Label& wall = MakeLabel(700, 800, 340);
    wall.SetText("Championship");
    // Two lines of 340 would fit into the height of 800, so a single line shows that the word was
    // made smaller and not split.
    EXPECT_EQ(wall.LineCount(), 1) << "huge letters can shrink further";
}

TEST(Label, LeavesNoSingleWordOnTheLastOfAFewCentredLines)
{
    const std::string sentence = "Everything is saved. The crowd will wait for you.";
    const float whole = WidthOf(sentence);
    // A tenth too narrow for the whole sentence, which must wrap. The height has room for five
    // lines of 40, so nothing has to shrink.
    Label& label = MakeLabel(static_cast<int>(whole * 0.9f), 200);
    label.SetText(sentence);
    EXPECT_EQ(label.LineCount(), 2);
    // Filling the first line would make it up to 0.9 of the whole and leave a short rest. A widest
    // line below 0.6 shows that the words are shared out evenly.
    EXPECT_LT(label.PrintedSize().x, whole * 0.6f);
    label.SetAlign(TextAlign::Left);
    EXPECT_GT(label.PrintedSize().x, whole * 0.8f) << "lines that begin at the left fill their room";
}

TEST(Label, HasItsNewSizeAtOnceWhenItGrows)
{
    Label& label = MakeLabel(10, 10);
    label.SetOverflow(Overflow::Grow);
    label.SetText("12,500");
    int before = label.Width();
    // The width is a whole number, rounded up so that the text fits. Taking off 0.01 keeps a width
    // that is a hair above a whole number from gaining a unit.
    EXPECT_EQ(before, static_cast<int>(std::ceil(WidthOf("12,500") - 0.01f)));
    EXPECT_EQ(label.Height(), 40);
    label.SetText("112,500");
    EXPECT_GT(label.Width(), before);

    label.SetOverflow(Overflow::GrowHeight);
    label.SetSize(before / 2, 10);
    label.SetText("1 1 1 1 1 1");
    EXPECT_EQ(label.Width(), before / 2);
    // The given width stays, while the given height of 10 gives way to that of the lines.
    EXPECT_EQ(label.Height(), 40 * label.LineCount());
    EXPECT_GT(label.LineCount(), 1);
}

TEST(Label, HugeLettersAreStillDrawn)
{
    Label& label = MakeLabel(0, 0, 900);
    label.SetOverflow(Overflow::Grow);
    label.SetText("[u]KO[/u]");
    label.SetEffect(TextEffect::Outline);
    // Makes the letters 900 * 6 = 5400 units high in the world.
    label.Object().SetLocalScale(Vec3(6.0f));
    DrawList::Update(true);
    ASSERT_EQ(Canvas::Batches().size(), 1u);
    // Two letters and the underline are three quads, the outline adds one to each, and a quad has
    // four vertices: 6 * 4 = 24.
    EXPECT_EQ(Canvas::Batches()[0].vertices.size(), 6u * 4u) << "two letters and a line, each with its outline";
}

TEST(Label, SpacingCountsBetweenLettersAndLines)
{
    Label& label = MakeLabel(0, 0);
    label.SetOverflow(Overflow::Grow);
    label.SetText("AB\nAB\nAB");
    Vec2 tight = label.PrintedSize();
    label.SetSpacing({5.0f, 7.0f});
    // Two letters have one gap between them and three lines have two, so the size grows by 5 and
    // by 2 * 7 = 14. Nothing is added after the last letter or line.
    EXPECT_EQ(label.PrintedSize(), tight + Vec2(5.0f, 14.0f));
}

TEST(Label, FindsTheLinkUnderAPoint)
{
    Label& label = MakeLabel(1000, 80);
    label.SetPivot(Pivot::TopLeft);
    // Away from the origin, so that mistaking world positions for local ones would show.
    label.Object().SetLocalPosition({-300.0f, 200.0f, 0.0f});
    label.SetText("Read the [url=https://a/terms][u]terms[/u][/url] and\nthe [url=b]rules[/url]");
    float before = WidthOf("Read the "), link = WidthOf("terms");
    // Takes a point in the label's own units. With the pivot at the top left, y runs downwards
    // from 0: the first line covers 0 to -40 with its middle at -20, and the second has its middle
    // at -60.
    auto at = [&](float x, float y) { return label.LinkAt(label.Object().ToWorld({x, y, 0.0f})); };
    EXPECT_EQ(at(before + 2.0f, -20.0f), "https://a/terms");
    EXPECT_EQ(at(before + link - 2.0f, -20.0f), "https://a/terms");
    EXPECT_EQ(at(before - 2.0f, -20.0f), "");
    EXPECT_EQ(at(before + link + 2.0f, -20.0f), "");
    EXPECT_EQ(at(WidthOf("the ") + 2.0f, -60.0f), "b");
    EXPECT_EQ(at(before + 2.0f, 20.0f), "");
    EXPECT_EQ(at(before + 2.0f, -100.0f), "");
}

TEST(Label, JoinsAndOrdersRightToLeftLetters)
{
    // Joined letters are narrower than the same ones standing alone.
    EXPECT_LT(WidthOf("\u0628\u0628\u0628"), WidthOf("\u0628\u200C\u0628\u200C\u0628") - 1.0f);

    EXPECT_EQ(WidthOf("\u200FTitan"), WidthOf("Titan")) << "direction marks take no room";

    Label& label = MakeLabel(1000, 40);
    label.SetPivot(Pivot::Left);
    // The line runs from right to left, so its last word lies at the left end and the Latin link
    // follows to the right of it.
    label.SetText("\u0645\u0631\u062d\u0628\u0627 [url=x]ABC[/url] \u0628\u0643\u0645");
    float left = WidthOf("\u0628\u0643\u0645 "); // width of the part that is read last, which is on the left
    EXPECT_EQ(label.LinkAt(label.Object().ToWorld({left + 3.0f, 0.0f, 0.0f})), "x");
    EXPECT_EQ(label.LinkAt(label.Object().ToWorld({left - 3.0f, 0.0f, 0.0f})), "");

    // A number after the Arabic word stands at the left end of the line but is itself read from
    // left to right, so its sign or first digit is the leftmost. In the range 1-2 the two numbers
    // change places, and the 1 is no longer at the left.
    for (const char* number : {"[url=x]+[/url]25%", "[url=x]\u2212[/url]5", "[url=x]2[/url]5%", "[url=x]1[/url]-2"}) {
        label.SetText(std::string("\u0645\u0631\u062d\u0628\u0627 ") + number);
        const bool isFirst = label.LinkAt(label.Object().ToWorld({3.0f, 0.0f, 0.0f})) == "x";
        EXPECT_EQ(isFirst, std::string_view(number) != "[url=x]1[/url]-2") << number << ": only ranges turn round";
    }

    // Unlike ranges, fractions keep their order, with or without spaces around the slash.
    for (const char* fraction : {"[url=x]3[/url]/5", "[url=x]3[/url] / 5", "[url=x]7[/url]00 / 1,500"}) {
        label.SetText("\u0645\u0631\u062d\u0628\u0627 " + std::string(fraction));
        EXPECT_EQ(label.LinkAt(label.Object().ToWorld({3.0f, 0.0f, 0.0f})), "x") << fraction;
    }

    Label& lines = MakeLabel(1000, 80);
    lines.SetPivot(Pivot::TopLeft);
    lines.SetText("\u0645\u0631\u062d\u0628\u0627 \u0628\u0643\u0645\n[url=x]\u0628\u0643[/url]");
    const float right = lines.PrintedSize().x;
    // The second line is shorter and must end at the right edge of the first, which leaves its
    // left end empty.
    EXPECT_EQ(lines.LinkAt(lines.Object().ToWorld({right - 3.0f, -60.0f, 0.0f})), "x")
        << "lines begin below each other";
    EXPECT_EQ(lines.LinkAt(lines.Object().ToWorld({3.0f, -60.0f, 0.0f})), "");
}

TEST(Markup, ReadsMarksAndLeavesOtherBrackets)
{
    // Two opening brackets stand for one. Thus the third last-but-one kind of text, with three
    // brackets before a colour, gives one bracket, then a colour mark that vanishes, then the x.
    // Brackets around anything that is no mark stay, such as five digits where a colour has six or
    // eight.
    const std::pair<const char*, const char*> cases[] = {
        {"[FF0000]red[-] plain", "red plain"},
        {"[ff000080]half[-][-]", "half"},
        {"[b]b[/b][i]i[/i][u]u[/u][s]s[/s]", "bius"},
        {"[url=x y]link[/url]", "link"},
        {"[CPU] [1] [] [12345] [x] [/b", "[CPU] [1] [] [12345] [x] [/b"},
        {"[[b]", "[b]"},
        {"[[[FF0000]x", "[x"},
        {"\u00c9\U0001F600", "\u00c9\U0001F600"},
    };
    for (auto [text, plain] : cases) EXPECT_EQ(Markup::Strip(text), plain);
    // Escaping and then stripping must give back exactly what was typed, even a lone bracket.
    for (const char* typed : {"[FF0000]x", "[[", "a[b]c]", "["}) EXPECT_EQ(Markup::Strip(Markup::Escape(typed)), typed);
}

TEST(Markup, ColoursEndWhereTheyBegan)
{
    StyledText text;
    Markup::Parse("a[FF0000]b[00FF00]c[-]d[-]e\xFF", true, text);
    auto colorOf = [&](size_t i) {
        const TextStyle& style = text.styles[text.styleOf[i]];
        return style.hasColor ? style.color.ToHex() : "own";
    };
    ASSERT_EQ(text.characters.size(), 6u);
    // Each closing mark returns to the colour before it: green ends in red, and red ends in the
    // label's own colour.
    EXPECT_THAT((std::vector{colorOf(0), colorOf(1), colorOf(2), colorOf(3), colorOf(4)}),
                testing::ElementsAre("own", "FF0000", "00FF00", "FF0000", "own"));
    // A byte that is no valid UTF-8 becomes one replacement character and isn't dropped.
    EXPECT_EQ(text.characters[5], U'\xFFFD');
}

TEST(Markup, TextAppearsLetterByLetterWithoutHalfMarks)
{
    std::string_view text = "[b]H\u00c9[/b] [[x[-]";
    std::vector<std::string> shown;
    // Positions count bytes, so É takes two of them in one step. The closing mark behind the x
    // must be passed together with it, or the loop would go round once more and show the same text
    // twice.
    for (size_t at = Markup::SkipMarks(text, 0); at < text.size();) {
        at = Markup::NextCharacter(text, at);
        shown.push_back(Markup::Strip(text.substr(0, at)));
    }
    EXPECT_THAT(shown, testing::ElementsAre("H", "H\u00c9", "H\u00c9 ", "H\u00c9 [", "H\u00c9 [x"));
}

TEST(SameFontSize, TheLongestCaptionDecidesForItsRow)
{
    TestLayouts layouts;
    layouts.Write("Row", "<screen><SameFontSize/><button text='Yes'/><button text='Vielleicht ein andermal wieder'/>"
                         "<button text='No'/></screen>");
    SceneObject& row = *Templates::Make("Row", UiRoot::Get().Object());
    auto sizes = [&] {
        UiPlayer::RunFrames(3);
        std::vector<float> printed;
        for (Label* label : row.GetAllInChildren<Label>()) printed.push_back(label->PrintedFontSize());
        return printed;
    };
    std::vector<float> shrunk = sizes();
    EXPECT_LT(shrunk[1], 35.0f);
    // The second caption is the long one. It alone needs to shrink, and the others take over its
    // size.
    EXPECT_THAT(shrunk, testing::Each(shrunk[1]));
    row.GetAllInChildren<Label>()[1]->SetText("Later");
    // With a short text in its place the whole row must go back up to 40.
    EXPECT_THAT(sizes(), testing::Each(40.0f));
}
