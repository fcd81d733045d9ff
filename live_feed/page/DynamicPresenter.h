#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "live_feed/core/ListRows.h"
#include "live_feed/page/RepeatDataTraceHelper.h"
#include "platform/time/Lifetime.h"

namespace kx::live {

class LiveContext;

// What a page shows after it has asked.
struct ListAnswer {
  bool ok = false;  // all else stays empty when the service has failed
  FeedRows list;
  int recommendedStyle = 0;
  std::string topButtonAction;
  bool more = false;
  bool isPreview = false;  // rooms for a user who follows nobody
};

// Loads the lists of a page and turns what the service sends into rows.
class DynamicPresenter {
 public:
  using Done = std::function<void(ListAnswer answer)>;
  DynamicPresenter(LiveContext& live, MakeRows makeRows, RowKind notice);

  void requestListData(const Value& params, const LifeSign& owner, Done done);
  void requestMoreListData(const Value& params, const LifeSign& owner, Done done);  // further recommended rooms

  void listed(const Value& room) { m_rooms.add(room); }  // that came otherwise, and shall come with no further page

 private:
  void request(Record params, const LifeSign& owner, std::function<ListAnswer(const Value& data)> read, Done done);
  Value takeRecommended(const Value& data, bool isFirst);
  ListAnswer readFirst(const Value& data);
  ListAnswer readMore(const Value& data);

  LiveContext& m_live;
  const MakeRows m_makeRows;
  const RowKind m_notice;  // above rooms for a user who follows nobody
  RepeatDataTraceHelper m_rooms;
  std::int64_t m_nextIndex = 0;
  std::string m_followStars;
};

}  // namespace kx::live
