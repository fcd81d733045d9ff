#pragma once
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {

class HostView;
class PageHost;

// Small tags of what a user has, as they stand in a row beside a name.
HostView& addPictureTag(HostView& row, const Value& picture, Size size);
HostView& addCharmTag(HostView& row, const Value& level);
HostView& addMedalTag(HostView& row, PageHost& page, const Value& medal, Size size);  // "type" 1: a still "url"
HostView& addVipTag(HostView& row, bool isYearVip, bool isSvip, const Value& level);

}  // namespace kx
