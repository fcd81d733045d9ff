#pragma once
#include <string_view>

#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

// The marks of a timeline of posts, at the left of what each says.
namespace kx::nimbus {

// The day over its month.
class TimeView : public Chained<TimeView, HostLinearLayout> {
 public:
  TimeView();
  void fillData(std::string_view month, std::string_view day);

 private:
  Ref<HostLabel> m_day, m_month;
};

// The year, above its first post.
class YearView : public Chained<YearView, HostView> {
 public:
  YearView();
  void fillData(std::string_view year);
  HostLabel& yearLabel() const { return *m_year; }

 private:
  Ref<HostLabel> m_year;
};

// In place of the day, for a post that stands above all others.
class StickTopView : public Chained<StickTopView, HostLinearLayout> {
 public:
  StickTopView();
};

}  // namespace kx::nimbus
