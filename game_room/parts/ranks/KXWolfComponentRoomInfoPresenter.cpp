/*
 * Builds the card of a room and fills it from two requests made one after the other, the notice
 * setting and then the room's profile. The number and its good mark pass through the room's data
 * pool before they are drawn, so the card shows what the pool holds. News about managers is heard
 * from the start but applied only once the profile has been filled in. The presenter keeps the
 * body of the latest card, through which a changed number reaches it from outside.
 */
#include "game_room/parts/ranks/KXWolfComponentRoomInfoPresenter.h"

#include <algorithm>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/parts/ranks/roomCardParts.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

// BesideNotice is the width kept free next to the notice: both margins of 20 and the 35 that
// remain for the fold button. A column of 375 leaves the notice 300.
constexpr double InfoMargin = 20, NoticeSize = 12, BesideNotice = 75;
constexpr std::string_view PlatformRules =
    "游戏房间是缇缇用户公共空间，作为互联网游戏用户，您需遵守《缇缇平台行为规范》《互联网信息服务管理办法》等相关规定，"
    "游戏过程中不得发布或传播违法信息。";

class KXWolfComponentRoomCardPresent {
 public:
  KXWolfComponentRoomCardPresent(HostView& body, PopoverContainerView&, RoomContext& room) : m_room(room) {
    addTitle(body);
    constexpr double Top = 78, FollowButton = 90;
    HostLinearLayout& column = body.add<HostScrollView>().left(0).right(0).top(Top).bottom(0).add<HostLinearLayout>();
    // The bottom padding of 90 lets the end of the list scroll clear of the follow button, which
    // is given the body and not this column.
    column.width(Dim::match()).padding({InfoMargin, 16, InfoMargin, FollowButton});
    addNotice(column);
    m_group = std::make_unique<LinkedGroup>(column, room);
    m_count = column.add<HostLabel>().text("管理员").font(15, Weight::Semibold).color(Ink).marginBottom(6);
    m_managers =
        std::make_unique<ManagerStrip>(column, room, [&room](const UserId& kanuid) { openUserCard(room, kanuid); });
    m_follow = std::make_unique<RoomFollowButton>(body, room);
    load();
  }

  void updateChangeGoodNumber(const std::string& showId, bool good, std::string_view label = "ID") {
    m_good->gone(!good);
    m_id->text(StyledText().add(label).add(showId, good ? Gold : clear()));
  }

 private:
  void addTitle(HostView& body) {
    m_name = body.add<HostLabel>().font(18, Weight::Semibold).color(Ink).centerX().top(16);
    HostLinearLayout& line = body.add<HostLinearLayout>().across().gap(4).centerX().top(46);
    m_good = line.add<HostImageView>().image("nobility").size(14, 14).centerY().gone();
    m_id = line.add<HostLabel>().font(13).color(Muted).centerY();
    m_followers = line.add<HostLabel>().font(13).color(Muted).centerY();
    body.add<HostView>().left(0).right(0).top(77).height(0.5).background(black(0.08));
  }

  void addNotice(HostView& column) {
    column.add<HostLabel>().text("房间公告").font(15, Weight::Semibold).color(Ink);
    HostView& row = column.add<HostView>().width(Dim::match()).margin({0, 8, 0, 18});
    m_notice = row.add<HostLabel>().text("欢迎来到本房间~").font(NoticeSize).color(Muted).lines(2).lineSpacing(4);
    m_notice->width(m_room.screen().column - BesideNotice).left(0).top(0);
    HostView& fold = row.add<HostView>().size(BesideNotice - 2 * InfoMargin, 2 * InfoMargin).right(0).top(0).gone();
    m_fold = fold;
    m_arrow = fold.add<HostImageView>().image("arrow_right_gray").size(16, 16).rotate(90).right(0).top(0);
    fold.onTap([this] {
      m_unfolds = !m_unfolds;
      m_notice->lines(m_unfolds ? 0 : 2);
      m_arrow->rotate(m_unfolds ? -90 : 90);
    });
  }

  // Whether the platform's rules stand in place of the notice is asked first.
  void load() {
    // The profile is asked for inside the first answer because fillData needs to know which notice
    // to write. If the first request fails, the second is not made and the card keeps its opening
    // texts.
    m_room.api().call(op::getNoticeSetting, {}, m_life, [this](const ApiReply& notice) {
      if (!notice.ok) return;
      const bool closed = notice.data["noticeSwitch"].num() == 1;
      m_room.api().call(op::roomProfile, {}, m_life, [this, closed](const ApiReply& reply) {
        if (reply.ok) fillData(reply.data, closed);
      });
    });
    m_room.events().on<UpdateManager>(m_life, [this](const UpdateManager& news) { updateManager(news); });
  }

  void fillData(const Value& room, bool noticeIsClosed) {
    showNumber(room["showCid"], room["good"]);
    m_name->text(cutText(room["room_name"].text(), 9, ".."));
    m_followers->text("·" + room["favorite_num"].text() + "人关注");
    showNotice(noticeIsClosed ? std::string(PlatformRules) : room["room_notice"].text());
    const Value people = room["manager"];
    // The strip gets its people before m_count is written below, since that label reads the number
    // back from the strip.
    m_managers->show({people.items().begin(), people.items().end()});
    m_isLoaded = true;
    m_group->show(room["union_group"]);
    m_follow->show(people[0]["kanuid"].text(), room["isNotice"]);
    // The limit falls back to 12 if the answer names none.
    m_count->text("管理员(" + m_managers->count() + '/' + room["managerLimit"].text("12") + ')');
  }

  // The top bar shows the same.
  void showNumber(const Value& showId, const Value& good) {
    KXWolfRoomMsgDataPool& store = m_room.store();
    // Each field is stored only if the answer has it, and both are read back from the pool, so a
    // missing field shows the value known before. The label with the colon depends on the answer
    // alone: it needs a good of 1 and a number that is not empty.
    if (showId) store.setRoomShowRoomId(showId);
    if (good) store.setIsGoodNum(good);
    const bool isSaid = good.num() == 1 && !showId.text().empty();
    updateChangeGoodNumber(store.getRoomShowRoomId(), store.getIsGoodNum(), isSaid ? "ID: " : "ID");
  }

  // More than two lines can be unfolded.
  void showNotice(const std::string& text) {
    // An empty notice leaves the greeting that addNotice wrote.
    if (text.empty()) return;
    const double width = m_room.host().fonts.advance(text, {.size = NoticeSize});
    // Two line breaks already make three lines. Otherwise the text is measured as one line against
    // the room that two lines have: with a column of 375, anything wider than 2 * 300 = 600 gets
    // the fold button.
    const bool isLong = std::ranges::count(text, '\n') >= 2 || width > 2 * (m_room.screen().column - BesideNotice);
    m_notice->text(text);
    m_fold->gone(!isLong);
  }

  void updateManager(const UpdateManager& news) {
    // News before the profile is dropped, as the profile brings the whole list. A negative status
    // changes nothing; 1 passes true to the strip, and 0 or any other positive status passes
    // false.
    if (!m_isLoaded || news.status < 0) return;
    m_managers->update(
        Value::map({{"kanuid", news.kanuid}, {"name", news.user}, {"avatar", news.avatar}, {"time", news.time}}),
        news.status == 1);
    m_count->text("管理员" + m_managers->count() + "/12");
  }

  RoomContext& m_room;
  Ref<HostImageView> m_good, m_arrow;
  Ref<HostView> m_fold;  // what unfolds the notice
  Ref<HostLabel> m_name, m_id, m_followers, m_notice, m_count;
  bool m_unfolds = false, m_isLoaded = false;
  std::unique_ptr<LinkedGroup> m_group;
  std::unique_ptr<ManagerStrip> m_managers;
  std::unique_ptr<RoomFollowButton> m_follow;
  // Declared last and so destroyed first, before the labels and parts that the callbacks bound to
  // it use.
  Lifetime m_life;
};

}  // namespace

void KXWolfComponentRoomInfoPresenter::showUI() {
  // The card takes 1000/1624 of the screen's height, so a screen of 812 gives 500.
  const double height = m_room.screen().height * 1000 / 1624;
  m_body = Ref(boardBody(openBoard<KXWolfComponentRoomCardPresent>(m_room, height).ground(black(0.2))));
}

void KXWolfComponentRoomInfoPresenter::updateChangeGoodNumber(const std::string& showId, bool good) {
  // Nothing is done while there is no card. The cast relies on showUI having put this very class
  // into the body.
  if (m_body) m_body->as<KXWolfComponentRoomCardPresent>().updateChangeGoodNumber(showId, good);
}

}  // namespace kx::room
