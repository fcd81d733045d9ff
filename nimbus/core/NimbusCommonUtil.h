#pragma once
#include <string_view>

#include "platform/services/HostNavigator.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx::nimbus {

class NimbusContext;

// Opens the pages of this package: `nimbus.open().gotoProfile(userId, "nimbus_feed_cell")`. Without the id or text that
// a page needs nothing opens. Lists and cards name pages in their data: `nimbus.app().openGoto` opens those.
class NimbusCommonUtil {
 public:
  using Text = std::string_view;
  using Animation = PageAnimation;
  explicit NimbusCommonUtil(NimbusContext& nimbus) : m_nimbus(nimbus) {}

  // ---- Posts and people
  void gotoFeedList(Animation animation = {}) const;  // replaces the page that calls it
  void gotoFeedDetailWithFeedid(const Value& feedid, Text actionType = "", Text showFirstComment = "",
                                Text firstCommentId = "", Animation animation = {}) const;
  void gotoHelpDetail(const Value& feedId) const;
  void gotoProfile(const Value& userId, Text source, Animation animation = {}) const;
  void gotoNewProfile(const Value& userId, Text source, int showInteract = 0) const;
  void gotoMiniProfile(const Value& userId, Text source) const;
  void gotoProfileAndIMRemarks(const Value& userId, Text userName, Text remarkName, Animation animation = {}) const;

  // ---- The rest of the feature
  void gotoAttractionPage(Animation animation = {}) const;
  void gotoNoSpeakPage(Text contentText) const;
  void gotoRegister(Animation animation = {}) const;
  void gotoTaskPage(Animation animation = {}) const;
  void gotoMetorDetailPage(Animation animation = {}) const;
  void gotoNoticeDetailPage() const;

  // ---- Writing. The app's own composer opens, unless the app wants the one of this package.
  void gotoPublish(Text userAvatar, Text userName, Animation animation = {}) const;
  void gotoHelpPublish(Text userAvatar, Text userName, Animation animation = {}) const;

  // ---- Screens of the app
  void gotoSessionList(Animation animation = {}) const;
  void gotoChat(Text remoteId, Animation animation = {}) const;
  // A list of pictures, of which the first grows out of its place on the page. `more` names another picture to begin
  // with.
  void gotoPhotoPreview(const Value& images, const Value& place, const Value& more = {}) const;

  // Opens the page that the parameter "targetPage" names: some links open a page only to reach another.
  void handleTargetPage() const;

  // What a user can report: a post, a comment, a user, or a chat message.
  enum class ReportType : std::uint8_t { feed, comment, user, im };
  void gotoReportPage(ReportType type, const Value& params) const;

 private:
  void page(Text file, const Value& look, const Value& params, Animation animation) const;
  void native(Text action, const Value& params, Animation animation) const;

  NimbusContext& m_nimbus;
};

Value placeOf(const Rect& frame);  // in the window, as the preview takes it

}  // namespace kx::nimbus
