#pragma once
#include "nimbus/cards/FeedBaseCell.h"

// Rows of a feed that are no posts.
namespace kx::nimbus {

// Topics that many talk about.
class HotDiscussionCell final : public FeedRow {
 public:
  HotDiscussionCell(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  void addTopic(const Value& topic, bool isLast);
  void open(const Value& topic) const;

  NimbusContext& m_nimbus;
  Value m_source;
  Ref<HostLinearLayout> m_column, m_topics;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_title;
  Ref<HostView> m_band;
};

// What the topics of such a row are called in its records.
Record topicRecord(const Value& source);

// An announcement, which leads to its page.
class FeedTopNoticeView final : public FeedRow {
 public:
  FeedTopNoticeView(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int row) override;

 private:
  NimbusContext& m_nimbus;
  Ref<HostView> m_banner;
  Ref<HostLabel> m_text;
};

// The radio stations, once there are any.
class FeedTopStationRow final : public FeedRow {
 public:
  FeedTopStationRow(HostView& cell, const CardOwner& owner);
  void fillData(const Value& item, int) override {
    if (m_show) m_show(item);
  }

 private:
  std::function<void(const Value& row)> m_show;
};

}  // namespace kx::nimbus
