/*
 * Shows the host of a radio show who has asked to speak, in a sheet from which they can be let on.
 * The queue is requested once, when the page opens, and its answer fills m_applicants, from which
 * the table draws its rows. A tap in a row leads to shangMaiAction, which asks the service and
 * marks the applicant when it agrees. Whatever changes the list has to call reload afterwards.
 */
#include "nimbus/pages/radio/FMShangMaiPage.h"

#include "foundation/page/PageParams.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/radio/ShangMaiListCell.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double ApplicantsHeight = 450, EmptyTop = 144, DesignWidth = 375;  // the first two grow with the screen
constexpr double TitleHeight = 50, AndroidRest = 30, ToastTime = 1.5;

}  // namespace

// The sheet has to stand before the request is made, as the answer goes to the table and the words
// for an empty list.
FMShangMaiPage::FMShangMaiPage(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  build();
  requestQueue();
}

void FMShangMaiPage::build() {
  PageHost& page = m_nimbus.page();
  // The page closes only when the sheet has slid away.
  PopoverContainerView& sheet =
      openSheet(page).ground(black(0.4)).slideTime(0.3).didDisappear(m_life, [&page] { page.close(); });
  HostLinearLayout& panel = sheet.panel().height(Dim::match());
  HostView& body = panel.corner(15, Corners::Top).background(Box).add<HostView>().width(Dim::match()).weight(1);
  HostView& title = body.add<HostView>().width(Dim::match()).height(TitleHeight).top(0);
  addText(title, "上麦管理", 17, Ink, Weight::Medium).center();
  title.add<HostView>().height(0.5).left(15).right(15).bottom(0).background(Line);

  m_empty = body.add<HostLinearLayout>().gap(12).centerX();
  m_empty->add<HostImageView>().image("nimbus_empty").size(120, 120).centerX();
  addText(*m_empty, "暂无上麦申请", 16, Quiet).centerX();
  m_table = body.add<HostTableView>().width(Dim::match()).top(TitleHeight);
  m_table->bottom(m_nimbus.host().system.isAndroid() ? AndroidRest : 0);
  m_table->rows<ShangMaiListCell>(
      m_life, [this] { return int(m_applicants.size()); },
      [this](ShangMaiListCell& row, int at) { row.updateCellWithContent(m_applicants[std::size_t(at)]); },
      std::ref(m_nimbus), [this](const Value& applicant) { shangMaiAction(applicant); });

  // Both measures follow the width of the screen: at 375 they are 450 and 144, at 750 they are 900
  // and 288.
  page.window().onSize(panel, [this, &panel](Size screen) {
    panel.maxHeight(ApplicantsHeight * screen.width / DesignWidth);
    m_empty->top(EmptyTop * screen.width / DesignWidth);
  });
}

void FMShangMaiPage::requestQueue() {
  m_nimbus.api().call(URLType::RadioMicQueue, {{"roomId", m_nimbus.params().text("roomId")}}, m_life,
                      [this](const ApiReply& reply) {
                        if (!reply.ok) m_nimbus.toast(reply.error["errmsg"].text(), ToastTime);
                        const Value list = reply.data["list"];
                        m_applicants.clear();
                        // The page keeps records of its own, because shangMaiAction writes
                        // "hasDone" into them later.
                        for (const Value& applicant : list.items()) m_applicants.push_back(applicant.copy());
                        reload();
                      });
}

// One request at a time for each applicant: a second tap is dropped while the first is unanswered.
void FMShangMaiPage::shangMaiAction(const Value& applicant) {
  const std::string user = applicant["userId"].text();
  if (!m_asked.insert(user).second) return;
  // The answer is handled twice. The toast depends on the host's life and holds only the
  // navigator, so it appears even when the page has gone. The rest touches the page and ends with
  // m_life.
  m_nimbus.api().call(
      URLType::RadioMicPermit, {{"roomId", m_nimbus.params().text("roomId")}, {"userId", user}}, m_nimbus.host().life(),
      [&navigator = m_nimbus.host().navigator](const ApiReply& reply) {
        navigator.toast((reply.ok ? reply.reply["em"] : reply.error["errmsg"]).text(), ToastTime);
      },
      m_life,
      [this, user](const ApiReply& reply) {
        // Also after a refusal, so that the host can try again.
        m_asked.erase(user);
        // Found by id, since the list may have been replaced while the request was on its way.
        for (Record& each : m_applicants) {
          if (reply.ok && sameId(each["userId"], user)) each.set("hasDone", 1);
        }
        reload();
      });
}

void FMShangMaiPage::reload() {
  m_empty->gone(!m_applicants.empty());
  m_table->reload();
}

}  // namespace kx::nimbus
