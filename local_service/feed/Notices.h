#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Waves;

// What others did with the person's posts and comments, as the bell counts and lists it.
//
// A notice says who ("userId") did what ("says"), of which "kind" it is, and which post ("feedid") and comment
// ("commentId") it is about; "thanks" names the thanks that are possible for it. Instead of a post it may have a
// "picture" and a "goto" of its own.
class Notices {
 public:
  // In the data times are minutes before the service began. `ring` tells the phone that something has come.
  Notices(const Value& data, Waves& waves, double unixTime, std::function<void()> ring);

  void add(Record notice);                              // now
  void clear() { m_notices.clear(); }                   // whoever has just come has none
  std::string giverOf(std::string_view present) const;  // whom one thanks for it
  Value kinds() const;                                  // with the latest of each, its post, and how many are new
  // All of a kind, the newest first, with a line below what is new. Whoever asks for the first page has read them; the
  // pages that follow go on in the list that he saw.
  Value list(std::string_view kind, const Value& thanked, bool begins);

 private:
  bool isLost(const Value& notice) const;
  Record row(const Value& notice, const Value& thanked) const;
  Value way(const Value& notice) const;
  Record about(const Value& notice) const;
  Value buttons(const Value& notice, const Value& thanked) const;

  Waves& m_waves;
  const std::function<void()> m_ring;
  std::vector<Record> m_notices;   // the newest first
  Record m_listed = Value::map();  // rows by kind
};

}  // namespace kx::service
