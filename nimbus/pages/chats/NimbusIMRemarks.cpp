/*
 * Lets the user write a remark about one person and sends it to the service. The field starts from
 * the page's parameters, and both the button on the right and the return key lead to saveRemarks.
 * The reply has two receivers: one under the host's lifetime, which shows a toast and posts the
 * name to other pages, and one under the page's own, which closes the page.
 */
#include "nimbus/pages/chats/NimbusIMRemarks.h"

#include <memory>

#include "foundation/page/PageParams.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr int LongestName = 10;

}  // namespace

NimbusIMRemarks::NimbusIMRemarks(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  PageWindow& window = page.window();
  window.background(Paper).statusBarByLook();
  HostLinearLayout& column = window.add<HostLinearLayout>().fill();
  column.add<NavView>(page).titleText("备注").backText("取消", [this] { popBack(); }).rightText("保存", [this] {
    saveRemarks();
  });
  buildField(column);
  column.add<HostView>().height(0.5).left(Side).right(Side).background(Line);
  addText(column, "支持中英文和数字，最多10个字，符号仅支持-和_", 12, Quiet).left(Side).marginTop(12);
}

void NimbusIMRemarks::buildField(HostView& column) {
  HostLinearLayout& row = column.add<HostLinearLayout>().across().height(56).left(Side).right(5).marginTop(10);
  m_field = row.add<HostEditText>().weight(1).height(Dim::match()).font(16).color(Ink).cursorColor(Brand).singleLine();
  m_field->placeholder("茫茫云穹，给你专属的称呼", Quiet).maxLength(LongestName).returnKey(ReturnKey::Done);
  // Emptying the field does not save it. An empty text may be saved, though, and goes to the
  // service as an empty remark.
  m_clear = row.add<HostView>().size(40, 40).centerY().onTap([this] { m_field->text("").showKeyboard(); });
  m_clear->add<HostImageView>().image("close_gray").size(18, 18).center();

  const PageParams& params = m_nimbus.params();
  const std::string remark = params.text("remarkName");
  m_field->text(remark.empty() ? params.text("userName") : remark);
  // Set by hand for the first text, since typed() is registered only on the next line.
  m_clear->hidden(m_field->text().empty());
  m_field->onChange(m_life, [this](const std::string& text) { typed(text.empty()); });
  m_field->onReturn(m_life, [this] { saveRemarks(); });
}

void NimbusIMRemarks::typed(bool isEmpty) {
  // True only on the step from empty to filled. It has to be read before the cross is shown below,
  // or it would always be false and the cross would never fade in.
  const bool comes = !isEmpty && m_clear->isHidden();
  m_clear->hidden(isEmpty);
  if (comes) m_nimbus.page().animate(*m_clear).alpha(0, 1).scale(0, 1).seconds(0.15).start();
}

void NimbusIMRemarks::saveRemarks() {
  const Value fields = Value::map({{"remoteUserId", m_nimbus.params().text("userId")}, {"remark", m_field->text()}});
  // The name is the one that the service has kept. Some of the app's screens look for it beside the payload. Of two
  // names that are on their way the one that was saved last counts, whichever is answered first.
  const auto isOld = std::make_shared<bool>(false);
  // Captured by tell, so listening lasts as long as the pending callback, even if the page has
  // gone. The flag is shared for the same reason.
  const auto listens = std::make_shared<Lifetime>();
  const double savedAt = m_nimbus.host().now();
  m_nimbus.host().events.on(Noti::RemarkName, *listens,
                            [isOld, savedAt, user = fields["remoteUserId"]](const Value& message) {
                              const Value news = payloadOf(message);
                              // Of saves at 5 and 8 seconds for one person, the later may be
                              // answered first. Its message carries 8, and 8 > 5 marks the earlier
                              // one as old. A save never outdates itself, as the comparison is
                              // strict.
                              if (sameId(news["uid"], user) && news["savedAt"].num() > savedAt) *isOld = true;
                            });
  const auto tell = [&host = m_nimbus.host(), user = fields["remoteUserId"], isOld, listens,
                     savedAt](const ApiReply& reply) {
    if (*isOld || reply.isLost()) return;
    if (!reply.ok) return host.navigator.toast(reply.message.empty() ? "修改备注失败" : reply.message, 1);
    host.navigator.toast(reply.reply["errmsg"].text(), 1.5);
    const Value news = Value::map({{"data", reply.reply["data"].text()}, {"uid", user}, {"savedAt", savedAt}});
    host.events.post(Noti::RemarkName, eventMessage(news, NativeSide | ScriptSide).merge(news));
  };
  // The name must reach the other screens even after this page is closed, so tell hangs on the
  // host's life. The second callback touches the field and hangs on m_life.
  m_nimbus.api().call(URLType::MyRemarkContent, fields, m_nimbus.host().life(), tell, m_life,
                      [this, saved = m_field->text()](const ApiReply& reply) {
                        constexpr double ReadingTime = 0.5;
                        if (!reply.ok) return;
                        m_nimbus.page().after(ReadingTime, m_life, [this, saved] {
                          if (m_field->text() == saved) m_nimbus.page().close();  // else he has thought of a better one
                        });
                      });
  m_field->hideKeyboard();
}

void NimbusIMRemarks::popBack() {
  m_field->hideKeyboard();
  m_nimbus.page().window().enabled(false);
  m_nimbus.page().close();
}

}  // namespace kx::nimbus
