#pragma once
#include <string>
#include <string_view>

#include "foundation/api/Operation.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/feed/FeedList.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Ids.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

// What the feature's feeds have in common: they load posts page by page, learn from the replies who reads, and do what
// cards ask for. Each feed says which list is in sight, and where its posts come from.
class FeedPage : public Page {
 public:
  // Who wanted the posts: the page by itself, somebody who pulled or scrolled, or the page for a lost wave.
  enum Source : std::uint8_t { Auto, User, Look };

 protected:
  struct Options {
    PageFrom from;
    std::string_view joinWord = "";  // what the service's own wish for visitors to join is called
  };
  FeedPage(PageHost& page, const NimbusSettings& settings, Options options);

  // ---- What a feed says of itself
  virtual FeedList* current() = 0;  // the list in sight; it may not be there yet
  virtual const Operation& operation() const = 0;
  virtual Record fields() const;  // besides those that all feeds send
  virtual void asking() {}
  // The reader may have turned to something else meanwhile.
  virtual bool isWanted(const FeedList* asked, const ApiReply& reply) { return asked == current(); }
  virtual void loaded(const Value& data, bool isRefresh) {}
  virtual void userKnown(const Value& user) {}            // who reads, from a reply or because he has just joined
  virtual bool leavesStatusBar() const { return false; }  // the app shows the page within its own
  static constexpr int LastUnasked = 5;                   // visitors who come to the end sooner are left alone
  virtual void endReached(int row, bool isTap) {}         // by a visitor
  virtual void act(std::string_view action, const Value& post);  // what is left when cards have been served

  void requestFeedList(bool isRefresh, Source source);
  void autoRefresh();             // a moment later
  void lookAgain();               // for lost waves, if the current list hasn't yet, and is at its top
  void turnedTo(FeedList& list);  // the current one now: asks for what it lacks, unless that is on its way
  FeedList::Actions listActions();

  // ---- What feeds share besides
  void listenToPosts();  // those that the user writes, and photos that he changes
  void listenToVotes();
  void listenToGravity(std::initializer_list<std::string_view> news);
  // For what comes by itself: at once, unless the reader moves, writes or listens.
  void whenAtRest(std::function<void()> then);
  // Visitors are asked to join; `action` says what they attempted.
  void joinOr(std::string_view action, const std::function<void()>& otherwise);
  void showLoading(HostView& parent, double top);
  void openCell(const Value& post) const;
  void publish() const;
  void recordClickOn(std::string_view requireId, std::string_view action, Value args = Value::map()) const;

  NimbusContext m_nimbus;
  PostId m_topFeedId;         // a post that shall come first, until it has
  std::string m_source;       // where the reader came from, for records
  bool m_hasQuit = false;     // the voice was stopped when the feed was closed
  Owned<HostView> m_loading;  // until the first answer
  Ref<HostView> m_buttons;    // by which one posts; out of the way of the line for comments

 private:
  void succeeded(FeedList* list, const Value& reply, bool isRefresh);
  void failed(FeedList* list, const ApiReply& reply);
  void registerUser(FeedList* list, const Value& reply);
  void handleFeedResult(FeedList* list, const Value& data, bool isRefresh);
  void know(const Value& user);
  void sendTaskLog(std::string_view status);
  void noticeGravity(const Value& user) const;
  void published(const Value& post);
  void slid(double distance);
  void checkShowGravity();
  void startDrift();
  void showDrift(const Value& drift);

  const Options m_options;
  std::string m_requestId;
  bool m_taskLog = false, m_joinPending = false, m_mayRecordSlide = true;
  int m_lostWaves = 0;           // no answer came, but they may be out: each list looks for them
  bool m_awaitsGravity = false;  // the news comes again and again, also while a card covers the feed
  Lifetime m_life;
};

// The prompt to fish for a wave comes once a day, which begins at three in the morning. Times in seconds of the local
// day.
bool isGravityDue(double last, double now);

}  // namespace kx::nimbus
