/*
 * Walks a new user through the auction in pictures over the room, once per phone, and reports how
 * the user left. showAuctionGuide checks a stored flag, sets it and adds the view to the window's
 * layer above the dialogs, where isAuctionGuideOpen later finds it by its type. From then on the
 * view runs by itself: the button turns the pages, and the page listener keeps the dots and the
 * button's text in step. Each way out goes through leave, which sends one statistic and then
 * silences the view.
 */
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2Guide.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/widgets/KXWolfIndicator.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr std::string_view Seen = "kx_wolf_lrmm_v2_guide_show";
constexpr std::string_view Skipped = "newpaimaitiaoguoyindao";
constexpr int Pages = 5;
constexpr Size Picture{318, 365};

struct GuidePage {
  explicit GuidePage(HostView& page) : picture(page.add<HostImageView>().fill()) {}
  Ref<HostImageView> picture;
};

class KXWolfRoomModeLRMMV2Guide : public Chained<KXWolfRoomModeLRMMV2Guide, HostView> {
 public:
  explicit KXWolfRoomModeLRMMV2Guide(RoomContext& room) : m_room(room) {
    // Back counts as skipping and is reported under the same name.
    fill().background(black(0.4)).swallow().onBack([this] { leave(Skipped); });
    HostLabel& skip = add<HostLabel>().text("跳过引导").font(13).color(white()).align(Align::Center).size(86, 30);
    skip.right(28.5).top(95.5).corner(15).border(1, white(0.8)).onTap([this] { leave(Skipped); });
    m_pager = add<HostViewPager>().size(Picture.width, Picture.height).center();
    m_pager->pages<GuidePage>(
        [] { return Pages; },
        [](GuidePage& page, int at) { page.picture->image("auction_guide_" + std::to_string(at + 1)); });
    // 365 / 2 + 16 is 198.5 from the centre, so the dots stand 16 beyond the picture's edge; the
    // button, at 137.5, lies on the picture.
    m_dots = add<KXWolfIndicator>(Pages, white(), white(0.5)).centerX().centerY(Picture.height / 2 + 16);
    m_next = add<HostLabel>().text("下一步").font(14).color(white()).align(Align::Center).size(200, 50).corner(25);
    m_next->background(Blue).centerX().centerY(Picture.height / 2 - 45).onTap([this] { next(); });
    m_pager->onPageChanged(m_life, [this](int page) {
      m_dots->setCurrentPageColor(page + 1);
      m_next->text(page + 1 == Pages ? "我知道啦" : "下一步");
    });
  }

 private:
  void next() {
    // Pages count from 0: on page 4, 4 + 1 equals Pages, so the tap leaves instead of scrolling
    // on.
    if (m_pager->current() + 1 == Pages) return leave("newpaimai016");
    m_pager->scrollTo(m_pager->current() + 1, true);
  }
  void leave(std::string_view button) {
    m_room.api().DDStatistic(button, "");
    silence(*this);
  }

  RoomContext& m_room;
  Ref<HostViewPager> m_pager;
  Ref<KXWolfIndicator> m_dots;
  Ref<HostLabel> m_next;
  Lifetime m_life;
};

}  // namespace

Owned<HostView> showAuctionGuide(RoomContext& room) {
  TextStore& preferences = room.host().preferences;
  if (preferences.get(Seen, "0") != "0") return {};
  // Set before the view is made, so a guide that is cut short does not come back.
  preferences.set(Seen, "1");
  return Ref<HostView>(room.page().window().above(PageWindow::Above::Dialog).add<KXWolfRoomModeLRMMV2Guide>(room));
}

bool isAuctionGuideOpen(const RoomContext& room) {
  return std::ranges::any_of(room.page().window().above(PageWindow::Above::Dialog).children(), [](const auto& view) {
    return dynamic_cast<const KXWolfRoomModeLRMMV2Guide*>(view.get()) != nullptr;
  });
}

}  // namespace kx::room
