#pragma once
#include <string>
#include <string_view>

namespace kx {

class PageHost;
class TraceLogger;
class Value;

std::string packageId(const PageHost& page);  // of the scripts that the page runs; empty when unknown

// A value from outside that is not what it should be. The page goes on without it, and its makers get a trace.
void reportCheckError(const PageHost& page, const TraceLogger& trace, std::string_view tag, std::string_view message);

// Reports a text that should be a colour and isn't; `what` names its source. An empty text only means: no colour.
void checkColorFormat(const PageHost& page, const TraceLogger& trace, std::string_view what, std::string_view color);

// Checks all colours in a record, however deep they lie. Call it once, when the record comes: drawing then needs no
// check.
void checkColors(const PageHost& page, const TraceLogger& trace, const Value& record);

}  // namespace kx
