/*
 * Builds the goto texts that open script pages and native screens, and wraps the host's optional
 * services so that callers needn't test for them. A script page's address is derived by
 * `urlWithName` from the running page's "url", completed by `script`, and wrapped as JSON by
 * `naming`; `openGoto` hands such a text to the navigator. `m_params` is kept by reference and
 * read at each call, so it must outlive this object.
 */
#include "nimbus/core/VelaWidgets.h"

#include "foundation/page/PageParams.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostLogger.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/values/Numbers.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::size_t ShortestAddress = 24;
constexpr std::string_view Carried[] = {"_bid", "_ibid", "_abid", "_iproj", "_aproj", "_iver", "_aver"};

// `prm` arrives as JSON text and is embedded as a string, so whoever reads the result has to parse
// it a second time.
std::string naming(std::string_view action, const Value& file, std::string_view prm) {
  return toJson(Value::map({{"m", Value::map({{"a", action}, {"t", file}, {"prm", prm}})}}));
}

// Builds count as "1.23.45.6" in four groups, of which the last three have one, four and four digits from the end.
std::string readableVersion(std::string_view version, bool ios) {
  std::string whole(version);
  if (ios) {
    const std::vector<std::string> parts = split(version, ".");
    whole.clear();
    for (std::size_t i = 0; i < parts.size() && parts.size() >= 3; ++i) {
      whole += (i == 1 || i == 2) && parts[i].size() < 4 ? std::string(4 - parts[i].size(), '0') + parts[i] : parts[i];
    }
  }
  const auto takeLast = [&whole](std::size_t digits) {
    // The count is limited to what is left, so a short text gives a shorter or empty part instead
    // of running below zero.
    const std::size_t from = whole.size() - std::min(digits, whole.size());
    std::string part = whole.substr(from);
    whole.resize(from);
    return part;
  };
  const auto takeGroup = [&] {
    // Reading the group as a number drops its leading zeros: "0045" becomes "45".
    const auto number = readReal(takeLast(4));
    return number ? Value(std::int64_t(*number)).text() : "nil";
  };
  const std::string fourth = takeLast(1), third = takeGroup(), second = takeGroup();
  if (!ios && (third == "nil" || second == "nil")) return "离线包-";
  return whole + '.' + second + '.' + third + '.' + fourth;
}

}  // namespace

VelaWidgets::VelaWidgets(NimbusContext& nimbus, const PageParams& params)
    : m_nimbus(nimbus), m_params(params), m_begun(nimbus.page().now()) {
  // Only pages from a test address show their version, a second after this object is made.
  if (m_params.text("url").find("https://test") != std::string::npos)
    nimbus.page().after(1, m_life, [this] { showScriptVersion(); });
}

void VelaWidgets::showScriptVersion() {
  const std::string& version = m_nimbus.page().window().packageVersion();
  if (version.size() < 8) return;
  const std::string text = readableVersion(version, m_nimbus.host().system.isIos()) + "（当前内网）";
  addText(m_nimbus.page().window(), text, 10, {200, 60, 50}).left(40).bottom(0).touchable(false);
}

// ---- Pages

// Of the running page's address only the first parameter is kept; what names the package follows anew.
std::string VelaWidgets::urlWithName(std::string_view file, const Value& urlParams) const {
  if (file.empty()) return "";
  const std::string own = m_params.text("url");
  // An own address this short can't serve as a pattern. The case is logged, and the new address is
  // built from the folder of "VelaSource" or, without that, from the configured script address.
  // `urlParams` aren't added on this path; `script` does it.
  if (own.size() < ShortestAddress && own.find("https://test") == own.npos) {
    const int seconds = int(m_nimbus.page().now() - m_begun);
    kibanaRecord(
        "", toJson(Value::map(
                {{"url", own}, {"target_file", file}, {"page", "default"}, {"time_space", std::to_string(seconds)}})));
    const std::string source = m_params.text("VelaSource");
    if (!source.empty()) return source.substr(0, source.rfind('/') + 1) + std::string(file);
    return m_nimbus.settings().scripts + std::string(file) + "?_bid=1001546";
  }
  // For "pages/Feed.js?_bid=7&from=x" and the file "Post.js", the cut leaves
  // "pages/Feed.js?_bid=7", and the replacement below gives "pages/Post.js?_bid=7".
  std::string url = own.substr(0, own.find('&'));
  const std::size_t begin = url.rfind('/') + 1, end = std::min(url.rfind('?'), url.size());
  // If the last slash stands behind the question mark, `end` lies before `begin`; then all that
  // follows the slash is replaced.
  url.replace(begin, end < begin ? url.npos : end - begin, file);
  for (const std::string_view key : Carried) {
    if (m_params.has(key)) url += '&' + std::string(key) + '=' + m_params.text(key);
  }
  for (const auto& [key, value] : urlParams.entries()) url += '&' + std::string(key) + '=' + value.text();
  return url;
}

std::string VelaWidgets::script(std::string_view action, std::string_view file, const Value& params,
                                const Value& urlParams) const {
  std::string url = urlWithName(file, urlParams);
  if (url.empty()) return "";
  // Adds the parameters that the address still lacks, as on the fallback path of `urlWithName`.
  // The first one gets '?' if the address has no query yet, later ones '&'.
  for (const auto& [key, value] : urlParams.entries()) {
    if (url.find(key) == url.npos)
      url += (url.find('?') == url.npos ? '?' : '&') + std::string(key) + '=' + value.text();
  }
  Record prm = Value::map();
  // Set after the merge, so that a "url" among the caller's `params` can't displace the page's
  // address.
  prm.merge(params).set("url", url);
  return naming(action, file, toJson(prm));
}

std::string VelaWidgets::gotoVelaString(std::string_view file, const Value& params, const Value& urlParams) const {
  return script("goto_vela_page", file, params, urlParams);
}
std::string VelaWidgets::gotoHalfVelaString(std::string_view file, const Value& params, const Value& urlParams) const {
  return script("goto_Half_ScrollBase", file, params, urlParams);
}

std::string VelaWidgets::gotoNativeString(std::string_view action, const Value& params) {
  return gotoNativeStringPrm(action, toJson(params.isMap() ? params : Value::map()));
}
std::string VelaWidgets::gotoNativeStringPrm(std::string_view action, std::string_view prm) {
  return action.empty() ? "" : naming(action, {}, prm);
}

bool VelaWidgets::openGoto(std::string_view gotoText) const {
  if (gotoText.empty()) return false;
  m_nimbus.host().navigator.open(gotoText);
  return true;
}

// ---- Services

void VelaWidgets::doShake(int level) const {
  if (const auto& vibrate = m_nimbus.host().nimbus.vibrate) vibrate(level);
}

void VelaWidgets::updateRemainStar(const Value& count) const {
  const auto& set = m_nimbus.host().nimbus.setStars;
  // Zero is a valid count and is passed on. A value without a number reads as -1 and leaves the
  // app's count alone.
  if (set && count.num(-1) >= 0) set(int(count.whole()));
}

int VelaWidgets::getRemainStar() const {
  const auto& stars = m_nimbus.host().nimbus.stars;
  return stars ? stars() : -1;
}

bool VelaWidgets::isBusinessConflict() const {
  const auto& conflict = m_nimbus.host().nimbus.businessConflict;
  return conflict && conflict();
}

void VelaWidgets::closeSpecialVelaPage(std::string_view file) const {
  if (const auto& close = m_nimbus.host().nimbus.closePage) close(file);
}

void VelaWidgets::registerDone() const {
  if (const auto& done = m_nimbus.host().nimbus.registered) done();
}

void VelaWidgets::kibanaRecord(std::string_view key, std::string_view text) const {
  const auto& upload = m_nimbus.host().logger.upload;
  if (!upload || text.empty()) return;
  // Without a key the record goes to the one for the platform. An empty text has already been
  // dropped above.
  if (key.empty()) key = m_nimbus.host().system.isIos() ? "nimbus_vela_kibana_ios" : "nimbus_vela_kibana_android";
  upload(key, m_params.text("offlineVersion", "--") + std::string(text));
}

}  // namespace kx::nimbus
