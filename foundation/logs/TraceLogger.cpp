/*
 * Gives log messages and trace entities the form that the host's logger takes. Info and error
 * messages go through `line`, which adds the common fields from the options; IM messages go
 * straight to `contentText`, without them. `logTrace` builds a record instead of a line. Each
 * function of the logger may be absent, and its message is then dropped before any text is made.
 */
#include "foundation/logs/TraceLogger.h"

#include <utility>

#include "foundation/logs/masked.h"
#include "foundation/text/Tables.h"
#include "platform/Host.h"
#include "platform/services/HostLogger.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

std::string contentText(const Value& content) {
  if (!content) return "---";
  // Only maps and lists are masked and written as JSON; a plain value is shown as it is.
  return content.isMap() || content.isList() ? toJson(toMap(masked(content))) : content.show();
}

}  // namespace

// The common fields stand under the next position of the message, which becomes a record first.
std::string TraceLogger::line(const Value& message) const {
  const Value common = m_options.common ? m_options.common() : Value::map();
  if (!message) return contentText(common);
  Record record = message.isMap() || message.isList() ? toMap(message) : Value::map({{"msg", message}});
  // A list of two messages gets the common fields under "3"; a map or a single value, which became
  // "msg", gets them under "1".
  record.set(std::to_string(message.isList() ? message.size() + 1 : 1), common);
  return contentText(record);
}

void TraceLogger::logInfo(std::string_view tag, const Value& message) const {
  // `line` runs only when there is somebody to log to, so the options aren't asked for common
  // fields in vain.
  if (const auto& info = m_host.logger.info) info(m_options.business, tag, line(message));
}
void TraceLogger::logError(std::string_view tag, const Value& message) const {
  if (const auto& error = m_host.logger.error) error(m_options.business, tag, line(message));
}
void TraceLogger::logIM(const Value& message) const {
  if (const auto& im = m_host.logger.im) im(m_options.business, TRACE::LOG_TAG::IM, contentText(message));
}

void TraceLogger::logTrace(TraceEntity entity) const {
  const auto& trace = m_host.logger.trace;
  if (!trace) return;
  Record record =
      Value::map({{"biz1", entity.biz1.text()}, {"biz2", entity.biz2.text()}, {"biz3", entity.biz3.text()}});
  if (m_options.roomId) record.set("roomid", m_options.roomId());
  const std::pair<std::string_view, const Value&> contents[] = {{"content", entity.content}, {"msg", entity.msg}};
  // Contents without a value are left out of the record, whereas the fields below are set in any
  // case.
  for (const auto& [key, value] : contents) {
    if (value) record.set(key, contentText(value));
  }
  const std::pair<std::string_view, const Value&> texts[] = {
      {"url", entity.url}, {"extSk1", entity.extSk1}, {"extSk2", entity.extSk2}, {"extSk3", entity.extSk3}};
  // A number becomes text here, but a missing value is passed on as it is and doesn't turn into an
  // empty text.
  for (const auto& [key, value] : texts) record.set(key, value ? Value(value.text()) : value);
  const std::pair<std::string_view, const Value&> others[] = {{"errorCode", entity.errorCode},
                                                              {"errorMsg", entity.errorMsg},
                                                              {"extNk1", entity.extNk1},
                                                              {"extNk2", entity.extNk2},
                                                              {"extNk3", entity.extNk3}};
  // These keep their type, so an error code given as a number is sent as a number.
  for (const auto& [key, value] : others) record.set(key, value);
  trace(m_options.business, record);
}

}  // namespace kx
