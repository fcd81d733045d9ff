/*
 * Turns a wish to go somewhere into an address and hands it to the app. Most methods check the id,
 * gather parameters and a look, and pass through `page` for pages of this package or `native` for
 * screens of the app; both end at the host's navigator. `handleTargetPage` picks one of these
 * methods by the parameters of the current page, and `gotoReportPage` writes a web address itself.
 * Nothing is stored here except the reference to the context, which must outlive this object.
 */
#include "nimbus/core/NimbusCommonUtil.h"

#include <algorithm>
#include <cctype>

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/VelaWidgets.h"
#include "platform/Host.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

// How the app shows a page, in the words of its address.
Value look(int background, int statusBar, std::initializer_list<std::pair<std::string_view, Value>> more) {
  // These three entries come first, then those of `more`. `softInputStyle` is 0 for all looks made
  // here.
  return Value::map({{"loadingBgStyle", background}, {"softInputStyle", 0}, {"statusBarStyle", statusBar}})
      .merge(Value::map(more));
}
// Ends up in the address as "loadingBgStyle=0&softInputStyle=0&statusBarStyle=0&supportDark=2".
Value light() { return look(0, 0, {{"supportDark", 2}}); }
Value above() { return look(0, 0, {{"gotoType", 1}}); }  // the page below stays in sight

// Judges by the text, so an id may be a number or a string: 12 counts as "12". A parameter that
// was not given reads as empty text and is caught here too.
bool isMissing(const Value& id) { return id.text().empty(); }

// Every byte but letters, digits, dots and hyphens is escaped; a space becomes a plus.
std::string encoded(std::string_view text) {
  constexpr std::string_view Digits = "0123456789ABCDEF";
  std::string out;
  // The bytes must be unsigned: with a signed `char`, those of UTF-8 letters would be negative,
  // which `isalnum` doesn't allow and which would index `Digits` out of range. The test for 128
  // keeps a locale from letting such bytes through as letters.
  for (const unsigned char byte : text) {
    if (byte == ' ') {
      out += '+';
    } else if ((byte < 128 && std::isalnum(byte)) || byte == '.' || byte == '-') {
      out += char(byte);
    } else {
      // The upper four bits give the first digit, the lower four the second: '_' is 0x5F and
      // becomes "%5F". A letter of three bytes becomes three such groups.
      out += {'%', Digits[byte >> 4], Digits[byte & 15]};
    }
  }
  return out;
}

}  // namespace

// Takes the look before the parameters, while `gotoVelaString` takes them the other way round.
// Both are `Value`, so the compiler won't notice a swap.
void NimbusCommonUtil::page(Text file, const Value& look, const Value& params, Animation animation) const {
  m_nimbus.host().navigator.open(m_nimbus.app().gotoVelaString(file, params, look), animation);
}

void NimbusCommonUtil::native(Text action, const Value& params, Animation animation) const {
  m_nimbus.host().navigator.open(m_nimbus.app().gotoNativeString(action, params), animation);
}

// ---- Posts and people

void NimbusCommonUtil::gotoFeedList(Animation animation) const {
  const Value look = Value::map({{"loadingBgStyle", 1}, {"statusBarStyle", 1}, {"allowSlideBack", 0}});
  // The last argument makes the new page replace the current one. `page` doesn't pass it, so this
  // method calls the navigator itself.
  m_nimbus.host().navigator.open(m_nimbus.app().gotoVelaString("NimbusFeedPage.vela", {}, look), animation, true);
}

void NimbusCommonUtil::gotoFeedDetailWithFeedid(const Value& feedid, Text actionType, Text showFirstComment,
                                                Text firstCommentId, Animation animation) const {
  if (isMissing(feedid)) return;
  // The optional texts are sent even when empty, so the page finds all four keys. The id travels
  // as text, also when it came as a number.
  page("FeedDetailView.vela", light(),
       Value::map({{"feedid", feedid.text()},
                   {"action_type", actionType},
                   {"showFirstComment", showFirstComment},
                   {"firstCommentId", firstCommentId}}),
       animation);
}

void NimbusCommonUtil::gotoHelpDetail(const Value& feedId) const {
  // The key is "feedId" here but "feedid" for the detail page above.
  if (!isMissing(feedId)) page("NimbusHelpDetailPage.vela", light(), Value::map({{"feedId", feedId.text()}}), {});
}

void NimbusCommonUtil::gotoProfile(const Value& userId, Text source, Animation animation) const {
  if (!isMissing(userId))
    page("NimbusProfilePage.vela", light(), Value::map({{"userId", userId}, {"source", source}}), animation);
}

void NimbusCommonUtil::gotoNewProfile(const Value& userId, Text source, int showInteract) const {
  if (isMissing(userId)) return;
  // The same page as in `gotoProfile`, but with "showInteract" always among the parameters, also
  // when it is 0.
  page("NimbusProfilePage.vela", light(),
       Value::map({{"userId", userId}, {"source", source}, {"showInteract", showInteract}}), {});
}

void NimbusCommonUtil::gotoMiniProfile(const Value& userId, Text source) const {
  if (!isMissing(userId))
    page("NimbusPersonMiniCardView.vela", above(), Value::map({{"userId", userId}, {"source", source}}), {});
}

void NimbusCommonUtil::gotoProfileAndIMRemarks(const Value& userId, Text userName, Text remarkName,
                                               Animation animation) const {
  if (isMissing(userId)) return;
  page("NimbusIMRemarks.vela", light(),
       Value::map({{"userId", userId}, {"userName", userName}, {"remarkName", remarkName}}), animation);
}

// ---- The rest of the feature

void NimbusCommonUtil::gotoAttractionPage(Animation animation) const {
  page("NimbusAttractionPage.vela", look(0, 1, {{"allowSlideBack", 0}}), {}, animation);
}
// A refusal leads there. Whoever has gone on by then has heard its words.
void NimbusCommonUtil::gotoNoSpeakPage(Text contentText) const {
  if (!contentText.empty() && isOnTop(m_nimbus.page()))
    page("NimbusNoSpeaAlterView.vela", above(), Value::map({{"contentText", contentText}}), {});
}
void NimbusCommonUtil::gotoRegister(Animation animation) const {
  page("NimbusRegisterPage.vela", look(1, 1, {}), {}, animation);
}
void NimbusCommonUtil::gotoTaskPage(Animation animation) const {
  page("ProfileMeteorTaskPage.vela", light(), {}, animation);
}
void NimbusCommonUtil::gotoMetorDetailPage(Animation animation) const {
  page("ProfileMeteorDetailPage.vela", light(), {}, animation);
}
void NimbusCommonUtil::gotoNoticeDetailPage() const {
  page("NoticeDetailPage.vela", light(), Value::map({{"type", "2"}}), {});
}

void NimbusCommonUtil::gotoPublish(Text userAvatar, Text userName, Animation animation) const {
  const Host& host = m_nimbus.host();
  const auto& setting = host.config.integer;
  const bool ios = host.system.isIos();
  // `setting` is tested before the call, since a host may not provide it; `wantsOwn` is then false
  // and the app's composer opens. The key and the third argument depend on the system, and only
  // the value 1 counts as yes.
  const bool wantsOwn =
      setting && setting(ios ? "key_nimbus_publish_feed_vela" : "config_v2_sp_529_key_nimbus_publish_feed_vela",
                         ios ? "529" : "") == 1;
  const Value author = Value::map({{"userAvatar", userAvatar}, {"userName", userName}});
  // The setting alone isn't enough: a host without `pickImage` gets its own composer even when the
  // value is 1.
  if (wantsOwn && host.nimbus.pickImage) {
    page("NimbusPublishWave.vela", look(0, 0, {{"gotoType", 0}}), author, animation);
  } else {
    native("goto_nimbus_publish", author, animation);
  }
}

void NimbusCommonUtil::gotoHelpPublish(Text userAvatar, Text userName, Animation animation) const {
  native("goto_nimbus_help_publish", Value::map({{"userAvatar", userAvatar}, {"userName", userName}}), animation);
}
void NimbusCommonUtil::gotoSessionList(Animation animation) const { native("goto_nimbus_session_list", {}, animation); }
void NimbusCommonUtil::gotoChat(Text remoteId, Animation animation) const {
  native("goto_nimbus_chat", Value::map({{"remoteId", remoteId}}), animation);
}

void NimbusCommonUtil::gotoPhotoPreview(const Value& images, const Value& place, const Value& more) const {
  // The first picture decides: if its text is empty, nothing opens, whatever follows it.
  if (images[0].text().empty()) return;
  // All goes into one flat map: the list, the entries of `more`, and x, y, w and h from `placeOf`.
  // `more` should therefore not use these names itself.
  native("goto_nimbus_photo_preview_internal", Value::map({{"images", images}}).merge(more).merge(place), {});
}

Value placeOf(const Rect& frame) {
  return Value::map({{"x", frame.x}, {"y", frame.y}, {"w", frame.width}, {"h", frame.height}});
}

// ---- Ways on

void NimbusCommonUtil::handleTargetPage() const {
  // The entry page is only a stop on the way, so the targets open without animation where their
  // method lets the caller choose.
  constexpr Animation None = PageAnimation::None;
  const PageParams& params = m_nimbus.params();
  const auto given = [&params](Text key) { return params.text(key); };
  // One text is compared with all names, so at most one branch runs. An unknown or absent target
  // opens nothing.
  const std::string target = given("targetPage");
  if (target == "FeedDetail")
    gotoFeedDetailWithFeedid(given("feedid"), given("actionType"), given("showFirstComment"), given("firstCommentId"),
                             None);
  if (target == "Profile") gotoProfile(given("userId"), given("source"), None);
  if (target == "Task") gotoTaskPage(None);
  if (target == "MetorDetail") gotoMetorDetailPage(None);
  if (target == "SessionList") gotoSessionList(None);
  if (target == "Chat") gotoChat(given("remoteId"), None);
  if (target == "Publish") gotoPublish(given("userAvatar"), given("userName"), None);
  if (target == "Publish_Help") gotoHelpPublish(given("userAvatar"), given("userName"), None);
  // Links spell this key in two ways. "feedid" wins, and "feedId" counts only without it: given
  // "4" and "3", post 4 opens.
  if (target == "HelpDetail") gotoHelpDetail(params.text("feedid", given("feedId")));
  // The parameter holds a complete address, which goes to the navigator as it is.
  if (target == "secondPage" && !given("secondPage").empty()) m_nimbus.host().navigator.open(given("secondPage"), None);
}

void NimbusCommonUtil::gotoReportPage(ReportType type, const Value& params) const {
  // Indexed by the number of the `ReportType`, so both must keep the same order: `user` is 2 and
  // gives "nimbus_profile". A new type needs its text here, or the index runs past the end.
  constexpr Text Businesses[] = {"nimbus_post_report", "nimbus_comment_report", "nimbus_profile", "nimbus_msg"};
  std::string address =
      m_nimbus.settings().reportPage + "?business=" + std::string(Businesses[int(type)]) + "&_bid=1001111";
  for (const auto& [key, value] : params.entries()) {
    // The report page takes the id of a post escaped twice.
    const std::string text = key == "post_id" ? encoded(value.text()) : value.text();
    // Only the value is escaped, so keys must already suit a query. For "post_id" the text has
    // been escaped once above: "a_1" became "a%5F1", and here its percent sign turns into "%25",
    // which gives "a%255F1".
    address += '&' + std::string(key) + '=' + encoded(text);
  }
  m_nimbus.app().openGoto(m_nimbus.app().gotoNativeStringPrm("url", address));
}

}  // namespace kx::nimbus
