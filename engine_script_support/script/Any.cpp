/*
 * Compares script values and puts their types and contents into words, each time by visiting the
 * variant inside Any. Type names and texts of tables can come from the script itself, through an
 * XType entry or the text function of the table's behaviour.
 */
#include "engine_script_support/script/Any.h"

#include "engine_script_support/script/Table.h"
#include "engine_script_support/script/calls.h"
#include "engine_script_support/values/text.h"

namespace kx::engine {
namespace {

// Joins lambdas into one visitor. A `const auto&` case takes only the kinds that no closer case
// fits.
template <class... Cases>
struct Overloaded : Cases... {
  using Cases::operator()...;
};

std::string addressText(std::string_view kind, const void* address) {
  char text[32];
  std::snprintf(text, sizeof text, ": %p", address);
  return std::string(kind) + text;
}

}  // namespace

// The index check comes first, as b.as<T>() would be null for another kind. So 1 and "1" are
// unequal, and two nils are equal.
bool operator==(const Any& a, const Any& b) {
  return a.kinds().index() == b.kinds().index() &&
         std::visit(Overloaded{[&]<ValueType T>(const std::shared_ptr<T>& value) { return *value == *b.as<T>(); },
                               [&](const auto&) { return a.kinds() == b.kinds(); }},
                    a.kinds());
}

std::string plainKind(const Any& value) {
  // Looked up by the variant's index, so the order must follow Any::Kinds. The assertion below
  // checks only the length, not the order.
  constexpr std::string_view Names[] = {"nil",   "boolean", "number", "string", "table",    "table",   "table",
                                        "table", "table",   "table",  "table",  "function", "userdata"};
  static_assert(std::size(Names) == std::variant_size_v<Any::Kinds>);
  return std::string(Names[value.kinds().index()]);
}

std::string typeName(const Any& value) {
  return std::visit(Overloaded{[]<ValueType T>(const std::shared_ptr<T>&) { return std::string(T::XType); },
                               [&](const TableRef& table) {
                                 // get also asks the fallbacks, so a table can take its tag from
                                 // there. A tag that is not text is ignored.
                                 const Any tag = table->get("XType");
                                 return tag.as<std::string>() ? *tag.as<std::string>() : plainKind(value);
                               },
                               [&](const auto&) { return plainKind(value); }},
                    value.kinds());
}

std::string toText(const Any& value) {
  return std::visit(
      Overloaded{[](std::monostate) { return std::string("nil"); },
                 [](bool truth) { return std::string(truth ? "true" : "false"); },
                 [](double number) { return toText(number); }, [](const std::string& text) { return text; },
                 []<ValueType T>(const std::shared_ptr<T>& record) { return toText(*record); },
                 [&](const TableRef& table) {
                   // The function receives the table itself, and what it gives goes through toText
                   // again, so it need not be text.
                   if (table->behaviour && table->behaviour->text)
                     return toText(firstOf(table->behaviour->text->call({&value, 1})));
                   return addressText("table", table.get());
                 },
                 [](const FunctionRef& function) { return addressText("function", function.get()); },
                 [](const std::shared_ptr<EngineObject>& object) { return addressText("userdata", object.get()); }},
      value.kinds());
}

}  // namespace kx::engine
