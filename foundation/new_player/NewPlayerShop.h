#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "foundation/toast/KZToast.h"
#include "platform/values/Value.h"

namespace kx {

class FilePreLoadUtil;
class HostView;
class PageHost;
class ServiceClient;
struct Operation;

// The settings by which packages differ in their offers for new players.
struct NewPlayerShop {
  PageHost& page;
  const ServiceClient& api;
  FilePreLoadUtil& files;
  struct Rows {
    const Operation &reward, &bag, &buyBag, &twist, &buyPacked;
  } rows;
  std::string_view bagAsked;         // the button that opens the bag, as statistics name it
  std::function<HostView&()> layer;  // on which cards stand
  std::function<void(std::string_view button)> pressed;
  std::function<std::string(std::string_view path)> resource;
  ToastLook toast = {.seconds = 2};
  std::function<void(const Value& gift)> owned = {};  // the user has closed the card of a gift that he bought
};

}  // namespace kx
