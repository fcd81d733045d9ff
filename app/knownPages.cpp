#include "app/knownPages.h"

#include "app/gallery/pages.h"
#include "app/hall/visitBoards.h"
#include "app/hall/visitFriends.h"
#include "app/hall/visitHall.h"
#include "app/hall/visitPerson.h"
#include "app/hall/visitPopups.h"
#include "app/live/visitLive.h"
#include "app/nimbus/visitAttraction.h"
#include "app/nimbus/visitChat.h"
#include "app/nimbus/visitDetail.h"
#include "app/nimbus/visitNimbus.h"
#include "app/nimbus/visitNotices.h"
#include "app/nimbus/visitProfile.h"
#include "app/nimbus/visitQuestions.h"
#include "app/nimbus/visitRadio.h"
#include "app/nimbus/visitRegister.h"
#include "app/room/visitRoom.h"
#include "app/showDark.h"

namespace kx {
namespace {

// Whoever opens these pages hands them all that they show.
constexpr std::string_view RadioVote =
    R"({"votestring": "{\"title\": \"今晚的第二首歌，听哪一首？\", \"choices\": [{\"text\": \"雪落下的声音\"}, )"
    R"({\"text\": \"归途有风\"}, {\"text\": \"小巷灯火\"}]}"})";
constexpr std::string_view RadioSummary =
    R"({"param": "{\"host\": {\"name\": \"星星\", \"avatar\": \"portrait_7\"}, \"roomTitle\": \"冬夜漫谈\", )"
    R"(\"hostDuration\": 46, \"audienceCount\": 128, \"msgCount\": 73}"})";

constexpr KnownPage Pages[] = {
    {"gallery", "gallery", visitGallery},
    {"hall", "DavoRureHall.vela", visitHall},
    {"boards", "DavoRureHall.vela", visitBoards, "rank_page"},
    {"week_stars", "DavoRureHall.vela", visitWeekStars, "week_star_list_page"},
    {"close_friends", "DavoRureHall.vela", visitFriends, "friendship_page"},
    {"person", "DavoRureHall.vela", visitPerson, "person_center"},
    {"search", "DavoRureHall.vela", visitSearch, "search_page"},
    {"mall", "DavoRureHall.vela", visitMall, "scoreMallPage"},
    {"hall_newcomer", "DavoRureHall.vela", nullptr, "", R"({"source":"newplayer"})"},
    {"certification", "DavoRureHall.vela", visitCertification, "WolfCreateRoomBeforePage"},
    {"hall_news", "DavoRureHall.vela", visitNews},
    {"callers", "DavoRureHall.vela", visitCallers, "WolfPromotionBroadcastListPage"},
    {"revenue", "DavoRureHall.vela", visitRevenue, "WolfRevenueController"},
    {"room", "KXWolfMain.vela", visitRoom},
    {"nimbus", "NimbusFeedMsgPage.vela", visitNimbus},
    {"nimbus_feed", "NimbusFeedPage.vela", visitNimbusFeed},
    {"nimbus_hot", "NimbusHotListView.vela", visitNimbusHot},
    {"nimbus_detail", "FeedDetailView.vela", visitDetail, "", R"({"feedid":"1001"})"},
    {"nimbus_nearby", "FeedNearbyDetailView.vela", visitNearby, "", R"({"feedid":"1001","showMore":1})"},
    {"nimbus_profile", "NimbusProfilePage.vela", visitProfile},
    {"nimbus_host", "FMHostProfilePage.vela", visitRadioHost},
    {"nimbus_card", "NimbusPersonMiniCardView.vela", visitMiniCard, "", R"({"userId":"20001"})"},
    {"nimbus_meteors", "ProfileMeteorTaskPage.vela", visitMeteors},
    {"nimbus_worry", "NimbusHelpDetailPage.vela", visitWorry, "", R"({"feedid":"1005"})"},
    {"nimbus_wave", "NimbusPublishWave.vela", visitWave},
    {"nimbus_listeners", "NimbusHelpDeskView.vela", visitListeners},
    {"nimbus_attraction", "NimbusAttractionPage.vela", visitAttraction},
    {"nimbus_notices", "NoticeDetailPage.vela", visitNotices},
    {"nimbus_radio", "goto_nimbus_radio_room", visitRadio, "", R"({"roomId": "fm1001"})"},
    {"nimbus_radio_hosting", "NimbusFeedMsgPage.vela", visitHosting},
    {"nimbus_radio_editor", "NimbusFMRationDialog.vela", visitBothLooks, "", "", true},
    {"nimbus_radio_menu", "NimbusFMMoreDialog.vela", visitBothLooks, "", R"({"role": 3})"},
    {"nimbus_radio_new_vote", "NimbusFMStartVoteDialog.vela", visitBothLooks, "", "", true},
    {"nimbus_radio_vote", "NimbusFMVotePage.vela", visitBothLooks, "", RadioVote},
    {"nimbus_radio_queue", "FMShangMaiPage.vela", visitBothLooks, "", R"({"roomId": "fm1002"})"},
    {"nimbus_radio_listener", "NimbusFMUserInfoDialog.vela", visitBothLooks, "",
     R"({"roomId": "fm1002", "userId": "20001"})"},
    {"nimbus_radio_end", "FMFinishedView.vela", visitBothLooks, "", RadioSummary},
    {"nimbus_register", "NimbusRegisterPage.vela", visitRegister},
    {"nimbus_chat", "goto_nimbus_chat", visitChat, "", R"({"remoteId": "20003"})"},
    {"nimbus_chat_settings", "NimbusIMSettingPage.vela", visitBothLooks, "", R"({"userId": "20003"})"},
    {"nimbus_remark", "NimbusIMRemarks.vela", visitBothLooks, "", R"({"userId": "20003", "userName": "程小舟"})"},
    {"nimbus_silenced", "NimbusNoSpeaAlterView.vela", visitBothLooks, "",
     R"({"contentText": "你刚才的话可能会伤到别人，一分钟后才能继续发言。"})"},
    {"live", "dynamic.vela", visitLive},
    {"followed", "followList.vela", visitFollowed},
};

}  // namespace

std::span<const KnownPage> knownPages() { return Pages; }

}  // namespace kx
