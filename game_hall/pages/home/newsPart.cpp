/*
 * Turns pushed events of the hall into four notices: banners, tips about tasks, a call of the
 * family, and a guide to its battle. Banners and tips go at once to their own queues. The call and
 * the guide pass through whenInSight first and so wait until no dialog would hide them. A tapped
 * banner opens its target by way of withSources, which writes into it how the user got there.
 */
#include <optional>
#include <string>

#include "foundation/events/EventBus.h"
#include "foundation/notices/BroadcastQueue.h"
#include "foundation/notices/KXWolfFamilyCallToastView.h"
#include "foundation/notices/TaskToasts.h"
#include "foundation/widgets/familyBattleGuide.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/entryMarks.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostDialog.h"

namespace kx::hall {
namespace {

const KXWolfFamilyCallToastView::Look CallLook{.card = {315, 458},
                                               .cover = 160,
                                               .coverTop = 44,
                                               .coverCorner = 15,
                                               .accent = {145, 124, 245},
                                               .ground = {{{236, 231, 255}, white()}, Gradient::TopToBottom},
                                               .button = {200, 50},
                                               .buttonColor = PopupBlue};

constexpr BattleGuideLook GuideLook{.card = {315, 477},
                                    .titleTop = 40,
                                    .tile = 115,
                                    .acrossGap = 25,
                                    .downGap = 16,
                                    .tilesTop = 111,
                                    .picture = 82,
                                    .buttonBottom = 31};

// The room learns that a banner led there, and how its guest had come to the hall.
std::string withSources(const HallContext& hall, const std::string& gotoText) {
  const Value action = parseJson(gotoText);
  // A target that isn't a JSON map can't carry marks. It yields an empty text in place of the
  // target.
  if (!action.isMap()) return "";
  gotos::Marks marks = entryMarks(hall);
  // "prm" is JSON written as a text inside the JSON, hence the second parse. The banner's own
  // source moves to innerSource beside the page's marks: a banner with source "banner", on a page
  // opened from "friends", gives inner_source "banner" and source "friends".
  marks.innerSource = parseJson(action["m"]["prm"].text())["source"].text();
  return gotos::marked(gotoText, marks);
}

class NewsPart final : public HomePart {
 public:
  // The functions handed to the members hold a reference to hall, so hall must outlive this part.
  NewsPart(HallContext& hall, const HomeLayers& layers)
      : m_hall(hall),
        m_banners(hall.page(), {layers.news, hall.statusBar() + 45},
                  [&hall](const std::string& gotoText, const std::string&) { hall.open(withSources(hall, gotoText)); }),
        m_toasts(hall.page(), layers.news),
        m_call(hall.page(), layers.four, CallLook, {"langzu0033", "langzu0034", "langzu0036"},
               {.pressed = [&hall](std::string_view button) { hall.appLogClick(button); },
                .agreed = [&hall](const Value& call) { hall.open(call["gotoUrl"].text()); }}) {
    EventBus& events = hall.events();
    events.on<MarqueeCame>(m_life, [this](const MarqueeCame& news) { m_banners.addBroadcast(news.marquee); });
    events.on<TaskTipCame>(m_life, [this](const TaskTipCame& news) { m_toasts.add({news.tip, news.tapped}); });
    events.on<FamilyCallCame>(m_life, [this](const FamilyCallCame& news) {
      // Copies the call into the closure, because whenInSight may run it long after the event is
      // gone. The guide below does the same with its target.
      whenInSight(m_hall.page(), m_life, [this, call = news.call] { m_call.showFamilyCallToastView(call); });
    });
    events.on<FamilyBattleGuide>(m_life, [this](const FamilyBattleGuide& news) {
      whenInSight(m_hall.page(), m_life, [this, battle = news.gotoUrl] { guide(battle); });
    });
  }

 private:
  void guide(const std::string& gotoUrl) {
    // Replaces the dialog of an earlier guide, if there is one. It must come before the content is
    // made, whose functions reach the dialog through m_battle.
    m_battle.emplace(m_hall.page());
    m_battle->content().insert(makeFamilyBattleGuide(
        m_hall.page(), [this] { m_battle->dismiss(); }, [this, gotoUrl] { m_hall.open(gotoUrl); }, GuideLook));
    m_battle->show();
  }

  HallContext& m_hall;
  BroadcastQueue m_banners;
  TaskToasts m_toasts;
  KXWolfFamilyCallToastView m_call;
  // Empty until the first guide. Dismissing doesn't empty it, so the dialog object stays until the
  // next guide or the end of the part.
  std::optional<HostDialog> m_battle;
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeNewsPart(HallContext& hall, const HomeLayers& layers) {
  return std::make_unique<NewsPart>(hall, layers);
}

}  // namespace kx::hall
