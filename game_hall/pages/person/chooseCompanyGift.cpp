/*
 * Lets the user pick a gift from a card that shows one per page. chooseCompanyGift fetches the
 * list, and showGifts opens the card and sends the confirmed choice to the server. The caller
 * hears chosen only after a good reply, and closed when the sheet disappears, or at once if there
 * was nothing to show.
 */
#include "game_hall/pages/person/chooseCompanyGift.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/PagedGrid.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/core/widgets/cards.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {
namespace {

constexpr double BelowGift = 15;  // for the dots

void showGift(HostView& page, const Value& gift) {
  page.add<HostImageView>().image(gift["icon"].text()).fit(PictureFit::Fit).size(100, 100).top(24).centerX();
  page.add<HostLabel>().text(gift["name"].text()).font(18).color(Ink).top(130).centerX();
  page.add<HostLabel>().text(gift["price"].text() + "缇币").font(14).color(Quiet).top(158).centerX();
}

// Without a current gift, or with one that is no longer listed, the pager opens on the first page.
int placeOf(const Value& gifts, const Value& gift) {
  for (int at = 0; at < gifts.size(); ++at) {
    if (gift && sameId(gifts[at]["base_id"], gift["base_id"])) return at;
  }
  return 0;
}

void showGifts(HallContext& hall, const LifeSign& owner, const CompanyGiftChoice& choice, const Value& gifts) {
  const Card card = openCard(hall.page(), {.height = 456, .dim = 0.12});
  card.sheet.didDisappear(owner, choice.closed);
  card.view.add<HostLabel>().text("陪伴礼物选择").font(18).color(Ink).top(30).centerX();
  const PagedGrid::Look look{.rows = 1, .columns = 1, .item = {215, 210}, .left = 0, .top = 0, .dotsBottom = 0};
  PagedGrid& grid =
      card.view.add<PagedGrid>(look, gifts.size(), [gifts](HostView& page, int at) { showGift(page, gifts[at]); });
  grid.size(215, 210 + BelowGift).top(80).centerX();
  // Lifted by 15 within a grid of 225, the pager keeps the 210 of an item.
  grid.pager().bottom(BelowGift).corner(15).clip().background({249, 249, 249});
  grid.pager().scrollTo(placeOf(gifts, choice.current));
  addCardButton(card, "确定", 76, [=, &hall, &sheet = card.sheet, &pager = grid.pager()] {
    // Read at the tap, so it is the page then in view.
    const Value gift = gifts[pager.current()];
    hall.api().call(op::accompanySelect, {{"base_id", gift["base_id"]}}, owner,
                    [choice, gift, kept = Ref(sheet)](const ApiReply& reply) {
                      if (reply.ok) choice.chosen(gift);
                      // Closes the card after a failure too; chosen is then left out.
                      kept->dismiss();
                    });
  });
  addCancelButton(card, "取消", 24);
}

}  // namespace

void chooseCompanyGift(HallContext& hall, const LifeSign& owner, const CompanyGiftChoice& choice) {
  // choice is copied, since the caller may pass a temporary that is gone when the answer comes.
  hall.api().call(op::accompanyList, {}, owner, [=, &hall](const ApiReply& reply) {
    const Value gifts = reply.data["gifts"];
    if (!reply.ok || gifts.empty()) return choice.closed();
    showGifts(hall, owner, choice, gifts);
  });
}

}  // namespace kx::hall
