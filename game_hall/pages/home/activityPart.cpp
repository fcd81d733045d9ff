#include <algorithm>

#include "foundation/events/EventBus.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/KXWolfRoomCpnActivityCommonsPresenter.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Who is on his way into a room gets none of it.
class ActivityPart final : public HomePart {
 public:
  ActivityPart(HallContext& hall, const HomeLayers& layers)
      : m_hall(hall), m_all(hall, {layers.activity, layers.four, [this] { ask(); }}) {
    hall.events().on<UserStays>(m_life, [this](const UserStays&) {
      m_stays = true;
      ask();
    });
    hall.page().window().onAppear(m_life, [this] {
      if (m_stays) ask();
    });
  }

 private:
  void ask() {
    m_question.restart();
    m_hall.api().call(op::newUsersActivityInfo, {}, m_question, [this](const ApiReply& reply) {
      m_hall.known.hasJumped |= reply.isLate;  // no activity opens by itself for somebody who reads the hall
      if (reply.ok) show(reply.data["list"]);
    });
  }

  // What the user has had meanwhile, in a room perhaps, is no longer named.
  void show(const Value& entries) {
    const auto isNamed = [&entries](const Value& earlier) {
      return std::ranges::any_of(entries.items(), [&earlier](const Value& entry) {
        return sameId(entry["activity_id"], earlier["activity_id"]);
      });
    };
    for (const Value& earlier : m_entries.items()) {
      if (!isNamed(earlier)) m_all.deleteActivity(earlier);
    }
    for (const Value& entry : entries.items()) m_all.insertActivity(entry);
    m_all.updateUI();
    m_entries = entries;
  }

  HallContext& m_hall;
  KXWolfRoomCpnActivityCommonsPresenter m_all;
  Value m_entries;  // as the server named them last
  bool m_stays = false;
  Lifetime m_question, m_life;
};

}  // namespace

HomePartPtr makeActivityPart(HallContext& hall, const HomeLayers& layers) {
  return std::make_unique<ActivityPart>(hall, layers);
}

}  // namespace kx::hall
