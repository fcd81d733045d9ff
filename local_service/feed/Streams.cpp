/*
 * Shows streamers whose state follows from the clock: at() copies a streamer's record and applies
 * the changes that have come due, and shaped() turns the result into the fields a page expects.
 * The lists, rooms and answers to phones are built on these two. Followed streamers and strangers
 * are kept apart, and strangers fill the pages of others() and replace those who have ended. What
 * a phone has been shown is remembered from its first page on, so others(), changes() and
 * replacements() depend on earlier calls.
 */
#include "local_service/feed/Streams.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

#include "local_service/core/fill.h"
#include "local_service/core/wayTo.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

constexpr int OffTheAir = 3;  // of the types that phones know

// A page of the app, called as the stream is.
std::string wayToStream(const Value& streamer) {
  const Value params = Value::map({{"kanuid", streamer["id"]}});
  return toJson(
      Value::map({{"m", Value::map({{"a", "goto_live_room"}, {"t", streamer["title"]}, {"prm", toJson(params)}})}}));
}

// The first match wins: a special streamer with friends watching stays "special".
std::string_view groupOf(const Value& streamer) {
  return streamer["special"] ? "special" : streamer["friends"] ? "friends" : "all";
}

// Both times are seconds since m_begun. Infinity means that no end is planned, and it stays
// infinite in the sums of talkOf().
double endOf(const Value& streamer, double after) {
  for (const Value& change : streamer["later"].items()) {
    if (change["type"].whole() == OffTheAir && change["at"].num() > after) return change["at"].num();
  }
  return std::numeric_limits<double>::infinity();
}

// People come and go all the time, a few of a hundred.
int watching(const Value& streamer, double now) {
  constexpr double Share = 0.03, Few = 2, Slow = 40, Fast = 9;  // seconds
  const double usual = streamer["watching"].num(), own = streamer["id"].num();
  return int(std::lround(usual + usual * Share * std::sin(now / Slow + own) + Few * std::sin(now / Fast + own)));
}
std::string wordsFor(int watching) { return std::to_string(watching) + "人在看"; }

std::string wordsForEnd(double secondsAgo) {
  constexpr double Minute = 60, Hour = 60 * Minute;
  if (secondsAgo < 2 * Minute) return "刚刚下播";
  // Parts are cut off, not rounded: 150 seconds are 2 minutes, 3599 are 59 and 7200 are 2 hours.
  const bool isLong = secondsAgo >= Hour;
  return std::to_string(int(secondsAgo / (isLong ? Hour : Minute))) + (isLong ? "小时前" : "分钟前") + "直播过";
}

// Phones name a streamer by where he stood: "follow_5".
std::string idIn(const Value& src) { return src.text().substr(src.text().find('_') + 1); }

}  // namespace

Streams::Streams(const Value& data, Town town)
    : m_town(std::move(town)),
      m_shapes(data["shapes"]),
      m_tags(data["tags"]),
      m_groups(data["groups"]),
      m_previews(data["previews"]),
      m_top(data["top"]),
      m_talk(data["talk"], m_town.draw) {
  for (const Value& streamer : data["streamers"].items()) {
    const Value id = streamer["id"];
    m_streamers.set(id.text(), streamer);
    if (streamer["follows"]) m_followed.set(id.text(), 1);
    if (!m_town.person(id.text())) m_strangers.add(id);
  }
}

bool Streams::isFollowed(std::string_view id) const { return m_followed.has(id) || m_town.isFollowedThere(id); }
bool Streams::isLive(std::string_view id) { return now(id)["type"].whole() != OffTheAir; }
bool Streams::isFree(std::string_view id) { return isLive(id) && !isFollowed(id); }

// The streamer as he is at the given time. The plan starts with the first look, when m_begun is
// still negative, and "at" in each change counts from there. Works on a copy, so m_streamers keeps
// the data as it came and an earlier time can be asked for too.
Record Streams::at(double time, std::string_view id) {
  if (m_begun < 0) m_begun = m_town.now();
  Record streamer = m_streamers[id].copy();
  const Value person = m_town.person(id);
  if (person) streamer.set("name", person["name"]).set("face", person["avatar"]);
  // Whoever has gone to another room streams no more from his own.
  if (person && !m_town.isIn(id, streamer["room"].text()))
    return streamer.set("type", OffTheAir).set("last", "今天直播过").remove("later");
  // All changes that are due are merged in their order, so a later one overrides an earlier one.
  // An end planned at 60 and looked at after 200 seconds is 140 seconds ago, which reads as 2
  // minutes.
  for (const Value& change : streamer["later"].items()) {
    const double ago = time - m_begun - change["at"].num();
    if (ago < 0) continue;
    streamer.merge(change);
    if (change["type"].whole() == OffTheAir) streamer.set("last", wordsForEnd(ago)).remove("friends");
  }
  return streamer;
}

// Gathers everything that a shape may ask for, also what this one doesn't use, and lets fill() put
// it into the shape. The values are set on a copy that now() has made.
Value Streams::shaped(std::string_view id, std::string_view shape) {
  Record streamer = now(id);
  const std::string name = streamer["name"].text(), room = streamer["room"].text(), city = streamer["city"].text();
  const Value tag = m_tags[streamer["tag"].text()], badges = streamer["badges"];
  Record tags = Value::list();
  if (tag) tags.add(tag["tile"]);
  for (const Value& badge : badges.items()) tags.add(badge);
  if (!streamer["face"]) streamer.set("face", streamer["cover"]);
  // Rows with friends show their faces, and say so.
  const int friends = streamer["friends"].size();
  streamer.set("line", friends ? Value(std::to_string(friends) + " 位好友在看") : streamer["title"]);
  const bool isAway = streamer["type"].whole() == OffTheAir;
  // Without a room the way leads to the page of the stream. Someone with a room who is off the air
  // is met at his card instead.
  streamer.set("action", room.empty() ? wayToStream(streamer)
                         : isAway     ? wayToCard(id)
                                      : wayTo(room))
      .set("where", city.empty() ? name : name + " · " + city)
      .set("audience", wordsFor(watching(streamer, m_town.now())))
      .set("stream", streamer["film"].text("asset:media/" + streamer["cover"].text() + ".mp4"))
      .set("followSrc", "follow_" + std::string(id))
      .set("recommendSrc", "rec_" + std::string(id))
      .set("roomid", "live" + std::string(id))
      .set("follow", int(isFollowed(id)))
      .set("cardTag", tag["card"])
      .set("tags", tags);
  return fill(m_shapes[shape], streamer);
}

// ---- Lists

Value Streams::followed(std::string_view shape, State state) {
  Record rows = Value::list();
  for (const std::string& id : m_streamers.keys()) {
    // Any state but Live selects those who are off the air.
    if (isFollowed(id) && isLive(id) == (state == Live)) rows.add(shaped(id, shape));
  }
  return rows;
}

Value Streams::top(std::string_view shape) {
  Record rows = Value::list();
  for (const Value& id : m_top.items()) rows.add(shaped(id.text(), shape));
  return rows;
}

Value Streams::previews(int choice) {
  Record rows = Value::list();
  // Choices beyond the last list start over: with 3 lists, 5 gives the one at index 2.
  for (const Value& id : m_previews[choice % m_previews.size()].items()) rows.add(shaped(id.text(), "preview"));
  return rows;
}

Value Streams::groups() {
  Record groups = Value::list();
  for (const Value& group : m_groups.items()) {
    Record rows = Value::list();
    for (const std::string& id : m_streamers.keys()) {
      // Liveness is that of now, but the group comes from the data as it was loaded, so a row
      // doesn't move to another group when a change comes due.
      if (isFollowed(id) && isLive(id) && groupOf(m_streamers[id]) == group["for"].text())
        rows.add(shaped(id, "group"));
    }
    groups.add(group.copy().remove("for").set("list", rows));
  }
  return groups;
}

// Pages are full, so that no row of a grid has a hole.
Value Streams::others(std::string_view shape, int page, int most) {
  // The first page means that the phone builds its list anew, so what it showed before and who
  // stood in there no longer count.
  if (page == 0) m_shown.clear(), m_standIns.clear();
  Record rows = Value::list();
  int before = page * PageLength;
  for (const Value& stranger : m_strangers.items()) {
    const std::string id = stranger.text();
    // The count of skipped rows must come last: only strangers who could be shown use it up. Page
    // 1 thus leaves out the first PageLength of those, whoever has ended or stands in not
    // included.
    if (rows.size() == most || !isFree(id) || standsIn(id) || before-- > 0) continue;
    rows.add(shaped(id, shape));
    m_shown.insert(id);
  }
  return rows;
}

Value Streams::room(std::string_view id) {
  if (!m_streamers.has(id)) return {};
  Record room = shaped(id, "room").copy();
  if (isLive(id)) room.set("isLive", 1).set("talk", talkOf(now(id)));
  return room;
}

// The page asks again when all is said: at the latest when he has ended. Whoever comes later hears no answer to what
// was asked before.
Value Streams::talkOf(const Value& streamer) {
  constexpr int Lines = 20;
  constexpr double Moment = 0.1, Farewell = 5;  // seconds
  const std::string id = streamer["id"].text();
  const unsigned draw = m_town.draw + unsigned(streamer["id"].whole());
  // Made on the first visit and kept, so the next call goes on with the same talk. The draw
  // differs by id, which gives each streamer another order.
  Viewers& viewers =
      m_viewers.try_emplace(id, m_talk, streamer["about"].text(), streamer["name"].text(), draw).first->second;
  Record talk = Value::list();
  double at = m_town.now();
  // endOf() counts from m_begun, the rest of this method in the time of the town.
  const double end = endOf(streamer, at - m_begun) + m_begun;
  // Goes beyond twenty lines while something asked is still open, but not beyond the end.
  for (int i = 0; (i < Lines || viewers.areAsked()) && at < end; ++i) {
    const bool isLast = end - at < Farewell;
    Record line = isLast ? viewers.farewell().copy() : viewers.next().copy();
    // Pauses are cut so that the farewell isn't missed. With 30 seconds left a pause is at most
    // 25.1, which leaves 4.9 and makes the next line the last. That one pauses for 5, just past
    // the end, and the loop stops.
    line.set("pause", isLast ? end - at + Moment : std::min(line["pause"].num(), end - at - Farewell + Moment));
    talk.add(line.set("audience", wordsFor(watching(streamer, at))));
    at += line["pause"].num();
  }
  return talk;
}

// ---- What happens

Value Streams::follow(std::string_view id, bool hearsWhy) {
  // Whoever declines is not followed, and the reason is returned. If the caller doesn't want to
  // hear it, he is followed all the same and nothing is returned.
  const Value declines = hearsWhy ? m_streamers[id]["declines"] : Value();
  if (!declines) m_followed.set(id, 1);
  return declines;
}

// Also how long ago somebody has ended.
Value Streams::changes(const Value& shown) {
  Record changes = Value::list();
  // The time of the previous check is needed below, so it is taken out while the new one is put
  // in.
  const double checkedBefore = std::exchange(m_checkedAt, m_town.now());
  for (int i = 0; i < shown.size(); ++i) {
    const std::string id = idIn(shown[i]["src"]);
    if (!m_streamers.has(id)) continue;
    const Value streamer = now(id);
    const bool isSame = streamer["type"].whole() == shown[i]["type"].whole();
    // The type is compared with what the phone shows, the words with those of the last check. So a
    // row is sent again when "2 minutes ago" has become 3, though he is off the air as before.
    if (isSame && streamer["last"].text() == at(checkedBefore, id)["last"].text()) continue;
    Record change = Value::map({{"index", i},
                                {"kanuid", id},
                                {"type", streamer["type"]},
                                {"living_text", streamer["last"].text()},
                                {"is_tip", int(streamer.has("tip"))},
                                {"tip_text", streamer["tip"]}});
    if (const Value news = streamer["news"])
      change.set("is_channel", 1).set("channel_news", shaped(id, "followed").copy().remove("src").merge(news));
    changes.add(change);
  }
  return changes;
}

// Whoever has ended makes room for somebody whom the phone doesn't show yet, also for one whose page it hasn't reached.
// Of the others it hears whom the person has followed elsewhere.
Value Streams::replacements(const Value& shown) {
  Record rows = Value::list();
  for (int i = 0; i < shown.size(); ++i) {
    const std::string gone = shown[i]["kanuid"].text();
    if (!m_streamers.has(gone)) continue;
    if (isLive(gone)) {
      const Value room = shown[i]["roomid"];
      // He keeps his place and room. Only the mark that he is followed is new to the phone.
      if (isFollowed(gone)) rows.add(Value::map({{"index", i}, {"roomid", room}, {"oldRoomid", room}, {"follow", 1}}));
      continue;
    }
    const std::string id = standInFor(gone);
    if (id.empty()) break;
    // It may stand in a list of tiles or of lines.
    rows.add(shaped(id, "line").copy().merge(shaped(id, "tile")).set("index", i).set("oldRoomid", shown[i]["roomid"]));
  }
  return rows;
}

bool Streams::standsIn(std::string_view id) const {
  return std::ranges::any_of(m_standIns, [id](const auto& each) { return each.second == id; });
}

// The same one for a phone that hasn't heard of him and asks again.
std::string Streams::standInFor(const std::string& gone) {
  std::string& standIn = m_standIns[gone];
  // Someone who has ended or been followed since is replaced in his turn.
  if (!standIn.empty() && isFree(standIn)) return standIn;
  standIn.clear();
  for (const Value& stranger : m_strangers.items()) {
    const std::string id = stranger.text();
    // Freedom is tested first, as insert() already marks the stranger as shown. It fails for those
    // whom the phone has.
    if (!isFree(id) || !m_shown.insert(id).second) continue;
    standIn = id;
    break;
  }
  return standIn;
}

}  // namespace kx::service
