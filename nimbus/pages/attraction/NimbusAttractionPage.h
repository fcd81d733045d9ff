#pragma once
#include <string>
#include <string_view>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/attraction/AttractionMainView.h"
#include "nimbus/pages/attraction/FeedAttractionPublish.h"
#include "platform/services/HostNavigator.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

// Posts drift past; the user fishes for one, or throws one of his own.
class NimbusAttractionPage final : public Page {
 public:
  NimbusAttractionPage(PageHost& page, const NimbusSettings& settings);

 private:
  void loadConfig();
  void receive(bool isFree);
  void look();  // whether a wave has been caught, every `m_driftTime` seconds
  Record caught() const;
  void salvage();
  void salvaged(const ApiReply& reply);
  void refused(const ApiReply& reply);
  void end();
  void openPublisher();
  void record(std::string_view requireId, std::string_view action, Record more = Value::map()) const;

  NimbusContext m_nimbus;
  const std::string m_caughtKey;  // where the waves lie that he has not seen yet
  AttractionMainView m_view;
  FeedAttractionPublish::Prompt m_prompt;
  double m_driftTime = 3;
  bool m_isReceiving = false;
  int m_pageNum = 1;
  Value m_requestTime;  // the service's own mark, which it gets back
  Lifetime m_receiving, m_life;
};

}  // namespace kx::nimbus
