#pragma once
#include <functional>
#include <string>

#include "game_room/parts/chat/ChatBox.h"
#include "game_room/parts/chat/ChatLine.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostListAdapter.h"
#include "platform/views/HostView.h"

namespace kx {
class HostLabel;
class HostTableView;
}  // namespace kx

namespace kx::room {

// Which of the first lines go when there are more than 200: a hundred, without the notices among them, unless those are
// too many themselves.
std::vector<int> linesToTrim(const ChatLines& lines);

// The list of chat lines. It follows the newest one until the reader scrolls up.
class KXWolfRoomComponentChatView : private HostListAdapter {
 public:
  explicit KXWolfRoomComponentChatView(ChatFacts facts);
  ~KXWolfRoomComponentChatView() override;

  HostView& view() const { return *m_view; }
  bool isLaidOut() const;  // lines can be shown

  void insertMuchMessages(const ChatLines& batch);
  void remove(const std::function<bool(const ChatLine&)>& unwanted);
  void clear();
  // A line with that id has changed.
  void syncMessageData(const Value& record);

  ChatLines takeNotices();
  void setupTableViewSources(ChatLines lines);
  const ChatLines& lines() const { return m_lines; }

 private:
  int rows(int) override { return int(m_lines.size()); }
  std::string reuseId(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void willAppear(HostCell& cell, RowAt at) override;
  void didDisappear(HostCell& cell, RowAt at) override;

  void addTips();
  void endAbove(double row);
  void trim();
  void follow();
  void scrolled();
  void setFollowing(bool following);
  void mention(const ChatLinePtr& line);
  void showMention();

  const ChatFacts m_facts;
  ChatLines m_lines;
  ChatLinePtr m_mention;
  bool m_following = true;
  Owned<HostView> m_view;
  Ref<HostTableView> m_table;
  Ref<HostLabel> m_newTip, m_mentionTip;
  Lifetime m_life;
};

}  // namespace kx::room
