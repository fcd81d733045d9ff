#pragma once
#include <optional>
#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/nearby.h"
#include "nimbus/pages/detail/CommentRows.h"
#include "nimbus/pages/detail/PostComments.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Ids.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {

// A post that the app lists among the news from nearby, for readers who may not know the feature: what it says and a
// few picked comments. Whatever is tapped leads on, to pages that the service names.
class FeedNearbyDetailView final : public Page, private HostListAdapter {
 public:
  FeedNearbyDetailView(PageHost& page, const NimbusSettings& settings);

 private:
  enum Section : std::uint8_t { Post, Heading, Comments, End, Sections };

  void build();
  void buildBar();
  void request();
  void fillData(const Value& loaded);
  void recordView();

  void lead(std::string_view gotoKey);  // opens what the post has under it
  void record(NearbyArea area) const;
  void commentTapped(CommentAction action, const Value& comment);

  int sections() override { return Sections; }
  int rows(int section) override;
  std::string reuseId(RowAt at) override { return std::to_string(at.section) + m_post["feedTypeEnum"].text(); }
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  NimbusContext m_nimbus;
  const PostId m_feedId;
  const std::string m_source;
  Value m_post;
  bool m_isRecorded = false, m_hasHeading = false;
  std::optional<PostComments> m_comments;
  std::optional<CommentOwner> m_owner;
  Owned<HostTableView> m_table;
  Ref<HostView> m_author;
  Ref<HostImageView> m_photo;
  Ref<HostLabel> m_name;
  Lifetime m_life;
};

}  // namespace kx::nimbus
