#pragma once
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class PageHost;

// Log lines for a later search for faults. A business names the package that writes.
struct HostLogger {
  using Text = std::string_view;
  using Line = std::function<void(Text business, Text tag, Text line)>;
  Line info, error, im;
  std::function<void(Text business, const Value&record)> pageView, click, trace;
  std::function<void(Text key, Text text)> upload;
  std::function<void(Text channel, Text topic, Text body)> realtime;

  PageHost* subject = nullptr;  // the page whose code runs, if known: errors count as its own
};

}  // namespace kx
