#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "nimbus/core/PagePlace.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/MoreRows.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

class NimbusContext;

// The comments of a post, page by page, with the replies under each and those that the service has folded. It asks for
// them, changes them, and tells other pages how many there are. Rows share its records.
class PostComments {
 public:
  struct Options {
    PostId feedId;
    std::string source;
    std::string firstCommentId;  // shall come first
  };
  enum Change : std::uint8_t {
    Loaded,  // the first page, or a further one
    Late,    // the first page, after no answer had come: the reader has gone on since
    Failed,
    Edited,  // what is said of one, or a new one
    Removed  // one of them
  };
  PostComments(NimbusContext& nimbus, Options options, std::function<void(Change change)> changed);

  // ---- Asking
  void load();                                                   // as far as they were read
  void loadAnew();                                               // after news that a list on its way may not know
  MoreRows& more() { return isOpen() ? m_moreFolded : m_more; }  // what follows in the list that is in sight
  void loadReplies(const Value& thread);
  void toggleFolded();
  void fill(const Value& comments, bool failed);  // those that came with the post, if it came

  // ---- Writing
  struct Draft {
    std::string text;
    Value comment, thread;  // what is answered, and the comment under which that stands
    std::string refUserId, recType;
    Value logMap;
    bool isProposal = false;  // of the assistant, with its `logMap`
  };
  void add(const Draft& draft, std::function<void(bool ok)> done);
  void show(const Value& comment);  // one that has been written elsewhere
  void remove(const Value& comment, std::function<void()> done = nullptr);
  void like(const Value& comment);
  // What the reader has learned about somebody, in all that he wrote.
  void updateAuthor(const Value& userId, std::string_view key, const Value& value);

  // The page knows its post, whose number of comments follows, or will go on without.
  void countFor(const Value& post);
  void leaveLostPost() const;  // it is gone: lists drop it, and its page closes

  // ---- What there is to see
  const Value& comments() const { return m_comments; }
  int placeOf(const Value& comment) const;  // -1: it isn't there
  const Value& folded() const { return m_folded; }
  bool hasFold() const { return m_hasFolded && (m_comments.empty() || !m_more.hasMore()); }
  bool isOpen() const { return m_isOpen && hasFold(); }
  bool hasEnd() const {
    return isOpen() ? !m_moreFolded.hasMore() : !m_comments.empty() && !m_more.hasMore() && !m_hasFolded;
  }
  bool hasNone() const { return m_isAnswered && m_comments.empty() && !m_hasFolded; }
  bool hasFailed() const { return m_hasFailed; }
  const std::string& endTip() const { return m_endTip; }

 private:
  void begin();
  void ask(bool begins);
  void overtake();
  void loadFolded();
  void taken(const ApiReply& reply, bool begins);
  void takeFresh();
  void takenFolded(const ApiReply& reply);
  void insert(const Value& comment, const Value& thread);
  void removed(const Value& comment);
  Value threadOf(const Value& comment) const;
  Record held(const Value& comment);  // as it was loaded last; absent when it is gone

  NimbusContext& m_nimbus;
  const Options m_options;
  const std::function<void(Change)> m_changed;
  const std::shared_ptr<Value> m_post = std::make_shared<Value>();  // also for answers that come after the page

  Record m_comments = Value::list(), m_folded = Value::list();
  std::vector<Value> m_written;    // while the first page is on its way, which may not know them
  Record m_fresh = Value::list();  // until all have come that replace the comments
  PagePlace m_place, m_placeFolded, m_placeFresh;
  MoreRows m_more{[this] { ask(false); }}, m_moreFolded{[this] { loadFolded(); }};
  bool m_hasFolded = false, m_isOpen = false, m_isPostAnswered = false, m_isAnswered = false, m_hasFailed = false;
  bool m_isOutdated = false;  // the list on its way
  std::string m_endTip;
  Lifetime m_life;
};

}  // namespace kx::nimbus
