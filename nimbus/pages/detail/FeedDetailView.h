#pragma once
#include <optional>
#include <set>
#include <string>

#include "foundation/page/Postponed.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/nearby.h"
#include "nimbus/core/widgets/FeedInputBar.h"
#include "nimbus/pages/detail/AICommentContainer.h"
#include "nimbus/pages/detail/DetailList.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Ids.h"
#include "platform/views/HostActionSheet.h"

namespace kx::nimbus {

// One post with its comments. The app may open it for a post that it lists nearby: then it leads on into the feature.
class FeedDetailView final : public Page {
 public:
  FeedDetailView(PageHost& page, const NimbusSettings& settings);

 private:
  void build();
  void buildNearbyBottom();
  void listen();
  void joinFeed();

  void requestData();
  void requestPost();  // an earlier answer is older than the news
  void postAnswered(const ApiReply& reply);
  void fillData(const Value& loaded);
  void makeRoom();
  void postChanged(const Value& news);
  void commentsChanged(PostComments::Change change);
  void leadToComment();  // for which it was opened

  void postTapped(std::string_view action, const Value& info);
  void commentTapped(CommentAction action, const Value& comment, const Value& thread);
  void openAuthor(const Value& author);
  void askToDelete(const Value& comment);
  void remove(const Value& comment);
  void send(PostComments::Draft draft);
  void openMore();
  void openNimbus();
  void syncNearby() const;
  void recordNearby(NearbyArea area) const;

  NimbusContext m_nimbus;
  const PostId m_feedId;
  const std::string m_from;
  const bool m_isNearby, m_isAnswerPage;
  std::string m_refUserId, m_recType;
  bool m_isAsking = false, m_isLost = false;  // for the post; its answer was lost
  bool m_hasAppeared = false, m_hasHighlighted = false, m_assists = false, m_isWriting = false;
  Postponed m_more{m_nimbus.page()};  // the menu of a post that is still on its way
  std::set<std::string> m_sending;    // comments on their way
  Value m_post;

  std::optional<PostComments> m_comments;
  std::optional<DetailList> m_list;
  std::optional<HostActionSheet> m_sheet;
  Ref<FeedInputBar> m_input;
  Ref<AICommentContainer> m_assistant;
  Lifetime m_asking;  // for the post
  Lifetime m_shown;   // as long as it shows this record of the post
  Lifetime m_life;
};

}  // namespace kx::nimbus
