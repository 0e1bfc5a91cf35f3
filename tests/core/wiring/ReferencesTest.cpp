// Components with which a layout shows, copies, watches and saves the values of other components, or calls their
// functions.
#include "core/components/CoreComponents.h"
#include "core/wiring/ComponentAsyncConstructor.h"
#include "core/wiring/ComponentConstructor.h"
#include "core/wiring/ComponentInitializer.h"
#include "core/wiring/ComponentTrigger.h"
#include "core/wiring/GroupConstructor.h"
#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Label.h"
#include "support/DataFiles.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// An item of a list and no component of its own. Describe makes its members known by name, so that
// a cell can ask for "name" and JSON can fill them.
struct Wrestler
{
    std::string name;
    int level = 1;
    void Describe(Fields& f) { MEMBERS(f, name, level); }
};

// The values that the layouts refer to as "Roster/...". Many expectations rest on the starting
// values, the page "list" and the level 3.
struct Roster : Component
{
    std::vector<Wrestler> wrestlers;
    std::map<std::string, int> prizes;
    std::string shownPage = "list";
    int level = 3;
    std::string called;
    int calls = 0;
    Ref<Roster> partner;

    void Describe(Fields& f) override
    {
        // The functions are listed beside the members, which lets a methodPath name them.
        MEMBERS(f, wrestlers, prizes, shownPage, level, called, calls, &Roster::Call, &Roster::Count);
        // Described apart from the others because only code sets it, yet a path such as
        // Roster/partner/Count can still lead through it.
        f("partner", partner).SetByCode();
    }
    // Adds to one text, so that both the order and the number of calls can be read from it.
    void Call(std::string name) { called += name + " "; }
    void Count() { ++calls; }
};

/// contents of files that exist only for one test, by their paths
std::map<std::string, Json> g_files;

// Reads and writes g_files in place of real files.
struct TestLoader : ISynchronizeProtocol
{
    bool GetObject(const std::string& path, const MemberPlace& object) override
    {
        // Looking for the path first matters twice: an unknown one gives false and leaves the
        // member alone, and the square brackets would otherwise add an empty entry for it.
        return g_files.contains(path) && FromJson(g_files[path], *object.type, object.value);
    }
    bool SetObject(const MemberPlace& object, const std::string& path) override
    {
        g_files[path] = ToJson(*object.type, object.value);
        return true;
    }
};

// Does the same as TestLoader, but reading takes half a second.
struct SlowTestLoader : IASynchronizeProtocol
{
    Routine GetObjectAsync(std::string path, Place object, CallBack) override
    {
        co_await Seconds(0.5f);
        // The place is asked for only after the wait, since the member may have moved or gone in
        // the meantime. It may then be empty, and a change is reported only if something was read.
        MemberPlace place = object();
        if (place && TestLoader().GetObject(path, place)) place.MarkChanged();
    }
    Routine SetObjectAsync(std::string path, Place object, CallBack) override
    {
        (void)TestLoader().SetObject(object(), path);
        // Nothing is awaited here, and without this statement the function would be no coroutine.
        co_return;
    }
};

/// A layout whose outermost element has the component Roster from above, and elements that each test adds below.
class References : public testing::Test
{
protected:
    // Writes the content into a layout named "Test", builds it below the root of the UI and runs
    // one frame, so records for the start have already acted when a test goes on. The types have
    // to be registered before, as the layout names them by text.
    Roster& Make(const std::string& content)
    {
        RegisterCoreComponents();
        ComponentTypes::Register<Roster>("Roster");
        m_layouts.Write("Test", "<widget class=\"Roster\">" + content + "</widget>");
        // ASSERT_THAT can't be used in a function that returns a value, so a faulty layout is
        // reported here and the function goes on.
        EXPECT_THAT(Templates::ProblemsOf("Test"), ElementsAre());
        Roster& roster = *Templates::Make<Roster>("Test", UiRoot::Get().Object());
        UiPlayer::RunFrames();
        return roster;
    }
    // Collects the labels that show, in the order of the tree. The inactive ones that serve as
    // patterns don't appear.
    static std::vector<std::string> Texts(const Component& component)
    {
        std::vector<std::string> texts;
        for (const Label* label : component.Object().GetAllInChildren<Label>()) texts.push_back(label->Text());
        return texts;
    }

private:
    TestLayouts m_layouts;
};

}

TEST(ReferenceValue, NumbersTruthsAndTextsBecomeEachOther)
{
    struct Case
    {
        Json value;
        int whole;
        float real;
        bool is;
        const char* text;
    };
    // The numbers start as -1 and the truth as false, so these values in a row mean that nothing
    // was written. 2.5 is cut to 2, "7" is a number but no truth, "TRUE" is the reverse, and 1e99
    // is too large for an int. A row without a text skips the checks for float and text.
    const Case cases[] = {{2.5, 2, 2.5f, true, "2.5"},     {3.0, 3, 3.0f, true, "3"},
                          {true, 1, 1.0f, true, "True"},   {0, 0, 0.0f, false, "0"},
                          {"7", 7, 7.0f, false, "7"},      {"TRUE", -1, -1.0f, true, "TRUE"},
                          {1e99, -1, -1.0f, true, nullptr}};
    // The member is passed by value, so each call writes into its own copy and hands that back.
    auto writeTo = [](const Json& value, auto member) {
        (void)ReferenceValue(value).WriteTo(MemberPlace::Of(member));
        return member;
    };
    for (const auto& [value, whole, real, is, text] : cases) {
        EXPECT_EQ(writeTo(value, -1), whole) << value.Write();
        if (text) EXPECT_EQ(writeTo(value, -1.0f), real) << value.Write();
        EXPECT_EQ(writeTo(value, false), is) << value.Write();
        if (text) EXPECT_EQ(writeTo(value, std::string()), text);
    }
    // A text can't become a list, and a failed write must leave the old content in place.
    EXPECT_EQ(writeTo("Titan", std::vector{Wrestler{"Kid"}}).at(0).name, "Kid");
    EXPECT_TRUE(writeTo("Titan", Ref(SceneObject::Create("Kid")))) << "a text is no object";
}

TEST(ReferenceValue, AnEnumeratorIsItsNameAndItsNumber)
{
    auto moment = LoopEvent::Frame, received = LoopEvent::Never;
    int number = 0;
    std::string name;
    // Refers to the enumerator where it is, and from there the same value goes to a number, a text
    // and an argument. The target starts as Never, so it can't be right by accident.
    ReferenceValue value(MemberPlace::Of(moment));
    EXPECT_TRUE(value.WriteTo(MemberPlace::Of(number)) && value.WriteTo(MemberPlace::Of(name)));
    EXPECT_TRUE(value.AsArgument().To(received)) << "as methods take it";
    EXPECT_EQ(number, 16);
    EXPECT_EQ(name, "Frame");
    EXPECT_EQ(received, moment);
}

TEST_F(References, AGroupHasACellForEachItem)
{
    // The cell and the line are inactive patterns: the group copies the cell for each item and the
    // line between two of them. The property without an object is read from the item of the cell
    // it is in, which is how each label gets its own name.
    Roster& roster = Make(R"(
        <object name="list">
          <GroupConstructor TemplateCell="cell" TemplateSeperator="line">
            <collection m_Object="Test" attributePath="Roster/wrestlers"/>
          </GroupConstructor>
          <object name="line" active="false"><label text="-"/></object>
          <object name="cell" active="false">
            <label name="labelName">
              <ComponentCoupler>
                <records loopEvent="255">
                  <property attributePath="name"/>
                  <memberProperty m_Object="labelName" attributePath="Label/text"/>
                </records>
              </ComponentCoupler>
            </label>
          </object>
        </object>)");
    EXPECT_THAT(Texts(roster), ElementsAre());
    roster.wrestlers = {{"Titan"}, {"Falcon"}, {"Bramble"}};
    // The cells have to exist before their couplers can fill them, so two frames pass before the
    // labels are read.
    UiPlayer::RunFrames(2);
    EXPECT_THAT(Texts(roster), ElementsAre("Titan", "-", "Falcon", "-", "Bramble"));

    // One item changes while another goes. The cell in the middle must show the new name, and with
    // the last cell its line has to go: three items need two lines, two need one.
    roster.wrestlers[1].name = "Tundra";
    roster.wrestlers.pop_back();
    UiPlayer::RunFrames(2);
    EXPECT_THAT(Texts(roster), ElementsAre("Titan", "-", "Tundra"));

    // Copied while its cells are already showing. The copy has to take these as its own and follow
    // its own list, so removing an item leaves it one cell and no line, and the original keeps
    // both.
    Roster& copy = *SceneObject::Copy(roster.Object(), roster.Object().Parent()).Get<Roster>();
    copy.wrestlers.pop_back();
    UiPlayer::RunFrames(2);
    EXPECT_THAT(Texts(copy), ElementsAre("Titan"));
    EXPECT_THAT(Texts(roster), ElementsAre("Titan", "-", "Tundra"));
}

TEST_F(References, AGroupShowsTheRowsOfATable)
{
    DataFiles files;
    // The file has to be there before Make, which already runs a frame. Cells belong to the
    // columns by their order, and the type of the second column lets the text "9" arrive as a
    // number.
    files.Package("Ranks.json", R"({"columns":[{"title":"name"},{"title":"level","typeString":"System.Int32"}],
        "rows":[{"cells":["Rookie","1"]},{"cells":["Champion","9"]}]})");
    // The table takes the place of an object in the scene: the group walks over its rows, and the
    // initializer picks one value by column and row. cIndex counts from 0, so 1 is the Champion
    // with level 9.
    Roster& roster = Make(R"(
        <object name="list">
          <GroupConstructor TemplateCell="cell">
            <collection lazyLoad="true" fromResource="true" m_ObjectPath="Ranks"/>
          </GroupConstructor>
          <label name="cell" active="false">
            <ComponentCoupler>
              <records loopEvent="Frame">
                <property attributePath="name"/>
                <memberProperty m_Object="cell" attributePath="Label/text"/>
              </records>
            </ComponentCoupler>
          </label>
        </object>
        <ComponentInitializer>
          <records loopEvent="Started">
            <varible m_Object="Test" attributePath="Roster/level"/>
            <expression lazyLoad="true" fromResource="true" m_ObjectPath="Ranks" attributePath="level" cIndex="1"/>
          </records>
        </ComponentInitializer>)");
    UiPlayer::RunFrames(2);
    EXPECT_THAT(Texts(roster), ElementsAre("Rookie", "Champion"));
    EXPECT_EQ(roster.level, 9);
}

TEST_F(References, ATextChoosesThePanel)
{
    // The page's text is compared with the tags without regard to case. The group puts copies of
    // the chosen panels below "pages", led by the common one where requiresCommon is set, and the
    // labels at the end are only patterns.
    Roster& roster = Make(R"(
        <object name="pages">
          <GroupConstructor>
            <collection m_Object="Test" attributePath="Roster/shownPage"/>
            <m_commonPanel><panels m_Object="frame"/></m_commonPanel>
            <m_panels tag="List"><panels m_Object="pageList"/></m_panels>
            <m_panels tag="Card" requiresCommon="true"><panels m_Object="pageCard"/></m_panels>
            <m_panels tag="Kit" requiresCommon="true"><panels m_Object="pageKit"/></m_panels>
          </GroupConstructor>
        </object>
        <label name="frame" active="false" text="frame"/>
        <label name="pageList" active="false" text="list"/>
        <label name="pageCard" active="false" text="card"/>
        <label name="pageKit" active="false" text="kit"/>)");
    EXPECT_THAT(Texts(roster), ElementsAre("list"));
    auto show = [&](const char* page) {
        roster.shownPage = page;
        UiPlayer::RunFrames(2);
        return Texts(roster);
    };
    EXPECT_THAT(show("card"), ElementsAre("frame", "card"));
    // The first child is the frame in front of the card. The texts alone couldn't tell whether it
    // was kept or made anew when the page changes, but the Ref would turn false.
    Ref<SceneObject> frame = roster.Object().FindDeep("pages")->Child(0);
    EXPECT_THAT(show("kit"), ElementsAre("frame", "kit"));
    EXPECT_TRUE(frame) << "both need it";
    // A text without a panel changes nothing, so the last panels stay.
    EXPECT_THAT(show("no such page"), ElementsAre("frame", "kit"));
    EXPECT_THAT(show("LIST"), ElementsAre("list"));

    // The copy begins with the panel for the list already in place. It must replace that one
    // according to its own page and leave the original's alone.
    Roster& copy = *SceneObject::Copy(roster.Object(), roster.Object().Parent()).Get<Roster>();
    copy.shownPage = "card";
    UiPlayer::RunFrames(2);
    EXPECT_THAT(Texts(copy), ElementsAre("frame", "card"));
    EXPECT_THAT(Texts(roster), ElementsAre("list"));
}

TEST_F(References, PanelsMayEachHaveTheirOwnControl)
{
    // There is no common collection here: each panel compares its tag with its own control, so
    // several can show at once. The number 3 matches the tag "3" as text.
    Roster& roster = Make(R"(
        <object name="pages">
          <GroupConstructor>
            <m_commonPanel><panels m_Object="frame"/></m_commonPanel>
            <m_panels tag="3" requiresCommon="true">
              <control m_Object="Test" attributePath="Roster/level"/><panels m_Object="third"/>
            </m_panels>
            <m_panels tag="list">
              <control m_Object="Test" attributePath="Roster/shownPage"/><panels m_Object="page"/>
            </m_panels>
          </GroupConstructor>
        </object>
        <label name="frame" active="false" text="frame"/>
        <label name="third" active="false" text="third"/>
        <label name="page" active="false" text="page"/>)");
    EXPECT_THAT(Texts(roster), ElementsAre("frame", "third", "page"));
    // The third panel goes, and the frame goes with it, because the remaining page doesn't require
    // it.
    roster.level = 4;
    UiPlayer::RunFrames(2);
    EXPECT_THAT(Texts(roster), ElementsAre("page"));
}

TEST_F(References, TheFirstOfTwoCoupledPlacesWins)
{
    // The property comes first, so its "list" replaces the label's "start" in the first frame.
    Roster& roster = Make(R"(
        <label name="labelPage" text="start">
          <ComponentCoupler>
            <records loopEvent="Frame">
              <property m_Object="Test" attributePath="Roster/shownPage"/>
              <memberProperty m_Object="labelPage" attributePath="Label/text"/>
            </records>
          </ComponentCoupler>
        </label>)");
    auto& label = *roster.Object().GetInChildren<Label>();
    EXPECT_EQ(label.Text(), "list");
    // Only the second place has changed since the last frame, so its value flows back to the
    // first.
    label.SetText("typed");
    UiPlayer::RunFrames();
    EXPECT_EQ(roster.shownPage, "typed");
    // Now both have changed before the coupler looks again, and the order in the record decides:
    // "one" stays and "two" is lost.
    roster.shownPage = "one";
    label.SetText("two");
    UiPlayer::RunFrames();
    EXPECT_EQ(label.Text(), "one");
}

TEST_F(References, ACopyOfWhatIsInUseRefersToItsOwn)
{
    Roster& roster = Make(R"(
        <label name="labelPage">
          <ComponentCoupler>
            <records loopEvent="Frame">
              <property m_Object="Test" attributePath="Roster/shownPage"/>
              <memberProperty m_Object="labelPage" attributePath="Label/text"/>
            </records>
          </ComponentCoupler>
        </label>)");
    // By now the coupler has run and may hold on to the objects it found. In the copy these have
    // to be the copied ones, or the new page would show up in the original's label.
    SceneObject& copy = SceneObject::Copy(roster.Object(), roster.Object().Parent());
    copy.Get<Roster>()->shownPage = "card";
    UiPlayer::RunFrames();
    EXPECT_THAT(Texts(roster), ElementsAre("list"));
    EXPECT_THAT(Texts(*copy.Get<Roster>()), ElementsAre("card"));
}

TEST_F(References, AnObjectShowsWhileTwoValuesReadTheSame)
{
    // The fixed text LIST differs from the page only in case, which still counts as equal.
    Roster& roster = Make(R"(
        <ComponentActivator>
          <records>
            <referenceObject m_Object="badge"/>
            <property m_Object="Test" attributePath="Roster/shownPage"/>
            <value type="STRING" primitiveValue="LIST"/>
          </records>
        </ComponentActivator>
        <object name="badge" active="false"/>)");
    SceneObject& badge = *roster.Object().FindDeep("badge");
    EXPECT_TRUE(badge.IsActive());
    // The activator acts on changes and not in each frame, so what code does to the object in
    // between is kept.
    badge.SetActive(false);
    UiPlayer::RunFrames();
    EXPECT_FALSE(badge.IsActive()) << "nothing has changed since";
    roster.shownPage = "card";
    // This frame is needed: without it the page would read "list" at both looks, and the activator
    // would notice no change.
    UiPlayer::RunFrames();
    roster.shownPage = "list";
    UiPlayer::RunFrames();
    EXPECT_TRUE(badge.IsActive());
}

TEST_F(References, MethodsAreCalledAtTheirMoments)
{
    // The records differ in what sets them off: the start, a change of their arguments, nothing
    // but a call of Trigger, or new arguments together with a key.
    Roster& roster = Make(R"(
        <ComponentTrigger autoTrigger="true">
          <records loopEvent="Started">
            <method m_Object="Test" methodPath="Roster/Count"/>
          </records>
          <records>
            <method m_Object="Test" methodPath="Roster/Call">
              <parameters m_Object="Test" attributePath="Roster/shownPage"/>
            </method>
          </records>
          <records>
            <method m_Object="Test" methodPath="Roster/partner/Count"/>
          </records>
          <records keyCode="escape">
            <method m_Object="Test" methodPath="Roster/Call"><parameters type="STRING" primitiveValue="7"/></method>
          </records>
        </ComponentTrigger>)");
    auto& partner = SceneObject::Create("partner").Add<Roster>();
    // The partner was still null while Make ran its frame, so a path that leads nowhere must be
    // passed over without harm.
    roster.partner = partner;
    EXPECT_EQ(roster.calls, 1);
    EXPECT_EQ(roster.called, "list 7 ") << "arguments seen for the first time have changed";
    roster.shownPage = "card";
    UiPlayer::RunFrames(2);
    // Runs the records without waiting for their moments. Count for the start comes a second time,
    // the partner is counted once, and "card" is added again after the change had already added
    // it. The record with the key stays out, so no second 7 appears.
    roster.Get<ComponentTrigger>()->Trigger();
    EXPECT_EQ(roster.calls, 2);
    EXPECT_EQ(partner.calls, 1);
    EXPECT_EQ(roster.called, "list 7 card card ");
}

TEST_F(References, ValuesAreCopiedAtTheirMomentsOrWhenAskedTo)
{
    // The first record waits for the object to be switched off, and the second has no moment of
    // its own at all.
    Roster& roster = Make(R"(
        <ComponentInitializer>
          <records loopEvent="Disabled">
            <varible m_Object="Test" attributePath="Roster/shownPage"/>
            <expression type="STRING" primitiveValue="closed"/>
          </records>
          <records loopEvent="Never">
            <varible m_Object="Test" attributePath="Roster/level"/>
            <expression type="INT" primitiveValue="8"/>
          </records>
        </ComponentInitializer>)");
    auto& initializer = *roster.Get<ComponentInitializer>();
    // With false nothing is copied that isn't due, and both values stay.
    initializer.ConditionalAssign(false);
    EXPECT_EQ(roster.shownPage, "list");
    // The record acts within this call, so no frame is needed before the check.
    roster.Object().SetActive(false);
    EXPECT_EQ(roster.shownPage, "closed");
    EXPECT_EQ(roster.level, 3);
    // With true even the record for Never is carried out, and that on an object that is inactive
    // by now.
    initializer.ConditionalAssign(true);
    EXPECT_EQ(roster.level, 8);
}

TEST_F(References, OneItemIsReadByItsIndexOrKey)
{
    Roster& roster = Make("");
    roster.wrestlers = {{"Titan"}, {"Falcon"}};
    roster.prizes = {{"gold", 5}, {"silver", 2}};
    // Makes a new iterator for each question. The index is a property itself, and its type says
    // whether the key is a number, for lists, or a text, for maps.
    auto read = [&](const char* path, ReferenceProperty::FieldType keyType, const char* key) {
        ReferenceIterator items;
        items.m_Object = roster.Object();
        items.attributePath = path;
        items.objectIndex.type = keyType;
        items.objectIndex.primitiveValue = key;
        return items.GetIndexedValue();
    };
    using enum ReferenceProperty::FieldType;
    EXPECT_EQ(read("Roster/wrestlers", INT, "1").Data()["name"].Text(), "Falcon");
    // Two wrestlers have the indexes 0 and 1, so 2 must give null instead of reading beyond the
    // end. An unknown key of the map does the same.
    EXPECT_TRUE(read("Roster/wrestlers", INT, "2").IsNull());
    EXPECT_EQ(read("Roster/prizes", STRING, "silver").Text(), "2");
    EXPECT_TRUE(read("Roster/prizes", STRING, "bronze").IsNull());
}

TEST_F(References, MembersAreLoadedAndWrittenBack)
{
    // The layout names the protocol by this text, so it has to be registered before Make.
    SyncProtocol::Register<TestLoader>("TestLoader");
    g_files = {{"one", *Json::Parse(R"([{"name": "Titan", "level": 7}])")},
               {"two", *Json::Parse(R"([{"name": "Kid"}])")}};
    // The path isn't fixed but read from the page, so changing the page chooses another file.
    Roster& roster = Make(R"(
        <ComponentConstructor>
          <records loopEvent="98">
            <protocol typeName="TestLoader"/>
            <memberProperty m_Object="Test" attributePath="Roster/wrestlers"/>
            <assetPath m_Object="Test" attributePath="Roster/shownPage"/>
          </records>
        </ComponentConstructor>)");
    EXPECT_TRUE(roster.wrestlers.empty()) << "there is no file of that name";
    // Changes the path, gives the constructor two frames to react and returns the first name. The
    // list must not be empty by then, or at() throws.
    auto load = [&](const char* path) {
        roster.shownPage = path;
        UiPlayer::RunFrames(2);
        return roster.wrestlers.at(0).name;
    };
    EXPECT_EQ(load("one"), "Titan");
    roster.wrestlers[0].name = "Tundra";
    // The same path again causes no loading, which would have overwritten the new name with
    // "Titan".
    EXPECT_EQ(load("one"), "Tundra") << "the path hasn't changed";
    EXPECT_EQ(load("two"), "Kid");
    // The loader finds no such file and returns false, so the wrestlers from "two" stay.
    EXPECT_EQ(load("none"), "Kid");
    // Switching the object off writes the member to the path valid at that moment, which creates
    // "none" with the Kid in it.
    roster.Object().SetActive(false);
    EXPECT_EQ(g_files["none"][0]["name"].Text(), "Kid");
}

TEST_F(References, SlowSourcesFillTheirMemberWhenTheyAreReady)
{
    ASyncProtocol::Register<SlowTestLoader>("SlowTestLoader");
    // The file has the name of the page at the start, so loading begins without any change by the
    // test.
    g_files = {{"list", *Json::Parse(R"([{"name": "Titan"}])")}};
    Roster& roster = Make(R"(
        <ComponentAsyncConstructor>
          <records loopEvent="Started">
            <protocol typeName="SlowTestLoader"/>
            <memberProperty m_Object="Test" attributePath="Roster/wrestlers"/>
            <assetPath m_Object="Test" attributePath="Roster/shownPage"/>
          </records>
        </ComponentAsyncConstructor>)");
    // Make has run a single frame, which is far less than the loader's half second. The 0.6
    // seconds below go just beyond it.
    EXPECT_TRUE(roster.wrestlers.empty());
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(roster.wrestlers.size(), 1u);
}
