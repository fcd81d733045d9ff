/*
 * Offers a card of buttons for things shown above the page and a card for opening other pages. The
 * alert, the sheet and the dialog are members that the constructor fills once; the taps only show
 * them, so they can be shown again without being rebuilt. Opening a page means handing the
 * navigator a message in JSON.
 */
#include "app/gallery/MessageWall.h"

#include <string>

#include "app/gallery/look.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::gallery {
namespace {

// This message and the next differ only in their action; prm holds JSON inside a string, hence the
// quoted braces.
constexpr std::string_view NewPage = R"({"m":{"a":"goto_vela_page","t":"gallery_note.vela","prm":"{}"}})";
constexpr std::string_view HalfPage = R"({"m":{"a":"goto_Half_ScrollBase","t":"gallery_note.vela","prm":"{}"}})";

}  // namespace

MessageWall::MessageWall(HostView& in, PageHost& page) : m_page(page), m_alert(page), m_sheet(page), m_dialog(page) {
  m_alert.title("离开房间？")
      .message("你还在麦上，离开后座位会让给别人。")
      .button("再待一会儿")
      .button("离开", m_life, [this] { m_page.toast("下次见"); });
  const std::vector<std::string> choices{"分享给好友", "复制房间号", "举报"};
  // The handler needs its own copy of the choices, since the local vector ends with the
  // constructor. item is an index into it: 1 is the second choice.
  m_sheet.items(choices).onChoose(m_life, [this, choices](int item) { m_page.toast(choices[std::size_t(item)]); });
  buildDialog();

  HostView& column = addWall(in);
  // The helper may capture by reference because it is used only inside the constructor. The taps
  // live on in the rows, so they capture only this.
  auto addButton = [&](HostView& card, std::string_view name, std::string_view what, std::function<void()> tap) {
    HostView& row = card.add<HostView>().width(Dim::match()).height(44).onTap(std::move(tap));
    addText(row, name, 16).left(0).top(2);
    addText(row, what, 12, Quiet).left(0).bottom(0);
    addText(row, "›", 22, white(0.35)).right(2).centerY();
  };
  HostView& above = addCard(column, "页面之上");
  addButton(above, "提示", "两秒后自己消失", [this] { m_page.toast("礼物已经送出"); });
  addButton(above, "等待", "一秒钟里什么也点不了", [this] { load(); });
  addButton(above, "询问", "一个问题，两个回答", [this] { m_alert.show(); });
  addButton(above, "选择", "从下面滑上来", [this] { m_sheet.show(); });
  addButton(above, "卡片", "内容随你，点旁边关闭", [this] { m_dialog.show(); });
  HostView& pages = addCard(column, "别的页面");
  addButton(pages, "新的一页", "从右边进来", [this] { m_page.host().navigator.open(NewPage); });
  addButton(pages, "半屏页面", "下面的一页还看得见", [this] { m_page.host().navigator.open(HalfPage); });
}

// Shows the waiting state and takes it away after one second; no work runs in between.
void MessageWall::load() {
  m_page.showLoading();
  m_page.after(1, m_life, [this] { m_page.hideLoading(); });
}

void MessageWall::buildDialog() {
  HostView& card = m_dialog.content().size(280, 236);
  card.background(Gradient{{{92, 62, 190}, Dusk}, Gradient::TopToBottom}).corner(20);
  addFace(card, 72).centerX().top(24);
  // The face has to be the first child added to the card, because it is looked up as such here.
  showFace(*card.children().front(), "星", 1);
  card.add<HostLabel>().text("恭喜升到 12 级").font(18, Weight::Semibold).color(white()).centerX().top(110);
  card.add<HostLabel>().text("新的头像框已经放进背包").font(13).color(Quiet).centerX().top(138);
  addPill(card, "去看看", Gold).centerX().bottom(20).onTap([this] { m_dialog.dismiss(); });
}

}  // namespace kx::gallery
