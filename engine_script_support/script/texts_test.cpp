/*
 * Tests patterns directly, and the string and table functions the way a script reaches them.
 * `addStrings` or `addTables` fills a fresh globals table, `call` finds a function by its dotted
 * name, and `shown` turns the results into one text to compare. Most cases are therefore rows of
 * name, arguments and expected text. The table tests share a fixture that also collects what is
 * printed.
 */
#include <gtest/gtest.h>

#include "engine_script_support/script/Pattern.h"
#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/libraries.h"

namespace kx::engine {
namespace {

const Any Nil;

// Shows the items of a table in brackets with bars between them; named entries don't appear. The
// items "a", "" and "b" give "[a||b]", so an empty one in the middle can be seen.
std::string shown(const Any& value) {
  const Table* table = value.as<Table>();
  if (!table) return toText(value);
  std::string text;
  for (const Any& item : table->items()) text.append(text.empty() ? "" : "|").append(toText(item));
  return "[" + text + "]";
}

std::string shown(const Results& results) {
  std::string text;
  // Compares addresses to find the first result, because its text may be empty: an empty text and
  // 0 must show as ", 0". No results at all show as an empty text.
  for (const Any& result : results) text.append(&result == &results.front() ? "" : ", ").append(shown(result));
  return text;
}

// The rows set shortest against longest repetition ("<.->" and "<.*>"), show that "a-$" must
// stretch to reach the end, and that "%a" knows no letters outside ASCII. The empty pattern finds
// an empty match, which is not the same as "none".
TEST(Patterns, findWhatTheyDescribe) {
  const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
      {"one 22 three", "%d+", "22"},
      {"one 22 three", "^%d+", "none"},
      {"a.b", "%.", "."},
      {"<b>x</b>", "<.->", "<b>"},
      {"<b>x</b>", "<.*>", "<b>x</b>"},
      {"key = value", "(%w+)%s*=%s*(%w+)$", "key = value"},
      {"say \"it\" now", "([\"'])(.-)%1", "\"it\""},
      {"f(a(b)c)d", "%b()", "(a(b)c)"},
      {"THE (quick) fox", "%f[%a]%a+%f[%A]", "THE"},
      {"x-]y", "[]%-]+", "-]"},
      {"abc", "[^a-b]", "c"},
      {"color colour", "colou?r$", "colour"},
      {"aaa", "a-$", "aaa"},
      {"abc", "", ""},
      {"\xE4\xBD\xA0", "%a", "none"},
  };
  for (const auto& [text, pattern, found] : cases) {
    const auto match = findPattern(text, pattern);
    // A match is a pair of offsets with the end excluded, so the difference is its length.
    EXPECT_EQ(match ? text.substr(match->begin, match->end - match->begin) : "none", found) << pattern;
  }
  // Broken patterns must throw even where a part of them could match: "a)" begins with an 'a' that
  // the text has.
  for (const std::string_view broken : {"%", "[a", "a)", "%1", "%b(", "%fa", "[%"})
    EXPECT_THROW(findPattern("aaa", broken), ScriptError) << broken;
  // So many opened captures must end in a ScriptError, not in a crash, even when there is no text
  // to match.
  EXPECT_THROW(findPattern("", std::string(500, '(')), ScriptError);
}

// Rows worth knowing: `startWith` takes a pattern ("h%a"), while `endwith` compares literally,
// since "atxt" doesn't end with ".txt". An expected "" can mean an empty text or no result at all,
// because `shown` gives the same for both.
TEST(Texts, answerAsScriptsExpect) {
  // Two results, nil and a message, joined the way `shown` joins them.
  const std::string noText = "nil, the string parameter is nil";
  const std::string noTexts = "nil, the string or the sub-string parameter is nil";
  const struct {
    std::string_view name;
    std::vector<Any> arguments;
    std::string_view result;
  } cases[] = {
      {"startWith", {"hello", "h%a"}, "true"},
      {"startWith", {"hello", "l"}, "false"},
      {"startWith", {Nil, "l"}, ""},
      {"endwith", {"a.txt", ".txt"}, "true"},
      {"endwith", {"atxt", ".txt"}, "false"},
      {"endwith", {"a", ""}, "true"},
      {"endwith", {"a", Nil}, ""},
      {"capitalize", {"abc"}, "Abc"},
      {"capitalize", {"1bc"}, "1bc"},
      {"capitalize", {""}, ""},
      {"capitalize", {Nil}, noText},
      {"count", {"ababab", "ab"}, "3"},
      {"count", {"ababab", "ab", 3}, "2"},
      {"count", {"ababab", "ab", 2, 5}, "1"},
      {"count", {"abab", "ab", 1, 99}, "2"},
      {"count", {"abc", "x*"}, "4"},
      {"count", {"abc"}, noTexts},
      {"expendtabs", {"a\tb", 2}, "a  b"},
      {"expendtabs", {"\t"}, "        "},
      {"isalnum", {"a1"}, "true"},
      {"isalpha", {"a1"}, "false"},
      {"isdigit", {""}, "true"},
      {"islower", {"ab\xE4"}, "false"},
      {"isupper", {Nil}, noText},
      {"join", {"abc", "-"}, "a-b-c"},
      {"join", {"a", "-"}, "a"},
      {"lower", {"AbÄ"}, "abÄ"},
      {"upper", {"abä"}, "ABä"},
      {"partition", {"key=value", "="}, "key, =, value"},
      {"partition", {"key=", "="}, "key=, , "},
      {"partition", {"key", "="}, "key, , "},
      {"zfill", {"42", 5}, "00042"},
      {"zfill", {"42", "5"}, "00042"},
      {"zfill", {"42"}, "42"},
      {"ljust", {"ab", 5, "*"}, "***ab"},
      {"rjust", {"ab", "5", "*"}, "ab***"},
      {"center", {"ab", 5, "*"}, "*ab**"},
      {"center", {"ab", 1, "*"}, "ab"},
      {"ljust", {"ab", 4, "<>"}, "<><>ab"},
      {"ljust", {"ab", "wide"}, "ab"},
      {"split", {"a,,b", ","}, "[a||b]"},
      {"split", {"", ","}, "[]"},
      {"split", {"a.b", "."}, "[a|b]"},
      {"split", {"ab", ""}, "false"},
      {"htmlspecialchars", {"<a href='x'>\"&\"</a>"}, "&lt;a href=&#039;x&#039;&gt;&quot;&amp;&quot;&lt;/a&gt;"},
      {"restorehtmlspecialchars", {"&amp;lt; &lt; &x"}, "&lt; < &x"},
      {"nl2br", {"a\nb\n"}, "a<br />b<br />, 2"},
      {"text2html", {"\t<\n"}, "&nbsp;&nbsp;&nbsp;&nbsp;&lt;<br />, 1"},
      {"ltrim", {" \t a "}, "a , 1"},
      {"rtrim", {"a\r\n"}, "a, 1"},
      {"trim", {"  a"}, "a, 0"},
      {"trim", {"  "}, ", 0"},
      {"ucfirst", {"abc"}, "Abc"},
      {"urlencode", {"a b_\r\n~"}, "a+b%5F%0D%0D%0A%7E, 1"},
      {"urldecode", {"a+b%41%0D%0A%zz%4"}, "a bA\n%zz%4"},
      {"utf8len", {"你a"}, "2"},
      {"utf8len", {"a\xE4"}, "2"},
      {"formatnumberthousands", {1234567}, "1,234,567"},
      {"formatnumberthousands", {-1234.5}, "-1,234.5"},
      {"formatnumberthousands", {999}, "999"},
      {"formatnumberthousands", {".5678"}, ".5678"},
      {"formatnumberthousands", {"-.5678"}, "-.5678"},
  };
  const TableRef globals = makeTable();
  addStrings(*globals);
  // `name` lacks the "string." that the lookup needs, and it marks the row when a comparison
  // fails.
  for (const auto& [name, arguments, result] : cases)
    EXPECT_EQ(shown(call(*globals, "string." + std::string(name), arguments)), result) << name;
  // `strlib` throws a `std::length_error` for such a width; a script must see it as a ScriptError.
  EXPECT_THROW(call(*globals, "string.ljust", {"a", 1e300}), ScriptError);
  // Here the function is found through the text itself and not through the name "string.upper".
  EXPECT_EQ(toText(callMethod(*globals, "abc", "upper", {})[0]), "ABC") << "texts know their functions";
}

// Each test gets its own globals and its own output. The function given to `addTables` writes to
// `printed` through `this`, so the table functions may be called only while the fixture lives.
class TableFunctions : public testing::Test {
 protected:
  TableFunctions() {
    addTables(*globals, [this](std::string_view line) { printed.append(line).append("\n"); });
  }
  Results run(const std::string& name, const std::vector<Any>& arguments) {
    return call(*globals, "table." + name, arguments);
  }
  // What the first argument, a list, has become, then the results.
  std::string changed(const std::string& name, const std::vector<Any>& arguments) {
    // Must run before the first argument is shown. The argument shares its table with the function
    // called, so the change is visible afterwards.
    const Results results = run(name, arguments);
    return shown(arguments[0]) + (results.empty() ? "" : " " + shown(results));
  }

  // Members are set up before the constructor's body runs, so the table is there when `addTables`
  // fills it.
  const TableRef globals = makeTable();
  std::string printed;
};

Any list(std::vector<Any> items) { return makeList(std::move(items)); }

// An expected text has the list as it is afterwards, then the results: "[2] 3" means that 2 is
// left and three items went. The "len" row shows "[1] 2" because the named entry is counted but
// not shown. For "keys" and "values" the items come first, then the named entries in the order
// they were given.
TEST_F(TableFunctions, changeListsInPlace) {
  const struct {
    std::string name;
    std::vector<Any> arguments;
    std::string_view result;
  } cases[] = {
      {"append", {list({1, 2}), list({3, 4})}, "[1|2|3|4]"},
      {"prepose", {list({1, 2}), list({3, 4})}, "[3|4|1|2]"},
      {"removevalue", {list({1, 1, 2}), 1}, "[2]"},
      {"removebyvalue", {list({1, 2, 1, 1}), 1, true}, "[2] 3"},
      {"removebyvalue", {list({1, 2, 1, 1}), 1}, "[2|1|1] 1"},
      {"removebyvalue", {list({1}), 5, true}, "[1] 0"},
      {"insertto", {list({1, 2, 3}), list({9, 8}), 2}, "[1|9|8]"},
      {"insertto", {list({1, 2}), list({9, 8})}, "[1|2|9|8]"},
      {"insertto", {list({1, 2}), list({9}), -1}, "[1|2|9]"},
      {"indexof", {list({4, 5, 4}), 4, 2}, "[4|5|4] 3"},
      {"indexof", {list({4}), 5}, "[4] false"},
      {"keyof", {list({4}), 5}, "[4] nil"},
      {"hasvalue", {list({4, 5}), 5}, "[4|5] 2"},
      {"unique", {list({3, 1, 3, 2}), true}, "[3|1|3|2] [3|1|2]"},
      {"clear", {list({1, 2})}, "[]"},
      {"len", {makeTable({{1, 1}, {"a", 1}})}, "[1] 2"},
      {"keys", {makeTable({{"b", 1}, {1, 5}, {"a", 2}})}, "[5] [1|b|a]"},
      {"values", {makeTable({{"b", 1}, {1, 5}, {"a", 2}})}, "[5] [5|1|2]"},
  };
  for (const auto& [name, arguments, result] : cases) EXPECT_EQ(changed(name, arguments), result) << name;

  const Any own = list({1, 2});
  // Source and target are the same table, so the source has to be copied before the first write.
  run("append", {own, own});
  EXPECT_EQ(shown(own), "[1|2|1|2]");
}

TEST_F(TableFunctions, compareByWhatTheyHold) {
  // Makes new tables at each call, so that equality can't come from two references to one table.
  const auto nested = [] { return Any(makeTable({{"only", list({1})}})); };
  EXPECT_EQ(shown(run("equal", {nested(), nested()})), "true");
  EXPECT_EQ(shown(run("equal", {nested(), makeTable({{"only", list({2})}})})), "false");
  EXPECT_EQ(shown(run("equal", {list({1}), list({1, 2})})), "false");
  const Any behaving = list({1});
  // `equal` compares the behaviours as pointers, so even an empty one makes the two lists differ.
  behaving.as<Table>()->behaviour = std::make_shared<Behaviour>();
  EXPECT_EQ(shown(run("equal", {list({1}), behaving})), "false");
  // `count` looks into the tables and finds two of the three, while `hasvalue` below uses plain
  // `==` and finds none.
  EXPECT_EQ(shown(run("count", {list({nested(), 1, nested()}), nested()})), "2");
  EXPECT_EQ(shown(run("hasvalue", {list({nested()}), nested()})), "nil") << "plain equality";
}

TEST_F(TableFunctions, readValuesAsTheirComponents) {
  const Any point = XVECTOR2(3, 4);
  EXPECT_EQ(shown(run("len", {point})), "2");
  EXPECT_EQ(shown(run("keys", {point})), "[x|y]");
  EXPECT_EQ(shown(run("values", {point})), "[3|4]");
  EXPECT_EQ(shown(run("equal", {point, XVECTOR2(3, 4)})), "true");
  EXPECT_EQ(shown(run("equal", {point, makeTable({{"x", 3}, {"y", 4}})})), "false") << "another kind";
  const Any record = makeTable({{"y", 9}, {"at", point}});
  // `y` is there already and keeps its place with the new value 4, while `x` is added at the end.
  // The order of the printed lines below depends on this.
  run("merge", {record, point});
  run("print", {record});
  EXPECT_EQ(printed, "y\t4\nat\n\tx\t3\n\ty\t4\nx\t3\n");
  // A vector can be read like a table, but it is no table that could be emptied.
  EXPECT_THROW(run("clear", {point}), ScriptError);
}

TEST_F(TableFunctions, callAFunctionForEachEntry) {
  const Any table = makeTable({{1, 10}, {2, 20}, {"a", 30}});
  std::string seen;
  // Writes the key before the value, so "110" is key 1 with value 10.
  run("walk", {table, function([&](const Any& value, const Any& key) { seen += toText(key) + toText(value) + " "; })});
  EXPECT_EQ(seen, "110 220 a30 ");
  // Takes the value alone; the key that is passed as well is left aside. The values become 1, 2
  // and 3, and the filter then drops the 1.
  run("map", {table, function([](double value) { return value / 10; })});
  run("filter", {table, function([](double value) { return value != 1; })});
  run("print", {table});
  // With entry 1 gone, 2 no longer continues the items from 1 on and comes after the named entry.
  EXPECT_EQ(printed, "a\t3\n2\t2\n");
}

TEST_F(TableFunctions, printEachTableOnce) {
  const Any inner = list({5}), outer = makeTable({{"in", inner}, {"again", inner}});
  // Now the table contains itself, and `inner` stands under two keys. Both must end in a line with
  // the table's name instead of being unfolded again.
  outer.as<Table>()->set("self", outer);
  run("print", {outer, 1});
  EXPECT_EQ(printed, "\tin\n\t\t1\t5\n\tagain\t" + toText(inner) + "\n\tself\t" + toText(outer) + "\n");
  // Breaks the cycle, since a table that holds a reference to itself would never be released.
  outer.as<Table>()->clear();
  run("print", {Nil});
  // `printed` still holds the lines from before, so just its end is compared.
  EXPECT_TRUE(printed.ends_with("\nnil\n"));
}

}  // namespace
}  // namespace kx::engine
