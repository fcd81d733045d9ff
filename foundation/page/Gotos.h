#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {

class PageHost;

// Texts that name a page, for `host.navigator.open`. All builders are pure; their parameters are copied.
namespace gotos {

// {"m":{"a":action,"prm":"{...}"}}
std::string action(std::string_view action, const Value& prm);

// A page script opened by its entry, on a dim ground. The caller's parameters win over "url" and "entry".
std::string entry(std::string_view url, std::string_view entry, const Value& params = {});

// A web page: over the whole screen, or as a panel above the page.
std::string web(std::string_view url, bool fullScreen);

// Where users buy coins.
std::string coinShop();

// Changes marks of a goto; absent ones stay as they were. A text that is no goto action is returned as it is.
struct Marks {
  std::optional<std::string> source, ext, innerSource;
};
std::string marked(std::string_view gotoText, const Marks& marks);

}  // namespace gotos

// Leads to pages of the page's own package, by rewriting the address of its script.
class VelaPageManager {
 public:
  struct Bundle {
    std::string_view ios, android;
  };
  VelaPageManager(const PageHost& page, Bundle bundle) : m_page(page), m_bundle(bundle) {}

  // `params` gain the page's own "source", "m_ext" and "ext" where they have none. An empty page gives an empty text.
  std::string getActionMap(std::string_view page, const Value& params = {}, const Value& gotoType = {}) const;
  std::string buildRoomGoto(std::string_view page, const Value& params, const RoomId& roomId,
                            std::string_view url = "") const;

 private:
  std::string addressOf(std::string_view page, const Value& gotoType) const;
  const PageHost& m_page;
  const Bundle m_bundle;
};

}  // namespace kx
