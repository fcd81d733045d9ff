#pragma once
#include <memory>
#include <string_view>

#include "platform/PageHost.h"
#include "platform/values/Value.h"

namespace kx {
class PageParams;
}

namespace kx::nimbus {

class FeatureUser;
class FeedActionHandler;
class NimbReqHandler;
class NimbusCommonUtil;
class Posts;
class SharedPlayer;
class VelaWidgets;
struct InPageViews;
struct NimbusSettings;

// All that one page of the feature shares, in the order in which it starts; it ends in reverse. Include the header of a
// service where you use it: "nimbus/core/NimbusCommonUtil.h" for `nimbus.open()`.
class NimbusContext {
 public:
  NimbusContext(PageHost& page, const NimbusSettings& settings);
  ~NimbusContext();
  NimbusContext(const NimbusContext&) = delete;
  NimbusContext& operator=(const NimbusContext&) = delete;

  PageHost& page() const { return m_page; }
  Host& host() const { return m_page.host(); }
  const NimbusSettings& settings() const { return m_settings; }

  const PageParams& params() const;    // what the page was opened with
  VelaWidgets& app() const;            // texts that name pages, and the app's own services with their fallbacks
  NimbReqHandler& api() const;         // the feature's service
  FeatureUser& user() const;           // the user of these pages
  NimbusCommonUtil& open() const;      // every page that can be opened
  SharedPlayer& player() const;        // the voice that plays now
  Posts& posts() const;                // the posts that the page shows, each one record
  FeedActionHandler& actions() const;  // handles taps on cards
  const InPageViews& views() const;    // views of other folders that open above a page

  // For what must still happen when a view has gone, but not when the page has.
  const Lifetime& life() const;

  void toast(std::string_view text) const;  // a toast of the app, as long as other toasts of these pages
  void toast(std::string_view text, double seconds) const;

 private:
  struct Services;
  PageHost& m_page;
  const NimbusSettings& m_settings;
  std::unique_ptr<Services> m_services;
};

}  // namespace kx::nimbus
