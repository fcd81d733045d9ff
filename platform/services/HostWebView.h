#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/services/Slot.h"
#include "platform/views/HostView.h"

namespace kx {

// The place of a web page. `host.makeWebView()` gives one.
class HostWebView : public Chained<HostWebView, HostView> {
 public:
  using Loaded = std::function<void(bool ok, const std::string& error)>;
  std::function<void(std::string_view url, const LifeSign& owner, Loaded done)> load;
  std::function<void(std::string_view method, std::string_view json)> call;  // into the web page
  std::function<void()> destroy;

  Slot<std::string, std::string> onBridge;  // method and JSON text; on iOS the method is empty and part of the JSON
  Slot<> onClose;
  Slot<bool> onAppChange;  // the app came to the front, or left it
};

}  // namespace kx
