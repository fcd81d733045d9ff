/*
 * Holds the table of pages that can be opened by a short name, and opens them. openKnownPage finds
 * the entry, gathers the params from the table, the room's file and the caller, and hands them to
 * the host or, for half pages, to the navigator as a link. beginWith and goToKnownPage build on
 * it: the first lays the pages below that one expects when going back, the second returns to an
 * open room before it opens a new one. The names home, hall and room get special treatment there.
 */
#include "app/knownPages.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "app/gallery/pages.h"
#include "app/hall/visitBoards.h"
#include "app/hall/visitFriends.h"
#include "app/hall/visitHall.h"
#include "app/hall/visitPerson.h"
#include "app/hall/visitPopups.h"
#include "app/live/visitLive.h"
#include "app/nimbus/openPage.h"
#include "app/nimbus/visitAttraction.h"
#include "app/nimbus/visitChat.h"
#include "app/nimbus/visitDetail.h"
#include "app/nimbus/visitNimbus.h"
#include "app/nimbus/visitNotices.h"
#include "app/nimbus/visitProfile.h"
#include "app/nimbus/visitQuestions.h"
#include "app/nimbus/visitRadio.h"
#include "app/nimbus/visitRegister.h"
#include "app/room/knownRooms.h"
#include "app/room/visitRoom.h"
#include "app/showDark.h"
#include "desktop/findFolder.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// Whoever opens these pages hands them all that they show.
constexpr std::string_view RadioVote =
    R"({"votestring": "{\"title\": \"第二首歌，听哪一首？\", \"choices\": [{\"text\": \"雪落下的声音\"}, )"
    R"({\"text\": \"归途有风\"}, {\"text\": \"小巷灯火\"}]}"})";
// The value of "param" is JSON written as text inside JSON, hence the escaped quotes. Reading the
// table's params undoes only the outer layer; the inner text goes on to the page as one string.
// The same holds for "votestring" above.
constexpr std::string_view RadioSummary =
    R"({"param": "{\"host\": {\"name\": \"星星\", \"avatar\": \"portrait_7\"}, \"roomTitle\": \"冬夜漫谈\", )"
    R"(\"hostDuration\": 46, \"audienceCount\": 128, \"msgCount\": 73}"})";

// Each entry gives the name, the words for the help text, the script, the function that visits the
// page for pictures, the entry within the script, the default params as JSON, and whether it is a
// half page. Names must be unique, since the first match wins. Several names may share a script
// and differ by entry or params, as "hall" and "mall" do. An entry without a place in the script
// needs "" there when params follow. The visiting function may be null, as for home.
constexpr KnownPage Pages[] = {
    {"home", "the phone's own first screen, below all others", "home", nullptr},
    {"gallery", "most kinds of views, at work", "gallery", visitGallery},
    {"hall", "the hall: rooms, games, friends", "DavoRureHall.vela", visitHall},
    {"boards", "popularity boards", "DavoRureHall.vela", visitBoards, "rank_page"},
    {"week_stars", "the stars of the week", "DavoRureHall.vela", visitWeekStars, "week_star_list_page"},
    {"close_friends", "close friends", "DavoRureHall.vela", visitFriends, "friendship_page"},
    {"person", "one's own page in the hall", "DavoRureHall.vela", visitPerson, "person_center"},
    {"person_newcomer", "the same before one has a room", "DavoRureHall.vela", visitNewPerson, "person_center",
     R"({"source":"newplayer"})"},
    {"search", "search for a room by its number", "DavoRureHall.vela", visitSearch, "search_page"},
    {"mall", "what points can buy", "DavoRureHall.vela", visitMall, "scoreMallPage"},
    {"hall_newcomer", "the hall as it greets a newcomer", "DavoRureHall.vela", visitNewcomer, "",
     R"({"source":"newplayer"})"},
    {"hall_apprentice", "the hall as somebody asks to become one's apprentice", "DavoRureHall.vela", visitApprentice,
     "", R"({"source":"invited","ext":"{\"hallSectData\":{\"fromKanuid\":\"3\",\"toKanuid\":\"10001\",\"type\":1}}"})"},
    {"hall_invited", "the hall as somebody asks for one's hand", "DavoRureHall.vela", visitInvited, "",
     R"({"source":"invited","m_ext":{"activity_id":"3","kanuid":"52","name":"程野","id":2,"time":4102444800}})"},
    {"certification", "before somebody opens a room of his own", "DavoRureHall.vela", visitCertification,
     "WolfCreateRoomBeforePage"},
    {"hall_news", "what the hall tells people who look around", "DavoRureHall.vela", visitNews},
    {"callers", "who has called for guests", "DavoRureHall.vela", visitCallers, "WolfPromotionBroadcastListPage"},
    {"revenue", "what one's rooms have earned", "DavoRureHall.vela", visitRevenue, "WolfRevenueController"},
    {"room", "a room; roomid=1001 unless you name another", "KXWolfMain.vela", visitRoom, "", R"({"roomid":"1001"})"},
    {"nimbus", "the feed of posts", "NimbusFeedMsgPage.vela", visitNimbus},
    {"nimbus_feed", "the feed, with its head", "NimbusFeedPage.vela", visitNimbusFeed},
    {"nimbus_visitor", "the feed before one has joined", "NimbusFeedPage.vela", visitAsVisitor, "",
     R"({"topFeedId":"visitor"})"},
    {"nimbus_hot", "popular posts", "NimbusHotListView.vela", visitNimbusHot},
    {"nimbus_detail", "one post with its comments", "FeedDetailView.vela", visitDetail, "", R"({"feedid":"1001"})"},
    {"nimbus_nearby", "a post by somebody nearby", "FeedNearbyDetailView.vela", visitNearby, "",
     R"({"feedid":"1001","showMore":1})"},
    {"nimbus_profile", "somebody's profile", "NimbusProfilePage.vela", visitProfile, "", R"({"userId":"20001"})"},
    {"nimbus_own", "one's own profile", "NimbusProfilePage.vela", visitOwnProfile, "",
     R"({"userId":"10001","showInteract":1})"},
    {"nimbus_host", "a host of the radio", "FMHostProfilePage.vela", visitRadioHost, "",
     R"({"userId":"20008","sign":"每晚十点，陪你把今天轻轻放下。"})"},
    {"nimbus_card", "somebody's card", "NimbusPersonMiniCardView.vela", visitMiniCard, "", R"({"userId":"20001"})"},
    {"nimbus_meteors", "the tasks that bring meteors", "ProfileMeteorTaskPage.vela", visitMeteors},
    {"nimbus_worry", "a worry and its answers", "NimbusHelpDetailPage.vela", visitWorry, "", R"({"feedid":"1004"})"},
    {"nimbus_wave", "write a post", "NimbusPublishWave.vela", visitWave, "",
     R"({"userName":"星星","userAvatar":"portrait_7"})"},
    {"nimbus_vote", "write a post with a vote", "goto_nimbus_vote", visitVote},
    {"nimbus_listeners", "those who listen to worries", "NimbusHelpDeskView.vela", visitListeners},
    {"nimbus_attraction", "fish for a wave, or throw one", "NimbusAttractionPage.vela", visitAttraction},
    {"nimbus_notices", "notices", "NoticeDetailPage.vela", visitNotices},
    {"nimbus_radio", "a show of the radio", "goto_nimbus_radio_room", visitRadio, "", R"({"roomId": "fm1001"})"},
    {"nimbus_radio_hosting", "hosting a show", "NimbusFeedMsgPage.vela", visitHosting},
    {"nimbus_radio_editor", "prepare a show", "NimbusFMRationDialog.vela", visitBothLooks, "", "", true},
    {"nimbus_radio_menu", "a show's menu", "NimbusFMMoreDialog.vela", visitBothLooks, "", R"({"role": 3})"},
    {"nimbus_radio_new_vote", "begin a vote", "NimbusFMStartVoteDialog.vela", visitBothLooks, "", "", true},
    {"nimbus_radio_vote", "vote in a show", "NimbusFMVotePage.vela", visitBothLooks, "", RadioVote},
    {"nimbus_radio_queue", "who waits to speak", "FMShangMaiPage.vela", visitBothLooks, "", R"({"roomId": "fm1002"})"},
    {"nimbus_radio_listener", "a listener's card", "NimbusFMUserInfoDialog.vela", visitBothLooks, "",
     R"({"roomId": "fm1002", "userId": "20001"})"},
    {"nimbus_radio_end", "the end of a show", "FMFinishedView.vela", visitBothLooks, "", RadioSummary},
    {"nimbus_register", "how the feed welcomes a newcomer", "NimbusRegisterPage.vela", visitRegister},
    {"nimbus_messages", "notices, and whom one has talked to", "goto_nimbus_session_list", visitMessages},
    {"nimbus_chat", "a private chat", "goto_nimbus_chat", visitChat, "", R"({"remoteId": "20003"})"},
    {"nimbus_chat_settings", "the settings of a private chat", "NimbusIMSettingPage.vela", visitBothLooks, "",
     R"({"userId": "20003"})"},
    {"nimbus_remark", "call somebody as one likes", "NimbusIMRemarks.vela", visitBothLooks, "",
     R"({"userId": "20003", "userName": "程小舟"})"},
    {"nimbus_silenced", "why somebody may not speak", "NimbusNoSpeaAlterView.vela", visitBothLooks, "",
     R"({"contentText": "你刚才的话可能会伤到别人，一分钟后才能继续发言。"})"},
    {"live", "live streams", "dynamic.vela", visitLive},
    {"live_nobody", "live streams for a user who follows nobody", "dynamic.vela", visitLive, "",
     R"({"preSrc":"nobody"})"},
    {"live_lines", "live streams with a room on each line", "dynamic.vela", visitLive, "", R"({"preSrc":"rows"})"},
    {"live_room", "one live stream", "goto_live_room", visitLiveRoom, "", R"({"kanuid":"3000"})"},
    {"followed", "the streams of those whom one follows", "followList.vela", visitFollowed},
    {"live_table", "live streams, one below another", "dynamicTable.vela", visitLiveTable},
    {"live_grid", "live streams in groups", "dynamicGrid.vela", visitLiveGrid, "", R"({"preSrc":"grid"})"},
    {"live_three", "live streams in three columns", "dynamicThree.vela", visitLiveThree, "", R"({"preSrc":"three"})"},
    {"live_quiet", "the same when nobody whom one follows is live", "dynamicThree.vela", visitLiveThree, "",
     R"({"preSrc":"quiet"})"},
    {"live_alone", "the same when there are no streams at all", "dynamicThree.vela", visitFollowed, "",
     R"({"preSrc":"alone"})"},
};

// These must match names in the table letter by letter: the functions below compare with them and
// also open them.
constexpr std::string_view Home = "home", Hall = "hall", Room = "room";

// Reads the rooms' folder on each call. An id that no file has gives an empty map, so the page
// still opens, with only the params it had before.
Record paramsOfRoom(const std::string& id) {
  const std::vector<KnownRoom> rooms = knownRooms(findFolder("local_service/data/rooms").toStdString());
  const auto found = std::ranges::find(rooms, id, &KnownRoom::id);
  return found == rooms.end() ? Value::map() : found->params();
}

// Makes a link in the navigator's JSON form. The params are turned to text first and then put into
// the outer JSON as a string, so {"role":3} travels as text with its quotes escaped, and the
// receiver has to parse twice.
std::string halfPage(std::string_view script, const Value& params) {
  return toJson(
      Value::map({{"m", Value::map({{"a", "goto_Half_ScrollBase"}, {"t", script}, {"prm", toJson(params)}})}}));
}

}  // namespace

std::span<const KnownPage> knownPages() { return Pages; }

// Gives null for an unknown name; case counts. The pointer leads into the static table, so it
// stays valid and nobody has to free it.
const KnownPage* findPage(std::string_view name) {
  const auto found = std::ranges::find(Pages, name, &KnownPage::name);
  return found == std::end(Pages) ? nullptr : &*found;
}

// The name must be in the table, as the result of findPage is used at once. Check names that a
// user typed with findPage first.
void openKnownPage(Host& host, std::string_view name, const Value& given) {
  const KnownPage& page = *findPage(name);
  // Later maps win: the caller's params replace the defaults of the table. For "room" with roomid
  // 1021 given, the default 1001 is gone before the next line reads it.
  Record params = Value::map().merge(parseJson(page.params)).merge(given);
  // The room's own params are laid underneath, so whatever the table or the caller says still wins
  // over the file.
  if (name == Room) params = paramsOfRoom(params["roomid"].text()).merge(params);
  // Set after the merging, so the table's entry replaces one that the caller gives. "person" thus
  // opens at person_center whatever was passed.
  if (!page.entry.empty()) params.set("entry", page.entry);
  // Done ahead of both ways of opening, so that half pages take part as well.
  if (params.has("experiment")) joinExperiment(host, params["experiment"].text());  // such as "whiteSimpleMode"
  if (page.isHalf) return host.navigator.open(halfPage(page.script, params));
  // The page finds each param twice, at the top and again under urlParams. The copy takes the
  // extra field, so params is not made to hold itself.
  host.openPage({std::string(page.script), params.copy().set("urlParams", params), ""});
}

// Lays the pages in the order in which one goes back: "room" gives home, hall, room, while "mall"
// gives home, mall, and "home" only itself. The params go to the named page alone.
void beginWith(Host& host, std::string_view name, const Value& params) {
  if (name != Home) openKnownPage(host, Home);
  if (name == Room) openKnownPage(host, Hall);
  openKnownPage(host, name, params);
}

// Looks at the whole pile of pages, not just the top one. The script need only occur somewhere in
// the page's address, so a longer address matches too, and an empty script would match any page.
bool isPageOpen(const Host& host, std::string_view script) {
  return std::ranges::any_of(host.navigator.pages(), [script](const auto& page) {
    return page->window().scriptUrl().find(script) != std::string::npos;
  });
}

// Only the room is used again. It goes back to the open one whatever its number, which keeps the
// user in the room he is in and closes what lies above. Other pages open anew on top, even if they
// are open already, and a room that is not open starts with the table's default roomid.
void goToKnownPage(Host& host, std::string_view name) {
  const std::string_view script = findPage(name)->script;
  if (name == Room && isPageOpen(host, script)) return host.navigator.popTo(script);
  openKnownPage(host, name);
}

}  // namespace kx
