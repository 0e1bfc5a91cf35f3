/*
 * Feeds request bodies to Read together with declared fields and compares what it takes with what
 * the declarations allow. Taken writes a result as one line of text, so a table can hold form
 * bodies beside the expected outcome. The second test sends JSON objects through the same Read,
 * and the third compares the body sizes that LongestBody works out from declarations. Requests are
 * built in memory, so no server has to run.
 */
#include "engine/data/bytes/Encoding.h"
#include "server/Field.h"

#include <gtest/gtest.h>

namespace Servers {

/// Returns what an operation gets of a form; "refused" if it doesn't run.
static std::string Taken(const std::vector<Field>& fields, const std::string& form)
{
    HttpRequest request{.method = "POST", .body = form};
    request.headers.Add("Content-Type", "application/x-www-form-urlencoded");
    const Result<Sent> sent = Read(request, fields);
    if (!sent) return "refused";
    std::string all;
    // A list or object field shows up twice: first in texts as it was sent, then in values as
    // parsed JSON. So keys=["a"] gives keys=["a"];keys:["a"]; while a plain line gives its text
    // alone.
    for (const auto& [name, text] : sent->texts) all += name + "=" + text + ";";
    for (const auto& [name, value] : sent->values) all += name + ":" + value.Write() + ";";
    return all;
}

TEST(Fields, AreTakenOnlyAsTheyAreDeclared)
{
    // Three empty objects are one more than this list takes, and a member that Player() doesn't
    // declare, such as age, refuses the whole form.
    const std::vector<Field> people = {List("users", 2, Player())};
    const std::vector<Field> texts = {List("keys", 2, {Line("", 5)})};
    // Distinct goes by the key: two entries with the key a are refused although their values, 1
    // and 2, differ.
    const std::vector<Field> named = {List("texts", 2, {Line("key"), Line("value")}).Distinct()};
    // The star stands for any member name, so Times(2) limits the object to two members whatever
    // they are called.
    const std::vector<Field> marks = {Object("marks", {Line("*", 3).Times(2)})};
    // Many rows try both sides of a limit: a motto of 3 characters takes oak and refuses oaks, and
    // units from 1 to 9 take 9 and refuse 10. An unknown name refuses the form unless it starts
    // with ~; then it is skipped, and a star doesn't catch it either. Data("told", 3, 2) takes
    // {"a":[1]}, three values on two levels, but not [1,2,3], which makes four with the array
    // itself.
    const struct
    {
        const char* what;
        std::vector<Field> fields;
        std::string form, taken;
    } cases[] = {
        {"a text", {Line("motto", 3)}, "motto=oak", "motto=oak;"},
        {"nothing", {Line("motto", 3)}, "", ""},
        {"an unknown field", {Line("motto", 3)}, "moto=oak", "refused"},
        {"a field of a later version", {Line("motto", 3)}, "motto=oak&~mood=good", "motto=oak;"},
        {"this field, once it is known", {Line("~mood")}, "~mood=good", "~mood=good;"},
        {"this field among scores", {Amount("*", 0, 9).Times(9)}, "x1=1&~mood=good", "x1=1;"},
        {"a longer text", {Line("motto", 3)}, "motto=oaks", "refused"},
        {"two lines in place of one", {Line("motto", 9)}, "motto=o%0Ak", "refused"},
        {"a zero byte", {Line("motto", 9)}, "motto=o%00k", "refused"},
        {"two lines", {Lines("motto", 9)}, "motto=o%0Ak", "motto=o\nk;"},
        {"a field twice", {Line("motto")}, "motto=a&motto=b", "refused"},
        {"a field that may be there twice", {Line("motto").Times(2)}, "motto=a&motto=b", "motto=a;motto=b;"},
        {"names of one kind", {Line("a:*").Times(2)}, "a:x=1&a:y=2", "a:x=1;a:y=2;"},
        {"one of these names twice", {Line("a:*").Times(2)}, "a:x=1&a:x=2", "refused"},
        {"too many of these names", {Line("a:*").Times(2)}, "a:x=1&a:y=2&a:z=3", "refused"},
        {"one of several texts", {OneOf("to", {"all", "some"})}, "to=some", "to=some;"},
        {"another text", {OneOf("to", {"all", "some"})}, "to=none", "refused"},
        {"a number", {Number("units", 1, 9)}, "units=9", "units=9;"},
        {"a number that is too high", {Number("units", 1, 9)}, "units=10", "refused"},
        {"a fraction in place of a whole number", {Number("units", 1, 9)}, "units=1.5", "refused"},
        {"a number after many spaces", {Number("units", 1, 9)}, "units=" + std::string(100, '+') + "9", "refused"},
        {"a change of a score", {Amount("x1", 0, 9)}, "x1=%2B1.5", "x1=+1.5;"},
        {"a score that nobody has", {Amount("x1", 0, 9)}, "x1=null", "x1=null;"},
        {"a score that is no number", {Amount("x1", 0, 9)}, "x1=nan", "refused"},
        {"a score without limit", {Amount("x1", 0, 9)}, "x1=1e300", "refused"},
        {"people", people, R"(users=[{"mode":"a","id":"b"}])",
         R"(users=[{"mode":"a","id":"b"}];users:[{"mode":"a","id":"b"}];)"},
        {"too many people", people, "users=[{},{},{}]", "refused"},
        {"people with more than a name", people, R"(users=[{"age":"7"}])", "refused"},
        {"people with a name that is no text", people, R"(users=[{"id":["b"]}])", "refused"},
        {"no list of people", people, R"(users={"id":"b"})", "refused"},
        {"half a list", people, "users=[", "refused"},
        {"two texts", named, R"(texts=[{"key":"a"},{"key":"b"}])",
         R"(texts=[{"key":"a"},{"key":"b"}];texts:[{"key":"a"},{"key":"b"}];)"},
        {"a text twice", named, R"(texts=[{"key":"a","value":"1"},{"key":"a","value":"2"}])", "refused"},
        {"keys", texts, R"(keys=["a"])", R"(keys=["a"];keys:["a"];)"},
        {"deeper keys", texts, R"(keys=[["a"]])", "refused"},
        {"members with any names", marks, R"(marks={"a":"1"})", R"(marks={"a":"1"};marks:{"a":"1"};)"},
        {"too many members", marks, R"(marks={"a":"1","b":"1","c":"1"})", "refused"},
        {"any JSON", {Data("told", 3, 2)}, R"(told={"a":[1]})", R"(told={"a":[1]};told:{"a":[1]};)"},
        {"more JSON", {Data("told", 3, 2)}, "told=[1,2,3]", "refused"},
        {"deeper JSON", {Data("told", 9, 2)}, "told=[[[]]]", "refused"},
    };
    for (const auto& c : cases) EXPECT_EQ(Taken(c.fields, c.form), c.taken) << c.what;
    // 1000 fields are well below the 2000 that Times allows, so the refusal can't come from this
    // declaration's count.
    std::string many;
    for (int i = 0; i < 1000; ++i) many += "a&";
    EXPECT_EQ(Taken({Line("a").Times(2000)}, many), "refused");
}

TEST(Fields, ComeFromAJsonObject)
{
    const auto taken = [](const std::string& method, const std::string& body) {
        HttpRequest request{.method = method, .body = body};
        request.headers.Add("Content-Type", "application/x-www-form-urlencoded"); // some games call it so
        const Result<Sent> sent = Read(request, {Line("name", 3), List("keys", 1, {Line("")})});
        // Relies on name being the first text. Without keys in the body, values is empty and at
        // would have nothing to find.
        return sent ? sent->texts.at(0).second + (sent->values.empty() ? "" : sent->values.at("keys").Write())
                    : "refused";
    };
    EXPECT_EQ(taken("POST", R"({"name":"Kim","keys":["a"]})"), R"(Kim["a"])");
    // Limits hold for JSON as for forms: Kimi has four characters where three are allowed.
    EXPECT_EQ(taken("POST", R"({"name":"Kimi"})"), "refused");
    EXPECT_EQ(taken("POST", R"({"name":"Kim","age":7})"), "refused");
    EXPECT_EQ(taken("POST", "[]"), "refused");
    EXPECT_EQ(taken("GET", R"({"name":"Kim"})"), "refused") << "a GET has no body";
}

/// Only saves are long, so no other request may make the servers read megabytes.
TEST(Fields, LimitTheBody)
{
    EXPECT_LT(LongestBody({Line("a"), List("users", 20, Player())}), size_t{300'000});
    // Three states of full length already reach this bound, and the list allows twenty.
    EXPECT_GT(LongestBody({List("states", 20, {Lines("value", 2'000'000)})}), size_t{6'000'000});
}

}
