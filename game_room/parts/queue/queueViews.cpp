/*
 * Builds two parts of the queue's sheet from plain labels and pictures. The strip of tabs reports
 * a tap through the callback it was given and leaves the marking to updateIndex(), so its owner
 * can refuse a change. The gift button starts without words for its price line and gets them from
 * setGiftInfo().
 */
#include "game_room/parts/queue/queueViews.h"

#include "foundation/color/palette.h"

namespace kx::room {

KXWolfRoomCpnFiltTabView::KXWolfRoomCpnFiltTabView(const std::vector<std::string>& titles,
                                                   const std::function<void(int index)>& chosen) {
  across().gap(10);
  for (const std::string& title : titles) {
    HostLabel& tab =
        add<HostLabel>().text(title).align(Align::Center).size(86, 32).corner(16).border(0.5, {220, 220, 220});
    // The index is the number of tabs so far, so it must be taken before this tab is added below.
    tab.onTap([chosen, index = int(m_tabs.size())] { chosen(index); });
    m_tabs.emplace_back(tab);
  }
  updateIndex(0);
}

void KXWolfRoomCpnFiltTabView::updateIndex(int index) {
  for (const Ref<HostLabel>& tab : m_tabs) {
    // Counts down to the chosen tab: from 1 the tabs see 1, 0, -1, and the second one is marked.
    const bool isChosen = index-- == 0;
    tab->font(14, isChosen ? Weight::Bold : Weight::Regular).color(isChosen ? Ink : Muted);
  }
}

KXWolfRoomCpnGiftApplyView::KXWolfRoomCpnGiftApplyView() {
  corner(25).background(Gradient{{{255, 178, 71}, {255, 122, 40}}});
  add<HostLabel>().text("送礼插队").font(16, Weight::Medium).color(white()).centerX().centerY(-8);
  HostLinearLayout& line = add<HostLinearLayout>().across().gap(3).contentGravity({Align::Unset, Align::Center});
  line.centerX().centerY(12);
  m_name = line.add<HostLabel>().font(10).color(white(0.7)).maxWidth(60);
  m_icon = line.add<HostImageView>().size(17, 17).fit(PictureFit::Fit);
  m_price = line.add<HostLabel>().font(10).color(white(0.7));
}

void KXWolfRoomCpnGiftApplyView::setGiftInfo(const QueueGift& gift) {
  m_name->text(gift.name);
  m_icon->image(gift.icon).gone(gift.icon.empty());
  m_price->text(gift.price);
}

}  // namespace kx::room
