/*
 * Stacks cards that try out pieces of the hall, the room and the nimbus parts on one page. The
 * constructor builds a context for each of the three, then adds the cards one after another, so
 * the order of its calls is the order on the screen. Most pieces get sample data written here,
 * while taps create guides, effects and dialogs on demand. Pieces that need an owner are kept in
 * members, and a new one replaces the last.
 */
#include "app/gallery/ReadyWall.h"

#include "app/gallery/livePieces.h"
#include "app/gallery/look.h"
#include "app/room/visitRoom.h"
#include "foundation/api/ServiceClient.h"
#include "game_hall/core/widgets/NobilityDialog.h"
#include "game_hall/core/widgets/WolfSearchBar.h"
#include "game_hall/pages/friends/relationEntries.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/modes/mediaButtons.h"
#include "game_room/parts/activities/baby/KXWolfBabyAlertView.h"
#include "nimbus/cards/DeleteLineLabel.h"
#include "nimbus/core/widgets/FeedNormalAlert.h"
#include "nimbus/pages/feed/FeedHeaderView.h"
#include "nimbus/pages/profile/ProfileAlerts.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::gallery {

// One service string fills all the settings. Each context is built from its settings, and members
// are initialised in the order the class declares them, whatever this list says, so the settings
// have to be declared before their contexts.
ReadyWall::ReadyWall(HostView& in, PageHost& page, const std::string& service)
    : m_page(page),
      m_settings{.game = service, .unions = service, .app = service, .resources = service},
      m_hall(page, m_settings),
      m_roomSettings(roomSettings(service)),
      m_room(page, m_roomSettings),
      m_nimbusSettings{.service = service, .gifts = service},
      m_nimbus(page, m_nimbusSettings),
      m_pictures(page) {
  // Pages of the hall are white; this one stays as it is.
  PageWindow& window = page.window();
  window.background(Gradient{{Night, Dusk}, Gradient::TopToBottom});
  window.onAppear(m_life, [&window] { window.statusBarLight(true); });
  // Done before the first card, since several of the pieces below are built with this room.
  m_room.layers().initContainer();
  HostView& column = addWall(in);
  addRelationEntries(addCard(column, "密友菜单里的关系"));
  addSearch(addCard(column, "大厅的搜索"));
  addTips(addCard(column, "引导与提问"));
  addAuthor(addCard(column, "帖子的作者"));
  addNobility(addCard(column, "失去的贵族等级"));
  addLivePieces(column);
  addBilliards(addCard(column, "台球的榜单与战绩"));
  // Takes references to the three contexts, so it can be made only once they exist.
  m_tools = std::make_unique<ReadyTools>(column, m_hall, m_room, m_nimbus);
  addWaiting(addCard(column, "帖子还在路上"));
  addGreetings(addCard(column, "欢迎与邀请"));
  addMediaButtons(addCard(column, "座位上方的麦克风与摄像头"));
}

void ReadyWall::addRelationEntries(HostView& card) {
  HostLinearLayout& menu = card.add<HostLinearLayout>().width(105).corner(12).background(white());
  const Value friend_ = Value::map({{"kanuid", "5"}, {"name", "南乔"}, {"relation", 2}, {"follow", 1}, {"sex", "F"}});
  // Both calls fill the same menu, so their order decides which entries come first. The second
  // needs only the id of the friend.
  hall::modifyRelationShip(m_hall, menu, friend_);
  hall::customRelationShip(m_hall, menu, friend_["kanuid"].text());
}

void ReadyWall::addSearch(HostView& card) {
  // Set before the search bar is made, so the bar finds it in the context from the start.
  m_hall.known.welfareGoto = R"({"m":{"a":"goto_Half_ScrollBase","t":"gallery_note.vela","prm":"{}"}})";
  card.add<hall::WolfSearchBar>(m_hall);
}

void ReadyWall::addTips(HostView& card) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(10);
  addPill(row, "引导", Sky).onTap([this, &row] {
    // The guide calls this when it is left. Resetting it right here would destroy the guide in the
    // middle of its own call, so the reset is posted to run afterwards, and m_life ties it to this
    // wall.
    const auto leave = [this] { m_page.post(m_life, [this] { m_guide.reset(); }); };
    m_guide = std::make_unique<room::KXWolfBubblePopupView>(m_page.window(), row.toWindow({170, 40}),
                                                            "从这里开始，点任何地方继续", 180, leave);
  });
  addPill(row, "深色提问").onTap([this] {
    nimbus::showFeedNormalAlert(m_page, {.title = "要把这颗流星送出去吗？", .message = "送出后不能收回"});
  });
  addPill(row, "特效", Mint).onTap([this] {
    const room::StageEffect::Look look{"couple_found_1", room::StageEffect::covering(m_room), black(0.5)};
    m_effect = std::make_unique<room::StageEffect>(m_room, m_page.window(), look, [this] { m_effect.reset(); });
  });
}

void ReadyWall::addAuthor(HostView& card) {
  HostView& paper = card.add<HostView>().width(Dim::match()).height(60).corner(12).background(white());
  // Actions of the author's line are only named in a toast, not carried out.
  m_author = std::make_unique<nimbus::HotInfoView>(
      paper, m_nimbus, [this](std::string_view action, const Value&) { m_page.toast(action); });
  m_author->contentView->top(10);
  const Value author = Value::map({{"userId", "5"}, {"name", "南乔"}, {"label", "抱抱团"}});
  // Everything the line shows is passed in here, the time as ready text.
  m_author->setInfo(Value::map({{"feedid", "1"}, {"userVo", author}, {"helpUserView", true}}), "5分钟前");
}

void ReadyWall::addWaiting(HostView& card) {
  card.add<nimbus::FeedHeaderView>(m_page).alpha(1);
  HostView& paper = card.add<HostView>().height(30).padding({12, 0, 12, 0}).corner(15).background(white());
  paper.add<nimbus::DeleteLineLabel>("原价 30 颗流星").centerY();
}

void ReadyWall::addNobility(HostView& card) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(10);
  // The tap keeps its own copy of the news, because the argument is a temporary that ends with the
  // call to add. The result goes into a member, so a second tap replaces the dialog of the first.
  const auto add = [&](std::string_view title, const hall::NobilityNews& news) {
    addPill(row, title, Sky).onTap([this, news] { m_nobility = hall::showNobilityLoss(m_hall, news); });
  };
  add("降级", {.levelName = "子爵", .icon = "nobility_102", .before = "侯爵"});
  // Here no level is left, so its name and icon are empty; the entry above still names the lower
  // level that remains.
  add("失效", {.levelName = "", .icon = "", .before = "勋爵"});
}

void ReadyWall::addGreetings(HostView& card) {
  HostLinearLayout& first = card.add<HostLinearLayout>().across().gap(10);
  addPill(first, "图文引导", Sky).onTap([this] {
    m_pictures.showGuidePage({.pictures = {"auction_guide_1", "auction_guide_2", "auction_guide_3"}});
  });
  // The gift and the person are built at the tap, so each invitation starts from the same values.
  addPill(first, "结为CP").onTap([this] {
    const Value gift = Value::map({{"id", "301"}, {"price", 10}, {"name", "星星灯"}, {"img", "gift_lamp"}});
    room::inviteToBeCouple(m_room, gift, {.kanuid = "5", .name = "南乔", .avatar = "portrait_4", .sex = "F"});
  });
  HostLinearLayout& second = card.add<HostLinearLayout>().across().gap(10);
  addPill(second, "欢迎新人", Mint).onTap([this] {
    nimbus::showWelcomeAlert(m_nimbus, "南乔", "portrait_4", "抱抱团");
  });
  addPill(second, "出一道题", Gold).onTap([this] {
    // Only a successful reply gets a toast from here; a failed one passes without a word.
    room::setSelection(m_room, room::Questioner, 1, 1, m_life, [this](const ApiReply& reply) {
      if (reply.ok) m_page.toast("题目已选好");
    });
  });
}

void ReadyWall::addMediaButtons(HostView& card) {
  const room::MediaButtonImages images{"check_empty", "mic_on", "mic_off", "camera_on", "camera_off"};
  auto& buttons = card.add<room::ModelCommonSoundVideoButtons>(m_page, 0, images);
  // Each handler keeps its own flag between clicks, which is why it is mutable. The sound flag
  // starts as true, so the first click sets the image to false and the second to true; the video
  // flag starts as false and goes the other way. The reference to the buttons holds because they
  // own these handlers.
  buttons.listenerSoundClick([&buttons, open = true]() mutable { buttons.setSoundImage(open = !open); });
  buttons.listenerVideoClick([&buttons, open = false]() mutable { buttons.setVideoImage(open = !open); });
}

void ReadyWall::addBilliards(HostView& card) {
  using List = room::RankScoreListView;
  // Makes one list for the day's ranking and one for the records, each on paper of a fixed height
  // that clips what goes beyond it. The lists are kept in m_billiards, since the paper is only
  // their parent view, and each loads its data as soon as it is stored.
  for (const List::Type type : {List::DayRank, List::Records}) {
    HostView& paper = card.add<HostView>().width(Dim::match()).height(230).corner(12).clip().background(white());
    m_billiards.push_back(std::make_unique<List>(paper, m_room, type, [this] { m_page.toast("去玩台球"); }));
    m_billiards.back()->loadData();
  }
}

}  // namespace kx::gallery
