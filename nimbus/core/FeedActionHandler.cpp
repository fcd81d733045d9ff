#include "nimbus/core/FeedActionHandler.h"

#include <algorithm>
#include <iterator>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/nearby.h"
#include "nimbus/core/register/RegisterAlertView.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"

namespace kx::nimbus {
namespace {

// What an action is called when a visitor attempts it, and the part of a card where it happens.
constexpr struct ActionWords {
  std::string_view action, click, area;
} Words[] = {
    {ActionType::like, "click_interac", ""},
    {ActionType::comment, "click_interac", "COM"},
    {ActionType::star, "click_interac", ""},
    {ActionType::avatar, "click_other_pic", "AVATAR"},
    {ActionType::audio, "click_feed", "AUDIO"},
    {ActionType::text, "click_feed", "TEXT"},
    {ActionType::image, "click_feed", "PIC"},
    {ActionType::cell, "click_feed", ""},
    {ActionType::voteImage, "click_feed", "VOTE"},
    {ActionType::menuAvatar, "click_own_pic", ""},
    {ActionType::menuMsg, "click_msg_enter", ""},
    {ActionType::publish, "click_publish", ""},
    {ActionType::publishHelp, "click_publish_help", ""},
    {ActionType::more, "click_more", ""},
    {ActionType::answer, "answer", "ANSWER"},
    {ActionType::other, "other", ""},
    {ActionType::recHelp, "", "HELP"},
    {ActionType::share, "", "REPOST"},
    {ActionType::commentContent, "", "PUBLISH"},
    {ActionType::trends, "", "TRENDS"},
    {ActionType::tail, "", "TAIL"},
    {ActionType::radioParty, "", "RADIOPARTY"},
    {ActionType::mask, "", "MASK"},
};

ActionWords wordsOf(std::string_view action) {
  const auto found = std::ranges::find(Words, action, &ActionWords::action);
  return found == std::end(Words) ? ActionWords{} : *found;
}

// Of so many meteors: all, when the service does not say.
int sentOf(const ApiReply& reply, int count) {
  return reply.ok && isOne(reply.data["status"]) ? int(reply.data["starCount"].whole(count)) : 0;
}

// Empty when all of them have arrived.
std::string wordsOnReward(const ApiReply& reply, int count) {
  if (!reply.ok) {
    const std::string reason = reply.error["errmsg"].text();
    return reason.empty() && reply.code == Refusal::TooFewMeteors ? std::string(TooFewMeteorsText) : reason;
  }
  const int sent = sentOf(reply, count);
  return sent >= count ? "" : sent == 0 ? "打赏失败" : "您的流星不足，成功打赏" + std::to_string(sent);
}

constexpr std::string_view Handled[] = {
    ActionType::audio,     ActionType::avatar,  ActionType::like, ActionType::disLike, ActionType::star,
    ActionType::image,     ActionType::comment, ActionType::text, ActionType::trends,  ActionType::thank,
    ActionType::voteImage, ActionType::answer,  ActionType::share};

}  // namespace

void postFeedEvent(const Host& host, const Value& news) { host.events.post(Noti::FeedStatus, eventMessage(news)); }
void postCounts(const Host& host, const Value& post) {
  postFeedEvent(host, Value::map({{"types", "counts"}, {"post", post}}));
}
void postDeleteEvent(const Host& host, const Value& news) { host.events.post(Noti::FeedDeleted, eventMessage(news)); }
void postHiddenEvent(const Host& host, const Value& post) {
  const Value news = Value::map({{"feedid", post["feedid"]}, {"refFeedId", worryIdIn(post)}});
  host.events.post(Noti::FeedHidden, eventMessage(news));
}
void onPostGone(const Host& host, const LifeSign& owner, const GoneHandler& handler) {
  for (const std::string_view event : {Noti::FeedDeleted, Noti::FeedHidden})
    host.events.on(event, owner, [handler](const Value& message) {
      const Value news = payloadOf(message);
      handler(postIdIn(news), news["refFeedId"]);
    });
}

std::string_view handleClickAction(std::string_view action) { return wordsOf(action).click; }

void handleClickAreaAction(const Host& host, std::string_view action, const Value& logMap, std::string_view source) {
  const std::string_view area = wordsOf(action).area;
  if (area.empty()) return;
  const bool trends = source == SourceFrom::trends;
  recordClick(host, {.requireId = trends ? "17150" : "17221",
                     .page = trends ? "orbelle.hotdyn" : "orbelle.home",
                     .action = trends ? "content.hotdyn" : "list.content",
                     .args = logMap.copy().set("area", area)});
}

bool FeedActionHandler::handleFeedAction(std::string_view action, const Value& post, const Value& info, bool toRegister,
                                         PageFrom pageFrom) {
  m_isTrendsFrom = pageFrom == PageFrom::Trends;
  if (std::ranges::find(Handled, action) == std::end(Handled)) return false;
  if (toRegister) return checkHandleAction(action), true;

  if (action == ActionType::audio) m_nimbus.player().playAudio(post);
  if (action == ActionType::avatar) openAuthor(post, pageFrom);
  if (action == ActionType::like) toggleLike(post);
  if (action == ActionType::disLike) dislike(post);
  if (action == ActionType::star) reward(post, info);
  if (action == ActionType::image) m_nimbus.open().gotoPhotoPreview(Value::list({post["pics"][0]["origin"]}), info);
  if (action == ActionType::voteImage) previewVote(post, int(info.whole()));
  if (action == ActionType::comment) openDetail(post, "comment");
  if (action == ActionType::text || action == ActionType::trends) openDetail(post);
  if (action == ActionType::thank) thank(post);
  if (action == ActionType::share) share(post);
  if (const auto& compose = m_nimbus.views().answerComposer; compose && action == ActionType::answer) {
    compose(m_nimbus, {.feedId = post["feedid"].text(), .from = pageFrom});
  }
  return true;
}

void FeedActionHandler::checkHandleAction(std::string_view action) const {
  showRegisterAlert(m_nimbus, handleClickAction(action));
}

// From the hot list on, the service takes all that follows for part of it.
void FeedActionHandler::noticeTrends() {
  if (m_isTrendsFrom) from = SourceFrom::trends;
}

// ---- Pages

void FeedActionHandler::openDetail(const Value& post, std::string_view actionType) const {
  if (!m_nimbus.app().openGoto(post["detailGoto"].text()))
    m_nimbus.open().gotoFeedDetailWithFeedid(post["feedid"], actionType);
}

void FeedActionHandler::openAuthor(const Value& post, PageFrom from) const {
  const Value author = post["userVo"];
  const VelaWidgets& app = m_nimbus.app();
  if (app.openGoto(post["userAction"].text())) {
    leaveNearby(m_nimbus.host());
    recordNearbyClick(m_nimbus.host(), post, NearbyArea::Author, post["source"].text("1"));
    return;
  }
  if (post["theme"].num() == int(CellType::AssistantCell) && app.openGoto(post["detailGoto"].text())) return;
  if (app.openGoto(author["avatarGoto"].text())) return;
  const NimbusCommonUtil& open = m_nimbus.open();
  if (isOne(author["minicard"]))
    return open.gotoMiniProfile(author["userId"],
                                from == PageFrom::MainTabList ? "nimbus_feed_cell" : "nimbus_feed_detail");
  if (isOne(author["showInteract"])) return open.gotoNewProfile(author["userId"], "nimbus_feed_cell", 1);
  open.gotoProfile(author["userId"], "nimbus_feed_cell");
}

// Options without a picture don't count.
void FeedActionHandler::previewVote(const Value& post, int option) const {
  Record images = Value::list();
  int first = 0;
  for (const Value& each : post["voteInfo"]["options"].items()) {
    if (option-- == 0) first = images.size();
    if (const Value origin = each["img"]["origin"]) images.add(origin);
  }
  m_nimbus.open().gotoPhotoPreview(images, {}, Value::map({{"startIndex", first}, {"hideTitle", false}}));
}

void FeedActionHandler::share(const Value& post) const {
  const auto& share = m_nimbus.host().nimbus.share;
  const bool ios = m_nimbus.host().system.isIos();
  if (share) share(ios ? "v4/nimbus/feed/share" : "", Value::map({{"feedId", post["feedid"]}, {"types", "share"}}));
}

// ---- Requests

void FeedActionHandler::toggleLike(const Value& post) {
  noticeTrends();
  const Value id = post["feedid"], kind = post["recType"];
  const int liked = isOne(post["isLike"]) ? 0 : 1;
  const Value fields = Value::map({{"feedid", id},
                                   {"feedId", id},
                                   {"toggle", std::to_string(liked)},
                                   {"source_type", from},
                                   {"recType", kind.text().empty() ? Value() : kind}});
  const Host& host = m_nimbus.host();
  m_nimbus.api().call(URLType::FeedLike, fields, host.life(), [&host, liked, fields](const ApiReply& reply) {
    if (reply.code == Refusal::PostGone) return postDeleteEvent(host, fields);
    if (reply.ok) postFeedEvent(host, Value::map({{"types", "like"}, {"isLike", liked}, {"feedId", fields["feedid"]}}));
  });
}

void FeedActionHandler::dislike(const Value& post) {
  if (isOne(post["isDislike"])) return;
  const Value fields = Value::map({{"feedid", post["feedid"]}, {"feedId", post["feedid"]}});
  const Host& host = m_nimbus.host();
  m_nimbus.api().call(URLType::FeedDislike, fields, host.life(), [&host, fields](const ApiReply& reply) {
    if (reply.code == Refusal::PostGone) return postDeleteEvent(host, fields);
    if (reply.ok) postFeedEvent(host, Value::map({{"types", "dislike"}, {"feedId", fields["feedid"]}}));
  });
}

// Whatever comes of it is told: the card has shown the new count since the finger was lifted. What was counted aloud is
// given as often as that; a single tap shows nothing before the answer, and people tap again.
void FeedActionHandler::reward(const Value& post, const Value& gift) {
  noticeTrends();
  const int count = int(gift["count"].whole());
  const Value id = post["feedid"];
  const Value fields = Value::map({{"post_id", id},
                                   {"feedid", id},
                                   {"postId", id},
                                   {"star_count", count},
                                   {"starCount", count},
                                   {"source_type", from},
                                   {"recType", post["recType"].text()}});
  const Host& host = m_nimbus.host();
  const auto tell = [&host, post, count, before = post["lightNum"].num(), since = host.now(), view = LifeSign(m_life),
                     meteors = host.user.meteors.ask()](const ApiReply& reply) {
    if (!view.on()) host.navigator.toast(wordsOnReward(reply, count));
    Record news = Value::map({{"types", "star"}, {"feedId", post["feedid"]}, {"count", 0}, {"since", since}});
    if (const auto& left = host.nimbus.setStars; left && reply.data["remainStarCount"].num(-1) >= 0) {
      meteors(reply.data["remainStarCount"], false);
      left(int(host.user.meteors.left()));
    }
    const int sent = sentOf(reply, count);
    if (!reply.ok || isOne(reply.data["status"])) news.set("count", sent).set("total", sent + before);
    if (reply.code == Refusal::PostGone) return postDeleteEvent(host, news);
    postFeedEvent(host, news);
  };
  const bool isCounted = gift["isCounted"].flag();
  const auto pay = [this, &host, fields, count, tell, isCounted](const ServiceClient::Done& ended) {
    m_nimbus.api().call(isCounted ? URLType::StarReward : URLType::SingleStarReward, fields, host.life(), tell, m_life,
                        [this, count, ended](const ApiReply& reply) {
                          ended(reply);
                          if (reply.code == Refusal::TooFewMeteors) return showNoStarAlert(m_nimbus);
                          const std::string words = wordsOnReward(reply, count);
                          if (reply.ok) return m_nimbus.toast(words);
                          m_nimbus.toast(words, 2);
                        });
  };
  if (isCounted) return pay([](const ApiReply&) {});
  m_meteors.try_emplace(id.text(), m_nimbus.page()).first->second.buy({pay});
}

void FeedActionHandler::thank(const Value& post) {
  const Value fields =
      Value::map({{"feedId", post["feedid"]}, {"refFeedId", post["refFeedId"]}, {"userId", post["userId"]}});
  const Host& host = m_nimbus.host();
  const auto tell = [&host, post, fields, before = post["lightNum"].num(), since = host.now(),
                     view = LifeSign(m_life)](const ApiReply& reply) {
    if (reply.code == Refusal::PostGone) return postDeleteEvent(host, fields);
    if (!reply.ok) return;
    if (!view.on()) host.navigator.toast(reply.data["toast"].text());
    const double cost = reply.data["cost"].num();
    postFeedEvent(host,
                  Value::map({{"types", "thank"}, {"feedId", post["feedid"]}, {"comment", reply.data["comment"]}}));
    postFeedEvent(host, Value::map({{"types", "star"},
                                    {"feedId", post["feedid"]},
                                    {"count", cost},
                                    {"total", cost + before},
                                    {"since", since},
                                    {"showSingleAnim", true}}));
  };
  m_nimbus.api().call(URLType::AnswerThanks, fields, host.life(), tell, m_life, [this](const ApiReply& reply) {
    if (const std::string words = reply.data["toast"].text(); reply.ok && !words.empty()) m_nimbus.toast(words);
  });
}

}  // namespace kx::nimbus
