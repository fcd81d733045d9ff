/*
 * Shows the form that creates a radio show or edits one, depending on the parameter "source". The
 * form calls back into the page: submitting leads to gotoCreatPage, which checks the words and
 * sends them, and closing leads to dismiss. An answer goes to two handlers, one that tells the
 * user and opens the new show's room, and one that belongs to the page and decides whether the
 * form closes.
 */
#include "nimbus/pages/radio/NimbusFMRationDialog.h"

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/pages/radio/RadioShow.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// The hints in the fields name the same limits, so they have to change together.
constexpr int LongestShowTitle = 15, LongestDesc = 50;

}  // namespace

// m_isEdit is read through m_nimbus, which therefore has to be initialised before it.
NimbusFMRationDialog::NimbusFMRationDialog(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_isEdit(m_nimbus.params().text("source") == "editor") {
  m_form.emplace(m_nimbus,
                 RadioForm::Look{.icon = "nimbus_radio",
                                 .heading = m_isEdit ? "编辑电台节目" : "创建电台节目",
                                 .hint = "有趣的节目名称更能吸引人",
                                 .button = m_isEdit ? "保存" : "创建",
                                 .buttonBottom = 10},
                 RadioForm::Actions{.touched =
                                        [this] {
                                          cancelConflict();
                                          m_nimbus.page().window().dropFocus();
                                        },
                                    .close = [this] { dismiss(); },
                                    .submit = [this] { gotoCreatPage(); }});
  m_title = m_form->column().add<CountedField>("填写节目名称，限15字", LongestShowTitle).width(Dim::match());
  m_form->label("补充描述");
  m_desc = m_form->column().add<CountedField>("让更多人了解电台节目特点，限50字", LongestDesc, CountedField::Lines);
  m_desc->width(Dim::match());
  m_title->write(m_nimbus.params().text("title"));
  m_desc->write(m_nimbus.params().text("desc"));
  m_form->follow(m_title->field());
  m_form->follow(m_desc->field());
}

void NimbusFMRationDialog::gotoCreatPage() {
  if (m_isSending) return;
  const std::string title = m_title->read(), desc = m_desc->read();
  // A fault is shown and nothing is marked as sending, so the user can correct the words and
  // submit again.
  if (const std::string_view fault = faultOfShow(title, desc); !fault.empty()) return m_nimbus.toast(fault);
  m_isSending = true;
  // What the service says of the new show is for the app's own room. It opens also when the sheet has been closed: the
  // show is on the air. Whoever has gone elsewhere finds it in the feed.
  const auto tell = [&navigator = m_nimbus.host().navigator, isEdit = m_isEdit,
                     hasGoneOn = watchForPages(m_nimbus.host().navigator)](const ApiReply& reply) {
    if (reply.isLost()) return;  // it may be on the air: the request's own words say where to look
    if (!reply.ok) return navigator.toast("创建失败", 1.5);
    if (isEdit) return navigator.toast("保存成功", 1.5);
    const Value show = reply.reply["data"];
    // A created show without its data can't be opened, and the form stays as well, since the
    // page's handler makes the same test.
    if (!show.isMap()) return;
    if (!hasGoneOn())
      navigator.open(VelaWidgets::gotoNativeString("goto_nimbus_create_room", Value::map({{"dataJson", show}})));
    navigator.toast("创建成功", 1.5);
  };
  // The first handler lives as long as the host and uses nothing of the page, so it works after
  // the sheet has closed. The second ends with m_life.
  m_nimbus.api().call(m_isEdit ? URLType::RadioRoomEdit : URLType::RadioRoomCreate, {{"title", title}, {"desc", desc}},
                      m_nimbus.host().life(), tell, m_life, [this, sent = m_form->words()](const ApiReply& reply) {
                        m_isSending = false;
                        // An edit closes the form only if the words are still those that were
                        // sent. If "Night" was sent and "Nights" stands there now, the form stays
                        // open so that the later change isn't lost.
                        if (reply.ok && (m_isEdit ? m_form->words() == sent : reply.reply["data"].isMap())) dismiss();
                      });
}

// On iOS the app may still show that other sound is in the way.
void NimbusFMRationDialog::cancelConflict() {
  if (m_nimbus.host().system.isIos())
    m_nimbus.host().events.post("cancelFMConflict", eventMessage({}, ScriptSide | NativeSide));
}

// The one way out, for closing by hand as for success. The event also closes the menu that may lie
// beneath, so it is posted whether or not something was saved.
void NimbusFMRationDialog::dismiss() {
  cancelConflict();
  m_nimbus.page().window().dropFocus();
  m_nimbus.host().events.post("NIMBUS_RATIONSTATION_CREATROOM_COLOSE", eventMessage());
  m_nimbus.page().close();
}

}  // namespace kx::nimbus
