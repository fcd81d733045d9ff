/*
 * Draws one notice as a table cell: portrait, words, a small preview of the post and a strip of
 * buttons. The constructor builds the views once, and fillData then puts a notice into them, again
 * whenever the cell is reused. Taps read m_notice, so they concern the notice filled in last, and
 * are passed on through m_actions, which is held by reference and has to outlive the cell.
 * showThanksTipIfNeed may lay a tip over the cell; it fades by a timer or goes when the next
 * notice comes.
 */
#include "nimbus/pages/notices/NoticeDetailCell.h"

#include <cmath>
#include <string>

#include "foundation/color/darkTwins.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view LastTipKey = "THANK_NIM_MARK_TIP_LAST_TIME", TipCountKey = "THANK_NIM_MARK_TIP_COUNT";
// In seconds: a day between two tips, three on view, a fifth for fading.
constexpr double TipEvery = 86400, TipShown = 3, TipFade = 0.2;
constexpr int MostTips = 3;

struct Preview {
  std::string text, picture = {};
  bool isVoice = false;
};

// A comment says more than its post, whatever that is.
Preview previewOf(const Value& notice) {
  const Value feed = notice["feed"];
  const std::string comment = notice["comment"]["content"].text(), title = feed["title"].text(),
                    kind = feed["feedTypeEnum"].text();
  if (!comment.empty()) return {comment};
  // A picture post ends here even without pictures: an empty "pics" gives neither text nor
  // picture, and the content is not shown instead.
  if (kind == "PIC") return {"", feed["pics"][0]["small"].text()};
  const std::string words = title.empty() ? feed["content"].text() : title;
  // A voice post with a title shows the title; the voice mark stands in only when title and
  // content are both empty.
  return {.text = words, .isVoice = kind == "AUDIO" && words.empty()};
}

std::string_view badgeOf(double emotion) { return emotion == 1 ? "nimbus_praise" : emotion == 2 ? "nimbus_angry" : ""; }

// The day begins anew even when the phone has shown its last tip.
bool takeTip(const Host& host) {
  TextStore& kept = host.preferences;
  const double now = std::floor(host.unixTime());
  // With nothing kept the last time is 0, so the first tip passes. A gap of 86400 is still
  // refused, 86401 is enough; the absolute value also lets a clock through that was set back by
  // more than a day.
  if (std::abs(now - Value(kept.get(LastTipKey, "0")).num()) <= TipEvery) return false;
  kept.set(LastTipKey, Value(now).text());
  const std::int64_t count = Value(kept.get(TipCountKey, "0")).whole();
  // Counts 0, 1 and 2 pass and are kept as 1, 2 and 3; at 3 no tip is granted any more.
  if (count >= MostTips) return false;
  kept.set(TipCountKey, std::to_string(count + 1));
  return true;
}

}  // namespace

NoticeDetailCell::NoticeDetailCell(HostView& cell, NimbusContext& nimbus, const Actions& actions)
    : m_nimbus(nimbus), m_actions(actions), m_view(cell.add<HostView>().width(Dim::match())) {
  HostLinearLayout& column = m_view->add<HostLinearLayout>().width(Dim::match()).padding({15, 0, 15, 20});
  HostLinearLayout& row = column.add<HostLinearLayout>().across().width(Dim::match());
  buildPortrait(row);
  buildWords(row.add<HostLinearLayout>().weight(1).marginLeft(8).marginRight(12));
  buildPreview(row);
  m_menu.emplace(column, [this](const Value& button) { m_actions.operate(m_notice, button); });
}

void NoticeDetailCell::buildPortrait(HostView& row) {
  HostView& portrait = row.add<HostView>().size(55, 55).onTap([this] { openProfile(); });
  m_avatar = portrait.add<HostImageView>().fill().corner(27.5).background(Line);
  m_emotion = portrait.add<HostImageView>().size(20.5, 20.5).right(0).bottom(0);
}

void NoticeDetailCell::buildWords(HostView& column) {
  HostLinearLayout& names = column.add<HostLinearLayout>().across();
  m_name = addText(names, "", 12, Quiet).centerY();
  m_label = addBadge(names, "", Brand);
  m_content = addText(column, "", 15).lines(2).marginTop(3);
  m_time = addText(column, "", 12, Quiet).marginTop(4);
}

void NoticeDetailCell::buildPreview(HostView& row) {
  HostView& box = row.add<HostView>().size(60, 60).corner(8).background(Panel).priority(1);
  m_words = addText(box, "", 11, Quiet).lines(3).align(Align::Center).maxWidth(52).center();
  m_voice = box.add<HostImageView>().image("nimbus_voice").size(28, 28).center();
  m_picture = box.add<HostImageView>().fill().corner(8);
  addDarkMask(*m_picture, 8);
}

void NoticeDetailCell::fillData(const Value& notice) {
  // A tip still on view belongs to the notice that was here before.
  m_tip.reset();
  // Has to come before the first isDeleted(), which reads m_notice and not the argument.
  m_notice = notice;
  const Value user = notice["user"];
  const std::string label = notice["label"].text();
  const std::string_view emotion = badgeOf(notice["feed"]["emotion"].num());
  m_avatar->image(isDeleted() ? "nimbus_del" : pictureOf(m_nimbus, user["photo"].text()));
  // Set to 0 as well, or a cell that once showed a deleted comment would keep its inset.
  m_avatar->padding(Insets::all(isDeleted() ? 15 : 0));
  m_emotion->image(emotion).gone(emotion.empty());
  m_name->text(user["name"].text()).gone(isDeleted());
  m_label->text(label).gone(label.empty());
  m_content->text(isDeleted() ? "评论已删除" : notice["content"].text());
  m_time->text(notice["sendTimeFormat"].text());
  const Preview preview = previewOf(notice);
  m_words->text(preview.text).gone(preview.text.empty());
  m_picture->image(preview.picture).gone(preview.picture.empty());
  m_voice->gone(!preview.isVoice);
  m_menu->bindActionList(notice["buttonList"]);
}

// ---- Taps

bool NoticeDetailCell::isDeleted() const { return m_notice["notifyItemDeleteEnum"].text() == "COMMENT_DELETE"; }

void NoticeDetailCell::openProfile() const {
  m_actions.tapped(m_notice, "avatar");
  if (!isDeleted()) m_nimbus.open().gotoMiniProfile(m_notice["user"]["userId"], m_actions.source);
}

void NoticeDetailCell::openFeed() const {
  m_actions.tapped(m_notice, "feed");
  if (isDeleted()) return;
  if (m_notice["feedStatusEnum"].text() == "PRIVATE") return m_nimbus.toast("该电波已被隐藏");
  const std::string place = m_notice["detailGoto"].text();
  if (place.empty()) return m_nimbus.open().gotoFeedDetailWithFeedid(m_notice["feedid"]);
  m_nimbus.app().openGoto(place);
}

// ---- The tip

Value NoticeDetailCell::getThankMenuItem() const {
  for (const Value& button : m_notice["buttonList"].items()) {
    // A missing "enable" counts as 1, so only an explicit 0 rules a button out.
    if (button["type"].text() == MenuActionType::thank && button["enable"].num(1) != 0) return button;
  }
  return {};
}

void NoticeDetailCell::showThanksTipIfNeed() {
  // takeTip writes down the day and the count, so it is asked last: a notice without a thank
  // button must not use up a tip.
  if (getThankMenuItem() && takeTip(m_nimbus.host())) showTip();
}

void NoticeDetailCell::showTip() {
  HostView& tip = m_view->add<HostView>().left(78).bottom(60).onTap([this] {
    if (const Value button = getThankMenuItem()) m_actions.operate(m_notice, button);
  });
  m_tip = tip;
  tip.add<HostView>().size(15, 15).left(20).bottom(0).rotate(45).background(Brand);
  HostLabel& words = addText(tip, "点击送出感谢，对方收到后\n将有机会回复你", 13, white(), Weight::Medium).lines(0);
  words.padding({18, 10, 18, 10}).corner(8).background(Brand).marginBottom(5);
  m_nimbus.page().animate(tip).alpha(0, 1).seconds(TipFade).start();
  // Without a restart the timer of an earlier tip could fade this one too soon.
  m_tipLife.restart();
  m_nimbus.page().after(TipShown, m_tipLife, [this] { fadeTip(); });
}

void NoticeDetailCell::fadeTip() {
  // fillData may have removed the tip while the timer ran.
  if (!m_tip) return;
  const auto gone = [this](bool) { m_tip.reset(); };
  m_nimbus.page().animate(*m_tip).alpha({}, 0).seconds(TipFade).onEnd(m_tipLife, gone).start();
}

}  // namespace kx::nimbus
