#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "foundation/text/UnsentLines.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostView.h"

namespace kx {
class HostEditText;
class HostImageView;
class HostLabel;
}  // namespace kx

namespace kx::room {

class RoomContext;

// Where the keyboard is opened, and for whom.
struct KeyboardPlace {
  UserId kanuid;  // whom the line shall mention
  std::string name;
  bool hidesBarrage = false, hidesEmoji = false;
  bool smallRoom = false;  // only a field and a button
};

// The mention in front of the text: "@", the beginning of the name, ":". Names are cut as the app can.
std::string mentionPrefix(const RoomContext& room, std::string_view name);

// The text without its prefix; the mention is kept only with an untouched prefix.
Draft splitMention(std::string text, const std::string& prefix, const UserId& kanuid, const std::string& name);

// The bar in which one chat line is written, just above the phone's keyboard. It goes when the keyboard does; what was
// not sent is offered again.
class KXWolfRoomCpnKeyboard {
 public:
  KXWolfRoomCpnKeyboard(RoomContext& room, HostView& layer, KeyboardPlace place, std::function<void(const Draft&)> send,
                        std::function<void()> openFaces);
  ~KXWolfRoomCpnKeyboard();

  bool isOpen() const { return bool(m_view); }
  void close();

 private:
  enum class Mode : std::uint8_t { Chat = 1, WorldWord };

  void build(HostView& layer);
  void addModes(HostView& bar);
  void addField(HostView& bar);
  void prefill();
  void followKeyboard();
  void moveBar(double keyboardHeight);

  void switchSendWord(Mode mode);
  void switchSendWordView(Mode mode, std::string_view placeholder);
  void toggleBarrage();
  void textChanged(const std::string& text);
  Draft written() const;
  void sendText();
  void sendWord(const Draft& draft);
  void keepText();
  void dismissKeyboard();
  void remove();

  RoomContext& m_room;
  KeyboardPlace m_place;
  const std::function<void(const Draft&)> m_send;
  const std::function<void()> m_openFaces;
  Mode m_mode = Mode::Chat;
  double m_wordPrice = 0, m_freeWords = 0;
  bool m_barrageOpen = false, m_rests = false, m_toldLimit = false;

  Owned<HostView> m_view;
  Ref<HostView> m_bar;
  Ref<HostEditText> m_field;
  Ref<HostImageView> m_barrage, m_faces;
  Ref<HostLabel> m_chatMode, m_worldMode;
  Lifetime m_asked;  // the way to the world's words
  Lifetime m_life;
};

}  // namespace kx::room
