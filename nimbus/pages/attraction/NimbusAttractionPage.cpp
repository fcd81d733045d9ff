/*
 * Lets the user receive waves from the service and open the card for sending one. loadConfig()
 * supplies the timing, the prompt and perhaps a free wave; receive() then runs two loops side by
 * side. salvage() asks the service until it gives a wave or declines, and puts a wave into the
 * preferences; look() checks the preferences at every interval and shows the oldest one. end()
 * stops both loops, whichever of them finishes first.
 */
#include "nimbus/pages/attraction/NimbusAttractionPage.h"

#include <algorithm>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/pages/attraction/AttractionFeedDialog.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view NothingCaught = "未接收到电波", CaughtKey = "Nimbus_drifts_caught";
// LeastWait keeps both loops from spinning: a driftTime or requestSpaceTime of 0.02 becomes 0.1.
constexpr double FreeAfter = 0.2, LeastWait = 0.1;
// Refusals it words itself.
constexpr Operation Salvage = URLType::once(
    URLType::perhaps(URLType::quiet(URLType::DriftSalvage, Toast::Lost), "网络异常，重新接收前请先查看流星"));

// A wave without a type counts as -1 and, like other types besides 0 and 1, opens nothing.
void showCatch(NimbusContext& nimbus, const Value& drift) {
  const double kind = drift["feed"]["type"].num(-1);
  if (kind == 0) openDriftDialog(nimbus, drift, PageFrom::Default);
  if (const auto& show = nimbus.views().worryDialog; show && kind == 1) show(nimbus, drift);
}

}  // namespace

// The key ends in the user's id, so two accounts on one phone keep their waves apart. m_nimbus has
// to be built first, as both the key and the view use it.
NimbusAttractionPage::NimbusAttractionPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings),
      m_caughtKey(std::string(CaughtKey) + m_nimbus.user().id()),
      m_view(page.window().background(Paper), m_nimbus,
             {.receive =
                  [this] {
                    record("13114", "content.receive_feed");
                    receive(false);
                  },
              .publish = [this] { openPublisher(); }}) {
  page.window().statusBarByLook();
  page.window().add<NavView>(page).titleText("引力").groundAlpha(0);
  loadConfig();
}

void NimbusAttractionPage::loadConfig() {
  m_nimbus.api().call(URLType::DriftConfig, Value::map(), m_life, [this](const ApiReply& reply) {
    if (!reply.ok || !reply.reply["data"].isMap()) return;
    m_driftTime = std::max(reply.data["driftTime"].num(m_driftTime), LeastWait);
    m_prompt = {reply.data["publishDesc"].text(), reply.data["publishDescId"].whole()};
    m_view.updateInfo(reply.data);
    // A wave kept from an earlier visit starts the light without a tap, just as a free one does.
    if (reply.data["freeSalvage"].num() == 1 || m_nimbus.host().preferences.get(m_caughtKey)) {
      m_nimbus.page().after(FreeAfter, m_life, [this] {
        if (isUndisturbed(m_nimbus.page())) receive(true);  // whoever writes a wave of his own asks for it later
      });
    }
  });
}

// ---- Receiving

// The free wave may come due when the user has just asked for one: what that brings must not get lost.
void NimbusAttractionPage::receive(bool isFree) {
  if (std::exchange(m_isReceiving, true)) return;
  m_receiving.restart();
  m_view.startSlave(isFree);
  // The page count starts again with every receiving, whereas m_requestTime lives on from the last
  // one.
  m_pageNum = 1;
  m_nimbus.page().after(m_driftTime, m_receiving, [this] { look(); });
  // A kept wave is shown first; asking now would pay for another.
  if (caught().empty()) salvage();
}

// A wave that comes at once still waits for the light to whirl.
void NimbusAttractionPage::look() {
  Record waves = caught();
  // With an interval of 3 s, a wave that comes after 2 s is shown at 3, one that comes after 4 s
  // at 6.
  if (waves.empty()) return m_nimbus.page().after(m_driftTime, m_receiving, [this] { look(); });
  const Value drift = waves[0];
  TextStore& kept = m_nimbus.host().preferences;
  // An emptied list takes its key along, because loadConfig() starts a receiving when it finds
  // something under that key.
  if (waves.removeAt(0).empty()) {
    kept.remove(m_caughtKey);
  } else {
    kept.set(m_caughtKey, toJson(waves));
  }
  end();
  showCatch(m_nimbus, drift);
}

// What is caught has been paid for. Whoever leaves before he sees it finds it when he comes back, also when he has
// asked for another one by then: the oldest comes first.
Record NimbusAttractionPage::caught() const { return parseJson(m_nimbus.host().preferences.get(m_caughtKey, "[]")); }

void NimbusAttractionPage::salvage() {
  Record fields = Value::map({{"pageNum", m_pageNum++},
                              {"velaVersion", Value(m_nimbus.page().window().packageVersion()).num()},
                              {"source", SourceFrom::attraction}});
  fields.set("requestTime", m_requestTime);
  // This runs for as long as the host lives, so it captures the store and the key but not the
  // page. It reads the list afresh and adds at the end, which keeps the oldest first.
  const auto keep = [&kept = m_nimbus.host().preferences, key = m_caughtKey](const ApiReply& reply) {
    if (reply.ok && reply.data["feed"]) kept.set(key, toJson(parseJson(kept.get(key, "[]")).add(reply.data)));
  };
  m_nimbus.api().call(Salvage, fields, m_nimbus.host().life(), keep, m_receiving, [this](const ApiReply& reply) {
    if (reply.ok) return salvaged(reply);
    refused(reply);
  });
}

void NimbusAttractionPage::salvaged(const ApiReply& reply) {
  const double wait = reply.data["requestSpaceTime"].num(1);
  // The wave is in the store by way of `keep`; showing it is left to look().
  if (reply.data["feed"]) return;
  const bool isMap = reply.reply["data"].isMap();
  if (isMap) m_requestTime = reply.data["requestTime"];
  // A missing requestSpaceTime means asking again in 1 s. A value of 0, or data that is no map,
  // ends the search.
  if (isMap && wait != 0) {
    return m_nimbus.page().after(std::max(wait, LeastWait), m_receiving, [this] { salvage(); });
  }
  m_nimbus.toast(NothingCaught);
  end();
}

void NimbusAttractionPage::refused(const ApiReply& reply) {
  const Value code = reply.error["errcode"];
  const std::string why = reply.error["errmsg"].text();
  end();
  if (code.whole() == Refusal::NoMeteorsToDrift) return showNoStarAlert(m_nimbus);
  if (!why.empty() && !(code && code.num() == 0)) m_nimbus.toast(why);
}

void NimbusAttractionPage::end() {
  // The restart drops the pending look() and salvage() timers, so neither acts on a receiving that
  // is over.
  m_isReceiving = false;
  m_receiving.restart();
  m_view.revert();
}

// ---- Throwing

void NimbusAttractionPage::openPublisher() {
  record("13115", "content.send_feed", Value::map({{"content_id", m_prompt.id}}));
  m_nimbus.page().window().above(PageWindow::Above::Dialog).add<FeedAttractionPublish>(m_nimbus, m_prompt).show();
}

void NimbusAttractionPage::record(std::string_view requireId, std::string_view action, Record more) const {
  more.set("orvane_id", m_nimbus.user().id()).set("kanu_id", m_nimbus.host().user.id);
  recordClick(m_nimbus.host(), {requireId, "orbelle.drift", action, "", more});
}

}  // namespace kx::nimbus
