/*
 * Turns JSON text into values and values back into JSON text. Reading goes through simdjson's
 * on-demand parser: finished values wait on one stack, and a container that closes replaces its
 * own items there, until a single value is left. Writing recurses through the value and hands down
 * a chain of the containers still open, which shows both the depth and a container met inside
 * itself. Both directions keep the same limit of nesting, so the writer produces nothing that the
 * reader would refuse for its depth.
 */
#include "platform/values/Json.h"

#include <simdjson.h>

#include <cmath>

#include "platform/values/Numbers.h"
#include "platform/values/ValueParts.h"

namespace kx {
namespace {

using Kind = Value::Kind;
constexpr int DeepestNesting = 200;

namespace ondemand = simdjson::ondemand;

// Reads the whole text once, from left to right. What is read waits in one line until its container ends and its size
// is known.
class JsonReader {
 public:
  Value read(std::string_view json) {
    // As the only item of a list, a lone text or number is read like any other value.
    std::string padded;
    // simdjson may read beyond the end of the text, so the string needs that much spare capacity;
    // the 2 is for the brackets.
    padded.reserve(json.size() + 2 + simdjson::SIMDJSON_PADDING);
    padded.append("[").append(json).append("]");
    ondemand::document document;
    ondemand::array whole;
    if (m_parser.iterate(padded).get(document) || document.get_array().get(whole)) return {};
    // One value must be left and nothing after it: "1,2" leaves two, "" leaves none, and "[1]]"
    // closes the added list early, with a bracket left over.
    if (!readItems(whole, 0) || m_read.size() != 1 || document.current_location().error() != simdjson::OUT_OF_BOUNDS)
      return {};
    return std::move(m_read.front());
  }

 private:
  bool readItems(ondemand::array& items, int depth) {
    for (auto item : items) {
      ondemand::value value;
      if (item.get(value) || !readValue(value, depth)) return false;
    }
    return true;
  }

  // On success exactly one value more is on m_read, however deep the input was; readList and
  // readMap count on this.
  bool readValue(ondemand::value& value, int depth) {
    ondemand::json_type type;
    if (value.type().get(type)) return false;
    switch (type) {
      // The depth is tested before going down, so a text of 100,000 brackets is refused at the
      // 201st instead of using up the call stack.
      case ondemand::json_type::object: return depth < DeepestNesting && readMap(value, depth + 1);
      case ondemand::json_type::array: return depth < DeepestNesting && readList(value, depth + 1);
      case ondemand::json_type::string: return readText(value);
      case ondemand::json_type::number: return readNumber(value);
      case ondemand::json_type::boolean: return readFlag(value);
      case ondemand::json_type::null: return readNull(value);
    }
    return false;
  }

  // What lies above `first` belongs to this list. For [1,[2,3]] the inner list starts at 1, takes
  // the two values above it and leaves one list in their place, so the outer one finds two items.
  bool readList(ondemand::value& value, int depth) {
    const std::size_t first = m_read.size();
    ondemand::array items;
    if (value.get_array().get(items) || !readItems(items, depth)) return false;
    const auto size = static_cast<std::uint32_t>(m_read.size() - first);
    auto* const list = size ? ValueParts::Storage::makeList(size) : nullptr;
    for (std::size_t at = first; at < m_read.size(); ++at) list->append(std::move(m_read[at]));
    return finish(first, ValueParts::container(Kind::List, list));
  }

  bool readMap(ondemand::value& value, int depth) {
    const std::size_t first = m_read.size();
    ondemand::object fields;
    if (value.get_object().get(fields)) return false;
    for (auto next : fields) {
      ondemand::field field;
      std::string_view key;
      if (std::move(next).get(field) || field.unescaped_key().get(key)) return false;
      m_read.push_back(ValueParts::Key(key).make());
      if (!readValue(field.value(), depth)) return false;
    }
    const auto entries = static_cast<std::uint32_t>((m_read.size() - first) / 2);
    auto* const map = entries ? ValueParts::Storage::makeMap(entries) : nullptr;
    std::uint64_t seen = 0;  // one bit for each hash: most keys are known to be new without a search
    for (std::size_t at = first; at < m_read.size(); at += 2) {
      // Taken before putEntry moves the key away. A clear bit proves the key new; a set one may
      // come from another key with the same low six bits, so it only asks for a search.
      const std::uint64_t bit = std::uint64_t{1} << (ValueParts::Key::hashOf(m_read[at]) & 63);
      putEntry(*map, std::move(m_read[at]), std::move(m_read[at + 1]), seen & bit);
      seen |= bit;
    }
    return finish(first, ValueParts::container(Kind::Map, map));
  }

  // A repeated key keeps its first place and gets the last value, while null takes the entry out:
  // {"a":1,"b":2,"a":3} becomes {"a":3,"b":2}.
  static void putEntry(ValueParts::Storage& map, Value&& key, Value&& value, bool mayBeThere) {
    const std::uint32_t at = mayBeThere ? ValueParts::find(&map, ValueParts::Key(key)) : ValueParts::Nowhere;
    if (at != ValueParts::Nowhere) {
      if (value.isNone())
        ValueParts::takeOut(map, at);
      else
        map.values()[at + 1] = std::move(value);
    } else if (!value.isNone()) {
      ValueParts::append(map, std::move(key), std::move(value));
    }
  }

  bool finish(std::size_t first, Value container) {
    m_read.resize(first);
    m_read.push_back(std::move(container));
    return true;
  }

  bool readText(ondemand::value& value) {
    std::string_view text;
    if (value.get_string().get(text)) return false;
    m_read.emplace_back(text);
    return true;
  }

  // Whole numbers are tried first to stay exact. 5.0 and 9223372036854775808, one more than a
  // signed 64-bit number holds, fall through to real; 1e999 fits neither and fails the whole text.
  bool readNumber(ondemand::value& value) {
    std::int64_t whole;
    double real;
    if (!value.get_int64().get(whole))
      m_read.emplace_back(whole);
    else if (!value.get_double().get(real))
      m_read.emplace_back(real);
    else
      return false;
    return true;
  }

  bool readFlag(ondemand::value& value) {
    bool flag;
    if (value.get_bool().get(flag)) return false;
    m_read.emplace_back(flag);
    return true;
  }

  bool readNull(ondemand::value& value) {
    bool isNull;
    if (value.is_null().get(isNull) || !isNull) return false;
    m_read.emplace_back();
    return true;
  }

  std::vector<Value> m_read;
  ondemand::parser m_parser;
};

class JsonWriter {
 public:
  std::string write(const Value& value) {
    put(value, nullptr);
    return std::move(m_json);
  }

 private:
  // The containers that are being written, from the innermost outwards.
  struct Open {
    const Value& container;
    const Open* outer;
    int depth = outer ? outer->depth + 1 : 1;
  };

  void put(const Value& value, const Open* outer) {
    switch (value.kind()) {
      case Kind::Bool: m_json += value ? "true" : "false"; break;
      case Kind::Whole: m_json += NumberText(value.whole()); break;
      case Kind::Real: putReal(value.num()); break;
      case Kind::Text: putText(ValueParts::chars(value)); break;
      case Kind::Map: putMap({value, outer}); break;
      case Kind::List: putList({value, outer}); break;
      default: m_json += "null";
    }
  }

  void putReal(double number) {
    if (std::isfinite(number))
      m_json += NumberText(number);
    else
      m_json += "null";
  }

  // What cannot be written counts as absent: objects, a container inside itself and what is nested too deep to be
  // read again.
  static bool canWrite(const Value& value, const Open& open) {
    if (!value.isMap() && !value.isList()) return !value.isNone() && value.kind() != Kind::Object;
    if (open.depth == DeepestNesting) return false;
    // Containers are equal here when they are the same one, not when their contents are alike. The
    // same list twice side by side is written twice.
    const Open* outer = &open;
    while (outer && !(outer->container == value)) outer = outer->outer;
    return !outer;
  }

  void putMap(const Open& open) {
    m_json += '{';
    bool first = true;
    for (const auto& [key, value] : open.container.entries()) {
      if (!canWrite(value, open)) continue;
      // Going by written entries, not visited ones, keeps the commas right when the first entry is
      // left out.
      if (!std::exchange(first, false)) m_json += ',';
      putText(key);
      m_json += ':';
      put(value, &open);
    }
    m_json += '}';
  }

  void putList(const Open& open) {
    m_json += '[';
    bool first = true;
    for (const Value& item : open.container.items()) {
      if (!std::exchange(first, false)) m_json += ',';
      put(canWrite(item, open) ? item : Value(), &open);
    }
    m_json += ']';
  }

  void putText(std::string_view text) {
    m_json += '"';
    std::size_t done = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
      // Without the cast, bytes of UTF-8 could be negative, pass for control characters and get
      // escaped.
      const auto c = static_cast<unsigned char>(text[at]);
      if (c >= ' ' && c != '"' && c != '\\') continue;
      // Plain bytes are copied in runs: for a"b, the a goes out at the quotation mark and the b
      // after the loop.
      m_json += text.substr(done, at - done);
      putEscaped(c);
      done = at + 1;
    }
    m_json += text.substr(done);
    m_json += '"';
  }

  void putEscaped(unsigned char c) {
    constexpr std::string_view Named = "\"\\\b\f\n\r\t", Names = "\"\\bfnrt", Hex = "0123456789abcdef";
    m_json += '\\';
    if (const auto at = Named.find(static_cast<char>(c)); at != Named.npos) {
      m_json += Names[at];
    } else {
      m_json.append("u00").append(1, Hex[c >> 4]).append(1, Hex[c & 15]);
    }
  }

  std::string m_json;
};

}  // namespace

Record parseJson(std::string_view json) { return ValueParts::record(JsonReader().read(json)); }
std::string toJson(const Value& value) { return JsonWriter().write(value); }

}  // namespace kx
