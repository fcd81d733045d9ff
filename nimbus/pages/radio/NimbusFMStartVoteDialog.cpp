/*
 * Builds a form with a title and four option lines, checks what was typed and sends it as a new
 * vote. Submitting runs gotoCreatPage, which shows a toast for bad input or starts the call; the
 * reply then unlocks the form and may close it through dismiss. The form's close action ends in
 * the same dismiss.
 */
#include "nimbus/pages/radio/NimbusFMStartVoteDialog.h"

#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/pages/radio/RadioShow.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr int LongestVoteTitle = 15;

}  // namespace

NimbusFMStartVoteDialog::NimbusFMStartVoteDialog(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings) {
  m_form.emplace(m_nimbus,
                 RadioForm::Look{.icon = "nimbus_vote",
                                 .heading = "创建电台投票",
                                 .hint = "有趣的标题更能吸引人",
                                 .button = "创建",
                                 .buttonBottom = 35},
                 RadioForm::Actions{.touched = [&page] { page.window().dropFocus(); },
                                    .close = [this] { dismiss(); },
                                    .submit = [this] { gotoCreatPage(); }});
  m_title = m_form->column().add<CountedField>("填写投票标题，限15字", LongestVoteTitle).width(Dim::match());
  m_form->follow(m_title->field());
  m_form->label("投票选项");
  for (std::string_view label : {"选项一", "选项二", "选项三", "选项四"}) {
    m_options.emplace_back(m_form->column().add<OptionInputView>(label).marginBottom(8));
    m_form->follow(m_options.back()->field());
  }
}

// All options are sent, those without words too: the service counts them by their place.
void NimbusFMStartVoteDialog::gotoCreatPage() {
  if (m_isSending) return;
  const std::string title = m_title->read();
  std::vector<std::string> options;
  Record choices = Value::list();
  for (const auto& option : m_options) choices.add(options.emplace_back(option->getText()));
  // m_isSending is set after this check, so a form turned down here can be corrected and submitted
  // again.
  if (const std::string_view fault = faultOfRadioVote(title, options); !fault.empty()) return m_nimbus.toast(fault);
  m_isSending = true;
  // A reply can be ok and still carry no data map; then there is neither a toast nor a close, and
  // the form merely unlocks.
  const auto isNothing = [](const ApiReply& reply) { return reply.ok && !reply.reply["data"].isMap(); };
  const auto tell = [&host = m_nimbus.host(), isNothing](const ApiReply& reply) {
    const std::string fault = reply.error["em"].text();
    if (!isNothing(reply) && !reply.isLost())
      host.navigator.toast(reply.ok ? "创建成功" : fault.empty() ? "创建失败" : fault, 1.5);
  };
  // tell goes with the host's life and does not capture this, so its toast can come after the
  // dialog has gone; the second callback touches members and goes with m_life. The words are noted
  // at sending: if they have changed when the reply comes, the form stays open.
  m_nimbus.api().call(URLType::StartVoteCreate, {{"title", title}, {"choices", toJson(choices)}},
                      m_nimbus.host().life(), tell, m_life,
                      [this, isNothing, sent = m_form->words()](const ApiReply& reply) {
                        m_isSending = false;
                        if (reply.ok && !isNothing(reply) && m_form->words() == sent) dismiss();
                      });
}

void NimbusFMStartVoteDialog::dismiss() {
  m_nimbus.page().window().dropFocus();
  m_nimbus.host().events.post("NIMBUS_RATIONSTATION_STARTVOTE_COLOSE", eventMessage());
  m_nimbus.page().close();
}

}  // namespace kx::nimbus
