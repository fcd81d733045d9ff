/*
 * Turns fields, or a single file, into request bodies and back. Both readers cut pieces off the
 * front of a view that shrinks as they go. Characters that would break the format are escaped on
 * writing and restored on reading.
 */
#include "platform/services/HttpForm.h"

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

// Cuts off and gives what stands before the separator; all when there is none.
std::string_view takeUntil(std::string_view& text, std::string_view separator) {
  // Without a separator `end` is npos: the whole text is taken and nothing remains.
  const auto end = text.find(separator);
  const std::string_view taken = text.substr(0, end);
  text.remove_prefix(end == text.npos ? text.size() : end + separator.size());
  return taken;
}

// The plus signs are replaced before decoding. A real plus arrives as %2B and would otherwise end
// up as a space.
std::string decodedField(std::string_view text) { return urlDecoded(replaced(std::string(text), "+", " ")); }

// Names stand between quotation marks on a line of their own.
std::string quotedName(std::string_view name) {
  return replaced(replaced(replaced(std::string(name), "\"", "%22"), "\r", "%0D"), "\n", "%0A");
}

std::string nameAfter(std::string_view header, std::string_view key) {
  const auto at = header.find(key);
  if (at == header.npos) return "";
  header.remove_prefix(at + key.size());
  const std::string name(takeUntil(header, "\""));
  return replaced(replaced(replaced(name, "%22", "\""), "%0D", "\r"), "%0A", "\n");
}

}  // namespace

std::string HttpForm::write(const Value& fields) {
  std::string body;
  for (const auto& [key, value] : fields.entries()) {
    if (value.isNone() || value.kind() == Value::Kind::Object) continue;
    if (!body.empty()) body += '&';
    // Texts and numbers go as they are, since JSON would put quotation marks around a text.
    body += urlEncoded(key) + '=' + urlEncoded(value.isText() || value.isNumber() ? value.text() : toJson(value));
  }
  return body;
}

Value HttpForm::read(std::string_view body) {
  Record fields = Value::map();
  while (!body.empty()) {
    std::string_view value = takeUntil(body, "&");
    const std::string_view key = takeUntil(value, "=");
    // A field without a name is dropped; one without "=" gets an empty value.
    if (!key.empty()) fields.set(decodedField(key), decodedField(value));
  }
  return fields;
}

std::string HttpFilePart::contentType(std::string_view boundary) {
  return "multipart/form-data; boundary=" + std::string(boundary);
}

std::string HttpFilePart::write(std::string_view boundary) const {
  const std::string line = "--" + std::string(boundary);
  return line + "\r\nContent-Disposition: form-data; name=\"" + quotedName(field) + "\"; filename=\"" +
         quotedName(name) + "\"\r\nContent-Type: application/octet-stream\r\n\r\n" + bytes + "\r\n" + line + "--\r\n";
}

HttpFilePart HttpFilePart::read(std::string_view contentType, std::string_view body) {
  takeUntil(contentType, "boundary=");
  // Parameters after the boundary and quotation marks around it are removed. When there is no
  // boundary, just the two dashes are left.
  const std::string line = "--" + replaced(std::string(takeUntil(contentType, ";")), "\"", "");
  if (line == "--") return {};
  // If the opening line or the end of the header is missing, the body becomes empty and the search
  // for the closing line fails as well.
  takeUntil(body, line + "\r\n");
  const std::string_view header = takeUntil(body, "\r\n\r\n");
  // The line break before the closing line belongs to the boundary and not to the file.
  const auto end = body.find("\r\n" + line);
  if (end == body.npos) return {};
  // The "; " in front keeps `name="` from being found inside `filename="`.
  return {nameAfter(header, "; name=\""), nameAfter(header, "; filename=\""), std::string(body.substr(0, end))};
}

}  // namespace kx
