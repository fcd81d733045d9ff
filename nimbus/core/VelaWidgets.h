#pragma once
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class PageParams;
}

namespace kx::nimbus {

class NimbusContext;

// Texts that name pages, and the app's own services: a service that the app lacks gives a neutral answer.
class VelaWidgets {
 public:
  VelaWidgets(NimbusContext& nimbus, const PageParams& params);

  // ---- Pages of the package, whose addresses follow from that of the running page. `urlParams` become part of the
  // address: they tell the app how to show the page.
  std::string urlWithName(std::string_view file, const Value& urlParams = {}) const;
  std::string gotoVelaString(std::string_view file, const Value& params = {}, const Value& urlParams = {}) const;
  std::string gotoHalfVelaString(std::string_view file, const Value& params = {}, const Value& urlParams = {}) const;
  // ---- Screens of the app. "url" opens a web page.
  static std::string gotoNativeString(std::string_view action, const Value& params = {});
  static std::string gotoNativeStringPrm(std::string_view action, std::string_view prm);

  // Opens a goto that a server or a builder made. An empty one opens nothing, and gives false.
  bool openGoto(std::string_view gotoText) const;

  // ---- Services
  void doShake(int level = 0) const;
  void updateRemainStar(const Value& count) const;
  int getRemainStar() const;  // -1: the app can't tell
  bool isBusinessConflict() const;
  void closeSpecialVelaPage(std::string_view file) const;
  void registerDone() const;
  void kibanaRecord(std::string_view key, std::string_view text) const;

 private:
  std::string script(std::string_view action, std::string_view file, const Value& params, const Value& urlParams) const;
  void showScriptVersion();

  NimbusContext& m_nimbus;
  const PageParams& m_params;
  const double m_begun;
  Lifetime m_life;
};

}  // namespace kx::nimbus
