#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/time/Listeners.h"
#include "platform/values/Value.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

class NimbusContext;

// The posts that a page shows. Each list has its own record of a post, since lists bring different fields; only this
// class writes into the records. When the service has agreed to a change, here or on another page, all records get it,
// also those that no row shows now. Then the views that show the post are told, and fill themselves again:
//
//   m_post = nimbus.posts().take(post);
//   nimbus.posts().watch(m_post, m_shown, [this](const Value& news) { show(); });
class Posts {
 public:
  explicit Posts(NimbusContext& nimbus);

  // Returns the record of a post, with the newest data. `from` is the kind of list that shows it, and `list` the list
  // itself; a view with a single post needs neither.
  Value take(const Value& post, std::string_view from = "", const void* list = nullptr);
  // For a page that shows one post: its newest numbers also go to other pages.
  Value takeAlone(const Value& post);
  Value takeRow(const Value& row, std::string_view from = "", const void* list = nullptr);  // for a row of a list

  // `news` is the change, as in `Noti::FeedStatus`; the record has it already.
  using Heard = std::function<void(const Value& news)>;
  void watch(const Value& post, const LifeSign& owner, Heard heard);

  // Called for every change of a post, shown or not. Answers to earlier requests may lack the change.
  void onNews(const LifeSign& owner, std::function<void()> handler) { m_news.add(owner, std::move(handler)); }

  // For a change by the reader that the service has accepted.
  void set(const Value& post, std::string_view key, const Value& value);
  void voted(const Value& feedId, const Value& index, const Value& desc);  // the card may ask him why
  void votedElsewhere(const Value& news);                                  // of `Noti::VoteSuccess`

  // After a lost answer to a wish about a post: the service may have done it, so a page that shows the post asks for it
  // as it is now, and all pages get that.
  void lookUp(const Value& feedId);

  // Likes a comment, or takes the like back. `done` gets the new state and writes it into the comment; for the comment
  // on a post's card the post does that. `tell` runs at every answer, also when the page has gone.
  void likeComment(const Value& comment, std::string_view source, const LifeSign& owner,
                   std::function<void(const ApiReply& reply, bool liked)> done,
                   std::function<void(const ApiReply& reply)> tell = {});
  void commentLiked(const Value& comment, const Value& answer);  // with "status" and "count"

 private:
  struct Watcher {
    LifeSign owner;
    Heard heard;
  };
  struct Shown {
    const void* list;
    Record post = Value::map();
    bool keepsComments = false;  // its number of comments stays as it came
    double cameAt = 0;           // when the service told its meteors
  };
  struct Known {
    std::vector<Shown> shown;
    std::vector<Watcher> watchers;
  };
  Known* find(const Value& feedId);
  void tellAll(const Value& news, const std::function<bool(Record post)>& change);
  void vote(const Value& feedId, const Value& index, const Value& desc, bool asksWhy);
  void heard(const Value& news);
  void counted(const Value& post, bool isLookedUp);
  void lookedUp(const Value& feedId, const ApiReply& reply);
  void answered(const Value& answer);
  void answerGone(const Value& answer, const Value& worry);
  void commentHeard(const Value& news);
  void changeComment(const Value& id, std::string_view what, const std::function<void(Record comment)>& change);
  static void tell(const Known& known, const Value& news);

  Listeners<> m_news;
  NimbusContext& m_nimbus;
  std::unordered_map<std::string, Known> m_posts;  // by id
  std::set<std::string> m_gone;                    // answers that count no longer
  int m_changes = 0;
  std::map<std::string, Lifetime> m_lookUps;  // by post
  Lifetime m_life;
};

// Rows of most lists hold their post under "source"; some are the post.
Value postOf(const Value& row);
// The post that an event is about.
Value postIdIn(const Value& news);
// The worry that an answer is about, if it says so.
Value worryIdIn(const Value& answer);
inline bool isOne(const Value& flag) { return flag.num() == 1; }

}  // namespace kx::nimbus
