#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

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
    Failed,
    Edited,
    Removed  // one of them
  };
  PostComments(NimbusContext& nimbus, Options options, std::function<void(Change change)> changed);

  // ---- Asking. `isRefresh` begins anew; otherwise the list in sight goes on.
  void load(bool isRefresh);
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
  void show(const Value& comment, const Value& thread = {});  // one that has been written
  void remove(const Value& comment);
  void like(const Value& comment);
  // What the reader has learned about somebody, in all that he wrote.
  void updateAuthor(const Value& userId, std::string_view key, const Value& value);

  void countFor(const Value& post) { m_post = post; }  // whose number of comments follows

  // ---- What there is to see
  const Value& comments() const { return m_comments; }
  const Value& folded() const { return m_folded; }
  bool hasFold() const { return m_hasFolded && (m_comments.empty() || !m_hasMore); }
  bool isOpen() const { return m_isOpen && hasFold(); }
  bool hasEnd() const { return isOpen() ? !m_hasMoreFolded : !m_comments.empty() && !m_hasMore && !m_hasFolded; }
  bool hasNone() const { return m_isAnswered && m_comments.empty() && !m_hasFolded; }
  bool hasFailed() const { return m_hasFailed; }
  bool hasBegun() const { return m_hasBegun; }  // what came last began the list anew
  bool canGoOn() const { return isOpen() ? m_hasMoreFolded : !m_comments.empty() && m_hasMore; }
  const std::string& endTip() const { return m_endTip; }

 private:
  void loadFolded();
  void taken(const ApiReply& reply, bool isRefresh);
  void takenFolded(const ApiReply& reply);
  void removed(const Value& comment);
  void tellCount(int by, const Value& thread);
  Record held(const Value& comment);  // as it was loaded last; absent when it is gone

  NimbusContext& m_nimbus;
  const Options m_options;
  const std::function<void(Change)> m_changed;
  Value m_post;

  Record m_comments = Value::list(), m_folded = Value::list();
  double m_next = 0, m_nextFolded = 0;
  bool m_hasMore = false, m_hasMoreFolded = false, m_hasFolded = false;
  bool m_isOpen = false, m_isAnswered = false, m_hasFailed = false, m_hasBegun = false;
  std::string m_endTip;
  Lifetime m_opened;  // as long as the folded ones are
  Lifetime m_life;
};

// The post is gone: lists drop it, and its page closes.
void leaveLostPost(NimbusContext& nimbus, const PostId& feedId);

}  // namespace kx::nimbus
