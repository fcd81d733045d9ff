#include "app/tellOfElsewhere.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/Goto.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

struct Known {
  std::string_view mark, name;
};

// What a link without a title of its own leads to, by a part of its text.
constexpr Known Places[] = {
    {"goto_profile", "个人主页"},
    {"goto_buy_kanu_gold_model", "充值"},
    {"goto_nimbus_profilePhoto", "更换头像"},
    {"goto_nimbus_help_publish", "写烦恼"},
    {"goto_nimbus_photo_preview_internal", "查看大图"},
    {"LiveSettings.vela", "直播设置"},
    {"service.html", "客服反馈"},
    {"report.html", "举报"},
    {"report/center", "举报"},
    {"roomGradeRank", "房间排名"},
    {"roomGradeRule", "房间等级"},
    {"wolfPromotionBroadcast", "寻人广播"},
    {"lantern_fair", "冬夜灯会"},
    {"phone.html", "绑定手机"},
    {"zhima_certificate", "实名认证"},
    {"my_gift_list", "我的收益"},
    {"radio.html", "电台声明"},
    {"rule_page_id", "规则说明"},
    {"common-rule-page", "玩法规则"},
    {"hunterRule.html", "榜单规则"},
    {"user_pk/index.html", "PK主页"},
    {"user_pk/list.html", "更多PK"},
};

// Those pages would write down that somebody has looked. Red dots go by it.
constexpr struct {
  std::string_view page, mark;
  bool isTime = true;
} Marks[] = {
    {"/family", "KX_WOLF_SAVE_Time_Family_KEY"},
    {"/family", "KX_WOLF_SAVE_Time_FamilyFirst_KEY", false},
    {"/cars", "KX_WOLF_SAVE_Time_Car_KEY"},
    {"/nobility", "KX_WOLF_SAVE_Nobility_time"},
};

// The page from which he went looks at the marks when he is back.
void markAsSeen(const Host& host, std::string_view link) {
  const std::string now = std::to_string(std::int64_t(host.unixTime()));
  bool hasMarked = false;
  for (const auto& mark : Marks) {
    if (link.find(mark.page) == link.npos) continue;
    host.preferences.set(mark.mark, mark.isTime ? now : "1");
    hasMarked = true;
  }
  if (PageHost* const page = host.navigator.top(); page && hasMarked) page->window().appear();
}

// Services of the app that would show something.
constexpr Known Services[] = {
    {"share.open", "分享"},        {"share.show", "分享"},
    {"nimbus.share", "分享"},      {"nimbus.previewImage", "查看大图"},
    {"camera.openCamera", "相机"}, {"nimbus.pickVoice", "录音"},
};

std::string noteOn(std::string_view place) {
  return "这里会打开 App 的页面" + (place.empty() ? "" : "：" + std::string(place));
}

std::string placeOf(std::string_view link) {
  constexpr std::string_view AnyTitles[] = {"", "显示文本", "查看详情"};  // of links that show no text
  const std::string title = readGoto(link).value_or(Goto()).title;
  if (!std::ranges::count(AnyTitles, title) && !title.ends_with(".vela")) return title;
  const std::string plain = urlDecoded(link);  // one address may lie in another
  const auto known =
      std::ranges::find_if(Places, [&plain](const Known& each) { return plain.find(each.mark) != plain.npos; });
  return std::string(known == std::end(Places) ? "" : known->name);
}

// Also when more pages have closed than opened. Packages call their pages alike, so that only the whole address tells
// one from another.
bool isOnTop(const Host& host, std::string_view link) {
  const Goto to = readGoto(link).value_or(Goto());
  const std::string page = to.page(), address = to.params["url"].text();
  const PageHost* const top = host.navigator.top();
  if (!top || page.empty()) return false;
  const std::string& shown = top->window().scriptUrl();
  return address.find(page) == std::string::npos ? shown.find(page) != std::string::npos : shown == address;
}

}  // namespace

// By two events later a link has opened its page, if there is one. It may also have closed the page that it was on.
void tellOfElsewhere(Host& host, std::function<void(const std::string& note)> say) {
  host.navigator.onOpen = [&host, say](std::string_view link, PageAnimation, bool) {
    const auto tell = [&host, say, link = std::string(link), place = placeOf(link), top = host.navigator.top(),
                       pages = host.navigator.pages().size()] {
      if (isOnTop(host, link)) return;
      if (host.navigator.top() != top && host.navigator.pages().size() >= pages) return;
      markAsSeen(host, link);
      say(noteOn(place));
    };
    host.loop.post(host.life(), [&host, tell] { host.loop.post(host.life(), tell); });
  };
  host.onCall = [say, before = std::move(host.onCall)](std::string_view call, const Value& arguments) {
    if (before) before(call, arguments);
    const auto service = std::ranges::find(Services, call, &Known::mark);
    if (service != std::end(Services)) say(noteOn(service->name));
  };
  // The room only tells the cube's own page that it was tapped.
  host.events.on(
      "wolf_cube_click", host.life(), [say](const Value&) { say(noteOn("幸运魔方")); }, WebSide);
  // The page of the couples leads back to their board in the room.
  host.events.on(
      "WOLF_QP_ACTION", host.life(),
      [&host](const Value&) {
        host.events.post("WOLF_QP_GOTO", eventMessage(Value::map({{"type", "love"}}), ScriptSide, WebSide));
      },
      WebSide);
}

}  // namespace kx
