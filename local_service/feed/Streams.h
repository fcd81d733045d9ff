#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "local_service/feed/Viewers.h"
#include "platform/values/Value.h"

namespace kx::service {

// Who streams live, and whom of them the person follows. "data/live.json" names each streamer once, with what changes
// while somebody looks: who begins, who ends, who does something else. Every page has a shape of its own for a
// streamer, which is there, too.
class Streams {
 public:
  struct Town {
    std::function<Value(std::string_view kanuid)> person;          // some streamers are people of the rooms
    std::function<bool(std::string_view kanuid)> isFollowedThere;  // whom people follow in the rooms they follow here
    std::function<bool(std::string_view kanuid, std::string_view room)> isIn;
    std::function<double()> now;
    unsigned draw = 0;  // where all that is left to chance begins
  };
  Streams(const Value& data, Town town);

  enum State : bool { OffAir, Live };
  Value followed(std::string_view shape, State state);
  Value top(std::string_view shape);  // whom the list of all followed shows first
  Value previews(int choice);         // for somebody who follows nobody
  Value groups();                     // those followed who are live, by what they are to the person
  // Those whom the person doesn't follow, by pages.
  static constexpr int PageLength = 10;
  Value others(std::string_view shape, int page, int most = PageLength);
  bool hasPage(int page) const { return page * PageLength < m_strangers.size(); }
  // What its page shows, and what is written there in the next minutes, until he ends; absent when there is no such
  // streamer.
  Value room(std::string_view id);

  Value follow(std::string_view id, bool hearsWhy);  // why he declines, absent when he doesn't

  // Phones say what they show, and hear what has changed since.
  Value changes(const Value& shown);
  Value replacements(const Value& shown);

 private:
  Record now(std::string_view id) { return at(m_town.now(), id); }
  Record at(double time, std::string_view id);  // the streamer as he is then
  Value shaped(std::string_view id, std::string_view shape);
  Value talkOf(const Value& streamer);
  bool isFollowed(std::string_view id) const;
  bool isLive(std::string_view id);
  bool isFree(std::string_view id);  // to be recommended
  bool standsIn(std::string_view id) const;
  std::string standInFor(const std::string& gone);

  const Town m_town;
  const Value m_shapes, m_tags, m_groups, m_previews, m_top;
  Record m_streamers = Value::map(), m_followed = Value::map();  // by id
  Record m_strangers = Value::list();                            // ids of those who are not of the rooms
  StreamTalk m_talk;
  std::map<std::string, Viewers> m_viewers;  // by whom they watch
  double m_begun = -1;                       // when somebody looked first
  double m_checkedAt = 0;
  // Since the first page of the others: who is on the phone, and who took whose place there.
  std::set<std::string, std::less<>> m_shown;
  std::map<std::string, std::string> m_standIns;
};

}  // namespace kx::service
