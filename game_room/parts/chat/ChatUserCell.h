#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game_room/parts/chat/ChatBox.h"
#include "game_room/parts/chat/placeTags.h"
#include "platform/views/HostView.h"

namespace kx {
class HeadFrame;
class KXWolfFamilyBadgeTagView;
class HostImageView;
class HostLabel;
class HostSvgaPlayer;
}  // namespace kx

namespace kx::room {

class KXDiceView;

// What stands beside a name in the chat.
struct ChatBadge {
  std::string picture, svga;  // one of them, or
  std::string text;           // a small pill with a text
  Value family;               // or the clan's badge
  Size size;
  bool opensNobility = false;
  bool standsLast = false;  // though it outlasts others where room is short
};
std::vector<ChatBadge> badgesOf(const ChatLine& line, const RoomContext& room);

// A line that somebody wrote, or that the system says about somebody: picture, name, badges, and the words in a bubble.
class ChatUserCell {
 public:
  ChatUserCell(HostView& cell, ChatFacts facts);
  ~ChatUserCell();

  void show(const ChatLinePtr& line);
  // Animations run only while the line is on the screen.
  void updateShowing(bool shown);
  HostView& bubble() const { return *m_bubble; }

 private:
  void placeParts();
  void showSender(const ChatLine& line);
  void showBadges(const ChatLine& line);
  HostView& viewOf(const ChatBadge& badge);
  TagPlaces placesOf(const std::vector<double>& badges);
  void showWords(const ChatLine& line);
  void showTool(const ChatLine& line);
  void showBubble(const ChatLine& line);
  void showTail(const ChatTail& tail);
  void held() const;
  void report(ChatCell::Code code) const;

  const ChatFacts m_facts;
  const TagRules m_rules;
  ChatLinePtr m_line;
  bool m_ofSystem = false;

  Ref<HostView> m_bubble, m_head, m_tags, m_tail, m_tool;
  Ref<HostImageView> m_border, m_diamond, m_avatar, m_tailIcon;
  Ref<HostLabel> m_system, m_name, m_words, m_tailText;
  std::vector<Ref<HostView>> m_badges;
  std::unique_ptr<HeadFrame> m_frame;
  std::unique_ptr<KXDiceView> m_dice;
};

}  // namespace kx::room
