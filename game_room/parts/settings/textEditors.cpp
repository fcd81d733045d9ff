#include <algorithm>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/parts/settings/changeRoomMode.h"
#include "game_room/parts/settings/settingsPages.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr Color FieldGround{246, 246, 249};
constexpr double Side = 15;

// A page with one text and a button that sends it.
class TextEditor : public SettingsPage {
 public:
  TextEditor(const SettingsPlace& place, std::string_view title, std::string_view action, std::string text,
             int maxLength)
      : SettingsPage(place, title), m_content(std::move(text)), m_maxLength(maxLength) {
    addLeave(Leave::Cancel);
    addAction(action, [this] { save(m_content); });
    m_box = body().add<HostView>().left(Side).right(Side).top(Side).corner(12).background(FieldGround);
    m_box->onTap([this] { m_input->showKeyboard(); });
    m_input = m_box->add<HostEditText>().left(12).right(12).top(12).font(15).color(TITLE_COL).cursorColor(AFFIRM_COL);
    m_input->maxLength(maxLength).text(m_content).onChange(life(), [this](const std::string& now) {
      m_content = now;
      const int length = characterCount(now);
      enableAction(length <= m_maxLength && canSave(now, length));
    });
  }

 protected:
  virtual bool canSave(const std::string& text, int length) const { return true; }
  virtual void save(const std::string& text) = 0;
  HostView& box() const { return *m_box; }
  HostEditText& input() const { return *m_input; }

 private:
  std::string m_content;
  const int m_maxLength;
  Ref<HostView> m_box;
  Ref<HostEditText> m_input;
};

class KXWolfRoomCpnRoomInfoRoomName final : public TextEditor {
 public:
  KXWolfRoomCpnRoomInfoRoomName(const SettingsPlace& place, const std::string& name)
      : TextEditor(place, "设置房间名称", "提交", name, MaxLength), m_firstName(name) {
    input().placeholder("请输入房间名(最多" + std::to_string(MaxLength) + "个字)");
    box().height(84);
  }

 private:
  static constexpr int MaxLength = 14;
  bool canSave(const std::string& text, int length) const override { return length > 0 && text != m_firstName; }
  void save(const std::string& text) override {
    room().page().window().dropFocus();
    room().api().call(op::setRoomName, {{"title", text}}, room().life(),
                      [&room = room(), close = closer()](const ApiReply& reply) {
                        if (reply.ok) tellOfReview(room, close);
                      });
  }
  const std::string m_firstName;
};

// Fills the page, down to the keyboard while there is one.
class KXWolfRoomCpnRoomInfoRoomNotice final : public TextEditor {
 public:
  KXWolfRoomCpnRoomInfoRoomNotice(const SettingsPlace& place, const std::string& notice, TextChanged changed)
      : TextEditor(place, "设置房间公告", "保存", notice, MaxLength),
        m_leastLength(notice.empty() ? 1 : 0),
        m_changed(std::move(changed)) {
    input().placeholder("请输入房间公告(最多" + std::to_string(MaxLength) + "个字)").bottom(12);
    PageWindow& window = room().page().window();
    sheet().onTap([&window] { window.dropFocus(); });
    endAbove(0);
    window.onKeyboard(life(), *this, [this](PageWindow::Keyboard now) { endAbove(now.height); });
  }

 private:
  static constexpr int MaxLength = 500;
  void endAbove(double keyboard) { box().bottom(Side + std::max(keyboard, room().bridge().homeBarHeight())); }
  bool canSave(const std::string&, int length) const override { return length >= m_leastLength; }
  void save(const std::string& text) override {
    sendChange(op::setRoomNotice, Value::map({{"notice", text}}), [&room = room(), changed = m_changed, text] {
      room.toast("提交成功", 2);
      changed(text);
    });
  }
  const int m_leastLength;
  const TextChanged m_changed;
};

class KXWolfRoomCpnRoomInfoRoomPassWord final : public TextEditor {
 public:
  KXWolfRoomCpnRoomInfoRoomPassWord(const SettingsPlace& place, const std::string& password, TextChanged changed)
      : TextEditor(place, "设置房间密码", "保存", password, 6), m_changed(std::move(changed)) {
    input().placeholder("请输入密码(1-6位数字/空表示不设置)").singleLine().numeric();
    box().height(46);
  }

 private:
  void save(const std::string& text) override {
    const auto send = [this, text] {
      sendChange(op::setRoomPassWord, Value::map({{"password", text}}), [changed = m_changed, text] { changed(text); });
    };
    text.empty() ? send() : giveUpFlowCard(room(), "设置密码", life(), send);
  }
  const TextChanged m_changed;
};

}  // namespace

void editRoomName(const SettingsPlace& place, const std::string& name) {
  place.container.add<KXWolfRoomCpnRoomInfoRoomName>(place, name);
}
void editRoomNotice(const SettingsPlace& place, const std::string& notice, TextChanged changed) {
  place.container.add<KXWolfRoomCpnRoomInfoRoomNotice>(place, notice, std::move(changed));
}
void editRoomPassword(const SettingsPlace& place, const std::string& password, TextChanged changed) {
  place.container.add<KXWolfRoomCpnRoomInfoRoomPassWord>(place, password, std::move(changed));
}

}  // namespace kx::room
