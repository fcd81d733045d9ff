/*
 * Edits the name, the notice or the password of a room, one text to a page. The shared base keeps
 * the room's value apart from the text in the field, enables the button by comparing the two, and
 * hands the text to the page's own `save`. Notice and password go through `sendChange`, while a
 * name only enters its review. A change saved elsewhere arrives as `RoomSettingSaved` and moves
 * the value compared with, but not a text the user has begun.
 */
#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/parts/settings/changeRoomMode.h"
#include "game_room/parts/settings/settingEvents.h"
#include "game_room/parts/settings/settingsPages.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr Color FieldGround{246, 246, 249};

// A page with one text and a button that sends it.
class TextEditor : public SettingsPage {
 public:
  // `key` names the setting in `RoomSettingSaved` and is kept as a view by the listener, so it
  // must outlive the page; the pages below pass literals.
  TextEditor(const SettingsPlace& place, std::string_view title, std::string_view action, std::string_view key,
             const std::string& text, int maxLength)
      : SettingsPage(place, title), m_kept(text), m_content(text), m_maxLength(maxLength) {
    addLeave(Leave::Cancel);
    addAction(action, [this] { save(m_content); });
    m_box = body().add<HostView>().left(Margin).right(Margin).top(Margin).corner(12).background(FieldGround);
    m_box->onTap([this] { m_input->showKeyboard(); });
    m_input = m_box->add<HostEditText>().left(12).right(12).top(12).font(15).color(TITLE_COL).cursorColor(AFFIRM_COL);
    // The text is set before `onChange` is attached, so filling the field on opening does not
    // count as writing.
    m_input->maxLength(maxLength).text(m_content).onChange(life(), [this](const std::string& now) {
      m_content = now;
      m_isWritten = true;
      checkAction();
    });
    room().events().on<RoomSettingSaved>(life(), [this, key](const RoomSettingSaved& saved) {
      if (saved.key == key) take(saved.value.text());
    });
  }

 protected:
  // Asked only about texts within the maximum; `length` counts characters, not bytes. Accepting
  // everything, the empty text included, is what lets a password be removed.
  virtual bool canSave(const std::string& text, int length) const { return true; }
  virtual void save(const std::string& text) = 0;
  // True if the field has changed since `sent` left. The page then stays open, so that the newer
  // text is not lost with it.
  bool hasGoneOn(const std::string& sent) const override { return m_content != sent; }
  const std::string& kept() const { return m_kept; }
  HostView& box() const { return *m_box; }
  HostEditText& input() const { return *m_input; }

 private:
  void checkAction() {
    const int length = characterCount(m_content);
    enableAction(length <= m_maxLength && canSave(m_content, length));
  }
  // An earlier change has been saved. What the user is writing stays.
  void take(const std::string& saved) {
    // Comes first, since `canSave` compares with it. A notice the user has emptied cannot be saved
    // while this is empty, but can once it is 晚安.
    m_kept = saved;
    if (m_isWritten) return checkAction();
    m_input->text(saved);
    // Setting the field runs `onChange`, which marks the text as written; without this the next
    // saved value would not be shown.
    m_isWritten = false;
    enableAction(false);
  }

  std::string m_kept;  // what the room has
  std::string m_content;
  bool m_isWritten = false;  // by the user
  const int m_maxLength;
  Ref<HostView> m_box;
  Ref<HostEditText> m_input;
};

class KXWolfRoomCpnRoomInfoRoomName final : public TextEditor {
 public:
  KXWolfRoomCpnRoomInfoRoomName(const SettingsPlace& place, const std::string& name)
      : TextEditor(place, "设置房间名称", "提交", "name", name, MaxLength) {
    input().placeholder("请输入房间名(最多" + std::to_string(MaxLength) + "个字)");
    box().height(84);
  }

 private:
  static constexpr int MaxLength = 14;
  bool canSave(const std::string& text, int length) const override { return length > 0 && text != kept(); }
  void save(const std::string& text) override {
    room().page().window().dropFocus();
    // Bound to the room's life, so the user hears of the review even if he has left the page. The
    // second handler has the page's life, as it closes the page. Nothing is announced as saved:
    // the room keeps its old name for now.
    const auto tell = [&room = room()](const ApiReply& reply) {
      if (reply.ok) tellOfReview(room);
    };
    room().api().call(op::setRoomName, {{"title", text}}, room().life(), tell, life(),
                      [this, text](const ApiReply& reply) {
                        if (reply.ok && !hasGoneOn(text)) closeAfterReview();
                      });
  }
};

// Fills the page, down to the keyboard while there is one.
class KXWolfRoomCpnRoomInfoRoomNotice final : public TextEditor {
 public:
  KXWolfRoomCpnRoomInfoRoomNotice(const SettingsPlace& place, const std::string& notice)
      : TextEditor(place, "设置房间公告", "保存", "notice", notice, MaxLength) {
    input().placeholder("请输入房间公告(最多" + std::to_string(MaxLength) + "个字)").bottom(12);
    PageWindow& window = room().page().window();
    sheet().onTap([&window] { window.dropFocus(); });
    // Sets the lower edge before any keyboard event has come; the box has no height of its own.
    endAbove(0);
    window.onKeyboard(life(), *this, [this](PageWindow::Keyboard now) { endAbove(now.height); });
  }

 private:
  static constexpr int MaxLength = 500;
  // The larger of the two counts, not their sum: with a bar of 34 and a keyboard of 300 the box
  // ends 300 plus the margin above the bottom, without the keyboard 34 plus the margin.
  void endAbove(double keyboard) { box().bottom(Margin + std::max(keyboard, room().bridge().homeBarHeight())); }
  // An empty text is allowed only to clear a notice the room has.
  bool canSave(const std::string&, int length) const override { return length > 0 || !kept().empty(); }
  void save(const std::string& text) override {
    sendChange(op::setRoomNotice, Value::map({{"notice", text}}), {"notice", text}, "提交成功");
  }
};

class KXWolfRoomCpnRoomInfoRoomPassWord final : public TextEditor {
 public:
  KXWolfRoomCpnRoomInfoRoomPassWord(const SettingsPlace& place, const std::string& password)
      : TextEditor(place, "设置房间密码", "保存", "password", password, 6) {
    input().placeholder("请输入密码(1-6位数字/空表示不设置)").singleLine().numeric();
    box().height(46);
  }

 private:
  void save(const std::string& text) override {
    // `text` refers to the field's content, which may change while the question stands. The copy
    // makes sure that what is sent is what he pressed the button for.
    const auto send = [this, text] {
      sendChange(op::setRoomPassWord, Value::map({{"password", text}}), {"password", text});
    };
    if (text.empty()) {
      send();
    } else {
      // Setting a password may cost the room its flow card, so `send` is handed over to run after
      // consent. Removing one skips this.
      giveUpFlowCard(room(), "设置密码", life(), send);
    }
  }
};

}  // namespace

void editRoomName(const SettingsPlace& place, const std::string& name) {
  place.container.add<KXWolfRoomCpnRoomInfoRoomName>(place, name);
}
void editRoomNotice(const SettingsPlace& place, const std::string& notice) {
  place.container.add<KXWolfRoomCpnRoomInfoRoomNotice>(place, notice);
}
void editRoomPassword(const SettingsPlace& place, const std::string& password) {
  place.container.add<KXWolfRoomCpnRoomInfoRoomPassWord>(place, password);
}

}  // namespace kx::room
