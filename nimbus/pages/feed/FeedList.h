#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/UnsentLines.h"
#include "nimbus/cards/CardOwner.h"
#include "nimbus/core/PagePlace.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostTableView.h"
#include "platform/views/MoreRows.h"

namespace kx::nimbus {

// One list of posts. It asks for nothing itself: its page loads and hands the rows in. A post is shown once until the
// next refresh, whatever the service sends.
class FeedList : private HostListAdapter {
 public:
  struct Options {
    std::string_view from = SourceFrom::feed;
    std::function<void(HostView& cell)> head;  // makes the first row, above all posts
    // The record of a card that comes into sight.
    std::string_view requireId = "17220", page = "orbelle.home", action = "list.card";
    bool isRecommendation = false;
  };
  struct Actions {
    std::function<void(FeedList& list)> refresh;
    std::function<void()> loadMore;
    std::function<void(std::string_view action, const Value& post, const Value& info)> act;
    std::function<void(double distance)> slid = {};      // a finger has moved it down, and it rests
    std::function<void(bool onlyMessage)> changed = {};  // whether anything but a message is left
    std::function<void(bool writes)> commenting = {};    // somebody begins to, or has ended
  };
  FeedList(NimbusContext& nimbus, Actions actions, Options options);  // `contentView` waits for its place

  // ---- What a page of posts brought
  void fillData(const Value& items, bool isRefresh, bool noMoreData);
  void fillNoData(bool isRefresh);
  void loadError();
  void stopRefreshing() { m_table->stopRefreshing(); }

  // ---- Posts that change
  bool showPublishedFeed(const Value& item);  // one that the user has just written; false: the list is empty
  void showCommendKeyboard(const Value& feedId, const Value& commentNum, const Value& itemRow);

  bool hasPosts() const;
  // Of the service, if only that there is nothing; and it still holds for this reader.
  bool hasAnswer() const { return !m_rows.empty() && !m_isFailed && !m_isForVisitors; }
  void readerJoined() { m_isForVisitors = true; }  // what is shown ends after one page
  HostTableView& tableView() const { return *m_table; }
  HostView& contentView() const { return *m_view; }

  // What its page remembers of it.
  MoreRows& more() { return m_more; }
  struct Paging {
    PagePlace place;
    std::string pageInfo;
    Record held;  // a short first page, until the next one has come
    // How many waves were lost before the latest question, and before the one whose answer is shown.
    int askedFor = 0, lookedFor = 0;
  } paging;
  std::function<void(int row, bool isTap)> visitorAlertBlock;  // a visitor has come to the end, or tapped on it

 private:
  int rows(int) override { return int(m_rows.size()); }
  std::string reuseId(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void willAppear(HostCell& cell, RowAt at) override;

  void fillEnd(HostCell& cell);
  void showOnly(std::string_view marker);
  Value taken(const Value& item) const;  // with the record that its post has on this page
  void changed();
  void deleted(const Value& feedId);
  void showEnded(const Value& roomId);
  int rowOf(const Value& feedId) const;  // -1: it is not there
  void recordCard(const Value& item) const;
  void sendComment(const std::string& text, const Value& feedId, const Value& commentNum);

  const Options m_options;
  const Actions m_actions;
  CardOwner m_owner;
  std::vector<Value> m_rows;  // posts, and texts for the rows that are none
  std::set<std::string> m_shown;
  std::map<std::string, UnsentLines> m_unsent;  // comments, by the id of their post
  bool m_isFailed = false, m_isForVisitors = false;
  std::optional<double> m_dragBegan;  // until the list rests

  Owned<HostView> m_view;
  Ref<HostTableView> m_table;
  MoreRows m_more;
  Lifetime m_life;
};

}  // namespace kx::nimbus
