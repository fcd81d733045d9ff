/*
 * Shows two popups on the home page, each started by an event on the hall's bus: one recommends a
 * person chatting in a room, the other greets with a welfare offer. A handler doesn't build its
 * sheet itself but gives a PopupSlot a builder, which makes the sheet on the layer passed to it.
 * Recommendations are also held back by a time kept in the preferences, while welfare offers have
 * no such limit here.
 */
#include <cmath>
#include <string>

#include "foundation/events/EventBus.h"
#include "foundation/widgets/KXVelaSexTagView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/pages/home/PopupSlot.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {
namespace {

// Holds whole unix seconds as text. Under another key the last offer would be forgotten and the
// pause would start anew.
constexpr std::string_view RoomOfferedAt = "kx_wolf_recommend_popup_time";
// In seconds, as it is compared with a difference of unix times: 28800 / 3600 = 8 hours.
constexpr double Pause = 28800;  // between two recommendations

void addTags(HostView& card, const Value& person) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(5).marginTop(8);
  if (person["age"]) row.add<KXVelaSexTagView>().centerY().update(person["sex"], person["age"]);
  if (const std::string stars = person["constellation"].text(); !stars.empty()) {
    HostLabel& tag = row.add<HostLabel>().text(stars).font(8, Weight::Semibold).color(white()).align(Align::Center);
    tag.height(12).corner(6).padding({5, 0, 5, 0}).background({0, 224, 156}).centerY();
  }
  if (const std::string fortune = person["fortune_icon"].text(); !fortune.empty())
    row.add<HostImageView>().image(fortune).size(28, 12).centerY();
}

void addPill(HostView& row, const Value& text, Color color) {
  if (text.text().empty()) return;
  HostLabel& pill =
      row.add<HostLabel>().text(text.text()).font(9, Weight::Semibold).color(white()).align(Align::Center);
  pill.height(16.5).corner(8.25).padding({5, 0, 5, 0}).background(color);
}

class RecommendPart final : public HomePart {
 public:
  explicit RecommendPart(HallContext& hall) : m_hall(hall), m_room(hall), m_newcomer(hall) {
    hall.events().on<RecommendRoom>(m_life, [this](const RecommendRoom& news) { openRecommendUI(news.room); });
    hall.events().on<NewcomerWelfare>(m_life, [this](const NewcomerWelfare& news) {
      // The builder holds its own welfare Value, because news is only a reference to the event and
      // the slot may call the builder after the handler has returned.
      m_newcomer.offer(
          [this, welfare = news.welfare](HostView& layer) -> PopoverContainerView& { return greet(layer, welfare); });
    });
  }

 private:
  // Drops the news if the last offer is less than Pause old. With 1000000 kept, news at 1028799 is
  // dropped and news at 1028800 goes through. A missing entry reads as "0", so the first offer
  // passes. If the clock is set back, the difference is negative and offers wait until it has
  // caught up.
  void openRecommendUI(const Value& person) {
    TextStore& kept = m_hall.host().preferences;
    const double now = std::floor(m_hall.host().unixTime());
    if (now - Value(kept.get(RoomOfferedAt, "0")).num() < Pause) return;
    m_room.offer([this, person](HostView& layer) -> PopoverContainerView& { return recommend(layer, person); });
    // The pause counts from the offer to the slot, not from a tap on the sheet. Going through an
    // integer keeps the text free of a fraction or exponent.
    kept.set(RoomOfferedAt, Value(std::int64_t(now)).text());
  }

  PopoverContainerView& recommend(HostView& layer, const Value& person) {
    PopoverContainerView& sheet =
        openPopup(m_hall, layer, {.turnedAway = [this] { m_hall.appLogClick("datingtuijianguanbi"); }});
    HostLinearLayout& card = sheet.panel();
    // Just "M" gives the male wording; a missing or other value gives the female one.
    addCardText(card, person["sex"].text() == "M" ? "他正在房间聊天" : "她正在房间聊天", 18, Ink);
    addPopupFace(card, person["avatar"].text(), 134).marginTop(30);
    addCardText(card, person["name"].text(), 15, Ink).lines(1).marginTop(14);
    addTags(card, person);
    addPopupButton(m_hall, card, "进房看看",
                   [this, &sheet, target = person["goto_url"].text()] {
                     // Without a target the tap does nothing: the sheet stays open and no click is
                     // logged.
                     if (target.empty()) return;
                     m_hall.open(target);
                     m_hall.appLogClick("datingtuijianzhaota");
                     sheet.dismiss();
                   })
        .marginTop(30)
        .marginBottom(6);  // 30 with the card's own
    return sheet;
  }

  PopoverContainerView& greet(HostView& layer, const Value& welfare) {
    PopoverContainerView& sheet = openPopup(m_hall, layer, {.dim = 0.3, .closesOutside = false});
    HostLinearLayout& card = sheet.panel().corner(20).minHeight(396.5).padding({20, 6, 20, 30});
    addCardText(card, welfare["title"].text(), 18, Ink, Weight::Medium);
    addPopupFace(card, welfare["img"].text(), 135).marginTop(30);
    addCardText(card, welfare["sub_title"].text(), 16, Ink).marginTop(15);
    HostLinearLayout& pills = card.add<HostLinearLayout>().across().gap(3).marginTop(8);
    addPill(pills, welfare["ext"]["online"], {255, 151, 105});
    addPill(pills, welfare["ext"]["female"], {255, 121, 184});
    // Takes the height left over, so the button stays at the bottom when the texts don't fill the
    // minimum height.
    card.add<HostView>().weight(1);
    const Value way = welfare["button"][0];
    addPopupButton(m_hall, card, way["text"].text("进房看看"), [this, &sheet, target = way["gotoStr"].text()] {
      // Here the sheet closes even when there is no target to open.
      sheet.dismiss();
      if (!target.empty()) m_hall.host().navigator.open(target, PageAnimation::None);
    });
    return sheet;
  }

  HallContext& m_hall;
  PopupSlot m_room, m_newcomer;
  // Declared last and so destroyed first, since the event handlers tied to it use the members
  // above.
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeRecommendPart(HallContext& hall, const HomeLayers&) { return std::make_unique<RecommendPart>(hall); }

}  // namespace kx::hall
