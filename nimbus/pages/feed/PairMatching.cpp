/*
 * Waits for the service's notice that a pair exists, fetches the pair and hands it to a dialog
 * where the user accepts or refuses. A notice leads through checkPair to getPairData; the answer
 * waits for m_whenAtRest and then reaches handlePairResult, whose dialog callbacks end in
 * refusePair and acceptPair. m_hasNews, m_isShown and m_isPairing decide whether a request starts,
 * and m_dismiss holds the way to close the dialog.
 */
#include "nimbus/pages/feed/PairMatching.h"

#include <utility>

#include "foundation/page/leadOn.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostLogger.h"
#include "platform/services/HostUserProfile.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double WomenWait = 3;
constexpr int ManyRecommended = 999;

void note(const NimbusContext& nimbus, std::string_view line) {
  if (const auto& write = nimbus.host().logger.realtime) write("kanu-basic", "Nimbus", line);
}

}  // namespace

PairMatching::PairMatching(NimbusContext& nimbus, WhenAtRest whenAtRest)
    : m_nimbus(nimbus), m_whenAtRest(std::move(whenAtRest)) {
  nimbus.page().window().onAppear(m_life, [this] { m_isShown = true; });
  nimbus.page().window().onDisappear(m_life, [this] { m_isShown = false; });
  nimbus.host().events.on("event_pair_notice", m_life, [this](const Value&) {
    note(m_nimbus, "checkPair2");
    m_hasNews = true;
    checkPair();
  });
}

void PairMatching::checkPair() {
  if (!m_hasNews || !m_isShown || m_isPairing) return;
  if (m_nimbus.host().user.gender == "F") {
    m_nimbus.page().after(WomenWait, m_life, [this] { getPairData(); });
  } else {
    getPairData();
  }
}

void PairMatching::getPairData() {
  // Two notices within the wait of three both pass checkPair, since m_isPairing becomes true only
  // here; the exchange turns the second timer away while the first is still at work.
  if (std::exchange(m_isPairing, true)) return;
  m_nimbus.api().call(URLType::GetPairData, Value::map(), m_life, [this](const ApiReply& reply) {
    if (!reply.ok || !reply.reply["data"].isMap()) {
      m_isPairing = false;
      return;
    }
    if (const auto dismiss = std::exchange(m_dismiss, nullptr)) dismiss();  // the pair before
    // m_isPairing stays true until the feed rests, so a notice that comes meanwhile starts no
    // second request.
    m_whenAtRest([this, pair = reply.data] {
      m_isPairing = false;
      handlePairResult(pair);
    });
  });
  note(m_nimbus, "getPairData2");
}

void PairMatching::handlePairResult(const Value& pair) {
  const auto& show = m_nimbus.views().pairDialog;
  if (!show) return;
  const std::string id = pair["remoteUserId"].text();
  // The comparison is strict: a recommendCount of 999 leaves small false, 1000 makes it true.
  m_dismiss = show(m_nimbus, {.data = pair,
                              .small = pair["recommendCount"].num() > ManyRecommended,
                              .closed = m_life.guard([this, id] { refusePair(id); }),
                              .accepted = m_life.guard([this, id] { acceptPair(id); })});
}

void PairMatching::end() {
  m_hasNews = false;
  m_dismiss = {};
}

void PairMatching::refusePair(const UserId& userId) {
  end();
  m_accepting.restart();  // whoever has agreed before has thought better of it
  m_nimbus.api().call(URLType::RefusePair, {{"remoteUserId", userId}});
}

void PairMatching::acceptPair(const UserId& userId) {
  // m_dismiss is kept here: the dialog stays until the service agrees, and a failed answer leaves
  // it as it is.
  m_hasNews = false;
  m_nimbus.api().call(URLType::AcceptPair, {{"remoteUserId", userId}}, m_accepting,
                      [this, userId](const ApiReply& reply) {
                        if (!reply.ok) return;
                        if (!userId.empty() && isOnTop(m_nimbus.page())) m_nimbus.open().gotoChat(userId);
                        // Taken out before end(), which empties m_dismiss and would leave nothing
                        // to call.
                        const auto dismiss = std::exchange(m_dismiss, nullptr);
                        end();
                        if (dismiss) dismiss();
                      });
}

}  // namespace kx::nimbus
