/*
 * Builds the script table `string` out of the functions in `strlib`. Most of the first group goes
 * through `unlessNil`, which looks at the leading arguments and answers a nil with a message
 * before `function` converts them. The second group is bound without that test, so its arguments
 * meet the conversions directly. Entries of the same name in an existing table are replaced.
 */
#include <algorithm>
#include <limits>

#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/libraries.h"
#include "engine_script_support/script/strlib.h"

namespace kx::engine {
namespace {

using Text = const std::string&;
// Given to `count` when a script leaves out where to stop.
constexpr double End = std::numeric_limits<double>::max();

// Without one of its first arguments a function says so instead of failing.
FunctionRef unlessNil(std::size_t needed, FunctionRef inner) {
  // A missing argument counts as nil. The script gets two results, nil and the message, where the
  // conversion to a text would throw. With `needed` 2 and one argument, i = 1 reaches the size and
  // gives the message. Arguments of another wrong kind still go on to `inner`.
  return std::make_shared<Function>(Function{[needed, inner = std::move(inner)](Args arguments) -> Results {
    for (std::size_t i = 0; i < needed; ++i)
      if (i >= arguments.size() || arguments[i].isNil())
        return {Any(), needed == 1 ? "the string parameter is nil" : "the string or the sub-string parameter is nil"};
    return inner->call(arguments);
  }});
}

template <class F>
FunctionRef text(F inner) {
  return unlessNil(1, function(std::move(inner)));
}
template <class F>
FunctionRef twoTexts(F inner) {
  return unlessNil(2, function(std::move(inner)));
}

// `all_of` is true for an empty text, so these tests are too.
FunctionRef each(bool (*test)(char)) {
  return text([test](Text str) { return std::ranges::all_of(str, test); });
}

FunctionRef padded(std::string (*pad)(std::string_view, double, std::string_view)) {
  // `n` is an `Any` so that a missing width, or one that is no number, counts as 0 instead of
  // throwing; the text "5" counts as 5.
  return text([pad](Text str, const Any& n, const std::optional<std::string>& ch) {
    return pad(str, numberFrom(n).value_or(0), ch.value_or(" "));
  });
}

Any listOfTexts(const std::vector<std::string>& texts) { return makeList({texts.begin(), texts.end()}); }

void addFirstGroup(Table& strings) {
  for (const auto& [name, value] : {
           // The first entry spells out its type so that the type of the list can be deduced; the
           // rest are plain braces. `startWith` and `endwith` accept a nil text themselves and
           // then give no results, not a message.
           Table::Entry{"startWith", function([](const std::optional<std::string>&str, Text sstr) {
                          return str ? std::optional(strlib::startWith(*str, sstr)) : std::nullopt;
                        })},
           {"endwith", function([](const std::optional<std::string>&str, const std::optional<std::string>&estr) {
              return str && estr ? std::optional(str->ends_with(*estr)) : std::nullopt;
            })},
           {"capitalize", text(strlib::ucfirst)},
           {"count", twoTexts([](Text str, Text substr, std::optional<double> from, std::optional<double> to) {
              return strlib::count(str, substr, from.value_or(1), to.value_or(End));
            })},
           {"expendtabs", text([](Text str, std::optional<int> n) { return strlib::expendtabs(str, n.value_or(8)); })},
           {"isalnum", each(strlib::isalnum)},
           {"isalpha", each(strlib::isalpha)},
           {"isdigit", each(strlib::isdigit)},
           {"islower", each(strlib::islower)},
           {"isupper", each(strlib::isupper)},
           {"join", twoTexts(strlib::join)},
           {"lower", text(strlib::lower)},
           {"upper", text(strlib::upper)},
           {"partition", twoTexts(strlib::partition)},
           {"zfill", text([](Text str, const Any&n) { return strlib::ljust(str, numberFrom(n).value_or(0), "0"); })},
           {"ljust", padded(strlib::ljust)},
           {"rjust", padded(strlib::rjust)},
           {"center", padded(strlib::center)},
       })
    strings.set(name, value);
}

void addSecondGroup(Table& strings) {
  const TableRef entities = makeTable();
  for (const auto& [character, entity] : strlib::Entities) entities->set(std::string(1, character), entity);
  for (const auto& [name, value] : {
           Table::Entry{"_htmlspecialchars_set", entities},
           {"split", function([](const Any&input, const Any&delimiter) -> Any {
              // Both arguments come as `Any` and become texts here, so the usual test for a text
              // or a number doesn't apply. Without pieces the script gets false, not nil.
              const auto pieces = strlib::split(toText(input), toText(delimiter));
              return pieces ? listOfTexts(*pieces) : Any(false);
            })},
           {"htmlspecialchars", function(strlib::htmlspecialchars)},
           {"restorehtmlspecialchars", function(strlib::restorehtmlspecialchars)},
           {"nl2br", function(strlib::nl2br)},
           {"text2html", function(strlib::text2html)},
           {"ltrim", function(strlib::ltrim)},
           {"rtrim", function(strlib::rtrim)},
           {"trim", function(strlib::trim)},
           {"ucfirst", function(strlib::ucfirst)},
           {"urlencode", function([](const Any&input) { return strlib::urlencode(toText(input)); })},
           {"urldecode", function(strlib::urldecode)},
           {"utf8len", function(strlib::utf8len)},
           {"formatnumberthousands", function(strlib::formatnumberthousands)},
       })
    strings.set(name, value);
}

}  // namespace

void addStrings(Table& globals) {
  const TableRef strings = tableAt(globals, "string");
  addFirstGroup(*strings);
  addSecondGroup(*strings);
}

}  // namespace kx::engine
