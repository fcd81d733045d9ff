/*
 * Keeps one post's comments in step with the service while the reader reads, writes and deletes. A
 * reload runs from begin() through ask() and taken(), which gather pages in m_fresh; takeFresh()
 * then puts them in place of m_comments in one go, so the reader keeps his old list until that
 * moment. What he changes is entered once the service has agreed, and overtake() starts a running
 * reload again, since its pages may be older than the change. Each step ends in m_changed, which
 * has the page draw the lists anew.
 */
#include "nimbus/pages/detail/PostComments.h"

#include <algorithm>
#include <utility>

#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/authors.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Json.h"

namespace kx::nimbus {
namespace {

constexpr int PageSize = 20;
constexpr std::string_view NextReply = "nextReply";  // in a comment: where its replies go on

// The place of the first comment with the same id, or -1. Records are compared by id alone, since
// the same comment comes again with other numbers after each load.
int placeOfComment(const Value& comments, const Value& comment) {
  for (int i = 0; i < comments.size(); ++i) {
    if (sameId(comments[i]["commentid"], comment["commentid"])) return i;
  }
  return -1;
}

// Comments move from one page to the next while others are written.
void addNew(Record comments, const Value& rows) {
  for (const Value& row : rows.items()) {
    const Value comment = postOf(row);
    // Looks at the list as it has grown so far: with a and b there and b and c coming, it ends as
    // a, b, c.
    if (placeOfComment(comments, comment) < 0) comments.add(comment);
  }
}

// A comment that came without replies gets an empty list here, so that a first reply can be added
// to it.
Record repliesOf(Record comment) { return comment.part("childs", Value::list()); }

// The number stays at 0 when a reply is taken from a thread that counts none.
void countReply(Record thread, int by) {
  thread.set("childCount", std::max<std::int64_t>(0, thread["childCount"].whole() + by));
}

// Looks at each comment and then at its replies before it goes on to the next. What it returns
// shares the list's own record, so a set() on it changes what is shown; an empty Record means that
// nothing was found.
Record find(Record comments, const Value& comment) {
  for (Record& each : comments.parts()) {
    if (sameId(each["commentid"], comment["commentid"])) return each;
    if (const Record reply = find(each.part("childs"), comment)) return reply;
  }
  return {};
}

// Tells whether the comment was there, by which removed() finds out which of the lists had it.
bool take(Record comments, const Value& comment) {
  const int place = placeOfComment(comments, comment);
  if (place >= 0) comments.removeAt(place);
  return place >= 0;
}

// Under which a new comment stands: none when what it answers is gone.
Value placeFor(const Value& written, const Value& asked) {
  // An answer without a type counts as a reply, as Reply is the fallback. With type 1 the thread
  // is dropped, and insert() puts the comment at the top.
  constexpr int Reply = 2;
  return written["type"].whole(Reply) == Reply ? asked : Value();
}

bool isLost(const ApiReply& reply) { return reply.code == Refusal::PostGone || reply.code == Refusal::PostClosed; }

// Other screens show the same numbers: those of the post, and of the comment under which a reply stands.
void tellCount(const Host& host, const Value& post, const PostId& feedId, int by, const Value& thread) {
  // Before the post has come its number is unknown, and no event goes out. With 5 comments and by
  // at -4 the total is 1; a deletion is passed over when the number is 0 already.
  const Value count = post["commentNum"];
  if (!count.isNumber() || (by < 0 && count.num() <= 0)) return;
  postFeedEvent(host,
                Value::map({{"total", count.num() + by}, {"count", by}, {"feedId", feedId}, {"types", "comment"}}));
  // For a comment on the post itself there is no thread, and commentid is an empty text.
  host.events.post(Noti::RefreshTheme5BottomView, eventMessage(Value::map({{"commentid", thread["commentid"].text()},
                                                                           {"countType", by > 0 ? "add" : "remove"},
                                                                           {"types", "comment"}})));
}

}  // namespace

PostComments::PostComments(NimbusContext& nimbus, Options options, std::function<void(Change)> changed)
    : m_nimbus(nimbus), m_options(std::move(options)), m_changed(std::move(changed)) {
  // Also hears the event that leaveLostPost() posts. The delayed close hangs on m_life as well, so
  // it does nothing once this object has gone.
  nimbus.host().events.on(Noti::FeedDeleted, m_life, [this](const Value& message) {
    if (sameId(postIdIn(payloadOf(message)), m_options.feedId))
      m_nimbus.page().after(0.5, m_life, [this] { m_nimbus.page().close(); });
  });
}

// Doesn't close the page itself: the listener set up in the constructor does so when the event
// comes round.
void PostComments::leaveLostPost() const {
  postDeleteEvent(m_nimbus.host(), Value::map({{"feedid", m_options.feedId}}));
}

int PostComments::placeOf(const Value& comment) const { return placeOfComment(m_comments, comment); }

// ---- Pages

void PostComments::load() {
  if (m_more.isBeginning()) return;  // who taps again and again would wait for ever
  // The list asked for now is younger than these comments, so takeFresh() needn't put them back.
  m_written.clear();
  begin();
}

// An older list comes first: on a bad line none would ever come if each lost answer began it anew.
void PostComments::loadAnew() {
  // With a first page on its way, load() returns at once and the flag makes taken() load once more
  // afterwards. Otherwise the flag is false and load() starts now.
  m_isOutdated = m_more.isBeginning();
  load();
}

// By what the reader has changed: a first page that comes again doesn't know it yet.
void PostComments::overtake() {
  // A reload of several pages is under way as long as m_fresh holds rows, even between two
  // answers. It calls begin() and not load(), because load() would forget m_written.
  if (m_more.isBeginning() || !m_fresh.empty()) begin();
}

// Leaves m_comments and m_place alone: they serve the reader until the new list is complete.
void PostComments::begin() {
  m_more.restart();
  m_fresh = Value::list();
  m_placeFresh = {};
  ask(true);
}

void PostComments::ask(bool begins) {
  // A reload counts its pages in m_placeFresh, so that m_place still fits the list on display if
  // the reload comes to nothing.
  const double next = (begins ? m_placeFresh : m_place).ask();
  const Value fields = Value::map({{"feedid", m_options.feedId},
                                   {"index", next},
                                   {"count", std::to_string(PageSize)},
                                   {"source", m_options.source},
                                   {"topCommentId", m_options.firstCommentId}});
  // A list that is loaded anew starts over when a comment goes meanwhile. A further page waits for a tap instead: its
  // beginning would have moved.
  const Operation list = URLType::quiet(URLType::CommentList);
  m_nimbus.api().call(begins ? URLType::needed(list) : list, fields, m_more.question(),
                      [this, begins](const ApiReply& reply) { taken(reply, begins); });
}

void PostComments::taken(const ApiReply& reply, bool begins) {
  m_isAnswered = m_isPostAnswered || !isLost(reply);  // the page may hear the same of its post, and close
  m_hasFailed = !reply.ok;
  if (const Value& data = reply.data; reply.ok && data["lists"].isList()) {
    // A Record shares its rows, so addNew() fills the member itself.
    const Record rows = begins ? m_fresh : m_comments;
    // Somebody who has 50 comments gets pages until 20, then 40, then 50 are there, and then they
    // are exchanged. A page that adds no row ends this too, or a service that repeats itself would
    // be asked without end.
    const int before = rows.size();
    addNew(rows, data["lists"]);
    (begins ? m_placeFresh : m_place).came(data);
    const bool hasMore = !rows.empty() && data["remain"].num() > 0;
    // Whoever comes back has read further than one page, and keeps his place.
    if (begins && hasMore && rows.size() > before && rows.size() < m_comments.size()) return ask(true);
    if (begins) takeFresh();
    m_hasFolded = data["hasFold"].flag();
    m_endTip = data["bottomContent"].text();
    if (begins) {
      m_more.begin(hasMore);
    } else {
      m_more.came(hasMore);
    }
  } else {
    // An answer that is in order but holds no list is kept apart from a refusal or a lost one.
    if (reply.ok) {
      m_more.failed();
    } else {
      m_more.lost();
    }
  }
  // Comes after m_more is settled, as hasEnd() and hasFold() read it when the page draws.
  m_changed(!reply.ok ? Failed : reply.isLate ? Late : Loaded);
  // The order of the conditions matters: a further page leaves the flag alone, and a first page
  // clears it whatever the answer was.
  if (begins && std::exchange(m_isOutdated, false) && reply.ok) load();
}

// Replies that the reader has opened stay open, unless some have come or gone since.
void PostComments::takeFresh() {
  for (Record& comment : m_fresh.parts()) {
    const int place = placeOfComment(m_comments, comment);
    const Value old = place < 0 ? Value() : m_comments[place];
    // Five replies opened earlier outlast the three in the new page if childCount is the same in
    // both. Where the number differs, the new replies are taken.
    if (old["childs"].size() <= comment["childs"].size() || old["childCount"] != comment["childCount"]) continue;
    // The replies need their place with them, or loadReplies() would go on from the wrong one.
    comment.set("childs", old["childs"]).set("hasMore", old["hasMore"]).set(NextReply, old[NextReply]);
  }
  // Leaves m_fresh empty, by which overtake() knows that no reload is under way.
  m_comments = std::exchange(m_fresh, Value::list());
  // Each goes to the front in the order of writing, so the latest ends at the top.
  for (const Value& comment : std::exchange(m_written, {})) {
    if (placeOfComment(m_comments, comment) < 0) m_comments.insert(0, comment);
  }
  m_place = m_placeFresh;
}

// Replaces the list without a question of its own, so m_more and the places stay as they are.
void PostComments::fill(const Value& comments, bool failed) {
  m_isAnswered = true;
  m_hasFailed = failed;
  m_comments.clear();
  addNew(m_comments, comments);
  m_changed(failed ? Failed : Loaded);
}

// Writes into the shared Value instead of replacing the pointer: the callbacks of add() and
// remove() hold the same one, and read the number only when their answer comes.
void PostComments::countFor(const Value& post) {
  *m_post = post;
  m_isPostAnswered = true;
  // What is left is a refusal that taken() kept back, because it could have meant that the post is
  // gone. Now that the page stays, the reader is told.
  if (m_isAnswered || !m_hasFailed) return;
  m_isAnswered = true;
  m_changed(Failed);
}

void PostComments::toggleFolded() {
  m_isOpen = !m_isOpen;
  m_folded.clear();
  m_placeFolded = {};
  m_moreFolded.restart();
  // When opened, the list is said to have more and so calls loadFolded(); when closed, it has
  // nothing to ask for.
  m_moreFolded.begin(m_isOpen);
  m_changed(Loaded);  // and the list asks for what it can show
}

void PostComments::loadFolded() {
  const Value fields =
      Value::map({{"feedId", m_options.feedId}, {"index", m_placeFolded.ask()}, {"count", std::to_string(PageSize)}});
  m_nimbus.api().call(URLType::RubbishCommentLists, fields, m_moreFolded.question(),
                      [this](const ApiReply& reply) { takenFolded(reply); });
}

void PostComments::takenFolded(const ApiReply& reply) {
  m_hasFailed = !reply.ok;
  // Unlike taken(), this leaves at once, without waiting to hear of the post.
  if (isLost(reply)) leaveLostPost();
  if (reply.ok) {
    addNew(m_folded, reply.data["lists"]);
    m_placeFolded.came(reply.data);
    m_endTip = reply.data["bottomContent"].text();
    m_moreFolded.came(reply.data["remain"].num() > 0);
  } else {
    m_moreFolded.lost();
  }
  m_changed(reply.ok ? Loaded : Failed);
}

void PostComments::loadReplies(const Value& thread) {
  // Without a noted place the replies shown are counted. Three shown give index 3; if two rows
  // then come and more remain, 5 is noted for the next time.
  const double index = thread[NextReply].num(thread["childs"].size());
  const Value fields = Value::map({{"feedid", thread["feedid"].text()},
                                   {"commentid", thread["commentid"].text()},
                                   {"index", index},
                                   {"count", PageSize}});
  m_nimbus.page().showLoading();
  m_nimbus.api().call(URLType::CommentSecondList, fields, m_life, [this, index, thread](const ApiReply& reply) {
    m_nimbus.page().hideLoading();
    const Value rows = reply.data["lists"];
    if (!reply.ok) return m_changed(Edited);  // and the way to them is there again
    if (!reply.reply["data"].isMap()) return;
    if (rows.empty()) {
      if (!m_endTip.empty()) m_nimbus.toast("已过滤部分异常评论", 1);
      return;
    }
    const bool hasMore = reply.data["remain"].num() == 1;
    // Looked up again, since a reload may have replaced the record that was tapped.
    Record shown = held(thread);
    addNew(repliesOf(shown), rows);
    // Counts the rows that came, not those that were added: the reader's own reply may be among
    // them and is skipped as known, yet it takes a place at the service.
    shown.set("hasMore", hasMore ? 1 : 0).set(NextReply, hasMore ? Value(index + rows.size()) : Value());
    m_changed(Edited);
  });
}

// ---- Writing

void PostComments::add(const Draft& draft, std::function<void(bool ok)> done) {
  // A comment on the post answers nobody: its type falls back to 1 and its commentid is empty.
  const Value fields = Value::map({{"feedid", m_options.feedId},
                                   {"content", commentContent(draft.text)},
                                   {"type", draft.comment["type"].whole(1)},
                                   {"commentid", draft.comment["commentid"].text()},
                                   {"source", m_options.source},
                                   {"refUserId", draft.refUserId},
                                   {"recType", draft.recType},
                                   {"logMap", draft.logMap ? Value(toJson(draft.logMap)) : Value()}});
  // Whoever has left the post meanwhile hears of it where he is, and finds the new number there.
  const auto tell = [&host = m_nimbus.host(), post = m_post, feedId = m_options.feedId,
                     thread = draft.thread](const ApiReply& reply) {
    if (reply.ok) host.navigator.toast("评论成功", 1);
    if (reply.ok && reply.reply["data"].isMap()) tellCount(host, *post, feedId, 1, placeFor(reply.data, thread));
  };
  // The first callback lives as long as the app's host and touches nothing of this object; the
  // second works on the lists and ends with m_life.
  m_nimbus.api().call(URLType::CommentAdd, fields, m_nimbus.host().life(), tell, m_life,
                      [this, thread = draft.thread, done = std::move(done)](const ApiReply& reply) {
                        if (reply.ok && reply.reply["data"].isMap()) insert(reply.data, placeFor(reply.data, thread));
                        done(reply.ok);
                        if (!reply.ok && reply.code == Refusal::Silenced)
                          m_nimbus.open().gotoNoSpeakPage(reply.error["data"].text());
                      });
}

void PostComments::show(const Value& comment) {
  tellCount(m_nimbus.host(), *m_post, m_options.feedId, 1, {});
  insert(comment, {});
}

void PostComments::insert(const Value& comment, const Value& thread) {
  // A list came first, and has it. Its post may have counted it, too.
  if (held(comment)) return m_nimbus.posts().lookUp(m_options.feedId);
  if (!thread) {
    m_comments.insert(0, comment);
    // The page on its way may have been put together before this comment; takeFresh() puts it back
    // if it is missing there.
    if (m_more.isBeginning() || !m_fresh.empty()) m_written.push_back(comment);
  } else if (Record shown = held(thread)) {
    // The service has it at the end, behind those that are still to come.
    if (!shown.has(NextReply)) shown.set(NextReply, shown["childs"].size());
    // The place had to be noted before this: with two replies shown it is 2, while counting
    // afterwards would give 3 and leave one out.
    repliesOf(shown).add(comment);
    countReply(shown, 1);
    // m_written holds only comments on the post, so a running reload is started again instead, to
    // bring the reply along.
    overtake();
  }
  m_changed(Edited);
}

Record PostComments::held(const Value& comment) {
  const Record shown = find(m_comments, comment);
  return shown ? shown : find(m_folded, comment);
}

void PostComments::remove(const Value& comment, std::function<void()> done) {
  // The thread is looked up before the request goes out, while the comment still stands under it.
  const auto tell = [&host = m_nimbus.host(), post = m_post, feedId = m_options.feedId, comment,
                     thread = threadOf(comment)](const ApiReply& reply) {
    if (!reply.ok) return;
    host.navigator.toast("删除成功", 1);
    // A comment takes its loaded replies with it: with three of them the number falls by 4. A
    // reply counts for itself alone.
    tellCount(host, *post, feedId, thread ? -1 : -1 - comment["childs"].size(), thread);
  };
  m_nimbus.api().call(URLType::CommentDel, {{"feedid", m_options.feedId}, {"commentid", comment["commentid"].text()}},
                      m_nimbus.host().life(), tell, m_life,
                      [this, comment, done = std::move(done)](const ApiReply& reply) {
                        if (!reply.ok) return;
                        removed(comment);
                        if (done) done();
                      });
}

// Under which it stands, if it is a reply.
Value PostComments::threadOf(const Value& comment) const {
  for (const Value& thread : m_comments.items()) {
    if (placeOfComment(thread["childs"], comment) >= 0) return thread;
  }
  return {};
}

void PostComments::removed(const Value& comment) {
  // Otherwise takeFresh() would bring back what has just been deleted.
  std::erase_if(m_written, [&](const Value& each) { return sameId(each["commentid"], comment["commentid"]); });
  if (take(m_folded, comment)) {
    // The service counts from the shorter list now, so the next page begins one place earlier.
    m_placeFolded.deleted();
    if (m_folded.empty() && !m_moreFolded.hasMore()) m_hasFolded = m_isOpen = false;
  } else if (take(m_comments, comment)) {
    m_place.deleted();
  } else {
    for (Record& thread : m_comments.parts()) {
      if (!take(thread.part("childs"), comment)) continue;
      countReply(thread, -1);
      // The same for replies: a noted place of 2 becomes 1. Without one, the shorter list of
      // replies gives the right index by itself.
      if (const double next = thread[NextReply].num(); next > 0) thread.set(NextReply, next - 1);
    }
  }
  overtake();
  m_changed(Removed);
}

void PostComments::like(const Value& comment) {
  // An answer without data counts, but data that is no map does not: then neither the lists nor
  // other pages change.
  const auto isThere = [](const ApiReply& reply) { return !reply.reply.has("data") || reply.reply["data"].isMap(); };
  const auto tell = [&host = m_nimbus.host(), comment, isThere](const ApiReply& reply) {
    if (!reply.ok || !isThere(reply)) return;
    Record news = Value::map({{"commentid", comment["commentid"].text()}, {"types", "like"}});
    for (const std::string_view key : {"status", "count", "commentOwnerId", "feedOwnerId"})
      news.set(key, reply.data.has(key) ? reply.data[key] : Value(""));
    host.events.post(Noti::RefreshTheme5BottomView, eventMessage(news));
  };
  const auto liked = [this, comment, isThere](const ApiReply& reply, bool likes) {
    if (!isThere(reply)) return;
    held(comment).set("isLike", likes ? 1 : 0).set("likeCount", reply.data["count"].num());
    // A reload that was asked for before the like would show the old number again.
    overtake();
    m_changed(Edited);
  };
  m_nimbus.posts().likeComment(comment, m_options.source, m_life, liked, tell);
}

void PostComments::updateAuthor(const Value& userId, std::string_view key, const Value& value) {
  for (Record* const list : {&m_comments, &m_folded}) {
    for (const Record& comment : list->parts()) changeAuthor(comment, userId, key, value);
  }
  m_changed(Edited);
}

}  // namespace kx::nimbus
