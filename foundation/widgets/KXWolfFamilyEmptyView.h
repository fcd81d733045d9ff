#pragma once
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// What an empty list shows: a picture and two lines. Hidden until its list asks for it.
class KXWolfFamilyEmptyView : public Chained<KXWolfFamilyEmptyView, HostView> {
 public:
  enum Style : std::uint8_t { Gray, White };  // on a light sheet, on the dark room
  KXWolfFamilyEmptyView(Style style, std::string_view title, std::string_view subTitle);

  void setTitleAndSubTitle(std::string_view title, std::string_view subTitle = "");  // an empty one stays as it was

  const Ref<HostImageView> emptyIcon;
  const Ref<HostLabel> titleLabel, subTitleLabel;
};

}  // namespace kx
