#pragma once
#include <memory>
#include <string>

#include "nimbus/cards/ContentView.h"
#include "nimbus/cards/FeedCellBottomView.h"
#include "nimbus/cards/TimelineViews.h"

namespace kx {
class Host;
}

// Somebody's posts as rows of a diary: the day at the left, once, and what was said that day at its right.
namespace kx::nimbus {

// What stands beside a post, which depends on the one above it.
struct DiaryMarks {
  bool showsYear = false, showsDay = false, isTop = false, isPrivate = false;
  std::string year, month, day;
  // `now` stands for a post that is not there. Times in seconds of the local day.
  static DiaryMarks of(const Value& post, const Value& above, double now, int secondsEast);
};

class ProfileRow {
 public:
  virtual ~ProfileRow();
  void fillData(const Value& item, const Value& above);

 protected:
  ProfileRow(HostView& cell, const CardOwner& owner, bool hidesYear);
  virtual void show() = 0;
  virtual void opened(const Value& record) {}  // by a tap; `record` has the service's words for statistics
  virtual void openOtherwise() const {}        // where the service names no page
  void addPrivacy();
  void addLine(double marginTop, double height = 0.5);

  const CardOwner& m_owner;
  Value m_item, m_post;
  Ref<HostLinearLayout> m_column, m_words;  // all of the row, and what stands beside the day

 private:
  void open(const Value& record);

  const bool m_hidesYear;
  Ref<YearView> m_year;
  Ref<TimeView> m_day;
  Ref<StickTopView> m_top;
  Ref<HostLabel> m_privacy;
};

// A wave, or an answer with the worry that it is about.
class ProfileFeedCell : public ProfileRow {
 public:
  enum Kind : bool { Wave, Answer };
  ProfileFeedCell(HostView& cell, const CardOwner& owner, Kind kind, bool hidesYear);

 private:
  void show() override;
  void opened(const Value& record) override;
  void openOtherwise() const override;
  void addWorry();
  void openWorry() const;

  ContentView m_content;
  Ref<HostLabel> m_worry;
  std::unique_ptr<FeedCellBottomView> m_bottom;
  Ref<HostView> m_room;  // in place of the bar
};

// A worry, which others may answer.
class ProfileHelpListCell final : public ProfileRow {
 public:
  // `isWriter`: the reader wrote it himself, and has nothing to answer. It is read whenever a row is filled.
  ProfileHelpListCell(HostView& cell, const CardOwner& owner, const bool& isWriter);

 private:
  void show() override;

  const bool& m_isWriter;
  Ref<HostLabel> m_title, m_info;
  Ref<HostLinearLayout> m_bottom;
};

// The card of a row, for those who count what is seen and tapped.
void recordCard(const Host& host, const Value& item, bool isTap);

}  // namespace kx::nimbus
