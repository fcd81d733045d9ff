/*
 * Reads and writes the fields of script values and calls script functions. Reading and writing
 * visit the kind that an `Any` holds: tables and objects look the name up, while value types turn
 * it into a place among their components. The conversions between records and value types build on
 * those names, and `member` adds what a type's global table holds. The other ways to call end in
 * the first `call`, which counts the depth.
 */
#include "engine_script_support/script/calls.h"

#include <charconv>

#include "engine_script_support/values/text.h"

namespace kx::engine {
namespace {

// How often scripts count: the place of "y" or "_23" among the components.
template <ValueType T>
std::optional<std::size_t> placeOf(std::string_view name) {
  constexpr std::size_t Size = Components<T>().size();
  if constexpr (requires(T value) { value.x; }) {
    // The length is tested first because `find` would give 0 for an empty name and for "xy". With
    // two components, "z" is found at 2, which is not below Size, so it has no place.
    const std::size_t place = name.size() == 1 ? std::string_view("xyzw").find(name) : Size;
    return place < Size ? std::optional(place) : std::nullopt;
  } else {
    constexpr std::size_t Rows = Size == 9 ? 3 : 4;
    if (name.size() != 3 || name[0] != '_') return {};
    // A character below '1' wraps around to a huge number, so one comparison with Rows refuses
    // both ends. "_23" is row 1, column 2: place 5 with three rows, 6 with four.
    const auto row = std::size_t(name[1] - '1'), column = std::size_t(name[2] - '1');
    return row < Rows && column < Rows ? std::optional(row * Rows + column) : std::nullopt;
  }
}

Any listOf(double number) { return number; }
template <class T, std::size_t N>
Any listOf(const std::array<T, N>& components) {
  std::vector<Any> items;
  for (const T& component : components) items.push_back(listOf(component));
  return makeList(std::move(items));
}

template <ValueType T>
Any fieldOf(const T& value, std::string_view name) {
  if (const auto place = placeOf<T>(name)) return componentsOf(value)[*place];
  if (name == "XType") return T::XType;
  return name == "m" ? listOf(value.m()) : Any();
}

template <ValueType T>
void setFieldOf(T& value, std::string_view name, const Any& to) {
  const auto place = placeOf<T>(name);
  const std::optional<double> number = numberFrom(to);
  if (!place || !number)
    throw ScriptError("a " + std::string(T::XType) + " can't hold a " + plainKind(to) + " as " + std::string(name));
  // Reached only with a valid place and number, so a refused write leaves the value as it was.
  Components<T> components = componentsOf(value);
  components[*place] = *number;
  value = fromComponents<T>(components);
}

[[noreturn]] void throwNoFields(const Any& value, std::string_view name) {
  throw ScriptError("attempt to index a " + plainKind(value) + " value (field '" + std::string(name) + "')");
}

// The inverse of `placeOf`: with three rows, place 5 is row 5 / 3 = 1 and column 5 % 3 = 2, hence
// "_23".
template <ValueType T>
std::string nameOf(std::size_t place) {
  if constexpr (requires(T value) { value.x; }) return std::string(1, "xyzw"[place]);
  constexpr std::size_t Rows = Components<T>().size() == 9 ? 3 : 4;
  return {'_', char('1' + place / Rows), char('1' + place % Rows)};
}

template <ValueType T>
TableRef tableOf(const T& value) {
  static const auto OwnKind = std::make_shared<const Behaviour>();  // no other table equals it
  const TableRef table = makeTable();
  const Components<T> components = componentsOf(value);
  for (std::size_t i = 0; i < components.size(); ++i) table->set(nameOf<T>(i), components[i]);
  table->behaviour = OwnKind;
  return table;
}

// Lasts as long as a call. Functions that call one another without end are an error of their script, before they have
// used up the stack of the program.
class CallDepth {
 public:
  CallDepth() {
    // Thrown before the count goes up, as no destructor runs for an object whose constructor
    // throws.
    if (s_depth >= MaxDepth) throw ScriptError("stack overflow: functions call one another without end");
    ++s_depth;
  }
  ~CallDepth() { --s_depth; }
  CallDepth(const CallDepth&) = delete;
  CallDepth& operator=(const CallDepth&) = delete;

 private:
  static constexpr int MaxDepth = 1000;  // each takes a kilobyte or two
  static inline thread_local int s_depth = 0;
};

}  // namespace

std::optional<double> numberFrom(const Any& value) {
  const std::string* text = value.as<std::string>();
  if (!text) return value.as<double>() ? std::optional(*value.as<double>()) : std::nullopt;
  double number = 0;
  const char* end = text->data() + text->size();
  // `from_chars` skips no blanks and stops at the first character that doesn't belong, so "12" is
  // a number but " 12", "12px" and an empty text are none.
  const auto [stop, error] = std::from_chars(text->data(), end, number);
  return stop == end && error == std::errc() ? std::optional(number) : std::nullopt;
}

Any field(const Any& record, std::string_view name) {
  return std::visit(
      [&]<class Held>(const Held& held) -> Any {
        if constexpr (std::same_as<Held, TableRef> || std::same_as<Held, Object>)
          return held->get(name);
        else if constexpr (requires { fieldOf(*held, name); })
          return fieldOf(*held, name);
        else
          throwNoFields(record, name);
      },
      record.kinds());
}

void setField(const Any& record, std::string_view name, const Any& value) {
  std::visit(
      [&]<class Held>(const Held& held) {
        if constexpr (std::same_as<Held, TableRef>)
          held->set(name, value);
        else if constexpr (std::same_as<Held, Object>)
          held->fields.set(name, value);
        else if constexpr (requires { setFieldOf(*held, name, value); })
          setFieldOf(*held, name, value);
        else
          throwNoFields(record, name);
      },
      record.kinds());
}

template <ValueType T>
T read(const Any& record) {
  if (const T* value = record.as<T>()) return *value;
  Components<T> components;
  // Going by names lets an XVECTOR4 serve as an XVECTOR3, its w ignored; an XVECTOR2 throws at
  // "z", which it reads as nil.
  for (std::size_t i = 0; i < components.size(); ++i) {
    const std::string name = nameOf<T>(i);
    const Any component = field(record, name);
    const std::optional<double> number = numberFrom(component);
    if (!number)
      throw ScriptError("attempt to perform arithmetic on a " + plainKind(component) + " value (field '" + name + "')");
    components[i] = *number;
  }
  return fromComponents<T>(components);
}
// The body of `read` stands in this file, so a type must be listed here for other files to link
// with it.
template XVECTOR2 read(const Any&);
template XVECTOR3 read(const Any&);
template XVECTOR4 read(const Any&);
template XMATRIX3 read(const Any&);
template XMATRIX4 read(const Any&);
template XQUATERNION read(const Any&);

TableRef asTable(const Any& record) {
  return std::visit(
      []<class Held>(const Held& held) -> TableRef {
        if constexpr (std::same_as<Held, TableRef>)
          return held;
        else if constexpr (requires { tableOf(*held); })
          return tableOf(*held);
        else
          return nullptr;
      },
      record.kinds());
}

Results call(const Any& function, Args arguments) {
  const CallDepth depth;
  // `held` keeps the function alive while it runs, even if the script drops its last other
  // reference.
  if (const FunctionRef held = function.share<Function>()) return held->call(arguments);
  // The function of a callable table gets the arguments alone, without the table in front.
  if (const TableRef table = function.share<Table>(); table && table->behaviour && table->behaviour->call)
    return table->behaviour->call->call(arguments);
  throw ScriptError("attempt to call a " + plainKind(function) + " value");
}

Results call(const Table& globals, std::string_view path, const std::vector<Any>& arguments) {
  std::size_t end = path.find('.');
  // Without a dot `end` is npos and `substr` takes the whole path. A name that is missing on the
  // way is nil, so the next `field` throws.
  Any found = globals.get(path.substr(0, end));
  while (end != path.npos) {
    path.remove_prefix(end + 1);
    end = path.find('.');
    found = field(found, path.substr(0, end));
  }
  return call(found, arguments);
}

Any member(const Table& globals, const Any& record, std::string_view name) {
  if (record.as<Table>() || record.as<EngineObject>()) return field(record, name);
  const Any type = globals.get(typeName(record));
  if (!type.as<Table>()) throwNoFields(record, name);
  // `field` would throw for a text, so only its type is asked. For other values a component wins
  // over an entry of the type with the same name.
  const Any own = record.as<std::string>() ? Any() : field(record, name);
  return own.isNil() ? field(type, name) : own;
}

Results callMethod(const Table& globals, const Any& self, std::string_view name, Args arguments) {
  // The receiver becomes the first argument. `all` has to live until the call returns, as `Args`
  // only views it.
  std::vector<Any> all{self};
  all.insert(all.end(), arguments.begin(), arguments.end());
  return call(member(globals, self, name), all);
}

}  // namespace kx::engine
