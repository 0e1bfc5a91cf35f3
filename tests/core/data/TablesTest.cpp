/*
 * Checks the tables behind the game's data: matrices of texts found by row and column titles,
 * containers whose rows become records, sorted dictionaries, and the text form of tables that
 * people edit. Tables start from packaged JSON and may then be replaced by a delivered file or by
 * cells saved earlier, and in both cases damaged data must leave the packaged values standing.
 * Cells are texts, so many checks are about how they turn into numbers, enum values or references
 * to rows of other tables. Loaded containers are shared as long as someone holds them, which is
 * why some tests keep or release them on purpose.
 */
#include "core/data/CoreData.h"
#include "core/data/MatrixContainer.h"
#include "core/data/ModelContainer.h"
#include "core/data/ModelWrapper.h"
#include "core/data/SerializableDictionary.h"
#include "core/data/iSOResource.h"
#include "core/helpers/StringIdentifier.h"
#include "core/helpers/Utility.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Storage.h"
#include "game/GameManager.h"
#include "support/DataFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static Matrix Weights()
{
    Matrix matrix;
    matrix.columns = {"JAB", "KICK"};
    matrix.AddRow("Close", {"1", "2"});
    // One cell for two columns: the missing one is filled up with "0", which makes 2 * 2 = 4
    // cells.
    matrix.AddRow("Far", {"3"});
    return matrix;
}

TEST(Matrix, FindsCellsByTheirTitles)
{
    Matrix matrix = Weights();
    EXPECT_EQ(matrix.Count(), 4);
    EXPECT_EQ(matrix.Get("Close", "KICK"), "2");
    EXPECT_EQ(matrix.Get("Far", "KICK"), "0");
    // Titles of a matrix are compared with their case, and an unknown title gives an empty text
    // rather than "0".
    EXPECT_EQ(matrix.Get("far", "KICK"), "");
    matrix.Set("Far", "JAB", 2.5f);
    // An unknown column isn't added, so this changes nothing.
    matrix.Set("Far", "THROW", 9);
    EXPECT_THAT(matrix.GetRow("Far"), ElementsAre("2.5", "0"));
    // The valid columns are 0 and 1, so this is one past the end.
    EXPECT_TRUE(matrix.GetObject(1, 2).IsNull());
    EXPECT_TRUE(matrix.GetObject(-1, 0).IsNull());
}

TEST(Matrix, GrowsFromAnotherAndKeepsItsFirstRowAndColumn)
{
    Matrix source = Weights(), matrix;
    matrix.columns = {"KICK", "THROW"};
    // Cells are matched by column title, not by place: KICK is second in the source and first
    // here, and THROW, which the source lacks, becomes "0".
    matrix.AddRows(source, [](const std::string& title) { return title != "Far"; });
    // The source has no row of this title, so none is added.
    matrix.AddRow("Gone", source);
    matrix.AddRow("New", std::vector<std::string>{});
    EXPECT_THAT(matrix.rows, ElementsAre("Close", "New"));
    EXPECT_THAT(matrix.GetRow("Close"), ElementsAre("2", "0"));

    matrix.AddColumns(source);
    // Columns are appended even where the title exists already, so KICK is there twice.
    EXPECT_THAT(matrix.columns, ElementsAre("KICK", "THROW", "JAB", "KICK"));
    EXPECT_THAT(matrix.GetColumn("JAB"), ElementsAre("1", "0"));

    // The title leads to the first KICK, and the first column is never deleted, so both of them
    // stay. The same goes for the row "Close" below. What remains is KICK, JAB, KICK with "2",
    // "1", "2".
    matrix.DeleteColumn("KICK");
    matrix.DeleteColumn("THROW");
    matrix.DeleteRow("Close");
    matrix.DeleteRow("New");
    EXPECT_THAT(matrix.rows, ElementsAre("Close"));
    EXPECT_THAT(matrix.GetRow("Close"), ElementsAre("2", "1", "2"));
}

TEST(Matrix, ColoursAndDirectionsComeBackFromTheirCells)
{
    Matrix matrix("Engine.Vector3");
    matrix.columns = {"a"};
    matrix.AddRow("r", {"1 2 3"});
    // A vector is kept in its cell as three numbers with spaces between them, and comes back as
    // the same JSON value.
    matrix.SetObject(ToJson(Vec3(4.0f, 5.0f, 6.0f)), 0, 0);
    EXPECT_EQ(matrix.Get("r", "a"), "4 5 6");
    EXPECT_TRUE(matrix.GetObject(0, 0) == ReferenceValue(ToJson(Vec3(4.0f, 5.0f, 6.0f))));
}

TEST(MatrixContainer, ARemoteTableReplacesThePackagedOneOnlyWhenItCanBeRead)
{
    DataFiles files;
    RegisterCoreData();
    files.Package("04_AI_Configs/Weighted_Matrices/Easy.json",
                  R"({"title":"packaged","columns":["JAB","KICK"],"rows":["Close","Far"],"cells":[{"cells":["1"]}]})");
    auto matrix = Resources::Load<MatrixContainer>("04_AI_Configs/Weighted_Matrices/Easy");
    ASSERT_TRUE(matrix);
    EXPECT_EQ(matrix->Get("Far", "KICK"), "0"); // the row is too short, so it was filled up

    matrix->Load(); // does nothing, since no file was downloaded
    // The second text has a sound title before the cells that don't fit. The title must still be
    // "packaged" afterwards, since a table is taken as a whole or not at all.
    for (const char* broken : {"{", R"({"title":"x","rows":["Near"],"cells":[{"cells":7}]})", R"({"rows":3})"}) {
        files.Deliver("AI_Configs/Weighted_Matrices/Easy.txt", broken);
        matrix->Load();
        EXPECT_EQ(matrix->title, "packaged") << broken;
        EXPECT_EQ(matrix->Get("Close", "JAB"), "1") << broken;
    }

    // Title and columns aren't named here, so they stay as packaged, and the one cell is filled up
    // to two columns.
    files.Deliver("AI_Configs/Weighted_Matrices/Easy.txt",
                  R"({"rows":["Near"],"cells":[{"cells":["8"],"objectCells":[],"referenceIndex":[]}]})");
    matrix->Load();
    EXPECT_EQ(matrix->title, "packaged");
    EXPECT_EQ(matrix->Get("Near", "JAB"), "8");
    EXPECT_EQ(matrix->Get("Near", "KICK"), "0");
    EXPECT_EQ(matrix->Name(), "Easy");
}

namespace {

struct Pin
{
    std::string name = "none";
    int strength = 1;
    AdditionType kind = AdditionType::manual;
    void Describe(Fields& f) { MEMBERS(f, name, strength, kind); }
};
struct Move
{
    std::string title;
    Pin pin;
    std::vector<Pin> pins;
    void Describe(Fields& f) { MEMBERS(f, title, pin, pins); }
};

}

class TableFiles : public DataFiles
{
public:
    // For a column of type "Engine.Object", objectCells names the table and referenceIndex the
    // row. In Moves the pin has "Pins" and 1, which is the row "b" with strength 5. The pins go
    // through PinView, which shows just that row as its row 0, so the list has one entry. The
    // title has a reference too, but its column has no such type, so the cell "Suplex" counts.
    TableFiles()
    {
        RegisterCoreData();
        Package("Pins.json", R"({"className":"Pin","columns":[{"title":"key","typeString":"System.String"},
            {"title":"name","typeString":"System.String"},{"title":"strength","typeString":"System.Int32"},
            {"title":"kind","typeString":"System.String"},{"title":"unused"}],
            "rows":[{"cells":["a","Cradle","3","column","x"]},{"cells":["b","","5","1","x"]}]})");
        Package("Moves.json", R"({"columns":[{"title":"title"},{"title":"pin","typeString":"Engine.Object"},
            {"title":"pins","typeString":"Engine.Object"}],
            "rows":[{"cells":["Suplex"],"objectCells":["Pins","Pins","PinView"],"referenceIndex":[0,1,0]}]})");
        Package("PinView.json", R"({"sharedContainer":"Pins","sharedRows":[1]})");
    }
};

TEST(iSOResource, RowsBecomeRecordsByTheTitlesOfTheirColumns)
{
    TableFiles files;
    auto pins = iSOResource().GetObject<std::vector<Pin>>("Pins.asset");
    ASSERT_TRUE(pins && pins->size() == 2);
    EXPECT_EQ(pins->at(0).name, "Cradle");
    EXPECT_EQ(pins->at(0).strength, 3);
    // An enum cell may hold the name, as here, or the number, as the "1" of the next row.
    EXPECT_EQ(pins->at(0).kind, AdditionType::column);
    EXPECT_EQ(pins->at(1).name, "none"); // an empty cell doesn't change the member
    EXPECT_EQ(pins->at(1).kind, AdditionType::attribute);

    // The first row is too short to have a key and makes no entry of its own, while an empty key
    // is a key like any other.
    files.Package("Short.json", R"({"columns":[{"title":"name"},{"title":"key"}],
        "rows":[{"cells":["no key"]},{"cells":["empty key",""]},{"cells":["a","x"]}]})");
    auto keyed = iSOResource().GetObject<std::map<std::string, Pin>>("Short");
    ASSERT_TRUE(keyed);
    EXPECT_EQ(keyed->size(), 2u);
    EXPECT_EQ(keyed->at("").name, "empty key");

    auto byKey = iSOResource().GetObject<std::map<std::string, Pin>>("Pins");
    ASSERT_TRUE(byKey);
    EXPECT_EQ(byKey->at("b").strength, 5);

    auto move = iSOResource().GetObject<Move>("Moves");
    ASSERT_TRUE(move);
    EXPECT_EQ(move->title, "Suplex");
    EXPECT_EQ(move->pin.strength, 5);
    ASSERT_EQ(move->pins.size(), 1u);
    EXPECT_EQ(move->pins[0].strength, 5);
    EXPECT_FALSE(iSOResource().GetObject<Move>("None"));

    // A record with fewer members than the table has columns: title and pins are passed over.
    struct Fighter : Described
    {
        Pin pin;
        void Describe(Fields& f) override { MEMBERS(f, pin); }
    } fighter;
    ASSERT_TRUE(iSOResource().GetObject("Moves", MemberPlace::Of(fighter)));
    EXPECT_EQ(fighter.pin.strength, 5);
}

TEST(iSOResource, WhatIsWrittenReadsBackTheSame)
{
    TableFiles files;
    // Keeps the table loaded from the write to the read.
    auto held = Resources::Load<ModelContainer>("Moves");
    Move move = *iSOResource().GetObject<Move>("Moves");
    move.title = "Slam";
    move.pin.strength = 8;
    move.pins.clear();
    ASSERT_TRUE(iSOResource().SetObject(MemberPlace::Of(move), "Moves"));
    Move again = *iSOResource().GetObject<Move>("Moves");
    EXPECT_EQ(again.title, "Slam");
    EXPECT_EQ(again.pin.strength, 8);
}

TEST(Utility, LoadsCopiesOfPackagedDataWhereTheGameWantsThem)
{
    TableFiles files;
    auto packaged = Resources::Load<ModelContainer>("Pins");
    // Without m_InstantiateSO everyone gets the packaged object itself. With it each gets a copy
    // of the same name, and changes to the copy don't reach the original.
    EXPECT_EQ(Utility::LoadAsset(packaged), packaged);
    GameManager::m_InstantiateSO = true;
    auto copy = Utility::LoadAsset(packaged);
    copy->SetObject(8, 0, "strength");
    EXPECT_EQ(copy->Name(), "Pins");
    EXPECT_EQ(packaged->GetObject(0, "strength").Text(), "3");
}

TEST(ModelContainer, AViewShowsRowsOfAnotherTableAndCannotBeWrittenTo)
{
    TableFiles files;
    auto view = Resources::Load<ModelContainer>("PinView");
    ASSERT_TRUE(view);
    EXPECT_EQ(view->Count(), 1);
    EXPECT_TRUE(view->Any());
    // Row 0 of the view is row 1 of Pins. Unlike in a matrix, the case of the column title doesn't
    // matter.
    EXPECT_EQ(view->GetObject(0, "STRENGTH").Text(), "5");
    // Pins has a row 1, but the view ends after its row 0.
    EXPECT_TRUE(view->GetObject(1, "strength").IsNull());
    view->SetObject(9, 0, "strength");
    EXPECT_EQ(view->GetObject(0, "strength").Text(), "5");
    // The view keeps no cells of its own, so a change in the shared table shows in it at once.
    view->sharedContainer->SetObject(9, 1, "strength");
    EXPECT_EQ(view->GetObject(0, "strength").Text(), "9");
    // The rows are given out only as the type that className names; for another type the
    // collection is empty.
    EXPECT_EQ(view->sharedContainer->GetCollection<Move>().size(), 0u);
    view->sharedContainer->className = TypeName(typeid(Pin));
    EXPECT_EQ(view->sharedContainer->GetCollection<Pin>().at(0).name, "Cradle");
}

TEST(ModelContainer, CellsThatMayChangeAreKeptBetweenRuns)
{
    TableFiles files;
    // The outer braces are left out so that a second table can add a member that makes it
    // unreadable. Both tables save to the same notes.txt.
    const std::string packaged = R"("path":"notes.txt","syncProtocol":{"typeName":"iDocument"},
        "columns":[{"title":"text"}],"rows":[{"cells":["first"]},{"cells":["second"]}])";
    files.Package("Notes.json", "{" + packaged + "}");
    files.Package("Refused.json", "{" + packaged + R"(,"renderCommon":"perhaps"})");
    {
        auto notes = Resources::Load<ModelContainer>("Notes");
        ASSERT_TRUE(notes);
        notes->SetObject("changed", 1, "text");
    }
    // This failed load must not write its packaged cells to notes.txt, or "changed" would be lost.
    EXPECT_FALSE(Resources::Load<ModelContainer>("Refused")); // can't be loaded, since "perhaps" is no valid value
    auto notes = Resources::Load<ModelContainer>("Notes");
    EXPECT_EQ(notes->GetObject(0, "text").Text(), "first");
    EXPECT_EQ(notes->GetObject(1, "text").Text(), "changed");
    // Released before the file is damaged, so that the next load reads the file again. Since it
    // can't be read, the packaged "second" returns.
    notes.reset();

    ASSERT_TRUE(Storage::Write("notes.txt", "damaged"));
    EXPECT_EQ(Resources::Load<ModelContainer>("Notes")->GetObject(1, "text").Text(), "second");
}

TEST(SerializableDictionary, KeepsItsEntriesInTheOrderOfTheirKeys)
{
    SerializableDictionary<int, std::string> stories(std::map<int, std::string>{{5, "five"}, {1, "one"}});
    EXPECT_TRUE(stories.Add(3, "three"));
    // Add refuses a key that exists and keeps its value; Set replaces the value or inserts a new
    // entry in its sorted place.
    EXPECT_FALSE(stories.Add(3, "other"));
    stories.Set(1, "first");
    stories.Set(0, "zero");
    EXPECT_THAT(stories.Keys(), ElementsAre(0, 1, 3, 5));
    EXPECT_THAT(stories.Values(), ElementsAre("zero", "first", "three", "five"));
    EXPECT_EQ(stories.At(3), "three");
    EXPECT_EQ(stories.Find(4), nullptr);
    EXPECT_THROW(stories.At(4), std::out_of_range);

    // Removing an entry while going over the dictionary is reported by an exception. The first
    // removal has happened by then, which is why the key 0 is missing below.
    auto removeOnTheWay = [&] {
        for (const auto& [key, value] : stories) stories.Remove(key);
    };
    EXPECT_THROW(removeOnTheWay(), std::logic_error);

    SerializableDictionary<int, std::string> again;
    ASSERT_TRUE(FromJson(ToJson(stories), again));
    EXPECT_THAT(again.Keys(), ElementsAre(1, 3, 5));
    EXPECT_EQ(again.At(5), "five");
    // This loop goes over the list of keys instead of the dictionary itself, so removing is
    // allowed.
    for (int key : again.Keys()) EXPECT_TRUE(again.Remove(key));
}

TEST(ModelWrapper, ATableComesBackFromTheTextThatPeopleEdit)
{
    TableFiles files;
    files.Package("Cards.json", R"({"columns":[{"title":"name"},{"title":"kind","typeString":"Enum:AdditionType"},
        {"title":"pin","typeString":"Engine.Object"}],"rows":[{"cells":["Slam","2","0"],"objectCells":["","","Pins"],
        "referenceIndex":[0,0,0]},{"cells":["Jab","7","0"]}]})");
    // Returns null for an enumeration that it doesn't know.
    auto namesOf = [](std::string_view enumeration) {
        return enumeration == "AdditionType" ? &NamesOf(AdditionType()) : nullptr;
    };
    auto cards = Resources::Load<ModelContainer>("Cards");
    ASSERT_TRUE(cards);
    ModelWrapper text(cards->columns, cards->rows);
    // Numbers become names, and the type moves into the title, so that the text alone is enough to
    // read the table back. The "2" becomes "column", while "7" has no name and becomes empty.
    text.ReplaceWithEnumNames(namesOf);
    // A reference to row 0 of Pins becomes "a:Pins.key": the value "a" in the column "key" of that
    // table. A cell without a reference stays "0".
    text.ReplaceWithLinkNames();
    EXPECT_EQ(text.columns[1].title, "kind:Enum.AdditionType");
    EXPECT_THAT(text.rows[0].cells, ElementsAre("Slam", "column", "a:Pins.key"));
    EXPECT_THAT(text.rows[1].cells, ElementsAre("Jab", "", "0"));

    ModelContainer edited;
    edited.columns = {{.title = "cost"}};
    edited.rows = {Row(std::vector<std::string>{"5"})};
    // Adds the columns of the text to a table that has others already, and returns the titles
    // whose references are still open. The edited table has one row, so the second gets "0" for
    // the cost. An empty enum cell becomes "-1", not the "7" that it once was.
    EXPECT_THAT(text.Refine(edited, namesOf), ElementsAre("pin:Ref"));
    EXPECT_THAT(edited.columnsName(), ElementsAre("cost", "name", "kind", "pin"));
    EXPECT_EQ(edited.columns[2].typeString, "Enum:AdditionType");
    EXPECT_THAT(edited.rows[0].cells, ElementsAre("5", "Slam", "2", "a:Pins.key"));
    EXPECT_THAT(edited.rows[1].cells, ElementsAre("0", "Jab", "-1", "0"));

    ModelContainer flat;
    flat.columns = text.columns;
    flat.rows = text.rows;
    EXPECT_THAT(ModelWrapper::GetListColumns(flat), ElementsAre("kind:Enum.AdditionType", "pin:Ref"));
    // Works on the table in place: the types go from the titles back into typeString, and the name
    // "column" turns into "2" again. Afterwards no title is left that carries a type.
    ModelWrapper::RefineColumnsType(flat, namesOf);
    EXPECT_TRUE(ModelWrapper::GetListColumns(flat).empty());
    EXPECT_EQ(flat.columns[2].typeString, objectTypeName);
    EXPECT_EQ(flat.rows[0].cells[1], "2");
}

TEST(MatrixContainer, ARemoteTableOfAFewTitlesCantAskForMillionsOfCells)
{
    DataFiles files;
    Json titles = Json::List(), table;
    // Empty titles make a small text that asks for a huge table: 10,000 rows by 10,000 columns
    // would be 100 million cells.
    for (int i = 0; i < 10'000; ++i) titles.Add("");
    MatrixContainer weights;
    weights.columns = {"JAB"};
    // The table that is too large comes first and has to leave the single column "JAB". With one
    // row the same columns need only 10,000 cells and are accepted.
    for (const Json& rows : {titles, Json(Json::Items{"Close"})}) {
        table.Set("rows", rows);
        table.Set("columns", titles);
        files.Deliver(StringIdentifier::CDN_PATH_VS_CHAR_WEIGHTS, table.Write());
        weights.LoadVSWeightMatrix();
        EXPECT_EQ(weights.columns.size(), rows.Count() == 1 ? 10'000u : 1u);
    }
}
