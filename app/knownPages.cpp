#include "app/knownPages.h"

#include "app/gallery/pages.h"
#include "app/hall/visitBoards.h"
#include "app/hall/visitFriends.h"
#include "app/hall/visitHall.h"
#include "app/hall/visitPerson.h"
#include "app/hall/visitPopups.h"
#include "app/live/visitLive.h"
#include "app/nimbus/visitAttraction.h"
#include "app/nimbus/visitDetail.h"
#include "app/nimbus/visitNimbus.h"
#include "app/nimbus/visitNotices.h"
#include "app/nimbus/visitProfile.h"
#include "app/nimbus/visitQuestions.h"
#include "app/room/visitRoom.h"

namespace kx {
namespace {

constexpr KnownPage Pages[] = {
    {"gallery", "gallery", visitGallery},
    {"hall", "DavoRureHall.vela", visitHall},
    {"boards", "DavoRureHall.vela", visitBoards, "rank_page"},
    {"week_stars", "DavoRureHall.vela", visitWeekStars, "week_star_list_page"},
    {"close_friends", "DavoRureHall.vela", visitFriends, "friendship_page"},
    {"person", "DavoRureHall.vela", visitPerson, "person_center"},
    {"search", "DavoRureHall.vela", visitSearch, "search_page"},
    {"mall", "DavoRureHall.vela", visitMall, "scoreMallPage"},
    {"certification", "DavoRureHall.vela", visitCertification, "WolfCreateRoomBeforePage"},
    {"hall_news", "DavoRureHall.vela", visitNews},
    {"callers", "DavoRureHall.vela", visitCallers, "WolfPromotionBroadcastListPage"},
    {"revenue", "DavoRureHall.vela", visitRevenue, "WolfRevenueController"},
    {"room", "KXWolfMain.vela", visitRoom},
    {"nimbus", "NimbusFeedMsgPage.vela", visitNimbus},
    {"nimbus_feed", "NimbusFeedPage.vela", visitNimbusFeed},
    {"nimbus_hot", "NimbusHotListView.vela", visitNimbusHot},
    {"nimbus_detail", "FeedDetailView.vela", visitDetail},
    {"nimbus_nearby", "FeedNearbyDetailView.vela", visitNearby},
    {"nimbus_profile", "NimbusProfilePage.vela", visitProfile},
    {"nimbus_host", "FMHostProfilePage.vela", visitRadioHost},
    {"nimbus_card", "NimbusPersonMiniCardView.vela", visitMiniCard},
    {"nimbus_meteors", "ProfileMeteorTaskPage.vela", visitMeteors},
    {"nimbus_worry", "NimbusHelpDetailPage.vela", visitWorry},
    {"nimbus_wave", "NimbusPublishWave.vela", visitWave},
    {"nimbus_listeners", "NimbusHelpDeskView.vela", visitListeners},
    {"nimbus_attraction", "NimbusAttractionPage.vela", visitAttraction},
    {"nimbus_notices", "NoticeDetailPage.vela", visitNotices},
    {"live", "dynamic.vela", visitLive},
    {"followed", "followList.vela", visitFollowed},
};

}  // namespace

std::span<const KnownPage> knownPages() { return Pages; }

}  // namespace kx
