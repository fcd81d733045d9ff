#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "foundation/question/Sale.h"
#include "nimbus/core/FeedConfig.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
struct ApiReply;
class Host;
}  // namespace kx

namespace kx::nimbus {

class NimbusContext;

// Turns taps on cards into requests and pages. It never changes a post: when the service has agreed it posts
// `Noti::FeedStatus`, and the `Posts` of every page follow.
class FeedActionHandler {
 public:
  explicit FeedActionHandler(NimbusContext& nimbus) : m_nimbus(nimbus) {}

  std::string from{SourceFrom::other};  // the list that the service is told

  // False: the page itself must handle this action. Visitors are asked to join instead. `info` says more: how many
  // meteors and whether they were counted aloud, which option of a vote, or from where a picture grows.
  bool handleFeedAction(std::string_view action, const Value& post, const Value& info = {}, bool toRegister = false,
                        PageFrom pageFrom = PageFrom::Default);

  // Asks a visitor to join; `action` is what he tried to do.
  void checkHandleAction(std::string_view action = "") const;

 private:
  void toggleLike(const Value& post);
  void dislike(const Value& post);
  void reward(const Value& post, const Value& gift);
  void thank(const Value& post);
  void openAuthor(const Value& post, PageFrom from) const;
  void openDetail(const Value& post, std::string_view actionType = "") const;
  void previewVote(const Value& post, int option) const;
  void share(const Value& post) const;
  void noticeTrends();

  NimbusContext& m_nimbus;
  bool m_isTrendsFrom = false;
  std::map<std::string, Sale> m_meteors;  // by post
  Lifetime m_life;
};

// Tells all pages about a change of a post, also when the page where it happened has gone.
void postFeedEvent(const Host& host, const Value& news);
// Tells all pages the latest numbers of a post, which other users have changed meanwhile.
void postCounts(const Host& host, const Value& post);
void postDeleteEvent(const Host& host, const Value& news);
void postHiddenEvent(const Host& host, const Value& post);  // only its author sees it from now on
// Called when a post has left all common lists, with its id, and the id of the worry that it answers, if any.
using GoneHandler = std::function<void(const Value& post, const Value& worry)>;
void onPostGone(const Host& host, const LifeSign& owner, const GoneHandler& handler);

// The name of an action in the join dialog and its records; empty for actions that visitors can't attempt.
std::string_view handleClickAction(std::string_view action);

// Records which part of a card was tapped, with the row's own record of the card, `logMap`.
void handleClickAreaAction(const Host& host, std::string_view action, const Value& logMap,
                           std::string_view source = "");

}  // namespace kx::nimbus
